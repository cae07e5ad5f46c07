import { isDeepStrictEqual } from 'node:util';
import { RobotType } from '@app/model';
import type { RobotDocument } from '@app/config-model';
import { configurationDocuments, unusualDocument } from '@fixtures/configuration';
import type { Fleet } from '../fleet/fleet';
import { privateRobots } from '../fleet/private-robots';
import type { Robot } from '../fleet/robot';

const HOUR = 3_600_000;
/** How long a robot takes to send or to take its configuration. */
const TRANSFER = 5000;
/** This one has all that is allowed but rare. */
const UNUSUAL = 'TSVL2787';
/** Nobody has asked for the configuration of a robot before its owner enrols it. */
const unenrolled = new Set(
  privateRobots.filter(({ entityId }) => !entityId).map(({ serial }) => serial),
);

export interface Operation {
  readonly until: number;
  readonly succeeds: boolean;
}

/** A robot's document, as the cloud knows it. */
export interface Configuration {
  readonly id: number;
  version: number;
  /** Null until the cloud has read the robot for the first time. */
  data: Record<string, unknown> | null;
  date: number;
  /** The robot has confirmed that it works with it. */
  validated: boolean;
  reading?: Operation;
  writing?: Operation;
}

/** What cloud and robot hold are two documents; only a transfer makes them one. */
interface Known {
  readonly cloud: Configuration;
  robot: Record<string, unknown>;
  /** The transfer under way, and what it does when it succeeds. */
  pending?: { readonly until: number; readonly arrive: () => void };
}

/** The robots' configurations: the cloud's copies, the robots' own, and the way between them. */
export class Configurations {
  private readonly known = new Map<Robot, Known>();

  constructor(private readonly fleet: Fleet) {}

  of(robot: Robot): Configuration {
    return this.find(robot).cloud;
  }

  /** What the robot itself works with. Whoever stands beside it may change it in place. */
  onBoard(robot: Robot): Record<string, unknown> {
    return this.find(robot).robot;
  }

  /** The robot sends what it works with. */
  read(robot: Robot): void {
    const known = this.find(robot);
    const { cloud } = known;
    cloud.reading = this.start(robot, known, () => {
      if (!isDeepStrictEqual(cloud.data, known.robot)) cloud.version++;
      cloud.data = structuredClone(known.robot);
      cloud.date = cloud.reading!.until;
      cloud.validated = true;
      this.rename(robot, known.robot);
    });
  }

  write(robot: Robot, data: Record<string, unknown>): Configuration {
    const known = this.find(robot);
    const { cloud } = known;
    cloud.data = data;
    cloud.date = Date.now();
    cloud.version++;
    cloud.validated = false;
    cloud.writing = this.start(robot, known, () => {
      known.robot = structuredClone(data);
      cloud.validated = true;
    });
    this.rename(robot, data);
    return cloud;
  }

  private find(robot: Robot): Known {
    let known = this.known.get(robot);
    if (!known) this.known.set(robot, (known = this.first(robot)));
    if (known.pending && known.pending.until <= Date.now()) {
      const { arrive } = known.pending;
      known.pending = undefined;
      arrive();
    }
    return known;
  }

  private start(robot: Robot, known: Known, arrive: () => void): Operation {
    const until = Date.now() + TRANSFER;
    const succeeds = this.fleet.state(robot).online;
    known.pending = succeeds ? { until, arrive } : undefined;
    return { until, succeeds };
  }

  private rename(robot: Robot, data: Partial<RobotDocument>): void {
    const name = data.NavigationProfileInstance?.UserParameters?.RobotName;
    if (typeof name === 'string' && name) robot.name = name;
  }

  private first(robot: Robot): Known {
    const family = RobotType[robot.type] as keyof typeof configurationDocuments;
    const build = robot.serial === UNUSUAL ? unusualDocument : configurationDocuments[family];
    const { latitude, longitude } = robot.lawn.station;
    const document = () =>
      build({
        name: robot.name,
        at: { Latitude: latitude, Longitude: longitude },
      }) as unknown as Record<string, unknown>;
    const isNew = unenrolled.has(robot.serial);
    return {
      robot: document(),
      cloud: {
        id: robot.id,
        version: 1,
        data: isNew ? null : document(),
        // Now and then one that is days old, or that never reached its robot.
        date: Date.now() - (robot.id % 9 === 5 ? 100 : 3) * HOUR,
        validated: robot.id % 11 !== 7,
      },
    };
  }
}
