/*
 * Runs the toast service on fake timers, so that the 50 ms before a toast appears and the time it
 * stays can be checked to the millisecond. The tests add messages, move the clock and compare the
 * texts in `Collection`. Visibility of the page, the router and open windows are simulated where a
 * test depends on them.
 */
import { TestBed } from '@angular/core/testing';
import { ModalKey, Severity, ToastMessage } from '@app/model';
import { RouterService } from '../router-service';
import { ModalSharedService } from '../screens/modals';
import { TranslationStoreService } from '../translation/store';
import { ToastsService } from './toasts';

describe('ToastsService', () => {
  let toasts: ToastsService;
  const shown = () => toasts.Collection.map(({ Message }) => Message);

  beforeEach(() => {
    vi.useFakeTimers();
    toasts = TestBed.inject(ToastsService);
  });
  afterEach(() => vi.useRealTimers());

  it('shows a toast after 50 ms, for as long as it lasts', () => {
    const onRemove = vi.fn();
    const toast = Object.assign(new ToastMessage('Saved', Severity.Success, 3000), { onRemove });
    toasts.AddMessage(toast);
    vi.advanceTimersByTime(49);
    expect(shown()).toEqual([]);
    vi.advanceTimersByTime(1);
    // Kept to prove that removal emits a new array instead of changing this one, which subscribers
    // of `Collection$` rely on to notice it.
    const before = toasts.Collection;
    expect(shown()).toEqual(['Saved']);

    vi.advanceTimersByTime(2999);
    expect(onRemove).not.toHaveBeenCalled();
    vi.advanceTimersByTime(1);
    expect(toasts.Collection).toEqual([]);
    expect(toasts.Collection).not.toBe(before);
    expect(onRemove).toHaveBeenCalledExactlyOnceWith(toast);
  });

  it('drops a text that is already shown, unless forced', () => {
    const add = (force?: boolean) => toasts.AddMessage(new ToastMessage('Alarm'), force);
    // Both are accepted because a text is compared only with toasts already shown, and the first
    // still waits out its 50 ms. Later the plain one is refused and the forced one makes three.
    expect([add(), add()]).toEqual([true, true]);
    vi.advanceTimersByTime(100);
    expect([add(), add(true)]).toEqual([false, true]);
    vi.advanceTimersByTime(50);
    expect(shown()).toEqual(['Alarm', 'Alarm', 'Alarm']);
  });

  it('shows a text that is told once more for its whole time again', () => {
    const tell = () => toasts.AddMessage(new ToastMessage('Broken', Severity.Error, 3000));
    tell();
    vi.advanceTimersByTime(3000);
    // The first toast appeared at 50 ms and would go at 3050. Told again at 3000, it gets its full
    // 3000 ms anew and goes at 6000.
    tell();
    vi.advanceTimersByTime(2999);
    expect(shown()).toEqual(['Broken']);
    vi.advanceTimersByTime(1);
    expect(shown()).toEqual([]);
  });

  it('counts the time of a toast only while somebody can read it', () => {
    // The getter and the event have to change together: the event alone would report the old
    // state.
    const hidden = vi.spyOn(document, 'hidden', 'get');
    const turn = (isHidden: boolean) => {
      hidden.mockReturnValue(isHidden);
      document.dispatchEvent(new Event('visibilitychange'));
    };
    const tell = (text: string) => toasts.AddMessage(new ToastMessage(text, Severity.Error, 3000));
    tell('Refused');
    vi.advanceTimersByTime(2000);
    // Hiding stops the timer of "Refused", which had about a second left. "Alarm" is inserted
    // while hidden and gets no timer. On return both start with their full 3000 ms, so they go
    // together.
    turn(true);
    tell('Alarm');
    vi.advanceTimersByTime(60_000);
    expect(shown()).toEqual(['Refused', 'Alarm']);

    turn(false);
    vi.advanceTimersByTime(2999);
    expect(shown()).toEqual(['Refused', 'Alarm']);
    vi.advanceTimersByTime(1);
    expect(shown()).toEqual([]);
    hidden.mockRestore();
  });

  it('calls back once, although the callback removes the toast again', () => {
    // The nested call finds nothing, since the toast leaves the list before its callback runs. The
    // same holds for its end timer, if that still fires.
    const onRemove = vi.fn(({ Id }: ToastMessage) => toasts.RemoveMessage(Id));
    const toast = Object.assign(new ToastMessage('Alarm'), { onRemove });
    toasts.AddMessage(toast);
    vi.advanceTimersByTime(50);
    toasts.RemoveMessage(toast.Id);
    vi.runAllTimers();
    expect(onRemove).toHaveBeenCalledOnce();
  });

  it('looks texts up, except those of errors, and keeps a lasting error', () => {
    TranslationStoreService.TranslationValues = { x: 'Done' };
    toasts.Success('x');
    // `Error` doesn't translate by default, so "x" stays "x" although it has a translation.
    toasts.Error('x');
    toasts.ErrorTranslated('gone', null, 'No robot {0}', true);
    vi.advanceTimersByTime(50);
    expect(shown()).toEqual(['Done', 'x', 'No robot {0}']);
    vi.advanceTimersByTime(5000);
    expect(shown()).toEqual(['No robot {0}']);
    TranslationStoreService.TranslationValues = null;
  });

  it('tells of a cloud that is being updated on a page, but never leads away from an open window', () => {
    const open = vi
      .spyOn(TestBed.inject(RouterService), 'navigateToUnavailable')
      .mockResolvedValue(true);
    const url = vi.spyOn(TestBed.inject(RouterService), 'url', 'get').mockReturnValue('/a');
    const below = vi.spyOn(TestBed.inject(RouterService), 'staysBelow', 'get');
    below.mockReturnValue(true);
    const modals = TestBed.inject(ModalSharedService);
    const window = { Close: () => {} };
    // An open window makes `Failure` use a toast. The address isn't remembered then, so the same
    // "/a" can still lead to the page once the window is closed.
    modals.setInterface(window, ModalKey.ArticleViewerComponent);
    toasts.Failure({ status: 503 });
    vi.advanceTimersByTime(50);
    expect(shown()).toEqual([expect.stringContaining('are being updated')]);
    expect(open).not.toHaveBeenCalled();

    modals.deleteInterface(ModalKey.ArticleViewerComponent, window);
    toasts.FailureOf('RobotData/Cycles', { status: 503 });
    vi.advanceTimersByTime(50);
    expect(open).toHaveBeenCalledOnce();
    // That one is the toast from before; the failure that opened the page has added none.
    expect(shown()).toHaveLength(1);

    // A page that asks again when it is shown, and the login page, which would go with what has been typed there.
    for (const [address, isBelow] of [
      ['/a', true],
      ['/login', false],
    ] as const) {
      // Lets the previous toast run out first. Otherwise the equal text would be dropped, and the
      // old toast would satisfy the check by itself.
      vi.advanceTimersByTime(10_000);
      url.mockReturnValue(address);
      below.mockReturnValue(isBelow);
      toasts.Failure({ status: 503 });
      vi.advanceTimersByTime(50);
      expect(shown()).toEqual([expect.stringContaining('are being updated')]);
      expect(open).toHaveBeenCalledOnce();
    }
  });
});
