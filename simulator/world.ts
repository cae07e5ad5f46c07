import { Accounts } from './accounts/accounts';
import { type Mail, Mails } from './accounts/mails';
import { Commands } from './commands/commands';
import { Configurations } from './configuration/configurations';
import { Fleet } from './fleet/fleet';
import type { Robot } from './fleet/robot';
import { Notifications } from './notifications/notifications';
import { Refusal } from './http/refusal';
import { Hub } from './push/hub';
import { RobotOnSite } from './robot-link/robot-on-site';
import { RequestLog } from './switchboard/request-log';
import { Switches } from './switchboard/switches';

export interface WorldOptions {
  /** How many robots the dealer has. */
  readonly fleet: number;
  /** How many times faster than we the robots live; 0 makes them stand still. */
  readonly speed: number;
  /** The serial number of the robot beside which one stands. */
  readonly robot: string;
  /** Told of each mail that is sent. */
  readonly onMail?: (mail: Mail) => void;
}

/** Everything that the cloud remembers, the same at every start. */
export class World {
  readonly requests = new RequestLog();
  readonly switches = new Switches();
  readonly push = new Hub();
  accounts!: Accounts;
  mails!: Mails;
  fleet!: Fleet;
  commands!: Commands;
  configurations!: Configurations;
  notifications!: Notifications;
  /** The one robot whose own Wi-Fi phones can join. */
  site!: RobotOnSite;

  constructor(private readonly options: WorldOptions) {
    this.reset();
  }

  reset(): void {
    this.stop();
    this.requests.clear();
    this.switches.clear();
    this.push.webSockets = true;
    this.accounts = new Accounts();
    this.mails = new Mails(this.options.onMail ?? (() => undefined));
    this.fleet = new Fleet(this.options.fleet, this.options.speed);
    this.commands = new Commands(this.fleet, (robot) => this.tellAbout(robot));
    this.configurations = new Configurations(this.fleet);
    this.notifications = new Notifications(this.fleet, (account) =>
      this.push.send('notifications', (other) => other === account),
    );
    this.visit(this.options.robot);
  }

  /** Walks over to another robot: every one answers at the same address. */
  visit(serial: string): void {
    const robot = this.fleet.find(serial);
    if (!robot) throw new Refusal(404, 'No robot has this serial number.');
    this.site?.stop();
    this.site = new RobotOnSite(robot, this.fleet, this.configurations);
  }

  /** Ends what runs by itself. */
  stop(): void {
    this.push.close();
    this.commands?.stop();
    this.notifications?.stop();
    this.site?.stop();
  }

  /** Tells everybody who sees a robot that it has changed. */
  tellAbout(robot: Robot): void {
    this.push.send(`robot ${robot.serial}`, (account) => this.fleet.sees(account, robot));
  }
}
