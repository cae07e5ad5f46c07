/*
 * Holds the wording of the capture's dialogs, buttons and messages, each as a translation key with
 * its English text. Questions and button labels are functions, and refusals go through
 * refusalText, so a text is looked up when it is shown and not when the module loads. A caller
 * takes a question from `questions` and names its buttons by the keys of `answers`.
 */
import { text } from '@app/core';
import type { Refusal } from './ring';

/** What the capture tells and asks. */
export interface Question {
  title: string;
  /**
   * May hold blank lines between paragraphs, as in `recover`. GpsSignal also shows some messages
   * alone, as a toast, so they have to make sense without the title.
   */
  message: string;
  /** As `DialogService` wants them. */
  destroys?: Answer[];
  /**
   * Optional like `destroys`; the questions below set neither.
   */
  main?: Answer;
}

/** A button, by its name in `answers`. */
export type Answer = keyof typeof answers;

/**
 * All four are strings, so the compiler notices a missing one but not two that have changed
 * places.
 */
type Texts = [titleKey: string, title: string, messageKey: string, message: string];

/**
 * Takes the texts now and gives back a function that translates them at each call and builds a new
 * Question, so a caller may add to it without changing the next one.
 */
const question =
  (...[titleKey, title, messageKey, message]: Texts) =>
  (): Question => ({ title: text(titleKey, title), message: text(messageKey, message) });

/**
 * Shared by `tooInexact` and `inexact`, which differ only in the message. Without `as const` this
 * would be an array of unknown length, and spreading it into the four parameters would not
 * compile.
 */
const LOW_QUALITY = [
  'robot.direct.link.gps.quality.low.title',
  'Low GPS signal quality detected?',
] as const;
const UNSAVED = 'Save new changes to the robot?';

/**
 * Every entry is called to get its Question, also those without parameters. In GpsSignal,
 * `noSignal` and `tooInexact` end without a point, while `inexact` can be confirmed and then lets
 * points be taken.
 */
export const questions = {
  noSignal: question(
    'robot.direct.link.gps.quality.unavailable.title',
    'Loss of GPS signal detected?',
    'robot.direct.link.gps.quality.unavailable.msg',
    'Continue GPS border discovery when the GPS signal quality has recovered or Move the Robot to another position.',
  ),
  tooInexact: question(
    ...LOW_QUALITY,
    'robot.direct.link.gps.discovery.quality.degraded.nogo.msg',
    'The GPS precision is insufficient to record the new point. Please move the robot and retry.',
  ),
  inexact: question(
    ...LOW_QUALITY,
    'robot.direct.link.gps.discovery.quality.degraded.msg',
    'Continue GPS border discovery with a lower GPS precision?',
  ),
  remove: question(
    'robot.direct.link.discovery.dialog.delete.coordinates.title',
    'Delete Points?',
    'robot.direct.link.discovery.dialog.delete.coordinates.msg',
    'Are you sure you want to delete points?',
  ),
  /** With the name under which they were recorded, if that isn't the one of the object now. */
  recover: (name: string): Question => ({
    title: text(
      'robot.direct.link.discovery.dialog.rebuild.unsaved.title',
      'Last points were not stored?',
    ),
    message: [
      text(
        'robot.direct.link.discovery.dialog.rebuild.unsaved.msg',
        'Do you want to recover last unsaved discovery points?',
      ),
      ...(name ? [name] : []),
    ].join('\n\n'),
  }),
  zoneIsValid: question(
    'robot.direct.link.discovery.gps.zone.creation.success.title',
    'GPS zone creation is successful!',
    'robot.direct.link.discovery.gps.zone.creation.success.msg',
    'The new GPS zone is valid!',
  ),
  pathIsValid: question(
    'robot.direct.link.discovery.gps.zone.path.creation.success.title',
    'GPS Path creation is successful!',
    'robot.direct.link.discovery.gps.zone.path.creation.success.msg',
    'The new GPS Path is valid!',
  ),
  zoneIsUnsaved: question(
    'robot.direct.link.discovery.dialog.gps.zone.not.saved.yet.title',
    'GPS zone creation unsaved!',
    'robot.direct.link.discovery.dialog.gps.zone.not.saved.yet.msg',
    UNSAVED,
  ),
  pathIsUnsaved: question(
    'robot.direct.link.discovery.dialog.path.not.saved.yet.title',
    'Defined Path creation unsaved!',
    'robot.direct.link.discovery.dialog.path.not.saved.yet.msg',
    UNSAVED,
  ),
  // The number is shown as it comes: 12 gives "12 m without GPS" in English, and 12.345 would keep
  // all its decimals, so rounding is up to the caller.
  gaps: (metres: number): Question => ({
    title: text('robot.direct.link.discovery.gaps.title', '{0} m without GPS', String(metres)),
    message: text(
      'robot.direct.link.discovery.gaps.msg',
      'No points could be recorded there. The border is closed by the straight lines that are drawn dashed. Let the robot check it all the same?',
    ),
  }),
  // The name fills {0} in the message; the title has no place for it.
  drawnAnew: (name: string): Question => ({
    title: text('robot.direct.link.changed.meanwhile.title', 'Changed meanwhile'),
    message: text(
      'robot.direct.link.discovery.drawn.anew.msg',
      'Somebody else has recorded "{0}" anew since you began. Replace that with what you have recorded?',
      name,
    ),
  }),
  verify: question(
    'robot.direct.link.discovery.gps.zone.saved.success.title',
    'Border discovery was successful!',
    'robot.direct.link.discovery.gps.zone.saved.success.msg',
    'Newly created GPS coordinates for the border of this parcel are successful. Do you want to start verification of the GPS border?',
  ),
};

/**
 * The keys make up the type Answer, so a new button is added here alone, and a renamed one stops
 * the compiler wherever the old name is still used.
 */
export const answers = {
  // Offered alone where there is nothing to decide, as GpsSignal does when it refuses a point.
  ok: () => text('global.messages.modal.buttons.ok', 'Ok'),
  cancel: () => text('global.messages.modal.buttons.cancel', 'Cancel'),
  replace: () => text('global.messages.modal.buttons.replace', 'Replace'),
  quit: () => text('global.messages.modal.buttons.quit', 'Quit'),
  verify: () =>
    text('robot.direct.link.discovery.start.border.verification.title', 'Start Verification'),
  removeSelected: () =>
    text('robot.direct.link.discovery.dialog.delete.selected.points', 'Delete Selected?'),
  removeAll: () => text('robot.direct.link.discovery.dialog.delete.all.points', 'Delete All?'),
  removeLast: () => text('robot.direct.link.discovery.dialog.delete.last.point', 'Delete Last?'),
};

/**
 * The Record demands a text for each Refusal: a new one in `ring` doesn't compile until it has its
 * pair here.
 */
const refusals: Record<Refusal, [key: string, english: string]> = {
  'no position': [
    'robot.direct.link.position.none',
    "The robot doesn't know where it is yet: there is no position to store.",
  ],
  'not begun': [
    'robot.direct.link.discovery.not.begun',
    'The phone still looks for the points that were recorded here last. Please try again in a moment.',
  ],
  'too close': [
    'robot.direct.link.position.new.too.close.from.last',
    "Robot's position is too close from the last stored position. Please move your robot...",
  ],
  'outside parent': [
    'robot.direct.link.position.outside.parent.zone',
    "Robot's position outside parent zone. Please move your robot...",
  ],
  'crosses no-go': [
    'robot.direct.link.discovery.gps.zone.path.cross.no.go.zone.invalid',
    'Discovery invalidated! Path is Crossing a Nogo Zone...',
  ],
  'outside safety': [
    'robot.direct.link.discovery.gps.zone.path.outside.safety.zone.invalid',
    'Discovery invalidated! Coordinate outside safety zone...',
  ],
};

/**
 * Spreads the pair into the key and the English text that `text` expects.
 */
export const refusalText = (refusal: Refusal): string => text(...refusals[refusal]);

/**
 * The reason takes the place of {0}, below a blank line, and is not translated here. Paths and
 * zones have keys of their own, so each can be worded differently.
 */
export const checkFailure = (isPath: boolean, reason: string): string =>
  isPath
    ? text(
        'robot.direct.link.discovery.path.validation.error',
        'Robot has returned error for the gps path creation!\n\n{0}',
        reason,
      )
    : text(
        'robot.direct.link.discovery.gps.zone.validation.error',
        'Robot has returned error!\n\n{0}',
        reason,
      );
