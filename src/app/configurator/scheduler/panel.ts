/*
 * Shows the times of the selected period on wheels, with a switch, a bin and a close button, and
 * hands what the user does to the parent through outputs; it changes no period itself. `ends`
 * joins the two time inputs into one list for the template's loop, each entry with its own minutes
 * and the output that takes the picked time. After the first render the host takes the focus, so
 * that Escape closes the panel without a click into it first.
 */
import {
  afterNextRender,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  output,
} from '@angular/core';
import { CustomSwitchComponent, CustomTimePickerComponent, type TimeRequest } from '@app/controls';
import { text } from '@app/core';
import { FormFieldTimeFormat } from '@app/model';
import { TapDirective } from '@app/platform';

/** The quarters of an hour, and the minute at which the period stands: a wheel must not show another time. */
function minutesFor(request: TimeRequest | null): string[] {
  // Rounded before the remainder is taken, so 494.6 becomes 495 and gives '15'; 8:20 is 500 and
  // gives '20'. Without a request, and at midnight as 1440, it is '00'.
  const own = String(Math.round(request?.time ?? 0) % 60).padStart(2, '0');
  // The set drops the own minute when it is a quarter already. Sorting as text is right only
  // because each entry has two digits: 8:20 gives 00, 15, 20, 30, 45.
  return [...new Set(['00', '15', '30', '45', own])].sort();
}

/** What can be done with the selected period: its times on wheels, its switch, its end. */
@Component({
  selector: 'period-panel',
  imports: [CustomSwitchComponent, CustomTimePickerComponent, TapDirective],
  template: `
    <header>
      <h2>
        <span>{{ area() }}</span> - {{ day() }}
      </h2>
      <button
        type="button"
        class="icon-button"
        [attr.aria-label]="text('global.messages.modal.buttons.close', 'Close')"
        (appTap)="closed.emit()"
      >
        <i class="fa fa-times" aria-hidden="true"></i>
      </button>
    </header>
    <div class="times">
      @for (end of ends(); track end.name) {
        @if (!$first) {
          <i class="fa fa-long-arrow-right" aria-hidden="true" [class.locked]="locked()"></i>
        }
        <custom-time-picker
          [PickerId]="end.name"
          [attr.aria-label]="end.label"
          [Height]="120"
          [NumSlotSize]="44"
          [BetweenSlotSize]="6"
          [Minutes]="end.minutes"
          [DisplayFormat]="format"
          [CurrentTime]="end.time"
          [Locked]="locked()"
          (OnChangedTime)="end.picked.emit($event)"
        />
      }
      <span class="space"></span>
      @if (!deleted()) {
        <custom-switch
          [checked]="enabled()"
          [attr.aria-label]="text('configurator.scheduler.period.enabled', 'Period is on')"
          (checkedChange)="enabledChange.emit($event)"
        />
      }
      <button
        type="button"
        class="icon-button bin"
        [disabled]="deleted()"
        [attr.aria-label]="text('configurator.scheduler.period.delete', 'Delete period')"
        (appTap)="removed.emit()"
      >
        <i class="fa fa-trash" aria-hidden="true"></i>
      </button>
    </div>
  `,
  styleUrl: './panel.scss',
  host: {
    role: 'group',
    tabindex: '-1',
    '[attr.aria-label]': 'area() + " - " + day()',
    '(keydown.escape)': 'closed.emit()',
  },
})
export class PeriodPanel {
  readonly area = input('');
  readonly day = input('');
  readonly start = input<TimeRequest | null>(null);
  readonly end = input<TimeRequest | null>(null);
  readonly enabled = input(false);
  readonly deleted = input(false);
  readonly locked = input(false);
  readonly startPicked = output<number>();
  readonly endPicked = output<number>();
  readonly enabledChange = output<boolean>();
  readonly removed = output();
  readonly closed = output();

  /**
   * Built anew when `start` or `end` changes. `picked` holds the output itself, so the template
   * can emit without asking which end it draws. `name` is the key of the loop: as it stays the
   * same, a new time updates the picker that is there instead of replacing it.
   */
  protected readonly ends = computed(() =>
    [
      {
        name: 'Start',
        label: text('configurator.scheduler.info.period.start', 'From'),
        time: this.start(),
        picked: this.startPicked,
      },
      {
        name: 'End',
        label: text('configurator.scheduler.info.period.end', 'To'),
        time: this.end(),
        picked: this.endPicked,
      },
    ].map((end) => ({ ...end, minutes: minutesFor(end.time) })),
  );
  protected readonly format = FormFieldTimeFormat['HH:MM:SS'];
  /**
   * A template sees only members of its class, hence the field for an imported function.
   */
  protected readonly text = text;

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // Waits until the host is in the page and runs once. The `tabindex` of -1 lets a script focus
    // the host without making it a tab stop; `preventScroll` keeps the browser from scrolling the
    // panel into view.
    afterNextRender(() => element.focus({ preventScroll: true }));
  }
}
