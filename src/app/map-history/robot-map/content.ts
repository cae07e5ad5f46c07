import { HttpErrorResponse, HttpStatusCode } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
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
  isMaintenance,
  isOnline,
  Logger,
  ToastsService,
} from '@app/core';
import { MapService } from '@app/map';
import { DataProfile, DateTimeUtils, Features, type FleetRobotItem } from '@app/model';
import { DayRange } from '../day-range';
import { LatestRequests } from '../latest-requests';
import type { CyclePath } from './cycle';
import type { NavigationPosition } from './path';
import { RobotPicture } from './picture';

type Request = 'alarms' | 'configuration' | 'cycle' | 'path' | 'site' | 'status';

/** Asks the cloud for what the map of one robot shows, and has it drawn. */
@Injectable()
export class RobotMapContent {
  RobotAlarms: RobotAlarmEntry[] = [];
  /** The cloud has answered: without alarms there were none. */
  areAlarmsKnown = false;
  DisplayAlarms = false;
  DisplayNavigationPath = false;
  /** Of the path on show, or of the next one. */
  range = DayRange.since(1);
  private isPathKnown = false;
  /** Until somebody chooses an alarm: that stays in view when the path comes. */
  private framesPath = true;

  private readonly map = inject(MapService);
  private readonly picture = inject(RobotPicture);
  private readonly fleet = inject(FleetDashboardService);
  private readonly alarmsOf = inject(FleetAlarmsService);
  private readonly robotData = inject(BotDataService);
  private readonly robots = inject(RobotsService);
  private readonly configurations = inject(RobotConfigService);
  private readonly logger = inject(Logger);
  private readonly features = inject(FeaturesProfilesPipe);
  readonly ctx = inject(ApplicationContext);
  readonly toast = inject(ToastsService);
  /** By service, what has failed and hasn't been told yet. */
  private readonly troubles = new Map<string, unknown>();
  readonly requests = new LatestRequests<Request>(
    (...failure) => this.complain(...failure),
    () => this.tellTroubles(),
  );

  private get robot(): FleetRobotItem | null {
    return this.picture.robot;
  }
  get ShowRefreshBtn(): boolean {
    return !!this.robot && this.robot.DataProfile !== DataProfile.Offline;
  }
  get CanDrawPath(): boolean {
    return this.features.transform(this.robot?.DataProfile, Features.RobotNavigationPathMap);
  }
  get CanDrawCycle(): boolean {
    return this.features.transform(this.robot?.DataProfile, Features.RobotCyclesMap);
  }

  private get isInAlarm(): boolean {
    return this.alarmsOf.GetAllAlarms().includes(this.robot?.SerialNumber ?? '');
  }

  /** Without a path on the map, nobody knows where the robot went. */
  get isPathMissing(): boolean {
    return !this.isPathKnown && this.requests.isMissing('path');
  }

  /** The map is closed or covered. */
  end(): void {
    this.troubles.clear();
    this.requests.end();
    this.ClearNavigationData();
    this.picture.clear();
  }

  /** The network is back. */
  resume(): void {
    this.requests.askAgain('configuration', 'alarms', 'path', 'cycle');
  }

  LoadConfigDataForRtkBase(): void {
    const { robot } = this;
    if (!robot) return;
    this.requests.want('configuration', () => this.LoadConfigDataForRtkBase());
    // Nobody has pressed anything for it, and nobody has to know.
    if (!this.ctx.ConnectivityIsEnabled) return;
    const request = this.configurations.GetConfig(robot.SerialNumber);
    this.requests.ask('configuration', request, (answer) => this.picture.drawBase(robot, answer));
  }

  /** Asks anew for the robot, its alarms and its path or cycle on show, and for whatever has failed before. */
  onRobotPositionRefresh(): void {
    const { requests } = this;
    if (!this.ShowRefreshBtn || !isOnline(this)) return;
    if (this.DisplayNavigationPath && !requests.isWanted('path')) this.GetNavigationData();
    const { path: cycle } = this.picture.cycle;
    if (cycle && !requests.isWanted('cycle')) this.GetCycleData(cycle.CycleId);
    requests.askAgain('configuration', 'path', 'cycle');
    this.askStatus(true);
  }

  /** For a list of alarms that opens: the map below it stays where it is. */
  refreshAlarms(): void {
    if (this.ShowRefreshBtn && isOnline(this)) this.askStatus(false);
  }

  private askStatus(frames: boolean): void {
    const shown = (isDone?: boolean) => {
      if (isDone === false) this.complain('status', 'no answer');
      this.picture.showMarkers();
      if (this.DisplayAlarms) this.GetAlarmsData(true, frames);
      else if (frames) this.picture.frame();
    };
    const request = from(this.fleet.GetRobotsLastStatuses([this.robot!.SerialNumber]));
    this.requests.ask('status', request, shown);
  }

  // Alarms

  ClearAlarmsData(): void {
    this.DisplayAlarms = false;
    this.requests.drop('alarms');
    this.picture.clearAlarms();
  }

  GetAlarmsData(force = false, frames = true): void {
    const { robot } = this;
    if (!robot) return;
    this.DisplayAlarms = true;
    this.requests.want('alarms', () => this.GetAlarmsData(force, frames));
    if (!isOnline(this)) return;
    const request = from(this.alarmsOf.GetAlarms(robot.SerialNumber, force));
    this.requests.ask('alarms', request, (alarms) => {
      this.areAlarmsKnown = true;
      if (!alarms.length) return;
      this.RobotAlarms = alarms;
      this.picture.drawAlarms(alarms, frames);
      if (this.isInAlarm) this.picture.raiseAlarm(alarms[0]);
    });
  }

  /** The alarm that the map is about. */
  showAlarm(alarm: RobotAlarmEntry): void {
    this.selectAlarm(alarm);
    this.ifStandsIn(alarm.Date, () => this.picture.raiseAlarm(alarm));
  }

  /** Only the list of all alarms tells whether the robot still stands in the one of this date. */
  private ifStandsIn(date: string | undefined, raise: () => void): void {
    if (!date || !this.isInAlarm) return;
    const timeOf = (text: string) => DateTimeUtils.ToDateTime(text).valueOf();
    const request = from(this.alarmsOf.GetAlarms(this.robot?.SerialNumber));
    const compare = ([latest]: RobotAlarmEntry[]) => {
      if (latest && timeOf(latest.Date) === timeOf(date)) raise();
    };
    // Without an answer the pin stays below the robot, and nobody has to know.
    this.requests.ask('alarms', request, compare, () => {});
  }

  selectAlarm(alarm: RobotAlarmEntry): void {
    // A refresh that is still on its way would take the alarm out of view again.
    this.requests.drop('status');
    this.requests.drop('alarms');
    this.framesPath = false;
    this.picture.selectAlarm(alarm);
  }

  // The way of some days

  ClearNavigationData(): void {
    this.requests.drop('path');
    this.picture.clearPath();
    this.DisplayNavigationPath = this.isPathKnown = false;
  }

  /** Another range is taken over with its path, so that the box above the map always names what is drawn. */
  GetNavigationData(wanted = this.range): void {
    const { robot } = this;
    if (!robot || !this.CanDrawPath) return;
    this.DisplayNavigationPath = this.framesPath = true;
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
          this.range = range;
          this.isPathKnown = true;
          this.picture.drawPath(Positions);
        }),
        // The path is of use without the outline of the site, too.
        switchMap(() => this.robots.GetGeoJson(robot.Id!).pipe(catchError(withoutSite))),
      );
    this.requests.ask('path', request, ({ Value }) => {
      this.picture.drawSite(Value);
      if (this.framesPath && !this.picture.frame()) this.map.CenterOnDefault();
    });
  }

  // One work cycle

  GetCycleData(id: number): void {
    const { robot } = this;
    if (!robot || Number.isNaN(id)) return;
    this.requests.want('cycle', () => this.GetCycleData(id));
    if (!isOnline(this)) return;
    const request = this.robotData.GetCyclePath<CyclePath>(robot.SerialNumber, id);
    const { cycle } = this.picture;
    const draw = (path: CyclePath) => {
      const hidden = cycle.path?.CycleId === path.CycleId ? [...cycle.hiddenStatuses] : [];
      this.picture.drawCycle(path);
      for (const status of hidden) cycle.toggleStatus(status);
      this.ifStandsIn(cycle.dates.alarm, () => cycle.raiseAlarm());
    };
    this.requests.ask('cycle', request, draw, (error) => {
      if (!(error instanceof HttpErrorResponse) || error.status !== HttpStatusCode.NotFound)
        return this.complain('cycle', error);
      this.requests.drop('cycle');
      this.toast.Error('The requested cycle does not exist.');
    });
  }

  private complain(kind: Request, error: unknown): void {
    this.logger.error(error, `NS RobotMapComponent ${kind}`);
    if (kind !== 'configuration') this.troubles.set(services[kind], error);
  }

  /** When all that was asked for has come or failed: what fails together has one cause, and one message. */
  private tellTroubles(): void {
    const { troubles, requests } = this;
    if (!troubles.size || requests.isAsking('alarms', 'cycle', 'path', 'status')) return;
    const names = [...troubles.keys()].join(', ');
    const cause = [...troubles.values()].find(isMaintenance);
    troubles.clear();
    // Who has been logged out knows it.
    if (this.ctx.sessionInfo.HasToken) this.toast.FailureOf(names, cause);
  }
}

/** Without its configuration a robot has no base on the map, which is all. */
const services: Record<Exclude<Request, 'configuration'>, string> = {
  alarms: 'RobotData/Alarms',
  cycle: 'RobotData/cycles',
  path: 'RobotData/Positions',
  site: 'Robot/geojson',
  status: 'RobotData/LastStatuses',
};
