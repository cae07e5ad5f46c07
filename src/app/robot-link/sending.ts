import { inject, Injectable } from '@angular/core';
import { ApplicationContext, text, ToastsService } from '@app/core';
import { type ConfigData, Severity, ToastMessage } from '@app/model';
import { RobotDirectLinkService, type SaveResult } from './transfer';

/** Sends a configuration to the robot and tells the user how that went. */
@Injectable({ providedIn: 'root' })
export class ConfigurationSending {
  private readonly service = inject(RobotDirectLinkService);
  private readonly context = inject(ApplicationContext);
  private readonly toasts = inject(ToastsService);

  /** Whoever deals with a refusal answers it with true; then nothing is told. That there was nothing to send isn't, either. */
  async send(config: ConfigData, dealsWith?: (refusal: string) => boolean): Promise<SaveResult> {
    let result: SaveResult;
    try {
      result = await this.service.saveConfiguration(config);
    } catch (error) {
      result = { OK: null, KO: error instanceof Error ? error.message : `${error}`, TOAST: null };
    }
    this.context.IsBusy.next(false);
    const { OK, KO, unconfirmed } = result;
    if (KO) {
      const failed = text('configurator.messages.update.error', 'Error while updating robot');
      if (!dealsWith?.(KO)) this.tell(`${failed}\n${KO}`, Severity.Error, 0);
    } else if (OK) {
      if (unconfirmed) this.tell(OK.trim(), Severity.Warning, ToastMessage.LONG_DURATION);
      else this.tellSuccess(OK);
    }
    return result;
  }

  private tellSuccess(written: string): void {
    const success = text(
      'configurator.messages.successfullySentToRobot',
      'Config successfully sent to robot',
    );
    const seesDetails = this.context.sessionInfo.hasRole('RD');
    if (seesDetails) this.tell(`${success}\n${written}`, Severity.Success, 6000);
    else this.tell(success, Severity.Success, 3000);
  }

  private tell(message: string, severity: Severity, duration: number): void {
    this.toasts.AddMessage(new ToastMessage(message, severity, duration));
  }
}
