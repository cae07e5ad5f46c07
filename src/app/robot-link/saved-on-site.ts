import { inject, Injectable } from '@angular/core';
import { StorageService } from '@app/core';
import { DateTimeUtils } from '@app/model';

const keyOf = (serial: string) => `savedOnSite.${serial}`;

/** Knows when this phone has last changed a robot beside it. The cloud hears of that from the robot, days later perhaps. */
@Injectable({ providedIn: 'root' })
export class SavedOnSite {
  private readonly storage = inject(StorageService);

  note(serial: string): void {
    this.storage.storeString(keyOf(serial), new Date().toISOString());
  }

  isAfter(date: string, serial: string): boolean {
    const saved = this.storage.getString(keyOf(serial));
    return (
      typeof saved === 'string' &&
      DateTimeUtils.ToDateTime(saved).isAfter(DateTimeUtils.ToDateTime(date))
    );
  }
}
