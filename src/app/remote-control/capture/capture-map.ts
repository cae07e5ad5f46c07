/*
 * Draws the configured zones, the robot with a dotted line to it, and the captured points with the
 * lines between them. `open` has to come first, because it hands the view to the MapService
 * through which the shapes are made. `clear` empties the map and forgets the shapes held here in
 * one go, so that no later call changes a shape that is gone. The points last drawn are
 * remembered, and `showPoints` compares the new ones with them. `showGhost` ends at the marker
 * that `showRobot` has made, so without that marker it draws no line.
 */
import { inject, Injectable } from '@angular/core';
import { text } from '@app/core';
import { ConfigurationHandler, type GPSZoneItem } from '@app/config-model';
import { MapService } from '@app/map';
import {
  ColorService,
  type GeoPoint,
  GPSZoneType,
  MapShapeType,
  Severity,
  SpecialValues,
} from '@app/model';
import { colorScale } from '@app/model/color-scale';
import type { LatLng, MapLine, MapMarker, MapView, MarkerOptions } from '@app/platform';
import { type CapturedPoint, CaptureMode } from '@app/robot-link';
import { type Bounds, type Pose, toLatLng } from './ring';
import { Warnings } from './warnings';

export const MAPCOLOR = {
  NAV_AUTO: '#001aff',
  NAV_MANUAL: '#198e4e',
  DISCOVERY: '#0099ff',
  DISCOVERY_PREVIOUS: '#000000',
  SELECTED: '#d32f2f',
} as const;

const ZOOM = 20;
const navigation = (isAuto: boolean) => (isAuto ? MAPCOLOR.NAV_AUTO : MAPCOLOR.NAV_MANUAL);
const arrow = (isAuto: boolean) => `assets/images/maps/navigation-${isAuto ? 'blue' : 'green'}.png`;

interface Area {
  Coordinates?: GeoPoint[];
  _name?: string;
}

/** What a capture looks like on the map. It is told what there is, and draws what has changed. */
@Injectable()
export class CaptureMap {
  /** Who may move points with a finger. */
  isDraggable = false;
  private view: MapView | null = null;
  private robot: MapMarker | null = null;
  private ghost: MapLine | null = null;
  /** As they are drawn. */
  private points: readonly CapturedPoint[] = [];
  private selected: readonly CapturedPoint[] = [];
  /**
   * The marker at an index belongs to the point at the same index. New ones are added at the end
   * and surplus ones cut off there, which keeps the two in step.
   */
  private readonly dots: MapMarker[] = [];
  /** From each point to the next one. */
  private readonly course: MapLine[] = [];

  private readonly map = inject(MapService);
  private readonly warnings = inject(Warnings);

  open(view: MapView): void {
    const { map } = this;
    // Has to run before the view is set, because it sets `view` back to null.
    this.clear();
    this.view = view;
    map.useDefaultMapType = map.useDefaultLocation = false;
    map.positionRobotMarker = null;
    map.Map = view;
    view.setControls({ compass: false, zoomButtons: false });
    view.setZoomLimits(map.minZoom, map.maxZoom);
  }

  /** Takes everything off the map; the next screen finds it empty. */
  clear(): void {
    this.map.ClearMap();
    this.view = this.robot = this.ghost = null;
    this.points = this.selected = [];
    this.dots.length = this.course.length = 0;
  }

  // What the configuration holds already

  /** Draws all zones, and tells which of them the captured object has to keep to. */
  drawObjects(captured: GPSZoneItem): Bounds {
    const { GPSDZones, GPSDNoGoZones } = ConfigurationHandler.GetInstance().GetConfigData();
    const record = (captured.data ?? {}) as {
      ParcelId?: number;
      ParentParcelId?: number;
      Id?: number;
    };
    const isPath = captured.type === GPSZoneType.GPSDEFINEDPATH;
    const isNoGo = captured.type === GPSZoneType.GPSNOGOZ;
    const bounds: Bounds = { parent: null, noGo: [], safe: [] };

    const colors = colorScale(ColorService.getGpsDefinedZoneScale(), GPSDZones.length, 'lrgb');
    GPSDZones.forEach((zone, index) => {
      const { ParcelId, ParentParcelId, Validity, Coordinates = [] } = zone;
      const isWireless = ParentParcelId === SpecialValues.MaxUInt32;
      const id = `${isWireless ? 'gpsnowire' : 'gpswired'}-${ParcelId}`;
      const ring = this.drawArea(id, zone, colors[index], ParcelId === record.ParcelId);
      const isParent = ParcelId === record.ParentParcelId;
      // The first zone with the right number wins. A zone that was not drawn gives null and leaves
      // the place to a later one.
      if (isParent && !bounds.parent) bounds.parent = ring;
      // Only a path gets these rings. Three coordinates or fewer are not enough here.
      if (isPath && isWireless && Validity && Coordinates.length > 3) {
        bounds.safe.push(Coordinates.map(toLatLng));
      }
    });

    const noGoColors = colorScale(ColorService.getGpsNogoZoneScale(), GPSDNoGoZones.length, 'lrgb');
    GPSDNoGoZones.forEach((zone, index) => {
      const isOwn = isNoGo && zone.Id === record.Id;
      this.drawArea(`gpsnogo-${zone.Id}`, zone, noGoColors[index], isOwn);
      if (isPath && zone.Coordinates?.length) bounds.noGo.push(zone.Coordinates.map(toLatLng));
    });
    return bounds;
  }

  /** The ring as it is drawn; null when there is nothing to draw. */
  private drawArea(id: string, area: Area, color: string, isOwn: boolean): LatLng[] | null {
    const { map } = this;
    const points = (area.Coordinates ?? [])
      .filter(({ Latitude, Longitude }) => Latitude && Longitude)
      .map(toLatLng);
    // An id is drawn once. A second area with the same id gives null, so the caller gets no ring
    // from it.
    if (map.HasPolygonId(id)) return null;
    const border = isOwn ? MAPCOLOR.DISCOVERY_PREVIOUS : color;
    // The hash is cut off and put back in front of the two extra digits: '#000000' becomes
    // '#33000000'.
    const fill = `#33${border.slice(1)}`;
    const drawn = map.SetPolyGon(id, points, 3, 3, border, fill, (notice) =>
      this.warnings.tell(
        text('global.messages.map.polygon.unclosed.error', 'GPS Zone error!\n\n{0}\n\n{1}', [
          area._name || id,
          notice,
        ]),
        Severity.Error,
        0,
      ),
    );
    drawn?.change({ tappable: false, ...(isOwn && { pattern: 'dashed' as const }) });
    // A copy of the list, so that the caller's ring does not share its array with the drawn shape.
    return drawn && [...drawn.points];
  }

  // The robot

  /** `isFixed` turns the map with the robot. */
  showRobot(pose: Pose, isFixed: boolean, isAuto: boolean): void {
    const { lat, lng, heading } = pose;
    if (!this.view || !heading) return;
    const position = { lat, lng };
    // Has to be read before the marker is made, or the first showing would pass for a later one.
    const isFirst = !this.robot;
    this.robot ??= this.map.AddMarkerToMap(
      this.map.CreateMarker({
        ...{ kind: MapShapeType.POINTER, id: 'navigation', position, icon: arrow(isAuto) },
        ...{ flat: true, anchor: 'center', rotation: heading, zIndex: 2 },
      }),
    );
    if (!isFirst) this.robot?.change({ position, rotation: heading });
    // The first time the map turns to the robot's heading in either case. After that it does so
    // only when fixed, and otherwise points north.
    const bearing = isFixed || isFirst ? heading : 0;
    this.view.moveCamera({ target: position, zoom: ZOOM, bearing, tilt: 0 }, !isFirst);
  }

  get isRobotShown(): boolean {
    return this.robot !== null;
  }

  /** The line from the last point to the robot; without a point there is none. */
  showGhost(from: LatLng | undefined, isAuto: boolean): void {
    const { robot } = this;
    this.map.SetMarkerImage(robot, arrow(isAuto));
    if (!from || !robot) {
      if (this.ghost) this.map.removeShapePolyline(this.ghost);
      this.ghost = null;
      return;
    }
    // The line ends where the marker is, so the robot has to be moved before this is called.
    const points = [from, robot.position];
    const color = navigation(isAuto);
    const userData = { id: 'ghost-to-nav', shape: MapShapeType.POLYLINE };
    if (this.ghost) this.ghost.change({ points, color });
    else
      this.ghost = this.map.AddShapePolyline({
        ...{ points, color, pattern: 'dotted', width: 2, userData },
      });
  }

  // The points

  /** Most often there is one more, and those before it are left alone: they may be thousands. */
  showPoints(
    points: readonly CapturedPoint[],
    isClosed: boolean,
    selected: ReadonlySet<CapturedPoint>,
  ): void {
    const { dots, course, map } = this;
    let kept = 0;
    // Points are compared as objects, not by their coordinates, and the first difference ends the
    // search. When the third of nine is removed, `kept` is 2: the dots from index 2 on move to the
    // points that follow, and the ninth marker goes.
    while (kept < points.length && points[kept] === this.points[kept]) kept++;
    // Has to be worked out before `this.selected` is replaced: points that were selected need
    // their own colour back, and new ones need the red. A point that is gone gives -1 and is
    // skipped below.
    const recolored = [...this.selected, ...selected].map((point) => points.indexOf(point));
    this.points = points;
    this.selected = [...selected];

    // `splice` cuts the surplus off the list and returns it in one step, so no removed marker
    // stays in `dots`.
    for (const dot of dots.splice(points.length)) map.RemoveMarker(dot);
    const showDot = (index: number) => {
      const { lat, lng, mode } = points[index];
      const isSelected = selected.has(points[index]);
      const dot = isSelected ? MAPCOLOR.SELECTED : navigation(mode === CaptureMode.AUTO);
      // Without dragging this is false for every dot. With it, a selected dot gets true and the
      // others get 'held'.
      const draggable = this.isDraggable && (isSelected || ('held' as const));
      const look = { position: { lat, lng }, dot, draggable };
      if (dots[index]) dots[index].change(look);
      else this.addDot(index, look);
    };
    // Only the dots in the unchanged part need this. Those from `kept` on are drawn by the next
    // loop anyway.
    for (const index of recolored) if (index >= 0 && index < kept) showDot(index);
    // Runs upwards because `addDot` puts a new marker at the end of the list, where its index has
    // to match.
    for (let index = kept; index < points.length; index++) showDot(index);

    // Seven points make seven lines when closed and six when open. Without the lower limit, no
    // points would give -1, and `splice` would then count from the end.
    const ways = isClosed ? points.length : Math.max(points.length - 1, 0);
    for (const line of course.splice(ways)) map.RemoveShape(line);
    for (let index = Math.max(kept - 1, 0); index < ways; index++) {
      const end = points[(index + 1) % points.length];
      const way = [points[index], end];
      if (!course[index]) this.addWay(index, way);
      else course[index].change({ points: way });
      // Nobody has driven there with a signal.
      const pattern = end.gap && ('dashed' as const);
      // A line that is used again may still be dashed from an earlier end point, so the pattern is
      // also taken away here, but the line is touched only when it differs.
      if (course[index] && course[index].pattern !== pattern) course[index].change({ pattern });
    }
  }

  private addDot(id: number, look: Pick<MarkerOptions, 'position' | 'dot' | 'draggable'>): void {
    const marker = this.map.AddMarkerToMap(
      this.map.CreateMarker({ kind: MapShapeType.VERTICE, id, zIndex: 1, ...look }),
      ...([true, look.draggable, true] as const),
    );
    if (marker) this.dots.push(marker);
  }

  private addWay(index: number, way: readonly LatLng[]): void {
    const line = this.map.SetPolyline(`course-${index}`, way, 2, 1, MAPCOLOR.DISCOVERY);
    if (line) this.course.push(line);
  }

  fit(points: readonly LatLng[]): void {
    // The map may still be turned the way `showRobot` left it, so it is turned north before the
    // points are fitted in.
    this.view?.moveCamera({ bearing: 0 }, false);
    this.view?.fit(points, 80);
  }
}
