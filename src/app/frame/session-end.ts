import { inject, Injectable } from '@angular/core';
// The file itself: its folder's index would bring the whole configuration model into the first page.
import { heldConfiguration } from '@app/config-model/surroundings';
import { AppToolbarService, DialogService, Logger } from '@app/core';
import { SpecialValues } from '@app/model';
import { Modals, PopupMenu } from '@app/platform';

/** What lies above the pages and what services hold for them belongs to who was signed in. */
@Injectable({ providedIn: 'root' })
export class SessionEnd {
  private readonly menu = inject(PopupMenu);
  private readonly modals = inject(Modals);
  private readonly dialogs = inject(DialogService);
  private readonly logger = inject(Logger);
  private readonly toolbar = inject(AppToolbarService);

  leaveNothing(): void {
    // From the top, so that nothing comes to light again on the way.
    this.menu.cancel();
    this.dialogs.dismissAll();
    this.logger.DisplayAppLogger = false;
    this.modals.dismissAll();
    this.clearToolbar();
    // It holds the robot's PIN.
    heldConfiguration.end();
    SpecialValues.ForgetClaims();
  }

  private clearToolbar(): void {
    const { toolbar } = this;
    toolbar.ngOnInit();
    for (const line of [toolbar.title, toolbar.subtitle, toolbar.belowtitle]) line.next(null);
    toolbar.setActionIcon(null);
    toolbar.setActionIcons([]);
    toolbar.setAlarmsIcon(null);
    toolbar.setOverflowMenuItems([]);
  }
}
