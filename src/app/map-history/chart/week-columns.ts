import { Component, input } from '@angular/core';
import type { DayData } from '@app/cloud';
import { DayColumn } from './day-column';

/** Some days side by side. Out of sight they are one box to the browser, however high the days become. */
@Component({
  selector: 'week-columns',
  imports: [DayColumn],
  template: `
    @for (day of days(); track day.Index) {
      <div class="day"><day-column [day]="day" /></div>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex: none;
      width: calc(var(--day) * var(--count));
    }

    :host,
    .day {
      height: 100%;
      contain: strict;
      content-visibility: auto;
    }

    .day {
      width: var(--day);
    }

    day-column {
      width: 66%;
      height: 100%;
      margin: auto;
    }
  `,
  host: { '[style.--count]': 'days().length' },
})
export class WeekColumns {
  readonly days = input.required<readonly DayData[]>();
}
