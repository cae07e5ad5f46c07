import { Component, input } from '@angular/core';
import type { DayData } from '@app/cloud';
import { zonedUnixDate } from '@app/core';

/** Above each day, its date. */
@Component({
  selector: 'day-dates',
  template: `
    @for (day of days(); track day.Index) {
      <span>{{ zonedUnixDate(day.Start, 'DD/MM', true) }}</span>
    }
  `,
  styles: `
    :host {
      display: flex;
    }

    span {
      flex: none;
      width: var(--day);
      text-align: center;
    }
  `,
})
export class DayDates {
  readonly days = input.required<readonly DayData[]>();

  protected readonly zonedUnixDate = zonedUnixDate;
}
