import { Injectable } from '@angular/core';
import type { RobotAlarmEntry } from '@app/cloud';
import { ApplicationEnvironment, type FleetRobotItem, MapType, MathUtils } from '@app/model';
import type { LatLng, MapMarker, MapView, Margins, MarkerOptions } from '@app/platform';
import { MapDrawing } from './drawing';
import { alarmPin, basePin, pin, robotPin } from './pins';

/** Pins stand above their positions and reach to both sides. */
const PIN = { height: 60, width: 52 };

export interface Bounds {
  southwest: LatLng;
  northeast: LatLng;
}

/**
 * The one map on the screen: its camera, the looks of its markers and what is drawn on it. The
 * screens with a map use it in turn, and each finds the settings as the last one left them.
 */
@Injectable({ providedIn: 'root' })
export class MapService extends MapDrawing {
  zoom = 20;
  minZoom = 0;
  maxZoom = 25;
  padding: Margins = [20, 30, 0, 0];
  /** Where the robot stands that the robot map shows: kept in view with whatever else is framed. */
  positionRobotMarker: LatLng | null = null;
  useDefaultLocation = true;
  useDefaultMapType = true;
  mapAnimationsEnabled = true;
  AlarmsMarkers: MapMarker[] = [];

  readonly CreateMarker = pin;
  readonly CreateRtkMarker = basePin;

  get Map(): MapView | null {
    return this.view;
  }

  /** A screen that goes sets nothing: the last map stays until the next one comes, so that it can still be cleared. */
  set Map(view: MapView | null) {
    if (!view) return;
    this.view = view;
    if (this.useDefaultMapType) this.SetMapType(MapType.TERRAIN);
    view.setControls({
      compass: true,
      zoomButtons: true,
      zoomGestures: true,
      moveGestures: true,
      turnGestures: true,
      tiltGestures: true,
    });
    if (!this.positionRobotMarker) return;
    view.setZoomLimits(this.minZoom, this.maxZoom);
    this.UpdateCamera(
      this.useDefaultLocation ? defaultCenter() : this.positionRobotMarker,
      this.zoom,
    );
  }

  SetMapType(type: MapType): void {
    this.view?.setType(type);
  }

  UpdateCamera(target?: LatLng, zoom?: number): void {
    this.view?.moveCamera({ target, zoom }, this.mapAnimationsEnabled);
  }

  CenterOnDefault(): void {
    this.view?.moveCamera({ target: defaultCenter(), zoom: this.zoom });
  }

  CenterOnMarker(marker: MarkerOptions | MapMarker | null): void {
    if (!marker) this.logger.error('NS MapService CenterOnMarker Error: NO MARKER!');
    else this.view?.moveCamera({ target: marker.position, zoom: this.zoom });
  }

  /** The robot stays in view, and no pin lies under what covers the map. */
  CenterOnContent(points: readonly LatLng[] = []): void {
    const { positionRobotMarker: robot, view, zoom: margin } = this;
    if (!points.length || !view) return;
    const [top, right, bottom, left] = view.covered;
    const side = margin + PIN.width / 2;
    const margins: Margins = [
      ...([top + margin + PIN.height, right + side] as const),
      ...([bottom + margin, left + side] as const),
    ];
    view.fit(robot ? [...points, robot] : points, margins);
  }

  /** The middle of the shortest way between two corners; the camera of a view looks there. */
  GetBoundsCenter({ southwest, northeast }: Bounds, view?: MapView): LatLng {
    const [lat1, lng1, lat2, lng2] = [southwest, northeast]
      .flatMap(({ lat, lng }) => [lat, lng])
      .map(MathUtils.DegToRad);
    const x = Math.cos(lat2) * Math.cos(lng2 - lng1);
    const y = Math.cos(lat2) * Math.sin(lng2 - lng1);
    const lat = Math.atan2(Math.sin(lat1) + Math.sin(lat2), Math.hypot(Math.cos(lat1) + x, y));
    const lng = lng1 + Math.atan2(y, Math.cos(lat1) + x);
    const center = {
      lat: MathUtils.RadToDeg(lat),
      lng: ((MathUtils.RadToDeg(lng) + 540) % 360) - 180,
    };
    this.logger.debug({ southwest, northeast, center });
    view?.moveCamera({ target: center });
    return center;
  }

  SetViewport({ southwest, northeast }: Bounds, insets: Margins | null = this.padding): void {
    this.padding = insets ?? [10, 10, 10, 10];
    this.view?.fit([southwest, northeast], this.padding, this.mapAnimationsEnabled);
  }

  CreateRobotMarker(
    id: string | null,
    robot: FleetRobotItem | null,
    snippet?: string,
  ): MarkerOptions | null {
    if (!robot) this.logger.debug('NS MapService CreateRobotMarker Error: NO ROBOT!');
    return robot && robotPin(id, robot, snippet);
  }

  CreateAlarmMarker(alarm: RobotAlarmEntry | null, snippet: string): MarkerOptions | null {
    if (!alarm) {
      this.logger.debug('NS MapService CreateAlarmMarker Error: NO ALARM!');
      return null;
    }
    const marker = alarmPin(alarm, snippet);
    if (!marker)
      this.logger.error(
        `NS MapService CreateAlarmMarker Error: NO LAT OR LNG! ${JSON.stringify(alarm)}`,
      );
    return marker;
  }

  RemoveAlarmsFromMap(): void {
    if (!this.view) return;
    for (const marker of this.AlarmsMarkers.splice(0)) this.view.remove(marker);
  }

  /** Leaves nothing of the last screen, so that the next robot isn't framed together with this one. */
  ClearMap(): void {
    this.RemoveAlarmsFromMap();
    this.positionRobotMarker = null;
    this.view?.clear();
    this.AllShapes.clear();
  }
}

function defaultCenter(): LatLng {
  const { Lat, Lon } = ApplicationEnvironment.MapDefaultCenter;
  return { lat: Lat, lng: Lon };
}
