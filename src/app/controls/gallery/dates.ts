/*
 * Shows the calendar for a range and for a single day, and one moment written in several formats.
 * Selections from the two calendars go into separate signals, which their samples display.
 */
import { Component, signal } from '@angular/core';
import { DateTimeUtils } from '@app/model';
import { CustomCalendarComponent } from '../time/calendar';
import { DateTimeComponent } from '../time/date-time';
import { Sample } from './sample';

@Component({
  selector: 'app-dates-section',
  imports: [CustomCalendarComponent, DateTimeComponent, Sample],
  template: `
    <app-sample caption="A range of the last months" id="range" [told]="range()">
      <custom-calendar
        SelectionMode="Range"
        [MinDate]="halfAYearAgo"
        (onSelection)="range.set($event)"
      />
    </app-sample>
    <app-sample caption="One day, weeks from Sunday" id="day" [told]="day()">
      <custom-calendar
        [SelectedDate]="today"
        [WeekStartMonday]="false"
        (onSelection)="day.set($event)"
      />
    </app-sample>
    <app-sample caption="Date and time; a tap shows UTC" id="moments">
      <p><datetime [value]="moment" /></p>
      <p><datetime [value]="moment" format="DateOnly" /></p>
      <p><datetime [value]="moment" format="TimeOnly" [hideIcon]="true" /></p>
      <p>
        <datetime
          displayFormat="DD/MM HH:mm:ss"
          color="#c62828"
          margin="0 0 0 8"
          [value]="moment"
          [hideIcon]="true"
          [wrap]="true"
        />
      </p>
      <p>Never: <datetime [value]="null" /></p>
      <p class="dark"><datetime [value]="moment" textColour="CLEAR" /></p>
    </app-sample>
  `,
  styles: '.dark { padding: var(--space-3); background: var(--brand); }',
})
export class DatesSection {
  /**
   * Taken once, when the section is made; a page left open past midnight keeps the earlier day.
   */
  readonly today = DateTimeUtils.Now.startOf('day');
  /**
   * Built from the field above, which must stay before it because fields are initialised in order.
   */
  readonly halfAYearAgo = this.today.subtract(6, 'month');
  /**
   * A fixed moment, so the samples do not change from day to day. The Z marks UTC: where clocks
   * are two hours ahead, 10:00 here is 12:00 local time.
   */
  readonly moment = '2025-07-14T10:00:00Z';
  readonly range = signal<unknown>(undefined);
  /**
   * Undefined until a day is tapped, even though the calendar itself starts with today selected.
   */
  readonly day = signal<unknown>(undefined);
}
