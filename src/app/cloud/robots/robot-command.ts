import { Subject } from 'rxjs';
import { text } from '@app/core';
import { Check } from '@app/model';

/** How far a command has come. */
export enum ActionStatus {
  None = 0,
  Pending = 1,
  PickupTimeout = 2,
  Cancelled = 3,
  Sending = 4,
  Done = 5,
  Error = 6,
  Refused = 7,
}

const modes = {
  work: 'Work',
  chargeAndStay: 'Charge & stay',
  chargeAndWork: 'Charge & work',
  unload: 'Unload',
};

export type RobotMode = keyof typeof modes;

/** As people call it. The cloud may know modes that this application doesn't offer. */
export const modeText = (mode: string): string =>
  text(`robotModes.${mode}`, Object.hasOwn(modes, mode) ? modes[mode as RobotMode] : mode);

/** What the cloud tells of a robot's last command. */
export interface RobotCurrentAction {
  SerialNumber: string;
  ActionId: number;
  Status: ActionStatus;
  /** A translation key or a text. */
  Message?: string | null;
}

/** A command that was sent to a robot, as the cloud keeps it. */
export interface RobotActionLogEntry {
  Id: number;
  /** 1 is a change of the mode, which stands in `Configuration`. */
  ActionType: { Id: number; Name: string };
  /** JSON. */
  Configuration: string;
  RobotActionStatus: { Id: ActionStatus; ResourceKey: string };
  Message: string | null;
  UserName: string;
  CreationDate: string;
  LastStatusDateTime: string;
}

/** Empty when it can't be read: one entry must not hide the others. */
export function modeOf({ Configuration }: RobotActionLogEntry): string {
  try {
    return Check.string((JSON.parse(Configuration) as { mode?: unknown } | null)?.mode);
  } catch {
    return '';
  }
}

const UNNUMBERED = -1;

/** By then, in milliseconds, the cloud reports a command that it has taken. */
const REPORTED_AFTER = 30_000;

const { PickupTimeout, Cancelled, Done, Error: Failed, Refused } = ActionStatus;
const ends = [PickupTimeout, Cancelled, Done, Failed, Refused];

/** The cloud goes on reporting a command after that. */
export const hasEnded = ({ Status }: { Status: ActionStatus }): boolean => ends.includes(Status);

/** A command that was given here, or one of somebody else that is under way. */
export class RobotCommand implements RobotCurrentAction {
  /** Negative until the cloud reports the command, 0 while nobody knows whether it has arrived. */
  ActionId = UNNUMBERED;
  Status = ActionStatus.None;
  Message?: string | null;
  /** The number that the cloud reported when this was sent, and may report once more: its end is old. */
  before: number | null = null;
  /** An earlier command may still arrive after this one. */
  isOvertaking = false;
  /** Completes with the answer of the cloud, whatever it is. */
  readonly answered = new Subject<never>();
  private answeredAt = Infinity;

  constructor(
    readonly SerialNumber: string,
    /** Empty when nobody knows it. */
    readonly Mode: string,
  ) {}

  /** The cloud has not reported it yet. */
  get isAwaited(): boolean {
    return this.ActionId <= 0 && !hasEnded(this);
  }

  /** It has been awaited for longer than the cloud needs. */
  get isOverdue(): boolean {
    return this.isAwaited && Date.now() - this.answeredAt > REPORTED_AFTER;
  }

  /** It may not have arrived, or not be the last that does. */
  get isInDoubt(): boolean {
    return this.isAwaited && (this.isOvertaking || !this.ActionId);
  }

  /** The newest number that is known of its robot. */
  get lastNumber(): number | null {
    return this.ActionId > 0 ? this.ActionId : this.before;
  }

  /** The report is about the command before. While its number is unknown, that is what is over already, for a while. */
  isAfter({ ActionId, Status }: RobotCurrentAction): boolean {
    if (this.before !== null) return this.before === ActionId;
    return this.isAwaited && !this.isOverdue && hasEnded({ Status });
  }

  answer(): void {
    this.answeredAt = Date.now();
    this.answered.complete();
  }
}
