/*
 * Follows unsaved edits from `watch` to the function that ends it, and checks who is asked
 * meanwhile: the user by a dialog, or the browser when a tab closes.
 */
import { TestBed } from '@angular/core/testing';
import { openUrl, PageLifeSource, Pages } from '@app/platform';
import { DialogService } from '../messages/dialogs';
import { UnsavedEdits } from './unsaved-edits';

it('asks about edits until the last screen that has any is gone', async () => {
  const edits = TestBed.inject(UnsavedEdits);
  const dialogs = TestBed.inject(DialogService);
  const [endFirst, endLast] = [true, true].map((hasEdits) => edits.watch(() => hasEdits, null));
  const mayLeave = edits.mayLeave();
  endFirst();
  expect(dialogs.IsAsking).toBe(true);
  // With the last edits gone the service closes its own question, and a question closed without
  // `quit` counts as staying.
  endLast();
  expect(dialogs.IsAsking).toBe(false);
  await expect(mayLeave).resolves.toBe(false);
});

it('asks nobody who leaves one page about what lies below it', async () => {
  const edits = TestBed.inject(UnsavedEdits);
  const [below, page, above] = [1, 2, 3].map(() => new PageLifeSource());
  // From `page`, at index 1, only `below` is left out. Edits held by `page`, by `above` or by no
  // page at all still count.
  TestBed.inject(Pages).history = [below, page, above].map((life) => ({ life }) as never);
  edits.watch(() => true, null, below);
  await expect(edits.mayLeave(page)).resolves.toBe(true);
  expect(edits.any).toBe(true);
  for (const life of [page, above, null]) {
    const end = edits.watch(() => true, null, life);
    expect(edits.anyFrom(page)).toBe(true);
    end();
  }
});

it('has the browser ask before a tab is closed, but not before a letter, which takes nothing away', async () => {
  vi.useFakeTimers();
  // `dispatchEvent` returns false once a listener has called `preventDefault`, so the negation
  // reads as "the browser asks".
  const asks = () => !window.dispatchEvent(new Event('beforeunload', { cancelable: true }));
  const edits = TestBed.inject(UnsavedEdits);
  const end = edits.watch(() => true, null);
  expect(asks()).toBe(true);
  const open = vi.spyOn(window, 'open').mockReturnValue(null);
  openUrl('mailto:help@example.com');
  expect(asks()).toBe(false);
  vi.advanceTimersByTime(1000);
  expect(asks()).toBe(true);
  end();
  expect(asks()).toBe(false);
  // What was stored may still be on its way.
  let arrive = (_: boolean) => {};
  edits.followSending(new Promise((resolve) => (arrive = resolve)));
  expect(asks()).toBe(true);
  arrive(true);
  // The sending is removed in a promise callback, which needs this asynchronous step to run.
  await vi.advanceTimersByTimeAsync(0);
  expect(asks()).toBe(false);
  open.mockRestore();
  vi.useRealTimers();
});
