/*
 * Lists the facts of a robot as label and value pairs, with its position as a button that asks the
 * host for the map. The rows are built afresh from the record whenever the template is checked, so
 * changes made in place show up. An empty value becomes a dash. The position row is missing on a
 * phone when the robot has no position, while a tablet keeps the row with its coordinates blank.
 */
import { ChangeDetectionStrategy, Component, inject, Input, output } from '@angular/core';
import { FleetDashboardService } from '@app/cloud';
import { ApplicationContext, text, zonedUnixDate } from '@app/core';
import type { FleetRobotItem } from '@app/model';
import { TapDirective } from '@app/platform';

/**
 * The common start of the translation keys: `${label}.model` is looked up for the model, with
 * 'Model' as the English text.
 */
const label = 'fleet.multi.dashboard.widget.robot';

/** What is known about a robot, besides what it does. */
@Component({
  selector: 'robot-facts',
  imports: [TapDirective],
  template: `
    <dl>
      @for (fact of facts; track fact.label) {
        <div>
          <dt>{{ fact.label }}</dt>
          <dd>{{ fact.value || '–' }}</dd>
        </div>
      }
      @if (Robot.Position || isTablet) {
        <div>
          <dt>{{ text('fleet.multi.dashboard.widget.robot.gps', 'Position GPS') }}</dt>
          <dd>
            <button type="button" (appTap)="located.emit()">
              {{ text('fleet.multi.dashboard.widget.robot.gps.lat', 'Lat') }}:
              {{ Robot.Position?.Latitude }}
              <br />
              {{ text('fleet.multi.dashboard.widget.robot.gps.long', 'Long') }}:
              {{ Robot.Position?.Longitude }}
            </button>
          </dd>
        </div>
      }
    </dl>
  `,
  styleUrl: './robot-facts.scss',
  // The record changes in place.
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RobotFacts {
  @Input({ required: true }) Robot!: FleetRobotItem;
  /** Where the serial number stands above all the same. */
  @Input() isTablet = false;
  /** Somebody wants to see the position on a map. */
  readonly located = output();

  protected readonly text = text;
  private readonly context = inject(ApplicationContext);
  private readonly fleet = inject(FleetDashboardService);

  /**
   * The template tracks the rows by label, so two facts must not share one. Delta is blanked when
   * the record still says online but the fleet answers null, that is, does not know: an old "0
   * min" then shows as a dash rather than as news.
   */
  protected get facts(): { label: string; value: string }[] {
    const { Robot } = this;
    const { SerialNumber, Delta, CurrentVersion, RobotModel: model, FirstInstallDate } = Robot;
    // "0 min" was true when it was heard.
    const isOutdated = Robot.IsOnline && this.fleet.isOnline(Robot) === null;
    // A phone gets five rows, a tablet four, without the serial number. The install date follows
    // the user's format, or DD/MM/YYYY if the session has none.
    return [
      ...(this.isTablet ? [] : [{ label: text(`${label}.serial`, 'Serial'), value: SerialNumber }]),
      { label: text(`${label}.lastConnection`, 'Last Connection'), value: isOutdated ? '' : Delta },
      { label: text(`${label}.softVersion`, 'Software'), value: CurrentVersion },
      { label: text(`${label}.model`, 'Model'), value: model },
      {
        label: text(`${label}.installDate`, 'Install Date'),
        value: zonedUnixDate(FirstInstallDate, this.context.sessionInfo.DateFormat || 'DD/MM/YYYY'),
      },
    ];
  }
}
