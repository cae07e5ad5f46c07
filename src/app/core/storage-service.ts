import { Injectable, inject } from '@angular/core';
import { PlainStore, SecureStore } from '@app/platform';

/** The settings of the application: a plain store that `clear` empties and a secure one that it leaves alone. */
@Injectable({ providedIn: 'root' })
export class StorageService {
  private readonly plain = inject(PlainStore);
  private readonly secure = inject(SecureStore);

  storeString(key: string, value: unknown): void {
    this.plain.set(key, JSON.stringify(value));
  }

  /**
   * The value as it was stored, but null for false, 0 and the empty text; undefined when nothing
   * readable is there.
   */
  getString(key: string, fallback?: string | null): unknown {
    const text = this.plain.get(key) ?? fallback;
    if (!text) return undefined;
    try {
      return JSON.parse(text) || null;
    } catch {
      return undefined;
    }
  }

  storeBoolean(key: string, flag: boolean): void {
    this.plain.setFlag(key, flag);
  }

  getBoolean(key: string): boolean {
    return this.plain.getFlag(key) ?? false;
  }

  hasKey(key: string): boolean {
    return this.plain.has(key);
  }

  removeString(key: string): void {
    this.plain.remove(key);
  }

  clear(): void {
    this.plain.clear();
  }

  getCurrentAppFolder(): { path: string } {
    return { path: new URL('.', document.baseURI).href };
  }

  /** Can be read back at once; the promise fails when the device refuses to keep it. */
  setSecureString(key: string, text: string): Promise<void> {
    return this.secure.set(key, text);
  }

  getSecureString(key: string): string | null {
    return this.secure.get(key);
  }
}
