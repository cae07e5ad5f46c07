import { MathUtils } from '@app/model';

const decimalNumber = /^[+-]?(\d+\.?\d*|\.\d+)$/;
const wholeNumber = /^[+-]?\d+$/;

/**
 * The number that a person has typed, with a point or a comma; undefined while it is none. Among
 * whole numbers "1,000" is neither 1 nor surely 1000.
 */
export function numberIn(text: string, isWhole: boolean): number | undefined {
  const typed = text.trim().replace(',', '.');
  return (isWhole ? wholeNumber : decimalNumber).test(typed) ? Number(typed) : undefined;
}

/** Nothing yet, or the beginning of a number: "-", "." and the like. */
export const isUnfinished = (text: string): boolean => /^[+-]?[.,]?$/.test(text.trim());

/** A value as a field shows it; never as "1e-8", which nobody could type. */
export function fieldText(value: unknown): string {
  const isTiny = typeof value === 'number' && Math.abs(value) < 1e-6;
  return isTiny ? value.toFixed(MathUtils.NumberOfDecimals(value)) : String(value ?? '');
}
