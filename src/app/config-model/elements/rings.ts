import { ArrayUtils, type GeoPoint, type GPSZone, Severity, ToastMessage } from '@app/model';
import { distanceBetween, isGeoPoint } from '../geodesy';
import { surroundings } from '../surroundings';

/** Metres below which a robot cannot tell two points of a border apart. */
const tooClose = 0.05;

function tell(
  key: string,
  parameters: unknown[],
  text: string,
  severity: Severity,
  duration: number,
): void {
  const message = surroundings.translate(`configurator.messages.gps.zone.${key}`, parameters, text);
  surroundings.notify(new ToastMessage(message, severity, duration));
}

/** A robot repeats the first point with its own rounding. */
const samePlace = (a: GeoPoint, b: GeoPoint) =>
  a.Latitude.toFixed(11) === b.Latitude.toFixed(11) &&
  a.Longitude.toFixed(11) === b.Longitude.toFixed(11);

/**
 * Brings the borders of zones into the form that robots accept: valid points, none too close to the one before or to
 * the first, the first one repeated last. What makes a difference is always told, the rest only with `notify`. A border
 * that went through here once comes out unchanged.
 */
export function CheckGPSZonesCoordinates(
  zones: (GPSZone | null)[] | null | undefined,
  notify = true,
): void {
  if (!ArrayUtils.isNotEmpty(zones)) return;
  for (const zone of zones) {
    if (!zone || !Array.isArray(zone.Coordinates) || zone.Coordinates.length < 3) continue;
    const before = zone.Coordinates;
    zone.Coordinates = cleanedRing(zone, notify);
    if (!zone.Coordinates.length) {
      resetPercentage(zone);
    } else if (notify && zone.Coordinates.length !== before.length) {
      tell(
        'coordinates.cleaned',
        [zone._name],
        'GPS Object {0} coordinates have been validated!',
        Severity.Info,
        ToastMessage.MID_DURATION,
      );
    }
  }
}

/** The closed ring, the very same list when it needs no cleaning, or an empty one when too little is left. */
function cleanedRing(zone: GPSZone, notify: boolean): GeoPoint[] {
  const points = zone.Coordinates;
  const first = points.find(isGeoPoint);
  const end = points.findLastIndex(isGeoPoint);
  const isClosed = !!first && points[end] !== first && samePlace(points[end], first);

  const kept: PlacedPoint[] = [];
  const seen = new Set<number>();
  points.forEach((point: unknown, index) => {
    if (!isGeoPoint(point)) {
      tellInvalidPoint(zone, point);
      return;
    }
    if (isClosed && index === end) return;
    const previous = kept.at(-1);
    if (previous && isTooClose(previous.point, point) && !samePlace(point, first as GeoPoint)) {
      if (notify) tellTooClose(zone, { point, index }, previous, 'previous');
      return;
    }
    // Hardly any two points have the same sum, and only those need to be looked at closely.
    const sum = point.Latitude + 2 * point.Longitude;
    const isRepeated =
      seen.has(sum) && kept.some((other) => JSON.stringify(other.point) === JSON.stringify(point));
    if (!isRepeated) kept.push({ point, index });
    seen.add(sum);
  });

  while (kept.length > 1 && isTooClose(kept[0].point, kept[kept.length - 1].point)) {
    const last = kept.pop() as PlacedPoint;
    if (notify && !samePlace(kept[0].point, last.point)) tellTooClose(zone, last, kept[0], 'first');
  }

  if (kept.length < 3) return [];
  const isClean =
    isClosed &&
    kept.length === points.length - 1 &&
    points[end].Latitude === kept[0].point.Latitude &&
    points[end].Longitude === kept[0].point.Longitude;
  return isClean ? points : [...kept, kept[0]].map(({ point }) => point);
}

/** Most neighbours lie apart by their latitude alone, which is far quicker to see than the distance. */
function isTooClose(a: GeoPoint, b: GeoPoint): boolean {
  return Math.abs(a.Latitude - b.Latitude) < 1e-6 && distanceBetween(a, b) <= tooClose;
}

function tellInvalidPoint(zone: GPSZone, point: unknown): void {
  tell(
    'coordinate.error',
    [zone._name, JSON.stringify(point ?? null)],
    'GPS Object {0} has coordinate error!\n\n{1}',
    Severity.Error,
    ToastMessage.INFINITE_DURATION,
  );
}

interface PlacedPoint {
  point: GeoPoint;
  index: number;
}

const tooCloseTo = {
  previous: [
    'coordinate.distance.too.small',
    'GPS object ({0}) has too small distance ({1}) between gps coordinates {2} and {3}, The later is discarded!',
  ],
  first: [
    'coordinate.distance.first.last.too.small',
    'GPS Zone ({0}) has too small distance ({1}) between the first gps coordinates {2} and the last {3}, The latter is discarded!',
  ],
};

function tellTooClose(
  zone: GPSZone,
  dropped: PlacedPoint,
  kept: PlacedPoint,
  which: keyof typeof tooCloseTo,
): void {
  const [key, text] = tooCloseTo[which];
  const metres = distanceBetween(kept.point, dropped.point);
  const places = [kept, dropped].map(
    ({ point, index }) => `[${index}] lat: ${point.Latitude} lng: ${point.Longitude}`,
  );
  tell(key, [zone._name, metres, ...places], text, Severity.Warning, ToastMessage.LONG_DURATION);
}

function resetPercentage(zone: GPSZone & { Percentage?: number }): void {
  if (!(Number(zone.Percentage) > 0)) return;
  zone.Percentage = 0;
  tell(
    'reset.percentage',
    [zone._name],
    'GPS Zone {0} work percentage has been modified to 0 (No coordinates were found!).',
    Severity.Warning,
    ToastMessage.MID_DURATION,
  );
}
