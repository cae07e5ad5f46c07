import { inject, Injectable } from '@angular/core';
import { ModalOpener } from '@app/controls';
import { PlatformService } from '@app/core';
import { type EditedElement, SettingsOpener } from '@app/editors';
import { ClaimKeys, ModalKey, ScreenOrientation } from '@app/model';
import type { ConfiguratorBase } from '../document/configurator-base';
import type { EditorRequest } from '../document/requests';

/**
 * Opens what a configurator asks for, above whatever page it stands in. The editors change the document in place and
 * have no way back, so all that is left to do afterwards is to link its elements anew.
 */
@Injectable({ providedIn: 'root' })
export class OpenEditors {
  private readonly opener = inject(ModalOpener);
  private readonly settings = inject(SettingsOpener);
  private readonly platform = inject(PlatformService);

  async open(request: EditorRequest, configurator: ConfiguratorBase): Promise<void> {
    switch (request.page) {
      case 'settings':
        if (await this.editSettings(request.payload, configurator)) configurator.ReLoadContent();
        break;
      case 'work-percentages':
        if (await this.editShares()) configurator.ReLoadContent();
        break;
      case 'cutting-heights':
        await this.opener.open(
          ModalKey.ConfiguratorCuttingHeightsComponent,
          () => import('../shares/cutting-heights').then((m) => m.CuttingHeightsComponent),
          this.frame,
        );
        break;
      case 'json-model':
        await this.opener.open(
          ModalKey.ConfiguratorJsonViewerComponent,
          () => import('./viewer').then((m) => m.ConfigViewerComponent),
          { fullscreen: true, cancelable: 'back' },
        );
    }
  }

  private editSettings(
    element: EditedElement,
    configurator: ConfiguratorBase,
  ): Promise<EditedElement | null> {
    const editMode = configurator.verifyClaim(ClaimKeys.CanEditMobileConfigurator);
    return this.settings.open({ robot: configurator.Robot, editMode, element });
  }

  /** Whether a share has changed. */
  private editShares(): Promise<boolean | null> {
    return this.opener.open<boolean>(
      ModalKey.ConfiguratorWorkPercentagesComponent,
      () => import('../shares/work-percentages').then((m) => m.WorkPercentagesComponent),
      this.frame,
    );
  }

  /** A tap beside the window closes none of them: too easily done on a lawn. */
  private get frame() {
    const isLandscape = this.platform.getApplicationOrientation() === ScreenOrientation.landscape;
    return {
      fullscreen: !(this.platform.isTablet() && isLandscape),
      cancelable: 'back',
    } as const;
  }
}
