/*
 * Shows the id of the current cycle between two arrows that lead to the ids one below and one
 * above. Each arrow depends on whether CyclesByIdMap of the shared RobotDetailsService has that
 * neighbouring id, so a gap in the ids ends the way there. A tap changes nothing here: it emits
 * the wanted id through picked, and the parent has to hand back a new cycleId for the heading and
 * arrows to move on.
 */
import { ChangeDetectionStrategy, Component, inject, Input, output } from '@angular/core';
import { RobotDetailsService } from '@app/cloud';
import { Gone } from '@app/controls';
import { text } from '@app/core';
import { TapDirective } from '@app/platform';

/** "< Cycle 11 >": the cycle on show, with the ways to its neighbours as far as they are known. */
@Component({
  selector: 'cycle-switch',
  imports: [Gone, TapDirective],
  template: `
    <button
      type="button"
      class="icon-button"
      [appGone]="!days.CyclesByIdMap.has(cycleId - 1)"
      [attr.aria-label]="text('robotMap.buttons.previous', 'Previous cycle')"
      (appTap)="picked.emit(cycleId - 1)"
    >
      <i class="fa fa-chevron-left" aria-hidden="true"></i>
    </button>
    <h2>{{ text('robot.cycle', 'Cycle') }} {{ cycleId }}</h2>
    <button
      type="button"
      class="icon-button"
      [appGone]="!days.CyclesByIdMap.has(cycleId + 1)"
      [attr.aria-label]="text('robotMap.buttons.next', 'Next cycle')"
      (appTap)="picked.emit(cycleId + 1)"
    >
      <i class="fa fa-chevron-right" aria-hidden="true"></i>
    </button>
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      margin-inline-start: auto;
    }

    .gone {
      visibility: hidden;
    }

    h2 {
      margin: 0 var(--space-2);
      font-size: var(--text-m);
      white-space: nowrap;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class CycleSwitch {
  @Input({ required: true }) cycleId!: number;
  readonly picked = output<number>();

  protected readonly text = text;
  /**
   * The template looks into its map at each check. The map is no signal, so the eager strategy is
   * what lets an arrow follow entries that arrive while cycleId stays the same.
   */
  protected readonly days = inject(RobotDetailsService);
}
