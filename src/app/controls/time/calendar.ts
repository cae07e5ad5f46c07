/*
 * Holds the shown month, the day reached by keys and the selection in signals, from which the rows
 * of cells are computed. At the start the inputs are turned into bounds and a first selection.
 * After that a tap on a selectable day changes the selection and reports it, while keys only move
 * the focus and, at the edge of a month, turn the page. In range mode two taps make a range, and
 * both are reported, the first with an end of null.
 */
import {
  ChangeDetectorRef,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  type OnInit,
  output,
  signal,
} from '@angular/core';
import { ApplicationContext, Logger, TranslationDirective } from '@app/core';
import {
  type DateTime,
  DateTimeUtils,
  DateUtils,
  type DateValue,
  RoleId,
  shortWeekdays,
} from '@app/model';
import { TapDirective } from '@app/platform';
import { Gone } from '../gone';
import { type CalendarDay, type DateRange, daysOfMonth, markDay, markRange } from './calendar-days';

/** A month to choose one day or a range of days from. What the host gives is read once, at the start. */
@Component({
  selector: 'custom-calendar',
  imports: [Gone, TapDirective],
  templateUrl: './calendar.html',
  styleUrl: './calendar.scss',
  host: { '(keydown)': 'press($event)' },
})
export class CustomCalendarComponent implements OnInit {
  /** "Regular" for one day, "Range" for several. */
  readonly SelectionMode = input<string>('Regular');
  readonly WeekStartMonday = input<boolean>();
  readonly SelectedDate = input<DateValue>();
  readonly DateFrom = input<DateValue>();
  readonly DateTo = input<DateValue>();
  readonly MinDate = input<DateValue>();
  readonly MaxDate = input<DateValue>();
  readonly onSelection = output<DateRange | DateTime>();

  private readonly ctx = inject(ApplicationContext);
  private readonly logger = inject(Logger);
  private readonly changes = inject(ChangeDetectorRef);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  private readonly today = DateTimeUtils.Now.startOf('day');
  private readonly rangeDate = signal<DateRange>({ start: null, end: null });
  private readonly regularDate = signal<DateTime | null>(null);
  /** The first day of a range that waits for its last one. */
  private readonly waiting = signal<DateTime | null>(null);
  /** The day that the arrow keys have reached. */
  protected readonly reached = signal<DateTime>(this.today);
  protected readonly month = signal(this.today.startOf('month'));
  /**
   * The bounds are plain fields, so a change to them doesn't recompute the weeks. They have to be
   * set in ngOnInit, which runs before the template first reads the weeks.
   */
  private min = this.today;
  private max = this.today;

  protected readonly ranged = computed(() => this.SelectionMode() === 'Range');
  private readonly mondayFirst = computed(
    () => this.WeekStartMonday() ?? startsOnMonday(this.ctx.sessionInfo.DateFormat),
  );
  protected readonly WeekDays = computed(() => {
    const days = shortWeekdays(this.ctx.sessionInfo.LanguageCode);
    if (!this.mondayFirst()) days.unshift(days.pop()!);
    return days;
  });
  /**
   * While a range waits for its last day, that one day is marked alone; otherwise the complete
   * range is. The grid has 35 or 42 cells, cut here into rows of seven.
   */
  protected readonly weeks = computed(() => {
    const days = daysOfMonth(this.month(), this.mondayFirst(), this.min, this.max);
    const chosen = this.ranged() ? this.waiting() : this.regularDate();
    const marked =
      chosen || !this.ranged() ? markDay(days, chosen) : markRange(days, this.rangeDate());
    return Array.from({ length: days.length / 7 }, (_, row) => marked.slice(row * 7, row * 7 + 7));
  });
  /**
   * Looks at the last day of the month before, at midnight, as the cells do: if that day lies
   * before the lower bound, no earlier day can be chosen either.
   */
  protected readonly hasPrevMonth = computed(() => {
    const lastDay = this.month().subtract(1, 'day');
    return !lastDay.isBefore(this.min);
  });
  protected readonly hasNextMonth = computed(() => !this.month().add(1, 'month').isAfter(this.max));
  /** One day can be reached with the Tab key, the others from there. */
  protected readonly entry = computed(() => {
    // After a change of month by the arrows the reached day may lie outside the grid; the first of
    // the month then takes its place, so the keys still have a cell to start from.
    const reached = this.reached();
    return reached.isSame(this.month(), 'month') ? reached : this.month();
  });

  ngOnInit(): void {
    const { today } = this;
    const read = (value: DateValue, fallback: DateTime) =>
      value ? DateTimeUtils.ToDateTime(value) : fallback;
    // Without dates from the host, the range runs from a week ago to the end of today. Its end
    // also serves as the upper bound when MaxDate is missing.
    const start = read(this.DateFrom(), today.subtract(1, 'week'));
    const end = read(this.DateTo(), today.endOf('day'));
    const longAgo = this.ctx.sessionInfo.hasRole(RoleId[RoleId.RD])
      ? today.subtract(6, 'month')
      : today.subtract(4, 'week');
    this.min = read(this.MinDate(), longAgo);
    this.max = read(this.MaxDate(), end);
    const selected = this.SelectedDate();
    this.regularDate.set(selected ? DateTimeUtils.ToDateTime(selected) : null);
    // A single day given at the start is only marked; a range is also reported once.
    if (!this.ranged()) return;
    this.rangeDate.set({ start, end });
    this.logger.debug(`Range Start: ${start.format()} ${start.toISOString()}`);
    this.logger.debug(`Range End: ${end.format()} ${end.toISOString()}`);
    // The host is just being drawn and must not change now.
    queueMicrotask(() => this.onSelection.emit(this.rangeDate()));
  }

  onPrevMonth(): void {
    this.show(this.month().subtract(1, 'month'));
  }

  onNextMonth(): void {
    this.show(this.month().add(1, 'month'));
  }

  /**
   * Takes away the mark of a waiting day but leaves rangeDate alone. A first tap on 30 June
   * therefore still counts after turning to July, and a tap on 3 July completes the range.
   */
  private show(month: DateTime): void {
    this.month.set(month);
    this.waiting.set(null);
  }

  onSelect({ date, selectable }: CalendarDay): void {
    if (!selectable) return;
    if (!this.ranged()) {
      this.regularDate.set(date);
      this.onSelection.emit(date);
      return;
    }
    const { start, end } = this.rangeDate();
    // A complete range is dropped by the next tap, which starts a new one.
    if (!start || end) {
      this.waiting.set(date);
      this.rangeDate.set({ start: date, end: null });
    } else {
      // The taps may come in either order: the 12th and then the 9th give the 9th at 00:00 to the
      // 12th at 23:59. The same day twice gives a range of one day.
      const [first, last] = date.isBefore(start, 'day') ? [date, start] : [start, date];
      this.waiting.set(null);
      this.rangeDate.set({
        start: first.startOf('day'),
        end: last.startOf('day').hour(23).minute(59),
      });
    }
    this.onSelection.emit(this.rangeDate());
  }

  /**
   * Steps are counted from the entry day, which is the cell that can take the focus. Other keys,
   * and keys pressed outside a grid cell, keep their usual effect.
   */
  protected press(event: KeyboardEvent): void {
    const day = this.entry();
    const target = {
      ArrowLeft: day.subtract(1, 'day'),
      ArrowRight: day.add(1, 'day'),
      ArrowUp: day.subtract(1, 'week'),
      ArrowDown: day.add(1, 'week'),
      PageUp: day.subtract(1, 'month'),
      PageDown: day.add(1, 'month'),
    }[event.key];
    const inGrid = event.target instanceof Element && event.target.closest('[role=gridcell]');
    if (!target || !inGrid) return;
    event.preventDefault();
    // Compared by day, not by moment, so the day on which a bound falls can be reached whatever
    // its time. A step beyond the bounds is ignored, but the page doesn't scroll either.
    const outside = target.isBefore(this.min, 'day') || target.isAfter(this.max, 'day');
    if (outside) return;
    this.reached.set(target);
    if (!target.isSame(this.month(), 'month')) this.show(target.startOf('month'));
    // The cells must be drawn again before the search below, or the focus would go to the cell
    // that had tabindex 0 before the step.
    this.changes.detectChanges();
    this.element.querySelector<HTMLElement>('[tabindex="0"]')?.focus();
  }

  protected nameOf(month: DateTime): string {
    const { key, default: name } = DateTimeUtils.Months[month.month()];
    return `${TranslationDirective.Translate(key, null, name)} ${month.year()}`;
  }

  protected cellClass(day: CalendarDay): string {
    const { selected, rangeFirst, rangeEnd } = day;
    const classes = {
      'cell-day-weekend': day.dayInWeek === 0 || day.dayInWeek === 6,
      'cell-day-selected': selected,
      'cell-day-first': rangeFirst,
      'cell-day-last': rangeEnd,
      'cell-day-range-start-selection': this.isWaiting(day),
      'cell-day-regular-selection': selected && !this.ranged(),
    };
    return namesOf(classes);
  }

  protected numberClass(day: CalendarDay): string {
    return namesOf({
      'label-day-in': day.dayInCurrentMonth,
      'label-day-out': !day.dayInCurrentMonth,
      'label-day-today': day.today,
      'label-day-unselectable': !day.selectable,
      'label-day-selected': day.selected,
      'label-day-range-start-selection': this.isWaiting(day),
    });
  }

  private isWaiting({ selected }: CalendarDay): boolean {
    return selected && this.ranged() && !!this.waiting();
  }
}

const namesOf = (classes: Record<string, boolean>): string =>
  Object.keys(classes)
    .filter((name) => classes[name])
    .join(' ');

/** Weeks start on Monday where dates start with the day. */
function startsOnMonday(dateFormat: string | null): boolean {
  // The first format and one that isn't in the list both mean Monday; only a format found among
  // the others, and different from the first, means Sunday.
  const [usual, ...others] = DateUtils.DateFormats;
  return !others.some(({ Format }) => Format === dateFormat && Format !== usual.Format);
}
