/*
 * Pins down how `Check` replaces unusable values and how `BooleanUtils` reads loose ones. In the
 * first table each row names a method, its arguments and the result.
 */
import { Check } from './check';
import { BooleanUtils } from './number-utils';

it.each([
  ['number', [5, 9], 5],
  ['number', ['5', 9], 9],
  ['number', [NaN, undefined], 0],
  ['string', [5], ''],
  ['string', [null, 'none'], 'none'],
  ['string', [null, 'null'], null],
  ['boolean', ['true', false], false],
  ['boolean', ['true'], undefined],
  // Out of range is "no position", whatever stands in for a missing one.
  ['latitude', [95, 10], 0],
  ['latitude', ['45', 10], 10],
  ['latitude', [-90, 10], -90],
  ['longitude', [95], 95],
  ['longitude', [NaN, 10], 0],
] as const)('%s of %j gives %j', (name, args, expected) => {
  // The methods differ in their signatures, so one loose type serves for all rows.
  const check = Check[name] as (...args: unknown[]) => unknown;
  expect(check(...args)).toBe(expected);
});

it('takes everything but null and undefined for a value', () => {
  expect([0, false, '', NaN].every(Check.ifValue)).toBe(true);
  expect([null, undefined].every(Check.ifNull)).toBe(true);
});

it('knows an empty record from empty lists, dates and other objects', () => {
  // A record made without a prototype counts as plain, too.
  expect([{}, Object.create(null)].every(Check.ifEmptyObject)).toBe(true);
  // A member that is undefined is still a member, so the first one isn't empty.
  expect([{ a: undefined }, [], new Date(), new Map(), null].some(Check.ifEmptyObject)).toBe(false);
});

it.each([
  [' TRUE ', true],
  ['False', false],
  ['no', true],
  ['', false],
  [0, false],
  [null, false],
  [1, true],
])('reads %j as %j', (value, expected) => {
  expect(BooleanUtils.getBoolean(value)).toBe(expected);
});
