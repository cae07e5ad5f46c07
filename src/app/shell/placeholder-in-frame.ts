/*
 * Shows a leaf in the frame of the logged-in area and, once while it is constructed, gives the
 * shared toolbar a title taken from the route and its two icons.
 */
import { Component, inject } from '@angular/core';
import { AppToolbarService } from '@app/core';
import { AppContainerComponent } from '@app/frame';
import { ToolbarIcon } from '@app/model';
import { nameOfPage } from './placeholder';

/** Stands where a screen of the logged-in area is still to come. */
@Component({
  imports: [AppContainerComponent],
  template: `<app-container><i class="fa fa-leaf" aria-hidden="true"></i></app-container>`,
  styles: 'i { margin: auto; color: var(--brand); font-size: 3rem; }',
})
export class PlaceholderInFrame {
  constructor() {
    const toolbar = inject(AppToolbarService);
    toolbar.title.next(nameOfPage());
    // Null clears both lines, so neither keeps the text of the screen before.
    toolbar.subtitle.next(null);
    toolbar.belowtitle.next(null);
    toolbar.setMainIcon(ToolbarIcon.menu);
    toolbar.setActionIcon(ToolbarIcon.notifications);
  }
}
