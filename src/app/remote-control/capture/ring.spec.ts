/*
 * Checks the geometry and the rules for taking points, with distances in metres around one start,
 * which at and square turn into coordinates. The table rows name the case, give the arguments and
 * end with the expected result. Distances are rounded to a step, so some rows lie just on either
 * side of a rounding limit.
 */
import { destinationPoint } from '@app/config-model';
import type { LatLng } from '@app/platform';
import {
  generatePoints,
  getBearing,
  isWorthPoint,
  refusalOf,
  stepsAway,
  toGeoPoint,
  toLatLng,
} from './ring';

const start = { lat: 50.85, lng: 4.35 };
/** Metres to the east and to the north of the start. */
const at = (east: number, north: number): LatLng =>
  toLatLng(
    destinationPoint(
      toGeoPoint(start),
      Math.hypot(east, north),
      (Math.atan2(east, north) * 180) / Math.PI,
    ),
  );
const square = (west: number, south: number, size: number) => [
  at(west, south),
  at(west + size, south),
  at(west + size, south + size),
  at(west, south + size),
];
/**
 * No bounds at all; a row spreads it and replaces the one bound that it is about.
 */
const nothing = { parent: null, noGo: [], safe: [] };

// Over the date line the difference of 358 degrees is brought to -2, hence west. Along a parallel
// the northward part is 0, hence exactly 90.
it.each([
  ['north', { lat: 51, lng: 4 }, { lat: 52, lng: 4 }, 0],
  ['east, on one parallel all the way', { lat: 60, lng: 0 }, { lat: 60, lng: 60 }, 90],
  ['west over the date line', { lat: 10, lng: -179 }, { lat: 10, lng: 179 }, 270],
])('steers %s', (_name, from, to, bearing) => {
  expect(getBearing(from, to)).toBeCloseTo(bearing, 6);
});

it('looks at the way between two points metre by metre', () => {
  const distances = generatePoints(start, at(0, 3.4)).map((point) => stepsAway(start, point, 0.01));
  expect(distances).toEqual([1, 2, 3]);
  expect(generatePoints(start, at(0.5, 0))).toEqual([]);
  expect(generatePoints(undefined, start)).toEqual([]);
});

describe('a place is refused', () => {
  // Covers 2 to 4 m east of the start. A place 6 m east lies behind it, so only the points at each
  // metre between reveal the crossing.
  const bed = square(2, -1, 2);
  it.each([
    ['not as the first point', undefined, start, 0.05, nothing, null],
    ['7 cm from the last point', start, at(0.07, 0), 0.05, nothing, 'too close'],
    ['not 8 cm from it', start, at(0.08, 0), 0.05, nothing, null],
    ['not so by the automatic capture', start, at(0.01, 0), null, nothing, null],
    [
      'outside the parent zone',
      undefined,
      at(9, 9),
      0.05,
      { ...nothing, parent: bed },
      'outside parent',
    ],
    ['behind a no-go zone', start, at(6, 0), 0.05, { ...nothing, noGo: [bed] }, 'crosses no-go'],
    [
      'just inside one',
      start,
      at(2.6, 0),
      0.05,
      { ...nothing, noGo: [square(2.2, -1, 2)] },
      'crosses no-go',
    ],
    ['not beside one', start, at(0, 6), 0.05, { ...nothing, noGo: [bed] }, null],
    [
      'outside all safe zones',
      start,
      at(6, 0),
      0.05,
      { ...nothing, safe: [square(-1, -1, 5)] },
      'outside safety',
    ],
    [
      'just outside one',
      start,
      at(2.6, 0),
      0.05,
      { ...nothing, safe: [square(-1, -1, 3.2)] },
      'outside safety',
    ],
    [
      'not inside one of them',
      start,
      at(3, 0),
      0.05,
      { ...nothing, safe: [bed, square(-1, -1, 5)] },
      null,
    ],
  ])('%s', (_name, last, place, least, bounds, refusal) => {
    // With a step of 0.05, 7 cm round to 0.05 and are refused, since the limit itself is too
    // close; 8 cm round to 0.10. In the rows at 2.6 m the points at 1 and 2 m pass, and the place
    // itself decides.
    expect(refusalOf(last, place, least, bounds)).toBe(refusal);
  });
});

describe('the automatic capture takes a point', () => {
  // Straight on this wants 0.5 / 1 * (100 / 10) = 5 m, as turns up to 5 degrees count as 1. A bend
  // of 20 degrees wants 5 / 400 = 0.0125 m, so there the step of 0.05 decides.
  const drive = { speed: 0.5, sensitivity: 10, step: 0.05 };
  it.each([
    ['not after 4.9 m straight on', 90, 92, 4.9, drive, false],
    ['after 5 m straight on', 90, 92, 5, drive, true],
    ['at once in a bend', 90, 110, 0.06, drive, true],
    ['for a turn through north, which counts as a large one', 358, 2, 0.06, drive, true],
    ['not where the last one is', 90, 180, 0.01, drive, false],
    ['sooner when it is more sensitive', 90, 90, 0.5, { ...drive, sensitivity: 100 }, true],
    ['as if at 1 m/s when it stands', 90, 90, 9, { ...drive, speed: 0 }, false],
  ])('%s', (_name, before, heading, metres, how, isTaken) => {
    expect(isWorthPoint(start, before, { ...at(metres, 0), heading }, how)).toBe(isTaken);
  });
});
