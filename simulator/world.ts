import { Accounts } from './accounts/accounts';
import { Fleet } from './fleet/fleet';

export interface WorldOptions {
  /** How many robots the dealer has. */
  readonly fleet: number;
}

/** Everything that the cloud remembers, the same at every start. */
export class World {
  readonly accounts = new Accounts();
  readonly fleet: Fleet;

  constructor(options: WorldOptions) {
    this.fleet = new Fleet(options.fleet);
  }
}
