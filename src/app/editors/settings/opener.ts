import { inject, Injectable } from '@angular/core';
import { ModalOpener } from '@app/controls';
import { PlatformService } from '@app/core';
import { ModalKey, ScreenOrientation } from '@app/model';
import type { EditedElement, SettingsModel } from './model';

/**
 * Opens the settings of one element:
 *
 *     if (await this.settings.open({ robot, editMode, element: { type, data, config } })) this.ReLoadContent();
 */
@Injectable({ providedIn: 'root' })
export class SettingsOpener {
  private readonly modals = inject(ModalOpener);
  private readonly platform = inject(PlatformService);

  /**
   * Settles when the editor has gone and all that was typed is in the configuration: with the given
   * element, however it was closed. Null when it wasn't shown, as while another one is open.
   */
  open(context: SettingsModel): Promise<EditedElement | null> {
    const isLandscape = this.platform.getApplicationOrientation() === ScreenOrientation.landscape;
    return this.modals.open(
      ModalKey.ConfiguratorSettingsComponent,
      () => import('./settings').then((m) => m.SettingsComponent),
      { context, cancelable: 'back', fullscreen: !(this.platform.isTablet() && isLandscape) },
    );
  }
}
