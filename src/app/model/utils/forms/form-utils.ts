import { FormFieldType } from '../../enums/forms';
import { Check } from '../check';
import { CoordinatesUtils } from './coordinates-utils';
import { PasswordUtils } from './input-utils';
import { RegexUtils } from './regex-utils';

/** What a rule is measured by; each kind of rule reads its own members. */
export interface FieldValidatorParams {
  maxLength?: number;
  minLength?: number;
  /** May be found anywhere in the text, unless it is anchored. */
  regex?: RegExp | string;
  toCompare?: unknown;
  min?: number;
  max?: number;
  /** Always passes; parameter editors put the marker for "no value" here. */
  ignoreForValue?: unknown;
}

export interface FieldValidator {
  type: FormFieldType;
  params?: FieldValidatorParams;
  /** Translated already. */
  errorMsg: string;
}

/** An input of a form. */
export interface FormField<T = string> {
  Data: T;
  Path?: string;
  Label?: string;
  /** Empty while the value is valid. */
  Error: string;
  /** The first one that fails gives the error. */
  Validators: FieldValidator[];
}

/** Patterns come from outside, too; a long text could keep a careless one busy for minutes. */
const longestText = 2000;

function matches(text: string, pattern: RegExp | string | undefined): boolean {
  if (!pattern || text.length > longestText) return false;
  const regex = typeof pattern === 'string' ? RegexUtils.Create(pattern) : pattern;
  return !regex || text.search(regex) >= 0;
}

export class FormUtils {
  /** Whether the value passes one rule. A missing value passes none. */
  static FieldValidation(
    type: FormFieldType,
    params: FieldValidatorParams | null | undefined,
    value: unknown,
    compareValue?: unknown,
  ): boolean {
    if (Check.ifNull(value)) return false;
    if (params && Object.hasOwn(params, 'ignoreForValue') && params.ignoreForValue === value) {
      return true;
    }
    const text = String(value);
    const number = Number(value);
    const limit = params ? Number(compareValue || params.toCompare) : NaN;
    const { maxLength = NaN, minLength = NaN, min = NaN, max = NaN } = params ?? {};
    switch (type) {
      case FormFieldType.NonEmpty:
        return text.length > 0;
      case FormFieldType.MaximumLength:
        return text.length <= maxLength;
      case FormFieldType.MinimumLength:
        return text.length >= minLength;
      case FormFieldType.PasswordComplexity:
        return PasswordUtils.ValidateComplexity(text);
      case FormFieldType.Regex:
        return matches(text, params?.regex);
      case FormFieldType.Equal:
        return text !== '' && text === String(compareValue ?? '');
      case FormFieldType.Lower:
        return number < limit;
      case FormFieldType.EqualOrLower:
        return number <= limit;
      case FormFieldType.Greater:
        return number > limit;
      case FormFieldType.EqualOrGreater:
        return number >= limit;
      case FormFieldType.Between:
        return min <= number && number <= max;
      case FormFieldType.Min:
        return number >= min;
      case FormFieldType.Max:
        return number <= max;
      case FormFieldType.Latitude:
        return CoordinatesUtils.latitudeWithCommaRegex.test(text);
      case FormFieldType.Longitude:
        return CoordinatesUtils.longitudeWithCommaRegex.test(text);
      case FormFieldType.Heading:
        return CoordinatesUtils.headingWithDecimalsRegex.test(text);
      case FormFieldType.String:
        return Check.IsString(value);
      case FormFieldType.Number:
        return Check.IsNumber(value);
      default:
        return false;
    }
  }

  /** Leaves the text of the first rule that fails in `Error`, '' when all pass. Without rules the field stays as it is. */
  static checkForError(
    field: { Data?: unknown; Error?: string; Validators?: FieldValidator[] },
    compareValue?: unknown,
  ): void {
    if (!field.Validators?.length) return;
    const failed = field.Validators.find(
      ({ type, params }) => !FormUtils.FieldValidation(type, params, field.Data, compareValue),
    );
    field.Error = failed ? failed.errorMsg : '';
  }
}
