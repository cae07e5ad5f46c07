import { inject, Injectable } from '@angular/core';
import { Severity, type SnackBarMessage, ToastMessage } from '@app/model';
import { TranslationDirective, type TranslationParameters } from '../translation/translate';
import { ToastsService } from './toasts';

const tenMinutes = 600_000;

/** Messages that wait for the user's "Ok", drawn as toasts with a button. */
@Injectable({ providedIn: 'root' })
export class SnackBarService {
  private readonly toasts = inject(ToastsService);

  Collection: SnackBarMessage[] = [];

  AddMessage(message: SnackBarMessage): boolean {
    const known = this.Collection.some(({ Message }) => Message === message.Message);
    if (message.Message == null || known) return false;
    this.Collection.push(message);
    return true;
  }

  RemoveMessage(id: number): void {
    this.Collection = this.Collection.filter(({ Id }) => Id !== id);
  }

  Success(key: string, translate = true): void {
    this.show(key, Severity.Success, translate);
  }

  Info(key: string, translate = true): void {
    this.show(key, Severity.Info, translate);
  }

  Warning(key: string, translate = true): void {
    this.show(key, Severity.Warning, translate);
  }

  Error(key: string, translate = true): void {
    this.show(key, Severity.Error, translate);
  }

  SuccessTranslated(key: string, params?: TranslationParameters, defaultText?: string): void {
    this.HandleTranslatableMessage(key, Severity.Success, params, defaultText);
  }

  InfoTranslated(key: string, params?: TranslationParameters, defaultText?: string): void {
    this.HandleTranslatableMessage(key, Severity.Info, params, defaultText);
  }

  WarningTranslated(key: string, params?: TranslationParameters, defaultText?: string): void {
    this.HandleTranslatableMessage(key, Severity.Warning, params, defaultText);
  }

  ErrorTranslated(key: string, params?: TranslationParameters, defaultText?: string): void {
    this.HandleTranslatableMessage(key, Severity.Error, params, defaultText);
  }

  GenericSuccess(): void {
    this.SuccessTranslated('global.messages.success');
  }

  InternalServerError(): void {
    this.ErrorTranslated('global.messages.internalServerError');
  }

  HandleMessage(
    key: string,
    severity: Severity,
    params?: TranslationParameters,
    defaultText?: string,
  ): void {
    this.HandleTranslatableMessage(key, severity, params, defaultText);
  }

  HandleTranslatableMessage(
    key: string,
    severity: Severity,
    params?: TranslationParameters,
    defaultText?: string,
  ): void {
    const text = TranslationDirective.Translate(key, params, defaultText);
    this.DisplayContent(text || `[${key}]`, severity);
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

  private show(text: string, severity: Severity, translate: boolean): void {
    if (translate) this.HandleTranslatableMessage(text, severity);
    else this.DisplayContent(text, severity);
  }
}
