const inRange = (value: unknown, fallback: number | null | undefined, limit: number): number => {
  if (typeof value !== 'number') return fallback ?? 0;
  return Math.abs(value) <= limit ? value : 0;
};

/** Tests of values that come from outside, and the value itself or something safe in its place. */
export class Check {
  /** With the fallback 'null' a value that is no text gives null. */
  static string(value: unknown, fallback: 'null'): string | null;
  static string(value: unknown, fallback?: string | null): string;
  static string(value: unknown, fallback?: string | null): string | null {
    if (typeof value === 'string') return value;
    return fallback === 'null' ? null : (fallback ?? '');
  }

  static IsString(value: unknown): value is string {
    return typeof value === 'string';
  }

  static number(value: unknown, fallback?: number | null): number {
    return Check.IsNumber(value) ? value : (fallback ?? 0);
  }

  static IsNumber(value: unknown): value is number {
    return typeof value === 'number' && !Number.isNaN(value);
  }

  /** Without a fallback, a value that is no boolean gives undefined and not false. */
  static boolean<T = undefined>(value: unknown, fallback?: T): boolean | T {
    return typeof value === 'boolean' ? value : (fallback as T);
  }

  static IsBoolean(value: unknown): value is boolean {
    return typeof value === 'boolean';
  }

  /** The fallback stands in for what is no number; a number out of range gives 0, which counts as "no position". */
  static latitude(value: unknown, fallback?: number | null): number {
    return inRange(value, fallback, 90);
  }

  static longitude(value: unknown, fallback?: number | null): number {
    return inRange(value, fallback, 180);
  }

  /** The presence test of the whole application: 0, false and '' are values. */
  static ifValue<T>(value: T): value is NonNullable<T> {
    return value !== null && value !== undefined;
  }

  static ifNull(value: unknown): value is null | undefined {
    return value === null || value === undefined;
  }

  static ifUnitDefault<T, D>(value: T, fallback: D): NonNullable<T> | D {
    return value ?? fallback;
  }

  /** True for a plain record without members; lists, dates and instances of classes are none. */
  static ifEmptyObject(value: unknown): boolean {
    if (typeof value !== 'object' || value === null) return false;
    const prototype: unknown = Object.getPrototypeOf(value);
    return (
      (prototype === Object.prototype || prototype === null) && Object.keys(value).length === 0
    );
  }

  static heading(value: unknown, fallback?: number | null): number {
    if (typeof value !== 'number') return fallback ?? 0;
    return value >= 0 && value <= 360 ? value : 0;
  }

  static date(value: unknown, fallback: Date | null = null): Date | null {
    return value instanceof Date && !Number.isNaN(value.getTime()) ? value : fallback;
  }

  static ifValueDefault<T, D>(value: T, fallback: D): NonNullable<T> | D {
    return value ?? fallback;
  }
}
