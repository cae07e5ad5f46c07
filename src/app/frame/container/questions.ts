import { inject, Injectable } from '@angular/core';
import { MobileUtils, ownDialogs, ToastsService, TranslationDirective } from '@app/core';

/** A translation key, and the English text for it. */
type Text = readonly [key: string, english: string];

const translate = ([key, english]: Text) =>
  TranslationDirective.Translate(`global.messages.${key}`, null, english);

/** The questions of the frame, one at a time. Each screen provides its own: they go with it. */
@Injectable()
export class Questions {
  private readonly dialogs = ownDialogs();
  private readonly device = inject(MobileUtils);
  private readonly toasts = inject(ToastsService);

  /** True for yes; false for no, and while another question is open. */
  async ask(title: Text, message: Text, yes: Text): Promise<boolean> {
    const answer = await this.dialogs.ask({
      title: translate(title),
      message: translate(message),
      actions: { yes: translate(yes), cancel: translate(['modal.buttons.cancel', 'Cancel']) },
      cancelable: true,
    });
    return answer === 'yes';
  }

  /** The application goes on running in the background. */
  async askToQuit(): Promise<void> {
    const quit = await this.ask(
      ['quit.app.title', 'Quit App?'],
      ['quit.app.msg', 'Do you want to close the app?'],
      ['modal.buttons.quit', 'Quit'],
    );
    if (!quit || (await this.device.putAppInBackground())) return;
    this.toasts.InfoTranslated(
      'global.messages.quit.app.by.hand',
      null,
      'You can leave now: this app does not close by itself.',
    );
  }
}
