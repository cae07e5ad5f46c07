/*
 * Checks how DialogService stacks questions, answers them and takes them back. Requests go in
 * through CustomOptionsDialog or the promise calls ask, askAnyway and confirmation, and Stack$
 * shows the open ones, newest first. The test plays the user with answer and cancel, which act on
 * the newest question.
 */
import { createEnvironmentInjector, EnvironmentInjector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ApplicationContext } from '../context/application-context';
import { ModalSharedService } from '../screens/modals';
import { type CustomDialogOption, DialogService, ownDialogs } from './dialogs';

describe('DialogService', () => {
  let dialogs: DialogService;
  let stack: string[];

  beforeEach(() => {
    dialogs = TestBed.inject(DialogService);
    dialogs.Stack$.subscribe((all) => (stack = all.map(({ title }) => title ?? '')));
  });

  // Returns the callback of this one question, so a test can see which of several was answered.
  function push(title: string, more: Partial<CustomDialogOption> = {}) {
    const onAction = vi.fn();
    const request = { title, actions: ['Cancel', 'Send'], cancelable: true, onAction, ...more };
    dialogs.CustomOptionsDialog.next(request);
    return onAction;
  }

  it('answers the newest question first, each once', () => {
    const older = push('A');
    const newer = push('B');
    expect(stack).toEqual(['B', 'A']);
    dialogs.answer('Send');
    // The callback gets the label and its position among the actions; cancelling gives 'DISMISS'
    // and -1.
    expect(newer).toHaveBeenCalledExactlyOnceWith('Send', 1);
    dialogs.cancel();
    expect(older).toHaveBeenCalledExactlyOnceWith('DISMISS', -1);
    expect(stack).toEqual([]);
  });

  it('drops a question that is already asked', () => {
    push('A', { message: 'Sure?' });
    push('A', { message: 'Sure?' });
    // Another message makes it another question, so it stays. The next one is dropped for its id
    // alone, though its title is new, and the two articles differ by key: four remain.
    push('A', { message: 'Really?', id: 'x' });
    push('B', { id: 'x' });
    push('', { article: { key: 'one', public: true } });
    push('', { article: { key: 'two', public: true } });
    expect(stack).toEqual(['', '', 'A', 'A']);
  });

  it('puts a follow-up question in the place of the answered one', () => {
    push('A', { onAction: () => push('Follow-up') });
    dialogs.answer('Send');
    expect(stack).toEqual(['Follow-up']);
  });

  it('tells two buttons apart that read alike', async () => {
    const actions = { leave: 'Zurück', undo: 'Zurück' };
    const answer = dialogs.ask({ title: 'A', actions, cancelable: true });
    // The label fits both, so the position decides: 1 is the second key, undo.
    dialogs.answer('Zurück', 1);
    await expect(answer).resolves.toBe('undo');
  });

  it('withdraws a question by its id without an answer', async () => {
    const modals = TestBed.inject(ModalSharedService);
    const actions = { send: 'Send' };
    const withdrawn = dialogs.ask({ id: 'a', title: 'A', actions, cancelable: true });
    const other = dialogs.askAnyway({ title: 'B', actions, cancelable: false });

    dialogs.RemoveCustomOptionsDialogId.next('a');
    // Does nothing: B is now the newest and not cancelable, so it stays open until it is answered.
    dialogs.cancel();
    await expect(withdrawn).resolves.toBeNull();
    expect([stack, modals.DialogIsOpened]).toEqual([['B'], true]);
    dialogs.answer('Send');
    await expect(other).resolves.toBe('send');
    expect(modals.DialogIsOpened).toBe(false);
  });

  it('takes the questions of a screen along that goes, and asks no more for it', async () => {
    const screen = createEnvironmentInjector([], TestBed.inject(EnvironmentInjector));
    // Run in the screen's injection context, which ties the questions to the life of that screen.
    const own = screen.runInContext(ownDialogs);
    const actions = { send: 'Send' };
    const ask = (title: string) => own.askAnyway({ title, actions, cancelable: false });
    const answered = ask('A');
    dialogs.answer('Send');
    await expect(answered).resolves.toBe('send');

    const open = ask('B');
    push('of another screen');
    screen.destroy();
    // Destroying the screen resolves its open question to null, and a later one gets null without
    // reaching the stack. The question pushed from elsewhere stays.
    await expect(open).resolves.toBeNull();
    await expect(ask('C')).resolves.toBeNull();
    expect(stack).toEqual(['of another screen']);
  });

  it('asks for one confirmation at a time', async () => {
    const first = dialogs.confirmation({ title: 'Quit?' });
    // Resolves to false at once and is never shown, while the first goes on waiting for its
    // answer.
    await expect(dialogs.confirmation({ title: 'Delete?' })).resolves.toBe(false);
    expect(stack).toEqual(['Quit?']);
    dialogs.answer('Ok');
    await expect(first).resolves.toBe(true);
    expect(TestBed.inject(ApplicationContext).IsPopupOpened).toBe(false);
  });
});
