/*
 * Puts a `PopupMenuList` into the page, waits for one promise and then takes everything down
 * again. A tapped item, the back button through `OpenLayers` and the next call of `choose` all
 * settle that same promise, and the first to do so counts.
 */
import { ApplicationRef, createComponent, inject, Injectable, NgZone } from '@angular/core';
import { rememberFocus } from './focus';
import { OpenLayers } from './open-layers';
import { PopupMenuList } from './popup-menu-list';

/** A short list of choices beside what was tapped, one at a time. */
@Injectable({ providedIn: 'root' })
export class PopupMenu {
  private readonly application = inject(ApplicationRef);
  private readonly layers = inject(OpenLayers);
  private readonly zone = inject(NgZone);
  /** Closes the menu that is open. */
  cancel = () => {};

  /** The index of the chosen label, -1 when cancelled. */
  choose(anchor: Element | Event, labels: string[], cancelText: string): Promise<number> {
    return this.zone.run(() => this.show(elementOf(anchor), labels, cancelText));
  }

  private async show(anchor: Element, labels: string[], cancelText: string): Promise<number> {
    // A menu still open settles with -1; after a finished one this changes nothing, as its promise
    // is already resolved.
    this.cancel();
    const menu = createComponent(PopupMenuList, { environmentInjector: this.application.injector });
    const returnFocus = rememberFocus();
    const choice = new Promise<number>((resolve) => {
      this.cancel = () => resolve(-1);
      menu.instance.show(anchor, labels, cancelText, resolve);
    });
    // The promise's function has run by now, so `cancel` is already this menu's own.
    const leave = this.layers.add(this.cancel);
    (document.querySelector('#application') ?? document.body).append(menu.location.nativeElement);
    this.application.attachView(menu.hostView);
    // `place` measures and focuses the buttons, so they must be drawn first.
    menu.changeDetectorRef.detectChanges();
    menu.instance.place();
    const index = await choice;
    leave();
    menu.destroy();
    returnFocus();
    return index;
  }
}

function elementOf(anchor: Element | Event): Element {
  if (anchor instanceof Element) return anchor;
  // `currentTarget` is null once the event has been dispatched.
  const target = anchor.currentTarget ?? anchor.target;
  return target instanceof Element ? target : document.body;
}
