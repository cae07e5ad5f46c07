import { Injectable } from '@angular/core';
import { PageFeature } from './menu';

const places = Object.values(PageFeature);

/** Which page is shown, which one is on its way out, and from where they come. Style sheets move them. */
@Injectable()
export class Slides {
  currentPage = PageFeature.MenuList;
  leaving: PageFeature | null = null;
  direction: 'left' | 'right' | 'none' = 'none';

  /** False when the page is shown already. */
  slideTo(direction: 'left' | 'right', page: PageFeature): boolean {
    if (page === this.currentPage) return false;
    this.leaving = this.currentPage;
    this.currentPage = page;
    this.direction = direction;
    return true;
  }

  /** At once, whatever is shown. */
  reset(): void {
    this.currentPage = places[0];
    this.leaving = null;
    this.direction = 'none';
  }

  /** How the place of a page looks now. */
  stateOf(page: PageFeature): string {
    if (page === this.currentPage) return `shown from-${this.direction}`;
    return page === this.leaving ? `to-${this.direction}` : '';
  }
}
