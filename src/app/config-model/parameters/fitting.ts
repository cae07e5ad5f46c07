import { Check, type Descriptor, MathUtils } from '@app/model';

/** The nearest number with so many decimals, halves away from zero. */
export const withDecimals = (value: number, decimals: number): number =>
  Number(value.toFixed(decimals));

/** The nearest multiple of the step, halves going up. Zero and negative values stay as they are. */
export function snapToStep(value: number, step: number | null | undefined): number {
  return step && step > 0 && value > 0
    ? withDecimals(MathUtils.Round(value / step) * step, MathUtils.NumberOfDecimals(step))
    : value;
}

export function CheckValueFromFixedValues(
  value: unknown,
  step?: number | null,
  min?: number | null,
  max?: number | null,
): number {
  let fitted = snapToStep(Number(value), step);
  if (Check.ifValue(min) && fitted < min) fitted = min;
  if (Check.ifValue(max) && fitted > max) fitted = max;
  return fitted;
}

/** Brings a value to the step and into the limits of its descriptor. */
export function CheckValueFromDescriptor(value: number, descriptor?: Descriptor | null): number {
  if (!descriptor) return value;
  const { Step, Min, Max } = descriptor.ValueContext ?? {};
  return CheckValueFromFixedValues(value, Step, Min, Max);
}
