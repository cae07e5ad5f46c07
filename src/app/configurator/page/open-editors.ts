import { inject, Injectable } from '@angular/core';
import { ModalOpener } from '@app/controls';
import { PlatformService } from '@app/core';
import { ModalKey, ScreenOrientation } from '@app/model';
import type { ConfiguratorBase } from '../document/base';
import type { EditorRequest } from '../document/requests';

/**
 * Opens what a configurator asks for, above whatever page it stands in. The editors change the document in place and
 * have no way back, so all that is left to do afterwards is to link its elements anew.
 */
@Injectable({ providedIn: 'root' })
export class OpenEditors {
  private readonly opener = inject(ModalOpener);
  private readonly platform = inject(PlatformService);

  async open(request: EditorRequest, configurator: ConfiguratorBase): Promise<void> {
    switch (request.page) {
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
    const { orientation } = this.platform.CurrentOrientation.value;
    const isWide = this.platform.isTablet() && orientation === ScreenOrientation.landscape;
    return { fullscreen: !isWide, cancelable: 'back' } as const;
  }
}
