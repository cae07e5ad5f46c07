import { ChangeDetectionStrategy, Component, inject, viewChild, viewChildren } from '@angular/core';
import { defer, firstValueFrom, map, type Observable, tap } from 'rxjs';
import {
  AreaAnswers,
  FleetDashboardService,
  type NewRobot,
  RobotsService,
  UsersService,
} from '@app/cloud';
import { CustomStepperComponent, ModalOpener } from '@app/controls';
import {
  AppToolbarService,
  isMaintenance,
  isOnline,
  keepEdits,
  MobileUtils,
  NetworkDown,
  NsBaseComponent,
  type Sentence,
  text,
  Writes,
} from '@app/core';
import { AppContainerComponent } from '@app/frame';
import { HttpStatusCode, StringUtils, ToolbarIcon } from '@app/model';
import { FormButton } from '../form/button';
import { FormRows, leadToError, type Row } from '../form/rows';
import { FormSlide } from '../form/slide';
import { EnrolmentForm } from './form';

const notFound: Sentence = [
  'registration.messages.notFound',
  'No robot has this serial number and validation code.',
];
const silent: Sentence = [
  'global.messages.server.not.respond.ok',
  'Server did not respond correctly!',
];
const gone: Sentence = ['global.messages.robotNotFound', 'This robot was not found.'];

const { Forbidden, InternalServer, NotFound } = HttpStatusCode;

/** Links a robot to the account: the cloud knows it by the number and the code on its lid. */
@Component({
  selector: 'robot-activation',
  imports: [AppContainerComponent, CustomStepperComponent, FormButton, FormRows, FormSlide],
  templateUrl: './enrolment.html',
  styleUrl: '../form/form.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RobotActivationComponent extends NsBaseComponent {
  private readonly toolbar = inject(AppToolbarService);
  private readonly writes = inject(Writes);
  private readonly robots = inject(RobotsService);
  private readonly users = inject(UsersService);
  private readonly answers = inject(AreaAnswers);
  private readonly fleet = inject(FleetDashboardService);
  private readonly modals = inject(ModalOpener);
  private readonly device = inject(MobileUtils);
  private readonly stepper = viewChild.required(CustomStepperComponent);
  private readonly slides = viewChildren(FormSlide);

  readonly form = new EnrolmentForm();
  protected readonly text = text;
  /** Decided once: the first robot stays the first one while its owner is here. */
  private readonly isFirst = !this.AmountOfRobots;

  /** A robot that the cloud may have added: its answer was lost. */
  private unclear: { serial: string; isFirst: boolean } | null = null;

  constructor() {
    super();
    keepEdits(() => this.form.hasTexts);
  }

  get AmountOfRobots(): number {
    return this.ctx.sessionInfo.AmountOfRobots;
  }

  get PageTitle(): string {
    return this.isFirst
      ? text('menu.addFirstRobot', 'Add first robot')
      : text('menu.addOtherRobot', 'Add another robot');
  }

  override whenShown(): void {
    super.whenShown();
    this.toolbar.showPage(this.PageTitle, this.AmountOfRobots ? ToolbarIcon.notifications : null);
  }

  override whenHidden(): void {
    super.whenHidden();
    this.device.dismissSoftKeyboard();
  }

  /** Nobody has left a field in which he still was a moment ago. What is wrong is ready to be corrected. */
  protected complete(rows: readonly Row[]): void {
    for (const row of rows) if ('field' in row) this.form.onLostFocus(row.field);
    leadToError(rows);
  }

  /** The return key leaves no field: what was refused before may have been corrected. */
  protected enter(): void {
    this.complete(this.form.lid.filter((row) => 'field' in row && row.field.Error));
    void this.ValidateRobot();
  }

  async ValidateRobot(): Promise<void> {
    if (!this.form.CanValidate() || this.ctx.IsBusy.value || !isOnline(this)) return;
    const caption = text('management.addRobot.validation', 'Activation code validation');
    const { SerialNumber, ValidationCode } = this.form;
    const [serial, code] = [SerialNumber, ValidationCode].map(({ Data }) =>
      Data.trim().toUpperCase(),
    );
    try {
      const asked = answerTo(
        this.robots.GetRobotWithActivationCode(serial, code).pipe(
          // Without a network the device itself answers, with nothing.
          tap(() => {
            if (!this.ctx.ConnectivityIsEnabled) throw new NetworkDown();
          }),
        ),
      );
      const robot = await this.ctx.busy.during(caption, asked);
      if (!robot) return;
      this.form.take(robot.value?.Name ?? '', robot.value?.EntityUnitName ?? '');
      this.slideTo('left', 1);
    } catch (error) {
      const { status } = error as { status?: number };
      // Somebody's robot: it may be his own, added by a request whose answer he has never got.
      if (status === Forbidden && (await this.isMine(serial).catch(() => false)))
        return this.welcome(this.isFirst);
      this.toast.Failure(error, { [NotFound]: notFound, [InternalServer]: silent });
      // Only who was refused begins anew.
      if (status && !isMaintenance(error)) this.form.ResetRobotValidation();
    }
  }

  async Process(): Promise<void> {
    if (!this.form.CanConfirm()) return;
    const { ValidationCode, RobotName, SerialNumber, StationId } = this.form;
    const robot: NewRobot = {
      ActivationCode: StringUtils.Pad(ValidationCode.Data, 4, '0'),
      RobotName: RobotName.Data,
      RobotSerial: SerialNumber.Data,
      StationId: StationId.Data,
    };
    const serial = robot.RobotSerial;
    const unclear = this.unclear?.serial === serial ? this.unclear : null;
    // By now, the fleet may have come with it.
    const isFirst = unclear?.isFirst ?? !this.AmountOfRobots;
    const add = () => (isFirst ? this.robots.AddFirstRobot(robot) : this.robots.AddRobot(robot));
    const find = () => this.isMine(serial);
    const added = await this.writes.send(
      // Sent again, it would be refused as somebody's robot.
      defer(async () => (unclear && (await find())) || firstValueFrom(add())),
      {
        caption: text('management.addRobot.confirmation', 'Robot confirmation'),
        find,
        reasons: { [NotFound]: gone },
      },
    );
    if (added.is === 'unknown') this.unclear = { serial, isFirst };
    if (added.is !== 'done') return;
    this.unclear = null;
    await this.welcome(isFirst);
  }

  /** The robot belongs to the account. */
  private async welcome(isFirst: boolean): Promise<void> {
    this.toast.SuccessTranslated(
      'management.addRobot.messages.success',
      null,
      'The robot has been added.',
    );
    this.ctx.sessionInfo.AmountOfRobots ||= 1;
    this.form.ResetRobotValidation();
    this.slideTo('right', 0);
    // It brings another role. Until the cloud has told that, the one before counts: without any, nobody gets anywhere.
    if (isFirst) void this.answers.renewRoles();
    await this.delay(100);
    if (isFirst) await this.ShowWelcomeStandardUserModal();
    else await this.downloadFleet();
  }

  /** Dealers and staff see those of others, too. */
  private async isMine(serial: string): Promise<boolean> {
    await this.fleet.readAnew();
    return !!this.fleet.findInFleet(serial)?.IsInCurrentUserEntity;
  }

  /** The first robot has made its owner somebody who uses one: he is told how, and then sees it. */
  async ShowWelcomeStandardUserModal(): Promise<void> {
    await this.modals.openArticle(
      {
        articleId: 'StandardUserHelpMobile',
        actions: [text('global.messages.modal.buttons.ok', 'Ok')],
      },
      { cancelable: false },
    );
    // The end of the session closes it, too.
    if (!this.ctx.sessionInfo.HasToken) return;
    await this.delay(100);
    this.ctx.sessionInfo.HasSeenWelcomeStandardUser = true;
    try {
      if (!(await answerTo(this.users.HasSeenStandardUserHelp()))) return;
    } catch (error) {
      return this.logger.error(
        error as object,
        'RobotActivationComponent HasSeenStandardUserHelp ',
      );
    }
    await this.delay(100);
    if (await this.downloadFleet())
      await this.rs.navigateToRoute('robots-list', { clearHistory: true, animated: false });
  }

  /** False when it has failed. The robot is there all the same, so it is said what is not. */
  private async downloadFleet(): Promise<boolean> {
    try {
      await this.fleet.DownloadFleetMobileData(true);
      return true;
    } catch {
      this.toast.WarningTranslated(
        'management.addRobot.messages.listNotLoaded',
        null,
        'The robot belongs to your account now, but your list of robots could not be loaded again. Refresh the list to see it.',
      );
      return false;
    }
  }

  protected slideTo(direction: 'left' | 'right', index: number): void {
    this.stepper().slideTo(direction, true, index);
    this.slides()[index].begin();
  }
}

/** Nothing when the request was cancelled; the cloud's own answer may be empty. */
const answerTo = <T>(request: Observable<T>) =>
  firstValueFrom(request.pipe(map((value) => ({ value }))), { defaultValue: null });
