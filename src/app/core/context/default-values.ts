/*
 * Gives typed access to four defaults of the account, each kept under its own name through the
 * inherited `number`, `text` and `write`. Setters also accept null and undefined, and leave it to
 * `write` what becomes of them.
 */
import { Injectable } from '@angular/core';
import { StoredRecord } from './stored-record';

/** Default values of the user's account, as the cloud gave them at the last sign-in. */
@Injectable({ providedIn: 'root' })
export class ApplicationDefaultValues extends StoredRecord {
  get DefaultLanguageId(): number {
    return this.number('DefaultLanguageId');
  }
  set DefaultLanguageId(id: number | null | undefined) {
    this.write('DefaultLanguageId', id);
  }

  get DefaultAddressTypeId(): number {
    return this.number('DefaultAddressTypeId');
  }
  set DefaultAddressTypeId(id: number | null | undefined) {
    this.write('DefaultAddressTypeId', id);
  }

  get DefaultCountryId(): number {
    return this.number('DefaultCountryId');
  }
  set DefaultCountryId(id: number | null | undefined) {
    this.write('DefaultCountryId', id);
  }

  /**
   * Null is part of this type, while the numeric getters promise a number.
   */
  get DefaultTimeZone(): string | null {
    return this.text('DefaultTimeZone');
  }
  set DefaultTimeZone(name: string | null | undefined) {
    this.write('DefaultTimeZone', name);
  }
}
