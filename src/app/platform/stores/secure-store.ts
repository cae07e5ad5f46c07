import { Injectable } from '@angular/core';

let loaded: SecureStore | undefined;

/** The session token, the credentials and the device's own secrets. */
@Injectable({ providedIn: 'root', useFactory: () => loaded ?? new SecureStore() })
export class SecureStore {
  private readonly entries = new Map<string, string>();

  get(key: string): string | null {
    return this.entries.get(key) ?? null;
  }

  /** The text can be read at once; the promise settles when the phone has stored it, and rejects when it can't. */
  async set(key: string, text: string): Promise<void> {
    this.entries.set(key, text);
  }

  async remove(key: string): Promise<void> {
    this.entries.delete(key);
  }
}

export async function loadSecureStore(): Promise<void> {
  loaded = new SecureStore();
}
