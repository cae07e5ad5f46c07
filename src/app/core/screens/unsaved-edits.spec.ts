import { TestBed } from '@angular/core/testing';
import { PageLifeSource, Pages } from '@app/platform';
import { DialogService } from '../messages/dialogs';
import { UnsavedEdits } from './unsaved-edits';

it('asks about edits until the last screen that has any is gone', async () => {
  const edits = TestBed.inject(UnsavedEdits);
  const dialogs = TestBed.inject(DialogService);
  const [endFirst, endLast] = [true, true].map((hasEdits) => edits.watch(() => hasEdits, null));
  const mayLeave = edits.mayLeave();
  endFirst();
  expect(dialogs.IsAsking).toBe(true);
  endLast();
  expect(dialogs.IsAsking).toBe(false);
  await expect(mayLeave).resolves.toBe(false);
});

it('asks nobody who leaves one page about what lies below it', async () => {
  const edits = TestBed.inject(UnsavedEdits);
  const [below, page, above] = [1, 2, 3].map(() => new PageLifeSource());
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
