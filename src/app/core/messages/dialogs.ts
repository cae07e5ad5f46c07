import { DestroyRef, inject, Injectable } from '@angular/core';
import { BehaviorSubject, filter, firstValueFrom, Subject } from 'rxjs';
import { DialogActionType } from '@app/model';
import { ModalSharedService } from '../screens/modals';
import { TranslationDirective } from '../translation/translate';
import type { BusDialog } from './bus';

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
  /** Those of them after which something is lost for good. */
  destroys?: string[];
  /** The large, filled one: what loses nothing. The first that doesn't destroy when missing; null for none. */
  main?: string | null;
  cancelable: boolean;
  error?: boolean;
  /** Called once, with the pressed label and its place, or with "DISMISS" when the user cancels. */
  onAction?: (label: string, place: number) => void;
}

/** What it gives is the name of the pressed button: two that read alike in some language stay two. */
export interface Question<Action extends string = string> extends Omit<
  CustomDialogOption,
  'actions' | 'destroys' | 'main' | 'onAction'
> {
  /** Labels of the buttons by their names, in their order. */
  actions: Readonly<Record<Action, string>>;
  destroys?: readonly NoInfer<Action>[];
  main?: NoInfer<Action> | null;
}

type Answer<Action extends string> = Action | `${DialogActionType.DISMISS}`;

type Text = Pick<CustomDialogOption, 'title' | 'message'>;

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
  answer(label: string, place = this.stack.value[0]?.actions.indexOf(label)): void {
    const [shown] = this.stack.value;
    if (!shown) return;
    try {
      // Before the dialog goes, so that a follow-up question takes its place without a gap.
      shown.onAction?.(label, place);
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
      request.onAction?.(DialogActionType.DISMISS, -1);
      this.remove(request);
    }
  }

  /**
   * One question at a time. Gives the name of the pressed button, or "DISMISS" when the user cancels; null when nobody
   * could answer, for another question is open or this one was withdrawn. It is when `asker` goes.
   */
  async ask<Action extends string>(
    question: Question<Action>,
    asker?: DestroyRef,
  ): Promise<Answer<Action> | null> {
    return this.modals.DialogIsOpened ? null : this.askAnyway(question, asker);
  }

  /** The same, on top of a question that is open: for what the user has to know. */
  askAnyway<Action extends string>(
    question: Question<Action>,
    asker?: DestroyRef,
  ): Promise<Answer<Action> | null> {
    return this.modals.questions.during(() => this.answerTo(question, asker));
  }

  /** Does nothing while a question, a picker or a popup is open. */
  async alert(text: Text): Promise<void> {
    await this.askAlone(text, { ok: okLabel() });
  }

  /** False also while a question, a picker or a popup is open. */
  async confirmation(text: Text, asker?: DestroyRef): Promise<boolean> {
    const cancel = TranslationDirective.Translate(
      'global.messages.modal.buttons.cancel',
      null,
      'Cancel',
    );
    return (await this.askAlone(text, { ok: okLabel(), cancel }, asker)) === 'ok';
  }

  private async askAlone(
    text: Text,
    actions: Record<string, string>,
    asker?: DestroyRef,
  ): Promise<string | null> {
    const { IsPopupOpened } = this.modals;
    return IsPopupOpened ? null : this.askAnyway({ ...text, actions, cancelable: true }, asker);
  }

  private async answerTo<Action extends string>(
    { actions, destroys, main, ...question }: Question<Action>,
    asker?: DestroyRef,
  ): Promise<Answer<Action> | null> {
    if (asker?.destroyed) return null;
    let answer: Answer<Action> | null = null;
    const names = Object.keys(actions) as Action[];
    const request: CustomDialogOption = {
      ...question,
      actions: names.map((name) => actions[name]),
      destroys: destroys?.map((name) => actions[name]),
      main: main && actions[main],
      onAction: (_, place) => (answer = names[place] ?? DialogActionType.DISMISS),
    };
    this.push(request);
    const forget = asker?.onDestroy(() => this.remove(request));
    await firstValueFrom(this.stack.pipe(filter((all) => !all.includes(request))));
    forget?.();
    return answer;
  }

  private push(request: CustomDialogOption | null): void {
    if (!request || this.stack.value.some((other) => isSame(request, other))) return;
    this.stack.next([request, ...this.stack.value]);
  }

  private remove(request: CustomDialogOption): void {
    this.stack.next(this.stack.value.filter((other) => other !== request));
  }
}

export type Dialogs = Pick<DialogService, 'ask' | 'askAnyway' | 'confirmation'>;

/** For a component and what it provides: its questions go with it, and nobody is asked afterwards. */
export function ownDialogs(): Dialogs {
  const [dialogs, asker] = [inject(DialogService), inject(DestroyRef)];
  return {
    ask: (question) => dialogs.ask(question, asker),
    askAnyway: (question) => dialogs.askAnyway(question, asker),
    confirmation: (text) => dialogs.confirmation(text, asker),
  };
}

/** Asks what came over the bus. Gives what the pressed button stands for. */
export async function askFromBus(
  dialogs: Dialogs,
  { title, content, actions, cancelable }: BusDialog,
): Promise<DialogActionType | undefined> {
  const labels = Object.fromEntries(actions.map(({ type, label }) => [type, label]));
  const question = { title, message: content, actions: labels, cancelable };
  const answer = await dialogs.askAnyway(question);
  return actions.find(({ type }) => type === answer)?.type;
}

function isSame(a: CustomDialogOption, b: CustomDialogOption): boolean {
  const sameText =
    a.title === b.title && a.message === b.message && a.article?.key === b.article?.key;
  return sameText || (!!a.id && a.id === b.id);
}

function okLabel(): string {
  return TranslationDirective.Translate('global.messages.modal.buttons.ok', null, 'Ok');
}
