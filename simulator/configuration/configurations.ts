import { RobotType } from '@app/model';
import type { RobotDocument } from '@app/config-model';
import { configurationDocuments } from '@fixtures/configuration';
import type { Fleet } from '../fleet/fleet';
import type { Robot } from '../fleet/robot';

const HOUR = 3_600_000;
/** How long a robot takes to send or to take its configuration. */
const TRANSFER = 5000;

export interface Operation {
  readonly until: number;
  readonly succeeds: boolean;
}

export interface Configuration {
  readonly id: number;
  version: number;
  data: Record<string, unknown>;
  date: number;
  /** The robot has confirmed that it works with it. */
  validated: boolean;
  reading?: Operation;
  writing?: Operation;
}

/** The configuration documents that the cloud keeps, and their way from and to the robots. */
export class Configurations {
  private readonly known = new Map<Robot, Configuration>();

  constructor(private readonly fleet: Fleet) {}

  of(robot: Robot): Configuration {
    let found = this.known.get(robot);
    if (!found) this.known.set(robot, (found = this.first(robot)));
    if (found.writing && found.writing.until <= Date.now())
      found.validated = found.writing.succeeds;
    return found;
  }

  /** The robot sends what it works with; the cloud's document then counts as fresh. */
  read(robot: Robot): void {
    const found = this.of(robot);
    found.reading = this.start(robot);
    if (!found.reading.succeeds) return;
    found.date = found.reading.until;
    found.validated = true;
  }

  write(robot: Robot, data: Record<string, unknown>): Configuration {
    const found = this.of(robot);
    found.data = data;
    found.date = Date.now();
    found.version++;
    found.validated = false;
    found.writing = this.start(robot);
    const name = (data as Partial<RobotDocument>).NavigationProfileInstance?.UserParameters
      ?.RobotName;
    if (typeof name === 'string' && name) robot.name = name;
    return found;
  }

  private start(robot: Robot): Operation {
    return { until: Date.now() + TRANSFER, succeeds: this.fleet.state(robot).online };
  }

  private first(robot: Robot): Configuration {
    const family = RobotType[robot.type] as keyof typeof configurationDocuments;
    const { latitude, longitude } = robot.lawn.station;
    const document = configurationDocuments[family]({
      name: robot.name,
      at: { Latitude: latitude, Longitude: longitude },
    });
    return {
      id: robot.id,
      version: 1,
      data: document as unknown as Record<string, unknown>,
      // Now and then one that is days old, or that never reached its robot.
      date: Date.now() - (robot.id % 9 === 5 ? 100 : 3) * HOUR,
      validated: robot.id % 11 !== 7,
    };
  }
}
