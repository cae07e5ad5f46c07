import { inject, Injectable, type OnInit, type OnDestroy } from '@angular/core';
import {
  BehaviorSubject,
  defer,
  finalize,
  lastValueFrom,
  map,
  type Observable,
  ReplaySubject,
  Subject,
  type Subscription,
  takeUntil,
} from 'rxjs';
import { announceUpdate, TranslationDirective, Unanswered } from '@app/core';
import {
  type AllFleetResponse,
  FleetOptions,
  FleetRobotItem,
  NotificationConfiguration,
  ServiceNames,
  UpdateMode,
} from '@app/model';
import { BaseService } from '../http/base-service';
import { NotificationsService } from '../notifications/notifications';
import type { LastStatus } from '../robots/bot-data';
import { RobotActionsService } from '../robots/robot-actions';
import { FeaturesProfilesService } from './features-profiles';
import { FleetAlarmsService } from './fleet-alarms';
import { fillRobot, refreshRobot, type ServerRobot } from './fleet-records';
import { type FleetWorkRequest, FleetWorkerService } from './fleet-worker';
import type { FleetListRow, FleetListView } from './list/list-view';
import type { SearchOption } from './list/search-option';
import { RobotNews } from './robot-news';

const { FleetMobile } = ServiceNames;

/** Milliseconds after which the fleet is read once more. Scores, counts and versions come with nothing else. */
const OLD = 3_600_000;
/** The same after a break in the cloud's news: a robot that no screen asks about may have got into alarm. */
const OLD_AFTER_BREAK = 300_000;

const statusText = (status: string) => TranslationDirective.Translate(`robotStatus.${status}`);

/**
 * Owns the fleet of the signed-in user. There is one record for each robot until the next sign-in: downloads and
 * status refreshes write into it, and the bus tells its serial number.
 */
@Injectable({ providedIn: 'root' })
export class FleetDashboardService extends BaseService implements OnInit, OnDestroy {
  readonly REFRESH_RATE = 45_000;

  /** By serial number in upper case. */
  readonly RobotsMap = new Map<string, FleetRobotItem>();
  /** Those that the cloud has sent last, in the order in which they were first seen. */
  Robots: FleetRobotItem[] = [];

  readonly FilteredRobotsBS = new BehaviorSubject<FleetListView>(FleetWorkerService.initValue);
  readonly SelectedRobotBS = new BehaviorSubject<FleetRobotItem | null>(null);
  readonly DownloadingRobots = new BehaviorSubject(false);

  /** Serial numbers of the robots that somebody looked at last, the oldest first, over all visits to the list. */
  readonly LoadedSerials: string[] = [];

  /** Which robots the regular refresh asks for: those that are followed, the selected one, or the whole fleet. */
  currentUpdateMode = UpdateMode.VISIBLE;

  private readonly actions = inject(RobotActionsService);
  private readonly profiles = inject(FeaturesProfilesService);
  private readonly worker = inject(FleetWorkerService);
  private readonly notifications = inject(NotificationsService);
  private readonly alarms = inject(FleetAlarmsService);
  private readonly news = new RobotNews(this, {
    tell: (statuses) => this.refreshRobots(statuses),
    comesBack: () => this.comesBack(),
  });

  private arriving = Promise.resolve(0);
  private readAt = 0;
  private oldAfter = OLD;
  /** Robots that were sent for before anybody waited for them. */
  private ahead: { answer: Observable<FleetRobotItem[]>; sending: Subscription } | null = null;
  private readonly dropDownload = new Subject<void>();
  /** What was heard since the fleet was asked for: the answer may be older. */
  private readonly newStars = new Map<FleetRobotItem, boolean>();
  private readonly newStatuses = new Map<FleetRobotItem, LastStatus>();
  /** The user has waited long enough: there are no robots, but nothing has failed. */
  IsCancelled = false;
  /** Why the fleet, or who is notified of its alarms, could not be had the last time. */
  failure: unknown = null;

  get SelectedRobot(): FleetRobotItem | null {
    return this.SelectedRobotBS.value;
  }

  get FilteredRobots(): FleetListRow[] {
    return this.FilteredRobotsBS.value.data;
  }

  ngOnInit(): void {
    this.forget();
  }

  ngOnDestroy(): void {
    this.forget();
  }

  /** Nothing of the fleet is left for the next user. */
  forget(): void {
    this.news.end();
    this.CancelDownloadIfAny();
    this.ahead?.sending.unsubscribe();
    this.ahead = null;
    this.RobotsMap.clear();
    this.LoadedSerials.length = 0;
    this.Robots = [];
    this.worker.clear();
    this.actions.setActionTimerFor(null);
    this.alarms.ResetAlarmsMap();
    this.profiles.FeaturesProfilesStatusBS.next(null);
    this.notifications.ResetNotifications();
    this.setSelectedRobotId(null);
    this.FilteredRobotsBS.next(FleetWorkerService.initValue);
  }

  // The download

  /** Gives the number of robots. They are downloaded when there are none in memory, or when forced. */
  async GetAllFleetMobileData(force = false): Promise<number> {
    if (!this.getTotalFleetLength()) await this.GetAllFleetInfo();
    // Somebody may have signed out meanwhile.
    if (!this.context.sessionInfo.HasToken) return 0;
    if (force) return this.DownloadFleetMobileData(true);
    // Who comes back to the list while the fleet is on its way waits for it too.
    if (this.DownloadingRobots.value) return this.arriving;
    if (!this.Robots.length) return this.DownloadFleetMobileData();

    this.refreshList();
    return (this.context.sessionInfo.AmountOfRobots = this.Robots.length);
  }

  /** Sends for the robots while the way to their list is still being cleared. The next download takes the answer over. */
  sendAhead(): void {
    // A failure is kept for it, too: it is the first of its attempts.
    const answer = new ReplaySubject<FleetRobotItem[]>(1);
    this.ahead = { answer, sending: this.request().subscribe(answer) };
  }

  private request(): Observable<FleetRobotItem[]> {
    const { ahead } = this;
    this.ahead = null;
    if (ahead) return ahead.answer.pipe(finalize(() => ahead.sending.unsubscribe()));
    const { newStars, newStatuses } = this;
    newStars.clear();
    newStatuses.clear();
    const robots: FleetRobotItem[] = [];
    const take = (items: readonly ServerRobot[]) => {
      for (const item of items) {
        const robot = this.record(item);
        robot.IsFavorite = newStars.get(robot) ?? robot.IsFavorite;
        const status = newStatuses.get(robot);
        if (status) refreshRobot(robot, status);
        robots.push(robot);
      }
    };
    // Each robot gets its record while the next ones are still on their way. Those that a list shows already change
    // together, when all have come: until then the download may still fail or be cancelled.
    const onMembers = this.RobotsMap.size ? undefined : take;
    return this.Get<AllFleetResponse<ServerRobot>>(FleetMobile, ['all'], null, { onMembers }).pipe(
      map(({ RobotItems }) => {
        take(RobotItems ?? []);
        return robots;
      }),
    );
  }

  /** Gives the number of robots, or 0 when somebody has cancelled or asked anew; fails with -1. */
  async DownloadFleetMobileData(force = false): Promise<number> {
    if (!force && this.Robots.length) {
      this.logger.error('FleetDashboardService: the fleet is in memory already');
      throw -1;
    }
    this.CancelStatusCallIfAny();
    this.CancelDownloadIfAny();
    this.DownloadingRobots.next(true);
    const robots = this.insist(
      defer(() => this.request()),
      'download Fleet Robots',
    ).pipe(
      map((robots) => this.takeIn(robots)),
      finalize(() => this.DownloadingRobots.next(false)),
    );
    this.arriving = this.keepWaiting(
      robots,
      TranslationDirective.Translate('global.messages.downloading', null, 'Downloading'),
    );
    return this.arriving;
  }

  /** After a lost answer, for who has to know what the cloud has now. */
  async readAnew(): Promise<void> {
    const isRead = await this.DownloadFleetMobileData(true).then(
      () => !this.IsCancelled,
      () => false,
    );
    if (!isRead) throw new Unanswered();
  }

  /** Asks for the size of the fleet only; -1 when the cloud doesn't tell, 0 when somebody has cancelled. */
  async GetAllFleetInfo(): Promise<number> {
    const options = Object.assign(new FleetOptions(), { Count: 0, DeltaDays: 0 });
    const total = this.Get<AllFleetResponse>(FleetMobile, ['all'], options).pipe(
      map(({ Total }) => (this.context.sessionInfo.AmountOfRobots = Total ?? 0)),
    );
    return this.keepWaiting(total, true).catch((failure: number) => failure);
  }

  /** Keeps the user waiting, who may cancel. */
  private async keepWaiting(count: Observable<number>, caption: string | true): Promise<number> {
    this.IsCancelled = false;
    const cancel = () => {
      this.IsCancelled = true;
      this.CancelDownloadIfAny();
    };
    const answer = lastValueFrom(count.pipe(takeUntil(this.dropDownload)), { defaultValue: 0 });
    try {
      return await this.context.busy.during(caption, answer, { cancel });
    } catch (error) {
      this.logger.error(error as object);
      this.failure = error;
      throw -1;
    }
  }

  /** Its caller gets 0. */
  CancelDownloadIfAny(): void {
    this.dropDownload.next();
  }

  getTotalFleetLength(): number {
    return this.context.sessionInfo.AmountOfRobots;
  }

  private takeIn(records: FleetRobotItem[], isRenewal = false): number {
    const before = this.Robots;
    this.readAt = Date.now();
    this.oldAfter = OLD;
    this.context.sessionInfo.AmountOfRobots = records.length;
    this.alarms.ResetAlarmsMap();
    const robots = records.filter(({ SerialNumber }) => SerialNumber);
    for (const robot of robots) this.keep(robot);
    // One that has left the fleet keeps its record, for pages that are open, but is listed no more.
    const sent = new Set(robots);
    this.Robots = [...this.RobotsMap.values()].filter((robot) => sent.has(robot));
    this.profiles.SendFeaturesProfiles(robots);
    this.alarms.SendRobotAlarms();
    void this.GetNotificationListConfigs();
    const { Robots } = this;
    // The home screen changes with the second robot.
    const isListSame = before.length > 1 || before.length === Robots.length;
    // Nobody has asked for a renewal, and a list that is sorted anew brings another robot under the finger. A new one is
    // listed when he comes back.
    if (isRenewal && isListSame && before.every((robot) => sent.has(robot)))
      for (const robot of Robots) announceUpdate(robot);
    else this.refreshList();
    return records.length;
  }

  private record(item: ServerRobot): FleetRobotItem {
    const known = this.RobotsMap.size ? this.getRobotItem(item.SerialNumber) : null;
    const robot = known ?? new FleetRobotItem();
    fillRobot(robot, item);
    return robot;
  }

  /** With what follows from its status. */
  private keep(robot: FleetRobotItem): FleetRobotItem {
    this.RobotsMap.set(robot.SerialNumber, robot);
    this.news.heardOf(robot);
    robot.TranslatedStatus = statusText(robot.Status!);
    this.alarms.ComputeRobotAlarm(robot);
    return robot;
  }

  /** Tells each record who is notified of its robot's alarms, and how. Never fails. */
  async GetNotificationListConfigs(): Promise<void> {
    if (!this.Robots.length) return;
    const { IsBusyUI } = this.context;
    IsBusyUI.next(true);
    const read = this.insist(
      this.notifications.GetUserNotificationConfigurations(),
      'GetUserNotificationConfigurations',
    ).pipe(finalize(() => IsBusyUI.next(false)));
    try {
      const configurations = await lastValueFrom(read, { defaultValue: null });
      if (!configurations) return;
      const bySerial = new Map(configurations.map((entry) => [entry.RobotSerial, entry]));
      for (const robot of this.Robots) {
        const found = bySerial.get(robot.SerialNumber);
        robot.Notifications = found ? Object.assign(new NotificationConfiguration(), found) : null;
      }
    } catch (error) {
      this.logger.error(error as object);
      this.failure = error;
    }
  }

  // What the robots do

  /** Gives true when it is done, false when it has failed, nothing when there was nothing to ask. */
  GetRobotsLastStatuses(
    serials?: readonly string[] | null,
    mode = this.currentUpdateMode,
  ): Promise<boolean | undefined> {
    return this.news.ask(serials, mode);
  }

  /** The status request that is waiting for its answer. A download goes on. */
  CancelStatusCallIfAny(): void {
    this.news.drop();
  }

  /**
   * Keeps robots up to date while they are on screen: asks for them regularly, and soon unless the page before has just
   * done so, until the function that it gives back is called.
   */
  follow(serials: readonly string[], soon = true): () => void {
    return this.news.follow(serials, soon);
  }

  /**
   * Follows the robots that the list shows in place of those before: a range of its rows, else serial numbers. Gives back
   * its end.
   */
  setLastStatusesRange(
    range: { start: number; end: number } | null,
    serials: readonly string[] = [],
  ): () => void {
    const robots = range
      ? this.FilteredRobots.slice(range.start, range.end).map(({ data }) => data)
      : serials.map((serial) => this.getRobotItem(serial));
    return this.news.followRange([...robots, this.SelectedRobot]);
  }

  startRobotStatusTimer(): void {
    this.news.start();
  }

  stopRobotStatusTimer(): void {
    this.news.stop();
  }

  /** The cloud may have told of changes that nobody has heard. */
  catchUp(): void {
    this.oldAfter = OLD_AFTER_BREAK;
    void this.GetRobotsLastStatuses();
  }

  refreshRobotsInAlarms(): void {
    const serials = this.alarms.GetAllAlarms();
    if (serials.length) void this.GetRobotsLastStatuses(serials);
  }

  private refreshRobots(statuses: readonly LastStatus[]): void {
    for (const status of statuses) {
      const robot = this.getRobotItem(status.Robot);
      if (!robot) continue;
      this.newStatuses.set(robot, status);
      refreshRobot(robot, status);
      this.keep(robot);
      announceUpdate(robot);
    }
    this.alarms.SendRobotAlarms();
    if (Date.now() - this.readAt > this.oldAfter && !this.DownloadingRobots.value) this.renew();
  }

  /** Somebody looks at robots, and a phone keeps the application for days. Nobody has to wait for it. */
  private renew(): void {
    this.readAt = Date.now();
    this.insist(
      defer(() => this.request()),
      'renew Fleet Robots',
    )
      .pipe(takeUntil(this.dropDownload))
      .subscribe({
        next: (robots) => this.takeIn(robots, true),
        error: (failure: object) => this.logger.debug(failure, 'FleetDashboardService renew'),
      });
  }

  // One robot

  getRobotItem(serial: string | null | undefined): FleetRobotItem | null {
    return this.RobotsMap.get(serial?.toUpperCase() ?? '') ?? null;
  }

  /** Null for one that has left the fleet, too: only its record is still there. */
  findInFleet(serial: string | null | undefined): FleetRobotItem | null {
    const robot = this.getRobotItem(serial);
    return robot && this.Robots.includes(robot) ? robot : null;
  }

  /** Null when nobody knows. */
  isOnline(robot: FleetRobotItem): boolean | null {
    return this.news.isOnline(robot);
  }

  /** As the cloud has it now. */
  setFavorite(robot: FleetRobotItem, isFavorite: boolean): void {
    this.newStars.set(robot, isFavorite);
    robot.IsFavorite = isFavorite;
    announceUpdate(robot);
  }

  getMyFirstRobot(): FleetRobotItem | null {
    return this.Robots[0] ?? null;
  }

  /** With `toggle`, selecting the selected robot once more gives it up. */
  setSelectedRobotId(serial?: string | null, toggle = false): void {
    const robot = this.getRobotItem(serial);
    this.SelectedRobotBS.next(toggle && robot === this.SelectedRobot ? null : robot);
  }

  // The list. Each comes out on `FilteredRobotsBS`.

  readonly onFleetWorkerDefault = () => this.work({ action: 'default' });
  /** The list stays where it is: somebody may have been searching it. */
  private readonly refreshList = () => this.work({ action: 'refresh' }, 'default');
  readonly onSearchValue = (search: string, storeSearchEntry = true) =>
    this.work({ action: 'search', search, storeSearchEntry });
  readonly onSearchValues = (searches: string[]) =>
    this.work({ action: 'searches', searches }, 'search');
  readonly onSortBy = (key: string) => this.work({ action: 'sortBy', type: key });
  readonly onSortOrder = (order: string) => this.work({ action: 'sortOrder', type: order });
  readonly onGroupBy = (key?: string | null, groupByIndex = 0) =>
    this.work({ action: 'groupBy', type: key, groupByIndex }, key ? 'groupBy' : 'default');
  readonly onFilterBy = (filters: SearchOption[]) => this.work({ action: 'filterBy', filters });
  readonly onFilterByValue = (filters: SearchOption[]) =>
    this.work({ action: 'filterByValue', filters });

  private work(request: Omit<FleetWorkRequest, 'stack'>, action: string = request.action): void {
    const { IsBusyUI } = this.context;
    IsBusyUI.next(true);
    this.worker
      .workOn({ ...request, stack: this.Robots })
      .then(
        (view) => this.FilteredRobotsBS.next({ ...view, action }),
        (reason: string) => this.logger.debug(reason),
      )
      .finally(() => IsBusyUI.next(false));
  }

  // No screen of this application asks for these.

  readonly hasOnlyOneRobot = () => this.Robots.length === 1;
  readonly getAllRobots = () => this.Robots;
  readonly getUninstalledRobots = () => this.Robots.filter((robot) => !robot.FirstInstallDate);
  readonly getSelectedRobot = () => this.SelectedRobot;
  readonly getSelectedRobotIndex = () =>
    this.FilteredRobots.findIndex(({ data }) => data && data === this.SelectedRobot);
  readonly getFilteredRobotsLength = () => this.FilteredRobots.length;
  readonly getListItemByIndex = (index: number) => this.FilteredRobots[index] ?? null;
  readonly getRobotItemByIndex = (index: number) => this.FilteredRobots[index]?.data ?? null;
  readonly refreshDataForRobot = (serial: string) =>
    this.Get<ServerRobot>(FleetMobile, [serial.toUpperCase()]).pipe(
      map((item) => this.keep(this.record(item))),
    );
}
