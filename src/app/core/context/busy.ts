import { inject, Injectable } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { Pages } from '@app/platform';
import { BehaviorSubject, filter } from 'rxjs';
import { ApplicationSessionInfos } from './session-infos';

/**
 * How the user may end his waiting: a button that says `label`, else "Cancel". What he waits for is
 * `cancel`'s concern.
 */
export interface WayOut {
  cancel: () => void;
  label?: string;
}

/** What the user is told while he waits; true says nothing. */
export interface Waiting extends Partial<WayOut> {
  caption: string | true;
}

export interface Wait {
  say(caption: string | true): void;
  /** From now on, the user may end it so. */
  offer(way: WayOut): void;
}

interface Held extends Waiting {
  /** Begun on the way to a page, it belongs to the one that comes. */
  page?: Pages['onScreen'];
}

/** Whoever has something to wait for asks here; nobody else covers or uncovers the screen. */
@Injectable({ providedIn: 'root' })
export class Busy {
  /** What covers the screen; only read it. */
  readonly shown$ = new BehaviorSubject<Waiting | null>(null);

  private readonly pages = inject(Pages);
  private readonly router = inject(Router);
  private held: Held[] = [];

  constructor() {
    this.router.events.pipe(filter((event) => event instanceof NavigationEnd)).subscribe(() => {
      for (const wait of this.held) wait.page ??= this.pages.onScreen;
      this.show();
    });
    inject(ApplicationSessionInfos)
      .TokenChanges.pipe(filter((token) => !token))
      .subscribe(() => {
        this.held = [];
        this.show();
      });
  }

  /**
   * Keeps the user waiting while `work` runs, but not on another page, and not after he has cancelled it or his session
   * has ended. Of several, the newest shows.
   */
  async during<T>(
    caption: string | true,
    work: Promise<T> | ((wait: Wait) => Promise<T>),
    way?: WayOut,
  ): Promise<T> {
    const held: Held = { caption, page: this.pages.isTurning ? undefined : this.pages.onScreen };
    const end = () => {
      this.held = this.held.filter((wait) => wait !== held);
      this.show();
    };
    const change = (news: Partial<Held>) => {
      Object.assign(held, news);
      this.show();
    };
    const offer = ({ cancel, label }: WayOut) =>
      change({
        label,
        cancel: () => {
          end();
          cancel();
        },
      });
    this.held.push(held);
    if (way) offer(way);
    else this.show();
    try {
      if (typeof work !== 'function') return await work;
      return await work({ say: (caption) => change({ caption }), offer });
    } finally {
      end();
    }
  }

  private show(): void {
    const { onScreen } = this.pages;
    const newest = this.held.findLast(({ page }) => !page || page === onScreen);
    if (newest || this.shown$.value) this.shown$.next(newest ? { ...newest } : null);
  }
}
