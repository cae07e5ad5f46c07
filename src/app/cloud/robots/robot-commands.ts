import { inject, Injectable } from '@angular/core';
import { Subject, timer } from 'rxjs';
import { failureText, text, ToastsService, Unanswered } from '@app/core';
import {
  ActionStatus,
  hasEnded,
  modeText,
  RobotCommand,
  type RobotCurrentAction,
  type RobotMode,
} from './robot-command';

/** How long the end of a command stays in view. */
const LINGER = 10_000;

const outcome = 'robot.handleActionMessage.command';

type Severity = 'Success' | 'Warning' | 'Error';

/** How a command ends: how the user is told, and the text for want of one from the cloud. */
const ends: Partial<Record<ActionStatus, [Severity, key: string, english: string]>> = {
  [ActionStatus.Done]: ['Success', `${outcome}.successful`, 'Command successful'],
  [ActionStatus.Error]: ['Error', `${outcome}.error`, 'Command error'],
  [ActionStatus.Cancelled]: ['Warning', `${outcome}.cancelled`, 'Command cancelled by user'],
  [ActionStatus.PickupTimeout]: [
    'Error',
    `${outcome}.timeout`,
    "Command cancelled: robot didn't answer",
  ],
  [ActionStatus.Refused]: ['Error', `${outcome}.refused`, 'Command refused by the robot'],
};

const unheard = () =>
  text(`${outcome}.unheard`, 'The cloud reports nothing of this command. Please check the robot.');

/** The command has never left the device: its session has ended, or the cloud is out of reach. */
export class Dropped {
  readonly message = 'The command was not sent';
}

/** Owns what is known of the last command of each robot, and tells its end once. */
@Injectable({ providedIn: 'root' })
export class RobotCommands {
  /** Each time something has become of a command. */
  readonly changes = new Subject<RobotCommand>();
  /** Of whose command a bar tells, while somebody hears of the changes. Messages about other robots name them. */
  shown: string | null = null;

  private readonly toasts = inject(ToastsService);
  private readonly commands = new Map<string, RobotCommand>();

  of(serial: string | undefined): RobotCommand | null {
    return this.commands.get(serial!) ?? null;
  }

  /** Its last command has not ended yet. */
  isBusy(serial: string): boolean {
    const command = this.of(serial);
    return !!command && !hasEnded(command);
  }

  give(serial: string, mode: RobotMode): RobotCommand {
    return this.keep(new RobotCommand(serial, mode));
  }

  /** With the session. */
  forget(): void {
    this.commands.clear();
  }

  /**
   * Takes in what the cloud reports: the last command only, and for long after its end. False when the number is new: a
   * colleague may have given a command, too, so the robot's log has to tell which one it is.
   */
  hear(report: RobotCurrentAction): boolean {
    const command = this.of(report.SerialNumber);
    if (!command) return hasEnded(report);
    if (command.isAfter(report)) {
      this.miss(command);
      return true;
    }
    const isKnown = command.ActionId === report.ActionId;
    if (isKnown) this.follow(command, report);
    return isKnown;
  }

  /** The cloud knows of no command at all. */
  hearNone(serial: string): void {
    const command = this.of(serial);
    if (command?.isAwaited) this.miss(command);
  }

  /** The cloud doesn't report it. After a lost answer this says that nothing has arrived. */
  private miss(command: RobotCommand): void {
    if (!command.ActionId) this.drop(command);
    else if (command.isOverdue) this.end(command, ActionStatus.Error, unheard());
  }

  /** A number that is new here, and its command. `mode` is empty when the log doesn't tell. */
  hearNew(report: RobotCurrentAction, mode: string): void {
    const command = this.of(report.SerialNumber);
    if (command?.isAwaited) {
      // Better no news than wrong ones.
      if (!mode && command.isInDoubt) return;
      if (!mode || mode === command.Mode) return this.follow(command, report);
    }
    if (command && !hasEnded(command))
      this.tell(
        command,
        'Warning',
        text(`${outcome}.replaced`, 'This robot has got another command'),
      );
    const other = this.keep(new RobotCommand(report.SerialNumber, mode));
    other.answer();
    if (hasEnded(report)) this.drop(other);
    else this.follow(other, report);
  }

  fail(command: RobotCommand, failure: unknown): void {
    if (failure instanceof Dropped) {
      // Its page is being left.
      this.shown = null;
      const sentence = text(`${outcome}.dropped`, '{0} was not sent', [modeText(command.Mode)]);
      return this.end(command, ActionStatus.Error, sentence);
    }
    const isUnknown = failure instanceof Unanswered;
    // It may still arrive, even after the next one.
    if (isUnknown) command.ActionId = 0;
    // Whoever has given another one since then wants to know about that.
    if (this.of(command.SerialNumber) !== command) return;
    if (!isUnknown) return this.end(command, ActionStatus.Error, failureText(failure));
    this.tell(command, 'Error', failureText(failure));
    this.changes.next(command);
  }

  private keep(command: RobotCommand): RobotCommand {
    this.commands.set(command.SerialNumber, command);
    this.changes.next(command);
    return command;
  }

  private follow(command: RobotCommand, { ActionId, Status, Message }: RobotCurrentAction): void {
    if (hasEnded(command)) return;
    command.ActionId = ActionId;
    if (hasEnded({ Status })) return this.end(command, Status, Message);
    command.Status = Status;
    this.changes.next(command);
  }

  private end(command: RobotCommand, status: ActionStatus, message?: string | null): void {
    const [severity, key, english] = ends[status]!;
    command.Status = status;
    this.tell(command, severity, message ? text(message) : text(key, english));
    this.changes.next(command);
    timer(LINGER).subscribe(() => this.drop(command));
  }

  private drop(command: RobotCommand): void {
    if (this.of(command.SerialNumber) !== command) return;
    this.commands.delete(command.SerialNumber);
    this.changes.next(command);
  }

  private tell({ SerialNumber }: RobotCommand, severity: Severity, message: string): void {
    const isOnScreen = this.changes.observed && SerialNumber === this.shown;
    // Whoever has gone on takes it for granted.
    if (severity === 'Success' && !isOnScreen) return;
    this.toasts[severity](isOnScreen ? message : `${SerialNumber}: ${message}`, false);
  }
}
