/*
 * Turns an entry of the command history into the row that is shown, adding a name, a look and a
 * status text.
 */
import { ActionStatus, modeOf, modeText, type RobotActionLogEntry } from '@app/cloud';
import { text } from '@app/core';

/** A command as the history shows it. */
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
  // A cancelled command looks as settled as a done one. Failed gives 'error', and whatever else,
  // such as Pending, gives 'warning'.
  const isOver = Id === Done || Id === Cancelled;
  return {
    ...entry,
    ActionName: nameOf(entry),
    IsCancellable: Id === Pending,
    look: isOver ? 'done' : Id === Failed ? 'error' : 'warning',
    StatusText: text((Id === Failed && entry.Message) || ResourceKey),
  };
}

function nameOf(entry: RobotActionLogEntry): string {
  const { Id, Name } = entry.ActionType;
  // Other types show their Name untranslated. For this one the mode follows the translated name,
  // as in "command - mode", if the entry has one.
  if (Id !== SET_MODE) return Name;
  const command = text('robotCommands.setMode', Name);
  const mode = modeOf(entry);
  return mode ? `${command} - ${modeText(mode)}` : command;
}
