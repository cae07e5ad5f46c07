import { Check } from './check';
import { MathUtils } from './math-utils';
import { StringUtils } from './string-utils';

const byteUnits = ['Bytes', 'KB', 'MB', 'GB', 'TB', 'PB', 'EB', 'ZB', 'YB'];

export class NumberUtils {
  static readonly numberRegex = /^[+-]?\d+$/;

  /** The text '09', but the number 10. */
  static pad(value: number): string | number {
    return value <= 9 ? `0${value}` : value;
  }

  /** Longer numbers lose their first digits; the sign comes on top of the width. */
  static PadLeft(value: number, width: number, character = '0'): string {
    return (value < 0 ? '-' : '') + StringUtils.Pad(Math.abs(value), width, character);
  }

  static isNumber(value: unknown): value is number {
    return Check.IsNumber(value);
  }

  /** '1.5 KB'; a KB has 1024 bytes. */
  static formatBytes(bytes: number | null | undefined, decimals = 2): string {
    let amount = bytes || 0;
    let unit = 0;
    for (; amount >= 1024 && unit < byteUnits.length - 1; unit++) amount /= 1024;
    return `${Number(amount.toFixed(Math.max(decimals, 0)))} ${byteUnits[unit]}`;
  }

  static countAfterDecimalPoint(value: number): number {
    return MathUtils.NumberOfDecimals(value);
  }
}

export class FileUtils {
  static formatBytes(bytes: number | null | undefined, decimals?: number): string {
    return NumberUtils.formatBytes(bytes, decimals);
  }
}

export class BooleanUtils {
  /** Reads 'true' and 'false' in any letter case; of anything else, texts included, whether it is truthy. */
  static getBoolean(value: unknown): boolean {
    const word = typeof value === 'string' ? value.trim().toLowerCase() : '';
    return word === 'true' || (word !== 'false' && !!value);
  }
}
