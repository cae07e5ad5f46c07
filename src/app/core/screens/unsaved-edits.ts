import { DestroyRef, inject, Injectable } from '@angular/core';

/** What the open screens would lose if something from outside, such as a tapped message, led their user elsewhere. */
@Injectable({ providedIn: 'root' })
export class UnsavedEdits {
  private readonly screens = new Set<() => boolean>();

  get any(): boolean {
    return [...this.screens].some((hasEdits) => hasEdits());
  }

  /** Until the function that it gives back is called. */
  watch(hasEdits: () => boolean): () => void {
    this.screens.add(hasEdits);
    return () => void this.screens.delete(hasEdits);
  }
}

/** For a screen that is being made, as long as it lives: nobody leads its user elsewhere unasked while it has edits. */
export function keepEdits(hasEdits: () => boolean): void {
  inject(DestroyRef).onDestroy(inject(UnsavedEdits).watch(hasEdits));
}
