/*
 * Checks the texts and numbers that `NumberUtils`, `FileUtils` and `MathUtils` give, with edge
 * values such as null, a negative count of decimals and a value outside its range.
 */
import { MathUtils } from './math-utils';
import { FileUtils, NumberUtils } from './number-utils';

it.each([
  [0, undefined, '0 Bytes'],
  [1000, undefined, '1000 Bytes'],
  [1024, undefined, '1 KB'],
  [1536, undefined, '1.5 KB'],
  [1536, 0, '2 KB'],
  [1536, -1, '2 KB'],
  [1024 ** 2, undefined, '1 MB'],
  [1024 ** 5, undefined, '1 PB'],
  [null, undefined, '0 Bytes'],
])('writes %j bytes with %j decimals as %s', (bytes, decimals, expected) => {
  // An undefined count takes the default of 2 in both classes.
  expect(NumberUtils.formatBytes(bytes, decimals)).toBe(expected);
  expect(FileUtils.formatBytes(bytes, decimals)).toBe(expected);
});

it('fills numbers with zeros', () => {
  expect([9, 10].map(NumberUtils.pad)).toEqual(['09', 10]);
  expect(NumberUtils.PadLeft(7, 3)).toBe('007');
  expect(NumberUtils.PadLeft(-5, 2)).toBe('-05');
  expect(NumberUtils.PadLeft(1234, 2)).toBe('34');
});

it.each([
  [0.25, 2],
  ['0.25', 2],
  [1.5e-7, 7],
  [12, 0],
  [1e21, 0],
  [null, 0],
])('%j has %i decimals', (value, expected) => {
  expect(MathUtils.NumberOfDecimals(value)).toBe(expected);
});

it('maps ranges and angles', () => {
  // 15 lies outside 0 to 10 and is not clipped: 15 * 100 / 10 + 100 = 250.
  expect(MathUtils.ScaleValueFromRange(15, 0, 10, 100, 200)).toBe(250);
  // The target range runs backwards: half of the way from 20 to 0 is 10.
  expect(MathUtils.Remap(5, 0, 10, 20, 0)).toBe(10);
  expect(MathUtils.RadToDegEast(Math.PI)).toBe(90);
  expect(MathUtils.DegEastToRad(90)).toBe(Math.PI);
});
