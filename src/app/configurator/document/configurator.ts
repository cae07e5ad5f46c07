import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { finalize, type Observable, type Observer, Subscription } from 'rxjs';
import {
  type ConfigurationAnswer,
  RobotActionsService,
  RobotConfigService,
  type RobotOperation,
} from '@app/cloud';
import { ConfigurationHandler } from '@app/config-model';
import { type BusDialog, type BusMessage, isOnline, keepEdits, text, Unanswered } from '@app/core';
import {
  type ConfigData,
  DateTimeUtils,
  DialogActionType,
  type DocumentTree,
  type FleetRobotItem,
} from '@app/model';
import { ConfiguratorScreen } from '../page/screen';
import { ConfiguratorBase } from './base';
import { checkBeforeSave } from './checks';
import { followOperation } from './operation';
import { messageOf } from './questions';

const none = (): RobotOperation => ({ HasOperation: false, IsSuccess: false });

/**
 * The configuration of a robot as the cloud has it. Both ways between cloud and robot take their time; this follows
 * them, one at a time, and tells the truth about how they ended.
 */
@Component({
  selector: 'configurator',
  imports: [ConfiguratorScreen],
  template: '<configurator-screen [configurator]="this" />',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ConfiguratorComponent extends ConfiguratorBase {
  /** How the cloud is getting on with reading the robot. */
  ReadOperation = none();

  private readonly service = inject(RobotConfigService);
  private readonly actions = inject(RobotActionsService);
  /** The one request or operation that is being waited for. */
  private transfer = Subscription.EMPTY;
  /** Sent, and perhaps on the robot: nobody has seen it arrive, or not to. */
  private underWay: DocumentTree[] = [];

  constructor() {
    super();
    keepEdits(() => this.wouldLoseEdits);
    // Not in `ngOnDestroy`: the page of the schedule covers this one and works on the same document.
    inject(DestroyRef).onDestroy(() => {
      this.stopTransfer();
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
    if (!this.Robot || this.ReadOperation.HasOperation) {
      this.noDataFound = true;
      return;
    }
    // Before anything is touched: what has been edited can't be had again.
    if (!isOnline(this)) return;
    if (this.ConfigSet) {
      this.ConfigSet = false;
      this.configData?.Reset();
    }
    this.LoadParametersData(reload);
  }

  private LoadParametersData(reload: boolean): void {
    this.stopTransfer();
    this.ConfigLoading = true;
    this.tellReading(
      text(
        'configurator.messages.downloading.configuration.robot',
        "Downloading Robot's Configuration",
      ),
    );
    this.await(this.service.GetConfig(this.Robot!.SerialNumber, reload), {
      next: (answer) => this.receive(answer),
      error: (failure: unknown) => {
        this.toast.ErrorTranslated('configurator.messages.cannotRetrieveData');
        this.fail(failure);
      },
    });
  }

  private tellReading(caption: string): void {
    const cancel = () => {
      this.showNothing();
      this.later(250, () => this.close());
    };
    this.keepWaiting(caption, { cancel });
  }

  private receive(answer: ConfigurationAnswer): void {
    const { IsError, IsInProgress, Message, Data } = answer;
    if (IsError) {
      this.fail(text(Message || 'configurator.messages.cannotRetrieveData'));
    } else if (IsInProgress) {
      this.ReadOperation = { HasOperation: true, IsSuccess: false, Message };
      if (Message) this.tellReading(text(Message));
      this.GetReadOperationProgress();
    } else if (!Data) {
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
    this.underWay = [];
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

  private GetReadOperationProgress(): void {
    const { SerialNumber } = this.Robot!;
    const ask = () => this.service.GetCurrentReadOperation(SerialNumber);
    this.await(followOperation(ask, 250), {
      next: (status) => {
        this.ReadOperation = status;
        if (!status.HasOperation) this.endReading(status);
        else if (status.Message) this.tellReading(text(status.Message));
      },
      error: (failure: unknown) => {
        this.logger.error(failure, 'NS ConfiguratorComponent GetCurrentReadOperation');
        this.toast.ErrorTranslated('configurator.messages.cannotGetReadStatus');
        this.showNothing();
      },
    });
  }

  private endReading({ IsSuccess, Message }: RobotOperation): void {
    if (IsSuccess) return this.LoadParametersData(false);
    this.toast.ErrorTranslated(Message || 'configurator.messages.cannotRetrieveData');
    this.showNothing();
    this.later(500, () => this.close());
  }

  private showNothing(): void {
    this.stopTransfer();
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
    const { Robot, configData } = this;
    this.stopTransfer();
    this.keepWaiting(text('global.messages.saving', 'Saving'));
    try {
      const saving = this.service
        .SaveConfig(Robot!.SerialNumber, toSave.Data)
        // Answered or not: nobody knows now what the robot works with.
        .pipe(finalize(() => (configData!.IsValidated = false)));
      this.underWay.push(toSave.Data);
      this.await(saving, {
        next: (answer) => this.confirm(answer, toSave),
        error: (failure: unknown) => {
          this.logger.error(failure, 'NS ConfiguratorComponent SaveConfig');
          this.uncover();
          if (failure instanceof Unanswered) return this.toast.Failure(failure);
          this.underWay.pop();
          this.toast.ErrorTranslated('configurator.messages.savingError');
        },
      });
    } catch (failure) {
      this.logger.error(failure, 'NS ConfiguratorComponent SaveConfig');
      this.toast.Error(messageOf(failure));
      this.uncover();
    }
  }

  private confirm(answer: ConfigurationAnswer | null, toSave: ConfigData): void {
    if (!answer || answer.IsError) {
      this.underWay.pop();
      this.toast.ErrorTranslated(answer?.Message || 'configurator.messages.savingError');
      this.uncover();
      return;
    }
    const { IsInProgress, Message, ConfigDateTime } = answer;
    this.configData!.Date = ConfigDateTime ?? '';
    this.toast.SuccessTranslated(Message || 'global.messages.success');
    if (!IsInProgress) {
      this.accept(toSave);
      this.uncover();
      return;
    }
    this.showUploading();
    this.GetWriteOperationProgress(toSave);
  }

  private showUploading(): void {
    const english = "Uploading robots's configuration";
    this.keepWaiting(text('configurator.messages.uploading.configuration.robot', english));
  }

  private GetWriteOperationProgress(toSave: ConfigData): void {
    const { SerialNumber } = this.Robot!;
    const ask = () => this.service.GetCurrentWriteOperation(SerialNumber);
    this.await(followOperation(ask, 2000), {
      next: (status) => {
        if (!status.HasOperation) this.endWriting(status, toSave);
      },
      error: (failure: unknown) => {
        this.logger.error(failure, 'NS ConfiguratorComponent GetCurrentWriteOperation');
        this.stopTransfer();
        this.toast.WarningTranslated('configurator.messages.cannotGetWriteStatus');
      },
    });
  }

  private endWriting({ IsSuccess, Message }: RobotOperation, toSave: ConfigData): void {
    this.stopTransfer();
    if (!IsSuccess) {
      this.toast.ErrorTranslated(Message || 'configurator.messages.savingError');
      return;
    }
    this.configData!.IsValidated = true;
    this.toast.SuccessTranslated('configurator.messages.successfullySentToRobot');
    this.accept(toSave);
    this.later(250, () => {
      if (!this.hasEdits) this.close();
    });
  }

  /** From now on, changes are what differs from this. */
  private accept({ Data }: ConfigData): void {
    this.underWay = [];
    this.configurationHandler!.AcceptStored(Data);
  }

  /** Somebody has gone on editing since the document was sent. */
  private get hasEdits(): boolean {
    const toSave = checkBeforeSave(this.configData!, this.RobotName, this.configurationHandler!);
    return 'because' in toSave || this.changesOf(toSave).length > 0;
  }

  /** The same without a rule applied: nobody is about to save. */
  private get wouldLoseEdits(): boolean {
    if (!this.ConfigSet) return false;
    const document = this.configurationHandler!.GetConfig(this.configData!);
    return this.RobotName.isEdited || !document || this.changesOf(document).length > 0;
  }

  /** What has been taken back since it was sent is a change, too, when the robot may have got it. */
  protected override changesOf(toSave: Pick<ConfigData, 'InitialData' | 'Data'>): string[] {
    const { Data } = toSave;
    const documents = [toSave, ...this.underWay.map((InitialData) => ({ InitialData, Data }))];
    return [...new Set(documents.flatMap((document) => super.changesOf(document)))];
  }

  // What is waited for

  private await<T>(answers: Observable<T>, observer: Partial<Observer<T>>): void {
    this.transfer.unsubscribe();
    const transfer = new Subscription();
    this.transfer = transfer;
    transfer.add(answers.pipe(finalize(() => transfer.unsubscribe())).subscribe(observer));
  }

  private stopTransfer(): void {
    this.uncover();
    this.transfer.unsubscribe();
    this.ReadOperation = none();
  }

  override Close(options?: { Cancel?: boolean }): void {
    // The robot goes on taking what it is being sent, whether or not anybody waits for it.
    if (this.ConfigSet && !this.transfer.closed)
      this.toast.WarningTranslated('configurator.messages.cannotGetWriteStatus');
    this.stopTransfer();
    super.Close(options);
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
