/*
 * Checks the numbers that Strokes writes for the graphics card: where points lie, how precisely,
 * and how much stays untouched after a change. Lines from a small helper are added and written,
 * and the used part of the buffer is read back. The last test keeps one Strokes throughout, so
 * each expectation builds on the one before.
 */
import { MapShapeType } from '@app/model';
import { drawn, type LatLng, type LineOptions } from './shapes';
import { COLOR, LOOK, SIZE, Strokes } from './strokes';

const line = (points: LatLng[], more: Partial<LineOptions> = {}) =>
  drawn<LineOptions>(
    {
      ...{ points, width: 3, color: '#80ff0000' },
      ...{ userData: { id: 1, shape: MapShapeType.POLYLINE }, ...more },
    },
    () => undefined,
  );

/** Eight for each point; the last one is a colour of four bytes, which tells nothing as a number. */
function numbersOf(strokes: Strokes): number[] {
  // Adding or changing only marks shapes; the buffer and `length` catch up here, and the buffer
  // may be longer than `length`.
  strokes.write();
  return [...strokes.numbers.subarray(0, strokes.length)];
}

function numbersOfLine(points: LatLng[], pattern?: LineOptions['pattern']): number[] {
  const strokes = new Strokes();
  strokes.add(line(points, { pattern }));
  return numbersOf(strokes);
}

it('leads a line from point to point, knows how far along each lies, and ends at the last', () => {
  const [start, middle, end] = [0, 90, 135].map((lng) => ({ lat: 0, lng }));
  const numbers = numbersOfLine([start, middle, end], 'dashed');
  const points = [0, 1, 2].map((index) => numbers.slice(index * SIZE, index * SIZE + COLOR));
  expect(points).toEqual([
    [0.5, 0.5, 0, 0, 3, 1, 0],
    [0.75, 0.5, 0, 0, 3, 1, 0.25],
    [0.875, 0.5, 0, 0, 0, 1, 0.375],
  ]);
  // The round trip through floats keeps the bits, so #80ff0000 comes back with its opacity, 0x80 =
  // 128, moved to the end.
  const bytes = new Uint8Array(Float32Array.from(numbers).buffer);
  expect([...bytes.subarray(COLOR * 4, SIZE * 4)]).toEqual([255, 0, 0, 128]);
  expect(numbersOfLine([start])).toHaveLength(0);
});

it('tells places to the millimetre in numbers that are too short for it', () => {
  const metre = 1 / 40_075_017;
  const place = { lat: 50.668, lng: 4.6123456 };
  const numbers = numbersOfLine([place, place]);
  const x = (180 + 4.6123456) / 360;
  // Near 0.51, neighbouring 32-bit floats lie 2^-24 apart, some 2.4 metres here; the third number
  // holds what the first lost.
  expect(Math.abs(numbers[0] - x)).toBeGreaterThan(0.1 * metre);
  expect(Math.abs(numbers[0] + numbers[2] - x)).toBeLessThan(0.001 * metre);
});

it('keeps the strokes of many lines in order, and those before a change as they are', () => {
  /** Each is as wide as its name says. */
  const wide = (width: number, pieces = 1, zIndex?: number) =>
    line(Array.from({ length: pieces + 1 }, (_, lng) => ({ lat: 0, lng })), { width, zIndex }); // prettier-ignore
  const strokes = new Strokes();
  const [one, two, three, low] = [wide(1), wide(2, 2), wide(3), wide(9, 1, -1)];
  /** The widths in the order of drawing, and how many points the graphics card need not be told again. */
  const after = (act: () => void) => {
    act();
    // The last point of each line has width 0 and is dropped, so `two` with its three points
    // yields '22'.
    const widths = numbersOf(strokes)
      .filter((_, index) => index % SIZE === LOOK)
      .filter(Boolean);
    // Read after writing, which may lower it; setting it to `length` then plays a card that has
    // received everything.
    const known = strokes.known / SIZE;
    strokes.known = strokes.length;
    return [widths.join(''), known];
  };
  expect(after(() => [one, two].forEach((each) => strokes.add(each)))).toEqual(['122', 0]);
  // There was no room for it.
  expect(after(() => strokes.add(three))).toEqual(['1223', 0]);
  // Room was doubled to 112 numbers for `three`, so 56 + 16 fit and the 7 points before stay
  // known.
  expect(after(() => strokes.add(wide(4)))).toEqual(['12234', 7]);
  const change = (changes: Partial<LineOptions>) => {
    two.change(changes);
    strokes.change(two);
  };
  expect(after(() => change({ width: 5 }))).toEqual(['15534', 2]);
  expect(after(() => change({ visible: false }))).toEqual(['134', 2]);
  expect(after(() => change({ visible: true }))).toEqual(['15534', 2]);
  expect(after(() => strokes.remove(three))).toEqual(['1554', 5]);
  // Its zIndex of -1 puts it in front of all others in the buffer, so everything is written again.
  expect(after(() => strokes.add(low))).toEqual(['91554', 0]);
  expect(after(() => undefined)).toEqual(['91554', 9]);
});
