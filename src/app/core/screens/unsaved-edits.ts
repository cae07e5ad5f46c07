import { DestroyRef, inject, Injectable } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { isOpeningOther, ModalRef, PageLife, Pages } from '@app/platform';
import { fromEvent } from 'rxjs';
import { DialogService } from '../messages/dialogs';
import { text } from '../translation/translate';

/** The id of the question. */
const QUESTION = 'unsaved-edits';

/** What the open screens would lose if their user went elsewhere. */
@Injectable({ providedIn: 'root' })
export class UnsavedEdits {
  private readonly dialogs = inject(DialogService);
  private readonly pages = inject(Pages);
  /** With the page that holds them; null in a window. */
  private readonly screens = new Map<() => boolean, PageLife | null>();
  private readonly sendings = new Set<Promise<boolean>>();

  constructor() {
    // Whoever reloads or closes a tab is asked by the browser, in its own words.
    fromEvent(window, 'beforeunload')
      .pipe(takeUntilDestroyed())
      .subscribe((event) => {
        const hasMore = this.any || this.sendings.size;
        if (hasMore && !isOpeningOther()) event.preventDefault();
      });
  }

  get any(): boolean {
    return this.anyFrom(null);
  }

  /** On this page and what covers it. What lies below stays, whatever becomes of the page. */
  anyFrom(page: PageLife | null): boolean {
    const lives = this.pages.history.map(({ life }) => life as PageLife | null);
    const below = lives.slice(0, Math.max(lives.indexOf(page), 0));
    return [...this.screens].some(([hasEdits, life]) => !below.includes(life) && hasEdits());
  }

  /**
   * Asked before every way out of the open screens that somebody chooses: false when he would rather stay. A way out of
   * one page alone names it.
   */
  async mayLeave(page: PageLife | null = null): Promise<boolean> {
    return !this.anyFrom(page) || this.ask();
  }

  /** The same before the application loads itself anew. */
  async mayReload(): Promise<boolean> {
    const agreed = await this.mayLeave();
    // The browser would ask once more.
    if (agreed) this.screens.clear();
    return agreed;
  }

  /** Its sender may go elsewhere meanwhile, but the end of his session would stop it. True for what has arrived. */
  followSending(arrival: Promise<boolean>): void {
    const end = arrival.catch(() => false);
    this.sendings.add(end);
    void end.finally(() => this.sendings.delete(end));
  }

  /** Whether all has arrived that is being sent; null when nothing is. */
  get arrival(): Promise<boolean> | null {
    const { sendings } = this;
    return sendings.size ? Promise.all(sendings).then((ends) => ends.every(Boolean)) : null;
  }

  private async ask(): Promise<boolean> {
    const answer = await this.dialogs.askAnyway({
      id: QUESTION,
      title: text('configurator.messages.changesDetected.title', 'Changes Confirmation'),
      message: text(
        'configurator.messages.changesDetected.content',
        'Changes have been detected, quit without save ?',
      ),
      actions: {
        quit: text('global.messages.modal.buttons.quit', 'Quit'),
        cancel: text('global.messages.modal.buttons.cancel', 'Cancel'),
      },
      destroys: ['quit'],
      cancelable: true,
    });
    return answer === 'quit';
  }

  /** Until the function that it gives back is called. A window is left alone: what lies below it keeps its edits. */
  watch(
    hasEdits: () => boolean,
    window: ModalRef | null,
    page: PageLife | null = null,
  ): () => void {
    this.screens.set(hasEdits, page);
    if (window) {
      window.beforeLeaving = (leave) => {
        if (hasEdits()) void this.ask().then((agreed) => agreed && leave());
        else leave();
      };
    }
    return () => {
      this.screens.delete(hasEdits);
      // Another robot may have taken the screen away under the question.
      if (this.dialogs.IsAsking && !this.any)
        this.dialogs.RemoveCustomOptionsDialogId.next(QUESTION);
    };
  }
}

/**
 * For a screen that is being made, as long as it lives: nobody leads its user elsewhere unasked while it has edits. A
 * window asks by itself when it is closed; a page with a way back of its own asks `mayLeave` there.
 */
export function keepEdits(hasEdits: () => boolean): void {
  const window = inject(ModalRef, { optional: true });
  const page = inject(PageLife, { optional: true });
  inject(DestroyRef).onDestroy(inject(UnsavedEdits).watch(hasEdits, window, page));
}
