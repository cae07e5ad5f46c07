/*
 * Stands in for an opened map by keeping state in public fields that a test can read or set.
 * Shapes of all three kinds pass through one private method into one list, and the open window is
 * tied to that list: it closes when its marker leaves. Moving the camera is the one call that
 * emits; taps and drags are left to whoever holds the map.
 */
import { MapType } from '@app/model';
import { Subject } from 'rxjs';
import type { Camera, MapControls, Margins, OpenedMap } from '../map-view';
import {
  type AreaOptions,
  type Drawn,
  drawn,
  type LatLng,
  type LineOptions,
  type MapMarker,
  type MapShape,
  type MarkerOptions,
} from '../shapes';

/** A map that draws nothing and remembers everything. */
export class FakeMapView implements OpenedMap {
  readonly mapTap$ = new Subject<LatLng>();
  readonly shapeTap$ = new Subject<MapShape>();
  readonly dragEnd$ = new Subject<MapMarker>();
  readonly cameraChange$ = new Subject<Camera>();

  /** What is on the map, in the order in which it came. */
  readonly shapes: MapShape[] = [];
  readonly controls: Partial<MapControls> = {};
  camera: Camera = { target: { lat: 0, lng: 0 }, zoom: 3, bearing: 0, tilt: 0 };
  type = MapType.MAP_TYPE_NONE;
  zoomLimits = [0, 25];
  /** The points of the last `fit`. */
  fitted: readonly LatLng[] = [];
  openWindow: MapMarker | null = null;
  ended = false;
  covers = (): Element[] => [];
  covered: Margins = [0, 0, 0, 0];

  moveCamera(to: Partial<Camera>): void {
    // A new object each time, so a camera kept from an earlier event stays as it was.
    this.camera = { ...this.camera, ...to };
    this.cameraChange$.next(this.camera);
  }

  fit(points: readonly LatLng[], _margin?: number | Margins): void {
    // An empty list leaves the points of the previous call in place.
    if (points.length) this.fitted = points;
  }

  setZoomLimits(least: number, greatest: number): void {
    this.zoomLimits = [least, greatest];
  }

  setType(type: MapType): void {
    this.type = type;
  }

  setControls(controls: Partial<MapControls>): void {
    Object.assign(this.controls, controls);
  }

  addMarker = (options: MarkerOptions) => this.add(options);
  addLine = (options: LineOptions) => this.add(options);
  addArea = (options: AreaOptions) => this.add(options);

  remove(shape: MapShape): void {
    const index = this.shapes.indexOf(shape);
    // Without the check, an unknown shape gives -1 and splice would take away the last one.
    if (index >= 0) this.shapes.splice(index, 1);
    if (this.openWindow === shape) this.openWindow = null;
  }

  clear(): void {
    this.shapes.length = 0;
    this.openWindow = null;
  }

  showWindow(marker: MapMarker | null): void {
    // A marker without a title, or one not on the map, closes whatever window was open, just as
    // null does.
    this.openWindow = marker?.title && this.shapes.includes(marker) ? marker : null;
  }

  refreshPictures(): void {}

  end(): void {
    this.ended = true;
    this.clear();
  }

  private add<Options extends object>(options: Options): Drawn<Options> {
    const shape = drawn(options, () => undefined);
    // After the end, callers still get a shape to work with, but the list stays empty.
    if (!this.ended) this.shapes.push(shape as unknown as MapShape);
    return shape;
  }
}
