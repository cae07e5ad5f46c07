import { inject, Injectable, NgZone } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { Severity, ToastMessage } from '@app/model';
import { TranslationDirective, type TranslationParameters } from '../translation/translate';

type Text = string | null | undefined;

/** The short messages shown above every screen, oldest first. */
@Injectable({ providedIn: 'root' })
export class ToastsService {
  private readonly zone = inject(NgZone);
  private readonly collection = new BehaviorSubject<ToastMessage[]>([]);

  /** Gives the current list at once and a new list after each change. */
  readonly Collection$ = this.collection.asObservable();

  get Collection(): ToastMessage[] {
    return this.collection.value;
  }
  set Collection(toasts: ToastMessage[]) {
    this.collection.next(toasts);
  }

  /** False when the same text is already shown; the toast is then dropped. Otherwise it appears 50 ms later. */
  AddMessage(toast: ToastMessage, force = false): boolean {
    if (!force && this.Collection.some(({ Message }) => Message === toast.Message)) return false;

    this.zone.run(() => setTimeout(() => this.insert(toast), 50));
    return true;
  }

  RemoveMessage(id: number): void {
    const toast = this.Collection.find(({ Id }) => Id === id);
    if (!toast) return;
    // Out of the list first: its callback may remove it once more.
    this.Collection = this.Collection.filter((other) => other !== toast);
    toast.onRemove?.(toast);
  }

  Success(text: string, translate = true): void {
    this.show(text, Severity.Success, translate);
  }

  Info(text: string, translate = true): void {
    this.show(text, Severity.Info, translate);
  }

  Warning(text: string, translate = true): void {
    this.show(text, Severity.Warning, translate);
  }

  /** Errors are mostly texts that the cloud or a robot has written, so they are shown as they are. */
  Error(text: string, translate = false): void {
    this.show(text, Severity.Error, translate);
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
    const text = TranslationDirective.Translate(key, params, defaultText) || `[${key}]`;
    const duration = infinite ? ToastMessage.INFINITE_DURATION : ToastMessage.MID_DURATION;
    this.AddMessage(new ToastMessage(text, severity, duration));
  }

  GenericSuccess(): void {
    this.SuccessTranslated('global.messages.success');
  }

  GenericError(): void {
    this.ErrorTranslated('global.messages.default.error');
  }

  InternalServerError(): void {
    this.ErrorTranslated('global.messages.internalServerError');
  }

  private show(text: string, severity: Severity, translate: boolean): void {
    if (translate) this.HandleTranslatableMessage(text, severity);
    else this.AddMessage(new ToastMessage(text, severity));
  }

  private insert(toast: ToastMessage): void {
    this.Collection = [...this.Collection, toast];
    if (toast.Duration > 0) setTimeout(() => this.RemoveMessage(toast.Id), toast.Duration);
  }
}
