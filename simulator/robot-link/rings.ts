import { distanceBetween, ringCrossings } from '@app/config-model';
import type { GeoPoint } from '@app/model';
import { number, numbers, record } from '../http/body';

/** The robot's word on recorded points. */
export interface Verdict {
  readonly isValid: boolean;
  /** Latitudes and longitudes in turn. */
  readonly filteredArray: number[];
  readonly msg: string;
}

const refused = (msg: string): Verdict => ({ isValid: false, filteredArray: [], msg });

/** Checks a recorded line or border, and leaves out the points that it does not need. */
export function checkPoints(body: unknown): Verdict {
  const { isPolygon, config, samplesArray } = record(body);
  const samples = numbers(samplesArray);
  const limits = record(config);
  if (samples.length % 2) return refused('Odd number of coordinates');
  const points: GeoPoint[] = [];
  for (let i = 0; i < samples.length; i += 2)
    points.push({ Latitude: samples[i], Longitude: samples[i + 1] });

  if (points.length < (isPolygon ? 4 : 2)) return refused('Not enough coordinates');
  if (isPolygon) {
    const [first, last] = [points[0], points[points.length - 1]];
    if (first.Latitude !== last.Latitude || first.Longitude !== last.Longitude)
      return refused('The polygon is not closed');
    if (ringCrossings(points).length) return refused('The polygon crosses itself');
  }
  const spaced = keepApart(points, number(limits, 'DistanceMinBetweenPoints'));
  const kept = straighten(spaced, number(limits, 'DistanceMaxToBorder'));
  const filteredArray = kept.flatMap(({ Latitude, Longitude }) => [Latitude, Longitude]);
  return { isValid: true, filteredArray, msg: '' };
}

/** Leaves out points that lie nearer to the one before; both ends stay. */
function keepApart(points: GeoPoint[], metres: number): GeoPoint[] {
  const kept = [points[0]];
  for (const point of points.slice(1, -1))
    if (distanceBetween(point, kept[kept.length - 1], 0.001) >= metres) kept.push(point);
  return [...kept, points[points.length - 1]];
}

/** Leaves out points while the line stays so near to each of them (Ramer, Douglas and Peucker's way). */
function straighten(points: GeoPoint[], metres: number): GeoPoint[] {
  if (points.length < 3) return points;
  const [first, last] = [points[0], points[points.length - 1]];
  let [farthest, distance] = [0, metres];
  for (let i = 1; i < points.length - 1; i++) {
    const away = distanceToLine(points[i], first, last);
    if (away > distance) [farthest, distance] = [i, away];
  }
  if (!farthest) return [first, last];
  const before = straighten(points.slice(0, farthest + 1), metres);
  return [...before.slice(0, -1), ...straighten(points.slice(farthest), metres)];
}

function distanceToLine(point: GeoPoint, from: GeoPoint, to: GeoPoint): number {
  const inMetres = ({ Latitude, Longitude }: GeoPoint) => [
    (Longitude - from.Longitude) * 111_320 * Math.cos((from.Latitude * Math.PI) / 180),
    (Latitude - from.Latitude) * 111_320,
  ];
  const [[x, y], [endX, endY]] = [inMetres(point), inMetres(to)];
  const length = endX ** 2 + endY ** 2;
  const along = length ? Math.min(1, Math.max(0, (x * endX + y * endY) / length)) : 0;
  return Math.hypot(x - along * endX, y - along * endY);
}
