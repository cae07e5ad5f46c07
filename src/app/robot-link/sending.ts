import { inject, Injectable } from '@angular/core';
import { ApplicationContext, DialogService, text, ToastsService } from '@app/core';
import {
  changedMeanwhile,
  changesInWords,
  type ConfigurationChanges,
  ConfigurationHandler,
  transferTexts,
} from '@app/config-model';
import { type ConfigData, Severity, ToastMessage } from '@app/model';
import { replaced, RobotDirectLinkService, type SaveResult, unread } from './transfer';

interface Telling {
  /** Who sees what the robot has written. */
  readers?: string[];
  /** Puts right what the robot has refused. With true, that is sent as another change, and nothing is told of this one. */
  mend?: (refusal: string) => Promise<boolean>;
  /** Reads the robot into the configuration that all share; false when it doesn't answer. */
  read: () => Promise<boolean | null>;
  /** Tells why no document could be made. */
  tellBroken: (failure: string) => Promise<unknown>;
}

const nothingSent: SaveResult = { OK: null, KO: null, TOAST: null };
const failed = () => text('configurator.messages.update.error', 'Error while updating robot');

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
    const sending = this.save(async () => {
      if (!(await this.mayReplaceOthers(config))) return nothingSent;
      this.forgetTroubles();
      return this.service.saveConfiguration(config, { leave });
    });
    this.running = sending;
    return sending.then((result) => {
      this.running = null;
      this.tellResult(result);
      return result;
    });
  }

  /**
   * Somebody beside the robot, or its maker, may have changed it while this was edited, and may do so again while the
   * question is open.
   */
  private async mayReplaceOthers(config: ConfigData): Promise<boolean> {
    const { otherCopy } = ConfigurationHandler.GetInstance();
    const changes = await this.othersChanges(config);
    if (!changes) return false;
    const lines = changesInWords(changes, config.InitialData, config);
    if (!lines.length) return true;
    if ((await this.dialogs.askAnyway(changedMeanwhile(lines))) !== 'send') {
      otherCopy.disagree();
      return false;
    }
    otherCopy.agreeTo(changes);
    return this.mayReplaceOthers(config);
  }

  /** Null when the user doesn't wait for them. */
  private othersChanges(config: ConfigData): Promise<ConfigurationChanges | null> {
    let giveUp = () => {};
    const isGivenUp = new Promise<null>((resolve) => (giveUp = () => resolve(null)));
    return this.context.busy.during(
      transferTexts.downloading(),
      Promise.race([this.service.othersChanges(config), isGivenUp]),
      { cancel: giveUp },
    );
  }

  /**
   * Sends one change that has just been made. What the robot doesn't take is taken back here, too: nobody sees it any
   * more, and it must not reach the robot with the next change of something else. Without any text, nothing was sent.
   */
  async sendChange({ readers, mend, read, tellBroken }: Telling): Promise<SaveResult> {
    const handler = ConfigurationHandler.GetInstance();
    const edited = handler.GetConfigData();
    let failure = text(
      'configurator.messages.configInvalid',
      'Could not load configuration, invalid data detected!',
    );
    // What is left of a document that nobody could read would empty the robot's lists.
    const config = handler.IsPrepared && handler.GetConfig(edited, ({ msg }) => (failure = msg));
    if (!config) await tellBroken(failure);
    const readAgain = async () => {
      const isRead = (await read()) && handler.IsPrepared;
      return isRead ? handler.GetConfigData().InitialData : null;
    };
    this.forgetTroubles();
    const result = config
      ? await this.save(() => this.service.saveConfiguration(config, { readAgain }))
      : nothingSent;
    const isMended = !!result.KO && !!(await mend?.(result.KO));
    // One that was read meanwhile doesn't have the change, but perhaps edits of its own.
    if (!result.OK && edited === handler.GetConfigData()) handler.DropEdits();
    if (!isMended) this.tellResult(result, readers);
    return result;
  }

  private async save(work: () => Promise<SaveResult>): Promise<SaveResult> {
    try {
      return await work();
    } catch (error) {
      return { OK: null, KO: error instanceof Error ? error.message : `${error}`, TOAST: null };
    }
  }

  /** Of an earlier save. While the next one is under way, the robot may have it already. */
  private forgetTroubles(): void {
    for (const trouble of [failed(), replaced(), unread()]) this.toasts.forget(trouble);
  }

  /** That there was nothing to send is left to the caller. */
  private tellResult({ OK, KO, wasTaken }: SaveResult, readers = ['RD']): void {
    if (wasTaken) this.tell(KO!, Severity.Warning, 0);
    else if (KO) this.tell(`${failed()}\n${KO}`, Severity.Error, 0);
    else if (OK) this.tellSuccess(OK, readers);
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
