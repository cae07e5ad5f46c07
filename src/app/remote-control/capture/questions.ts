import { inject, Injectable } from '@angular/core';
import { ownDialogs } from '@app/core';
import { RemoteControlSession } from '../session/remote-control-session';
import { type Answer, answers, type Question } from './texts';

/** The id of all of them: one is asked at a time. */
const QUESTION = 'capture';

/** The questions of a capture, on top of whatever is open. Nobody drives until they are answered. */
@Injectable()
export class CaptureQuestions {
  private readonly session = inject(RemoteControlSession);
  private readonly dialogs = ownDialogs();

  /** Null when it was withdrawn. */
  ask(question: Question, choices: Answer[], cancelable = false): Promise<string | null> {
    const actions = Object.fromEntries(choices.map((name) => [name, answers[name]()]));
    return this.session.whileAwaiting(() =>
      this.dialogs.askAnyway({ id: QUESTION, ...question, actions, cancelable }),
    );
  }

  async confirm(question: Question): Promise<boolean> {
    return (await this.ask(question, ['ok', 'cancel'], true)) === 'ok';
  }
}
