import { inject } from '@angular/core';
import { StorageService } from '../storage-service';

type Missing = null | undefined;

/** Fields that live in the plain store and are read and written there at every access. Writing nothing changes nothing. */
export abstract class StoredRecord {
  protected readonly storage = inject(StorageService);

  protected text(key: string): string | null {
    const value: unknown = this.storage.getString(key);
    return value == null ? null : String(value);
  }

  protected number(key: string): number {
    return Number(this.text(key) ?? NaN);
  }

  protected flag(key: string): boolean {
    return this.text(key)?.toLowerCase() === 'true';
  }

  protected write(key: string, value: string | number | boolean | Missing): void {
    if (value != null && !Number.isNaN(value)) this.storage.storeString(key, String(value));
  }
}
