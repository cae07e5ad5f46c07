import { HttpErrorResponse, HttpStatusCode } from '@angular/common/http';
import { afterNextRender, inject, Injectable, Injector } from '@angular/core';
import { catchError, from, of, switchMap, tap } from 'rxjs';
import {
  BotDataService,
  FleetAlarmsService,
  FleetDashboardService,
  type RobotAlarmEntry,
  RobotConfigService,
  RobotsService,
} from '@app/cloud';
import {
  ApplicationContext,
  FeaturesProfilesPipe,
  isOnline,
  Logger,
  text,
  ToastsService,
  zonedDate,
} from '@app/core';
import { MapService } from '@app/map';
import { DataProfile, DateTimeUtils, Features, type FleetRobotItem, StringUtils } from '@app/model';
import type { LatLng } from '@app/platform';
import { DayRange } from '../day-range';
import { LatestRequests } from '../latest-requests';
import { momentFormat } from '../moment-format';
import { AlarmsDrawing } from './alarms';
import { BaseDrawing } from './base';
import { CycleDrawing, type CyclePath } from './cycle';
import { type NavigationPosition, PathDrawing } from './path';
import { RobotDrawing } from './robot';
import { SiteDrawing } from './site';

type Request = 'alarms' | 'configuration' | 'cycle' | 'path' | 'site' | 'status';

/** What the map of one robot shows: asks the cloud for it, draws it, and has the camera frame it. */
@Injectable()
export class RobotMapContent {
  robot: FleetRobotItem | null = null;
  /** The robot stays where it was first seen, beside the one alarm that the map is about. */
  isAboutAlarm = false;

  RobotAlarms: RobotAlarmEntry[] = [];
  /** The cloud has answered: without alarms there were none. */
  areAlarmsKnown = false;
  DisplayAlarms = false;
  DisplayNavigationPath = false;
  /** Of the path on show, or of the next one. */
  range = DayRange.since(1);
  private isPathKnown = false;

  private readonly injector = inject(Injector);
  private readonly map = inject(MapService);
  private readonly fleet = inject(FleetDashboardService);
  private readonly alarmsOf = inject(FleetAlarmsService);
  private readonly robotData = inject(BotDataService);
  private readonly robots = inject(RobotsService);
  private readonly configurations = inject(RobotConfigService);
  private readonly logger = inject(Logger);
  private readonly features = inject(FeaturesProfilesPipe);
  readonly ctx = inject(ApplicationContext);
  readonly toast = inject(ToastsService);

  readonly place = new RobotDrawing(this.map);
  readonly base = new BaseDrawing(this.map);
  readonly cycle = new CycleDrawing(this.map, (date) => this.GetDateString(date));
  private readonly alarms = new AlarmsDrawing(this.map);
  private readonly site = new SiteDrawing(this.map);
  private readonly path = new PathDrawing(this.map, (date) => this.GetDateString(date));
  readonly requests = new LatestRequests<Request>((...failure) => this.complain(...failure));
  private isDrawing = false;

  get ShowRefreshBtn(): boolean {
    return !!this.robot && this.robot.DataProfile !== DataProfile.Offline;
  }
  get CanDrawPath(): boolean {
    return this.features.transform(this.robot?.DataProfile, Features.RobotNavigationPathMap);
  }
  get CanDrawCycle(): boolean {
    return this.features.transform(this.robot?.DataProfile, Features.RobotCyclesMap);
  }

  /** Without a path on the map, nobody knows where the robot went. */
  get isPathMissing(): boolean {
    return !this.isPathKnown && this.requests.isMissing('path');
  }

  /** There is a map to draw on. */
  begin(): void {
    this.isDrawing = true;
    this.drawRobot();
    if (!this.isAboutAlarm) this.frameContent();
  }

  /** Takes everything off the map; the next screen finds it empty. */
  clear(): void {
    this.isDrawing = false;
    this.requests.end();
    this.place.forget();
    this.base.forget();
    this.ClearNavigationData();
    this.map.ClearMap();
  }

  /** The network is back. */
  resume(): void {
    this.requests.askAgain('configuration', 'alarms', 'path', 'cycle');
  }

  // The robot and its base

  private drawRobot(): void {
    if (!this.robot) return;
    this.place.draw(this.robot, this.isAboutAlarm);
    this.base.draw();
  }

  /** After a change of its record. The first time that it knows where it is, it comes into view. */
  followRobot(): void {
    if (!this.isDrawing) return;
    const wasNowhere = !this.place.marker;
    this.drawRobot();
    if (wasNowhere && this.place.marker && !this.isAboutAlarm) this.frameContent();
  }

  LoadConfigDataForRtkBase(): void {
    const { robot, base } = this;
    if (!robot) return;
    this.requests.want('configuration', () => this.LoadConfigDataForRtkBase());
    // Nobody has pressed anything for it, and nobody has to know.
    if (!this.ctx.ConnectivityIsEnabled) return;
    this.requests.ask(
      'configuration',
      this.configurations.GetConfig(robot.SerialNumber),
      (answer) => {
        base.read(robot, answer);
        if (!this.isDrawing) return;
        base.draw();
        // Of a robot that nobody can find, it may be all there is to see.
        if (!this.place.marker && !this.alarms.points.length) this.frameContent();
      },
    );
  }

  ToggleRobotMarker(): void {
    this.place.marker?.change({ visible: !this.place.isShown });
  }

  CenterOnRobot(withInfo = true): void {
    if (this.place.marker) this.centerOn(this.place.marker, withInfo);
  }

  centerOn(marker: NonNullable<RobotDrawing['marker']>, withInfo = true): void {
    this.map.CenterOnMarker(marker);
    if (withInfo) this.map.SetMarkerInfo(marker);
  }

  /** Asks where the robot is, and for whatever has failed before. */
  onRobotPositionRefresh(): void {
    const { robot, requests } = this;
    if (!robot || !this.ShowRefreshBtn || !isOnline(this)) return;
    requests.askAgain('configuration', 'path', 'cycle');
    const shown = (isDone?: boolean) => {
      if (isDone === false) this.complain('status', 'no answer');
      this.place.marker?.change({ visible: true });
      this.base.marker?.change({ visible: true });
      if (this.DisplayAlarms) this.GetAlarmsData(true);
      else this.frameContent();
    };
    const request = from(this.fleet.GetRobotsLastStatuses([robot.SerialNumber]));
    requests.ask('status', request, shown);
  }

  // Alarms

  ClearAlarmsData(): void {
    this.DisplayAlarms = false;
    this.requests.drop('alarms');
    this.alarms.clear();
  }

  GetAlarmsData(force = false): void {
    const { robot } = this;
    if (!robot) return;
    this.DisplayAlarms = true;
    this.requests.want('alarms', () => this.GetAlarmsData(force));
    if (!isOnline(this)) return;
    const request = from(this.alarmsOf.GetAlarms(robot.SerialNumber, force));
    this.requests.ask('alarms', request, (alarms) => {
      this.areAlarmsKnown = true;
      if (!alarms.length) return;
      this.RobotAlarms = alarms;
      this.alarms.draw(alarms, this.alarmsOf.GetAllAlarms().includes(robot.SerialNumber));
      this.frame(this.alarms.points);
    });
  }

  selectAlarm(alarm: RobotAlarmEntry): void {
    // What opening the list has asked for would take the alarm out of view again.
    this.requests.drop('status');
    this.requests.drop('alarms');
    const marker = this.alarms.select(alarm);
    if (!marker) return;
    if (this.isAboutAlarm) this.frame([marker.position]);
    else this.map.CenterOnMarker(marker);
  }

  // The way of some days

  ClearNavigationData(): void {
    this.requests.drop('path');
    this.path.clear();
    this.site.clear();
    this.DisplayNavigationPath = this.isPathKnown = false;
  }

  /** Another range is taken over with its path, so that the box above the map always names what is drawn. */
  GetNavigationData(wanted = this.range): void {
    const { robot, map } = this;
    if (!robot || !this.CanDrawPath) return;
    this.DisplayNavigationPath = true;
    this.requests.want('path', () => this.GetNavigationData(wanted));
    if (!isOnline(this)) return;
    const range = wanted.now;
    const [start, end] = [range.from, range.to].map((date) =>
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
          this.range = range;
          this.isPathKnown = true;
          if (Positions) this.drawPath(Positions);
        }),
        // The path is of use without the outline of the site, too.
        switchMap(() => this.robots.GetGeoJson(robot.Id!).pipe(catchError(withoutSite))),
      );
    this.requests.ask('path', request, ({ Value }) => {
      this.drawSite(Value);
      const { path, site, place, base } = this;
      if (path.points.length || site.points.length || place.marker || base.marker)
        this.frameContent();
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

  // One work cycle

  GetCycleData(id: number): void {
    const { robot } = this;
    if (!robot || Number.isNaN(id)) return;
    this.requests.want('cycle', () => this.GetCycleData(id));
    if (!isOnline(this)) return;
    const request = this.robotData.GetCyclePath<CyclePath>(robot.SerialNumber, id);
    const draw = (path: CyclePath) => {
      this.drawSite(path.GeoJson);
      this.cycle.draw(path);
      if (!path.Positions?.length) this.site.clear();
      this.frame(this.cycle.points);
    };
    this.requests.ask('cycle', request, draw, (error) => {
      if (!(error instanceof HttpErrorResponse) || error.status !== HttpStatusCode.NotFound)
        return this.complain('cycle', error);
      this.requests.drop('cycle');
      this.toast.Error('The requested cycle does not exist.');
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

  /** What is drawn, with the robot; the base where there is nothing else. */
  private frameContent(): void {
    const { path, cycle, alarms, site, place, base } = this;
    const drawn = [...path.points, ...cycle.points, ...alarms.points];
    const points = drawn.length ? drawn : site.points;
    const marker = place.marker ?? base.marker;
    if (points.length) this.frame(points);
    else if (marker) this.centerOn(marker, false);
  }

  /** Once the page has drawn what it says about them: its boxes cover a part of the map. */
  private frame(points: readonly LatLng[]): void {
    const read = () => this.isDrawing && this.map.CenterOnContent(points);
    afterNextRender({ read }, { injector: this.injector });
  }

  private GetDateString(date?: string | null): string {
    const { sessionInfo, defaultValues } = this.ctx;
    return zonedDate(
      date,
      momentFormat(this.ctx),
      sessionInfo.Timezone || defaultValues.DefaultTimeZone,
    );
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
  status: 'RobotData/LastStatuses',
};
