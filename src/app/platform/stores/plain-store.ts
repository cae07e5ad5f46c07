import { inject, Injectable, NgZone } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { firstValueFrom, timer } from 'rxjs';
import { type Changes, EntriesDatabase, type Entry, KEPT } from './entries-database';
import { TabEntries } from './tab-entries';
import { takeJournals, WriteBehind } from './write-behind';

export { KEPT };

/** Milliseconds, after which a database that has not answered is asked again. */
const AGAIN = 1000;

/** So often a phone that starts is asked. In the morning it may be busy for long, and what it holds is needed on site. */
const ATTEMPTS = 4;

let loaded:
  | {
      entries: Map<string, Entry>;
      database: EntriesDatabase;
      behind: WriteBehind;
      tab?: TabEntries;
      isRead: boolean;
    }
  | undefined;

/**
 * Texts and flags that survive a restart, read from memory and written to the database behind it. Whoever has the
 * device can read them: no secrets here.
 *
 * The tabs of a browser share the database, and each may belong to somebody else. So the entries that say who is signed
 * in stay in the tab, and all others bear that user's id: nobody finds those of another.
 *
 * What `KEPT` begins outlives all of that, and has to be told apart by its own name. It is there once it was loaded.
 */
@Injectable({ providedIn: 'root' })
export class PlainStore {
  private readonly entries = loaded?.entries ?? new Map<string, Entry>();
  private readonly database = loaded?.database;
  private readonly behind = loaded?.behind;
  private readonly tab = loaded?.tab;
  private readonly zone = inject(NgZone);
  /**
   * False when a phone hasn't said what it holds. It keeps that for the next start: until the store is emptied, all that
   * is written lasts as long as the application runs, except what `KEPT` begins.
   */
  isRead = loaded?.isRead ?? true;

  get(key: string): string | undefined {
    const value = this.read(key);
    return typeof value === 'string' ? value : undefined;
  }

  set(key: string, text: string): void {
    const { tab } = this;
    if (!tab?.holds(key)) return this.write([[this.place(key), text]]);
    const before = tab.owner;
    tab.set(key, text);
    // Somebody has signed in. What the same person has left here another time is out of date.
    if (tab.owner !== before) this.write(this.removals());
  }

  getFlag(key: string): boolean | undefined {
    const value = this.read(key);
    return typeof value === 'boolean' ? value : undefined;
  }

  setFlag(key: string, flag: boolean): void {
    this.write([[this.place(key), flag]]);
  }

  has(key: string): boolean {
    return this.read(key) !== undefined;
  }

  remove(key: string): void {
    if (this.tab?.holds(key)) this.tab.remove(key);
    else this.write([[this.place(key), undefined]]);
  }

  clear(): void {
    if (!this.tab) return this.change({ emptied: true, entries: new Map() });
    this.write(this.removals());
    this.tab.clear();
  }

  /** Settles when the database has taken in, or refused, everything written so far. */
  flush(): Promise<void> {
    return this.behind?.flush() ?? Promise.resolve();
  }

  /** Reads what begins so, as other tabs have left it by now. Takes as long as the device does. */
  async load(beginning: string): Promise<void> {
    const { database, behind, entries } = this;
    if (!database || !behind) return;
    await behind.takeOver(beginning);
    const stored = await database.read(beginning).catch(() => null);
    if (!stored) {
      await firstValueFrom(timer(AGAIN));
      return this.load(beginning);
    }
    for (const place of [...entries.keys()]) if (place.startsWith(beginning)) entries.delete(place);
    for (const [place, value] of stored) entries.set(place, value);
    apply(behind.unwritten, entries);
  }

  /** Whether the device has taken in all that begins so. */
  async holds(beginning: string): Promise<boolean> {
    await this.flush();
    const unwritten = this.behind?.unwritten.entries.keys() ?? [];
    return ![...unwritten].some((place) => place.startsWith(beginning));
  }

  /** Of what was loaded. */
  keys(beginning: string): string[] {
    return [...this.entries.keys()].filter((place) => place.startsWith(beginning));
  }

  private read(key: string): Entry | undefined {
    return this.tab?.holds(key) ? this.tab.get(key) : this.entries.get(this.place(key));
  }

  private place(key: string): string {
    return this.tab && !key.startsWith(KEPT) ? `${this.tab.owner}/${key}` : key;
  }

  private removals(): [string, undefined][] {
    return this.keys(this.place('')).map((place) => [place, undefined]);
  }

  private write(entries: [string, Entry | undefined][]): void {
    this.change({ emptied: false, entries: new Map(entries) });
  }

  private change(changes: Changes): void {
    apply(changes, this.entries);
    this.isRead ||= changes.emptied;
    const lasting = [...changes.entries].filter(([key]) => this.isRead || key.startsWith(KEPT));
    // No screen looks different when the database answers.
    this.zone.runOutsideAngular(() => this.behind?.add({ ...changes, entries: new Map(lasting) }));
  }
}

/** `session` names the entries that say who is signed in, first the one that holds the user's id. */
export async function loadPlainStore(session: readonly string[] = []): Promise<void> {
  const database = new EntriesDatabase('plain-store');
  const behind = new WriteBehind(database);
  const isPhone = Capacitor.isNativePlatform();
  const stored = await readPatiently(database, isPhone ? ATTEMPTS : 1);
  const entries = stored ?? new Map<string, Entry>();
  // A browser's entries name their user, so none is taken for what is missing.
  let isRead = !!stored || !isPhone;
  try {
    const left = takeJournals();
    apply(left, entries);
    isRead ||= left.emptied;
    behind.add(left);
  } catch (error) {
    console.warn('What the last page left unwritten is lost:', error);
  }
  const tab = session.length > 0 && !isPhone ? new TabEntries(session) : undefined;
  loaded = { entries, database, behind, tab, isRead };
}

async function readPatiently(
  database: EntriesDatabase,
  attempts: number,
): Promise<Map<string, Entry> | undefined> {
  try {
    return await database.read();
  } catch (error) {
    if (attempts > 1) {
      await firstValueFrom(timer(AGAIN));
      return readPatiently(database, attempts - 1);
    }
    console.warn('The plain store starts empty:', error);
    return undefined;
  }
}

function apply(changes: Changes, entries: Map<string, Entry>): void {
  if (changes.emptied) {
    for (const place of [...entries.keys()]) if (!place.startsWith(KEPT)) entries.delete(place);
  }
  for (const [key, value] of changes.entries) {
    if (value === undefined) entries.delete(key);
    else entries.set(key, value);
  }
}
