import { type RobotStatus } from '@app/model';
import type { Account } from '../accounts/people';
import { Refusal } from '../http/refusal';
import { batteryIn } from '../life/detours';
import { type Point, whereabouts } from '../life/lawn';
import { cycleAt, type Phase } from '../life/plan';
import { RobotTime } from '../life/robot-time';
import { noStatistics, type Statistics, statistics } from '../life/statistics';
import { buildFleet, buildPrivateRobots, dealers } from './build-robots';
import type { Robot } from './robot';
import { standing } from './standing';

/** What a robot is doing. */
export interface State {
  /** Nothing when the cloud never heard of one. */
  readonly status: RobotStatus | null;
  readonly battery: number;
  readonly online: boolean;
  /** When it was last heard of, in our time; null for never. */
  readonly seen: number | null;
  readonly position: Point | null;
}

/** Online robots report this often. */
const REPORT_EVERY = 30_000;
const DAY = 86_400_000;

/** Owns the robots, knows who sees which, and what each is doing. */
export class Fleet {
  readonly time: RobotTime;
  private readonly managed: Robot[];
  private readonly owned: Robot[];
  private readonly bySerial: Map<string, Robot>;
  private readonly favourites = new Set<string>();
  /** They change with each cycle. */
  private readonly knownStatistics = new Map<Robot, { number: number; statistics: Statistics }>();

  constructor(count: number, speed: number) {
    this.time = new RobotTime(speed);
    const now = this.time.now;
    this.managed = buildFleet(count, now);
    this.owned = buildPrivateRobots(now);
    this.bySerial = new Map([...this.managed, ...this.owned].map((robot) => [robot.serial, robot]));
  }

  find(serial: string): Robot | undefined {
    return this.bySerial.get(serial.toUpperCase());
  }

  seenBy({ view, entityId }: Account): Robot[] {
    if (view === 'everything') return [...this.managed, ...this.owned];
    if (view === 'own') return this.owned.filter((robot) => robot.entityId === entityId);
    return [...this.managed, ...this.owned.filter((robot) => robot.entityId === entityId)];
  }

  /** A robot by serial number or id; refuses when the person does not see it. */
  get(account: Account, key: string): Robot {
    const robot =
      this.find(key) ?? [...this.bySerial.values()].find(({ id }) => String(id) === key);
    if (!robot || !this.sees(account, robot))
      throw new Refusal(404, 'global.messages.robotNotFound');
    return robot;
  }

  sees({ view, entityId }: Account, robot: Robot): boolean {
    return (
      robot.entityId === entityId ||
      view === 'everything' ||
      (view === 'fleet' && dealers.some(({ id }) => id === robot.entityId))
    );
  }

  isFavourite(account: Account, robot: Robot): boolean {
    return this.favourites.has(`${account.id} ${robot.id}`);
  }

  /** Gives the new flag. */
  toggleFavourite(account: Account, robot: Robot): boolean {
    const key = `${account.id} ${robot.id}`;
    if (this.favourites.delete(key)) return false;
    this.favourites.add(key);
    return true;
  }

  /** The stretch of life in which a robot is: that of a command, else that of its plan. */
  phase(robot: Robot, time = this.time.now): Phase {
    const within = (phase: Phase) => phase.from <= time && time < phase.to;
    return robot.detour.find(within) ?? cycleAt(robot, time).phases.find(within)!;
  }

  state(robot: Robot): State {
    const { rest, lawn } = robot;
    const now = this.time.now;
    const [stop] = standing(robot, now);
    const justNow = Math.floor(Date.now() / REPORT_EVERY) * REPORT_EVERY;
    if (rest)
      return {
        status: rest.status,
        battery: rest.battery,
        online: rest.online,
        seen: rest.online ? justNow : rest.since ? this.time.toOurs(rest.since) : null,
        position: stop ? whereabouts(lawn, stop, now) : rest.status ? lawn.station : null,
        ...robot.forced,
      };
    const phase = this.phase(robot, now);
    return {
      status: phase.status,
      battery: batteryIn(phase, now),
      online: true,
      seen: justNow,
      position: whereabouts(lawn, phase, now),
      ...robot.forced,
    };
  }

  /** Of the last five days; robots that have rested longer have none. */
  statistics(robot: Robot): Statistics {
    const now = robot.rest?.since ?? this.time.now;
    if (this.time.now - now > 5 * DAY || !robot.installed) return noStatistics;
    const { number } = cycleAt(robot, now);
    let known = this.knownStatistics.get(robot);
    if (known?.number !== number) {
      known = { number, statistics: statistics(robot, now) };
      this.knownStatistics.set(robot, known);
    }
    return known.statistics;
  }
}
