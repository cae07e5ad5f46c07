import { Directive, inject } from '@angular/core';
import { EmptyError } from 'rxjs';
import type { ConfigurationAnswer, RobotOperation } from '@app/cloud';
import { changesInWords } from '@app/config-model';
import { Unanswered } from '@app/core';
import { type ConfigData, JsonUtils } from '@app/model';
import { ConfiguratorBase } from './base';
import { checkBeforeSave } from './checks';
import { CloudTransfer } from './cloud-transfer';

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

  /** Others may have changed the robot meanwhile, and the cloud takes the whole document. */
  private async save(toSave: ConfigData, serial: string): Promise<void> {
    const present = await this.readAgain(serial, () => {
      this.toast.ErrorTranslated(
        'configurator.messages.nothing.sent',
        null,
        'The cloud does not say what the robot has now. Nothing has been sent.',
      );
    });
    if (!present) return;
    // The answer to an earlier sending may have been lost: nothing is sent twice.
    const { otherCopy } = this.configurationHandler!;
    if (present.ConfigValidated && otherCopy.mayHave(toSave.Data) && this.isStored(toSave, present))
      return this.endWriting(toSave, { IsSuccess: true });
    const changes = otherCopy.othersChanges(present.Data!, toSave, { isWhole: true });
    if (changes.size) {
      const lines = changesInWords(changes, toSave.InitialData, this.configData!);
      if (!(await this.questions.mayReplace(lines))) return;
    }
    otherCopy.keepTheRest(present.Data!, toSave);
    await this.write(toSave, serial);
  }

  /** What the cloud has by now; null when nobody waits for it any more, or when it can't be had. */
  private async readAgain(
    serial: string,
    tellFailure: () => void,
  ): Promise<ConfigurationAnswer | null> {
    try {
      const answer = await this.transfer.read(serial, false, () => {});
      if (!answer || this.isGone) return null;
      if (answer.Data && !answer.IsError) return answer;
    } catch (failure) {
      this.logger.error(failure, 'NS ConfiguratorComponent GetConfig');
    }
    if (!this.isGone) tellFailure();
    return null;
  }

  private async write(toSave: ConfigData, serial: string): Promise<void> {
    const { configData, configurationHandler } = this;
    const leave = () => this.close();
    const answer = await this.store(toSave, serial, leave);
    if (!answer || this.isGone) return;
    configData!.Date = answer.ConfigDateTime ?? '';
    this.toast.SuccessTranslated(answer.Message || 'global.messages.success');
    if (!answer.IsInProgress) return configurationHandler!.AcceptStored(toSave.Data);
    try {
      const end = await this.transfer.arrival(serial, leave);
      if (end && !this.isGone) this.endWriting(toSave, end);
    } catch (failure) {
      this.logger.error(failure, 'NS ConfiguratorComponent GetCurrentWriteOperation');
      if (!this.isGone) this.toast.WarningTranslated('configurator.messages.cannotGetWriteStatus');
    }
  }

  /** Null when the cloud hasn't stored it: that is told here, also to who has left. */
  private async store(
    toSave: ConfigData,
    serial: string,
    leave: () => void,
  ): Promise<ConfigurationAnswer | null> {
    const { otherCopy } = this.configurationHandler!;
    const refused = (reason?: string | null) => {
      otherCopy.refuse(toSave.Data);
      this.toast.ErrorTranslated(reason || 'configurator.messages.savingError');
      return null;
    };
    otherCopy.send(toSave.Data);
    try {
      const answer = await this.transfer
        .write(serial, toSave.Data, leave)
        // Answered or not: nobody knows now what the robot works with.
        .finally(() => (this.configData!.IsValidated = false));
      return answer && !answer.IsError ? answer : refused(answer?.Message);
    } catch (failure) {
      // Whoever has sent it has signed out.
      if (failure instanceof EmptyError) return null;
      this.logger.error(failure, 'NS ConfiguratorComponent SaveConfig');
      if (!(failure instanceof Unanswered)) return refused();
      if (this.isGone) this.toast.Failure(failure);
      else await this.afterSilence(toSave, serial, () => this.toast.Failure(failure));
      return null;
    }
  }

  /** The cloud itself says whether it has got what it was sent. */
  private async afterSilence(toSave: ConfigData, serial: string, tell: () => void): Promise<void> {
    const present = await this.readAgain(serial, tell);
    if (!present) return;
    if (!this.isStored(toSave, present))
      this.toast.ErrorTranslated('configurator.messages.savingError');
    else if (present.ConfigValidated) this.endWriting(toSave, { IsSuccess: true });
    else this.questions.notTakenByRobot();
  }

  private isStored({ Data }: ConfigData, present: ConfigurationAnswer): boolean {
    return JsonUtils.hasSameValues(Data, present.Data).isSame;
  }

  private endWriting(
    toSave: ConfigData,
    { IsSuccess, Message }: Pick<RobotOperation, 'IsSuccess' | 'Message'>,
  ): void {
    if (!IsSuccess) {
      this.toast.ErrorTranslated(Message || 'configurator.messages.savingError');
      return;
    }
    this.configData!.IsValidated = true;
    this.toast.SuccessTranslated('configurator.messages.successfullySentToRobot');
    this.configurationHandler!.AcceptStored(toSave.Data);
    this.later(250, () => {
      if (!this.hasEdits) this.close();
    });
  }

  /** Somebody has gone on editing since the document was sent. */
  private get hasEdits(): boolean {
    const toSave = checkBeforeSave(this.configData!, this.RobotName, this.configurationHandler!);
    return 'because' in toSave || this.changesOf(toSave).length > 0;
  }
}
