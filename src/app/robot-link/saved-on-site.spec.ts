/*
 * Runs against an in-memory IndexedDB and checks that a noted change outlives both a cleared store
 * and a second start.
 */
import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { PlainStore } from '@app/platform';
import { loadPlainStore } from '@app/platform/stores/plain-store';
import { SavedOnSite } from './saved-on-site';

it('still knows of a change on site after a sign-in and a restart', async () => {
  const start = async () => {
    // Makes TestBed build new instances, so the second start doesn't reuse the first one's
    // services.
    TestBed.resetTestingModule();
    await loadPlainStore();
    return { saved: TestBed.inject(SavedOnSite), store: TestBed.inject(PlainStore) };
  };
  const hourAgo = new Date(Date.now() - 3_600_000).toISOString();
  const first = await start();
  first.saved.note('VL204518');
  // Each sign-in and each update does so.
  first.store.clear();
  expect(first.saved.isAfter(hourAgo, 'VL204518')).toBe(true);
  await first.store.flush();

  const { saved, store } = await start();
  // The constructor of SavedOnSite doesn't await its loading, so the note may appear only after a
  // while.
  await vi.waitFor(() => expect(saved.isAfter(hourAgo, 'VL204518')).toBe(true));
  // Without a note, no date counts as older.
  expect(saved.isAfter(hourAgo, 'VL204733')).toBe(false);
  await store.flush();
});
