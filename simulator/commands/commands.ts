/*
 * Keeps a list of commands for each robot and moves them on with timers, from being sent to an end
 * state. A command to an online robot waits one step, is picked up, and a step later is done or
 * refused; one to an offline robot simply times out. Every running command ends through the same
 * method, which changes the robot when the command is done and then reports the change. A robot's
 * list is filled with invented earlier commands the first time it is needed.
 */
import { RobotStatus } from '@app/model';
import type { Account } from '../accounts/people';
import type { Fleet } from '../fleet/fleet';
import type { Robot } from '../fleet/robot';
import { detour, type Mode } from '../life/detours';
import { Random } from '../random';

/** How far a command has come, as the application reads it. */
export enum CommandStatus {
  Pending = 1,
  PickupTimeout,
  Cancelled,
  Sending,
  Done,
  Error,
  Refused,
}

export interface Command {
  readonly id: number;
  readonly robot: Robot;
  readonly mode: Mode;
  readonly user: string;
  readonly created: number;
  status: CommandStatus;
  changed: number;
  /** Key of a text. */
  message?: string;
}

/** The application asks every 5 s, so that it sees each step at least once. */
const STEP = 6000;
/**
 * An offline robot's command waits this long. Whether the robot is online is looked at just once,
 * on sending, so coming online in the meantime does not get the command picked up.
 */
const PATIENCE = 60_000;
const HOUR = 3_600_000;

export const modes: readonly Mode[] = ['work', 'chargeAndStay', 'chargeAndWork', 'unload'];

/** The commands sent to robots, and what becomes of them. */
export class Commands {
  private readonly commands = new Map<Robot, Command[]>();
  private readonly timers = new Set<NodeJS.Timeout>();
  private lastId = 90_000;

  constructor(
    private readonly fleet: Fleet,
    private readonly onChange: (robot: Robot) => void,
  ) {}

  /** Newest first. */
  of(robot: Robot): Command[] {
    // The list is made on first use and then kept, so callers get the same array that new commands
    // are put into.
    let commands = this.commands.get(robot);
    if (!commands) this.commands.set(robot, (commands = this.earlier(robot)));
    return commands;
  }

  send(account: Account, robot: Robot, mode: Mode): Command {
    const now = Date.now();
    const command: Command = {
      id: ++this.lastId,
      robot,
      mode,
      user: `${account.firstName} ${account.lastName}`,
      created: now,
      status: CommandStatus.Pending,
      changed: now,
    };
    this.of(robot).unshift(command);
    if (this.fleet.state(robot).online) this.after(STEP, () => this.pickUp(command));
    else this.after(PATIENCE, () => this.end(command, CommandStatus.PickupTimeout));
    return command;
  }

  find(id: number): Command | undefined {
    // Searches just the robots whose list has already been made, so an earlier command is found
    // only after its robot was asked for.
    return [...this.commands.values()].flat().find((command) => command.id === id);
  }

  /** Ends a running command in a given way; one that has ended stays as it is. */
  end(command: Command, status: CommandStatus, message?: string): void {
    if (command.status !== CommandStatus.Pending && command.status !== CommandStatus.Sending)
      return;
    command.status = status;
    command.message = message;
    command.changed = Date.now();
    // The robot is changed before the callback runs, so a listener that reads its state already
    // sees the new detour.
    if (status === CommandStatus.Done) this.obey(command);
    this.onChange(command.robot);
  }

  stop(): void {
    this.timers.forEach(clearTimeout);
  }

  private after(time: number, act: () => void): void {
    const timer = setTimeout(() => {
      this.timers.delete(timer);
      act();
    }, time);
    // The timer is unreferenced so that a waiting command does not keep the process alive.
    this.timers.add(timer.unref());
  }

  private pickUp(command: Command): void {
    // The command may have been ended while the timer ran, and must not come back to life.
    if (command.status !== CommandStatus.Pending) return;
    command.status = CommandStatus.Sending;
    command.changed = Date.now();
    this.after(STEP, () => {
      const inAlarm = this.fleet.state(command.robot).status === RobotStatus.Alarm;
      if (inAlarm) this.end(command, CommandStatus.Refused, 'robotCommands.messages.inAlarm');
      else this.end(command, CommandStatus.Done);
    });
  }

  private obey({ robot, mode }: Command): void {
    const now = this.fleet.time.now;
    // Obeying ends a standstill too: without this the robot would keep its rest beside the new
    // detour.
    robot.rest = null;
    robot.detour = detour(robot, mode, this.fleet.phase(robot, now), now);
  }

  /** What others sent before this cloud was started. */
  private earlier(robot: Robot): Command[] {
    // The serial is the seed, so a robot has the same earlier commands at every start, while their
    // times count back from now.
    const random = new Random(`commands ${robot.serial}`);
    let time = Date.now();
    return Array.from({ length: random.whole(1, 6) }, () => {
      time -= random.between(3, 90) * HOUR;
      const status = random.weighted([
        [CommandStatus.Done, 7],
        [CommandStatus.PickupTimeout, 1],
        [CommandStatus.Error, 1],
        [CommandStatus.Cancelled, 1],
      ]);
      return {
        id: robot.id * 10 + random.whole(0, 9),
        robot,
        mode: random.pick(modes.slice(0, 3)),
        user: random.pick(['Marc Delvaux', 'Priya Raman', 'Katrin Vogel']),
        created: time,
        status,
        changed: time + 14_000,
        message:
          status === CommandStatus.Error ? 'robotCommands.messages.stationOccupied' : undefined,
      };
    });
  }
}
