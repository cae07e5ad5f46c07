/*
 * Turns messages into toasts that last ten minutes and carry a button, and hands them to
 * `ToastsService`. The inherited methods translate a text and end in `show`, which leads to
 * `DisplayContent`. `Collection` is a list apart: adding to it or removing from it shows and hides
 * no toast.
 */
import { inject, Injectable } from '@angular/core';
import { type Severity, type SnackBarMessage, ToastMessage } from '@app/model';
import { TranslationDirective } from '../translation/translate';
import { ToastsService } from './toasts';
import { TranslatedMessages } from './translated-messages';

const tenMinutes = 600_000;

/** Messages that wait for the user's "Ok", drawn as toasts with a button. */
@Injectable({ providedIn: 'root' })
export class SnackBarService extends TranslatedMessages {
  private readonly toasts = inject(ToastsService);

  Collection: SnackBarMessage[] = [];

  /**
   * False for a missing text and for one already in the list; an empty text is accepted once.
   */
  AddMessage(message: SnackBarMessage): boolean {
    const known = this.Collection.some(({ Message }) => Message === message.Message);
    if (message.Message == null || known) return false;
    this.Collection.push(message);
    return true;
  }

  RemoveMessage(id: number): void {
    this.Collection = this.Collection.filter(({ Id }) => Id !== id);
  }

  /**
   * Unlike in the base class, an error is looked up as a key unless the caller says otherwise.
   */
  override Error(key: string, translate = true): void {
    super.Error(key, translate);
  }

  /** Without a label there is no button, and a tap takes the message away. */
  DisplayContent(
    text: string,
    severity: Severity,
    actionText: string | null = TranslationDirective.Translate(
      'global.messages.modal.buttons.ok',
      null,
      'Ok',
    ),
  ): void {
    const toast = new ToastMessage(text, severity, tenMinutes);
    if (actionText) Object.assign(toast, { Actions: [actionText], onAction: () => undefined });
    this.toasts.AddMessage(toast);
  }

  protected show(text: string, severity: Severity): void {
    this.DisplayContent(text, severity);
  }
}
