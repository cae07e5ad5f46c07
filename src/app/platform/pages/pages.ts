import { Injectable, inject, untracked } from '@angular/core';
import { Router, createUrlTreeFromSnapshot, type UrlTree } from '@angular/router';
import type { Page, PageMove } from './page';
import type { PageOptions } from './page-options';

/** The page history: the page on screen and those that it covers. */
@Injectable({ providedIn: 'root' })
export class Pages {
  private readonly router = inject(Router);

  /** From the bottom to the page on screen; kept by the outlet. */
  history: readonly Page[] = [];

  get onScreen(): Page | undefined {
    return this.history.at(-1);
  }

  /** Another page may be on its way. */
  get isTurning(): boolean {
    return !!untracked(this.router.currentNavigation);
  }

  /** What the running navigation does to the history. */
  get move(): PageMove {
    return (untracked(this.router.currentNavigation)?.extras.info as PageMove | undefined) ?? {};
  }

  /** True when the page asked for is on screen; false when a guard refused or it was there already. */
  open(commands: readonly unknown[], options: PageOptions = {}): Promise<boolean> {
    const { queryParams } = options;
    return this.go(this.router.createUrlTree(commands, { queryParams }), options);
  }

  openUrl(url: string, options: PageOptions = {}): Promise<boolean> {
    const target = this.router.parseUrl(url);
    Object.assign(target.queryParams, options.queryParams);
    return this.go(target, options);
  }

  canGoBack(): boolean {
    return this.history.length > 1;
  }

  /** False when there is nothing to go back to, or when a guard refused. */
  async back(): Promise<boolean> {
    const backTo = this.history.at(-2);
    if (!backTo) return false;
    const { queryParams, fragment } = backTo.route.snapshot;
    const url = createUrlTreeFromSnapshot(backTo.route.snapshot, ['.'], queryParams, fragment);
    return this.go(url, { backTo });
  }

  private go(url: UrlTree, move: PageMove): Promise<boolean> {
    return this.router.navigateByUrl(url, {
      info: move,
      skipLocationChange: move.skipLocationChange,
      // Two pages may have the same address; going back from one to the other is a change all the same.
      onSameUrlNavigation: move.backTo ? 'reload' : 'ignore',
    });
  }
}
