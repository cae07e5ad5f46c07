import { type DateTime, DateTimeUtils, type DateValue } from './date-time-utils';

export interface DateFormat {
  /** As the date library reads it; this is what the user's settings hold. */
  Format: string;
  Display: string;
  CalendarFormat: string;
}

export interface HoursMinutesSeconds {
  hours: number;
  minutes: number;
  seconds: number;
}

const wholeNumber = (value: unknown): number => Math.trunc(parseFloat(String(value)));

export class DateUtils {
  /** What a person may choose; the first one stands in for an unknown setting. */
  static readonly DateFormats: readonly DateFormat[] = [
    { Format: 'DD/MM/YYYY', Display: 'DD/MM/YYYY', CalendarFormat: 'dd/mm/yy' },
    { Format: 'YYYY/MM/DD', Display: 'YYYY/MM/DD', CalendarFormat: 'yy/mm/dd' },
    { Format: 'MM/DD/YYYY', Display: 'MM/DD/YYYY', CalendarFormat: 'mm/dd/yy' },
  ];

  static readonly TimeFormats: readonly DateFormat[] = [
    { Format: 'HH:mm:ss', Display: 'HH:mm:ss (24h)', CalendarFormat: '24' },
    { Format: 'hh:mm:ss A', Display: 'hh:mm:ss (AM/PM)', CalendarFormat: '12' },
  ];

  /** The form in which the cloud takes dates: local time without a zone. */
  static ToDotNet(date: DateValue): string {
    return DateTimeUtils.ToString(DateTimeUtils.ToDateTime(date), 'YYYY-MM-DDTHH:mm:ss');
  }

  static FromDotNet(text: string | null | undefined): DateTime {
    return DateTimeUtils.ToDateTime(text);
  }

  /** Takes a number or its text and leaves decimals away; whatever can't be read counts as 0. */
  static secondsToHMS(value: number | string | null | undefined): HoursMinutesSeconds {
    const seconds = wholeNumber(value) || 0;
    const hours = Math.floor(seconds / 3600);
    const minutes = Math.floor((seconds - 3600 * hours) / 60);
    return { hours, minutes, seconds: seconds - 3600 * hours - 60 * minutes };
  }

  static minutesToHMS(value: number | string | null | undefined): HoursMinutesSeconds {
    const minutes = wholeNumber(value) || 0;
    const hours = Math.floor(minutes / 60);
    return { hours, minutes: minutes - 60 * hours, seconds: 0 };
  }

  /** Whole milliseconds. Fractions of an hour are rarely exact: 2.3 hours come a trace short of 138 minutes. */
  static hoursToMilliseconds(hours: number | null | undefined): number {
    return Math.floor(Number((Math.max(hours || 0, 0) * 3_600_000).toFixed(3)));
  }

  static FormatFromString(text: string, format: string): string {
    return DateTimeUtils.ToString(DateTimeUtils.ToDateTime(text), format);
  }

  static IsStringDate(text: string): boolean {
    return DateTimeUtils.IsValid(text);
  }

  /** Midnight UTC of the local calendar day. */
  static GetLocalDateAsUTC(date: Date | null | undefined): Date | null {
    return date ? new Date(Date.UTC(date.getFullYear(), date.getMonth(), date.getDate())) : null;
  }

  /** Changes the given date and returns a copy, like `AddDaysToDate`. */
  static AddHoursToDate(date: Date, hours: number): Date {
    return new Date(date.setTime(date.getTime() + hours * 3_600_000));
  }

  static AddDaysToDate(date: Date, days: number): Date {
    return new Date(date.setDate(date.getDate() + days));
  }
}
