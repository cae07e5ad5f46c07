import { Directive, EventEmitter, inject, Input, Output } from '@angular/core';
import { Subscription } from 'rxjs';
import { ActionStatus, type RobotCurrentAction, RobotActionsService } from '@app/cloud';
import { NsBaseComponent, text } from '@app/core';
import type { FleetRobotItem } from '@app/model';

const { Pending, Sending, Done, Cancelled, Error: Failed, PickupTimeout, Refused } = ActionStatus;

const outcome = 'robot.handleActionMessage.command';

/** How a command ends: how the user is told, and the text for want of one from the cloud. */
const ends = new Map<
  ActionStatus,
  [tell: 'Success' | 'Warning' | 'Error', key: string, english: string]
>([
  [Done, ['Success', `${outcome}.successful`, 'Command successful']],
  [Failed, ['Error', `${outcome}.error`, 'Command error']],
  [Cancelled, ['Warning', `${outcome}.cancelled`, 'Command cancelled by user']],
  [PickupTimeout, ['Error', `${outcome}.timeout`, "Command cancelled: robot didn't answer"]],
  [Refused, ['Error', `${outcome}.refused`, 'Command refused by the robot']],
]);

/** How long the end of a command stays in view. */
const LINGER = 10_000;

/** The id of a command that the cloud has not numbered yet, or never will. */
const UNNUMBERED = -1;

/**
 * Follows the command of one robot from "sent" to its end, and tells the end once. The cloud goes on reporting a command
 * that has ended, so an end counts only for a command that was seen on its way.
 */
@Directive()
export abstract class ActionTrackerBaseComponent extends NsBaseComponent {
  /** Whether a command is being followed. */
  @Output('IsInAction') readonly RobotInAction = new EventEmitter<boolean>();

  /** The record that is followed. */
  CurrentAction: RobotCurrentAction | null = null;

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
  private robot: FleetRobotItem | null = null;
  private records = Subscription.EMPTY;
  private disappearTimer?: ReturnType<typeof setTimeout>;
  /** A command that was over before the one that is followed. */
  private over = 0;

  get Robot(): FleetRobotItem | null {
    return this.robot;
  }
  @Input() set Robot(robot: FleetRobotItem | null) {
    if (robot === this.robot) return;
    this.robot = robot;
    this.resetValues();
    // Before the start, the start does it.
    if (!this.records.closed) this.actions.setActionTimerFor(robot);
  }

  get HasCurrentAction(): boolean {
    return !!this.CurrentAction?.ActionId;
  }

  get ActionIsError(): boolean {
    const { Status = Done } = this.CurrentAction ?? {};
    return ends.has(Status) && Status !== Done;
  }

  /** The robot has gone offline with the command under way, or was when it was sent: nothing is heard of it. */
  protected get isOutOfReach(): boolean {
    return this.robot?.IsOnline === false && this.CurrentAction?.Status !== Done;
  }

  /** How much of the bar is filled, in percent. */
  get CurrentWidth(): number {
    return this.GetPercentage();
  }

  override ngOnInit(): void {
    super.ngOnInit();
    const follow = (record: RobotCurrentAction) => this.SetCurrentAction(record);
    this.records.unsubscribe();
    // It failed behind another page. Waiting on, the end of the command before would be taken for its own.
    const isUnsent = this.CurrentAction?.ActionId === UNNUMBERED;
    if (isUnsent && this.actions.unsent.has(this.CurrentAction!.SerialNumber)) this.resetValues();
    this.records = this.actions.ActionAdded$.subscribe(follow);
    this.records.add(this.actions.CurrentRobotAction.subscribe(follow));
    this.actions.setActionTimerFor(this.robot);
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    this.records.unsubscribe();
    this.actions.stopActionTimer();
    // A command that is on its way is still followed when the page comes back.
    if (this.disappearTimer) this.resetValues();
  }

  SetCurrentAction(record: RobotCurrentAction): void {
    if (record.SerialNumber !== this.robot?.SerialNumber) {
      // Somebody has turned to another robot while a command was being sent. That it wasn't has to be said.
      if (record.Status === Failed) this.DisplayResultToast(record, `${record.SerialNumber}: `);
      return;
    }
    this.tellOfAnother(record);
    if (ends.has(record.Status)) {
      const isNews =
        // That a command could not be sent is announced once, perhaps after a look at another robot.
        record.ActionId === UNNUMBERED ||
        (this.CurrentAction && !this.disappearTimer && record.ActionId !== this.over);
      if (record.ActionId > 0) this.over = record.ActionId;
      if (!isNews) return;
      this.DisplayResultToast(record);
      this.keep();
      this.disappearTimer = setTimeout(() => this.MakeDisappear(), LINGER);
    } else this.keep();
    this.CurrentAction = record;
    this.RobotInAction.emit(this.HasCurrentAction);
  }

  /** The cloud reports the last command only: of the one before nothing more is heard. */
  private tellOfAnother({ ActionId }: RobotCurrentAction): void {
    const followed = this.disappearTimer ? 0 : (this.CurrentAction?.ActionId ?? 0);
    if (followed > 0 && ActionId > 0 && ActionId !== followed)
      this.toast.Warning(
        text(`${outcome}.replaced`, 'Somebody has sent this robot another command'),
        false,
      );
  }

  GetPercentage(): number {
    const status = this.CurrentAction?.Status;
    return status ? Math.round((this.GetStageIndex(status) / this.Ticks.length) * 100) : 0;
  }

  GetStageIndex(status: ActionStatus): number {
    return this.Ticks.find(({ Statuses }) => Statuses.includes(status))?.Position ?? 0;
  }

  DisplayResultToast({ Status, Message }: RobotCurrentAction, about = ''): void {
    const [tell, key, english] = ends.get(Status)!;
    this.toast[tell](about + (Message ? text(Message) : text(key, english)), false);
  }

  MakeDisappear(): void {
    this.resetValues();
    this.RobotInAction.emit(false);
  }

  resetValues(): void {
    this.keep();
    this.CurrentAction = null;
  }

  private keep(): void {
    clearTimeout(this.disappearTimer);
    this.disappearTimer = undefined;
  }
}
