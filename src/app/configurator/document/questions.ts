/*
 * Puts the questions of a configurator to the user and leads each answer back to it. A public
 * method words its question and lists the choices; `ask` turns these into a dialog and runs the
 * chosen action, usually one of the `Ways`. Only `mayReplace` goes to the dialogs directly,
 * because its caller waits for a yes or no. Nothing is remembered between questions, and once the
 * configurator is gone no question is opened and no answer acted on.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { changedMeanwhile } from '@app/config-model';
import { type Dialogs, failureText, text } from '@app/core';
import type { ConfigData, FormField } from '@app/model';

/** A button and what it does. */
interface Choice {
  label: string;
  /**
   * Without it the button only closes the dialog, as Cancel does.
   */
  act?: () => void;
  /** What was edited is lost with it. */
  loses?: boolean;
}

/**
 * Title, message and error go to the dialog as they are; `ask` keeps the choices and `dismissed`
 * for itself.
 */
interface Question {
  title: string;
  message: string;
  choices: Choice[];
  error?: boolean;
  /** When the user answers nothing. */
  dismissed?: () => void;
}

/** Where the answers lead. */
export interface Ways {
  quit(): void;
  loadFromRobot(): void;
  /** The document given, else what is on the screen after the usual checks. */
  save(toSave?: ConfigData): void;
  modifyShares(): void;
  /**
   * Read while a question is being put together, so it decides which buttons appear, not what an
   * answer may do later.
   */
  maySave(): boolean;
  /** Nobody waits for an answer any more. */
  isGone(): boolean;
}

/** What a configurator asks. */
export class Questions {
  constructor(
    private readonly dialogs: Dialogs,
    private readonly ways: Ways,
  ) {}

  /**
   * The document is fixed when the question is asked, and Save hands over exactly that one. Who
   * may not save sees Quit alone, and can still dismiss the dialog to stay.
   */
  unsavedChanges(changes: readonly string[], toSave: ConfigData): void {
    const question = text(
      'configurator.messages.changesDetected.content',
      'Changes have been detected, quit without save ?',
    );
    const save = {
      label: text('global.messages.modal.buttons.save', 'Save'),
      act: () => this.ways.save(toSave),
    };
    this.ask({
      title: text('configurator.messages.changesDetected.title', 'Changes Confirmation'),
      message: `${question}\n${changes.map((change) => `\n • ${change}`).join('')}`,
      choices: [...this.ifMaySave(save), this.dropAll],
    });
  }

  /** Whether a document may be sent although somebody else has changed the robot: these are the lines about it. */
  async mayReplace(changes: readonly string[]): Promise<boolean> {
    // Any answer but 'send' counts as no, and so does a yes that comes after the configurator has
    // gone.
    const answer = await this.dialogs.askAnyway(changedMeanwhile(changes));
    return answer === 'send' && !this.ways.isGone();
  }

  /** The document can't be saved, for a reason that the user can do nothing about. */
  brokenDocument(message: string): void {
    // Cancel, which leads back to the document, is offered only to those who may save; the others
    // get Quit alone.
    this.ask({
      title: text('configurator.messages.catch.error.title', 'Oops something went wrong...'),
      message,
      choices: [...this.ifMaySave(this.cancel), this.dropAll],
    });
  }

  /**
   * `Error` is the field's own message here and hides the global class within this method. A
   * missing label becomes an empty string, so that no "undefined" shows in the text.
   */
  invalidField({ Label = '', Error }: FormField): void {
    this.ask({
      title: verificationError(),
      message: text(
        'configurator.parameter.fieldsParametersEditor.messages.missing.data',
        'The value for {0} is invalid! {1}',
        [Label, Error],
      ),
      choices: [this.dropAll, this.cancel],
      error: true,
    });
  }

  wrongShares(sum: number): void {
    const label = text('global.messages.modal.buttons.modify', 'Modify');
    // Used for the button and for dismissal alike: unless the user quits, he ends up at the
    // shares, which must add up to 100. A sum of 95 is reported as "Current value is 95%".
    const modify = () => this.ways.modifyShares();
    this.ask({
      title: verificationError(),
      message: text(
        'configurator.parameter.fieldsParametersEditor.messages.percents',
        'The sum of work percentages must be equal to 100%! Current value is {0}%.',
        [sum],
      ),
      choices: [this.dropAll, { label, act: modify }],
      error: true,
      dismissed: modify,
    });
  }

  /**
   * The caller goes on only through `confirmed`. Cancel and dismissal both end here, with nothing
   * sent.
   */
  emptiedWeek(confirmed: () => void): void {
    const label = text('global.messages.modal.buttons.confirm', 'Confirm');
    this.ask({
      title: text('configurator.messages.changesDetected.title', 'Changes Detected'),
      message: text(
        'configurator.messages.scheduler.by.default',
        'No schedule defined! The robot will then work 24 hours a day on each area.',
      ),
      choices: [this.cancel, { label, act: confirmed }],
    });
  }

  /** There is nothing to show. */
  unreadable(failure: unknown): void {
    const label = text('global.messages.modal.buttons.refresh', 'Refresh');
    const title = 'Error while reading configuration data';
    const reason = messageOf(failure);
    // An empty reason is falsy and adds nothing. A failure with the message "Field 7 is missing"
    // adds a blank line and "Error: Field 7 is missing".
    this.ask({
      title: text('configurator.messages.configDataParsingError', title),
      message: `${reloadAdvice()}${reason && `\n\nError: ${reason}`}`,
      choices: [{ ...this.load, label }, this.quit],
      // Closing the dialog would leave an empty screen behind, so it counts as Quit.
      dismissed: () => this.ways.quit(),
    });
  }

  /**
   * With no edits the advice stands alone, without the list of losses. There is no Cancel button:
   * dismissing the dialog declines.
   */
  reload(edits: readonly string[]): void {
    const lines = edits.length ? `\n\n${lost(edits)}` : '';
    this.ask({ title: reloadTitle(), message: reloadAdvice() + lines, choices: [this.load] });
  }

  /** The same on site, where the robot is near and there is nothing to advise. */
  dropEdits(edits: readonly string[], act: () => void): void {
    // The usual button keeps its label, but `act` comes after the spread and so replaces the
    // action with the caller's.
    this.ask({ title: reloadTitle(), message: lost(edits), choices: [{ ...this.load, act }] });
  }

  /**
   * The cloud configurator asks this from two whole days on.
   */
  outdated(days: number): void {
    const message = text(
      'configurator.messages.outdated.config',
      'Your robot was last configured {0} days ago. The parameters you will visualize are possibly not up-to-date with parameters active on the robots if those have been changed locally on the robot in the last 2 days. We recommend to upload the parameters from the robot if you wish to change them.',
      [days],
    );
    this.ask({ title: warning(), message, choices: [this.load] });
  }

  /** From this phone. Before that, the robot may have missed what was sent from home. */
  changedOnSite(hasMissedSome: boolean): void {
    const reason = text(
      'configurator.messages.changed.on.site',
      'You have changed this robot on site, and the cloud has not heard of that yet. Load the configuration from the robot first: what is sent from here would replace what you have changed there.',
    );
    const missed = text(
      'configurator.messages.changed.on.site.missed',
      'What was last sent from here has not reached the robot, and is lost then.',
    );
    const message = hasMissedSome ? `${reason}\n\n${missed}` : reason;
    // Loading is marked as a loss only if something sent earlier never arrived, since loading then
    // discards it.
    this.ask({ title: warning(), message, choices: [{ ...this.load, loses: hasMissedSome }] });
  }

  notTakenByRobot(): void {
    const message = text(
      'configurator.messages.retry.push',
      'The parameters have not been sent successfully to the robot last time. We recommend you to push them to the robot again or upload from the robot the parameters that are currently active in the robot.',
    );
    const upload = text('global.messages.modal.buttons.upload', 'Upload');
    const push = text('global.messages.modal.buttons.push', 'Push');
    // Upload replaces the values that the robot did not take, hence the mark. Push passes no
    // document, so what is on the screen goes through the usual checks.
    const choices = [
      { ...this.load, label: upload, loses: true },
      { label: push, act: () => this.ways.save() },
    ];
    this.ask({ title: warning(), message, choices });
  }

  /**
   * A getter, like those below: the label is looked up whenever a question is asked, and each
   * question gets its own object to spread and change.
   */
  private get load(): Choice {
    const label = text('configurator.labels.loadFromRobot', 'Load from robot');
    return { label, act: () => this.ways.loadFromRobot() };
  }
  private get quit(): Choice {
    const label = text('global.messages.modal.buttons.quit', 'Quit');
    return { label, act: () => this.ways.quit() };
  }
  private get dropAll(): Choice {
    return { ...this.quit, loses: true };
  }
  private get cancel(): Choice {
    return { label: text('global.messages.modal.buttons.cancel', 'Cancel') };
  }
  /** Others can only leave. */
  private ifMaySave(choice: Choice): Choice[] {
    // A list of one or none, to be spread into the choices without leaving a gap.
    return this.ways.maySave() ? [choice] : [];
  }

  /**
   * The one place where choices become a dialog. It returns at once; the answer is handled later,
   * and callers don't wait for it.
   */
  private ask({ choices, dismissed, ...question }: Question): void {
    if (this.ways.isGone()) return;
    // Each choice goes by its place.
    const actions = Object.fromEntries(choices.map(({ label }, place) => [String(place), label]));
    // Lists the places of the choices that lose something. With Save and Quit the actions are {0:
    // Save, 1: Quit} and this is ['1']; for a user who may not save, Quit moves to place 0 and
    // this is ['0'].
    const destroys = Object.keys(actions).filter((place) => choices[Number(place)].loses);
    const asked = { ...question, actions, destroys, cancelable: true };
    void this.dialogs.askAnyway(asked).then((answer) => {
      // Checked again because the configurator may have gone while the dialog was open. On null
      // nothing runs, not even `dismissed`.
      if (answer === null || this.ways.isGone()) return;
      const chosen = choices[Number(answer)];
      // An answer that is no place in the list finds no choice and counts as dismissal. A choice
      // without an action still counts as chosen, so Cancel does not set off `dismissed`.
      if (chosen) chosen.act?.();
      else dismissed?.();
    });
  }
}

/**
 * These are functions so that the text is looked up when a question is asked, not once when the
 * module loads.
 */
const warning = () => text('configurator.messages.warning.title', 'Configuration Warning');
const verificationError = () =>
  text('configurator.messages.verificationError', 'Configuration error');
const reloadTitle = () =>
  text('configurator.messages.reloadConfigFromRobot.title', 'Load from robot');
const lost = (edits: readonly string[]) => {
  const introduction = text(
    'configurator.messages.reload.loses',
    'These changes have not been sent, and are lost then:',
  );
  // Two edits A and B give the introduction, a blank line, and then "• A" and "• B" on lines of
  // their own.
  return `${introduction}\n${edits.map((edit) => `\n • ${edit}`).join('')}`;
};
const reloadAdvice = () => text('configurator.messages.reloadConfigFromRobot.content');

/** Empty when the user has been told already. */
export function messageOf(failure: unknown): string {
  if (typeof failure === 'string') return failure;
  // Has to come before the last line: such a response carries a `message` too, and that would be
  // shown instead of the wording from `failureText`.
  if (failure instanceof HttpErrorResponse) return failureText(failure);
  // Anything can be thrown, so null and objects without a message are turned into a string as they
  // are. An empty message stays empty, because `??` replaces only null and undefined.
  return String((failure as Error | null)?.message ?? failure);
}
