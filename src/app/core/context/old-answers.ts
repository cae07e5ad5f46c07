import { inject, Injectable } from '@angular/core';
import { PlainStore } from '@app/platform';

const NOTE = 'OldAnswers';

/**
 * Knows which stored answers of the cloud have outlived an update or a sign-in. They serve until the cloud has been asked
 * once more: beside a robot, there may be no others for a long time.
 */
@Injectable({ providedIn: 'root' })
export class OldAnswers {
  private readonly store = inject(PlainStore);

  /** Takes them through something that empties the store. `ids` are those of the cached reads. */
  carryOver(ids: readonly number[], empty: () => void): void {
    const { store } = this;
    const answers = new Map(ids.map((id) => [id, store.get(String(id))]));
    empty();
    for (const [id, answer] of answers) {
      if (answer === undefined) answers.delete(id);
      else store.set(String(id), answer);
    }
    this.note([...answers.keys()]);
  }

  has(id: number): boolean {
    return this.noted.includes(id);
  }

  /** The cloud has given it anew. */
  replaced(id: number): void {
    if (this.has(id)) this.note(this.noted.filter((other) => other !== id));
  }

  private get noted(): number[] {
    return JSON.parse(this.store.get(NOTE) ?? '[]') as number[];
  }

  private note(ids: number[]): void {
    if (ids.length) this.store.set(NOTE, JSON.stringify(ids));
    else this.store.remove(NOTE);
  }
}
