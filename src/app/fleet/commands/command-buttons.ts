/*
 * Lists the commands that suit a robot and sends the chosen one once its question has been
 * answered with yes. The list depends on the type that is derived from the serial number, and
 * CommandRight decides whether the user may send at all. confirmCommand checks that right and the
 * connection, asks, and passes the mode on to SetMode, which hands it to RobotActionsService.
 */
import { ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import { modeText, RobotActionsService, type RobotMode } from '@app/cloud';
import { canReachRobot, Logger, ownDialogs, text } from '@app/core';
import { type FleetRobotItem, RobotType, RobotUtils } from '@app/model';
import { pictureUrl, TapDirective } from '@app/platform';
import { WidgetBaseComponent } from '../widgets/widget-base';
import { CommandRight } from './command-right';

/**
 * An entry without `only` is offered for every type of robot, one with it for that type alone.
 */
const commands: { mode: RobotMode; picture: string; only?: RobotType }[] = [
  { mode: 'work', picture: 'action_work.png' },
  { mode: 'chargeAndStay', picture: 'action_charge.png' },
  { mode: 'chargeAndWork', picture: 'action_chargework.png' },
  { mode: 'unload', picture: 'action_empty.png', only: RobotType.Retrivo },
];

/** What a robot can be told. Each command is sent after a question. */
@Component({
  selector: 'widget-robot-actions',
  imports: [TapDirective],
  templateUrl: './command-buttons.html',
  styleUrl: './command-buttons.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class WidgetRobotActionsComponent extends WidgetBaseComponent {
  @Input({ required: true }) Robot!: FleetRobotItem;

  private readonly dialogs = ownDialogs();
  private readonly actions = inject(RobotActionsService);
  private readonly right = inject(CommandRight);
  private readonly logger = inject(Logger);

  get CanSendCommands(): boolean {
    return this.right.mayCommand(this.Robot);
  }

  /**
   * Worked out anew at each read, so it follows a change of Robot. A Retrivo gets all four
   * entries, any other type the first three.
   */
  protected get commands() {
    const type = RobotUtils.SerialToType(this.Robot.SerialNumber);
    return commands.filter(({ only }) => !only || only === type);
  }

  protected readonly picture = (name: string) => pictureUrl(`~/assets/images/${name}`);

  readonly GetReadableTextMode = modeText;

  /** The robot is the one that the question names, whatever is on screen when it is answered. */
  async confirmCommand(mode: RobotMode, robot = this.Robot): Promise<void> {
    // Both checks come before the question, so nobody is asked about a command that could not be
    // sent.
    if (!this.CanSendCommands || !canReachRobot(this)) return;
    this.actions.askAhead(robot.SerialNumber);
    const name = this.GetReadableTextMode(mode);
    const agreed = await this.dialogs.confirmation({
      title: text('robotCommands.confirmation.mode.title', 'Confirm action {0} ?', [
        name.toUpperCase(),
      ]),
      message: text('robotCommands.confirmation.mode.message', 'Send {0} command to robot {1} ?', [
        name.toLowerCase(),
        robot.Name,
      ]),
    });
    // Any answer but yes ends here, and nothing is sent.
    if (agreed) this.SetMode(mode, robot);
  }

  SetMode(mode: RobotMode, { SerialNumber }: FleetRobotItem): void {
    this.actions.SetMode(SerialNumber, mode).subscribe({
      // What there is to tell has been told.
      error: (error: object) => this.logger.error(error, 'WidgetRobotActionsComponent SetMode'),
    });
  }
}
