import type { MapShapeType } from '@app/model';

export interface LatLng {
  lat: number;
  lng: number;
}

/** Of what the library gives, which knows more. */
export const toLatLng = ({ lat, lng }: LatLng): LatLng => ({ lat, lng });

/** What a shape stands for. The map keeps it with the shape and hands it back with the shape's events. */
export interface ShapeData {
  id: string | number | null;
  shape: MapShapeType;
  type?: string;
  [more: string]: unknown;
}

interface ShapeOptions {
  /**
   * Up to 100; greater ones lie above. Markers lie above all lines, dashed lines above plain ones, areas below both. Of
   * markers that stand upright and have the same one, the southern ones stand in front.
   */
  zIndex?: number;
  /** True when missing. */
  visible?: boolean;
  userData: ShapeData;
}

export interface MarkerOptions extends ShapeOptions {
  position: LatLng;
  /** The window of a marker shows title and snippet; a marker without title has none. */
  title?: string;
  /** Line breaks are kept. A function is asked when the window opens. */
  snippet?: string | (() => string);
  /** A picture of the application; without one it is a pin. */
  icon?: string;
  /**
   * A colour makes the marker a dot on the ground, without picture and window. The map draws dots itself: thousands of
   * them cost a frame nothing, which no other marker can say.
   */
  dot?: string;
  /** That of the pin; red when missing. */
  color?: 'red' | 'green';
  /** "held": only after a long press, so that nobody who moves the map takes it along. Dots alone know that. */
  draggable?: boolean | 'held';
  /** Degrees clockwise. */
  rotation?: number;
  /** Lies on the ground and turns with it; other markers stand upright on the screen. */
  flat?: boolean;
  /** The point of the picture that marks the position: the middle of its lower edge when missing. */
  anchor?: 'bottom' | 'center';
}

export interface LineOptions extends ShapeOptions {
  points: readonly LatLng[];
  width: number;
  /** #RRGGBB, or #AARRGGBB with the opacity first. */
  color: string;
  /** "edged" lines have white edges, which lie below all lines. */
  pattern?: 'dashed' | 'dotted' | 'edged';
}

/** The line is its border; the first point is also the last. */
export interface AreaOptions extends LineOptions {
  fillColor: string;
  tappable?: boolean;
}

/** A shape on a map. It tells what it looks like now. */
export type Drawn<Options> = Readonly<Options> & {
  change(changes: Partial<Options>): void;
};
export type MapMarker = Drawn<MarkerOptions>;
export type MapLine = Drawn<LineOptions>;
export type MapArea = Drawn<AreaOptions>;
export type MapShape = MapMarker | MapLine | MapArea;

export const isMarker = (shape: MapShape): shape is MapMarker => 'position' in shape;
export const isArea = (shape: MapShape): shape is MapArea => 'fillColor' in shape;

/** Turns options into a shape that calls `redraw` with each change. */
export function drawn<Options extends object>(
  options: Options,
  redraw: (shape: Drawn<Options>) => void,
): Drawn<Options> {
  const change = (changes: Partial<Options>) => {
    Object.assign(shape, changes);
    redraw(shape);
  };
  const shape: Drawn<Options> = Object.assign({ change }, options);
  return shape;
}
