import { text } from '@app/core';
import {
  DateUtils,
  type Descriptor,
  type FieldValidator,
  type FieldValidatorParams,
  FormFieldType,
  FormFieldUnit,
  NumberUtils,
  PropertyEditorType,
  RegexUtils,
} from '@app/model';
import type { Neighbours } from './steps';

const { LATITUDE, LONGITUDE, HEADING, SELECTOR, TIME } = PropertyEditorType;

/** A code: "0042" and the like. */
export const isDigits = (symbols: string | undefined): boolean =>
  /^\[?(0-9|\\d)\]?[+*]?$/.test(symbols ?? '');

/** What a field of coordinates asks for before anything else. */
const ownRules: Partial<Record<PropertyEditorType, [FormFieldType, string]>> = {
  [LATITUDE]: [FormFieldType.Latitude, 'latitude'],
  [LONGITUDE]: [FormFieldType.Longitude, 'longitude'],
  [HEADING]: [FormFieldType.Heading, 'heading'],
};

const rule = (
  type: FormFieldType,
  key: string,
  english: string,
  params?: FieldValidatorParams,
  shown?: string,
): FieldValidator => ({
  type,
  params,
  // Most rules are kept: only the one that fails needs its words.
  get errorMsg() {
    return text(`global.messages.field.${key}`, english, shown && [shown]);
  },
});

const notEmpty = () => rule(FormFieldType.NonEmpty, 'not.empty', 'This field should not be empty!');
const invalid = (type: FormFieldType, params?: FieldValidatorParams) =>
  rule(type, 'format.invalid', 'Invalid format!', params);

/** The rules of a value. The first one that fails is the one that people read, so their order counts. */
export class ParameterEditorShared {
  static readonly JAPANESE = [
    '[\\u3000-\\u303F]',
    '[\\u3040-\\u309F]',
    '[\\u30A0-\\u30FF]',
    '[\\uFF00-\\uFFEF]',
    '[\\u4E00-\\u9FAF]',
    '[\\u2605-\\u2606]',
    '[\\u2190-\\u2195]',
    '\\u203B',
  ].join('|');

  /** What may be typed where nobody says more. */
  static readonly DEFAULT = `[${RegexUtils.BASE}\\-_.]|${ParameterEditorShared.JAPANESE}`;

  /** All rules of an editor; `isNumber` when its text has to be one. */
  static rulesOf(
    descriptor: Descriptor,
    neighbours: Neighbours,
    isNumber: boolean,
  ): FieldValidator[] {
    const { Editor, Required, RestrictedSymbols } = descriptor.ValueContext ?? {};
    const own = Editor && ownRules[Editor];
    const rules = [...(descriptor.Validators ?? [])];
    if (own && !rules.length) {
      rules.push(rule(own[0], `${own[1]}.valid`, `This field should be a valid ${own[1]}!`));
    }
    if (Required && !own) rules.push(notEmpty());
    if (isNumber) rules.push(invalid(FormFieldType.Number));
    // Other classes of symbols only help to type: they leave out the letters of most languages.
    else if (isDigits(RestrictedSymbols)) {
      rules.push(invalid(FormFieldType.Regex, { regex: '^[0-9]*$' }));
    }
    return [
      ...rules,
      ...neighbourRules(descriptor, neighbours),
      ...ParameterEditorShared.BuildValidatorsFromValueContext(descriptor, rules),
    ];
  }

  /** What the descriptor itself says about its value. */
  static BuildValidatorsFromValueContext(
    descriptor: Descriptor,
    before: readonly FieldValidator[] = [],
  ): FieldValidator[] {
    const context = descriptor.ValueContext ?? {};
    const { Required, Regex, Min, Max, MinLength, MaxLength } = context;
    const shown = (limit: number) => ParameterEditorShared.format(descriptor, limit);
    const rules: FieldValidator[] = [];
    if (Required && !before.some(({ type }) => type === FormFieldType.NonEmpty)) {
      rules.push(notEmpty());
    }
    if (Regex != null) rules.push(invalid(FormFieldType.Regex, { regex: Regex }));
    if (Min != null) {
      const english = 'This value should not be lower than {0}!';
      const params = { min: Min, ...exception(descriptor) };
      rules.push(rule(FormFieldType.Min, 'limit.min', english, params, shown(Min)));
    }
    if (Max != null) {
      const english = 'This value should not be greater than {0}!';
      const params = { max: Max, ...exception(descriptor) };
      rules.push(rule(FormFieldType.Max, 'limit.max', english, params, shown(Max)));
    }
    if (MaxLength != null) {
      const english = 'This field should not exceed {0} characters!';
      const params = { maxLength: MaxLength };
      rules.push(rule(FormFieldType.MaximumLength, 'length.max', english, params, `${MaxLength}`));
    }
    if (MinLength != null) {
      const english = 'This field must contain at least {0} characters!';
      const params = { minLength: MinLength };
      rules.push(rule(FormFieldType.MinimumLength, 'length.min', english, params, `${MinLength}`));
    }
    return rules;
  }

  /** A value as messages write it: times as on a clock. */
  static format(descriptor: Descriptor, value: unknown): string {
    const { Editor, Unit, DisplayTimeFormat } = descriptor.ValueContext ?? {};
    const isClock = Editor === SELECTOR || Editor === TIME;
    if (!isClock || (Unit !== FormFieldUnit.Minute && Unit !== FormFieldUnit.Second)) {
      return String(value);
    }
    const { hours, minutes, seconds } =
      Unit === FormFieldUnit.Minute
        ? DateUtils.minutesToHMS(String(value))
        : DateUtils.secondsToHMS(String(value));
    const withSeconds = Unit === FormFieldUnit.Second && DisplayTimeFormat?.includes('SS');
    return [hours, minutes, ...(withSeconds ? [seconds] : [])].map(NumberUtils.pad).join(':');
  }
}

/** The value that passes whatever the limits say. */
function exception({ ValueContext }: Descriptor): FieldValidatorParams {
  const ignoreForValue = ValueContext?.IgnoreCheckForValue;
  return ignoreForValue == null ? {} : { ignoreForValue };
}

function neighbourRules(descriptor: Descriptor, neighbours: Neighbours): FieldValidator[] {
  const { MinExternalLimit, MaxExternalLimit, ExternalLimitOverlap: overlap } = neighbours;
  const rules: FieldValidator[] = [];
  const add = (type: FormFieldType, key: string, comparison: string, toCompare: number) => {
    const shown = ParameterEditorShared.format(descriptor, toCompare);
    const english = `This value should be ${comparison} than {0}!`;
    rules.push(rule(type, key, english, { toCompare, ...exception(descriptor) }, shown));
  };
  const { Min, Max } = descriptor.ValueContext ?? {};
  const largest = Max ?? Infinity;
  // Below the smallest value a neighbour has nothing to say: that value itself is allowed, and so is the largest one
  // where a neighbour leaves no other.
  if (MinExternalLimit != null && MinExternalLimit >= (Min ?? -Infinity)) {
    const { EqualOrGreater, Greater } = FormFieldType;
    if (overlap || MinExternalLimit >= largest) {
      const limit = Math.min(MinExternalLimit, largest);
      add(EqualOrGreater, 'equal.or.greater.than', 'equal or greater', limit);
    } else add(Greater, 'greater.than', 'greater', MinExternalLimit);
  }
  if (MaxExternalLimit != null) {
    if (overlap) {
      add(FormFieldType.EqualOrLower, 'equal.or.lower.than', 'equal or lower', MaxExternalLimit);
    } else add(FormFieldType.Lower, 'lower.than', 'lower', MaxExternalLimit);
  }
  return rules;
}
