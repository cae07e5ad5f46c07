import { inject, Injectable, NgZone } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { Severity, ToastMessage } from '@app/model';
import { Foreground } from '@app/platform';
import { RouterService } from '../router-service';
import { ModalSharedService } from '../screens/modals';
import { text } from '../translation/translate';
import { failureText, isMaintenance, noNetwork, type Sentence } from './failures';
import { TranslatedMessages } from './translated-messages';

/** The short messages shown above every screen, oldest first. */
@Injectable({ providedIn: 'root' })
export class ToastsService extends TranslatedMessages {
  private readonly zone = inject(NgZone);
  private readonly router = inject(RouterService);
  private readonly modals = inject(ModalSharedService);
  private readonly foreground = inject(Foreground);
  private readonly shown = new BehaviorSubject<ToastMessage[]>([]);
  /** The address that was left for the page of a cloud that is being updated. */
  private coveredFor = '';
  private readonly ends = new WeakMap<ToastMessage, ReturnType<typeof setTimeout>>();

  /** Gives the current list at once and a new list after each change. */
  readonly Collection$ = this.shown.asObservable();

  constructor() {
    super();
    this.foreground.changes$.subscribe(() => this.Collection.forEach((toast) => this.stay(toast)));
  }

  get Collection(): ToastMessage[] {
    return this.shown.value;
  }
  set Collection(toasts: ToastMessage[]) {
    this.shown.next(toasts);
  }

  /**
   * False when the same text is already shown: the toast is then dropped, and that one stays as long as if it were new.
   * Otherwise it appears 50 ms later.
   */
  AddMessage(toast: ToastMessage, force = false): boolean {
    const shown = !force && this.Collection.find(({ Message }) => Message === toast.Message);
    if (shown) {
      this.stay(shown);
      return false;
    }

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

  /** Nobody reads of a trouble that is over. */
  forget(beginning: string): void {
    for (const { Id, Message } of this.Collection) {
      if (Message.startsWith(beginning)) this.zone.run(() => this.RemoveMessage(Id));
    }
  }

  /**
   * Why something has failed that the user has asked for, unless that has been told. While the cloud is being updated, a
   * page says it, where that takes nothing away: a window that is open lies above all pages, and the login page would go.
   * Who comes back from it may stay, although his page asks again.
   *
   * @param own what a status means on this screen
   */
  Failure(failure: unknown, own?: Partial<Record<number, Sentence>>): void {
    const { staysBelow, url } = this.router;
    const isNews = url !== this.coveredFor;
    if (isMaintenance(failure) && isNews && staysBelow && !this.modals.hasModals()) {
      this.coveredFor = url;
      return void this.router.navigateToUnavailable();
    }
    const reason = failureText(failure, own);
    if (reason) this.show(reason, Severity.Error);
  }

  /** The same in the screen's own words, except for a cloud that is being updated. */
  FailureAs(failure: unknown, ...words: Parameters<ToastsService['ErrorTranslated']>): void {
    if (isMaintenance(failure)) this.Failure(failure);
    else this.ErrorTranslated(...words);
  }

  /** `what` could not be read. */
  FailureOf(what: string, failure: unknown): void {
    this.FailureAs(failure, 'global.messages.error', [what], 'Error with {0}!');
  }

  /** For what can't be done without a network. */
  NoNetwork(): void {
    this.Error(text(...noNetwork));
  }

  /** Somebody is reading that there is no network. */
  get TellsNoNetwork(): boolean {
    return this.Collection.some(({ Message }) => Message === text(...noNetwork));
  }

  GenericError(): void {
    this.ErrorTranslated('global.messages.default.error', null, 'Something went wrong.');
  }

  protected show(text: string, severity: Severity, infinite = false): void {
    const duration = infinite ? ToastMessage.INFINITE_DURATION : ToastMessage.MID_DURATION;
    this.AddMessage(new ToastMessage(text, severity, duration));
  }

  private insert(toast: ToastMessage): void {
    this.Collection = [...this.Collection, toast];
    this.stay(toast);
  }

  /** For its whole time, which begins when somebody looks at the application: whoever was away has read nothing. */
  private stay(toast: ToastMessage): void {
    const { Duration, Id } = toast;
    clearTimeout(this.ends.get(toast));
    if (Duration <= 0 || !this.foreground.current) return;
    const end = this.zone.run(() => setTimeout(() => this.RemoveMessage(Id), Duration));
    this.ends.set(toast, end);
  }
}
