/*
 * Draws one robot's data profile as a cloud icon and looks up both its badge and its spoken name
 * by the profile's enum value. The template reads the two getters only inside its check for a
 * robot, so without a robot nothing is drawn and neither getter runs.
 */
import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { text } from '@app/core';
import { DataProfile, type FleetRobotItem } from '@app/model';

/**
 * A profile without an entry gives undefined, and the template then strikes the cloud out. The
 * values are class names: 'fa-diamond plus' sets two of them, and the second adds the "+" by CSS.
 */
const badges: Partial<Record<DataProfile, string>> = {
  [DataProfile.Basic]: 'fa-check',
  [DataProfile.Premium]: 'fa-diamond',
  [DataProfile.PremiumPlus]: 'fa-diamond plus',
};

/** The data profile of a robot: a cloud with a badge, or a cloud that is struck out. */
@Component({
  selector: 'widget-profile-icon',
  template: `
    @if (robot) {
      <span role="img" [class]="mode" [attr.aria-label]="name">
        <i class="fa fa-cloud" aria-hidden="true" [class.offline]="!badge"></i>
        @if (badge) {
          <i class="fa badge {{ badge }}" aria-hidden="true"></i>
        }
      </span>
    }
  `,
  styles: `
    span {
      position: relative;
      display: inline-grid;
      place-items: center;
      width: 3rem;
      height: 3rem;
      font-size: 2rem;
      line-height: 1;
      color: var(--text-soft);
      background: var(--track);
      border-radius: 50%;
    }
    .mini {
      width: 2rem;
      height: 2rem;
      font-size: 1.25rem;
    }
    .fa-cloud {
      position: relative;
      opacity: 0.5;
    }
    .offline::after {
      position: absolute;
      inset: 46% -12%;
      height: 3px;
      content: '';
      background: currentcolor;
      box-shadow: 0 2px var(--track);
      rotate: 45deg;
    }
    .badge {
      position: absolute;
      font-size: 0.5em;
      color: var(--brand);
    }
    .plus::after {
      font-weight: 700;
      content: '+';
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class WidgetProfileIconComponent {
  @Input() robot?: FleetRobotItem | null;
  @Input() mode: 'regular' | 'mini' = 'regular';

  /**
   * The assertion holds only because the template asks for the robot first.
   */
  protected get badge(): string | undefined {
    return badges[this.robot!.DataProfile];
  }

  protected get name(): string {
    // The enum indexed by its own value gives the member's name: Basic leads to the key
    // 'robot.profile.Basic' with 'Basic' as its text.
    const name = DataProfile[this.robot!.DataProfile];
    return text(`robot.profile.${name}`, name);
  }
}
