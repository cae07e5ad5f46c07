import { Injectable } from '@angular/core';
import { type Changes, EntriesDatabase, type Entry } from './entries-database';
import { takeJournals, WriteBehind } from './write-behind';

let loaded: { entries: Map<string, Entry>; behind: WriteBehind } | undefined;

/**
 * Texts and flags that survive a restart, read from memory and written to the database behind it. Whoever has the
 * device can read them: no secrets here.
 */
@Injectable({ providedIn: 'root' })
export class PlainStore {
  private readonly entries = loaded?.entries ?? new Map<string, Entry>();
  private readonly behind = loaded?.behind;

  get(key: string): string | undefined {
    const value = this.entries.get(key);
    return typeof value === 'string' ? value : undefined;
  }

  set(key: string, text: string): void {
    this.change({ emptied: false, entries: new Map([[key, text]]) });
  }

  getFlag(key: string): boolean | undefined {
    const value = this.entries.get(key);
    return typeof value === 'boolean' ? value : undefined;
  }

  setFlag(key: string, flag: boolean): void {
    this.change({ emptied: false, entries: new Map([[key, flag]]) });
  }

  has(key: string): boolean {
    return this.entries.has(key);
  }

  remove(key: string): void {
    this.change({ emptied: false, entries: new Map([[key, undefined]]) });
  }

  clear(): void {
    this.change({ emptied: true, entries: new Map() });
  }

  /** Settles when the database has taken in, or refused, everything written so far. */
  flush(): Promise<void> {
    return this.behind?.flush() ?? Promise.resolve();
  }

  private change(changes: Changes): void {
    apply(changes, this.entries);
    this.behind?.add(changes);
  }
}

export async function loadPlainStore(): Promise<void> {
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
  loaded = { entries, behind };
}

function apply(changes: Changes, entries: Map<string, Entry>): void {
  if (changes.emptied) entries.clear();
  for (const [key, value] of changes.entries) {
    if (value === undefined) entries.delete(key);
    else entries.set(key, value);
  }
}
