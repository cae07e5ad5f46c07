import { DestroyRef, inject, Injectable, type ViewContainerRef } from '@angular/core';
import { ConfigurationHandler, ConfigurationShared } from '@app/config-model';
import { WorkPercentagesComponent } from '@app/configurator/shares/work-percentages';
import { ModalOpener } from '@app/controls';
import { DialogService, PlatformService, text } from '@app/core';
import { type GPSDefinedZone, ScreenOrientation } from '@app/model';

/** Robots work only when their areas share the whole work. Sees to that while areas come and go. */
@Injectable()
export class WorkShares {
  private readonly dialogs = inject(DialogService);
  private readonly opener = inject(ModalOpener);
  private readonly platform = inject(PlatformService);
  /** Whoever has left the page is asked nothing more. */
  private hasEnded = false;

  constructor() {
    inject(DestroyRef).onDestroy(() => (this.hasEnded = true));
  }

  /** Whether the areas that stay share the whole work, perhaps after the user has seen to it. */
  async verifyPercentage(leaving: GPSDefinedZone[] = []): Promise<boolean> {
    const excluded = leaving
      .filter((zone) => Object.hasOwn(zone, 'Percentage'))
      .map(({ ParcelId }) => ParcelId);
    const config = ConfigurationHandler.GetInstance().GetConfigData();
    const sum = ConfigurationShared.EvaluateWorkPercentageList(config, excluded);
    return sum === 100 || this.showDialogWrongPercentage(sum, excluded);
  }

  private async showDialogWrongPercentage(sum: number, excluded: number[]): Promise<boolean> {
    const modify = text('global.messages.modal.buttons.modify', 'Modify');
    const answer = await this.dialogs.ask({
      cancelable: true,
      error: true,
      title: text('configurator.messages.verificationError', 'Configuration error'),
      message: text(
        'configurator.parameter.fieldsParametersEditor.messages.percents',
        'The sum of work percentages must be equal to 100%! Current value is {0}%.',
        String(sum),
      ),
      actions: [text('global.messages.modal.buttons.cancel', 'Cancel'), modify],
    });
    return answer === modify && this.openWorkPercentageSettings(excluded);
  }

  /** Whether they share the whole work when the editor is closed. They are sent with what they were changed for. */
  async openWorkPercentageSettings(excluded: number[]): Promise<boolean> {
    if (this.hasEnded) return false;
    const handler = ConfigurationHandler.GetInstance();
    await new Promise((resolve) =>
      handler.GetSchemaHandler().PrepareSchema(handler.GetConfigData(), resolve, true),
    );
    const setRoot = (container: ViewContainerRef) => {
      const { instance } = container.createComponent(WorkPercentagesComponent);
      instance.ExcludedId = excluded;
      return instance;
    };
    const isLandscape = this.platform.getApplicationOrientation() === ScreenOrientation.landscape;
    const fullscreen = !(this.platform.isTablet() && isLandscape);
    const total = await this.opener.openContent<number>(setRoot, {
      fullscreen,
      cancelable: 'back',
    });
    return total === 100;
  }
}
