/*
 * Runs the page that shows one robot on a map. The address gives the robot's serial, and may give
 * an action and its payload; once the map is ready these decide between one cycle and the alarms.
 * RobotMapContent is asked for the data and RobotPicture does the drawing, both provided here, so
 * each page has its own. MapService is shared beyond the page, which is why its Map is set when
 * the view is ready and let go when the page is hidden.
 */
import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  inject,
  viewChild,
} from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import {
  type DayData,
  FleetDashboardService,
  type RobotAlarmEntry,
  RobotDetailsService,
} from '@app/cloud';
import { AppToolbarComponent, CustomActivityIndicatorComponent, ModalOpener } from '@app/controls';
import { type BusMessage, isOnline, isUpdateOf, NsBaseComponent, text, zonedDate } from '@app/core';
import { AlarmsDrawer } from '@app/fleet/alarms/alarms-drawer';
import { AlarmsListComponent } from '@app/fleet/alarms/alarms-list';
import { MapService } from '@app/map';
import { MapType, RoleId, RobotUtils, ToolbarActions } from '@app/model';
import {
  type LatLng,
  type MapView,
  MapViewComponent,
  pictureUrl,
  TapDirective,
} from '@app/platform';
import { CycleSwitch } from '../chart/cycle-switch';
import { DayStrip } from '../chart/day-strip';
import { DayRange } from '../day-range';
import { dayFormat, momentFormat } from '../moment-format';
import { alarmOfAddress } from './alarms';
import { RobotMapContent } from './content';
import { CycleLegend } from './legend';
import { RobotPicture } from './picture';

enum MapMode {
  DEFAULT = 'DEFAULT',
  CYCLE = 'CYCLE',
}

/**
 * Where a robot is, and where it was: its alarms and its way in some days, or one of its work cycles. The address may
 * ask for one alarm ("centerOnAlarm") or one cycle ("centerOnCycle").
 */
@Component({
  selector: 'robot-map',
  imports: [
    AlarmsDrawer,
    AlarmsListComponent,
    AppToolbarComponent,
    CustomActivityIndicatorComponent,
    CycleLegend,
    CycleSwitch,
    DayStrip,
    MapViewComponent,
    TapDirective,
  ],
  templateUrl: './robot-map.html',
  styleUrl: './robot-map.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
  providers: [RobotMapContent, RobotPicture],
})
export class MapComponent extends NsBaseComponent {
  private readonly map = inject(MapService);
  protected readonly content = inject(RobotMapContent);
  protected readonly shown = inject(RobotPicture);
  private readonly days = inject(RobotDetailsService);
  private readonly opener = inject(ModalOpener);
  /**
   * A snapshot, so action and payload stay the same for as long as the page lives.
   */
  private readonly route = inject(ActivatedRoute).snapshot;
  private readonly action = this.route.queryParamMap.get('action');
  private readonly payload = this.route.queryParamMap.get('payload');
  private readonly fleet = inject(FleetDashboardService);
  /**
   * Also hands the robot to the picture, so both work on the same record. The fields above it must
   * be set first, as initialisers run in order.
   */
  protected readonly robot = (this.shown.robot = this.fleet.getRobotItem(
    this.route.paramMap.get('serial'),
  ));
  /**
   * Does nothing until a robot is followed, so whenHidden can call it without a check.
   */
  private unfollow = () => {};

  protected readonly text = text;
  protected readonly picture = pictureUrl;
  protected readonly zonedDate = zonedDate;
  /** Unknown until there is a map. */
  protected mode: MapMode | null = null;
  protected readonly MapMode = MapMode;
  protected hasFailed = false;
  private readonly drawer = viewChild(AlarmsDrawer);
  private readonly room = viewChild.required<ElementRef<HTMLElement>>('room');
  /**
   * Kept while the page is hidden, to be used again when it returns.
   */
  private view: MapView | null = null;

  protected get AlarmIsOpened(): boolean {
    return !!this.drawer()?.isOpen();
  }

  protected get moment(): string {
    return momentFormat(this.ctx);
  }

  protected get day(): string {
    return dayFormat(this.ctx);
  }

  /**
   * Null for an unknown robot or one without a valid position; the check is what allows the
   * assertions below it.
   */
  protected get start(): LatLng | null {
    const { robot } = this;
    if (!robot || !RobotUtils.RobotHasValidPosition(robot)) return null;
    return { lat: robot.Position!.Latitude, lng: robot.Position!.Longitude };
  }

  override whenShown(): void {
    super.whenShown();
    const { content } = this;
    content.range = DayRange.since(1);
    // Must be set before onMapReady runs, because drawing the robot, framing and the choice of
    // alarms depend on it.
    this.shown.isAboutAlarm = this.action === 'centerOnAlarm';
    content.LoadConfigDataForRtkBase();
    if (this.robot) this.unfollow = this.fleet.follow([this.robot.SerialNumber]);
    // A page that was covered has its map still.
    if (this.view) this.onMapReady(this.view);
  }

  override whenHidden(): void {
    super.whenHidden();
    this.unfollow();
    this.content.end();
    // onMapReady sets it again from the kept view when the page comes back.
    this.map.Map = null;
  }

  override onBusMessage(message: BusMessage): void {
    if (message.target === 'alarms-list' && message.action === 'close') this.drawer()?.close();
    // Goes through the same method as a tap, so its conditions hold for messages too.
    if (message.target === 'alarms-list' && message.action === 'open') this.openAlarmsFrameDrawer();
    // The record itself has changed.
    if (this.robot && isUpdateOf(this.robot, message)) this.shown.followRobot();
  }

  override onBackPressed(): void {
    this.rs.backToPreviousPage();
  }

  override onConnectivityChange(): void {
    // Also called when the connection is lost, where there is nothing to resume.
    if (this.ctx.ConnectivityIsEnabled) this.content.resume();
  }

  protected setIconActions(action: ToolbarActions): void {
    if (action === ToolbarActions.GoBack || action === ToolbarActions.Close)
      this.rs.backToPreviousPage();
  }

  protected onMapReady(view: MapView): void {
    const { map, content } = this;
    this.view = view;
    map.ClearMap();
    map.useDefaultMapType = map.useDefaultLocation = false;
    map.mapAnimationsEnabled = true;
    // The capture of positions looks more closely.
    map.zoom = 20;
    // Runs the query at each call, so it finds the boxes that lie over the map at that moment. The
    // map itself is left out.
    view.covers = () => this.room().nativeElement.querySelectorAll(':scope > :not(map-view)');
    map.Map = view;
    map.SetMapType(MapType.SATELLITE);
    // Draws at once, so the view must be in MapService by now.
    this.shown.begin();
    // When the cycle cannot be drawn, the page falls back to the alarms.
    if (this.action === 'centerOnCycle' && content.CanDrawCycle) {
      this.mode = MapMode.CYCLE;
      // A cycle that was already drawn comes before the one in the address, so a page that returns
      // keeps what the user last chose.
      content.GetCycleData(this.CycleId ?? parseInt(this.payload ?? '', 10));
    } else {
      this.mode = MapMode.DEFAULT;
      this.showAlarms(true);
    }
  }

  /**
   * Logged in any case, but the message appears only when online.
   */
  protected onMapFailed(error: unknown): void {
    this.hasFailed = true;
    this.logger.error(error, 'NS RobotMapComponent map');
    if (isOnline(this)) this.toast.GenericError();
  }

  protected onToggleDisplayAlarms(): void {
    if (this.content.DisplayAlarms) this.content.ClearAlarmsData();
    else this.showAlarms();
  }

  /**
   * About one alarm, the page shows just that one, read from the address, and loads no list; a
   * payload that holds no alarm shows nothing.
   */
  private showAlarms(force = false): void {
    if (!this.shown.isAboutAlarm) return this.content.GetAlarmsData(force);
    const alarm = alarmOfAddress(this.payload);
    if (alarm) this.content.showAlarm(alarm);
  }

  protected CenterOnAlarmMarker(alarm: RobotAlarmEntry): void {
    this.drawer()?.close();
    this.content.selectAlarm(alarm);
  }

  protected openAlarmsFrameDrawer(): void {
    // The drawer lists the alarms that are displayed, so it stays shut while they are switched
    // off.
    if (!this.robot || !this.content.DisplayAlarms) return;
    this.drawer()?.open();
    this.content.refreshAlarms();
  }

  protected onToggleDisplayNavigation(): void {
    if (this.content.DisplayNavigationPath) this.content.ClearNavigationData();
    else this.content.GetNavigationData();
  }

  protected async onOpenDateSelectorModal(): Promise<void> {
    const { range: shown } = this.content;
    // Made anew for the limits of the choice, apart from the range that is shown now.
    const { from: yesterday, to: maxDateTo } = DayRange.since(1);
    // Indexing the enum by its value gives the name of the role, which is what hasRole is asked
    // with. It widens the reach back from a week to a month.
    const isStaff = this.ctx.sessionInfo.hasRole(RoleId[RoleId.RD]);
    const range = await this.opener.openDaySelector(
      {
        minDateFrom: yesterday.subtract(1, isStaff ? 'month' : 'week'),
        dateFrom: shown.from,
        dateTo: shown.to,
        maxDateTo,
      },
      { fullscreen: !(this.isTablet && this.isLandscape) },
    );
    // Checked after the wait: the choice may have been cancelled, or the path switched off in the
    // meantime.
    if (!range?.start || !range.end || !this.content.DisplayNavigationPath) return;
    this.content.GetNavigationData(new DayRange(range.start, range.end));
  }

  protected get CycleId(): number | null {
    // Null until a cycle has been drawn.
    return this.shown.cycle.path?.CycleId ?? null;
  }
  /** On which it began. Only known to who comes from there. */
  protected get Day(): DayData | undefined {
    // Undefined when the service holds no such cycle, so the template must do without a day.
    return this.days.CyclesByIdMap.get(this.CycleId ?? 0);
  }
}
