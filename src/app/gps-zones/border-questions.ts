import { inject, Injectable } from '@angular/core';
import { DialogService, type Question, text } from '@app/core';
import { MqttPayload } from '@app/model';

/** With these words the robot waits for the user. */
const questions: Partial<
  Record<string, (zone: string) => Pick<Question, 'id' | 'title' | 'message'>>
> = {
  [MqttPayload.NO_TRUST]: () => ({
    id: 'confirmationContinueGPSDegradedBorderCheck',
    title: text('robot.direct.link.gps.quality.low.title', 'Low GPS signal quality detected.'),
    message: text(
      'robot.direct.link.gps.border.check.quality.degraded.msg',
      'Continue GPS border verification when the GPS signal quality has recovered?',
    ),
  }),
  [MqttPayload.USER_INTERRUPTION]: (zone) => ({
    id: 'confirmationInterruptionBorderCheck',
    title: text('robot.direct.link.gps.border.check.validate.title', 'Border Check Validation'),
    message: text(
      'robot.direct.link.gps.border.check.resume.msg',
      'Resume verification of the GPS border for this parcel? {0}',
      zone,
    ),
  }),
  [MqttPayload.NOTIFY_END]: (zone) => ({
    id: 'confirmationAfterBorderCheck',
    title: text(
      'robot.direct.link.gps.border.check.visual.verification.title',
      'Visual Confirmation?',
    ),
    message: text(
      'robot.direct.link.gps.border.check.visual.verification.msg',
      'Do you confirm, based on visual inspection that the GPS coordinates for the border of this parcel are correct? {0}',
      zone,
    ),
  }),
};

/** What the robot wants to know on its way along a border. A question ends when the robot goes on without an answer. */
@Injectable()
export class BorderQuestions {
  private readonly dialogs = inject(DialogService);
  private open: { word: string; id: string; answer: Promise<string | null> } | null = null;

  needsAnswer(word: string): boolean {
    return word in questions;
  }

  isOpen(word: string): boolean {
    return this.open?.word === word;
  }

  /** Null when nobody has answered. */
  async ask(word: string, zone: string): Promise<boolean | null> {
    const question = questions[word]!(zone);
    const actions = {
      ok: text('global.messages.modal.buttons.ok', 'Ok'),
      cancel: text('global.messages.modal.buttons.cancel', 'Cancel'),
    };
    const answer = this.dialogs.ask({ ...question, cancelable: false, actions });
    const open = (this.open = { word, id: question.id!, answer });
    const name = await answer;
    if (this.open === open) this.open = null;
    return name === 'ok' || (name === 'cancel' ? false : null);
  }

  /** Done when another question can be asked: an answer to this one must not be taken for one to the next. */
  async withdraw(): Promise<void> {
    const { open } = this;
    if (!open) return;
    this.dialogs.RemoveCustomOptionsDialogId.next(open.id);
    await open.answer;
  }
}
