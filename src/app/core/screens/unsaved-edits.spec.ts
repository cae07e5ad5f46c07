import { TestBed } from '@angular/core/testing';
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
