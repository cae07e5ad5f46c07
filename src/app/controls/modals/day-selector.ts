/*
 * Lets somebody pick a range of days in a calendar. The context gives the calendar its limits and
 * the present range, and each selection comes back through `OnRangeSelected`. `RangeDate` holds it
 * only while it is worth returning; the same signal enables the button and supplies the result, so
 * the two can't disagree.
 */
import { Component, signal } from '@angular/core';
import { TranslationPipe } from '@app/core';
import { type DateValue, DateTimeUtils, ModalKey } from '@app/model';
import { TapDirective } from '@app/platform';
import { CustomCalendarComponent } from '../time/calendar';
import type { DateRange } from '../time/calendar-days';
import { AppToolbarComponent } from '../toolbar/toolbar';
import { ModalComponent } from './modal';
import type { CalendarDaySelectorModel } from './models';

/** A range of days. However the modal is closed, it gives a new range that has been chosen completely. */
@Component({
  selector: 'calendar-day-selector',
  imports: [AppToolbarComponent, CustomCalendarComponent, TapDirective, TranslationPipe],
  template: `
    <app-toolbar
      [isLocal]="true"
      [PageTitle]="context?.title ?? ''"
      [currentActionIcon]="ToolbarIcon.close"
      (ActionIconEvent)="setIconActions($event)"
    />
    <div class="content">
      <custom-calendar
        [MinDate]="context?.minDateFrom"
        [DateFrom]="context?.dateFrom"
        [DateTo]="context?.dateTo"
        [MaxDate]="context?.maxDateTo"
        [SelectionMode]="context?.mode ?? 'Regular'"
        (onSelection)="OnRangeSelected($event)"
      />
    </div>
    <div class="actions">
      <button type="button" class="button" [disabled]="!RangeDate()" (appTap)="Close()">
        {{ 'global.messages.modal.buttons.apply' | tr: null : 'Apply' }}
      </button>
    </div>
  `,
  styleUrl: './modal.scss',
})
export class CalendarDaySelectorComponent extends ModalComponent<
  CalendarDaySelectorModel,
  DateRange
> {
  protected readonly key = ModalKey.CalendarDaySelectorComponent;
  readonly RangeDate = signal<DateRange | null>(null);

  /**
   * A selection may still lack its start or end; either one then counts as null. With a present
   * range from the 3rd to the 7th, choosing the 3rd to the 8th is kept, while the 3rd to the 7th
   * gives null. That also clears an earlier choice, so going back to the old range disables the
   * button again.
   */
  OnRangeSelected(selection: object): void {
    const { start = null, end = null } = selection as Partial<DateRange>;
    const { dateFrom, dateTo } = this.context ?? {};
    const isNew = !isSameDay(start, dateFrom) || !isSameDay(end, dateTo);
    this.RangeDate.set(start && end && isNew ? { start, end } : null);
  }

  /**
   * Takes no argument: the calls from the base, which bring no result, hand over the range too.
   */
  override Close(): void {
    super.Close(this.RangeDate());
  }
}

/**
 * A missing date equals nothing, not even another missing one, so without a present range every
 * complete selection is new. The time of day doesn't count.
 */
const isSameDay = (a: DateValue, b: DateValue) =>
  !!a && !!b && DateTimeUtils.ToDateTime(a).isSame(DateTimeUtils.ToDateTime(b), 'day');
