import { inject, Injectable } from '@angular/core';
import { ApplicationContext, DialogService, text, ToastsService } from '@app/core';
import {
  changedMeanwhile,
  changesInWords,
  ConfigurationHandler,
  transferTexts,
} from '@app/config-model';
import { type ConfigData, Severity, ToastMessage } from '@app/model';
import { RobotDirectLinkService, type SaveResult } from './transfer';

interface Telling {
  /** Who sees what the robot has written. */
  readers?: string[];
  /** Puts right what the robot has refused: with true it is tried once more, before anything is told. */
  mend?: (refusal: string) => Promise<boolean>;
  /** Tells why no document could be made. */
  tellBroken: (failure: string) => Promise<unknown>;
}

const nothingSent: SaveResult = { OK: null, KO: null, TOAST: null };

/** Sends a configuration to the robot and tells the user how that went. */
@Injectable({ providedIn: 'root' })
export class ConfigurationSending {
  private readonly service = inject(RobotDirectLinkService);
  private readonly context = inject(ApplicationContext);
  private readonly dialogs = inject(DialogService);
  private readonly toasts = inject(ToastsService);
  /** The robot is being given a configuration: nobody reads it meanwhile, or asks about what is on its way. */
  running: Promise<SaveResult> | null = null;

  /**
   * For who shows all edits and asks before they are lost: what the robot doesn't take stays as it is. Whoever takes
   * `leave` before anything is sent, sends nothing.
   */
  send(config: ConfigData, leave: () => void): Promise<SaveResult> {
    const sending = this.save(async () =>
      (await this.mayReplaceOthers(config))
        ? this.service.saveConfiguration(config, leave)
        : nothingSent,
    );
    this.running = sending;
    return sending.then((result) => {
      this.running = null;
      this.tellResult(result);
      return result;
    });
  }

  /** Somebody beside the robot, or its maker, may have changed it while this was edited. */
  private async mayReplaceOthers(config: ConfigData): Promise<boolean> {
    let giveUp = () => {};
    const isGivenUp = new Promise<null>((resolve) => (giveUp = () => resolve(null)));
    const changes = await this.context.busy.during(
      transferTexts.downloading(),
      Promise.race([this.service.othersChanges(config), isGivenUp]),
      { cancel: giveUp },
    );
    if (!changes) return false;
    const lines = changesInWords(changes, config.InitialData, config);
    if (!lines.length) return true;
    return (await this.dialogs.askAnyway(changedMeanwhile(lines))) === 'send';
  }

  /**
   * Sends one change that has just been made. What the robot doesn't take is taken back here, too: nobody sees it any
   * more, and it must not reach the robot with the next change of something else. Without any text, nothing was sent.
   */
  async sendChange({ readers, mend, tellBroken }: Telling): Promise<SaveResult> {
    const handler = ConfigurationHandler.GetInstance();
    const edited = handler.GetConfigData();
    const attempt = async (): Promise<SaveResult> => {
      let failure = text(
        'configurator.messages.configInvalid',
        'Could not load configuration, invalid data detected!',
      );
      // What is left of a document that nobody could read would empty the robot's lists.
      const config =
        handler.IsPrepared &&
        handler.GetConfig(handler.GetConfigData(), ({ msg }) => (failure = msg));
      if (config) return this.save(() => this.service.saveConfiguration(config));
      await tellBroken(failure);
      return nothingSent;
    };
    let result = await attempt();
    if (result.KO && (await mend?.(result.KO))) result = await attempt();
    // One that was read meanwhile doesn't have the change, but perhaps edits of its own.
    if (!result.OK && edited === handler.GetConfigData()) handler.DropEdits();
    this.tellResult(result, readers);
    return result;
  }

  private async save(work: () => Promise<SaveResult>): Promise<SaveResult> {
    try {
      return await work();
    } catch (error) {
      return { OK: null, KO: error instanceof Error ? error.message : `${error}`, TOAST: null };
    }
  }

  /** That there was nothing to send is left to the caller. */
  private tellResult({ OK, KO, TOAST, unconfirmed }: SaveResult, readers = ['RD']): void {
    const failed = text('configurator.messages.update.error', 'Error while updating robot');
    if (OK || TOAST) this.toasts.forget(failed);
    if (KO) {
      this.tell(`${failed}\n${KO}`, Severity.Error, 0);
    } else if (OK) {
      if (unconfirmed) this.tell(OK.trim(), Severity.Warning, ToastMessage.LONG_DURATION);
      else this.tellSuccess(OK, readers);
    }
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
