/*
 * Lets the user choose the channels for one robot's alarms and sends the difference to the cloud
 * as an add, an update or a delete. Loading reads the stored configuration into an initial and an
 * edited copy, then the channels, then the SIM plan that may lock the window. Switches change the
 * edited copy alone, and saving picks its request by comparing the two. The robot's Notifications
 * field is shared with the fleet service: undefined means that nobody knows what is stored, while
 * null or an empty list means that nothing is. It is therefore set to undefined before each read
 * and each save.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { firstValueFrom, type Observable } from 'rxjs';
import { FleetDashboardService, NotificationsService, SimRenewalService } from '@app/cloud';
import { AppToolbarComponent, CustomSwitchComponent, ModalComponent } from '@app/controls';
import { keepEdits, noticeText, text, Writes } from '@app/core';
import {
  DataProfile,
  type FleetRobotItem,
  ModalKey,
  NotificationConfiguration,
  NotificationType,
} from '@app/model';
import { TapDirective } from '@app/platform';

interface NotificationChannelItem {
  Id: number;
  /** In English. */
  Name: string;
  ResourceKey: string;
  Order: number;
}

const OFFLINE_PLAN = 'dataProfileType.offline';
/** The window has gone by then. */
const TOAST_AFTER = 800;

const newConfiguration = (RobotSerial: string): NotificationConfiguration =>
  Object.assign(new NotificationConfiguration(), {
    ...{ Ids: [], TempId: 0, RobotSerial },
    NotificationTypeId: NotificationType.ROBOT_ALARM,
    NotificationTypeName: 'notificationType.robotAlarm',
  });

/** Through which channels the user hears of one robot's alarms. */
@Component({
  selector: 'notification-config',
  imports: [AppToolbarComponent, CustomSwitchComponent, TapDirective],
  templateUrl: './configuration.html',
  styleUrls: ['../../controls/modals/modal.scss', './configuration.scss'],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class NotificationConfigComponent extends ModalComponent<{ selected: FleetRobotItem }> {
  protected readonly key = ModalKey.RobotNotificationConfigComponent;

  readonly robot = this.context!.selected;
  /**
   * Two separate objects, since CanApply compares them: with a shared one an edit would change
   * both sides and never show as a change.
   */
  InitialConfiguration = newConfiguration(this.robot.SerialNumber);
  EditedConfiguration = newConfiguration(this.robot.SerialNumber);
  Channels: NotificationChannelItem[] = [];
  /**
   * A first answer from the fleet's data, which readPlan replaces if the plan's details name a
   * profile.
   */
  isLocked = this.robot.DataProfile === DataProfile.Offline;

  protected readonly text = text;
  protected readonly noticeText = noticeText;
  protected failure: unknown = null;
  protected state: 'loading' | 'failed' | 'ready' = 'loading';
  private readonly writes = inject(Writes);
  private readonly notifications = inject(NotificationsService);
  private readonly fleet = inject(FleetDashboardService);
  private readonly plans = inject(SimRenewalService);

  constructor() {
    super();
    // Before the state is ready the two copies are mere placeholders, so nothing counts as an edit
    // until then.
    keepEdits(() => this.state === 'ready' && this.CanApply());
  }

  /** Nothing is stored for the robot yet. */
  private get IsAdding(): boolean {
    return !this.InitialConfiguration.ChannelIds.length;
  }

  override whenShown(): void {
    super.whenShown();
    void this.load();
  }

  protected async load(): Promise<void> {
    this.state = 'loading';
    this.failure = null;
    // Another device may have changed it since the fleet came, and a save replaces all of it.
    this.robot.Notifications = undefined;
    try {
      await this.readConfiguration();
      const channels = await firstValueFrom(
        this.notifications.GetChannels<NotificationChannelItem>(),
      );
      // Sorts a copy, so the array that the service handed out keeps its order.
      this.Channels = [...channels].sort((a, b) => a.Order - b.Order);
      this.state = 'ready';
      // Comes after the state is ready, so a failure here is logged but leaves the window usable,
      // with the lock taken from the fleet's data. Failures before that point turn the state to
      // failed.
      await this.readPlan();
    } catch (error) {
      this.logger.error(error, 'NotificationConfigComponent load');
      if (this.state !== 'loading') return;
      this.state = 'failed';
      this.failure = error;
    }
  }

  /** Who saves without knowing what is stored would overwrite it. */
  private async readConfiguration(): Promise<void> {
    const { robot } = this;
    await this.fleet.GetNotificationListConfigs();
    // The callers have set the field to undefined beforehand, so finding it unchanged means that
    // the read brought nothing. An answer of null passes and counts as an empty configuration.
    if (robot.Notifications === undefined) throw this.fleet.failure;
    const { Notifications: stored } = robot;
    const isThere = !!stored?.ChannelIds?.length;
    this.InitialConfiguration = isThere ? stored : newConfiguration(robot.SerialNumber);
    // Cloned, so that switching channels does not reach the initial copy or the object that hangs
    // on the robot.
    this.EditedConfiguration = this.deepClone(this.InitialConfiguration);
  }

  /** The books about the SIM card know it better than the fleet. */
  private async readPlan(): Promise<void> {
    const details = await firstValueFrom(this.plans.GetDetails(this.robot.SerialNumber));
    if (details?.Profile) this.isLocked = details.Profile === OFFLINE_PLAN;
  }

  IsChannelActive(id: number): boolean {
    return this.EditedConfiguration.ChannelIds.includes(id);
  }

  onChannelChange(isOn: boolean, { Id }: NotificationChannelItem): void {
    // Taking the id out first prevents duplicates when a channel is switched on twice. With 5
    // chosen, switching 4 on gives 5, 4, and switching 5 off then gives 4. The list is replaced
    // rather than changed in place.
    const others = this.EditedConfiguration.ChannelIds.filter((id) => id !== Id);
    this.EditedConfiguration.ChannelIds = isOn ? [...others, Id] : others;
  }

  CanApply(): boolean {
    const { EditedConfiguration: edited, InitialConfiguration: initial } = this;
    const hasChanged = edited.ChannelIds.length !== initial.ChannelIds.length;
    return hasChanged && !!edited.NotificationTypeId && !!edited.RobotSerial;
  }

  Update(): void {
    if (!this.CanApply()) return;
    const { notifications, EditedConfiguration: edited } = this;
    // What was stored decides first, then what is left. From none to 4 is an add, from 5 to 5, 4
    // is an update, and from 4 to none is a delete by the ids of the initial copy.
    if (this.IsAdding) void this.save(notifications.AddConfiguration(edited));
    else if (edited.ChannelIds.length) void this.save(notifications.UpdateConfiguration(edited));
    else void this.save(notifications.DeleteConfigurations(this.InitialConfiguration.Ids ?? []));
  }

  /** What was refused stays on screen for another attempt. */
  private async save(request: Observable<unknown>): Promise<void> {
    const { robot } = this;
    // Kept so that a refused save can put back what was known before.
    const { Notifications: before } = robot;
    // Until the cloud has said what it holds, whoever looks again reads it anew.
    robot.Notifications = undefined;
    const saved = await this.writes.send(request, { find: () => this.isStored() });
    if (saved.is === 'unknown') this.state = 'failed';
    // If a read has filled the field in the meantime, that is newer than `before` and stays. The
    // same test guards the next assignment after a successful save.
    if (saved.is === 'refused' && robot.Notifications === undefined) robot.Notifications = before;
    if (saved.is !== 'done') return;
    if (robot.Notifications === undefined) robot.Notifications = this.storedAs(saved.answer);
    this.Close();
    setTimeout(
      () =>
        this.toast.SuccessTranslated(
          'notificationsConfigurations.messages.success',
          null,
          'Your configurations have been saved',
        ),
      TOAST_AFTER,
    );
  }

  /** Reads it anew, below the same choice. */
  private async isStored(): Promise<boolean> {
    // readConfiguration replaces the edited copy, so the choice is set aside and put back on top
    // of the new one. If the read throws, the edited copy has not been touched yet.
    const { ChannelIds: chosen } = this.EditedConfiguration;
    await this.readConfiguration();
    const { ChannelIds: stored } = this.EditedConfiguration;
    this.EditedConfiguration.ChannelIds = chosen;
    // The order does not matter: 5, 4 matches a stored 4, 5. Equal length rules out further stored
    // channels, which the search alone would miss.
    return stored.length === chosen.length && chosen.every((id) => stored.includes(id));
  }

  /** Without its ids the choice could not be taken back: then it is read anew before it is changed. */
  private storedAs(ids: unknown): NotificationConfiguration | undefined {
    const { EditedConfiguration: edited, robot } = this;
    // After a delete it is known that nothing is stored, so an empty configuration is right here
    // and undefined would only force another read.
    if (!edited.ChannelIds.length) return newConfiguration(robot.SerialNumber);
    // An answer of 71 in a list becomes the Ids. With any other answer an update keeps the ids it
    // had, while an add has none and ends as undefined.
    if (Array.isArray(ids)) edited.Ids = [...ids];
    return edited.Ids?.length ? edited : undefined;
  }
}
