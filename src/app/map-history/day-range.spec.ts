/*
 * Sets a faked clock by hand to check how a `DayRange` moves on when nights pass, and when it must
 * not.
 */
import { DateTimeUtils } from '@app/model';
import { DayRange } from './day-range';

const dates = ({ from, to }: DayRange) =>
  [from, to].map((date) => date.format('DD/MM HH:mm')).join(' - ');
const wake = (date: string) => vi.setSystemTime(new Date(date));

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

it('goes on to end today, with as many days, when it ended today at first', () => {
  wake('2026-03-27T22:00');
  const range = DayRange.since(7);
  expect(dates(range)).toBe('20/03 00:00 - 27/03 23:59');
  // In much of the world the clocks have been changed by then.
  wake('2026-03-30T07:00');
  expect(dates(range.now)).toBe('23/03 00:00 - 30/03 23:59');
  wake('2026-03-31T07:00');
  // The first `now` moves four days on. Its result ends today, so the second finds a difference of
  // 0 and moves nothing.
  expect(dates(range.now.now)).toBe('24/03 00:00 - 31/03 23:59');
});

it('stays where it is when it ended earlier', () => {
  wake('2026-03-27T22:00');
  const day = (date: string) => DateTimeUtils.ToDateTime(date);
  const range = new DayRange(day('2026-03-24T00:00'), day('2026-03-26T23:59'));
  wake('2026-03-28T07:00');
  // The very same object comes back, not an equal one.
  expect(range.now).toBe(range);
});
