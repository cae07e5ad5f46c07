import { Injectable } from '@angular/core';
import { KeychainAccess, SecureStorage } from '@aparajita/capacitor-secure-storage';
import { Capacitor } from '@capacitor/core';

interface Vault {
  entries: Map<string, string>;
  /** Null removes a text. */
  keep(key: string, text: string | null): Promise<void>;
}

let loaded: Vault | undefined;

/**
 * The session token, the credentials and the device's own secrets. A phone keeps them in its keychain or keystore. A
 * browser has none: there the session lasts as long as its tab, and the rest as long as the page.
 */
@Injectable({ providedIn: 'root' })
export class SecureStore {
  private readonly vault = loaded ?? browserVault();
  private work = Promise.resolve();

  get(key: string): string | null {
    return this.vault.entries.get(key) ?? null;
  }

  /** The text can be read at once. The promise settles when it is kept, and rejects when the phone refuses it. */
  set(key: string, text: string): Promise<void> {
    this.vault.entries.set(key, text);
    return this.write(key, text);
  }

  remove(key: string): Promise<void> {
    this.vault.entries.delete(key);
    return this.write(key, null);
  }

  private write(key: string, text: string | null): Promise<void> {
    const written = this.work.then(() => this.vault.keep(key, text));
    this.work = written.catch(() => undefined);
    return written;
  }
}

export async function loadSecureStore(): Promise<void> {
  if (Capacitor.isNativePlatform()) loaded = await phoneVault();
}

async function phoneVault(): Promise<Vault> {
  const entries = new Map<string, string>();
  // Readable when a message wakes the application on a locked phone; never part of a backup for another phone.
  await SecureStorage.setDefaultKeychainAccess(KeychainAccess.afterFirstUnlockThisDeviceOnly);
  const keys = await SecureStorage.keys().catch(unreadable('The secure store', []));
  for (const key of keys) {
    const text = await SecureStorage.getItem(key).catch(unreadable(`The secret "${key}"`, null));
    if (text !== null) entries.set(key, text);
  }
  return {
    entries,
    keep: (key, text) =>
      text === null ? SecureStorage.removeItem(key) : SecureStorage.setItem(key, text),
  };
}

/** Phones lose their keys now and then, after an update or a restored backup: signing in again makes new ones. */
function unreadable<T>(what: string, fallback: T): (error: unknown) => T {
  return (error) => {
    console.error(`${what} can't be read:`, error);
    return fallback;
  };
}

const sessionKey = 'UserToken';

function browserVault(): Vault {
  const entries = new Map<string, string>();
  try {
    const token = sessionStorage.getItem(sessionKey);
    if (token !== null) entries.set(sessionKey, token);
  } catch {
    // A browser that keeps nothing asks for a new sign-in after each reload.
  }
  return {
    entries,
    keep: async (key, text) => {
      if (key !== sessionKey) return;
      if (text === null) sessionStorage.removeItem(key);
      else sessionStorage.setItem(key, text);
    },
  };
}
