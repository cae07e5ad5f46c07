/*
 * Shows a folding list of the pins and states of a CycleDrawing, and lets a tap switch each of
 * them. It keeps no copy of what is hidden: the template reads the drawing's dates, statuses and
 * hidden sets, and a tap calls its toggle methods, which change those sets in place. Its own state
 * is only whether the list is open.
 */
import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { text, zonedDate } from '@app/core';
import { pictureUrl, TapDirective } from '@app/platform';
import type { CycleDrawing, PinName } from './cycle';

/** What the pins and colours of a cycle mean. A tap on one hides it on the map, or shows it again. */
@Component({
  selector: 'cycle-legend',
  imports: [TapDirective],
  template: `
    <button
      type="button"
      class="more"
      [class.open]="IsLegendOpened"
      [attr.aria-expanded]="IsLegendOpened"
      (appTap)="IsLegendOpened = !IsLegendOpened"
    >
      {{ text('global.messages.more', 'More') }}?
      <i class="fa fa-chevron-down" aria-hidden="true"></i>
    </button>
    @if (IsLegendOpened) {
      <div class="list">
        @for (pin of pins; track pin.name) {
          @if (cycle.dates[pin.name]; as date) {
            <button
              type="button"
              [class.hidden]="cycle.hiddenPins.has(pin.name)"
              [attr.aria-pressed]="!cycle.hiddenPins.has(pin.name)"
              (appTap)="cycle.togglePin(pin.name)"
            >
              <img alt="" [src]="pin.picture" />
              {{ text(pin.key, pin.english) }} {{ zonedDate(date, format) }}
            </button>
          }
        }
        @for (status of cycle.statuses; track status.Status) {
          <button
            type="button"
            [class.hidden]="cycle.hiddenStatuses.has(status.Status)"
            [attr.aria-pressed]="!cycle.hiddenStatuses.has(status.Status)"
            (appTap)="cycle.toggleStatus(status.Status)"
          >
            <span class="dot" [style.background]="status.Color"></span>
            {{ status.Status }}
          </button>
        }
      </div>
    }
  `,
  styleUrl: './legend.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class CycleLegend {
  /**
   * A pin gets its button only when the drawing has a date for it, so a cycle without an alarm pin
   * shows no entry for one.
   */
  @Input({ required: true }) cycle!: CycleDrawing;
  /** Of dates. */
  @Input() format = '';

  protected IsLegendOpened = false;
  /**
   * Templates reach only members of the class, so the imported functions are passed on as fields.
   */
  protected readonly text = text;
  protected readonly zonedDate = zonedDate;
  /**
   * Their order here is their order in the list.
   */
  protected readonly pins = [
    entry('start', 'blue', 'global.messages.start', 'Start'),
    entry('end', 'black', 'global.messages.end', 'End'),
    entry('alarm', 'red', 'robotStatus.Alarm', 'Alarm'),
  ];
}

function entry(name: PinName, color: string, key: string, english: string) {
  // Must name the same picture files as the pins in CycleDrawing, or the legend would show other
  // colours than the map.
  const picture = pictureUrl(`assets/images/maps/pins/pin-${color}.png`);
  return { name, picture, key, english };
}
