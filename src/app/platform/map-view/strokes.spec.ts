import { MapShapeType } from '@app/model';
import { drawn, type LatLng } from './shapes';
import { SIZE, strokesOf } from './strokes';

const line = (...points: LatLng[]) =>
  strokesOf(
    drawn(
      {
        ...{ points, width: 3, color: '#80ff0000' },
        userData: { id: 1, shape: MapShapeType.POLYLINE },
      },
      () => undefined,
    ),
  );

it('makes a stroke of each piece of a line, and knows how far along it begins', () => {
  const [start, middle, end] = [0, 90, 135].map((lng) => ({ lat: 0, lng }));
  const numbers = [...line(start, middle, end)];
  const [first, second] = [numbers.slice(0, SIZE), numbers.slice(SIZE)];
  const color = [1, 0, 0, Math.fround(128 / 255)];
  expect(first).toEqual([0.5, 0.5, 0.75, 0.5, 0, 0, 0, 0, 3, 0, 0, ...color]);
  expect(second).toEqual([0.75, 0.5, 0.875, 0.5, 0, 0, 0, 0, 3, 0, 0.25, ...color]);
  expect(line(start)).toHaveLength(0);
});

it('tells places to the millimetre in numbers that are too short for it', () => {
  const metre = 1 / 40_075_017;
  const numbers = line({ lat: 50.668, lng: 4.6123456 }, { lat: 50.668, lng: 4.6123456 });
  const x = (180 + 4.6123456) / 360;
  expect(Math.abs(numbers[0] - x)).toBeGreaterThan(0.1 * metre);
  expect(Math.abs(numbers[0] + numbers[4] - x)).toBeLessThan(0.001 * metre);
});
