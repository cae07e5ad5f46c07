import { type Observable, Subject } from 'rxjs';

/**
 * Tells a page and every control in it when the page is covered and when it is back on screen.
 * The page history gives each page its own; screens and controls inject it, nobody provides it.
 *
 * While a page is being built `shown` is false and `shown$` follows. A control that is added to
 * a page on screen finds `shown` true and hears of no earlier showing.
 */
export abstract class PageLife {
  abstract readonly shown: boolean;
  abstract readonly shown$: Observable<void>;
  /** Also comes before a page on screen is destroyed. */
  abstract readonly hidden$: Observable<void>;
}

/** The side that tells: the page history, and tests. */
export class PageLifeSource extends PageLife {
  shown = false;
  readonly shown$ = new Subject<void>();
  readonly hidden$ = new Subject<void>();

  show(): void {
    if (this.shown) return;
    this.shown = true;
    this.shown$.next();
  }

  hide(): void {
    if (!this.shown) return;
    this.shown = false;
    this.hidden$.next();
  }
}
