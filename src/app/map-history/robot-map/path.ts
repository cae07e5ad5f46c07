/*
 * Draws a robot's way over some days as one line with a pin at either end. The pins come from the
 * first and last positions with a fix in the order given, while pathPoints orders the line by
 * Index. Each drawing first removes the one before, so the fields hold what is on the map now.
 */
import { text } from '@app/core';
import { isFix, type MapService } from '@app/map';
import { MapShapeType } from '@app/model';
import type { LatLng, MapLine, MapMarker } from '@app/platform';
import { Order } from './order';

export interface NavigationPosition {
  Index: number;
  Latitude: number;
  Longitude: number;
  Date: string;
}

/** The way that a robot went in some days, between a green pin and a red one. */
export class PathDrawing {
  /**
   * The places of the line; RobotPicture reads them to frame the camera.
   */
  points: LatLng[] = [];
  private line: MapLine | null = null;
  private pins: (MapMarker | null)[] = [];

  constructor(
    private readonly map: MapService,
    private readonly dateText: (date: string) => string,
  ) {}

  draw(positions: readonly NavigationPosition[]): void {
    this.clear();
    // Lost fixes at either end are passed over, so the pins move inwards to the nearest real
    // places.
    const fixes = positions.filter(hasFix);
    const [first] = fixes;
    const last = fixes[fixes.length - 1];
    if (first) {
      const title = text('global.messages.start', 'Start');
      this.pins.push(this.pin(MapShapeType.PATHSTART, 'green', title, first));
    }
    // The first position is a start and no end.
    if (last && last !== positions[0]) {
      const title = text('global.messages.end', 'End');
      this.pins.push(this.pin(MapShapeType.PATHEND, 'red', title, last));
    }
    this.points = pathPoints(positions);
    this.line = this.map.SetPolyline(
      'navigation',
      this.points,
      3,
      10,
      undefined,
      undefined,
      'edged',
    );
  }

  clear(): void {
    // splice(0) empties the list and hands over what was in it, so a second clear finds no pins to
    // remove.
    for (const pin of this.pins.splice(0)) this.map.RemoveMarker(pin);
    this.map.RemoveShape(this.line);
    this.line = null;
    this.points = [];
  }

  private pin(
    kind: MapShapeType,
    color: 'green' | 'red',
    title: string,
    { Latitude: lat, Longitude: lng, Date }: NavigationPosition,
  ): MapMarker | null {
    const { map } = this;
    // A function, so the date is put into words only when the snippet is asked for.
    const snippet = () => this.dateText(Date);
    const position = { lat, lng };
    return map.AddMarkerToMap(
      map.CreateMarker({
        ...{ kind, id: `nav${kind}`, position, title, snippet, color },
        zIndex: Order.Ends,
      }),
    );
  }
}

const hasFix = ({ Latitude, Longitude }: NavigationPosition) => isFix(Latitude, Longitude);

/** In the order of their indexes, which count from 0; the first one of an index holds. */
export function pathPoints(positions: readonly NavigationPosition[]): LatLng[] {
  // Looking up by index avoids sorting and drops doubles at once.
  const byIndex = new Map<number, NavigationPosition>();
  for (const position of positions)
    if (!byIndex.has(position.Index)) byIndex.set(position.Index, position);
  // The list serves only as a counter from 0 to its length less one. With three positions an Index
  // of 5 is never looked up, and an index that is missing is skipped.
  return positions
    .map((_position, index) => byIndex.get(index))
    .filter((position) => !!position && hasFix(position))
    .map((position) => ({ lat: position!.Latitude, lng: position!.Longitude }));
}
