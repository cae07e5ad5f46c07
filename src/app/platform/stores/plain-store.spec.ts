/*
 * Runs the store on an in-memory IndexedDB and plays several page loads within one test. Each
 * `start` makes a new store from what earlier ones left in the database and in localStorage, while
 * the earlier stores stay in use as other open pages. Leaving and coming back are played by
 * `pagehide` and `pageshow` events. Failures are played by replacing `indexedDB.open`, methods of
 * the object store or `EntriesDatabase.write`.
 */
import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { Capacitor } from '@capacitor/core';
import { IDBFactory } from 'fake-indexeddb';
import { EntriesDatabase } from './entries-database';
import { loadPlainStore, PlainStore } from './plain-store';

describe('PlainStore', () => {
  beforeEach(() => {
    // A new factory has no databases, so whatever a store finds was written in the same test.
    vi.stubGlobal('indexedDB', new IDBFactory());
    localStorage.clear();
  });
  afterEach(() => vi.restoreAllMocks());

  /** What a page finds that starts now. */
  async function start(): Promise<PlainStore> {
    // Without the reset, `inject` would give the same store again instead of one that has to read
    // everything anew.
    TestBed.resetTestingModule();
    await loadPlainStore();
    return TestBed.inject(PlainStore);
  }

  const leave = () => dispatchEvent(new Event('pagehide'));
  // Texts and flags are read by different methods. A flag of false stays false, and a key that is
  // missing gives undefined.
  const contents = (store: PlainStore) =>
    ['kept', 'changed', 'removed', 'flag'].map((key) => store.get(key) ?? store.getFlag(key));

  // The clearing must take effect before the values set after it, and the second flush must
  // replace or remove what the first wrote. The long text takes six million bytes.
  it('finds everything again after a restart, the latest value of each key', async () => {
    const first = await start();
    first.set('gone', 'x');
    first.clear();
    first.set('kept', 'é'.repeat(3_000_000));
    first.set('changed', 'old');
    first.set('removed', 'x');
    first.setFlag('flag', false);
    await first.flush();
    first.set('changed', 'new');
    first.remove('removed');
    await first.flush();

    const second = await start();
    expect(contents(second)).toEqual(['é'.repeat(3_000_000), 'new', undefined, false]);
    expect(second.has('gone')).toBe(false);
  });

  it('keeps what the database had not taken in when the page went', async () => {
    const first = await start();
    first.set('kept', 'x');
    first.set('changed', 'old');
    first.set('removed', 'x');
    await first.flush();

    // This write never settles, like one that is cut off when the page goes.
    const busy = vi
      .spyOn(EntriesDatabase.prototype, 'write')
      .mockReturnValue(new Promise(() => {}));
    first.set('changed', 'new');
    // Waits until 'new' has been handed to the database, so that the removal below comes while
    // that write is still open. The flag follows even after `pagehide`; all three changes must be
    // found by the next start.
    await vi.waitFor(() => expect(busy).toHaveBeenCalled());
    first.remove('removed');
    leave();
    first.setFlag('flag', true);
    busy.mockRestore();

    const second = await start();
    expect(contents(second)).toEqual(['x', 'new', undefined, true]);
    await second.flush();
    // With localStorage empty, the third start can have its values only from the database.
    expect(localStorage.length).toBe(0);
    expect(contents(await start())).toEqual(['x', 'new', undefined, true]);
  });

  it('takes over what another page left unwritten, once', async () => {
    const [first, second] = [await start(), await start()];
    // Only the first write hangs; later ones, from either store, reach the database.
    vi.spyOn(EntriesDatabase.prototype, 'write').mockReturnValueOnce(new Promise(() => {}));
    for (const key of ['kept/a', 'kept/b']) first.set(key, 'left');
    leave();
    dispatchEvent(new Event('pageshow'));
    await second.load('kept/a');
    // Keys under 'kept/' are read only when asked for, and only 'kept/a' was. The third start
    // shows that 'kept/b' is not lost for that, and that the value left behind doesn't come back
    // over 'newer'.
    expect([second.get('kept/a'), second.get('kept/b')]).toEqual(['left', undefined]);
    second.set('kept/a', 'newer');
    await second.flush();
    const third = await start();
    await third.load('kept/');
    expect([third.get('kept/a'), third.get('kept/b')]).toEqual(['newer', 'left']);
  });

  it('leaves alone what another page has taken over, when the browser brings back this one', async () => {
    const [first, second] = [await start(), await start()];
    leave();
    for (const key of ['kept/a', 'kept/b']) first.set(key, 'left');
    await first.flush();
    dispatchEvent(new Event('pageshow'));
    await second.load('kept/a');
    second.set('kept/a', 'newer');
    await second.flush();
    // The first store still has its old 'left' for 'kept/a'. Writing its own 'kept/c' must not
    // write that value again over 'newer'.
    first.set('kept/c', 'own');
    await first.flush();
    const third = await start();
    await third.load('kept/');
    expect(['a', 'b', 'c'].map((key) => third.get(`kept/${key}`))).toEqual([
      'newer',
      'left',
      'own',
    ]);
  });

  it('goes on in memory, and over a reload, where the browser refuses a database', async () => {
    vi.spyOn(console, 'warn').mockReturnValue();
    vi.spyOn(indexedDB, 'open').mockImplementation(() => {
      throw new DOMException('private window', 'SecurityError');
    });
    const first = await start();
    first.set('kept', 'x');
    await first.flush();
    expect(first.get('kept')).toBe('x');
    leave();
    // The database is still refused here, so the value must have come by another way.
    expect((await start()).get('kept')).toBe('x');
  });

  it('lets the application start when the database opens and then never answers', async () => {
    vi.spyOn(console, 'warn').mockReturnValue();
    // A bare object never calls `onsuccess` or `onerror`, so the read ends only by the limit of
    // 5000 ms in `inTime`, which the 6000 ms below pass.
    vi.spyOn(IDBObjectStore.prototype, 'getAll').mockReturnValue({} as IDBRequest);
    vi.useFakeTimers();
    const starting = start();
    await vi.advanceTimersByTimeAsync(6000);
    vi.useRealTimers();
    const store = await starting;
    store.set('kept', 'x');
    expect(store.get('kept')).toBe('x');
  });

  it('asks a phone again that is too busy to open its database', async () => {
    vi.spyOn(Capacitor, 'isNativePlatform').mockReturnValue(true);
    const first = await start();
    first.set('kept', 'x');
    await first.flush();
    // Only the first request stays silent. It is given up after 5000 ms, and the 7000 ms below
    // leave 2000 for another try, which gets the real database.
    vi.spyOn(indexedDB, 'open').mockReturnValueOnce({} as IDBOpenDBRequest);
    vi.useFakeTimers();
    const starting = start();
    await vi.advanceTimersByTimeAsync(7000);
    vi.useRealTimers();
    expect((await starting).get('kept')).toBe('x');
  });

  it('leaves to the next start what a phone cannot read, until somebody else signs in', async () => {
    vi.spyOn(Capacitor, 'isNativePlatform').mockReturnValue(true);
    vi.spyOn(console, 'warn').mockReturnValue();
    const first = await start();
    first.set('kept', 'x');
    first.set('changed', 'old');
    await first.flush();
    // Starts while every opening fails, with a minute of simulated time for repeated tries to run
    // out. Then the database works again, so later flushes can reach it.
    const startUnread = async () => {
      const full = vi.spyOn(indexedDB, 'open').mockImplementation(() => {
        throw new DOMException('disk full', 'UnknownError');
      });
      vi.useFakeTimers();
      const starting = start();
      await vi.advanceTimersByTimeAsync(60_000);
      vi.useRealTimers();
      full.mockRestore();
      return starting;
    };

    const second = await startUnread();
    second.set('changed', 'new');
    second.set('kept/note', 'x');
    expect([second.isRead, second.get('changed')]).toEqual([false, 'new']);
    await second.flush();
    const third = await start();
    // The unread store must not write 'new' over the 'old' it never saw, but the note under
    // 'kept/' is written.
    expect([third.isRead, ...contents(third).slice(0, 2)]).toEqual([true, 'x', 'old']);
    await third.load('kept/');
    expect(third.get('kept/note')).toBe('x');

    const fourth = await startUnread();
    // Once emptied, the store no longer has to spare what it couldn't read: 'kept' is gone and
    // 'new' is written.
    fourth.clear();
    fourth.set('changed', 'new');
    await fourth.flush();
    expect(contents(await start()).slice(0, 2)).toEqual([undefined, 'new']);
  });

  it('writes the other values when one is too large', async () => {
    const put = IDBObjectStore.prototype.put;
    // Failing at one value makes `write` fall back to a transaction for each entry, where
    // 'changed' fails alone and 'kept' gets through.
    vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(function (
      this: IDBObjectStore,
      value: unknown,
      key,
    ) {
      if (value === 'too large') throw new DOMException('disk full', 'QuotaExceededError');
      return put.call(this, value, key);
    });
    const first = await start();
    first.set('changed', 'too large');
    first.set('kept', 'x');
    await first.flush();
    // With it, the journal.
    localStorage.clear();
    expect(contents(await start())).toEqual(['x', undefined, undefined, undefined]);
  });
});
