import type { Observable } from 'rxjs';
import type { MapType } from '@app/model';
import type {
  AreaOptions,
  LatLng,
  LineOptions,
  MapArea,
  MapLine,
  MapMarker,
  MapShape,
  MarkerOptions,
} from './shapes';

export interface Camera {
  target: LatLng;
  /** 0 shows the world in a square of 256 pixels, each step doubles it. */
  zoom: number;
  /** The direction at the upper edge, in degrees clockwise from north. */
  bearing: number;
  /** Degrees from looking straight down. */
  tilt: number;
}

export interface MapControls {
  /** Shown while the map is turned or tilted; a tap turns it north up. */
  compass: boolean;
  zoomButtons: boolean;
  zoomGestures: boolean;
  moveGestures: boolean;
  turnGestures: boolean;
  tiltGestures: boolean;
}

/** What a map and its buttons are called. */
export interface MapNames {
  map: string;
  closer: string;
  wider: string;
  north: string;
  sources: string;
}

/** Pixels at the four edges, from the top clockwise. */
export type Margins = readonly [top: number, right: number, bottom: number, left: number];

/** A map on the screen. Once the screen has gone it takes every call and does nothing. */
export interface MapView {
  readonly camera: Camera;
  /** What is left out stays as it is. */
  moveCamera(to: Partial<Camera>, animated?: boolean): void;
  /** What the page has laid over the map, besides the map's own buttons. */
  covers: () => Iterable<Element>;
  /** What `fit` needs as a margin to keep clear of all that covers the map now. */
  readonly covered: Margins;
  /** Shows all points; never closer than one looks at a single one. */
  fit(points: readonly LatLng[], margin: number | Margins, animated?: boolean): void;
  setZoomLimits(least: number, greatest: number): void;
  setType(type: MapType): void;
  setControls(controls: Partial<MapControls>): void;

  addMarker(options: MarkerOptions): MapMarker;
  addLine(options: LineOptions): MapLine;
  addArea(options: AreaOptions): MapArea;
  remove(shape: MapShape): void;
  clear(): void;

  /** The marker whose window is open. A map has one window at a time; a tap on a marker with a title opens its own. */
  readonly openWindow: MapMarker | null;
  showWindow(marker: MapMarker | null): void;

  /** Heard in Angular's zone. A tap on a shape is none on the map. */
  readonly mapTap$: Observable<LatLng>;
  readonly shapeTap$: Observable<MapShape>;
  readonly dragEnd$: Observable<MapMarker>;
  /** When the camera has come to rest. */
  readonly cameraChange$: Observable<Camera>;
}

/** For who opened the map. */
export interface OpenedMap extends MapView {
  /** Asks again for pictures that could not be had, of the ground and of markers. */
  refreshPictures(): void;
  end(): void;
}
