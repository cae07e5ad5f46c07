import {
  combine,
  type Changes,
  type EntriesDatabase,
  type Entry,
  nothing,
} from './entries-database';

const journals = 'plain-store.unwritten.';

interface Journal {
  time: number;
  emptied: boolean;
  /** Null for a removed entry. */
  entries: [string, Entry | null][];
}

/**
 * Brings changes to the database, in order. A page that goes may take the database's unfinished
 * work with it; so it leaves what isn't confirmed in a journal, which is written at once, and the
 * next start takes that up. What the database refuses goes there, too.
 */
export class WriteBehind {
  private waiting = nothing();
  private underway = nothing();
  private work?: Promise<void>;
  private leaving = false;
  private readonly journal = journals + crypto.getRandomValues(new Uint32Array(1))[0];
  /** What lies in the journal. */
  private journalled?: Changes['entries'];

  constructor(private readonly database: EntriesDatabase) {
    addEventListener('pagehide', () => {
      this.leaving = true;
      this.writeJournal();
      database.leave();
    });
    addEventListener('pageshow', () => {
      this.leaving = false;
      database.comeBack();
    });
    document.addEventListener('visibilitychange', () => {
      if (document.hidden) this.writeJournal();
    });
  }

  add(changes: Changes): void {
    this.waiting = combine(this.waiting, changes);
    if (this.leaving) this.writeJournal();
    void this.flush();
  }

  /** Brings to the database what other pages have left unwritten of all that begins so. */
  async takeOver(beginning: string): Promise<void> {
    this.leaveTaken();
    try {
      const left = takeJournals(beginning, this.journal);
      if (!left.entries.size) return;
      this.waiting = combine(left, this.unwritten);
    } catch {
      // A browser that allows no journals has none.
      return;
    }
    await this.flush();
  }

  /** What another page has taken from the journal is that page's own, which may have changed it since. */
  private leaveTaken(): void {
    if (!this.journalled) return;
    const journal = localStorage.getItem(this.journal);
    const left = new Map(journal ? (JSON.parse(journal) as Journal).entries : []);
    const { entries } = this.waiting;
    for (const [key, value] of this.journalled) {
      if (!left.has(key) && entries.get(key) === value) entries.delete(key);
    }
  }

  /** What the database hasn't taken in yet, or has refused. */
  get unwritten(): Changes {
    return combine(this.underway, this.waiting);
  }

  /** Settles when the database has everything, or has refused it. */
  flush(): Promise<void> {
    this.work ??= this.write();
    return this.work;
  }

  private async write(): Promise<void> {
    // A burst of changes goes together.
    await Promise.resolve();
    try {
      this.leaveTaken();
      while (this.waiting.emptied || this.waiting.entries.size > 0) {
        this.underway = this.waiting;
        this.waiting = nothing();
        const refused = await this.database.write(this.underway);
        this.underway = nothing();
        if (refused.emptied || refused.entries.size > 0) {
          // They are tried again with the next change. A phone that ends the application doesn't say so before.
          this.waiting = combine(refused, this.waiting);
          this.writeJournal();
          return;
        }
      }
      if (this.journalled) localStorage.removeItem(this.journal);
      this.journalled = undefined;
    } finally {
      // In the same step as the last look at what waits: a change that comes next must start new work.
      this.work = undefined;
    }
  }

  private writeJournal(): void {
    const { emptied, entries } = this.unwritten;
    if (!emptied && entries.size === 0) return;
    const bySize = [...entries].sort(([, a], [, b]) => `${a}`.length - `${b}`.length);
    // The journal holds less than the database: the largest texts, lists that can be asked for again, stay out.
    for (let kept = bySize.length; kept >= 0; kept--) {
      try {
        const journal = { time: Date.now(), emptied, entries: bySize.slice(0, kept) };
        localStorage.setItem(this.journal, JSON.stringify(journal));
        this.journalled = new Map(journal.entries);
        return;
      } catch {
        continue;
      }
    }
  }
}

/** What other pages left unwritten of all that begins so, the oldest first. The rest stays in their journals. */
export function takeJournals(beginning = '', own = ''): Changes {
  return Object.keys(localStorage)
    .filter((key) => key.startsWith(journals) && key !== own)
    .filter((key) => localStorage.getItem(key)?.includes(beginning))
    .map((key) => {
      const text = localStorage.getItem(key) ?? '';
      localStorage.removeItem(key);
      const journal = JSON.parse(text) as Journal;
      if (!beginning) return journal;
      const isTaken = ([place]: [string, unknown]) => place.startsWith(beginning);
      const rest = journal.entries.filter((entry) => !isTaken(entry));
      localStorage.setItem(key, JSON.stringify({ ...journal, entries: rest }));
      return { ...journal, emptied: false, entries: journal.entries.filter(isTaken) };
    })
    .sort((a, b) => a.time - b.time)
    .map(({ emptied, entries }) => ({
      emptied,
      entries: new Map(entries.map(([key, value]) => [key, value ?? undefined])),
    }))
    .reduce(combine, nothing());
}
