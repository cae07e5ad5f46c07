/*
 * Writes one date per day, as a button if hasDetails is true and as plain text otherwise. The tap
 * emits the last key of the day's Cycles map, which is the highest id because daysOf inserts
 * cycles in ascending order. That map must not be empty, or undefined would be emitted.
 */
import { Component, inject, input, output } from '@angular/core';
import type { DayData } from '@app/cloud';
import { ApplicationContext, text, zonedUnixDate } from '@app/core';
import { TapDirective } from '@app/platform';
import { dayFormat } from '../moment-format';

/** Above each day, its date; a tap opens the latest cycle of the day. */
@Component({
  selector: 'day-dates',
  imports: [TapDirective],
  template: `
    @for (day of days(); track day.Index) {
      @let date = zonedUnixDate(day.Start, format, true);
      <span class="day">
        @if (hasDetails()) {
          <button
            type="button"
            [attr.aria-label]="date + ': ' + text('robot.cycle.latest', 'Latest cycle')"
            (appTap)="opened.emit([...day.Cycles.keys()].at(-1)!)"
          >
            {{ date }}
          </button>
        } @else {
          {{ date }}
        }
      </span>
    }
  `,
  styleUrl: './day-row.scss',
})
export class DayDates {
  readonly days = input.required<readonly DayData[]>();
  /** The user may look at single cycles. */
  readonly hasDetails = input.required<boolean>();
  /** Its cycle. */
  readonly opened = output<number>();

  protected readonly text = text;
  protected readonly zonedUnixDate = zonedUnixDate;
  /**
   * Worked out once per component, as inject needs the construction context; all dates share it.
   */
  protected readonly format = dayFormat(inject(ApplicationContext));
}
