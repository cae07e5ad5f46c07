import dayjs, { type Dayjs, type OpUnitType } from 'dayjs';
import isSameOrAfter from 'dayjs/plugin/isSameOrAfter.js';
import isSameOrBefore from 'dayjs/plugin/isSameOrBefore.js';
import utc from 'dayjs/plugin/utc.js';
import { zoneNames, zoneOffset } from './time-zones';

dayjs.extend(utc);
dayjs.extend(isSameOrAfter);
dayjs.extend(isSameOrBefore);

/** A moment with the clock that it is read on: local time, UTC or that of a zone. */
export type DateTime = Dayjs;
export type DateValue = string | number | Date | DateTime | null | undefined;
export type DateUnit = OpUnitType;

export interface TimeZoneEntry {
  DisplayName: string;
  /** Minutes east of UTC. */
  Offset: number;
  /** The zone's name in the zone database. */
  Timezone: string;
}

/** A text that people see: its translation key and the English default. */
export interface NamedDay {
  key: string;
  default: string;
}

/** What the date library is given. The cloud writes "never" as the first day of the calendar, which it would read as 1901. */
const readable = (value: DateValue) =>
  typeof value === 'string' && value.startsWith('0001-01-01') ? null : (value ?? null);

const twoDigits = (value: number): string => String(Math.floor(value)).padStart(2, '0');

/** Whole units from a to b, toward zero. Days and longer units are those of the calendar, whatever the clocks did. */
const wholeUnits = (a: DateValue, b: DateValue, unit: DateUnit): number =>
  DateTimeUtils.ToDateTime(b).diff(DateTimeUtils.ToDateTime(a), unit as 'day');

const displayName = (zone: string, offset: number): string => {
  const minutes = Math.abs(offset);
  return `${offset < 0 ? '-' : '+'}${twoDigits(minutes / 60)}:${twoDigits(minutes % 60)}  ${zone}`;
};

const quarterOfAnHour = 15 * 60_000;
let zoneList: { until: number; entries: TimeZoneEntry[] } = { until: 0, entries: [] };

export class DateTimeUtils {
  static readonly BASE_DATE_FORMAT = 'DD/MM/YYYY';
  static readonly BASE_TIME_FORMAT = 'HH:mm:ss';

  /** Monday first. The keys are those of the translation tables, spelling included. */
  static readonly WeekDays: readonly NamedDay[] = [
    'monday',
    'tuesday',
    'wednesday',
    'thurdsay',
    'friday',
    'saturday',
    'sunday',
  ].map((day) => ({ key: `configurator.scheduler.days.${day}`, default: day }));

  static readonly Months: readonly NamedDay[] = [
    'January',
    'February',
    'March',
    'April',
    'May',
    'June',
    'July',
    'August',
    'September',
    'October',
    'November',
    'December',
  ].map((month) => ({ key: `global.months.${month.toLowerCase()}`, default: month }));

  /** The date library itself, for calendar arithmetic. What it computes are new objects. */
  static getDateTimeFactory(): typeof dayjs {
    return dayjs;
  }

  /** In local time; a text without a zone is read as local time. Missing and "never" give an invalid date. */
  static ToDateTime(value: DateValue): DateTime {
    return dayjs(readable(value)).local();
  }

  /** In UTC; a text without a zone is read as UTC. */
  static ToDateTimeUTC(value: DateValue): DateTime {
    return dayjs.utc(readable(value));
  }

  static get Now(): DateTime {
    return dayjs();
  }

  /** Now, unless something else is given; '' for an invalid date. */
  static ToString(dateTime?: DateTime | null, format?: string | null): string {
    const { BASE_DATE_FORMAT, BASE_TIME_FORMAT, Now } = DateTimeUtils;
    const moment = dateTime ?? Now;
    if (!moment.isValid()) return '';
    return moment.format(format || `${BASE_DATE_FORMAT} ${BASE_TIME_FORMAT}`);
  }

  /**
   * Lets the given object itself show the clock of the zone: its format and its parts (hour, date ...). The moment stays
   * the same, and what is computed from it is in local time again. An unknown zone changes nothing.
   */
  static ToTimeZone(dateTime?: DateTime | null, zone?: string | null): DateTime {
    const moment = dateTime ?? DateTimeUtils.Now;
    const offset = zone && moment.isValid() ? zoneOffset(zone, moment.toDate()) : undefined;
    if (offset === undefined) return moment;
    // The library's own conversion goes through the machine's clock and is an hour off where that one changes. A
    // reading in UTC never is, so the object takes over the parts of one.
    const reading = { ...dayjs.utc(moment.valueOf() + offset * 60_000) } as Record<string, unknown>;
    const parts = ['$y', '$M', '$D', '$W', '$H', '$m', '$s', '$ms'];
    return Object.assign(moment, Object.fromEntries(parts.map((part) => [part, reading[part]])));
  }

  static IsValid(value: DateValue): boolean {
    return dayjs(readable(value)).isValid();
  }

  /** From a to b in whole units, toward zero; 0 when either is missing. */
  static Difference(a: DateValue, b: DateValue, unit: DateUnit): number {
    return a && b ? wholeUnits(a, b, unit) : 0;
  }

  /** Later by at least one whole unit. */
  static IsAfter(a: DateValue, b: DateValue, unit: DateUnit): boolean {
    return !!a && !!b && wholeUnits(b, a, unit) > 0;
  }

  /** Less than one whole unit apart: in days, 23:00 equals 01:00 of the next day. */
  static IsEqual(a: DateValue, b: DateValue, unit: DateUnit): boolean {
    return !!a && !!b && wholeUnits(b, a, unit) === 0;
  }

  static IsToday(value: DateValue): boolean {
    return DateTimeUtils.ToDateTime(value).isSame(dayjs(), 'day');
  }

  /** At this moment or another one, east positive; 0 without a zone. */
  static GetTimezoneOffsetInMinutes(zone?: string | null, moment?: DateTime): number {
    return (zone && zoneOffset(zone, moment?.toDate())) || 0;
  }

  /** '+05:30  Asia/Kolkata' */
  static GetTZFullName(zone: string): string {
    return displayName(zone, DateTimeUtils.GetTimezoneOffsetInMinutes(zone));
  }

  static get TZList(): string[] {
    return zoneNames();
  }

  /** The zones that a person may choose, from west to east as their clocks stand now. */
  static get TimeZones(): TimeZoneEntry[] {
    const now = Date.now();
    // Asking for some 440 offsets takes noticeable time, and clocks change at quarters of an hour only.
    if (now >= zoneList.until || now < zoneList.until - quarterOfAnHour) {
      const entries = zoneNames().flatMap((Timezone) => {
        const Offset = zoneOffset(Timezone);
        return Offset === undefined
          ? []
          : [{ DisplayName: displayName(Timezone, Offset), Offset, Timezone }];
      });
      entries.sort((a, b) => a.Offset - b.Offset);
      zoneList = { until: now - (now % quarterOfAnHour) + quarterOfAnHour, entries };
    }
    return [...zoneList.entries];
  }

  static UnixToDateTime(milliseconds: number | string): DateTime {
    return dayjs(Number(milliseconds));
  }

  static NowString(): string {
    return DateTimeUtils.ToString();
  }

  static ToUTC(dateTime?: DateTime | null): DateTime {
    return (dateTime ?? DateTimeUtils.Now).utc();
  }

  static ToDate(dateTime?: DateTime | null): Date {
    return (dateTime ?? DateTimeUtils.Now).toDate();
  }

  static ToJSON(dateTime?: DateTime | null): string {
    return (dateTime ?? DateTimeUtils.Now).toISOString();
  }

  static DaysInYear(): number {
    return dayjs().endOf('year').diff(dayjs().startOf('year'), 'day') + 1;
  }

  static IsFuture(value: DateValue): boolean {
    return DateTimeUtils.ToDateTime(value).isAfter(dayjs());
  }

  static IsBefore(a: DateValue, b: DateValue, unit: DateUnit): boolean {
    return DateTimeUtils.IsAfter(b, a, unit);
  }

  static isDateInRange(date: DateValue, from: DateValue, to: DateValue, unit: DateUnit) {
    if (!date) return null;
    if (!from || !to) return { inRange: false, index: null, length: null };
    const [index, length] = [wholeUnits(from, date, unit), wholeUnits(from, to, unit)];
    return { inRange: index >= 0 && index <= length, index, length };
  }

  /** 1 or -1, as a comparison for sorting. */
  static isGreaterDurationThan(hours: number, threshold = 0.05): 1 | -1 {
    return hours > threshold ? 1 : -1;
  }

  static GetCurrentTimezone(): string {
    return Intl.DateTimeFormat().resolvedOptions().timeZone;
  }
}
