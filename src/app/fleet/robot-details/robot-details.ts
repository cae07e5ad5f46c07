import { ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { Subscription } from 'rxjs';
import { FleetDashboardService, RobotActionsService } from '@app/cloud';
import { ModalOpener } from '@app/controls';
import {
  AppToolbarService,
  type BusMessage,
  canReachRobot,
  isUpdateOf,
  NsBaseComponent,
  text,
} from '@app/core';
import { AppToolbarComponent } from '@app/frame';
import {
  ClaimKeys,
  type FleetRobotItem,
  ModalKey,
  RobotDetailsMenuItem,
  ToolbarActions,
  ToolbarIcon,
} from '@app/model';
import type { ModalOptions } from '@app/platform';
import { CommandsComponent } from '../status-panel/commands';
import { type MenuEntry, RobotMenu } from './menu';
import { WakeUpCall } from './wake-up-call';

/**
 * One robot: as a page, beside the list, or as the home screen of who has no other. Each has its toolbar with the
 * robot's name and an overflow menu; the home screen has that of the application.
 */
@Component({
  selector: 'robot-details',
  imports: [AppToolbarComponent, CommandsComponent],
  templateUrl: './robot-details.html',
  styleUrl: './robot-details.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RobotDetailsComponent extends NsBaseComponent {
  /** The robot that is selected in the list beside it. */
  @Input() IsMasterDetailMode = false;

  robot: FleetRobotItem | null = null;
  MenuItems: MenuEntry[] = [];
  OverflowMenuItems: string[] = [];

  protected readonly text = text;
  protected readonly fleet = inject(FleetDashboardService);
  private readonly toolbar = inject(AppToolbarService);
  private readonly actions = inject(RobotActionsService);
  private readonly opener = inject(ModalOpener);
  private readonly menu = inject(RobotMenu);
  private readonly wakeUp = inject(WakeUpCall);
  private readonly serial = inject(ActivatedRoute).snapshot.paramMap.get('serial');
  private shown = Subscription.EMPTY;
  private leave = () => {};

  private readonly choices: Partial<Record<RobotDetailsMenuItem, () => unknown>> = {
    [RobotDetailsMenuItem.ROBOT_CONFIGURATION]: () => this.ShowConfiguration(),
    [RobotDetailsMenuItem.COMMANDS_LOG]: () => this.ShowCommandsLog(),
    [RobotDetailsMenuItem.NOTIFICATION_CONFIGURATION]: () => this.ShowNotificationsSettings(),
    [RobotDetailsMenuItem.WAKE_UP_CALL]: () => this.ConfirmWakeUpCommand(),
  };

  /** In the place of the fleet list. The page of an address has a way back, however many robots there are. */
  protected get isHome(): boolean {
    return !this.IsMasterDetailMode && !this.serial;
  }

  protected get Title(): string {
    return this.robot?.CleanedName.toUpperCase() ?? '';
  }

  protected get BelowTitle(): string {
    return this.robot?.Footprint.toUpperCase() ?? '';
  }

  override whenShown(): void {
    super.whenShown();
    const { fleet, toolbar } = this;
    this.shown.unsubscribe();
    const show = (robot: FleetRobotItem | null) => {
      this.setRobotData(robot);
      this.RefreshStatus();
    };
    if (this.isHome) {
      toolbar.setMainIcon(ToolbarIcon.menu);
      toolbar.setActionIcon(ToolbarIcon.notifications);
      toolbar.title.next(text('menu.myRobot', 'My robot'));
      this.shown = fleet.FilteredRobotsBS.subscribe(() => {
        // A second robot has come: the list takes over.
        if (this.ctx.sessionInfo.AmountOfRobots === 1) show(fleet.getMyFirstRobot());
      });
      this.shown.add(
        toolbar.onClickMenuItem.subscribe((label) => this.onOverflowMenuSelected(label)),
      );
    } else {
      if (this.serial) fleet.setSelectedRobotId(this.serial);
      this.shown = fleet.SelectedRobotBS.subscribe(show);
    }
  }

  override whenHidden(): void {
    super.whenHidden();
    this.shown.unsubscribe();
    this.leave();
    if (this.isHome) this.toolbar.setOverflowMenuItems([]);
  }

  override onBusMessage(message: BusMessage): void {
    if (isUpdateOf(this.robot, message)) this.setRobotData(this.robot);
  }

  override onBackPressed(url: string): void {
    if (url.includes('/robot/')) this.goBack();
  }

  setIconActions(action: ToolbarActions): void {
    if (action === ToolbarActions.GoBack) this.goBack();
  }

  /** Also after each change of the record: what the menu offers follows it. */
  setRobotData(robot: FleetRobotItem | null): void {
    this.robot = robot;
    this.MenuItems = robot ? this.menu.entriesFor(robot) : [];
    this.OverflowMenuItems = this.MenuItems.map(({ label }) => label);
    if (!this.isHome || !robot) return;
    const { fleet, toolbar } = this;
    if (fleet.SelectedRobot !== robot) fleet.setSelectedRobotId(robot.SerialNumber);
    toolbar.subtitle.next(this.Title);
    toolbar.belowtitle.next(this.BelowTitle);
    toolbar.setOverflowMenuItems(this.OverflowMenuItems);
  }

  RefreshStatus(): void {
    this.leave();
    if (this.robot) this.leave = this.fleet.follow([this.robot.SerialNumber]);
  }

  onOverflowMenuSelected(label: string | null): void {
    const chosen = this.MenuItems.find((entry) => entry.label === label);
    if (chosen && canReachRobot(this)) this.choices[chosen.id]?.();
  }

  ShowConfiguration(): void {
    if (this.robot && this.verifyClaim(ClaimKeys.CanSeeMobileConfigurator))
      void this.rs.navigateToRobotConfiguration(this.robot.SerialNumber);
  }

  ShowCommandsLog(): Promise<void> {
    return this.showModal(
      ModalKey.CommandsLogComponent,
      () => import('../commands/commands-log').then((m) => m.CommandsLogComponent),
      { fullscreen: !(this.isTablet && this.isLandscape) },
    );
  }

  ShowNotificationsSettings(): Promise<void> {
    return this.showModal(
      ModalKey.RobotNotificationConfigComponent,
      () =>
        import('@app/account/notifications/configuration').then(
          (m) => m.NotificationConfigComponent,
        ),
      { cancelable: 'back' },
    );
  }

  /** Between question and answer the robot may have come online, or another one may have been chosen. */
  async ConfirmWakeUpCommand(): Promise<void> {
    const { robot } = this;
    if (!robot || robot.IsOnline || !(await this.wakeUp.ask(robot))) return;
    if (robot === this.robot && !robot.IsOnline) this.wakeUp.make(robot);
  }

  /** The bar behind it asks for nothing meanwhile. */
  private async showModal(
    key: ModalKey,
    load: Parameters<ModalOpener['open']>[1],
    presentation: ModalOptions,
  ): Promise<void> {
    const { actions, robot } = this;
    actions.stopActionTimer();
    await this.opener.open(key, load, { ...presentation, context: { selected: robot } });
    // It also closes when its page is left, and the bar with it.
    if (this.page?.shown ?? true) actions.startActionTimer();
  }

  private goBack(): void {
    if (!this.rs.backToPreviousPage()) void this.rs.navigateToHome();
  }
}
