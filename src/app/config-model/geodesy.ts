import { type GeoPoint } from '@app/model';
import { area } from '@turf/area';
import { polygon } from '@turf/helpers';
import { kinks } from '@turf/kinks';
import {
  computeDestinationPoint,
  getGreatCircleBearing,
  getIntersectionOfLines,
  getPreciseDistance,
  isPointInPolygon,
} from 'geolib';

const toGeolib = ({ Latitude, Longitude }: GeoPoint) => ({
  latitude: Latitude,
  longitude: Longitude,
});

const roundTo = (value: number, decimals: number) => Number(value.toFixed(decimals));

/** Whether a value from outside is a point with a real latitude and longitude. */
export function isGeoPoint(value: unknown): value is GeoPoint {
  if (typeof value !== 'object' || value === null || Array.isArray(value)) return false;
  const { Latitude, Longitude } = value as Partial<GeoPoint>;
  return (
    typeof Latitude === 'number' &&
    typeof Longitude === 'number' &&
    Math.abs(Latitude) <= 90 &&
    Math.abs(Longitude) <= 180
  );
}

/** Metres between two points, as a multiple of the accuracy. */
export function distanceBetween(a: GeoPoint, b: GeoPoint, accuracy = 0.01): number {
  return getPreciseDistance(toGeolib(a), toGeolib(b), accuracy);
}

/** Metres along a line through the points. */
export function lineLength(points: GeoPoint[], decimals = 2): number {
  let metres = 0;
  for (let i = 1; i < points.length; i++) metres += distanceBetween(points[i - 1], points[i], 0);
  return roundTo(metres, decimals);
}

/** Compass bearing from one point to another: 0 north, 90 east. */
export function bearingBetween(from: GeoPoint, to: GeoPoint): number {
  return getGreatCircleBearing(toGeolib(from), toGeolib(to));
}

/** The point that lies so many metres from another in the direction of a compass bearing. */
export function destinationPoint(from: GeoPoint, metres: number, bearing: number): GeoPoint {
  const { latitude, longitude } = computeDestinationPoint(toGeolib(from), metres, bearing);
  return { Latitude: latitude, Longitude: longitude };
}

const samePlace = (a: GeoPoint, b: GeoPoint) =>
  a.Latitude === b.Latitude && a.Longitude === b.Longitude;

/** The points with the first one repeated last; a ring that is closed already stays as it is. */
export function closedRing<P extends GeoPoint>(points: P[]): P[] {
  return points.length > 0 && !samePlace(points[0], points[points.length - 1])
    ? [...points, points[0]]
    : points;
}

/** Whether a point lies inside a ring; the ring may be open or closed. */
export function isInsideRing(point: GeoPoint, ring: GeoPoint[]): boolean {
  return isPointInPolygon(toGeolib(point), ring.map(toGeolib));
}

/** Square metres inside a ring. */
export function ringArea(ring: GeoPoint[], decimals = 2): number {
  const closed = closedRing(ring);
  return closed.length < 4 ? 0 : roundTo(area(polygon([closed.map(toPosition)])), decimals);
}

const toPosition = ({ Latitude, Longitude }: GeoPoint) => [Longitude, Latitude];

/** Where a ring crosses itself, its closing edge included. Standing still while it is recorded is no crossing. */
export function ringCrossings(ring: GeoPoint[]): GeoPoint[] {
  const closed = closedRing(ring).filter((point, i, all) => !i || !samePlace(point, all[i - 1]));
  if (closed.length < 4) return [];
  return kinks(polygon([closed.map(toPosition)])).features.map(({ geometry }) => ({
    Latitude: geometry.coordinates[1],
    Longitude: geometry.coordinates[0],
  }));
}

/** Whether a line touches an area: it enters it, crosses it or lies inside. */
export function lineMeetsArea(line: GeoPoint[], ring: GeoPoint[]): boolean {
  if (line.some((point) => isInsideRing(point, ring))) return true;
  const stretches = line.slice(1).map((end, i) => [toGeolib(line[i]), toGeolib(end)] as const);
  const closed = closedRing(ring).map(toGeolib);
  return stretches.some(([start, end]) =>
    closed.slice(1).some((corner, i) => getIntersectionOfLines(start, end, closed[i], corner)),
  );
}
