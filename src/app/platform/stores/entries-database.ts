export type Entry = string | boolean;

/** What begins so outlives the emptying of the store, and is read only when it is asked for. */
export const KEPT = 'kept/';
/** All that begins with a text. */
const beginningWith = (text: string) => IDBKeyRange.bound(text, `${text}\uffff`);
const restOfAll = [
  () => IDBKeyRange.upperBound(KEPT, true),
  () => IDBKeyRange.lowerBound(`${KEPT}\uffff`, true),
];
const isKept = ([place]: [string, unknown]): boolean => place.startsWith(KEPT);

/** Changes in the order "empty it, then these"; an entry of undefined is removed. */
export interface Changes {
  emptied: boolean;
  entries: Map<string, Entry | undefined>;
}

export const nothing = (): Changes => ({ emptied: false, entries: new Map() });

export function combine(first: Changes, then: Changes): Changes {
  const before = then.emptied ? [...first.entries].filter(isKept) : first.entries;
  return {
    emptied: first.emptied || then.emptied,
    entries: new Map([...before, ...then.entries]),
  };
}

const table = 'entries';
const patience = 5000;

/** One table of the browser's database, which holds megabytes but answers later. */
export class EntriesDatabase {
  /** A phone cuts it while the application sleeps: whoever fails gives it up. */
  private connection?: Promise<IDBDatabase>;
  private writing?: IDBTransaction;
  private isLeft = false;

  constructor(private readonly name: string) {}

  /**
   * For a page that goes. Safari keeps it for the way back, and with it the lock of what it was writing: the next page
   * would wait for ever. All that is written meanwhile is refused.
   */
  leave(): void {
    this.isLeft = true;
    try {
      this.writing?.abort();
    } catch {
      // It has just come to its end.
    }
  }

  comeBack(): void {
    this.isLeft = false;
  }

  /** All but what is kept, or what begins with a text. */
  async read(beginning?: string): Promise<Map<string, Entry>> {
    const ranges = beginning ? [beginningWith(beginning)] : restOfAll.map((range) => range());
    try {
      return await inTime(this.readAll(ranges));
    } catch (error) {
      this.connection = undefined;
      throw error;
    }
  }

  private async readAll(ranges: IDBKeyRange[]): Promise<Map<string, Entry>> {
    const database = await this.connect();
    const entries = database.transaction(table).objectStore(table);
    const parts = await Promise.all(
      ranges.map(async (range) => {
        const [keys, values] = await Promise.all([
          answer(entries.getAllKeys(range)),
          answer<Entry[]>(entries.getAll(range)),
        ]);
        return keys.map((key, index): [string, Entry] => [String(key), values[index]]);
      }),
    );
    return new Map(parts.flat());
  }

  /** Gives back what could not be written. */
  async write(changes: Changes): Promise<Changes> {
    const refused = nothing();
    try {
      await this.put(changes);
      return refused;
    } catch {
      // The next steps make a new one.
      this.connection = undefined;
    }
    try {
      await this.put({ emptied: changes.emptied, entries: new Map() });
    } catch {
      return changes;
    }
    // One by one, so that a value too large for the disk doesn't keep the others out.
    for (const entry of changes.entries) {
      await this.put({ emptied: false, entries: new Map([entry]) }).catch(() =>
        refused.entries.set(...entry),
      );
    }
    return refused;
  }

  private async put({ emptied, entries }: Changes): Promise<void> {
    const database = await this.connect();
    if (this.isLeft) throw new Error('The page has gone');
    const transaction = database.transaction(table, 'readwrite');
    this.writing = transaction;
    const store = transaction.objectStore(table);
    if (emptied) for (const range of restOfAll) store.delete(range());
    for (const [key, value] of entries) {
      if (value === undefined) store.delete(key);
      else store.put(value, key);
    }
    await new Promise<void>((resolve, reject) => {
      transaction.oncomplete = () => resolve();
      transaction.onabort = () => reject(transaction.error);
    });
  }

  private connect(): Promise<IDBDatabase> {
    this.connection ??= this.open().catch((error: unknown) => {
      this.connection = undefined;
      throw error;
    });
    return this.connection;
  }

  private open(): Promise<IDBDatabase> {
    const request = indexedDB.open(this.name);
    request.onupgradeneeded = () => request.result.createObjectStore(table);
    const opened = answer(request).then((database) => {
      database.onclose = () => (this.connection = undefined);
      return database;
    });
    return inTime(opened);
  }
}

/** Some browsers never answer; the application must start all the same. */
function inTime<T>(answer: Promise<T>): Promise<T> {
  const late = new Promise<never>((_, reject) => {
    setTimeout(() => reject(new Error('The database does not answer')), patience);
  });
  return Promise.race([answer, late]);
}

function answer<T>(request: IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}
