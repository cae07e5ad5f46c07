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
  async send(
    config: ConfigData,
    dealsWith?: (refusal: string) => boolean,
    /** Who sees what the robot has written. */
    readers = ['RD'],
  ): Promise<SaveResult> {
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
      else this.tellSuccess(OK, readers);
    }
    return result;
  }

  private tellSuccess(written: string, readers: string[]): void {
    const success = text(
      'configurator.messages.successfullySentToRobot',
      'Config successfully sent to robot',
    );
    const { sessionInfo } = this.context;
    const seesDetails = readers.some((role) => sessionInfo.hasRole(role));
    const duration = sessionInfo.hasRole('RD') ? 6000 : 3000;
    this.tell(seesDetails ? `${success}\n${written}` : success, Severity.Success, duration);
  }

  private tell(message: string, severity: Severity, duration: number): void {
    this.toasts.AddMessage(new ToastMessage(message, severity, duration));
  }
}
