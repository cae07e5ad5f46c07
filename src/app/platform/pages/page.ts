import type { ComponentRef } from '@angular/core';
import type { ActivatedRoute, DetachedRouteHandle } from '@angular/router';
import type { PageLifeSource } from './page-life';
import type { PageOptions, PageTransition } from './page-options';

/** A page of the history, on screen or covered. */
export interface Page {
  readonly ref: ComponentRef<unknown>;
  readonly route: ActivatedRoute;
  readonly life: PageLifeSource;
  /** How it came; it leaves the same way when the user goes back. */
  readonly transition: PageTransition | null;
  /** What the router needs to take it up again. */
  handle: DetachedRouteHandle | null;
}

/** What a navigation means for the history; it travels with the navigation as its `info`. */
export interface PageMove extends PageOptions {
  backTo?: Page;
}
