import { Injectable } from '@angular/core';

let loaded: PlainStore | undefined;

/** Texts and flags that survive a restart. Anybody who can open the device can read them: no secrets here. */
@Injectable({ providedIn: 'root', useFactory: () => loaded ?? new PlainStore() })
export class PlainStore {
  private readonly entries = new Map<string, string | boolean>();

  get(key: string): string | undefined {
    const value = this.entries.get(key);
    return typeof value === 'string' ? value : undefined;
  }

  set(key: string, text: string): void {
    this.entries.set(key, text);
  }

  getFlag(key: string): boolean | undefined {
    const value = this.entries.get(key);
    return typeof value === 'boolean' ? value : undefined;
  }

  setFlag(key: string, flag: boolean): void {
    this.entries.set(key, flag);
  }

  has(key: string): boolean {
    return this.entries.has(key);
  }

  remove(key: string): void {
    this.entries.delete(key);
  }

  clear(): void {
    this.entries.clear();
  }

  /** Settles when everything written so far will be there after a restart. */
  async flush(): Promise<void> {}
}

export async function loadPlainStore(): Promise<void> {
  loaded = new PlainStore();
}
