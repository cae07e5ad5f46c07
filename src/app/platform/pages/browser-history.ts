import { Injectable } from '@angular/core';
import { PathLocationStrategy } from '@angular/common';

/**
 * The browser's own history never grows: its newest entry always bears the address of the page on
 * screen, and the one below it catches the back button. So the button can be an event like that of
 * a phone, while addresses, reloads and links work as everywhere.
 */
interface Entry {
  place: 'page' | 'catch';
}

const here = () => (history.state as Entry | null)?.place;

/** The address of a page that came while the browser was on its way back to the page's entry. */
let writeLater: (() => void) | undefined;

/** Reports each press of the browser's back button; the browser is back on the page's entry by then. */
export function catchBackButton(pressed: () => void): void {
  if (here() !== 'page') {
    history.replaceState({ place: 'catch' } satisfies Entry, '');
    history.pushState({ place: 'page' } satisfies Entry, '');
  }
  let caught = false;
  addEventListener('popstate', () => {
    if (here() === 'catch') {
      caught = true;
      history.forward();
      return;
    }
    writeLater?.();
    writeLater = undefined;
    if (caught) {
      caught = false;
      pressed();
    }
  });
}

/** Writes the address of the page on screen; the router hears nothing of the browser's history. */
@Injectable({ providedIn: 'root' })
export class PageAddress extends PathLocationStrategy {
  override pushState(state: object, title: string, url: string, queryParams: string): void {
    this.replaceState(state, title, url, queryParams);
  }

  override replaceState(state: object, title: string, url: string, queryParams: string): void {
    const write = () =>
      super.replaceState({ ...state, place: 'page' } satisfies Entry, title, url, queryParams);
    if (here() === 'catch') writeLater = write;
    else write();
  }

  override onPopState(): void {}
}
