import { inject } from '@angular/core';
import {
  catchError,
  filter,
  finalize,
  lastValueFrom,
  map,
  merge,
  type Observable,
  of,
  Subject,
  Subscription,
  takeUntil,
  timeout,
  timer,
} from 'rxjs';
import { ApplicationContext, FeaturesProfilesPipe, Logger, NetworkDown } from '@app/core';
import { Features, type FleetRobotItem, RoleId, UpdateMode } from '@app/model';
import { BotDataService, type LastStatus } from '../robots/bot-data';
import { FeaturesProfilesService } from './features-profiles';

const STATUS_TIMEOUT = 20_000;
const STATUS_DEBOUNCE = 500;
/** The third regular refresh has brought nothing either: it comes 135 s after an answer that may have taken a while. */
const OLD_NEWS = 130_000;
/** So long the cloud may take to answer before old news looks old: whoever scrolls sees no robot flicker. */
const PATIENCE = 2000;

interface Follower {
  readonly serials: readonly string[];
  /** Nobody has asked for its robots yet. */
  isNew: boolean;
}

/** What it has to know of the fleet that it brings news of. */
interface Fleet {
  readonly REFRESH_RATE: number;
  readonly currentUpdateMode: UpdateMode;
  readonly RobotsMap: ReadonlyMap<string, FleetRobotItem>;
  readonly SelectedRobot: FleetRobotItem | null;
  getRobotItem(serial: string): FleetRobotItem | null;
}

interface Surroundings {
  tell(statuses: readonly LastStatus[]): void;
  /** The network, or whoever looks at the robots. */
  comesBack(): Observable<unknown>;
}

/** How fresh the news of each robot is: asks for what those on screen do, and knows when each was last heard of. */
export class RobotNews {
  private readonly context = inject(ApplicationContext);
  private readonly logger = inject(Logger);
  private readonly robotData = inject(BotDataService);
  private readonly profiles = inject(FeaturesProfilesService);
  private readonly features = inject(FeaturesProfilesPipe);

  /** Who shows robots, and which. */
  private readonly followers = new Set<Follower>();
  private leaveRange = () => {};
  /** Those of the status request that is waiting for its answer. */
  private asked: string[] = [];
  private readonly heardAt = new WeakMap<FleetRobotItem, number>();
  /** Runs from the first request that has no answer yet, however often somebody has asked anew. */
  private patience = Subscription.EMPTY;
  private isLate = false;
  private readonly dropped = new Subject<void>();
  private debounce = Subscription.EMPTY;
  private refresh = Subscription.EMPTY;

  constructor(
    private readonly fleet: Fleet,
    private readonly around: Surroundings,
  ) {}

  end(): void {
    this.stop();
    this.drop();
    this.debounce.unsubscribe();
    this.followers.clear();
  }

  heardOf(robot: FleetRobotItem): void {
    this.heardAt.set(robot, Date.now());
  }

  /**
   * Null when nobody knows: without a network, and when the cloud is late to tell of a robot that was last heard of too
   * long ago. Only those on screen are asked about. The record keeps what was heard.
   */
  isOnline(robot: FleetRobotItem): boolean | null {
    const isOld = Date.now() - (this.heardAt.get(robot) ?? 0) >= OLD_NEWS;
    return (this.isLate && isOld) || !this.context.ConnectivityIsEnabled ? null : robot.IsOnline;
  }

  /**
   * For the given robots, else those of the mode. Gives true when it is done, false when it has failed, nothing when
   * there was nothing to ask or a newer request has taken over its robots.
   */
  async ask(
    serials: readonly string[] | null | undefined,
    mode: UpdateMode,
  ): Promise<boolean | undefined> {
    const { sessionInfo } = this.context;
    const isStaff = sessionInfo.hasRole(RoleId[RoleId.RD]);
    if (!sessionInfo.HasToken || (this.profiles.IsOnlyOfflineRobots() && !isStaff)) return;
    const wanted = serials?.length ? serials : this.serialsOf(mode);
    if (!wanted.length) return;

    const asked = [...new Set([...wanted, ...this.asked])];
    this.dropped.next();
    this.asked = asked;
    if (this.patience.closed) this.patience = timer(PATIENCE).subscribe(() => (this.isLate = true));
    return lastValueFrom(
      this.robotData.GetLastStatuses(asked).pipe(
        timeout(STATUS_TIMEOUT),
        map(({ StatusesInfo }) => {
          // Offline, the device itself answers, with nothing.
          if (!this.context.ConnectivityIsEnabled) throw new NetworkDown();
          this.stopWaiting();
          this.around.tell(StatusesInfo ?? []);
          return true;
        }),
        catchError((error: { message?: string }) => {
          this.logger.debug(`GetLastStatuses: ${JSON.stringify(error.message)}`);
          return of(false);
        }),
        takeUntil(this.dropped),
        finalize(() => (this.asked = [])),
      ),
      { defaultValue: undefined },
    );
  }

  /** The request that is waiting for its answer. */
  drop(): void {
    this.dropped.next();
    this.stopWaiting();
  }

  private stopWaiting(): void {
    this.patience.unsubscribe();
    this.isLate = false;
  }

  /** Those that are on screen until the function that it gives back is called. */
  follow(serials: readonly string[], soon: boolean): () => void {
    const { followers } = this;
    const follower = { serials: serials.map((serial) => serial.toUpperCase()), isNew: soon };
    followers.add(follower);
    this.start();
    this.debounce.unsubscribe();
    this.debounce = timer(STATUS_DEBOUNCE).subscribe(() => {
      const newcomers = [...followers].filter(({ isNew }) => isNew);
      for (const newcomer of newcomers) newcomer.isNew = false;
      const robots = newcomers.flatMap(({ serials }) => serials);
      if (robots.length) void this.ask(robots, UpdateMode.VISIBLE);
    });
    return () => {
      followers.delete(follower);
      if (!followers.size) this.stop();
    };
  }

  /** In the place of the range before. */
  followRange(robots: readonly (FleetRobotItem | null | undefined)[]): () => void {
    const leaveLast = this.leaveRange;
    this.leaveRange = this.follow(this.reporting(robots), true);
    leaveLast();
    return this.leaveRange;
  }

  /** Asks regularly, and at once when the network comes back, or whoever looks at the robots. */
  start(): void {
    if (!this.refresh.closed) return;
    const regularly = timer(this.fleet.REFRESH_RATE, this.fleet.REFRESH_RATE);
    this.refresh = merge(regularly, this.around.comesBack())
      .pipe(filter(() => !this.context.IsBusy.value))
      .subscribe(() => void this.ask(null, this.fleet.currentUpdateMode));
  }

  stop(): void {
    this.refresh.unsubscribe();
  }

  private serialsOf(mode: UpdateMode): string[] {
    switch (mode) {
      case UpdateMode.VISIBLE:
        return this.reporting(
          [...this.followers]
            .flatMap(({ serials }) => serials)
            .map((serial) => this.fleet.getRobotItem(serial)),
        );
      case UpdateMode.SELECTED:
        return this.reporting([this.fleet.SelectedRobot]);
      case UpdateMode.ALL:
        return [...this.fleet.RobotsMap.keys()];
      default:
        return [];
    }
  }

  /** Serial numbers of the robots whose data profile has a status to tell. */
  private reporting(robots: readonly (FleetRobotItem | null | undefined)[]): string[] {
    return robots
      .filter((robot) => !!robot)
      .filter(({ DataProfile }) => this.features.transform(DataProfile, Features.RobotLastStatus))
      .map(({ SerialNumber }) => SerialNumber);
  }
}
