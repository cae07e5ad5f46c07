import { Component, DestroyRef, ElementRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ModalSharedService } from '@app/core';
import { OpenLayers, PageLife, rememberFocus } from '@app/platform';

/**
 * A drawer that lies over all of its host, which is positioned, and holds what its host puts in. The back button closes
 * it before it leaves the page; a page that is covered meanwhile comes back without it.
 */
@Component({
  selector: 'alarms-drawer',
  template: '<ng-content />',
  styles: `
    :host {
      position: absolute;
      inset: 0;
      z-index: 2;
      visibility: hidden;
      transition:
        translate var(--calm) ease-in,
        visibility 0s var(--calm);
      translate: 0 100%;
    }
    :host(.open) {
      visibility: visible;
      transition-delay: 0s;
      translate: 0 0;
    }
  `,
  host: { tabindex: '-1', '(keydown.escape)': 'close()', '[class.open]': 'isOpen()' },
})
export class AlarmsDrawer {
  readonly isOpen = signal(false);

  private readonly layers = inject(OpenLayers);
  private readonly modals = inject(ModalSharedService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private giveBack = () => {};

  constructor() {
    const close = () => this.close();
    inject(PageLife, { optional: true })?.hidden$.pipe(takeUntilDestroyed()).subscribe(close);
    inject(DestroyRef).onDestroy(close);
  }

  open(): void {
    if (this.isOpen()) return;
    const leaveLayers = this.layers.add(() => this.close());
    const letGo = this.modals.alarmLists.hold();
    const returnFocus = rememberFocus();
    this.giveBack = () => {
      leaveLayers();
      letGo();
      // What lay below can't be focused before it is free again.
      if (this.element.contains(document.activeElement)) setTimeout(returnFocus);
    };
    this.isOpen.set(true);
    // It can't be focused before it is visible.
    setTimeout(() => this.element.focus({ preventScroll: true }), 50);
  }

  close(): void {
    if (!this.isOpen()) return;
    this.isOpen.set(false);
    this.giveBack();
  }
}
