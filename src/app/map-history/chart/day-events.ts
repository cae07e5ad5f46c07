import { Component, input, output } from '@angular/core';
import type { DayData } from '@app/cloud';
import { text } from '@app/core';
import { TapDirective } from '@app/platform';

/** Below each day, how often the robot had something to tell; a tap opens the list. */
@Component({
  selector: 'day-events',
  imports: [TapDirective],
  template: `
    @for (day of days(); track day.Index) {
      <span class="day">
        @if (day.Alarms.length || day.Warnings.length) {
          <button type="button" (appTap)="opened.emit(day)">
            @if (day.Alarms.length; as count) {
              <span>
                {{ count }}
                {{
                  count === 1
                    ? text('robot.cycle.alarm', 'Alarm')
                    : text('robot.cycle.alarms', 'Alarms')
                }}
              </span>
            }
            @if (day.Warnings.length; as count) {
              <span>
                {{ count }}
                {{
                  count === 1
                    ? text('robot.cycle.warning', 'Warning')
                    : text('robot.cycle.warnings', 'Warnings')
                }}
              </span>
            }
          </button>
        }
      </span>
    }
  `,
  styles: `
    :host {
      display: flex;
    }

    .day {
      flex: none;
      width: var(--day);
      padding: var(--space-1);
      text-align: center;
    }

    button {
      display: flex;
      flex-direction: column;
      justify-content: center;
      width: 100%;
      height: 3rem;
      padding: 0;
      font: inherit;
      font-size: var(--text-s);
      font-weight: 600;
      line-height: 1.3;
      color: var(--brand);
      background: var(--card);
      border: 0;
      border-radius: var(--radius-s);
      box-shadow: var(--shadow);
    }
  `,
})
export class DayEvents {
  readonly days = input.required<readonly DayData[]>();
  readonly opened = output<DayData>();

  protected readonly text = text;
}
