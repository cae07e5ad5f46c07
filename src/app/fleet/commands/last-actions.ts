import { ActionStatus } from '@app/cloud';
import { text } from '@app/core';
import { Check } from '@app/model';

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

/** The same as the history shows it. */
export interface ShownAction extends RobotActionLogEntry {
  ActionName: string;
  /** The robot has not picked it up yet. */
  IsCancellable: boolean;
  look: 'done' | 'error' | 'warning';
  StatusText: string;
}

const SET_MODE = 1;
const { Pending, Done, Cancelled, Error: Failed } = ActionStatus;

export function toShownAction(entry: RobotActionLogEntry): ShownAction {
  const { Id, ResourceKey } = entry.RobotActionStatus;
  const isOver = Id === Done || Id === Cancelled;
  return {
    ...entry,
    ActionName: nameOf(entry),
    IsCancellable: Id === Pending,
    look: isOver ? 'done' : Id === Failed ? 'error' : 'warning',
    StatusText: text((Id === Failed && entry.Message) || ResourceKey),
  };
}

function nameOf({ ActionType, Configuration }: RobotActionLogEntry): string {
  if (ActionType.Id !== SET_MODE) return ActionType.Name;
  const command = text('robotCommands.setMode', ActionType.Name);
  const mode = modeOf(Configuration);
  return mode ? `${command} - ${text(`robotModes.${mode}`, mode)}` : command;
}

/** One entry that can't be read must not hide the others. */
function modeOf(configuration: string): string {
  try {
    return Check.string((JSON.parse(configuration) as { mode?: unknown } | null)?.mode);
  } catch {
    return '';
  }
}
