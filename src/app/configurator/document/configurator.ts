import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { type ConfigurationAnswer, RobotActionsService, type RobotOperation } from '@app/cloud';
import { changesInWords, ConfigurationHandler } from '@app/config-model';
import { type BusDialog, type BusMessage, isOnline, keepEdits, text, Unanswered } from '@app/core';
import {
  type ConfigData,
  DateTimeUtils,
  DialogActionType,
  type FleetRobotItem,
  JsonUtils,
} from '@app/model';
import { ConfiguratorScreen } from '../page/screen';
import { ConfiguratorBase } from './base';
import { checkBeforeSave } from './checks';
import { CloudTransfer, NotRead } from './cloud-transfer';

/** The configuration of a robot as the cloud has it. What became of each way there and back is told here. */
@Component({
  selector: 'configurator',
  imports: [ConfiguratorScreen],
  providers: [CloudTransfer],
  template: '<configurator-screen [configurator]="this" />',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ConfiguratorComponent extends ConfiguratorBase {
  private readonly transfer = inject(CloudTransfer);
  private readonly actions = inject(RobotActionsService);

  constructor() {
    super();
    keepEdits(() => this.wouldLoseEdits);
    // Not in `ngOnDestroy`: the page of the schedule covers this one and works on the same document.
    inject(DestroyRef).onDestroy(() => {
      this.transfer.end();
      this.configurationHandler?.ClearAll();
    });
  }

  /** By the week schedule, or by another robot, whose pages read a configuration too. */
  protected override onPageCovered(): void {
    super.onPageCovered();
    this.configurationHandler?.SetAside();
  }

  protected override onPageShownAgain(): void {
    this.configurationHandler?.TakeUp();
    super.onPageShownAgain();
  }

  protected get mayOpenEditors(): boolean {
    return this.EditMode;
  }

  protected start(robot: FleetRobotItem | null): void {
    if (!robot) {
      this.noDataFound = true;
      return;
    }
    // Others leave their documents in the same place.
    ConfigurationHandler.GetInstance().ClearAll();
    this.hold(ConfigurationHandler.GetInstance());
    this.actions.stopActionTimer();
    this.LoadParameters();
  }

  // From the cloud, which may have to ask the robot first

  LoadParameters(reload = false): void {
    if (!this.Robot) {
      this.noDataFound = true;
      return;
    }
    // Before anything is touched: what has been edited can't be had again.
    if (this.transfer.isRunning || !isOnline(this)) return;
    if (this.ConfigSet) {
      this.ConfigSet = false;
      this.configData?.Reset();
    }
    this.ConfigLoading = true;
    void this.load(this.Robot.SerialNumber, reload);
  }

  private async load(serial: string, reload: boolean): Promise<void> {
    try {
      const answer = await this.transfer.read(serial, reload, () => {
        this.showNothing();
        this.later(250, () => this.close());
      });
      if (answer && !this.isGone) this.receive(answer);
    } catch (failure) {
      if (this.isGone) return;
      if (!(failure instanceof NotRead)) {
        this.toast.ErrorTranslated('configurator.messages.cannotRetrieveData');
        this.fail(failure);
        return;
      }
      this.toast.ErrorTranslated(failure.reason ?? 'configurator.messages.cannotGetReadStatus');
      this.showNothing();
      if (failure.reason) this.later(500, () => this.close());
    }
  }

  private receive(answer: ConfigurationAnswer): void {
    if (answer.IsError) {
      this.fail(text(answer.Message || 'configurator.messages.cannotRetrieveData'));
    } else if (!answer.Data) {
      this.toast.ErrorTranslated('configurator.messages.cannotRetrieveData');
      this.showNothing();
      this.later(500, () => this.close());
    } else {
      try {
        this.adopt(answer);
      } catch (failure) {
        this.toast.ErrorTranslated('configurator.messages.configInvalid');
        this.fail(failure);
      }
    }
  }

  private adopt(answer: ConfigurationAnswer): void {
    const { Robot, configData, configurationHandler } = this;
    if (!Robot || !configData || !configurationHandler) return;
    // A document that could not be read may have left something behind.
    configData.Reset();
    configData.Data = answer.Data!;
    configData.Date = answer.ConfigDateTime ?? '';
    configData.IsValidated = answer.ConfigValidated as boolean;
    configData.ConfigId = answer.ConfigId ?? null;
    configData.ConfigVersionId = answer.ConfigVersionId ?? null;
    configurationHandler.SetConfig(Robot, configData, answer.Descriptors ?? []);
    this.MapInfosModels();
    this.CheckConfigurationStatus();
    this.DrawSchema();
    this.ReLoadContent(false);
    this.ConfigSet = true;
    this.ConfigLoading = false;
    this.noDataFound = false;
  }

  private showNothing(): void {
    this.noDataFound = true;
    this.ConfigSet = false;
    this.ConfigLoading = false;
  }

  private fail(failure: unknown): void {
    this.logger.error(failure, 'NS ConfiguratorComponent');
    this.showNothing();
    this.questions.unreadable(failure);
  }

  /** Whether what is shown may differ from what the robot works with. */
  private CheckConfigurationStatus(): void {
    const { Date: date, IsValidated } = this.configData!;
    if (IsValidated && DateTimeUtils.IsValid(date)) {
      const days = this.daysSince(date);
      if (days >= 2) this.questions.outdated(days);
    } else if (IsValidated === false) {
      this.questions.notTakenByRobot();
    }
  }

  /** Whole days on the clock of the user's zone. */
  private daysSince(date: string): number {
    const { sessionInfo, defaultValues } = this.ctx;
    const zone = sessionInfo.Timezone || defaultValues.DefaultTimeZone;
    const [then, now] = [DateTimeUtils.ToDateTime(date), DateTimeUtils.Now].map((moment) =>
      DateTimeUtils.ToDateTimeUTC(
        `${DateTimeUtils.ToTimeZone(moment, zone).format('YYYY-MM-DDTHH:mm:ss')}Z`,
      ),
    );
    return now.diff(then, 'day');
  }

  // To the cloud, which hands it on to the robot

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

  /** The same without a rule applied: nobody is about to save. What is being written goes on by itself. */
  private get wouldLoseEdits(): boolean {
    if (!this.ConfigSet || this.transfer.isWriting) return false;
    const document = this.configurationHandler!.GetConfig(this.configData!);
    return this.RobotName.isEdited || !document || this.changesOf(document).length > 0;
  }

  override Close(options?: { Cancel?: boolean }): void {
    const { isWriting } = this.transfer;
    this.transfer.end();
    if (isWriting) this.close();
    else super.Close(options);
  }
  protected quit(): void {
    this.close();
  }

  override onBusMessage(message: BusMessage): void {
    if (message.target !== 'Configurator') return;
    if (message.toast) this.toast.AddMessage(message.toast);
    if (message.dialog) void this.answerBus(message.dialog);
  }

  private async answerBus({ title, content, actions, cancelable }: BusDialog): Promise<void> {
    const labels = actions.map(({ label }) => label);
    const answer = await this.dialogs.askAnyway({
      title,
      message: content,
      actions: labels,
      cancelable,
    });
    if (this.isGone) return;
    const type = actions.find(({ label }) => label === answer)?.type;
    if (type === DialogActionType.RELOAD) this.LoadParameters(true);
    if (type === DialogActionType.QUIT) this.close();
    if (type === DialogActionType.SAVE) this.SendParameters();
  }
}
