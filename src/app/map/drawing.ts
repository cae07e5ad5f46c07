import { inject } from '@angular/core';
import { Logger } from '@app/core';
import { MapShapeType } from '@app/model';
import type {
  LatLng,
  LineOptions,
  MapArea,
  MapLine,
  MapMarker,
  MapShape,
  MapView,
  MarkerOptions,
  ShapeData,
} from '@app/platform';

type ShapeId = string | number | null;

/** The lines that `AddShapePolyline` draws have this entry of the registry to themselves. */
const LINES = 'polyline';

/** Draws on the map of the moment, and remembers what it drew under the shapes' ids. */
export abstract class MapDrawing {
  /** Several shapes may share an id. One that `RemoveShape` has taken off the map stays listed with the others. */
  readonly AllShapes = new Map<ShapeId, MapShape[]>();
  protected view: MapView | null = null;
  protected readonly logger = inject(Logger);

  /** Takes the place of the marker with the same id, unless a fresh entry is wanted. */
  AddMarkerToMap(
    marker: MarkerOptions | null | undefined,
    visible = true,
    draggable: MarkerOptions['draggable'] = false,
    freshEntry = false,
  ): MapMarker | null {
    const { view, AllShapes } = this;
    if (!marker) {
      this.logger.error('NS MapService AddMarkerToMap Error: NO MARKER!');
      return null;
    }
    if (!view) return null;
    const { id } = marker.userData;
    if (freshEntry) AllShapes.delete(id);
    for (const shape of AllShapes.get(id) ?? []) view.remove(shape);
    return this.register(view.addMarker({ ...marker, visible, draggable }));
  }

  /** Gives the marker another picture and, when there is one, another captured point. */
  ChangeMarker(marker: MapMarker | null, icon: string | null, vertice?: unknown): void {
    const registered = marker && this.AllShapes.get(marker.userData.id)?.[0];
    if (!registered || !icon) return;
    (registered as MapMarker).change({
      icon,
      position: marker.position,
      userData: { ...registered.userData, ...(vertice !== undefined && { vertice }) },
    });
  }

  SetMarkerPosition(marker: MapMarker | null, lat: number, lng: number): MapMarker | null {
    marker?.change({ position: { lat, lng } });
    return marker;
  }

  SetMarkerImage(marker: MapMarker | null, icon: string | null): void {
    if (icon && marker?.icon !== icon) marker?.change({ icon });
  }

  /** Opens or closes the window of a marker. */
  SetMarkerInfo(marker: MapMarker | null, show = true): void {
    if (show && marker) this.view?.showWindow(marker);
    else if (!show && this.view?.openWindow === marker) this.view?.showWindow(null);
  }

  SetPolyline(
    id: string | number,
    points: readonly LatLng[],
    width = 2,
    zIndex = 1,
    color = '#e00215',
    status?: string,
    pattern?: LineOptions['pattern'],
  ): MapLine | null {
    if (!points.length) {
      this.logger.debug('NS MapService cannot SetPolyline: no provided coordinates!');
      return null;
    }
    if (!this.view) return null;
    const userData: ShapeData = { id, shape: MapShapeType.POLYLINE };
    if (status !== undefined) userData['status'] = status;
    color = color.toLowerCase();
    // Written out: a work cycle has hundreds of lines, and the build makes several calls of each spread.
    const line = { points: points.slice(), width, zIndex, color, pattern, userData };
    return this.register(this.view.addLine(line));
  }

  /** An open ring is closed for the eye only, and `notice` is told. */
  SetPolyGon(
    id: string | number,
    points: readonly LatLng[],
    width = 3,
    zIndex = 3,
    color = '#e00215',
    fillColor = '#33ff00',
    notice?: (text: string) => void,
  ): MapArea | null {
    if (!Array.isArray(points) || points.length < 3) {
      this.logger.debug('NS MapService cannot SetPolyGon: empty or not enough coordinates!');
      return null;
    }
    const [first] = points;
    const last = points[points.length - 1];
    const ring = [...points];
    if (first.lat !== last.lat || first.lng !== last.lng) {
      ring.push(first);
      const text = `NS Polygon ${id} is not correctly closed -> Auto fixed with first point duplicated at the end for displaying only! Need to fix it into model!`;
      notice?.(text);
      this.logger.error(text);
    }
    if (!this.view) return null;
    const userData = { id, shape: MapShapeType.POLYGON };
    const area = { points: ring, width, zIndex, color, fillColor, tappable: true, userData };
    return this.register(this.view.addArea(area));
  }

  /** Takes the place of the line with the same id among those drawn by this function. */
  AddShapePolyline(options: LineOptions): MapLine | null {
    this.removeShapePolyline(options);
    return this.view && this.register(this.view.addLine(options), LINES);
  }

  /** Takes the old line away; the line with the source's id takes the source's points. */
  changePositionShapePolyline(source: LineOptions, old: LineOptions): void {
    this.removeShapePolyline(old);
    this.lineOf(source)?.change({ points: source.points });
  }

  removeShapePolyline(line: LineOptions): void {
    const listed = this.lineOf(line);
    if (!listed) return;
    const lines = this.AllShapes.get(LINES)!;
    lines.splice(lines.indexOf(listed), 1);
    this.view?.remove(listed);
  }

  removeAllShapePolyline(key = LINES): void {
    this.forget(key);
  }

  HasPolygonId(id: string | number): MapShape | null {
    return this.AllShapes.get(id)?.[0] ?? null;
  }

  /**
   * Takes a shape off the map; one that shares its id with others stays listed. Lines of `AddShapePolyline` are left
   * alone.
   */
  RemoveShape(shape: MapShape | null | undefined): void {
    const id = shape?.userData.id ?? null;
    const listed = this.AllShapes.get(id);
    if (!shape || !this.view || id === null || !listed) return;
    if (listed.length < 2) this.AllShapes.delete(id);
    this.view.remove(shape);
  }

  /** By force, the first marker under the same id goes, and the id with it. */
  RemoveMarker(marker: MapMarker | null | undefined, force = false): void {
    if (!force) return this.RemoveShape(marker);
    const [first] = (marker && this.AllShapes.get(marker.userData.id)) ?? [];
    if (!marker || !first) return;
    this.view?.remove(first);
    this.AllShapes.delete(marker.userData.id);
  }

  /** Takes everything under an id off the map, and the id out of the registry. */
  forget(id: string | number): void {
    for (const shape of this.AllShapes.get(id) ?? []) this.view?.remove(shape);
    this.AllShapes.delete(id);
  }

  private lineOf({ userData }: LineOptions): MapLine | undefined {
    const lines = (this.AllShapes.get(LINES) ?? []) as MapLine[];
    return lines.find((line) => line.userData.id === userData.id);
  }

  private register<Shape extends MapShape>(shape: Shape, key = shape.userData.id): Shape {
    const listed = this.AllShapes.get(key);
    if (listed) listed.push(shape);
    else this.AllShapes.set(key, [shape]);
    return shape;
  }
}
