import { text } from '@app/core';
import { type ConfigInfos, type FormField, FormFieldType, FormUtils } from '@app/model';

const LONGEST = 25;

/**
 * The field with the robot's name. The document has the last valid name that was taken over, this
 * one what is typed.
 */
export class RobotNameField implements FormField {
  Data = '';
  Error = '';
  readonly Label = text('configurator.parameter.robotName.label', 'Robot Name');
  readonly Validators = [
    {
      type: FormFieldType.NonEmpty,
      errorMsg: text('global.messages.textfield.not.empty', 'This field should not be empty!'),
    },
    {
      type: FormFieldType.MaximumLength,
      params: { maxLength: LONGEST },
      errorMsg: text(
        'global.messages.textfield.size.not.exceed',
        'This field should not exceed {0} characters!',
        [String(LONGEST)],
      ),
    },
  ];
  private taken = '';

  get isEdited(): boolean {
    return this.Data !== this.taken;
  }

  /** A robot without a name is shown by its serial number, and stays without one until somebody names it. */
  follow({ RobotName }: ConfigInfos, serial: string): void {
    this.Data = this.taken = RobotName || serial;
    this.Error = '';
  }

  /**
   * False when the name can't stay as it is. One that nobody has touched can, however long: the
   * robot has it already.
   */
  takeOver(infos: ConfigInfos): boolean {
    this.Error = '';
    if (!this.isEdited) return true;
    FormUtils.checkForError(this);
    if (this.Error) return false;
    this.taken = this.Data;
    infos.RobotName = this.Data.trim();
    return true;
  }
}
