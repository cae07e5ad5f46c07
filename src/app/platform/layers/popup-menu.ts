import { ApplicationRef, createComponent, inject, Injectable } from '@angular/core';
import { OpenLayers } from './open-layers';
import { PopupMenuList } from './popup-menu-list';

/** A short list of choices beside what was tapped, one at a time. */
@Injectable({ providedIn: 'root' })
export class PopupMenu {
  private readonly application = inject(ApplicationRef);
  private readonly layers = inject(OpenLayers);
  private cancelOpen: () => void = () => undefined;

  /** The index of the chosen label, -1 when cancelled. */
  async choose(anchor: Element | Event, labels: string[], cancelText: string): Promise<number> {
    this.cancelOpen();
    const menu = createComponent(PopupMenuList, { environmentInjector: this.application.injector });
    const opener = document.activeElement;
    const choice = new Promise<number>((resolve) => {
      this.cancelOpen = () => resolve(-1);
      menu.instance.show(elementOf(anchor), labels, cancelText, resolve);
    });
    const leave = this.layers.add(this.cancelOpen);
    (document.querySelector('ion-app') ?? document.body).append(menu.location.nativeElement);
    this.application.attachView(menu.hostView);
    menu.changeDetectorRef.detectChanges();
    menu.instance.place();
    const index = await choice;
    leave();
    menu.destroy();
    if (opener instanceof HTMLElement && opener.isConnected) opener.focus({ preventScroll: true });
    return index;
  }
}

function elementOf(anchor: Element | Event): Element {
  if (anchor instanceof Element) return anchor;
  const target = anchor.currentTarget ?? anchor.target;
  return target instanceof Element ? target : document.body;
}
