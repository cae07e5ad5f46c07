import type { Params } from '@angular/router';

export interface PageTransition {
  name: 'fade' | 'slideLeft' | 'slideRight';
  /** In milliseconds. */
  duration?: number;
  curve?: 'easeIn' | 'easeOut' | 'linear';
}

export interface PageOptions {
  /** The new page is the only one; back leaves the application. */
  clearHistory?: boolean;
  /** The new page takes the place of the one on screen. */
  replaceUrl?: boolean;
  animated?: boolean;
  transition?: PageTransition;
  skipLocationChange?: boolean;
  queryParams?: Params;
}
