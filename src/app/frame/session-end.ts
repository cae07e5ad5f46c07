import { inject, Injectable } from '@angular/core';
import { AppToolbarService, DialogService } from '@app/core';
import { Modals, PopupMenu } from '@app/platform';

/** What lies above the pages belongs to who was signed in, as does what the toolbar says. */
@Injectable({ providedIn: 'root' })
export class SessionEnd {
  private readonly menu = inject(PopupMenu);
  private readonly modals = inject(Modals);
  private readonly dialogs = inject(DialogService);
  private readonly toolbar = inject(AppToolbarService);

  /** From the top, so that nothing comes to light again on the way. */
  leaveNothing(): void {
    this.menu.cancel();
    this.dialogs.dismissAll();
    this.modals.dismissAll();
    this.toolbar.ngOnInit();
  }
}
