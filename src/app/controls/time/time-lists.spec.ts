/*
 * Checks which hours, minutes and seconds are offered between two bounds, in both units. The table
 * compares the first and last entry of a list; the second test compares whole lists of seconds.
 */
import { inMinutes, inSeconds, numbersTo, TimeLists } from './time-lists';

const all = numbersTo(59);
const quarters = ['00', '15', '30', '45'];

describe('time lists', () => {
  // In the second row 490 to 520 is 8:10 to 8:40. Of the quarters, 8:00 ends too early and 8:45
  // (525) starts too late, which leaves 15 and 30.
  it.each([
    { lists: [inMinutes, 510, 900, quarters], hours: '08 to 15', hour: '08', minutes: '30 to 45' },
    { lists: [inMinutes, 490, 520, quarters], hours: '08 to 08', hour: '08', minutes: '15 to 30' },
    { lists: [inMinutes, 90, 600, all], hours: '01 to 10', hour: '02', minutes: '00 to 59' },
    { lists: [inMinutes, 0, 1500, all], hours: '00 to 24', hour: '24', minutes: '00 to 00' },
    // Between 8:05 and 8:10 there is no quarter.
    { lists: [inMinutes, 485, 490, quarters], hours: '08 to 08', hour: '08', minutes: '00 to 00' },
    { lists: [inSeconds, 0, 5400, all], hours: '00 to 01', hour: '01', minutes: '00 to 30' },
    // 90 seconds lie within the first minute.
    { lists: [inSeconds, 90, 3600, all], hours: '00 to 01', hour: '00', minutes: '01 to 59' },
  ] as const)('offer $hours, at $hour the minutes $minutes', ({ lists, hours, hour, minutes }) => {
    const [base, min, max, offered] = lists;
    const list = new TimeLists(base, min, max, numbersTo(24), offered, all);
    const span = (entries: readonly string[]) => `${entries[0]} to ${entries.at(-1)}`;
    expect(span(list.hours)).toBe(hours);
    expect(span(list.minutes(hour))).toBe(minutes);
  });

  it('offer the seconds of the first and the last minute as far as the bounds reach', () => {
    const list = new TimeLists(inSeconds, 90, 5400, numbersTo(24), all, all);
    // The bounds are 0:01:30 and 1:30:00, so the first minute opens at second 30, 1:29 is whole,
    // and 1:30 has only its first second.
    expect(list.seconds('00', '01')).toEqual(all.slice(30));
    expect(list.seconds('01', '29')).toEqual(all);
    expect(list.seconds('01', '30')).toEqual(['00']);
  });
});
