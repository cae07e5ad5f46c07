/*
 * Feeds `checkPoints` lines and borders written in millionths of a degree, and checks what it
 * keeps and why it refuses.
 */
import { expect, it } from 'vitest';
import { checkPoints } from './rings';

const config = {
  DistanceMaxToBorder: 0.05,
  DistanceMinBetweenPoints: 0.5,
  LengthMinSegment: 0.05,
  Margin: 0.1,
};
/** About 11 cm to the north (and at the equator to the east). */
const STEP = 1e-6;
const check = (isPolygon: boolean, ...places: number[]) =>
  checkPoints({ isPolygon, config, samplesArray: places.map((place) => place * STEP) });

it('keeps the corners of a line, and of what lies between only what tells something', () => {
  // The point at 2 lies 0.22 m from the start, under the 0.5 m between points; those at 10 and 20
  // stray at most about 0.02 m from the line to 30, under 0.05 m.
  const { isValid, filteredArray } = check(false, 0, 0, 0, 2, 0, 10, 0.2, 20, 0, 30, 20, 30);
  expect(isValid).toBe(true);
  expect(filteredArray.map((value) => Math.round(value / STEP))).toEqual([0, 0, 0, 30, 20, 30]);
});

it('refuses what cannot be a border', () => {
  // Four corners pass the count, so without its closing point this fails only for being open.
  const square = [0, 0, 0, 90, 90, 90, 90, 0];
  expect(check(true, ...square, 0, 0)).toMatchObject({ isValid: true, msg: '' });
  for (const [places, reason] of [
    [square, 'The polygon is not closed'],
    [[0, 0, 0, 90, 0, 0], 'Not enough coordinates'],
    [[...square, 0], 'Odd number of coordinates'],
    [[0, 0, 90, 90, 0, 90, 90, 0, 0, 0], 'The polygon crosses itself'],
  ] as const)
    expect(check(true, ...places)).toEqual({ isValid: false, filteredArray: [], msg: reason });
});
