import { inject, Injectable, NgZone } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { type Changes, EntriesDatabase, type Entry } from './entries-database';
import { TabEntries } from './tab-entries';
import { takeJournals, WriteBehind } from './write-behind';

let loaded: { entries: Map<string, Entry>; behind: WriteBehind; tab?: TabEntries } | undefined;

/**
 * Texts and flags that survive a restart, read from memory and written to the database behind it. Whoever has the
 * device can read them: no secrets here.
 *
 * The tabs of a browser share the database, and each may belong to somebody else. So the entries that say who is signed
 * in stay in the tab, and all others bear that user's id: nobody finds those of another.
 */
@Injectable({ providedIn: 'root' })
export class PlainStore {
  private readonly entries = loaded?.entries ?? new Map<string, Entry>();
  private readonly behind = loaded?.behind;
  private readonly tab = loaded?.tab;
  private readonly zone = inject(NgZone);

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

  private read(key: string): Entry | undefined {
    return this.tab?.holds(key) ? this.tab.get(key) : this.entries.get(this.place(key));
  }

  private place(key: string): string {
    return this.tab ? `${this.tab.owner}/${key}` : key;
  }

  private removals(): [string, undefined][] {
    const own = this.place('');
    return [...this.entries.keys()]
      .filter((place) => place.startsWith(own))
      .map((place) => [place, undefined]);
  }

  private write(entries: [string, Entry | undefined][]): void {
    this.change({ emptied: false, entries: new Map(entries) });
  }

  private change(changes: Changes): void {
    apply(changes, this.entries);
    // No screen looks different when the database answers.
    this.zone.runOutsideAngular(() => this.behind?.add(changes));
  }
}

/** `session` names the entries that say who is signed in, first the one that holds the user's id. */
export async function loadPlainStore(session: readonly string[] = []): Promise<void> {
  const database = new EntriesDatabase('plain-store');
  const behind = new WriteBehind(database);
  const entries = await database.read().catch((error: unknown) => {
    console.warn('The plain store starts empty:', error);
    return new Map<string, Entry>();
  });
  try {
    const left = takeJournals();
    apply(left, entries);
    behind.add(left);
  } catch (error) {
    console.warn('What the last page left unwritten is lost:', error);
  }
  const isShared = session.length > 0 && !Capacitor.isNativePlatform();
  loaded = { entries, behind, tab: isShared ? new TabEntries(session) : undefined };
}

function apply(changes: Changes, entries: Map<string, Entry>): void {
  if (changes.emptied) entries.clear();
  for (const [key, value] of changes.entries) {
    if (value === undefined) entries.delete(key);
    else entries.set(key, value);
  }
}
