import { destinationPoint, distanceBetween, isInsideRing } from '@app/config-model';
import { type GeoPoint, MathUtils } from '@app/model';
import type { LatLng } from '@app/platform';
import type { CapturedPoint } from '@app/robot-link';

const { DegToRad, RadToDeg } = MathUtils;

export const toGeoPoint = ({ lat, lng }: LatLng): GeoPoint => ({ Latitude: lat, Longitude: lng });
export const toLatLng = ({ Latitude, Longitude }: GeoPoint): LatLng => ({
  lat: Latitude,
  lng: Longitude,
});

export const isSamePlace = (a: LatLng, b: LatLng): boolean => a.lat === b.lat && a.lng === b.lng;

const isInside = (point: LatLng, ring: readonly LatLng[]) =>
  isInsideRing(toGeoPoint(point), ring.map(toGeoPoint));

export const metresBetween = (a: LatLng, b: LatLng): number =>
  distanceBetween(toGeoPoint(a), toGeoPoint(b), 0);

/** Metres, as the nearest multiple of the step. Infinite when there is nothing to start from. */
export const stepsAway = (from: LatLng | undefined, to: LatLng, step: number): number =>
  from ? distanceBetween(toGeoPoint(from), toGeoPoint(to), step) : Infinity;

/** The course to steer: one direction all the way, in degrees clockwise from north. */
export function getBearing(from: LatLng, to: LatLng): number {
  const [start, end] = [DegToRad(from.lat), DegToRad(to.lat)];
  let east = DegToRad(to.lng - from.lng);
  if (Math.abs(east) > Math.PI) east -= Math.sign(east) * 2 * Math.PI;
  const north = Math.log(Math.tan(end / 2 + Math.PI / 4) / Math.tan(start / 2 + Math.PI / 4));
  return (RadToDeg(Math.atan2(east, north)) + 360) % 360;
}

/** Points on the way, one at each step, without the start. */
export function generatePoints(from: LatLng | undefined, to: LatLng, step = 1): LatLng[] {
  if (!from?.lat) return [];
  const count = Math.floor(distanceBetween(toGeoPoint(from), toGeoPoint(to), 0.001) / step);
  const bearing = getBearing(from, to);
  return Array.from({ length: count }, (_, index) =>
    toLatLng(destinationPoint(toGeoPoint(from), (index + 1) * step, bearing)),
  );
}

/** What a recorded object has to keep to. */
export interface Bounds {
  /** The zone that it lies in. */
  parent: LatLng[] | null;
  /** A path crosses none of these. */
  noGo: LatLng[][];
  /** If there are any, a path stays inside one of them. */
  safe: LatLng[][];
}

export type Refusal =
  'no position' | 'not begun' | 'too close' | 'outside parent' | 'crosses no-go' | 'outside safety';

/** Why a place can't be the next point. `least` is the distance from the last one; null for the automatic capture. */
export function refusalOf(
  last: LatLng | undefined,
  place: LatLng,
  least: number | null,
  { parent, noGo, safe }: Bounds,
): Refusal | null {
  if (least !== null && stepsAway(last, place, least) <= least) return 'too close';
  if (parent && !isInside(place, parent)) return 'outside parent';
  if (!noGo.length && !safe.length) return null;
  const way = [...generatePoints(last, place), place];
  if (noGo.some((ring) => way.some((point) => isInside(point, ring)))) return 'crosses no-go';
  const isSafe = safe.some((ring) => way.every((point) => isInside(point, ring)));
  return safe.length && !isSafe ? 'outside safety' : null;
}

/**
 * Metres along which there is a straight line for want of a signal. That of a ring leads back to its first point, and
 * `isInGap` tells whether the signal was missing from the last one on.
 */
export function metresWithoutGps(
  points: readonly CapturedPoint[],
  { isRing, isInGap }: { isRing: boolean; isInGap: boolean },
): number {
  return points.reduce((sum, point, index) => {
    const isWithout = index ? point.gap : isRing && (point.gap || isInGap);
    return isWithout ? sum + metresBetween(points.at(index - 1)!, point) : sum;
  }, 0);
}

export interface Pose extends LatLng {
  heading: number;
}

/**
 * Whether the automatic capture takes a point here: the more the robot has turned since the last one, the sooner.
 * `sensitivity` goes from 1 to 100.
 */
export function isWorthPoint(
  last: LatLng | undefined,
  headingBefore: number,
  pose: Pose,
  { speed, sensitivity, step }: { speed: number; sensitivity: number; step: number },
): boolean {
  const turned = Math.abs(pose.heading - headingBefore);
  const turn = turned <= 5 ? 1 : turned;
  const wanted = ((Math.abs(speed) || 1) / turn ** 2) * (100 / sensitivity);
  const away = stepsAway(last, pose, step);
  return away > 0 && away >= wanted && away >= step;
}
