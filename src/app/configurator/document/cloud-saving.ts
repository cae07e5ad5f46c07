import { Directive, inject } from '@angular/core';
import { EmptyError } from 'rxjs';
import type { ConfigurationAnswer, RobotOperation } from '@app/cloud';
import { changesInWords } from '@app/config-model';
import { Unanswered } from '@app/core';
import { type ConfigData, type DocumentTree, JsonUtils } from '@app/model';
import { ConfiguratorBase } from './configurator-base';
import { checkBeforeSave } from './checks';
import { CloudTransfer } from './cloud-transfer';

interface Sending {
  /** As this screen knows it: later edits are what differs from it. */
  edited: DocumentTree;
  /** The same with what others have added. */
  whole: DocumentTree;
}

/** The way of an edited document to the cloud, which hands it on to the robot, and word of what became of it. */
@Directive()
export abstract class CloudSaving extends ConfiguratorBase {
  protected readonly transfer = inject(CloudTransfer);

  /** What is being written goes on by itself. */
  protected override get hasUnsent(): boolean {
    return !this.transfer.isWriting && super.hasUnsent;
  }

  protected send(toSave: ConfigData): void {
    if (!this.transfer.isRunning) void this.save(toSave, this.Robot!.SerialNumber);
  }

  /**
   * Others may have changed the robot meanwhile, and the cloud takes the whole document. They also may while a question
   * about that is open: after each one it begins anew.
   */
  private async save(toSave: ConfigData, serial: string): Promise<void> {
    const present = await this.readAgain(serial, (failure) => {
      this.toast.FailureAs(
        failure,
        'configurator.messages.nothing.sent',
        null,
        'The cloud does not say what the robot has now. Nothing has been sent.',
      );
    });
    if (!present) return;
    const { otherCopy } = this.configurationHandler!;
    const merged = otherCopy.withTheRest(present.Data!, toSave);
    const sending = { edited: toSave.Data, whole: merged.Data };
    // The answer to an earlier sending may have been lost: nothing is sent twice.
    const isSent = otherCopy.mayHave(sending.whole) && this.isStored(sending, present);
    if (isSent && present.ConfigValidated !== false) return this.tellStored(sending, present);
    const changes = otherCopy.othersChanges(present.Data!, merged, { isWhole: true });
    const lines = changesInWords(changes, merged.InitialData, this.configData!);
    if (!lines.length) return this.write(sending, serial);
    if (!(await this.questions.mayReplace(lines))) return otherCopy.disagree();
    otherCopy.agreeTo(changes);
    return this.save(toSave, serial);
  }

  /** What the cloud has by now; null when nobody waits for it any more, or when it can't be had. */
  private async readAgain(
    serial: string,
    tellFailure: (failure?: unknown) => void,
  ): Promise<ConfigurationAnswer | null> {
    let reason: unknown;
    try {
      const answer = await this.transfer.read(serial, false, () => {});
      if (!answer) return null;
      if (answer.Data && !answer.IsError) return answer;
    } catch (failure) {
      this.logger.error(failure, 'NS ConfiguratorComponent GetConfig');
      reason = failure;
    }
    tellFailure(reason);
    return null;
  }

  private async write(sending: Sending, serial: string): Promise<void> {
    const { configData, configurationHandler } = this;
    const leave = () => this.leave();
    const answer = await this.store(sending, serial, leave);
    if (!answer) return;
    configData!.Date = answer.ConfigDateTime ?? '';
    this.toast.SuccessTranslated(answer.Message || 'global.messages.success');
    if (!answer.IsInProgress) return configurationHandler!.AcceptStored(sending.edited);
    try {
      const end = await this.transfer.arrival(serial, leave);
      if (end) this.endWriting(sending, end);
    } catch (failure) {
      this.logger.error(failure, 'NS ConfiguratorComponent GetCurrentWriteOperation');
      this.toast.WarningTranslated('configurator.messages.cannotGetWriteStatus');
    }
  }

  /** Null when the cloud hasn't stored it, which is told here, or when nobody waits for that any more. */
  private async store(
    sending: Sending,
    serial: string,
    leave: () => void,
  ): Promise<ConfigurationAnswer | null> {
    const { otherCopy } = this.configurationHandler!;
    const refused = (reason?: string | null, failure?: unknown) => {
      otherCopy.refuse(sending.whole);
      this.toast.FailureAs(failure, reason || 'configurator.messages.savingError');
      return null;
    };
    otherCopy.send(sending.whole);
    try {
      const answer = await this.transfer
        .write(serial, sending.whole, leave)
        // Answered or not: nobody knows now what the robot works with.
        .finally(() => (this.configData!.IsValidated = false));
      return answer?.IsError ? refused(answer.Message) : answer;
    } catch (failure) {
      // Whoever has sent it has signed out.
      if (failure instanceof EmptyError) return null;
      this.logger.error(failure, 'NS ConfiguratorComponent SaveConfig');
      if (!(failure instanceof Unanswered)) return refused(null, failure);
      await this.afterSilence(sending, serial, () => this.toast.Failure(failure));
      return null;
    }
  }

  /** The cloud itself says whether it has got what it was sent. */
  private async afterSilence(sending: Sending, serial: string, tell: () => void): Promise<void> {
    const present = await this.readAgain(serial, tell);
    if (!present) return;
    if (!this.isStored(sending, present))
      this.toast.ErrorTranslated('configurator.messages.savingError');
    else if (present.ConfigValidated === false) this.questions.notTakenByRobot();
    else this.tellStored(sending, present);
  }

  /** The cloud has it. Whether the robot has, too, may be known to nobody. */
  private tellStored(sending: Sending, { ConfigValidated }: ConfigurationAnswer): void {
    if (ConfigValidated) this.endWriting(sending, { IsSuccess: true });
    else this.toast.WarningTranslated('configurator.messages.cannotGetWriteStatus');
  }

  private isStored({ whole }: Sending, present: ConfigurationAnswer): boolean {
    return JsonUtils.hasSameValues(whole, present.Data).isSame;
  }

  private endWriting(
    sending: Sending,
    { IsSuccess, Message }: Pick<RobotOperation, 'IsSuccess' | 'Message'>,
  ): void {
    if (!IsSuccess) {
      this.toast.ErrorTranslated(Message || 'configurator.messages.savingError');
      return;
    }
    this.configData!.IsValidated = true;
    this.toast.SuccessTranslated('configurator.messages.successfullySentToRobot');
    this.configurationHandler!.AcceptStored(sending.edited);
    this.later(250, () => {
      if (!this.hasEdits) this.leave();
    });
  }

  /** Somebody has gone on editing since the document was sent. */
  private get hasEdits(): boolean {
    const toSave = checkBeforeSave(this.configData!, this.RobotName, this.configurationHandler!);
    return 'because' in toSave || this.changesOf(toSave).length > 0;
  }
}
