/*
 * Sums up the alarms and warnings of each day in a button that emits the whole day, so that the
 * parent can list them. countsOf supplies both the visible lines and the spoken label. A day
 * without events keeps its empty span but gets no button.
 */
import { Component, inject, input, output } from '@angular/core';
import type { DayData } from '@app/cloud';
import { ApplicationContext, text, zonedUnixDate } from '@app/core';
import { TapDirective } from '@app/platform';
import { dayFormat } from '../moment-format';

/** Below each day, how often the robot had something to tell; a tap opens the list. */
@Component({
  selector: 'day-events',
  imports: [TapDirective],
  template: `
    @for (day of days(); track day.Index) {
      @let counts = countsOf(day);
      <span class="day">
        @if (counts.length) {
          <button
            type="button"
            [attr.aria-label]="zonedUnixDate(day.Start, format, true) + ': ' + counts.join(', ')"
            (appTap)="opened.emit(day)"
          >
            @for (count of counts; track $index) {
              <span>{{ count }}</span>
            }
          </button>
        }
      </span>
    }
  `,
  styleUrl: './day-row.scss',
})
export class DayEvents {
  readonly days = input.required<readonly DayData[]>();
  readonly opened = output<DayData>();

  protected readonly zonedUnixDate = zonedUnixDate;
  protected readonly format = dayFormat(inject(ApplicationContext));

  /**
   * Takes only the lengths of the two lists. With the fallback texts, 1 alarm and 3 warnings give
   * "1 Alarm" and "3 Warnings".
   */
  protected countsOf({ Alarms: { length: alarms }, Warnings: { length: warnings } }: DayData) {
    const alarm =
      alarms === 1 ? text('robot.cycle.alarm', 'Alarm') : text('robot.cycle.alarms', 'Alarms');
    const warning =
      warnings === 1
        ? text('robot.cycle.warning', 'Warning')
        : text('robot.cycle.warnings', 'Warnings');
    // A count of zero adds no entry, so an empty result means a quiet day, which the template
    // tests by length.
    return [
      ...(alarms ? [`${alarms} ${alarm}`] : []),
      ...(warnings ? [`${warnings} ${warning}`] : []),
    ];
  }
}
