/*
 * Lists the alarms and warnings of one day as cards, in the order of their cycles, and closes with
 * the cycle id of the tapped one. The day arrives in the modal's context, and the list is made
 * from it once. `isKnown` decides both how a card names its cycle and whether a tap has an effect,
 * so an incident whose cycle is not in the day can be read but not followed.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import type { DayData } from '@app/cloud';
import { AppToolbarComponent, ModalComponent } from '@app/controls';
import { text } from '@app/core';
import { ArrayUtils, ModalKey } from '@app/model';
import { TapDirective } from '@app/platform';
import { CycleIncident, type Incident } from './incident';

/** The alarms and warnings of a day. Its result is the cycle of the one that was tapped. */
@Component({
  selector: 'history-alarms-list',
  imports: [AppToolbarComponent, CycleIncident, TapDirective],
  template: `
    <app-toolbar
      [isLocal]="true"
      [PageTitle]="text('robot.cycle.alarms.warnings.title', 'Alarms & Warnings')"
      [currentActionIcon]="ToolbarIcon.close"
      (ActionIconEvent)="setIconActions($event)"
    />
    <div class="items">
      @for (item of Items; track item) {
        @let name = text('robot.cycle.id', 'Cycle Id') + ': ' + item.CycleId;
        <cycle-incident
          [class.known]="isKnown(item)"
          [incident]="item"
          [hasIcon]="true"
          (appTap)="onItemTap(item)"
        >
          <!-- The whole card takes taps; the time on it is a button, so the card can't be one. -->
          @if (isKnown(item)) {
            <button type="button" (appTap)="onItemTap(item)">{{ name }}</button>
          } @else {
            <span>{{ name }}</span>
          }
        </cycle-incident>
      }
    </div>
  `,
  styles: `
    .items {
      display: grid;
      flex: 1 1 auto;
      gap: var(--space-2);
      align-content: start;
      min-height: 0;
      padding: var(--space-2);
      overflow: auto;
      overscroll-behavior: contain;
      background: var(--ground);
    }

    cycle-incident {
      contain-intrinsic-height: auto 120px;
      content-visibility: auto;
      border-radius: var(--radius-s);
      box-shadow: var(--shadow);

      &.known {
        cursor: pointer;
      }
    }

    button {
      padding: 0;
      font: inherit;
      font-weight: 600;
      color: var(--brand);
      background: none;
      border: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class HistoryAlarmsListComponent extends ModalComponent<{ day: DayData }, number> {
  protected readonly key = ModalKey.HistoryAlarmsListComponent;
  protected readonly text = text;
  private readonly day = this.context?.day;
  /**
   * Fields are set from top to bottom, so `day` has to stand above this one. Without a day the
   * list is empty. Sorting gets a new array, which leaves the day's own lists as they are.
   */
  readonly Items: Incident[] = ArrayUtils.Sort(
    [...(this.day?.Alarms ?? []), ...(this.day?.Warnings ?? [])],
    'CycleId',
  );

  /** Its cycle is among those of the day. */
  protected isKnown({ CycleId }: Incident): boolean {
    return !!this.day?.Cycles.has(CycleId);
  }

  onItemTap(item: Incident): void {
    // The tap is bound on every card, known or not, so the check can't be left to the template.
    // Closing with an id of another day would send the opener to a cycle that this day doesn't
    // hold.
    if (this.isKnown(item)) this.Close(item.CycleId);
  }
}
