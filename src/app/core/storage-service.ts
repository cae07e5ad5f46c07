import { Injectable } from '@angular/core';

/** The settings of the application: a plain store that `clear` empties and a secure one that it leaves alone. */
@Injectable({ providedIn: 'root' })
export class StorageService {
  private readonly plain = new Map<string, string>();
  private readonly flags = new Map<string, boolean>();
  private readonly secure = new Map<string, string>();

  storeString(key: string, value: unknown): void {
    this.plain.set(key, JSON.stringify(value));
  }

  /**
   * The value as it was stored, but null for false, 0 and the empty text; undefined when nothing
   * readable is there.
   */
  getString(key: string, fallback?: string | null): any {
    const text = this.plain.get(key) ?? fallback;
    if (!text) return undefined;
    try {
      return JSON.parse(text) || null;
    } catch {
      return undefined;
    }
  }

  storeBoolean(key: string, flag: boolean): void {
    this.flags.set(key, flag);
  }

  getBoolean(key: string): boolean {
    return this.flags.get(key) ?? false;
  }

  hasKey(key: string): boolean {
    return this.plain.has(key) || this.flags.has(key);
  }

  removeString(key: string): void {
    this.plain.delete(key);
  }

  clear(): void {
    this.plain.clear();
    this.flags.clear();
  }

  getCurrentAppFolder(): { path: string } {
    return { path: new URL('.', document.baseURI).href };
  }

  setSecureString(key: string, text: string): void {
    this.secure.set(key, text);
  }

  getSecureString(key: string): string | null {
    return this.secure.get(key) ?? null;
  }
}
