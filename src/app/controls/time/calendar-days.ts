/*
 * Builds the cells of a month as plain records and marks a selection on them. The grid comes
 * first, unmarked, and then goes through one of the two marking functions, which copy the cells
 * they mark and leave the given ones as they were.
 */
import { type DateTime, DateTimeUtils } from '@app/model';

export interface CalendarDay {
  id: number;
  /** At midnight, local time. */
  date: DateTime;
  dayInCurrentMonth: boolean;
  dayInMonth: number;
  /** 0 is Sunday. */
  dayInWeek: number;
  today: boolean;
  selectable: boolean;
  selected: boolean;
  rangeFirst: boolean;
  rangeEnd: boolean;
}

/** The end is missing between the first tap and the second. */
export interface DateRange {
  start: DateTime | null;
  end: DateTime | null;
}

const week = 7;

/** The weeks that a month touches, five or six of them, with nothing selected yet. */
export function daysOfMonth(
  month: DateTime,
  weekStartMonday: boolean,
  from: DateTime,
  to: DateTime,
): CalendarDay[] {
  const first = month.startOf('month');
  // Counts the cells before the 1st. For a Saturday (6) with Monday first this is (6 + 6) % 7 = 5,
  // for a Sunday 6.
  const leading = weekStartMonday ? (first.day() + week - 1) % week : first.day();
  const start = first.subtract(leading, 'day');
  // The sixth row is added only if its first day still belongs to the month: for June 2025 from
  // Monday that is 30 June, so there are 42 cells.
  const lastRow = start.add(5 * week, 'day').isSame(first, 'month');
  return Array.from({ length: (lastRow ? 6 : 5) * week }, (_, id) => {
    const date = start.add(id, 'day').startOf('day');
    return {
      id,
      date,
      dayInCurrentMonth: date.isSame(first, 'month'),
      dayInMonth: date.date(),
      dayInWeek: date.day(),
      today: DateTimeUtils.IsToday(date),
      selectable: !date.isBefore(from) && !date.isAfter(to),
      selected: false,
      rangeFirst: false,
      rangeEnd: false,
    };
  });
}

export function markRange(days: CalendarDay[], { start, end }: DateRange): CalendarDay[] {
  if (!start || !end) return days;
  return days.map((day) => {
    const rangeFirst = day.date.isSame(start, 'day');
    const rangeEnd = day.date.isSame(end, 'day');
    // Both comparisons are strict, so a first day that starts at midnight isn't inside; the
    // comparisons by day above bring in the two ends.
    const inside = day.date.isAfter(start) && day.date.isBefore(end);
    return { ...day, rangeFirst, rangeEnd, selected: rangeFirst || rangeEnd || inside };
  });
}

export const markDay = (days: CalendarDay[], chosen: DateTime | null): CalendarDay[] =>
  days.map((day) => ({ ...day, selected: !!chosen && day.date.isSame(chosen, 'day') }));
