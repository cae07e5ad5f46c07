/*
 * Runs helpers of several utility classes, from lists and rounding to dates and robots, on fixed
 * input with one block for each topic. The blocks share no state, so their order is free; within
 * the first one the calls work on one list, and their order matters.
 */
import { RobotType } from '../enums/robots';
import { RobotUtils } from '../fleet/robot-utils';
import { ArrayUtils } from './array-utils';
import { DateTimeUtils } from './dates/date-time-utils';
import { DateUtils } from './dates/date-utils';
import { GuidUtils } from './encode-utils';
import { EnumUtils } from './enum-utils';
import { RegexUtils } from './forms/regex-utils';
import { JsonUtils } from './json-utils';
import { MathUtils } from './math-utils';
import { StringUtils } from './string-utils';

// What no screen of the phone calls, in one place.

it('finds and removes what stands twice', () => {
  const list = [1, 2, 1, 3, 2];
  expect(ArrayUtils.FindDuplicates(list)).toEqual([1, 2]);
  // The last of equal elements stays, so 1, 2, 1, 3, 2 becomes 1, 3, 2. The next check reads the
  // same list after this call.
  expect(ArrayUtils.RemoveDuplicates(list)).toEqual([1, 3, 2]);
  expect(ArrayUtils.HasDuplicate(list)).toBe(false);
});

it('rounds as people do', () => {
  // 1.005 * 100 gives 100.49999999999999, which `Round` brings to 100.5 before it rounds to 101.
  // The half in -2.5 goes up, to -2.
  expect([MathUtils.Round(1.005, 2), MathUtils.Round(-2.5), MathUtils.Round(12.34)]).toEqual([
    1.01, -2, 12,
  ]);
});

it('breaks texts after blanks', () => {
  // The break comes at position 6, after the blank; the remaining 'cc dd' has 5 characters and
  // fits.
  expect(StringUtils.WrapWord('aa bb cc dd', 5, '|')).toBe('aa bb |cc dd');
  expect(StringUtils.WrapWord('aa bb', 5, '|')).toBe('aa bb');
});

it('lists enumerations', () => {
  enum Level {
    Low = 1,
    High = 2,
  }
  expect(EnumUtils.GetKeys(Level)).toEqual(['Low', 'High']);
  expect(EnumUtils.GetNamesAndValues(Level)).toEqual([
    { name: 'Low', value: 1 },
    { name: 'High', value: 2 },
  ]);
});

it('checks ids, patterns and documents', () => {
  const id = GuidUtils.NewGuid();
  expect([id, `{${id.toUpperCase()}}`].every(GuidUtils.Validate)).toBe(true);
  expect([`{${id}`, null].some(GuidUtils.Validate)).toBe(false);
  // The long dash is in none of the parts of `CONTENT`; the text of the next line differs only in
  // its hyphen and passes.
  expect(RegexUtils.Create(`^[${RegexUtils.CONTENT}]+$`)?.test('(Été) [2] – «ok»!')).toBe(false);
  expect(RegexUtils.Create(`^[${RegexUtils.CONTENT}]+$`)?.test('(Été) [2] - «ok»!')).toBe(true);
  expect(JsonUtils.isEqual({ id: 1, a: 1 }, { id: 1, a: 2 }, 'id')).toBe(true);
  expect(JsonUtils.isEqual({ id: 1, a: 1 }, { id: 1, a: 2 })).toBe(false);
  expect([JsonUtils.parse('[1]'), JsonUtils.parse('[1')]).toEqual([[1], '[1']);
});

it('places dates in a range', () => {
  const place = (date: string) =>
    DateTimeUtils.isDateInRange(date, '2024-03-30', '2024-04-02', 'day');
  // The index counts from 0 at the start, and the length is the distance between the ends: 3 for
  // four days.
  expect(place('2024-04-01')).toEqual({ inRange: true, index: 2, length: 3 });
  expect(place('2024-04-03')).toEqual({ inRange: false, index: 4, length: 3 });
  expect(DateUtils.GetLocalDateAsUTC(new Date(2024, 1, 29, 23))?.toISOString()).toBe(
    '2024-02-29T00:00:00.000Z',
  );
});

it('knows whether a robot was heard of lately, and the picture of its station', () => {
  const robot = { LastConnection: '2024-05-01T10:00:00' };
  const online = (time: string) => RobotUtils.IsFleetRobotOnline(robot, time, 60);
  // Exactly 60 seconds still count, 61 no longer do.
  expect([online('2024-05-01T10:01:00'), online('2024-05-01T10:01:01')]).toEqual([true, false]);
  const icon = (charge: boolean, drop: boolean, RobotType: RobotType) =>
    RobotUtils.getStationIconUri(charge, drop, { RobotType }).split('/').pop();
  expect(icon(true, true, RobotType.Retrivo)).toBe('StationDropCharge.png');
  expect(icon(true, true, RobotType.Vantile)).toBe('StationCharge.png');
  expect(icon(false, true, RobotType.Vantile)).toBe('location-map-icon.png');
});
