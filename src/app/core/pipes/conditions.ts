import { Pipe, type PipeTransform } from '@angular/core';
import { FormFieldType } from '@app/model';

type Comparison = (value: never, a: never, b: never) => boolean;

const isText = (value: unknown): value is string => typeof value === 'string';
const isNumber = (value: unknown): value is number =>
  typeof value === 'number' && !Number.isNaN(value);

/** For what a screen shows. The rules that check what people type have a table of their own. */
const comparisons: Partial<Record<FormFieldType, Comparison>> = {
  [FormFieldType.Equal]: (value, a) => value === a,
  [FormFieldType.Different]: (value, a) => value !== a,
  [FormFieldType.EqualOrGreater]: (value, a) => value >= a,
  [FormFieldType.EqualOrLower]: (value, a) => value <= a,
  [FormFieldType.Greater]: (value, a) => value > a,
  [FormFieldType.Lower]: (value, a) => value < a,
  [FormFieldType.BetweenInclusive]: (value, a, b) => a <= value && value <= b,
  [FormFieldType.Between]: (value, a, b) => a < value && value < b,
  [FormFieldType.String]: isText,
  [FormFieldType.MaximumLength]: (value: unknown, a) => isText(value) && value.length <= a,
  [FormFieldType.MinimumLength]: (value: unknown, a) => isText(value) && value.length >= a,
  [FormFieldType.NonEmpty]: (value: unknown) => isText(value) && value.length > 0,
  [FormFieldType.Number]: isNumber,
  [FormFieldType.Min]: (value: unknown, a) => isNumber(value) && value >= a,
  [FormFieldType.Max]: (value: unknown, a) => isNumber(value) && value <= a,
};

const isRange = (type: FormFieldType): boolean =>
  type === FormFieldType.Between || type === FormFieldType.BetweenInclusive;

/** None for a kind that compares nothing, and for a range without its second end. */
function compare(value: unknown, type: FormFieldType, a: unknown, b: unknown): boolean | undefined {
  if (isRange(type) && (b === null || b === undefined)) return undefined;
  return comparisons[type]?.(value as never, a as never, b as never);
}

export function ifCondition(
  value: unknown,
  type: FormFieldType,
  a?: unknown,
  b?: unknown,
): boolean {
  const holds = compare(value, type, a, b);
  if (holds === undefined && isRange(type)) {
    throw new Error(`FormFieldType.${FormFieldType[type]}: needs a, b, c!`);
  }
  return holds ?? false;
}

/** The value while the comparison holds, else the fallback. A kind that compares nothing gives false. */
export function setValueDefault<T, D>(
  value: T,
  type: FormFieldType,
  fallback: D,
  a?: unknown,
  b?: unknown,
): T | D | false {
  const holds = compare(value, type, a, b);
  return holds === undefined && !isRange(type) ? false : holds ? value : fallback;
}

@Pipe({ name: 'IfCondition' })
export class IfConditionPipe implements PipeTransform {
  readonly transform = ifCondition;
}

@Pipe({ name: 'SetValueDefault' })
export class SetValueDefaultPipe implements PipeTransform {
  readonly transform = setValueDefault;
}

@Pipe({ name: 'default' })
export class DefaultPipe implements PipeTransform {
  /** 0 and the empty text give way to the fallback, too. */
  transform<T, D>(value: T, fallback: D): NonNullable<T> | D {
    return value || fallback;
  }
}
