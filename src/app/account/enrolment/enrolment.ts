import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  inject,
  viewChild,
  viewChildren,
} from '@angular/core';
import { firstValueFrom, map, type Observable, tap } from 'rxjs';
import { FleetDashboardService, type NewRobot, RobotsService, UsersService } from '@app/cloud';
import {
  atLeast,
  atMost,
  CustomStepperComponent,
  formField,
  ModalOpener,
  notEmpty,
} from '@app/controls';
import {
  AppToolbarService,
  isBlocking,
  isOnline,
  MobileUtils,
  NetworkDown,
  NsBaseComponent,
  type Sentence,
  text,
} from '@app/core';
import { AppContainerComponent } from '@app/frame';
import { type FormField, FormUtils, HttpStatusCode, StringUtils, ToolbarIcon } from '@app/model';
import { FormButton } from '../form/button';
import { FormInput, type InputLook } from '../form/input';

const notFound: Sentence = [
  'registration.messages.notFound',
  'No robot has this serial number and validation code.',
];
const silent: Sentence = [
  'global.messages.server.not.respond.ok',
  'Server did not respond correctly!',
];
const gone: Sentence = ['global.messages.robotNotFound', 'This robot was not found.'];

const { InternalServer, NotFound } = HttpStatusCode;

/** Links a robot to the account: the cloud knows it by the number and the code on its lid. */
@Component({
  selector: 'robot-activation',
  imports: [AppContainerComponent, CustomStepperComponent, FormButton, FormInput],
  templateUrl: './enrolment.html',
  styleUrl: '../form/form.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RobotActivationComponent extends NsBaseComponent {
  private readonly toolbar = inject(AppToolbarService);
  private readonly robots = inject(RobotsService);
  private readonly users = inject(UsersService);
  private readonly fleet = inject(FleetDashboardService);
  private readonly modals = inject(ModalOpener);
  private readonly device = inject(MobileUtils);
  private readonly stepper = viewChild.required(CustomStepperComponent);
  private readonly headings = viewChildren<ElementRef<HTMLElement>>('heading');

  readonly SerialNumber = formField(
    'registration.labels.serialNumber',
    'Serial number',
    notEmpty,
    atLeast(6, 'global.messages.wrong.serial.number', 'Incorrect serial number!'),
  );
  readonly ValidationCode = formField(
    'registration.labels.validationCode',
    'Validation code',
    notEmpty,
    atMost(4),
    atLeast(
      4,
      'global.messages.textfield.size.should.equal',
      'This field must be equal to {0} characters!',
    ),
  );
  readonly RobotName = formField(
    'registration.labels.robotName',
    'Robot name',
    notEmpty,
    atMost(25),
  );
  readonly Dealer = formField('registration.labels.dealer', 'Dealer', notEmpty);
  readonly StationId = formField(
    'registration.labels.stationId',
    'Station identifier',
    notEmpty,
    atMost(25),
  );

  protected readonly text = text;
  protected readonly looks = {
    serial: look('serial', 'characters'),
    code: look('code', 'characters'),
    name: look('name', 'words'),
    dealer: look('dealer'),
    station: look('station', 'characters'),
  };
  /** Decided once: the first robot stays the first one while its owner is here. */
  private readonly isFirst = !this.AmountOfRobots;

  get AmountOfRobots(): number {
    return this.ctx.sessionInfo.AmountOfRobots;
  }

  get PageTitle(): string {
    return this.isFirst
      ? text('menu.addFirstRobot', 'Add first robot')
      : text('menu.addOtherRobot', 'Add another robot');
  }

  override ngOnInit(): void {
    super.ngOnInit();
    this.toolbar.showPage(this.PageTitle, this.AmountOfRobots ? ToolbarIcon.notifications : null);
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    this.device.dismissSoftKeyboard();
  }

  onLostFocus(field: FormField): void {
    field.Data = field.Data.trim();
    FormUtils.checkForError(field);
  }

  CanValidate(): boolean {
    return isComplete([this.SerialNumber, this.ValidationCode]);
  }

  CanConfirm(): boolean {
    return this.CanValidate() && isComplete([this.RobotName, this.Dealer, this.StationId]);
  }

  /** Somebody has tapped a greyed button: perhaps the field that he has just corrected was all that was missing. */
  protected completeValidation(): void {
    for (const field of [this.SerialNumber, this.ValidationCode]) this.onLostFocus(field);
    void this.ValidateRobot();
  }

  protected completeConfirmation(): void {
    for (const field of [this.RobotName, this.Dealer, this.StationId]) this.onLostFocus(field);
    void this.Process();
  }

  ResetRobotValidation(): void {
    const { SerialNumber, ValidationCode, RobotName, Dealer, StationId } = this;
    for (const field of [SerialNumber, ValidationCode, RobotName, Dealer, StationId])
      field.Data = '';
    for (const field of [RobotName, Dealer, StationId]) field.Error = '';
  }

  async ValidateRobot(): Promise<void> {
    const { IsBusy } = this.ctx;
    if (!this.CanValidate() || isBlocking(IsBusy.value) || !isOnline(this)) return;
    IsBusy.next(text('management.addRobot.validation', 'Activation code validation'));
    const [serial, code] = [this.SerialNumber, this.ValidationCode].map(({ Data }) =>
      Data.trim().toUpperCase(),
    );
    try {
      const robot = await answerTo(
        this.robots.GetRobotWithActivationCode(serial, code).pipe(
          // Without a network the device itself answers, with nothing.
          tap(() => {
            if (!this.ctx.ConnectivityIsEnabled) throw new NetworkDown();
          }),
        ),
      );
      if (!robot) return;
      this.RobotName.Data = robot.value?.Name ?? '';
      this.Dealer.Data = robot.value?.EntityUnitName ?? '';
      this.slideTo('left', 1);
    } catch (error) {
      this.toast.Failure(error, { [NotFound]: notFound, [InternalServer]: silent });
      // Only who was refused begins anew.
      if ((error as { status?: number }).status) this.ResetRobotValidation();
    } finally {
      IsBusy.next(false);
    }
  }

  async Process(): Promise<void> {
    const { IsBusy, sessionInfo } = this.ctx;
    if (!this.CanConfirm() || isBlocking(IsBusy.value) || !isOnline(this)) return;
    IsBusy.next(text('management.addRobot.confirmation', 'Robot confirmation'));
    const robot: NewRobot = {
      ActivationCode: StringUtils.Pad(this.ValidationCode.Data, 4, '0'),
      RobotName: this.RobotName.Data,
      RobotSerial: this.SerialNumber.Data,
      StationId: this.StationId.Data,
    };
    const isFirst = !this.AmountOfRobots;
    try {
      const { robots } = this;
      const added = await answerTo(isFirst ? robots.AddFirstRobot(robot) : robots.AddRobot(robot));
      if (!added) return;
    } catch (error) {
      return this.toast.Failure(error, { [NotFound]: gone });
    } finally {
      IsBusy.next(false);
    }
    this.toast.SuccessTranslated(
      'management.addRobot.messages.success',
      null,
      'The robot has been added.',
    );
    sessionInfo.AmountOfRobots = this.AmountOfRobots + 1;
    this.ResetRobotValidation();
    this.slideTo('right', 0);
    if (isFirst) this.users.ForgetCurrentUserRoles();
    await this.delay(100);
    if (isFirst) await this.ShowWelcomeStandardUserModal();
    else await this.downloadFleet();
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

  /** False when it has failed, which the fleet service has logged. */
  private downloadFleet(): Promise<boolean> {
    return this.fleet.DownloadFleetMobileData(true).then(
      () => true,
      () => false,
    );
  }

  private slideTo(direction: 'left' | 'right', index: number): void {
    this.stepper().slideTo(direction, true, index);
    // Screen readers begin there, and a phone puts its keyboard away.
    this.headings()[index].nativeElement.focus({ preventScroll: true });
  }
}

/** Nothing when the request was cancelled; the cloud's own answer may be empty. */
const answerTo = <T>(request: Observable<T>) =>
  firstValueFrom(request.pipe(map((value) => ({ value }))), { defaultValue: null });

const isComplete = (fields: FormField[]) => fields.every(({ Data, Error }) => Data && !Error);

function look(name: string, capitals?: InputLook['capitals']): InputLook {
  return { id: `enrolment-${name}`, capitals };
}
