import { atLeast, atMost, formField, notEmpty } from '@app/controls';
import { text } from '@app/core';
import { type FormField, FormFieldType, FormUtils } from '@app/model';
import { isComplete, type Row, textRow } from '../form/rows';

/** Nobody can fill it in here, so it says what to do. */
const dealerKnown = () => ({
  type: FormFieldType.NonEmpty,
  errorMsg: text(
    'registration.messages.noDealer',
    'This robot has no dealer yet. Please ask whoever sold it to you.',
  ),
});

/** What somebody knows about a new robot: its lid tells the first two, the cloud the next two. */
export class EnrolmentForm {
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
  readonly Dealer = formField('registration.labels.dealer', 'Dealer', dealerKnown);
  readonly StationId = formField(
    'registration.labels.stationId',
    'Station identifier',
    notEmpty,
    atMost(25),
  );

  readonly lid: Row[] = [
    textRow('enrolment-serial', this.SerialNumber, 'off', { capitals: 'characters' }),
    textRow('enrolment-code', this.ValidationCode, 'off', { capitals: 'characters' }),
  ];
  readonly robot: Row[] = [
    textRow('enrolment-name', this.RobotName, 'off', { capitals: 'words' }),
    textRow('enrolment-dealer', this.Dealer, 'off', { fixed: true }),
    textRow('enrolment-station', this.StationId, 'off', { capitals: 'characters' }),
  ];

  /** As the cloud has it; who has given the robot another name keeps that. */
  private knownName = '';

  /** What the cloud tells is nobody's work. */
  get hasTexts(): boolean {
    const { SerialNumber, ValidationCode, StationId } = this;
    return [SerialNumber, ValidationCode, StationId].some(({ Data }) => Data);
  }

  CanValidate(): boolean {
    return isComplete([this.SerialNumber, this.ValidationCode]);
  }

  CanConfirm(): boolean {
    return this.CanValidate() && isComplete([this.RobotName, this.Dealer, this.StationId]);
  }

  onLostFocus(field: FormField): void {
    field.Data = field.Data.trim();
    FormUtils.checkForError(field);
  }

  /** What the cloud knows about the robot. */
  take(name: string, dealer: string): void {
    const { RobotName, Dealer } = this;
    if (!RobotName.Data || RobotName.Data === this.knownName) RobotName.Data = name;
    this.knownName = name;
    Dealer.Data = dealer;
    this.onLostFocus(Dealer);
  }

  ResetRobotValidation(): void {
    const { SerialNumber, ValidationCode, RobotName, Dealer, StationId } = this;
    for (const field of [SerialNumber, ValidationCode, RobotName, Dealer, StationId])
      field.Data = '';
    for (const field of [RobotName, Dealer, StationId]) field.Error = '';
  }
}
