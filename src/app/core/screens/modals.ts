import { Injectable } from '@angular/core';
import type { ModalKey } from '@app/model';
import { HeldOpen } from './held-open';

export interface RegisteredModal {
  /** Gives the modal's result to its opener and takes the modal out of the registry. */
  Close(): void;
}

interface Entry {
  key: ModalKey;
  modal: RegisteredModal;
}

/**
 * The open modals, oldest first: one of each kind, closed from the newest by the back button.
 *
 * A modal calls `setInterface(this, key)` when it starts and `deleteInterface(key, this)` when it closes, and closes
 * while the registry closes it: entries therefore leave the list before their modals are closed.
 */
@Injectable({ providedIn: 'root' })
export class ModalSharedService {
  private readonly modals: Entry[] = [];
  /** Those that are still being loaded. Closed meanwhile, they don't open any more. */
  private readonly coming = new Map<ModalKey | null, object>();

  /** Held by `DialogService.ask`, for who allows one question at a time. */
  readonly questions = new HeldOpen();
  /** Pickers, and pages that lie above the others for a while. */
  readonly popups = new HeldOpen();
  /** Held by the alarms drawer of a robot while it is open: the back button closes it before it leaves the robot. */
  readonly alarmLists = new HeldOpen();

  get DialogIsOpened(): boolean {
    return this.questions.isOpen;
  }

  get AlarmListIsOpened(): boolean {
    return this.alarmLists.isOpen;
  }

  get IsPopupOpened(): boolean {
    return this.popups.isOpen || this.questions.isOpen;
  }

  /** A modal that is open under the same key is closed first. */
  setInterface(modal: RegisteredModal, key: ModalKey): void {
    this.closeModal(key);
    this.modals.push({ key, modal });
  }

  /**
   * Before one is loaded. Afterwards, its answer tells once whether it may open; null when another
   * of its kind is there.
   */
  expect(key: ModalKey | null): (() => boolean) | null {
    if (this.coming.has(key) || this.getModal(key)) return null;
    const place = {};
    this.coming.set(key, place);
    return () => this.coming.get(key) === place && this.coming.delete(key);
  }

  getModal(key: ModalKey | null | undefined): (Entry & { index: number }) | null {
    const index = this.modals.findIndex((entry) => entry.key === key);
    return index < 0 ? null : { index, ...this.modals[index] };
  }

  /** Whether any modal is open, whoever asks. */
  hasModals(_name?: string): boolean {
    return this.modals.length > 0;
  }

  closeLastModal(): void {
    this.modals.pop()?.modal.Close();
  }

  closeModal(key: ModalKey): void {
    this.coming.delete(key);
    const found = this.getModal(key);
    if (!found) return;
    this.modals.splice(found.index, 1);
    found.modal.Close();
  }

  closeAllModals(): void {
    this.coming.clear();
    for (const { modal } of this.modals.splice(0)) modal.Close();
  }

  /**
   * Forgets the entries of the key without closing anything. A modal passes itself: by the time that it goes, its
   * successor may have registered under the same key.
   */
  deleteInterface(key: ModalKey, modal?: RegisteredModal): void {
    for (let index = this.modals.length - 1; index >= 0; index--) {
      const entry = this.modals[index];
      if (entry.key === key && (!modal || entry.modal === modal)) this.modals.splice(index, 1);
    }
  }
}
