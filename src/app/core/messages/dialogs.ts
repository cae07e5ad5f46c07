import { inject, Injectable } from '@angular/core';
import { BehaviorSubject, Subject } from 'rxjs';
import { DialogActionType } from '@app/model';
import { ApplicationContext } from '../context/application-context';
import { ModalSharedService } from '../screens/modals';
import { TranslationDirective } from '../translation/translate';

/** A question or a report to the user. */
export interface CustomDialogOption {
  /** Closes it through `RemoveCustomOptionsDialogId`, and keeps a second one of the same id away. */
  id?: string;
  title?: string;
  message?: string;
  /** An article of the cloud, shown instead of the message; a public one needs nobody signed in. */
  article?: { key: string; public: boolean };
  /** Labels of the buttons, in their order. */
  actions: string[];
  cancelable: boolean;
  error?: boolean;
  /** Called once, with the pressed label, or with "DISMISS" when the user cancels. */
  onAction?: (label: string) => void;
}

export type Question = Pick<CustomDialogOption, 'title' | 'message'>;

/**
 * All dialogs of the application as one stack, the newest on top. Screens push requests; the one host above all screens
 * draws the first entry of `Stack$` and reports what the user does.
 */
@Injectable({ providedIn: 'root' })
export class DialogService {
  /** A request that equals one already in the stack is dropped: it is neither shown nor answered. */
  readonly CustomOptionsDialog = new Subject<CustomDialogOption>();
  /** Closes the dialog with that id without an answer. */
  readonly RemoveCustomOptionsDialogId = new Subject<string>();

  private readonly stack = new BehaviorSubject<readonly CustomDialogOption[]>([]);
  readonly Stack$ = this.stack.asObservable();

  private readonly context = inject(ApplicationContext);
  private readonly modals = inject(ModalSharedService);

  constructor() {
    this.CustomOptionsDialog.subscribe((request) => this.push(request));
    this.RemoveCustomOptionsDialogId.subscribe((id) => {
      const named = id && this.stack.value.find((request) => request.id === id);
      if (named) this.remove(named);
    });
  }

  get IsAsking(): boolean {
    return this.stack.value.length > 0;
  }

  /** The user has pressed a button of the dialog on top. */
  answer(label: string): void {
    const [shown] = this.stack.value;
    if (!shown) return;
    try {
      // Before the dialog goes, so that a follow-up question takes its place without a gap.
      shown.onAction?.(label);
    } finally {
      this.remove(shown);
    }
  }

  /** The user has tapped beside the dialog on top, or on its close sign. */
  cancel(): void {
    if (this.stack.value[0]?.cancelable) this.answer(DialogActionType.DISMISS);
  }

  /** For the end of a session: whoever has asked hears that nobody will answer. */
  dismissAll(): void {
    for (const request of this.stack.value) {
      request.onAction?.(DialogActionType.DISMISS);
      this.remove(request);
    }
  }

  /** Does nothing while another popup is open. */
  async alert(question: Question): Promise<void> {
    await this.ask(question, [okLabel()]);
  }

  /** False also while another popup is open. */
  async confirmation(question: Question): Promise<boolean> {
    const cancel = TranslationDirective.Translate(
      'global.messages.modal.buttons.cancel',
      null,
      'Cancel',
    );
    return (await this.ask(question, [okLabel(), cancel])) === okLabel();
  }

  private push(request: CustomDialogOption | null): boolean {
    if (!request || this.stack.value.some((other) => isSame(request, other))) return false;
    this.stack.next([request, ...this.stack.value]);
    return true;
  }

  private remove(request: CustomDialogOption): void {
    const rest = this.stack.value.filter((other) => other !== request);
    if (!rest.length) this.modals.DialogIsOpened = false;
    this.stack.next(rest);
  }

  private ask(question: Question, actions: string[]): Promise<string | null> {
    return new Promise((resolve) => {
      if (this.context.IsPopupOpened) return resolve(null);
      const onAction = (label: string) => {
        this.context.IsPopupOpened = false;
        resolve(label);
      };
      this.context.IsPopupOpened = this.push({ ...question, actions, cancelable: true, onAction });
      if (!this.context.IsPopupOpened) resolve(null);
    });
  }
}

function isSame(a: CustomDialogOption, b: CustomDialogOption): boolean {
  const sameText =
    a.title === b.title && a.message === b.message && a.article?.key === b.article?.key;
  return sameText || (!!a.id && a.id === b.id);
}

function okLabel(): string {
  return TranslationDirective.Translate('global.messages.modal.buttons.ok', null, 'Ok');
}
