/*
 * Shows one time picker for each entry of a list and prints the time it last reported. An entry's
 * name is the key of the loop, the id of its sample and the key in told, so it must be unique.
 */
import { Component, signal } from '@angular/core';
import { CustomTimePickerComponent } from '../time/time-picker';
import { Sample } from './sample';

@Component({
  selector: 'app-time-picker-section',
  imports: [CustomTimePickerComponent, Sample],
  template: `
    @for (sample of samples; track sample.name) {
      <app-sample [caption]="sample.caption" [id]="sample.name" [told]="told()[sample.name]">
        <custom-time-picker
          [aria-label]="sample.caption"
          [CurrentTime]="sample.request"
          [TimeBaseInSeconds]="sample.seconds ?? false"
          [DisplayFormat]="sample.seconds ? 'HH:MM:SS' : 'HH:MM'"
          [Minutes]="sample.quarters ? quarters : []"
          [Locked]="sample.locked ?? false"
          (OnChangedTime)="tell(sample.name, $event)"
        />
      </app-sample>
    }
  `,
})
export class TimePickerSection {
  readonly quarters = ['00', '15', '30', '45'];
  /**
   * A name without an entry gives undefined and no output; a reported 0 is shown.
   */
  readonly told = signal<Record<string, number>>({});
  /**
   * Times count minutes from midnight, or seconds where the flag is set: 510 is 8:30, 130 is 2:10,
   * and 5385 seconds are 1:29:45, 15 short of the maximum. 1440 is 24:00, the end of the day and
   * not its start.
   */
  readonly samples: {
    name: string;
    caption: string;
    request: { time: number | null; min: number; max: number; touched?: boolean };
    /**
     * Switches the unit and the display format together.
     */
    seconds?: boolean;
    quarters?: boolean;
    locked?: boolean;
  }[] = [
    {
      name: 'period',
      caption: 'Quarters from 8:30 to 15:00',
      request: { time: 510, min: 510, max: 900 },
      quarters: true,
    },
    {
      name: 'minutes',
      caption: 'Minutes from 1:30 to 10:00',
      request: { time: 130, min: 90, max: 600 },
    },
    {
      name: 'seconds',
      caption: 'Seconds up to 1:30:00',
      request: { time: 5385, min: 0, max: 5400 },
      seconds: true,
    },
    {
      name: 'day',
      caption: 'The end of the day',
      request: { time: 1440, min: 0, max: 1440, touched: true },
    },
    {
      name: 'locked',
      caption: 'Locked',
      request: { time: 720, min: 0, max: 1440 },
      locked: true,
    },
    { name: 'none', caption: 'Without a time', request: { time: null, min: 0, max: 1440 } },
  ];

  tell(name: string, time: number): void {
    // Copies the record, since a signal wouldn't notice a change inside the same object.
    this.told.update((told) => ({ ...told, [name]: time }));
  }
}
