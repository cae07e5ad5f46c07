import { ChangeDetectionStrategy, Component, EventEmitter, inject, Output } from '@angular/core';
import { debounceTime, filter, Subscription } from 'rxjs';
import {
  type AnyGPSObject,
  ConfigurationHandler,
  getGpsType,
  type GPSZoneItem,
} from '@app/config-model';
import { CustomActivityIndicatorComponent } from '@app/controls';
import { NsBaseComponent, ownDialogs, text } from '@app/core';
import { AppToolbarComponent } from '@app/frame';
import {
  ArrayUtils,
  BorderCheckAction,
  Check,
  GPSZoneType,
  MqttPayload,
  Severity,
  ToastMessage,
  ToolbarActions,
} from '@app/model';
import { TapDirective } from '@app/platform';
import {
  checkedZone,
  ConnectedRobot,
  MqttRobotService,
  MapDiscovery,
  RobotDirectLinkService,
  RobotMqttTopic,
  SavedOnSite,
} from '@app/robot-link';
import { BorderZoneDetailsComponent } from './border-details';
import { BorderQuestions } from './border-questions';
import { pictureOf } from './look';
import { failureIn, isEnd, progressOf, stepOf } from './progress';

const { GPSDZ_WIRE, GPSDZ_NO_WIRE_CHILD, GPSNOGOZ, GPSDEFINEDPATH } = GPSZoneType;
const { START, STOP, VALIDATE } = BorderCheckAction;
const { NO_TRUST, NOTIFY_END, DONE, SUCCESS } = MqttPayload;

/** In a burst of words only the last one counts. */
const SETTLED = 50;

/** Lets the robot drive along the border of a zone, and asks the user where it cannot decide by itself. */
@Component({
  selector: 'robot-border-check',
  imports: [
    AppToolbarComponent,
    BorderZoneDetailsComponent,
    CustomActivityIndicatorComponent,
    TapDirective,
  ],
  providers: [BorderQuestions],
  templateUrl: './border-check.html',
  styleUrls: ['./list.scss', './border-check.scss'],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RobotBorderCheckComponent extends NsBaseComponent {
  @Output() readonly Close = new EventEmitter<void>();

  GPSItems: GPSZoneItem[] = [];
  SelectedGPSItem: GPSZoneItem | null = null;
  BorderDetailsDialog = false;
  CurrentBorderState: string | null = null;
  CurrentBorderStateInfo = '';
  CurrentBorderStateDescription = '';
  /** The robot moves along the border, or is about to. */
  BorderStarted = false;
  /** The user has seen that the border is right. */
  BorderFinished = false;
  BorderFailure: string | null = null;
  /** In percent. */
  Progression = 0;
  IsLoading = false;
  RDRole = false;
  TechnicianRole = false;

  protected readonly text = text;
  protected readonly pictureOf = pictureOf;
  private readonly link = inject(MqttRobotService);
  private readonly robot = inject(ConnectedRobot);
  private readonly discovery = inject(MapDiscovery);
  private readonly service = inject(RobotDirectLinkService);
  private readonly savedOnSite = inject(SavedOnSite);
  private readonly dialogs = ownDialogs();
  private readonly questions = inject(BorderQuestions);
  private words = Subscription.EMPTY;
  /** The zone that the robot has checked last, as it calls it. */
  private checked: string | null = null;
  private hasEnded = false;
  /** Somebody wanted this run to end. */
  private isStopped = false;
  /** Until the robot has answered, an end is that of the run before. */
  private isStarting = false;

  override whenShown(): void {
    super.whenShown();
    this.hasEnded = false;
    this.RDRole = this.ctx.sessionInfo.hasRole('RD');
    this.TechnicianRole = this.ctx.sessionInfo.hasRole('Technician');
    // What the robot has reported before must start nothing here.
    this.discovery.setGpsZoneCheckingNull();
    this.onSetListContent();
    this.setMqttSubscriptions();
    this.storage.storeBoolean('isBorderCheck', true);
  }

  override whenHidden(): void {
    this.hasEnded = true;
    void this.questions.withdraw();
    this.clearMqttSubscriptions();
    this.storage.storeBoolean('isBorderCheck', false);
    super.whenHidden();
  }

  private setMqttSubscriptions(): void {
    this.words.unsubscribe();
    this.words = this.link
      .robotBorderCheckState()
      .pipe(filter(Check.ifValue), debounceTime(SETTLED))
      .subscribe((word) => void this.onBorderCheckChange(word));
    this.words.add(
      this.link
        .robotBorderCheckingProgress()
        .subscribe((left) => this.onBorderProgressChange(left)),
    );
    // Also when it was read again for whoever has come back to the application.
    const configuration = ConfigurationHandler.GetInstance();
    this.words.add(configuration.ConfigHasChanged().subscribe(() => this.onSetListContent()));
    // This topic belongs to the page on site, which hears it all the time.
    this.words.add(this.link.robotBorderCheckingId().subscribe((zone) => (this.checked = zone)));
  }

  private clearMqttSubscriptions(): void {
    this.words.unsubscribe();
    this.link.unsubscribe(RobotMqttTopic.robotBorderCheckStateTopic);
    this.link.unsubscribe(RobotMqttTopic.robotBorderCheckingProgressTopic);
  }

  // The list

  private onSetListContent(): void {
    const items = ConfigurationHandler.GetInstance().GetGPSZoneItems();
    for (const item of items) item.type = getGpsType(item.data);
    this.GPSItems = items.filter(({ type }) => type !== GPSDEFINEDPATH);
  }

  protected labelOf({ id, label }: GPSZoneItem): string {
    return this.RDRole ? `${label} (${id})` : label;
  }

  /** Null when the record doesn't tell. What lies inside another area needs no check of its own. */
  protected isVerified({ type, data }: GPSZoneItem): boolean | null {
    if (type === GPSDZ_WIRE || type === GPSDZ_NO_WIRE_CHILD) return true;
    return (data as AnyGPSObject).Validity ?? null;
  }

  protected isSelected({ id, type }: GPSZoneItem): boolean {
    return this.SelectedGPSItem?.id === id && this.SelectedGPSItem.type === type;
  }

  /** The robot is on its way along a border, or waits for somebody. */
  private get isUnderWay(): boolean {
    const { CurrentBorderState: state } = this;
    return !!state && !isEnd(state);
  }

  /** The zone of that border. */
  private get running(): string | null {
    return this.isUnderWay ? this.checked : null;
  }

  protected isRunning(item: GPSZoneItem): boolean {
    return this.running === this.nameOf(item);
  }

  /** As the robot calls it. */
  private nameOf(item: GPSZoneItem): string {
    return checkedZone(item.type, this.getGpsZoneId(item));
  }

  protected hasBorder({ data }: GPSZoneItem): boolean {
    return ArrayUtils.isNotEmpty((data as AnyGPSObject).Coordinates);
  }

  async onSelectItemToBorderCheck(item: GPSZoneItem): Promise<void> {
    if (this.isRunning(item)) await this.comeBackTo(item);
    else if (item.type !== GPSNOGOZ && !this.hasBorder(item)) {
      const message = text(
        'robot.direct.link.gps.border.check.zone.not.selectable.message',
        'The GPS area {0} cannot yet be used for a boundary check. No coordinates defined yet!',
        item.label,
      );
      this.tell(message, Severity.Info, 5000);
    } else if (this.isSelected(item)) {
      this.onOpenBorderDetails(item);
    } else {
      await this.confirmationBeforeBorderCheck(item);
    }
  }

  /** Its panel was closed, or it is that of another phone: nothing begins anew. */
  private async comeBackTo(item: GPSZoneItem): Promise<void> {
    this.discovery.setGpsZoneCheckingNull();
    this.onOpenBorderDetails(item);
    const { CurrentBorderState: state } = this;
    // Nobody could be asked while it was closed.
    if (state && !this.questions.isOpen(state)) await this.askAbout(state);
  }

  private async confirmationBeforeBorderCheck(item: GPSZoneItem): Promise<void> {
    const question = text(
      'robot.direct.link.gps.border.check.verification2.msg',
      'Do you want to proceed with the verification of the GPS zone {0}',
      item.label,
    );
    const warning = text(
      'robot.direct.link.gps.border.check.cancel.previous.msg',
      'Warning! The previous border will be aborted...',
    );
    const answer = await this.dialogs.ask({
      cancelable: true,
      title: text(
        'robot.direct.link.gps.border.check.verification2.title',
        'GPS border verification?',
      ),
      message: this.BorderStarted ? `${question}\n\n${warning}` : question,
      actions: { ok: text('global.messages.modal.buttons.ok', 'Ok') },
      ...(this.BorderStarted && { main: null }),
    });
    if (answer === null || this.hasEnded) return;
    this.discovery.MapData.GpsZoneChecking = answer === 'ok' ? item : null;
    if (answer === 'ok') this.onOpenBorderDetails(item);
  }

  onOpenBorderDetails(item: GPSZoneItem | null): void {
    if (!item || !(this.RDRole || this.TechnicianRole)) return;
    this.SelectedGPSItem = item;
    this.BorderDetailsDialog = true;
  }

  onCloseBorderDetails(): void {
    this.BorderDetailsDialog = false;
    this.SelectedGPSItem = null;
    this.discovery.setGpsZoneCheckingNull();
    if (!this.link.getConnected()) this.Close.emit();
  }

  // What the user wants

  async onButtonAction(action: BorderCheckAction | null | undefined): Promise<void> {
    if (Check.ifNull(action)) return;
    const reply = await this.onBorderAction(action);
    if (action !== STOP || reply !== SUCCESS || this.hasEnded) return;
    // Started anew since: this panel belongs to the next run.
    if (!this.isStopped) return;
    this.BorderDetailsDialog = false;
    this.onResetBorderState();
  }

  /** "SUCCES", or null when the robot doesn't do it, which the user is told. */
  async onBorderAction(action = START): Promise<string | null> {
    const item = this.SelectedGPSItem;
    if (!item) return null;
    // Who lets it go on after a stop that has failed wants its end no more.
    this.isStopped = action === STOP;
    if (action === START) {
      this.BorderFinished = false;
      this.isStarting = true;
    }
    if (action === STOP) this.isStarting = false;
    this.IsLoading = true;
    try {
      // What ends a check is sent to whoever is there.
      if (action !== STOP) {
        this.robot.mustBe(ConfigurationHandler.GetInstance().GetRobot()?.SerialNumber);
      }
      const reply = await this.link.robotBorderCheckAction(
        item.type,
        this.getGpsZoneId(item),
        action,
      );
      if (reply === SUCCESS) {
        // It may say so only later.
        if (action === START) this.checked = this.nameOf(item);
        return SUCCESS;
      }
      const refused = text(
        'robot.direct.link.gps.border.check.action.error',
        'Oops the robot seems not able to do any border check actions. Please check with the robot or retry to reconnect.',
      );
      this.tell(refused, Severity.Error, 5000);
    } catch (error) {
      // A new run has begun without waiting for the end of the last one.
      if (action === STOP && !this.isStopped) return null;
      const reason = error instanceof Error ? error.message : String(error);
      const failed = text(
        'robot.direct.link.gps.border.check.catch.error',
        'Border Check Error: {0}',
        reason,
      );
      this.tell(failed, Severity.Error, 8000);
    } finally {
      this.IsLoading = false;
      if (action === START) {
        this.isStarting = false;
        this.leaveToOthers();
      }
    }
    return null;
  }

  /** Another phone has sent the robot along another border: this panel must neither confirm nor stop that. */
  private leaveToOthers(): void {
    const { SelectedGPSItem: item, running, isStarting } = this;
    if (!item || !running || isStarting || this.isRunning(item)) return;
    void this.questions.withdraw();
    this.onCloseBorderDetails();
  }

  private getGpsZoneId({ type, data }: GPSZoneItem): number | undefined {
    const { Id, ParcelId }: AnyGPSObject = data ?? {};
    return type === GPSNOGOZ ? Id : ParcelId;
  }

  // What the robot says

  private async onBorderCheckChange(word: string): Promise<void> {
    const failure = failureIn(word);
    if (failure) {
      this.BorderFailure = failure;
      // It would cover the reason, and no answer helps any more.
      void this.questions.withdraw();
    }
    if (isEnd(word)) {
      if (this.isStarting) return;
      void this.questions.withdraw();
      if (this.isUnderWay || this.BorderFailure) this.end(word);
      else this.onResetBorderState();
      return;
    }
    const step = stepOf(word);
    if (!step) return;
    this.BorderFailure = null;
    this.CurrentBorderState = word;
    this.CurrentBorderStateInfo = step.info();
    if (step.description) this.CurrentBorderStateDescription = step.description();
    this.BorderStarted = step.isStarted ?? this.BorderStarted;
    this.leaveToOthers();
    if (this.questions.isOpen(word)) return;
    await this.questions.withdraw();
    if (!this.hasEnded && this.CurrentBorderState === word) await this.askAbout(word);
  }

  private get followed(): GPSZoneItem | undefined {
    return this.SelectedGPSItem ?? this.GPSItems.find((item) => this.isRunning(item));
  }

  private onBorderProgressChange(left: number | null): void {
    const data = this.followed?.data as AnyGPSObject | undefined;
    if (data && left !== null) this.Progression = progressOf(data.Coordinates?.length ?? 0, left);
  }

  private end(word: string): void {
    const name = this.followed?.label ?? '';
    // Others may stop the robot, too: then it has verified nothing.
    const isVerified = word === DONE || this.BorderFinished;
    const { BorderFailure: failure } = this;
    this.onCloseBorderDetails();
    this.forgetRun();
    this.BorderFinished = false;
    this.CurrentBorderState = DONE;
    this.service.reloadConfiguration();
    // The panel that has shown it is gone.
    if (failure) return this.tell(failure, Severity.Error, 8000);
    // Who has done that knows it.
    if (this.isStopped) return;
    if (!isVerified) {
      if (name) this.tell(endedBefore(name), Severity.Warning, 8000);
      return;
    }
    const serial = ConfigurationHandler.GetInstance().GetRobot()?.SerialNumber;
    // The robot has changed its configuration itself.
    if (serial) this.savedOnSite.note(serial);
    const verified = text(
      'robot.direct.link.gps.border.check.validated.message',
      'The robot has successfuly verified the gps zone {0}',
      name,
    );
    this.tell(verified, Severity.Success, 3000);
  }

  private onResetBorderState(): void {
    this.link.robotBorderResetState();
    this.forgetRun();
  }

  private forgetRun(): void {
    this.BorderStarted = false;
    this.BorderFailure = null;
    this.CurrentBorderState = null;
    this.CurrentBorderStateInfo = '';
    this.Progression = 0;
  }

  // What the robot wants to know

  private async askAbout(word: string): Promise<void> {
    if (!this.questions.needsAnswer(word)) return;
    if (!this.SelectedGPSItem) {
      if (word === String(NO_TRUST)) this.onQuit();
      return;
    }
    const answer = await this.questions.ask(word, this.SelectedGPSItem.label);
    if (answer === null || this.hasEnded) return;
    if (answer) {
      if (word === String(NOTIFY_END)) this.BorderFinished = true;
      // The border counts as confirmed only when the robot has taken that in. Until then it waits for an answer.
      if ((await this.onBorderAction(VALIDATE)) === SUCCESS) return;
      this.BorderFinished = false;
      if (!this.hasEnded && this.CurrentBorderState === word) await this.askAbout(word);
    } else {
      await this.onBorderAction(STOP);
      // Nobody is taken away from a run that has begun meanwhile.
      if (!this.hasEnded && this.isStopped) this.onQuit();
    }
  }

  private onQuit(): void {
    this.service.reloadConfiguration(() => {
      this.discovery.setGpsZoneCheckingNull();
      if (!this.hasEnded) this.Close.emit();
    });
  }

  private tell(message: string, severity: Severity, duration: number): void {
    this.toast.AddMessage(new ToastMessage(message, severity, duration));
  }

  setIconActions(action: ToolbarActions): void {
    if (action !== ToolbarActions.GoBack && action !== ToolbarActions.Close) return;
    this.discovery.setGpsZoneCheckingNull();
    this.Close.emit();
  }
}

const endedBefore = (name: string) =>
  text(
    'robot.direct.link.gps.border.check.ended.message',
    'The check of {0} was ended before its border was verified.',
    name,
  );
