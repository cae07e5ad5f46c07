/*
 * Shows one robot and leads to its graphs, map, configuration and alarms. The host hands the robot
 * in through the Robot input, and the getters, the navigation and the alarm drawer all read the
 * record kept there. Alarms take two steps: the list is created at the first opening, then it is
 * loaded with the serial number of the robot shown. The drawer reacts to a new robot, to bus
 * messages and to a turned screen. Choosing an alarm closes the drawer and goes on to the map with
 * that alarm in the query.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  inject,
  Input,
  ViewChild,
} from '@angular/core';
import { FleetDashboardService, type RobotAlarmEntry } from '@app/cloud';
import { BatteryComponent, CustomStepperComponent, StatusChipsComponent } from '@app/controls';
import {
  type BusMessage,
  canReachRobot,
  FeaturesProfilesPipe,
  isUpdateOf,
  NsBaseComponent,
  type OrientationChange,
  text,
} from '@app/core';
import { ClaimKeys, Features, type FleetRobotItem } from '@app/model';
import { Animations, pictureUrl, SwipeDirective, TapDirective } from '@app/platform';
import { AlarmsDrawer } from '../alarms/alarms-drawer';
import { AlarmsListComponent } from '../alarms/alarms-list';
import { ActionTrackerComponent } from '../commands/action-tracker';
import { WidgetRobotActionsComponent } from '../commands/command-buttons';
import { WidgetAlarmsComponent } from '../widgets/widget-alarms';
import { WidgetProfileIconComponent } from '../widgets/widget-profile-icon';
import { WidgetRobotOnlineComponent } from '../widgets/widget-robot-online';
import { RobotFacts } from './robot-facts';
import { RobotGauges } from './robot-gauges';

/**
 * What a robot does, what it can be told, and the ways to all that is known about it: on a phone as three slides, on a
 * tablet at one glance.
 */
@Component({
  selector: 'commands',
  imports: [
    ActionTrackerComponent,
    AlarmsDrawer,
    AlarmsListComponent,
    BatteryComponent,
    CustomStepperComponent,
    FeaturesProfilesPipe,
    NgTemplateOutlet,
    RobotFacts,
    RobotGauges,
    StatusChipsComponent,
    SwipeDirective,
    TapDirective,
    WidgetAlarmsComponent,
    WidgetProfileIconComponent,
    WidgetRobotActionsComponent,
    WidgetRobotOnlineComponent,
  ],
  templateUrl: './commands.html',
  styleUrl: './commands.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
  host: { '[class.tablet]': 'isTablet', '[class.landscape]': 'isLandscape' },
})
export class CommandsComponent extends NsBaseComponent {
  /** The panel stands beside the fleet list. */
  @Input() IsMasterDetailMode = false;

  @ViewChild(AlarmsDrawer) private readonly drawer?: AlarmsDrawer;
  @ViewChild(AlarmsListComponent) private readonly alarms?: AlarmsListComponent;

  protected readonly text = text;
  protected readonly pictureOf = pictureUrl;
  /** The other slides and the list of alarms are made when somebody looks at them first: the page opens sooner. */
  protected hasTurned = false;
  /**
   * Set at the first opening of the drawer and not taken back in this class, so a closed drawer
   * keeps its list for the next time.
   */
  protected hasAlarms = false;
  private readonly fleet = inject(FleetDashboardService);
  private readonly profileFeatures = inject(FeaturesProfilesPipe);
  private readonly animations = inject(Animations);
  private readonly view = inject(ChangeDetectorRef);
  /**
   * Filled by the required input. The getters below read its DataProfile without a null check, so
   * they must not run before the first robot is set.
   */
  private shownRobot!: FleetRobotItem;

  get Robot(): FleetRobotItem {
    return this.shownRobot;
  }
  @Input({ required: true }) set Robot(robot: FleetRobotItem) {
    // The same record handed in again changes nothing here, even when its fields are new; news
    // about it arrives through onBusMessage instead.
    if (robot === this.shownRobot) return;
    // Has to come before the checks below, because DisplayRobotAlarmMapBtn reads the new robot's
    // profile from this field.
    this.shownRobot = robot;
    // For the first robot the view does not exist yet, so there is no drawer and the setter ends
    // here. With an open drawer, the list is loaded for the new robot, or the drawer closes if
    // that robot's profile lacks the feature.
    if (!this.drawer?.isOpen()) return;
    if (this.DisplayRobotAlarmMapBtn) void this.alarms?.ListRefresh(robot.SerialNumber, false);
    else this.drawer.close();
  }

  /** Null when nobody knows. */
  protected get IsOnline(): boolean | null {
    return this.fleet.isOnline(this.shownRobot);
  }

  get DisplayRobotAlarmMapBtn(): boolean {
    return this.profileFeatures.transform(this.shownRobot.DataProfile, Features.RobotAlarmMap);
  }

  /**
   * Two conditions of different kinds: the profile of the robot has to include the configurator,
   * and the user has to hold the claim.
   */
  get DisplayRobotConfigBtn(): boolean {
    return (
      this.profileFeatures.transform(this.shownRobot.DataProfile, Features.RobotConfigurator) &&
      this.verifyClaim(ClaimKeys.CanSeeMobileConfigurator)
    );
  }

  override onScreenOrientationChanges({ update }: OrientationChange): void {
    if (update) this.closeAlarmsFrameDrawer();
  }

  override onBusMessage(message: BusMessage): void {
    // Asked before the target is looked at, since news about the robot comes under other targets
    // than 'alarms-list'. A closed drawer needs no news: opening it loads the list anyway.
    if (this.drawer?.isOpen() && isUpdateOf(this.shownRobot, message))
      void this.alarms?.LookForNews();
    const { target, action } = message;
    if (target !== 'alarms-list') return;
    if (action === 'open') this.openAlarmsFrameDrawer();
    if (action === 'close') this.closeAlarmsFrameDrawer();
  }

  // The ways out

  ShowGraphs(): void {
    if (canReachRobot(this)) void this.rs.navigateToRobotCycles(this.shownRobot.SerialNumber);
  }

  ShowInfos(): void {
    if (canReachRobot(this)) void this.rs.navigateToRobotInformations(this.shownRobot.SerialNumber);
  }

  ShowMap(action?: string, payload?: object): void {
    // The profile is checked here as well as for the button, because centerOnAlarmMarker and the
    // template can call this directly.
    if (!this.DisplayRobotAlarmMapBtn || !canReachRobot(this)) return;
    // The payload travels as JSON text inside the query. Without an action there is no query at
    // all, and a payload given alone is dropped.
    const query = action ? { action, payload: JSON.stringify(payload) } : undefined;
    void this.rs.navigateToRobotMap(this.shownRobot.SerialNumber, query);
  }

  /** Also for robots without the button: who may see it gets there from the picture. */
  ShowConfiguration(): void {
    if (canReachRobot(this) && this.verifyClaim(ClaimKeys.CanSeeMobileConfigurator))
      void this.rs.navigateToRobotConfiguration(this.shownRobot.SerialNumber);
  }

  /**
   * Unlike the other ways out, this one does not ask canReachRobot first.
   */
  ShowRobotFullScreen(): void {
    void this.rs.navigateToRobotDetails(this.shownRobot.SerialNumber);
  }

  // The alarms

  openAlarmsFrameDrawer(): void {
    if (!this.DisplayRobotAlarmMapBtn) return;
    this.hasAlarms = true;
    // Setting hasAlarms does not create the list by itself. Rendering at once fills the view
    // queries, so that the next two lines can use alarms and drawer without waiting for the next
    // round of change detection.
    this.view.detectChanges();
    // Not awaited: the drawer opens while the list may still be loading.
    void this.alarms!.ListRefresh(this.shownRobot.SerialNumber, false);
    this.drawer!.open();
  }

  closeAlarmsFrameDrawer(): void {
    this.drawer?.close();
  }

  centerOnAlarmMarker(alarm: RobotAlarmEntry): void {
    this.closeAlarmsFrameDrawer();
    this.ShowMap('centerOnAlarm', alarm);
  }

  protected async push(image: HTMLElement): Promise<void> {
    // Awaited, so that the way back starts from the shrunken, lifted picture. Together the press
    // takes half a second: 100 ms up, 400 ms back.
    await this.animations.play(image, { scale: 0.9, y: -20 }, { duration: 100 });
    await this.animations.play(image, { scale: 1, y: 0 }, { duration: 400, curve: 'ease-out' });
  }
}
