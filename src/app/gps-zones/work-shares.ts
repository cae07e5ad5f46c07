import { DestroyRef, inject, Injectable, type ViewContainerRef } from '@angular/core';
import { type AnyGPSObject, ConfigurationHandler, ConfigurationShared } from '@app/config-model';
import { WorkPercentagesComponent } from '@app/configurator/shares/work-percentages';
import { ModalOpener } from '@app/controls';
import { ownDialogs, PlatformService, text } from '@app/core';
import { ScreenOrientation } from '@app/model';

/** Robots work only when their areas share the whole work. Sees to that while areas come and go. */
@Injectable()
export class WorkShares {
  private readonly dialogs = ownDialogs();
  private readonly opener = inject(ModalOpener);
  private readonly platform = inject(PlatformService);
  /** Whoever has left the page is asked nothing more. */
  private hasEnded = false;

  constructor() {
    inject(DestroyRef).onDestroy(() => (this.hasEnded = true));
  }

  /** Whether the areas share the whole work. */
  get areComplete(): boolean {
    return this.sum === 100;
  }

  private get sum(): number {
    return ConfigurationShared.EvaluateWorkPercentage(
      ConfigurationHandler.GetInstance().GetConfigData(),
    );
  }

  /** Asks the user whether he sees to it, and lets him `distribute` them. */
  async correct(): Promise<(() => void) | null> {
    return (await this.showDialogWrongPercentage(this.sum)) ? this.distribute() : null;
  }

  /**
   * What is given back writes the same shares once more, into whatever has been read since: the number of a new area may
   * be another one's by then. Null when it was called off.
   */
  async distribute(): Promise<(() => void) | null> {
    if (!(await this.openWorkPercentageSettings())) return null;
    const key = ({ ParcelId, _name }: AnyGPSObject) => `${ParcelId} ${_name}`;
    const shares = new Map(areas().map((area) => [key(area), area.Percentage]));
    return () => {
      for (const area of areas()) {
        if (shares.has(key(area))) area.Percentage = shares.get(key(area));
      }
    };
  }

  private async showDialogWrongPercentage(sum: number): Promise<boolean> {
    const answer = await this.dialogs.ask({
      cancelable: true,
      error: true,
      title: text('configurator.messages.verificationError', 'Configuration error'),
      message: text(
        'configurator.parameter.fieldsParametersEditor.messages.percents',
        'The sum of work percentages must be equal to 100%! Current value is {0}%.',
        String(sum),
      ),
      actions: {
        cancel: text('global.messages.modal.buttons.cancel', 'Cancel'),
        modify: text('global.messages.modal.buttons.modify', 'Modify'),
      },
      main: 'modify',
    });
    return answer === 'modify';
  }

  /** Whether they share the whole work when the editor is closed. They are sent with what they were changed for. */
  async openWorkPercentageSettings(): Promise<boolean> {
    if (this.hasEnded) return false;
    const handler = ConfigurationHandler.GetInstance();
    await new Promise((resolve) =>
      handler.GetSchemaHandler().PrepareSchema(handler.GetConfigData(), resolve, true),
    );
    const setRoot = (container: ViewContainerRef) =>
      container.createComponent(WorkPercentagesComponent).instance;
    const isLandscape = this.platform.getApplicationOrientation() === ScreenOrientation.landscape;
    const fullscreen = !(this.platform.isTablet() && isLandscape);
    const total = await this.opener.openContent<number>(setRoot, {
      fullscreen,
      cancelable: 'back',
    });
    return total === 100;
  }
}

function areas(): AnyGPSObject[] {
  const { Parcels, GPSDZones } = ConfigurationHandler.GetInstance().GetConfigData();
  return [...Parcels, ...GPSDZones].filter((area) => 'Percentage' in area);
}
