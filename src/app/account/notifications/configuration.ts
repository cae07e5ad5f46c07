import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { firstValueFrom, type Observable } from 'rxjs';
import { FleetDashboardService, NotificationsService, SimRenewalService } from '@app/cloud';
import { AppToolbarComponent, CustomSwitchComponent, ModalComponent } from '@app/controls';
import { keepEdits, text } from '@app/core';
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
  InitialConfiguration = newConfiguration(this.robot.SerialNumber);
  EditedConfiguration = newConfiguration(this.robot.SerialNumber);
  Channels: NotificationChannelItem[] = [];
  isLocked = this.robot.DataProfile === DataProfile.Offline;

  protected readonly text = text;
  protected state: 'loading' | 'failed' | 'ready' = 'loading';
  protected isSaving = false;
  private readonly notifications = inject(NotificationsService);
  private readonly fleet = inject(FleetDashboardService);
  private readonly plans = inject(SimRenewalService);

  constructor() {
    super();
    keepEdits(() => this.CanApply());
  }

  /** Nothing is stored for the robot yet. */
  private get IsAdding(): boolean {
    return !this.InitialConfiguration.ChannelIds.length;
  }

  override ngOnInit(): void {
    super.ngOnInit();
    void this.load();
  }

  protected async load(): Promise<void> {
    this.state = 'loading';
    try {
      await this.readConfiguration();
      const channels = await firstValueFrom(
        this.notifications.GetChannels<NotificationChannelItem>(),
      );
      this.Channels = [...channels].sort((a, b) => a.Order - b.Order);
      this.state = 'ready';
      await this.readPlan();
    } catch (error) {
      this.logger.error(String(error), 'NotificationConfigComponent load');
      if (this.state === 'loading') this.state = 'failed';
    }
  }

  /** What could not be read with the fleet is read now: who saves without knowing it would overwrite it. */
  private async readConfiguration(): Promise<void> {
    const { robot } = this;
    if (robot.Notifications === undefined) await this.fleet.GetNotificationListConfigs();
    if (robot.Notifications === undefined) throw new Error('the stored choice is unknown');
    if (!robot.Notifications?.ChannelIds?.length) return;
    this.InitialConfiguration = robot.Notifications;
    this.EditedConfiguration = this.deepClone(robot.Notifications);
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
    const others = this.EditedConfiguration.ChannelIds.filter((id) => id !== Id);
    this.EditedConfiguration.ChannelIds = isOn ? [...others, Id] : others;
  }

  CanApply(): boolean {
    const { EditedConfiguration: edited, InitialConfiguration: initial } = this;
    const hasChanged = edited.ChannelIds.length !== initial.ChannelIds.length;
    return hasChanged && !!edited.NotificationTypeId && !!edited.RobotSerial;
  }

  Update(): void {
    if (this.isSaving || !this.CanApply()) return;
    const { notifications, EditedConfiguration: edited } = this;
    if (this.IsAdding) this.save(notifications.AddConfiguration(edited));
    else if (edited.ChannelIds.length) this.save(notifications.UpdateConfiguration(edited));
    else this.save(notifications.DeleteConfigurations(this.InitialConfiguration.Ids ?? []));
  }

  /** After a failure the choice stays on screen for another attempt. */
  private save(request: Observable<unknown>): void {
    const { robot, EditedConfiguration: edited } = this;
    const { Notifications: before } = robot;
    // Who closes the window and looks again before the answer is here reads it anew.
    robot.Notifications = undefined;
    this.isSaving = true;
    request.subscribe({
      next: (ids) => {
        if (Array.isArray(ids)) edited.Ids = [...ids];
        if (!edited.ChannelIds.length) robot.Notifications = newConfiguration(robot.SerialNumber);
        // Without its ids the choice could not be taken back: then it is read anew before it is changed.
        else robot.Notifications = edited.Ids?.length ? edited : undefined;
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
      },
      error: (error: object) => {
        robot.Notifications = before;
        this.isSaving = false;
        this.logger.error(error, 'NotificationConfigComponent Update');
        this.toast.Failure(error);
      },
    });
  }
}
