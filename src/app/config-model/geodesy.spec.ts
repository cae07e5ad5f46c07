/*
 * Measures a square with sides of 100 m, laid out from one origin with `destinationPoint`, so most
 * expected values are round numbers. The tests thus rest on that function as well as on the one
 * they check. Other cases use plain degrees, where the expected crossing is easy to see.
 */
import { type GeoPoint } from '@app/model';
import {
  bearingBetween,
  destinationPoint,
  distanceBetween,
  isGeoPoint,
  isInsideRing,
  lineLength,
  lineMeetsArea,
  ringArea,
  ringCrossings,
} from './geodesy';

const point = (Latitude: number, Longitude: number): GeoPoint => ({ Latitude, Longitude });
const origin = point(50.85, 4.35);
/** Metres to the east, then to the north. */
const at = (east: number, north: number) =>
  destinationPoint(destinationPoint(origin, east, 90), north, 0);
/**
 * The corners run from the south-west anticlockwise, and the ring is left open.
 */
const square = [at(0, 0), at(100, 0), at(100, 100), at(0, 100)];

describe('geodesy', () => {
  it('measures centimetres as well as whole lawns', () => {
    expect(distanceBetween(at(0, 0), at(0.03, 0))).toBe(0.03);
    // The length of one degree of latitude around 50.85° north.
    expect(distanceBetween(point(50.35, 4), point(51.35, 4), 1)).toBeCloseTo(111_243, -2);
    // Three sides only, as a line is not closed.
    expect(lineLength(square)).toBeCloseTo(300, 0);
    expect(lineLength([origin])).toBe(0);
    // A precision of -2 allows a difference of up to 50 square metres.
    expect(ringArea(square)).toBeCloseTo(10_000, -2);
    expect(bearingBetween(origin, at(50, 50))).toBeCloseTo(45, 1);
  });

  it('finds where a border crosses itself, its closing edge included', () => {
    expect(ringCrossings(square)).toEqual([]);
    expect(ringCrossings([...square, square[0]])).toEqual([]);
    // A doubled first point stands for a machine that has not moved yet.
    expect(ringCrossings([square[0], square[0], ...square.slice(1)])).toEqual([]);
    // Only the edge from the last point back to the first crosses another one.
    const [crossing] = ringCrossings([point(0, 0), point(1, 0), point(0, 1), point(1, 1)]);
    expect(crossing.Latitude).toBeCloseTo(0.5);
    expect(crossing.Longitude).toBeCloseTo(0.5);
  });

  it('tells what lies inside, crosses or misses an area', () => {
    expect(isInsideRing(at(50, 50), square)).toBe(true);
    expect(isInsideRing(at(150, 50), square)).toBe(false);
    // Both ends lie outside, so only the crossed edges can tell.
    expect(lineMeetsArea([at(-10, 50), at(110, 50)], square)).toBe(true);
    // No edge is crossed here; the points inside decide.
    expect(lineMeetsArea([at(40, 40), at(60, 60)], square)).toBe(true);
    expect(lineMeetsArea([at(-10, -10), at(110, -10)], square)).toBe(false);
  });

  it('takes only real places for points', () => {
    expect([origin, point(-90, 180)].every(isGeoPoint)).toBe(true);
    // NaN has the type number but fails the comparison with the limits.
    const others = [null, [50, 4], point(91, 0), { Latitude: '50', Longitude: 4 }, point(NaN, 4)];
    expect(others.some(isGeoPoint)).toBe(false);
  });
});
