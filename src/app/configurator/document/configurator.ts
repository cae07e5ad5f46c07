import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { type ConfigurationAnswer, RobotActionsService } from '@app/cloud';
import { ConfigurationHandler } from '@app/config-model';
import { askFromBus, type BusDialog, type BusMessage, isOnline, text } from '@app/core';
import { DateTimeUtils, DialogActionType, type FleetRobotItem } from '@app/model';
import { SavedOnSite } from '@app/robot-link';
import { ConfiguratorScreen } from '../page/screen';
import { CloudSaving } from './cloud-saving';
import { CloudTransfer, NotRead } from './cloud-transfer';
import { SentDocuments } from './sent-documents';

/** The configuration of a robot as the cloud has it. What became of each way there and back is told here. */
@Component({
  selector: 'configurator',
  imports: [ConfiguratorScreen],
  providers: [CloudTransfer],
  template: '<configurator-screen [configurator]="this" />',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ConfiguratorComponent extends CloudSaving {
  private readonly actions = inject(RobotActionsService);
  private readonly sent = inject(SentDocuments);
  private readonly savedOnSite = inject(SavedOnSite);

  constructor() {
    super();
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
    if (this.transfer.isRunning || !isOnline(this)) return;
    this.ConfigLoading = true;
    void this.load(this.Robot.SerialNumber, reload);
  }

  private async load(serial: string, reload: boolean): Promise<void> {
    try {
      const answer = await this.transfer.read(serial, reload, () => this.getNothing(250));
      if (answer) this.receive(answer);
    } catch (failure) {
      if (!(failure instanceof NotRead)) {
        this.toast.ErrorTranslated('configurator.messages.cannotRetrieveData');
        this.fail(failure);
        return;
      }
      const { cause, reason } = failure;
      this.toast.FailureAs(cause, reason ?? 'configurator.messages.cannotGetReadStatus');
      this.getNothing(reason ? 500 : null);
    } finally {
      this.ConfigLoading = false;
    }
  }

  private receive(answer: ConfigurationAnswer): void {
    if (answer.IsError) {
      const reason = text(answer.Message || 'configurator.messages.cannotRetrieveData');
      if (this.ConfigSet) this.toast.Error(reason);
      this.fail(reason);
    } else if (!answer.Data) {
      this.toast.ErrorTranslated('configurator.messages.cannotRetrieveData');
      this.getNothing(500);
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
    this.ConfigSet = false;
    configData.Reset();
    configData.Data = answer.Data!;
    configData.Date = answer.ConfigDateTime ?? '';
    configData.IsValidated = answer.ConfigValidated as boolean;
    configData.ConfigId = answer.ConfigId ?? null;
    configData.ConfigVersionId = answer.ConfigVersionId ?? null;
    configurationHandler.SetConfig(Robot, configData, answer.Descriptors ?? []);
    const own = this.sent.mayStillCome(Robot.SerialNumber, configData.InitialData);
    if (own) configurationHandler.otherCopy.mayStillGet(own);
    this.MapInfosModels();
    this.CheckConfigurationStatus();
    this.DrawSchema();
    this.ReLoadContent(false);
    this.ConfigSet = true;
    this.noDataFound = false;
  }

  /** Whoever had a document keeps it, with what he has edited. Others see that there is none, and leave after a moment. */
  private getNothing(leaveAfter: number | null): void {
    if (this.ConfigSet) {
      this.asksAboutVisit();
      return;
    }
    this.noDataFound = true;
    if (leaveAfter) this.later(leaveAfter, () => this.leave());
  }

  private fail(failure: unknown): void {
    this.logger.error(failure, 'NS ConfiguratorComponent');
    this.getNothing(null);
    if (!this.ConfigSet) this.questions.unreadable(failure);
  }

  /** Sending what is older than a visit to the robot would undo what was changed there. */
  private asksAboutVisit(): boolean {
    const { Date: date, IsValidated } = this.configData!;
    const isOlder =
      DateTimeUtils.IsValid(date) && this.savedOnSite.isAfter(date, this.Robot!.SerialNumber);
    if (isOlder) this.questions.changedOnSite(IsValidated === false);
    return isOlder;
  }

  /** Whether what is shown may differ from what the robot works with. */
  private CheckConfigurationStatus(): void {
    if (this.asksAboutVisit()) return;
    const { Date: date, IsValidated } = this.configData!;
    if (IsValidated === false) {
      this.questions.notTakenByRobot();
    } else if (IsValidated && DateTimeUtils.IsValid(date)) {
      const days = this.daysSince(date);
      if (days >= 2) this.questions.outdated(days);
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

  override Close(options?: { Cancel?: boolean }): void {
    const { isWriting } = this.transfer;
    this.transfer.end();
    if (isWriting) this.leave();
    else super.Close(options);
  }

  protected quit(): void {
    this.leave();
  }

  override onBusMessage(message: BusMessage): void {
    if (message.target !== 'Configurator') return;
    if (message.toast) this.toast.AddMessage(message.toast);
    if (message.dialog) void this.answerBus(message.dialog);
  }

  private async answerBus(dialog: BusDialog): Promise<void> {
    const type = await askFromBus(this.dialogs, dialog);
    if (type === DialogActionType.RELOAD) this.LoadParameters(true);
    if (type === DialogActionType.QUIT) this.leave();
    if (type === DialogActionType.SAVE) this.SendParameters();
  }
}
