/*
 * Shows a lawn, two lines and five markers around one centre, and prints the last tap or drag
 * below the map. The map view hands itself over through `ready`; `draw` then clears the shared
 * service, sets its flags, gives it the view and only after that adds shapes, because the service
 * draws nothing without a view. The button swaps the ground on the same service.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MapShapeType, MapType } from '@app/model';
import { type LatLng, type MapView, MapViewComponent } from '@app/platform';
import { MapService } from '../map';

/**
 * A degree of longitude shrinks with the cosine of the latitude: 111,200 × cos 50.668° is about
 * 70,480 metres. The offsets of `at` therefore hold only near this centre.
 */
const center = { lat: 50.668, lng: 4.612 };
/** Metres to the east and to the north of the centre. */
const at = (x: number, y: number): LatLng => ({
  lat: center.lat + y / 111_200,
  lng: center.lng + x / 70_480,
});
const ring = [at(-20, -15), at(20, -15), at(20, 15), at(-20, 15)];

/** Everything that screens draw on maps, and what the map tells them. */
@Component({
  selector: 'sample-map',
  imports: [MapViewComponent],
  template: `
    <map-view [start]="center" (ready)="draw($event)" />
    <output>{{ heard }}</output>
    <button type="button" (click)="switchGround()">Ground</button>
  `,
  styles: `
    :host {
      display: grid;
      grid-template: 1fr auto / 1fr auto;
    }
    map-view {
      grid-column: span 2;
    }
    output {
      min-height: var(--touch);
      padding: var(--space-3);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SampleMap {
  protected readonly center = center;
  protected heard = 'nothing yet';
  /**
   * Starts true to agree with the satellite type that `draw` sets.
   */
  private hasGround = true;
  private readonly map = inject(MapService);

  protected switchGround(): void {
    this.hasGround = !this.hasGround;
    this.map.SetMapType(this.hasGround ? MapType.SATELLITE : MapType.MAP_TYPE_NONE);
  }

  protected draw(view: MapView): void {
    const { map } = this;
    // Comes before the new view is set, so it empties the previous one and drops the robot's
    // position. Without that position the setter leaves the camera alone.
    map.ClearMap();
    // Must precede the assignment, or the setter would choose the terrain type first.
    map.useDefaultMapType = map.useDefaultLocation = false;
    map.Map = view;
    map.SetMapType(MapType.SATELLITE);
    map.SetPolyGon('lawn', ring, 3, 3, '#ce6c6c', '#33ce6c6c');

    const line = { width: 3, zIndex: 4, color: '#000000' };
    const userData = (id: string) => ({ id, shape: MapShapeType.POLYLINE });
    map.AddShapePolyline({
      ...{ ...line, userData: userData('dashed') },
      ...{ points: [at(-15, -8), at(15, -8)], pattern: 'dashed' },
    });
    map.AddShapePolyline({
      ...{ ...line, userData: userData('dotted') },
      ...{ points: [at(-15, -4), at(15, -4)], pattern: 'dotted', color: '#198e4e' },
    });

    const arrow = map.CreateMarker({
      kind: MapShapeType.POINTER,
      id: 'arrow',
      position: at(-10, 4),
      icon: 'assets/images/maps/navigation-green.png',
      ...{ flat: true, anchor: 'center', rotation: 90 },
    });
    map.AddMarkerToMap(arrow);
    const point = map.CreateMarker({
      kind: MapShapeType.VERTICE,
      id: 0,
      position: at(0, 4),
      icon: 'assets/images/maps/vertice-blue.png',
      ...{ flat: true, anchor: 'center' },
    });
    map.AddMarkerToMap(point, true, true, true);
    const dot = { kind: MapShapeType.VERTICE, id: 'dot', position: at(14, 8), dot: '#198e4e' };
    map.AddMarkerToMap(map.CreateMarker(dot), true, true, true);
    const held = { ...dot, id: 'held', position: at(-14, 8) };
    map.AddMarkerToMap(map.CreateMarker(held), true, 'held', true);
    const pin = map.CreateMarker({
      kind: MapShapeType.PATHSTART,
      id: 'pin',
      position: at(10, 4),
      title: 'Start <b>here</b>',
      snippet: 'first line\n<img src=x onerror=alert(1)>',
      color: 'green',
    });
    map.AddMarkerToMap(pin);
    view.fit(ring, 20, false);

    view.mapTap$.subscribe(() => (this.heard = 'map'));
    view.shapeTap$.subscribe(({ userData }) => (this.heard = `tap ${userData.id}`));
    view.dragEnd$.subscribe(({ userData, position }) => {
      // Undoes the longitude half of `at`: `dot` starts at 14, so 5 metres further east reads 19.
      // Moves to the north or south don't show.
      const metres = Math.round((position.lng - center.lng) * 70_480);
      this.heard = `dragged ${userData.id} to ${metres}`;
    });
  }
}
