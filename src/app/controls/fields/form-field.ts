import { text } from '@app/core';
import { type FieldValidator, type FormField, FormFieldType } from '@app/model';

/** A rule with its message in the language of the moment. */
export type FieldRule = () => FieldValidator;

/** An input of a form, in the language of the moment. The first rule that fails gives the message. */
export function formField(key: string, english: string, ...rules: FieldRule[]): FormField {
  return {
    Data: '',
    Error: '',
    get Label() {
      return text(key, english);
    },
    get Validators() {
      return rules.map((rule) => rule());
    },
  };
}

export const notEmpty: FieldRule = () => ({
  type: FormFieldType.NonEmpty,
  errorMsg: text('global.messages.textfield.not.empty', 'This field should not be empty!'),
});

export const atMost =
  (maxLength: number): FieldRule =>
  () => ({
    type: FormFieldType.MaximumLength,
    params: { maxLength },
    errorMsg: text(
      'global.messages.textfield.size.not.exceed',
      'This field should not exceed {0} characters!',
      [maxLength],
    ),
  });

export const atLeast =
  (minLength: number, key: string, english: string): FieldRule =>
  () => ({
    type: FormFieldType.MinimumLength,
    params: { minLength },
    errorMsg: text(key, english, [minLength]),
  });

/** The cloud takes no shorter password. */
export const longEnoughPassword = atLeast(
  12,
  'global.messages.password.minimum.length',
  'Minimum size of {0} characters!',
);

/** The same as the text that the check is given. */
export const equal =
  (key: string, english: string): FieldRule =>
  () => ({ type: FormFieldType.Equal, errorMsg: text(key, english) });
