/*
 * Lines up one day-column per day and lets the browser skip the drawing of what is off screen.
 * Strict containment sizes a box as if it were empty, so the width has to be set: the number of
 * days times --day, a length that comes from an ancestor.
 */
import { Component, input } from '@angular/core';
import type { DayData } from '@app/cloud';
import { DayColumn } from './day-column';

/** Some days side by side. Out of sight they are one box to the browser, however high the days become. */
@Component({
  selector: 'week-columns',
  imports: [DayColumn],
  template: `
    @for (day of days(); track day.Index) {
      <day-column [day]="day" />
    }
  `,
  styles: `
    :host {
      display: flex;
      flex: none;
      width: calc(var(--day) * var(--count));
    }

    :host,
    day-column {
      height: 100%;
      contain: strict;
      content-visibility: auto;
    }

    /* With room between the days. */
    day-column {
      width: var(--day);
      padding-inline: calc(var(--day) * 0.17);
      background-clip: content-box;

      /* Noon. */
      &::after {
        position: absolute;
        top: calc(50% - 1px);
        right: calc(var(--day) * 0.05);
        width: calc(var(--day) * 0.12);
        height: 2px;
        content: '';
        background: var(--text-soft);
      }
    }
  `,
  host: { '[style.--count]': 'days().length' },
})
export class WeekColumns {
  /**
   * Its length sets --count, so a week of 3 days is three day widths wide.
   */
  readonly days = input.required<readonly DayData[]>();
}
