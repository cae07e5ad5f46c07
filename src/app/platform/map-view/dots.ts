import {
  LngLatBounds,
  type Map as LibraryMap,
  type MapMouseEvent,
  type MapTouchEvent,
  type Point,
} from 'maplibre-gl';
import { longPress, slop } from '../gestures/press';
import type { Features } from './features';
import { isMarker, type MapMarker, toLatLng } from './shapes';

/** Fingers are wider than dots. */
const REACH = 22;

type Press = MapMouseEvent | MapTouchEvent;

const moves = ['mousemove', 'touchmove'] as const;
const ends = ['mouseup', 'touchend', 'touchcancel'] as const;

/** The markers that are dots: drawn by the map, found by their distance from the finger, and dragged with it. */
export class Dots {
  private endDrag: (() => void) | null = null;

  constructor(
    private readonly library: LibraryMap,
    private readonly features: Features,
    private readonly onDragged: (dot: MapMarker) => void,
  ) {
    library.on('mousedown', (event) => this.press(event));
    library.on('touchstart', (event) => this.press(event));
  }

  /** The nearest one that is in reach. */
  at({ x, y }: Point, isMeant: (dot: MapMarker) => boolean = () => true): MapMarker | undefined {
    const { library, features } = this;
    const around = new LngLatBounds();
    for (const east of [-REACH, REACH])
      for (const south of [-REACH, REACH]) around.extend(library.unproject([x + east, y + south]));
    const away = (dot: MapMarker) => {
      const point = library.project(dot.position);
      return Math.hypot(point.x - x, point.y - y);
    };
    return features.all
      .filter((shape): shape is MapMarker => isMarker(shape) && shape.visible !== false)
      .filter((dot) => around.contains(dot.position) && isMeant(dot))
      .sort((a, b) => away(a) - away(b))[0];
  }

  private press(event: Press): void {
    this.endDrag?.();
    const isOneFinger = !('points' in event) || event.points.length === 1;
    const dot = isOneFinger && this.at(event.point, ({ draggable }) => !!draggable);
    if (!dot) return;
    if (dot.draggable === 'held') return this.hold(dot, event.point);
    // The ground stays where it is.
    event.preventDefault();
    this.drag(dot, event.point);
  }

  /** A finger that doesn't stay where it is moves the map. */
  private hold(dot: MapMarker, start: Point): void {
    const { dragPan } = this.library;
    const forget = this.follow(
      ({ point }) => point.dist(start) > slop && this.endDrag?.(),
      () => this.endDrag?.(),
    );
    const held = setTimeout(() => {
      forget();
      const isPanning = dragPan.isEnabled();
      dragPan.disable();
      this.drag(dot, start, () => isPanning && dragPan.enable());
    }, longPress);
    this.endDrag = () => {
      this.endDrag = null;
      clearTimeout(held);
      forget();
    };
  }

  private drag(dot: MapMarker, start: Point, done: () => unknown = () => undefined): void {
    let isMoved = false;
    const forget = this.follow(
      ({ point, lngLat }) => {
        isMoved ||= point.dist(start) > slop;
        if (isMoved) dot.change({ position: toLatLng(lngLat) });
      },
      () => this.endDrag?.(),
    );
    this.endDrag = () => {
      this.endDrag = null;
      forget();
      done();
      if (isMoved) this.onDragged(dot);
    };
  }

  /** Each step of the one finger, or mouse, and its end. What is given back ends the listening. */
  private follow(moved: (event: Press) => unknown, ended: () => void): () => void {
    const { library } = this;
    const move = (event: Press) => {
      // Lifted outside the map, or joined by a finger there, with whose place the map would mix this one's.
      const isHeld =
        'points' in event ? event.points.length === 1 : event.originalEvent.buttons > 0;
      if (isHeld) moved(event);
      else ended();
    };
    for (const type of moves) library.on(type, move);
    for (const type of ends) library.on(type, ended);
    return () => {
      for (const type of moves) library.off(type, move);
      for (const type of ends) library.off(type, ended);
    };
  }
}
