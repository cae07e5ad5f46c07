import { inject, Injectable } from '@angular/core';
import { DateTimeUtils } from '@app/model';
import { KEPT, PlainStore } from '@app/platform';

const NOTES = `${KEPT}savedOnSite/`;

/**
 * Knows when this phone has last changed a robot beside it. The cloud hears of that from the robot, days later perhaps, so
 * the notes outlive sign-ins and updates.
 */
@Injectable({ providedIn: 'root' })
export class SavedOnSite {
  private readonly store = inject(PlainStore);

  constructor() {
    void this.store.load(NOTES);
  }

  note(serial: string): void {
    this.store.set(NOTES + serial, new Date().toISOString());
  }

  /** The cloud has it, or something newer. */
  forget(serial: string): void {
    this.store.remove(NOTES + serial);
  }

  get serials(): string[] {
    return this.store.keys(NOTES).map((place) => place.slice(NOTES.length));
  }

  isAfter(date: string, serial: string): boolean {
    const saved = this.store.get(NOTES + serial);
    return !!saved && DateTimeUtils.ToDateTime(saved).isAfter(DateTimeUtils.ToDateTime(date));
  }
}
