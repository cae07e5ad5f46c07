import { inject, Injectable, type OnDestroy } from '@angular/core';
import { DialogService } from '@app/core';
import { RemoteControlSession } from '../session/session';
import { answers, type Question } from './texts';

/** The id of all of them. */
const QUESTION = 'capture';

/** The questions of a capture, on top of whatever is open. Nobody drives until they are answered, and they go with their page. */
@Injectable()
export class CaptureQuestions implements OnDestroy {
  private hasEnded = false;
  private readonly session = inject(RemoteControlSession);
  private readonly dialogs = inject(DialogService);

  /** Null when it was withdrawn. */
  async ask(question: Question, actions: string[], cancelable = false): Promise<string | null> {
    if (this.hasEnded) return null;
    return this.session.whileAwaiting(() =>
      this.dialogs.askAnyway({ id: QUESTION, ...question, actions, cancelable }),
    );
  }

  async confirm(question: Question): Promise<boolean> {
    return (await this.ask(question, [answers.ok(), answers.cancel()], true)) === answers.ok();
  }

  ngOnDestroy(): void {
    this.hasEnded = true;
    this.dialogs.RemoveCustomOptionsDialogId.next(QUESTION);
  }
}
