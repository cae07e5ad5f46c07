/*
 * Shows a table of installation periods, one row each in the order given, and not even a heading
 * when there are none. Start and End are printed as they come, so whoever binds the list has to
 * format the dates first.
 */
import { Component, input } from '@angular/core';
import { text } from '@app/core';
import type { InstallPeriod } from './records';

/** When the robot was installed, year by year. */
@Component({
  selector: 'installdates-information',
  template: `
    @if (InstallDates().length) {
      <header>
        <h2>{{ text('robot.information.label.installDates') }}</h2>
      </header>
      <table>
        <thead>
          <tr>
            <th>{{ text('global.duration.year', 'Year') }}</th>
            <th>{{ text('global.messages.start', 'Start') }}</th>
            <th>{{ text('global.messages.end', 'End') }}</th>
          </tr>
        </thead>
        <tbody>
          @for (period of InstallDates(); track $index) {
            <tr>
              <td>{{ period.Year }}</td>
              <td>{{ period.Start }}</td>
              <td>{{ period.End }}</td>
            </tr>
          }
        </tbody>
      </table>
    }
  `,
  styleUrl: './block.scss',
  styles: `
    table {
      width: 100%;
      /* Three columns fit in with large letters, too. */
      font-size: min(1rem, 5.5vw);
      border-collapse: collapse;
    }

    th,
    td {
      padding: var(--space-2) 0;
      text-align: start;
      border-bottom: 1px solid var(--line);
    }

    tbody > tr:last-child > td {
      border: 0;
    }
  `,
})
export class InstalldatesInformationComponent {
  /**
   * Must be bound, and to a list: the template reads its length, so null would fail, while an
   * empty list simply hides the block. Rows are tracked by position, which allows two periods of
   * the same year.
   */
  readonly InstallDates = input.required<InstallPeriod[]>();
  protected readonly text = text;
}
