import { HttpErrorResponse, HttpStatusCode } from '@angular/common/http';
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { catchError, from, of, switchMap, tap } from 'rxjs';
import {
  BotDataService,
  type DayData,
  FleetAlarmsService,
  FleetDashboardService,
  type RobotAlarmEntry,
  RobotConfigService,
  RobotDetailsService,
  RobotsService,
} from '@app/cloud';
import { AppToolbarComponent, CustomActivityIndicatorComponent, ModalOpener } from '@app/controls';
import {
  type BusMessage,
  FeaturesProfilesPipe,
  isOnline,
  isUpdateOf,
  ModalSharedService,
  NsBaseComponent,
  text,
  zonedDate,
} from '@app/core';
import { AlarmsListComponent } from '@app/fleet/alarms/alarms-list';
import { MapService } from '@app/map';
import {
  DataProfile,
  DateTimeUtils,
  Features,
  type FleetRobotItem,
  MapType,
  RoleId,
  RobotUtils,
  StringUtils,
  ToolbarActions,
} from '@app/model';
import {
  type LatLng,
  type MapView,
  MapViewComponent,
  pictureUrl,
  TapDirective,
} from '@app/platform';
import { CycleSwitch } from '../chart/cycle-switch';
import { DayStrip } from '../chart/day-strip';
import { LatestRequests } from '../latest-requests';
import { momentFormat } from '../moment-format';
import { AlarmsDrawing, alarmOfAddress } from './alarms';
import { BaseDrawing } from './base';
import { CycleDrawing, type CyclePath } from './cycle';
import { CycleLegend } from './legend';
import { type NavigationPosition, PathDrawing } from './path';
import { RobotDrawing } from './robot';
import { SiteDrawing } from './site';

enum MapMode {
  DEFAULT = 'DEFAULT',
  CYCLE = 'CYCLE',
}

type Request = 'alarms' | 'configuration' | 'cycle' | 'path' | 'site' | 'status';

/**
 * Where a robot is, and where it was: its alarms and its way in some days, or one of its work cycles. The address may
 * ask for one alarm ("centerOnAlarm") or one cycle ("centerOnCycle").
 */
@Component({
  selector: 'robot-map',
  imports: [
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
})
export class MapComponent extends NsBaseComponent {
  private readonly map = inject(MapService);
  private readonly fleet = inject(FleetDashboardService);
  private readonly alarmsOf = inject(FleetAlarmsService);
  private readonly robotData = inject(BotDataService);
  private readonly robots = inject(RobotsService);
  private readonly configurations = inject(RobotConfigService);
  private readonly days = inject(RobotDetailsService);
  private readonly modals = inject(ModalSharedService);
  private readonly opener = inject(ModalOpener);
  private readonly features = inject(FeaturesProfilesPipe);
  private readonly route = inject(ActivatedRoute).snapshot;
  private readonly action = this.route.queryParamMap.get('action');
  private readonly payload = this.route.queryParamMap.get('payload');

  protected readonly text = text;
  protected readonly picture = pictureUrl;
  protected readonly zonedDate = zonedDate;
  protected readonly robot: FleetRobotItem | null = this.fleet.getRobotItem(
    this.route.paramMap.get('serial'),
  );
  /** Unknown until there is a map. */
  protected mode: MapMode | null = null;
  protected readonly MapMode = MapMode;
  protected readonly place = new RobotDrawing(this.map);
  protected readonly base = new BaseDrawing(this.map);
  protected readonly alarms = new AlarmsDrawing(this.map);
  protected readonly site = new SiteDrawing(this.map);
  protected readonly path = new PathDrawing(this.map, (date) => this.GetDateString(date));
  protected readonly cycle = new CycleDrawing(this.map, (date) => this.GetDateString(date));

  protected RobotAlarms: RobotAlarmEntry[] = [];
  protected DisplayAlarms = false;
  protected AlarmIsOpened = false;
  protected DisplayNavigationPath = false;
  protected DisplayCycleData = false;
  protected dateTimeFrom = DateTimeUtils.Now;
  protected dateTimeTo = DateTimeUtils.Now;

  protected hasFailed = false;
  private endDrawer = () => {};
  private view: MapView | null = null;
  protected readonly requests = new LatestRequests<Request>((...failure) =>
    this.complain(...failure),
  );
  /** What the missing network has kept from being shown. */
  private postponed: (() => void) | null = null;

  protected get ShowRefreshBtn(): boolean {
    return !!this.robot && this.robot.DataProfile !== DataProfile.Offline;
  }
  protected get CanDrawPath(): boolean {
    return this.features.transform(this.robot?.DataProfile, Features.RobotNavigationPathMap);
  }
  protected get CanDrawCycle(): boolean {
    return this.features.transform(this.robot?.DataProfile, Features.RobotCyclesMap);
  }

  protected get moment(): string {
    return momentFormat(this.ctx);
  }

  protected get start(): LatLng | null {
    const { robot } = this;
    if (!robot || !RobotUtils.RobotHasValidPosition(robot)) return null;
    return { lat: robot.Position!.Latitude, lng: robot.Position!.Longitude };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    const midnight = DateTimeUtils.Now.startOf('day');
    this.dateTimeFrom = midnight.subtract(1, 'day');
    this.dateTimeTo = midnight.hour(23).minute(59);
    this.LoadConfigDataForRtkBase();
    // A page that was covered has its map still.
    if (this.view) this.onMapReady(this.view);
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    this.requests.end();
    this.postponed = null;
    this.showDrawer(false);
    this.place.forget();
    this.base.forget();
    this.clearNavigation();
    this.map.ClearMap();
    this.map.Map = null;
  }

  override onBusMessage(message: BusMessage): void {
    if (message.target === 'alarms-list' && message.action === 'close') this.showDrawer(false);
    if (message.target === 'alarms-list' && message.action === 'open') this.openAlarmsFrameDrawer();
    // The record itself has changed.
    if (!this.robot || !this.mode || !isUpdateOf(this.robot, message)) return;
    const wasNowhere = !this.place.marker;
    this.drawRobot();
    if (wasNowhere && this.place.marker && this.action !== 'centerOnAlarm') this.frameContent();
  }

  override onBackPressed(url: string): void {
    if (!url.includes('/robot-map/')) return;
    if (this.AlarmIsOpened) this.showDrawer(false);
    else this.rs.backToPreviousPage();
  }

  override onConnectivityChange(): void {
    if (!this.postponed || !this.ctx.ConnectivityIsEnabled) return;
    const show = this.postponed;
    this.postponed = null;
    show();
  }

  protected setIconActions(action: ToolbarActions): void {
    if (action === ToolbarActions.GoBack || action === ToolbarActions.Close)
      this.rs.backToPreviousPage();
  }

  protected onMapReady(view: MapView): void {
    const { map, action, payload } = this;
    this.view = view;
    map.ClearMap();
    map.useDefaultMapType = map.useDefaultLocation = false;
    map.mapAnimationsEnabled = true;
    // The capture of positions looks more closely.
    map.zoom = 20;
    map.Map = view;
    map.SetMapType(MapType.SATELLITE);
    this.drawRobot();
    if (action !== 'centerOnAlarm') this.CenterOnRobot(false);
    if (action === 'centerOnCycle' && this.CanDrawCycle) {
      this.mode = MapMode.CYCLE;
      this.GetCycleData(this.CycleId ?? parseInt(payload ?? '', 10));
    } else {
      this.mode = MapMode.DEFAULT;
      if (action === 'centerOnAlarm') this.CenterOnAlarmMarker(alarmOfAddress(payload));
      else this.GetAlarmsData(true);
    }
  }

  protected onMapFailed(error: unknown): void {
    this.hasFailed = true;
    this.logger.error(String(error), 'NS RobotMapComponent map');
    if (isOnline(this)) this.toast.GenericError();
  }

  // The robot and its base

  private drawRobot(): void {
    if (!this.robot) return;
    this.place.draw(this.robot, this.action === 'centerOnAlarm');
    this.base.draw();
  }

  private LoadConfigDataForRtkBase(): void {
    const { robot, base } = this;
    if (!robot) return;
    this.requests.ask(
      'configuration',
      this.configurations.GetConfig(robot.SerialNumber),
      (answer) => {
        base.read(robot, answer);
        if (this.mode) base.draw();
      },
    );
  }

  protected ToggleRobotMarker(): void {
    this.place.marker?.change({ visible: !this.place.isShown });
  }

  protected CenterOnRobot(withInfo = true): void {
    if (this.place.marker) this.centerOn(this.place.marker, withInfo);
  }

  protected centerOn(marker: NonNullable<RobotDrawing['marker']>, withInfo = true): void {
    this.map.CenterOnMarker(marker);
    if (withInfo) this.map.SetMarkerInfo(marker);
  }

  protected onRobotPositionRefresh(): void {
    const { robot } = this;
    if (!robot || !this.ShowRefreshBtn || !isOnline(this)) return;
    const shown = () => {
      this.place.marker?.change({ visible: true });
      this.base.marker?.change({ visible: true });
      if (this.DisplayAlarms) this.GetAlarmsData(true);
      else this.frameContent();
    };
    const request = from(this.fleet.GetRobotsLastStatuses([robot.SerialNumber]));
    this.requests.ask('status', request, shown, shown);
  }

  // Alarms

  protected onToggleDisplayAlarms(): void {
    if (this.DisplayAlarms) {
      this.DisplayAlarms = false;
      this.alarms.clear();
    } else if (this.action === 'centerOnAlarm')
      this.CenterOnAlarmMarker(alarmOfAddress(this.payload));
    else this.GetAlarmsData();
  }

  protected GetAlarmsData(force = false): void {
    const { robot } = this;
    if (!robot) return;
    this.DisplayAlarms = true;
    if (!this.isOnlineFor(() => this.GetAlarmsData(force))) return;
    const request = from(this.alarmsOf.GetAlarms(robot.SerialNumber, force));
    this.requests.ask('alarms', request, (alarms) => {
      if (!alarms.length) return;
      this.RobotAlarms = alarms;
      if (!this.DisplayAlarms) return;
      this.alarms.draw(alarms);
      this.map.CenterOnContent(this.alarms.points);
    });
  }

  protected CenterOnAlarmMarker(alarm: RobotAlarmEntry | null): void {
    if (!alarm) return;
    this.showDrawer(false);
    const marker = this.alarms.select(alarm);
    if (!marker) return;
    if (this.action === 'centerOnAlarm') this.map.CenterOnContent([marker.position]);
    else this.map.CenterOnMarker(marker);
  }

  protected openAlarmsFrameDrawer(): void {
    if (!this.robot || !this.DisplayAlarms) return;
    this.showDrawer(true);
    this.onRobotPositionRefresh();
  }

  /** The frame leaves the back button alone while an alarms list is open. */
  private showDrawer(opened: boolean): void {
    if (opened === this.AlarmIsOpened) return;
    this.AlarmIsOpened = opened;
    if (opened) this.endDrawer = this.modals.alarmLists.hold();
    else this.endDrawer();
  }

  // The way of some days

  protected onToggleDisplayNavigation(): void {
    if (this.DisplayNavigationPath) this.clearNavigation();
    else this.GetNavigationData();
  }

  private clearNavigation(): void {
    this.requests.drop('path');
    this.path.clear();
    this.site.clear();
    this.DisplayNavigationPath = false;
  }

  /** Another range is taken over with its path, so that the box above the map always names what is drawn. */
  protected GetNavigationData(from = this.dateTimeFrom, to = this.dateTimeTo): void {
    const { robot, map } = this;
    if (!robot || !this.CanDrawPath || !isOnline(this)) return;
    const [start, end] = [from, to].map((date) =>
      DateTimeUtils.ToDateTimeUTC(date).format('YYYYMMDDHHmmss'),
    );
    const withoutSite = (error: unknown) => {
      this.complain('site', error);
      return of({ Value: null });
    };
    const request = this.robotData
      .GetPositions<NavigationPosition>(robot.SerialNumber, start, end)
      .pipe(
        tap(({ Positions }) => {
          this.site.clear();
          this.path.clear();
          this.dateTimeFrom = from;
          this.dateTimeTo = to;
          if (Positions) this.drawPath(Positions);
        }),
        // The path is of use without the outline of the site, too.
        switchMap(() => this.robots.GetGeoJson(robot.Id!).pipe(catchError(withoutSite))),
      );
    this.DisplayNavigationPath = true;
    this.requests.ask('path', request, ({ Value }) => {
      this.drawSite(Value);
      const { path, site } = this;
      if (path.points.length || site.points.length || map.positionRobotMarker) this.frameContent();
      else map.CenterOnDefault();
    });
  }

  private drawPath(positions: NavigationPosition[]): void {
    const { map, robot } = this;
    map.forget('lastKnowPosition');
    if (positions.length) return this.path.draw(positions);
    const label = text(
      'robotMap.labels.lastKnownPosition',
      'Last known position\n@ {0}',
      this.GetDateString(robot?.Position?.DateTime),
    );
    const marker = map.CreateRobotMarker(
      'lastKnowPosition',
      robot,
      StringUtils.CleanHTMLMarkup(label),
    );
    if (marker) map.SetMarkerInfo(map.AddMarkerToMap(marker));
    else this.toast.WarningTranslated('global.messages.noDataFound', null, 'No data found!');
  }

  protected async onOpenDateSelectorModal(): Promise<void> {
    const { dateTimeFrom, dateTimeTo } = this;
    const today = DateTimeUtils.Now.startOf('day');
    const yesterday = today.subtract(1, 'day');
    const isStaff = this.ctx.sessionInfo.hasRole(RoleId[RoleId.RD]);
    const range = await this.opener.openDaySelector(
      {
        minDateFrom: yesterday.subtract(1, isStaff ? 'month' : 'week'),
        dateFrom: dateTimeFrom,
        dateTo: dateTimeTo,
        maxDateTo: today.hour(23).minute(59),
      },
      { fullscreen: !(this.isTablet && this.isLandscape) },
    );
    if (!range?.start || !range.end || !this.DisplayNavigationPath) return;
    this.GetNavigationData(range.start, range.end);
  }

  // One work cycle

  protected get CycleId(): number | null {
    return this.cycle.path?.CycleId ?? null;
  }
  /** On which it began. Only known to who comes from there. */
  protected get Day(): DayData | undefined {
    return this.days.CyclesByIdMap.get(this.CycleId ?? 0);
  }

  protected GetCycleData(id: number): void {
    const { robot } = this;
    if (!robot || Number.isNaN(id) || !this.isOnlineFor(() => this.GetCycleData(id))) return;
    const request = this.robotData.GetCyclePath<CyclePath>(robot.SerialNumber, id);
    const draw = (path: CyclePath) => {
      this.drawSite(path.GeoJson);
      this.cycle.draw(path);
      if (!path.Positions?.length) this.site.clear();
      this.map.CenterOnContent(this.cycle.points);
      this.DisplayCycleData = true;
    };
    this.requests.ask('cycle', request, draw, (error) => {
      if (error instanceof HttpErrorResponse && error.status === HttpStatusCode.NotFound)
        this.toast.Error('The requested cycle does not exist.');
      else this.complain('cycle', error);
    });
  }

  // What all share

  private drawSite(geoJson: string | null | undefined): void {
    try {
      this.site.draw(geoJson);
    } catch (error) {
      this.logger.error(String(error), 'NS RobotMapComponent DrawGeoJson');
      this.toast.ErrorTranslated('myRobots.map.messages.invalidInput');
    }
  }

  /** What is drawn, with the robot. */
  private frameContent(): void {
    const { map, path, cycle, alarms, site } = this;
    const drawn = [...path.points, ...cycle.points, ...alarms.points];
    const points = drawn.length ? drawn : site.points;
    if (points.length) map.CenterOnContent(points);
    else this.CenterOnRobot(false);
  }

  private GetDateString(date?: string | null): string {
    const { sessionInfo, defaultValues } = this.ctx;
    return zonedDate(date, this.moment, sessionInfo.Timezone || defaultValues.DefaultTimeZone);
  }

  /** Without a network it says so, and does it when the network is back. */
  private isOnlineFor(action: () => void): boolean {
    const online = isOnline(this);
    this.postponed = online ? null : action;
    return online;
  }

  private complain(kind: Request, error: unknown): void {
    this.logger.error(error, `NS RobotMapComponent ${kind}`);
    // Without its configuration a robot has no base on the map, which is all. Who has been logged out knows it.
    const service = services[kind];
    if (service && this.ctx.sessionInfo.HasToken)
      this.toast.ErrorTranslated('global.messages.error', [service], 'Error with {0}!');
  }
}

const services: Partial<Record<Request, string>> = {
  alarms: 'RobotData/Alarms',
  cycle: 'RobotData/cycles',
  path: 'RobotData/Positions',
  site: 'Robot/geojson',
};
