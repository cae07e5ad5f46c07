import type { Account } from '../accounts/people';
import { buildRobots } from './build-fleet';
import type { Robot } from './robot';

/** Owns the robots and knows who sees which. */
export class Fleet {
  readonly robots: Robot[];
  private readonly bySerial: Map<string, Robot>;

  constructor(count: number) {
    this.robots = buildRobots(count, Date.now());
    this.bySerial = new Map(this.robots.map((robot) => [robot.serial, robot]));
  }

  find(serial: string): Robot | undefined {
    return this.bySerial.get(serial.toUpperCase());
  }

  of(account: Account): Robot[] {
    if (account.robots === 'none') return [];
    return account.robots === 'one' ? this.robots.slice(0, 1) : this.robots;
  }
}
