/*
 * Turns the command record of the followed robot into words, an error flag and a percentage for a
 * view. The getters ask `RobotCommands` afresh on each read, so no copy of the command can go
 * stale here. `whenShown` subscribes to changes and starts the action timer; `whenHidden` ends
 * both. The state of that subscription also tells the `Robot` setter whether the timer has to be
 * moved to the new robot.
 */
import { Directive, EventEmitter, inject, Input, Output } from '@angular/core';
import { Subscription } from 'rxjs';
import {
  ActionStatus,
  FleetDashboardService,
  hasEnded,
  modeText,
  RobotActionsService,
  type RobotCommand,
  RobotCommands,
} from '@app/cloud';
import { NsBaseComponent, text } from '@app/core';
import type { FleetRobotItem } from '@app/model';

const { Pending, Sending, Done } = ActionStatus;

/** Shows how far the command of one robot has come, and has it followed meanwhile. */
@Directive()
export abstract class ActionTrackerBaseComponent extends NsBaseComponent {
  /** Whether a command is being followed. */
  @Output('IsInAction') readonly RobotInAction = new EventEmitter<boolean>();

  /**
   * `Position` counts from 1 and is what the percentage is worked out from. A status in none of
   * these lists has no stage name and position 0.
   */
  readonly Ticks = [
    { Position: 1, Name: text('robot.handleActionMessage.queued', 'Queued'), Statuses: [Pending] },
    {
      Position: 2,
      Name: text('robot.handleActionMessage.sending', 'Sending'),
      Statuses: [Sending],
    },
    { Position: 3, Name: text('robot.handleActionMessage.finished', 'Finished'), Statuses: [Done] },
  ];

  private readonly actions = inject(RobotActionsService);
  private readonly commands = inject(RobotCommands);
  private readonly fleet = inject(FleetDashboardService);
  private followed: FleetRobotItem | null = null;
  /**
   * `EMPTY` is already closed, so a robot set before the first `whenShown` starts no timer.
   */
  private changes = Subscription.EMPTY;

  get Robot(): FleetRobotItem | null {
    return this.followed;
  }
  @Input() set Robot(robot: FleetRobotItem | null) {
    if (robot === this.followed) return;
    this.followed = robot;
    // Before the start, the start does it.
    if (!this.changes.closed) this.actions.setActionTimerFor(robot);
  }

  /** The record that is followed. */
  get CurrentAction(): RobotCommand | null {
    return this.commands.of(this.followed?.SerialNumber);
  }

  get HasCurrentAction(): boolean {
    return !!this.CurrentAction?.ActionId;
  }

  /**
   * Ended in any way but `Done`. A command still under way, or none at all, is no error.
   */
  get ActionIsError(): boolean {
    const command = this.CurrentAction;
    return !!command && hasEnded(command) && command.Status !== Done;
  }

  /** Why nothing is heard of a command under way, in place of how far it had come by then. */
  protected get silence(): string {
    if (!this.followed || this.CurrentAction?.Status === Done) return '';
    // Three answers: null means that nothing is known, false that the robot is offline, and
    // otherwise the empty text lets `progress` name the stage.
    const isOnline = this.fleet.isOnline(this.followed);
    if (isOnline === null) return text('robotStatus.NoData', 'No Data');
    return isOnline === false
      ? text('robot.handleActionMessage.offline', 'No answer: the robot is offline')
      : '';
  }

  protected get commandName(): string {
    const mode = this.CurrentAction?.Mode;
    return mode ? modeText(mode) : text('robotCommands.setMode', 'Command');
  }

  /** How far the command has come, in words. */
  protected get progress(): string {
    if (!this.HasCurrentAction || this.ActionIsError) return '';
    const { Status } = this.CurrentAction!;
    const stage = this.Ticks.find(({ Statuses }) => Statuses.includes(Status!))?.Name;
    // Silence takes the place of the stage, as in "Command: No Data". The filter drops a missing
    // stage, so no colon is left dangling.
    return [this.commandName, this.silence || stage].filter(Boolean).join(': ');
  }

  /** How much of the bar is filled, in percent. */
  get CurrentWidth(): number {
    return this.GetPercentage();
  }

  override whenShown(): void {
    super.whenShown();
    // Showing twice without hiding in between would otherwise emit each change twice.
    this.changes.unsubscribe();
    this.changes = this.commands.changes.subscribe(({ SerialNumber }) => {
      // Changes of other robots come through here too.
      if (SerialNumber === this.followed?.SerialNumber)
        this.RobotInAction.emit(this.HasCurrentAction);
    });
    this.actions.setActionTimerFor(this.followed);
  }

  override whenHidden(): void {
    super.whenHidden();
    this.changes.unsubscribe();
    this.actions.stopActionTimer();
  }

  /**
   * Sending is position 2 of 3: 66.67 is rounded to 67. Without a status, or with one that no tick
   * lists, it is 0.
   */
  GetPercentage(): number {
    const status = this.CurrentAction?.Status;
    return status ? Math.round((this.GetStageIndex(status) / this.Ticks.length) * 100) : 0;
  }

  GetStageIndex(status: ActionStatus): number {
    return this.Ticks.find(({ Statuses }) => Statuses.includes(status))?.Position ?? 0;
  }
}
