import { Severity } from '@app/model';
import { TranslationDirective, type TranslationParameters } from '../translation/translate';

type Text = string | null | undefined;

/** The ways to tell the user something, by severity: as a text, or as a translation key with its English default. */
export abstract class TranslatedMessages {
  /** An infinite message stays until the user takes it away. */
  protected abstract show(text: string, severity: Severity, infinite?: boolean): void;

  Success(text: string, translate = true): void {
    this.tell(text, Severity.Success, translate);
  }

  Info(text: string, translate = true): void {
    this.tell(text, Severity.Info, translate);
  }

  Warning(text: string, translate = true): void {
    this.tell(text, Severity.Warning, translate);
  }

  /** Errors are mostly texts that the cloud or a robot has written, so they are shown as they are. */
  Error(text: string, translate = false): void {
    this.tell(text, Severity.Error, translate);
  }

  SuccessTranslated(key: string, params?: TranslationParameters, defaultText?: Text): void {
    this.HandleTranslatableMessage(key, Severity.Success, params, defaultText);
  }

  InfoTranslated(key: string, params?: TranslationParameters, defaultText?: Text): void {
    this.HandleTranslatableMessage(key, Severity.Info, params, defaultText);
  }

  WarningTranslated(key: string, params?: TranslationParameters, defaultText?: Text): void {
    this.HandleTranslatableMessage(key, Severity.Warning, params, defaultText);
  }

  ErrorTranslated(
    key: string,
    params?: TranslationParameters,
    defaultText?: Text,
    infinite?: boolean,
  ): void {
    this.HandleTranslatableMessage(key, Severity.Error, params, defaultText, infinite);
  }

  HandleMessage(
    key: string,
    severity: Severity,
    params?: TranslationParameters,
    defaultText?: Text,
  ): void {
    this.HandleTranslatableMessage(key, severity, params, defaultText);
  }

  HandleTranslatableMessage(
    key: string,
    severity: Severity,
    params?: TranslationParameters,
    defaultText?: Text,
    infinite?: boolean,
  ): void {
    const text = TranslationDirective.Translate(key, params, defaultText);
    this.show(text || `[${key}]`, severity, infinite);
  }

  GenericSuccess(): void {
    this.SuccessTranslated('global.messages.success', null, 'Saved');
  }

  InternalServerError(): void {
    this.ErrorTranslated(
      'global.messages.internalServerError',
      null,
      'The cloud could not do this. Please try again in a moment.',
    );
  }

  private tell(text: string, severity: Severity, translate: boolean): void {
    if (translate) this.HandleTranslatableMessage(text, severity);
    else this.show(text, severity);
  }
}
