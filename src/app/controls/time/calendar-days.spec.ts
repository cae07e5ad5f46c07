/*
 * Checks the month grid and the marking of a range on fixed dates: where the grid starts, how long
 * it is, which days the bounds leave open, and that a clock change neither drops nor adds a day.
 */
import { DateTimeUtils } from '@app/model';
import { daysOfMonth, markRange } from './calendar-days';

const day = (text: string) => DateTimeUtils.ToDateTime(text);
const always = [day('2000-01-01'), day('2100-01-01')] as const;

describe('days of a month', () => {
  // June 2025 starts on a Sunday. With Monday first, six days of May lead, and 6 + 30 cells need a
  // sixth row; with Sunday first none lead and five rows do.
  it.each([
    ['2025-07-01', true, '30', 35],
    ['2025-06-01', true, '26', 42],
    ['2025-06-01', false, '1', 35],
    // Four weeks that start with the month keep a fifth row.
    ['2021-02-01', true, '1', 35],
  ])('of %s, weeks from Monday: %s', (month, monday, first, count) => {
    const days = daysOfMonth(day(month), monday, ...always);
    expect(`${days[0].dayInMonth}`).toBe(first);
    expect(days).toHaveLength(count);
  });

  it('can be chosen when their midnight lies between the bounds', () => {
    const [from, to] = [day('2025-07-10T00:00'), day('2025-07-12T23:59')];
    const days = daysOfMonth(day('2025-07-01'), true, from, to);
    const open = days.filter(({ selectable }) => selectable);
    expect(open.map(({ dayInMonth }) => dayInMonth)).toEqual([10, 11, 12]);
  });

  it('lie in a range across the change of the clocks', () => {
    // In March clocks are put forward in Europe, in November back in America.
    for (const [start, end] of [
      ['2025-03-28', '2025-03-31'],
      ['2025-10-31', '2025-11-03'],
    ]) {
      const range = { start: day(start), end: day(`${end}T23:59`) };
      // The grid is built for the month of the end; the October days are found in the row that
      // leads into November.
      const days = markRange(daysOfMonth(day(end), true, ...always), range);
      const marked = days.filter(({ selected }) => selected);
      expect(marked).toHaveLength(4);
      expect([marked[0].rangeFirst, marked[3].rangeEnd]).toEqual([true, true]);
    }
  });
});
