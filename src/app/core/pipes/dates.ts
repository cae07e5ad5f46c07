/*
 * Turns dates, unix times and numbers of hours into the texts that screens show, as plain
 * functions and as pipes that hand over to them. Unix times are brought to milliseconds and then
 * take the same path as other dates. A duration is cut into units from the largest down, and its
 * text is joined from the translated short names of those units.
 */
import { Injectable, Pipe, type PipeTransform } from '@angular/core';
import { DateTimeUtils, DateUtils, type DateValue, NumberUtils } from '@app/model';
import { TranslationDirective } from '../translation/translate';

/** In local time, or on the clock of the zone; a text without a zone of its own is then read as UTC. */
export function zonedDate(value: DateValue, format?: string | null, zone?: string | null): string {
  // The number 0 and an empty text show nothing, just like null.
  if (!value) return '';
  const dateTime = zone
    ? DateTimeUtils.ToTimeZone(DateTimeUtils.ToDateTimeUTC(value), zone)
    : DateTimeUtils.ToDateTime(value);
  return DateTimeUtils.ToString(dateTime, format);
}

export function zonedUnixDate(
  time: number | null | undefined,
  format?: string | null,
  inMilliseconds = false,
  zone?: string | null,
): string {
  // 0 and NaN end here as well as a missing time, so 0 never shows as 1970.
  return time ? zonedDate(inMilliseconds ? time : time * 1000, format, zone) : '';
}

export interface Duration {
  days: number;
  hours: number;
  minutes: number;
  seconds: number;
  millis: number;
  /** '01h 30m'; parts that are 0 are left out. */
  toText: string;
}

/** Up to 60 days everything counts in hours: people compare working times, not calendars. */
export function duration(time: number | null | undefined, withMilliseconds = false): Duration {
  // What is still to be shared out. Each call of take removes its whole units from it, so the
  // calls must run from the largest unit to the smallest.
  let rest = DateUtils.hoursToMilliseconds(time);
  const take = (unit: number): number => {
    const count = Math.floor(rest / unit);
    rest -= count * unit;
    return count;
  };
  // 1500 hours reach the limit of 1440: 62 days are taken and 12 hours remain for the next step.
  const days = rest >= 1440 * 3_600_000 ? take(24 * 3_600_000) : 0;
  const [hours, minutes, seconds] = [take(3_600_000), take(60_000), take(1000)];
  // Less than a second is left by now.
  const millis = withMilliseconds ? rest : 0;

  // A count of 0 gives an empty list, which the spread drops, so the join puts no stray space into
  // the text.
  const part = (count: number, text: string | number, unit: string, short: string): string[] =>
    count ? [text + TranslationDirective.Translate(`global.units.${unit}.short`, null, short)] : [];
  const toText = [
    ...part(days, days, 'days', 'd'),
    ...part(hours, NumberUtils.pad(hours), 'hours', 'h'),
    ...part(minutes, NumberUtils.pad(minutes), 'minutes', 'm'),
    ...part(seconds, NumberUtils.pad(seconds), 'seconds', 's'),
    ...part(millis, NumberUtils.PadLeft(millis, 3), 'milliseconds', 'ms'),
  ].join(' ');
  return { days, hours, minutes, seconds, millis, toText };
}

@Pipe({ name: 'zoneddate' })
export class ZonedDatePipe implements PipeTransform {
  readonly transform = zonedDate;
}

@Pipe({ name: 'zonedunixdate' })
export class ZonedUnixDatePipe implements PipeTransform {
  readonly transform = zonedUnixDate;
}

@Injectable({ providedIn: 'root' })
@Pipe({ name: 'unixTodate' })
export class UnixDatePipe implements PipeTransform {
  /** Unix seconds, in local time. */
  transform(time: number | null | undefined, format?: string | null): string {
    return zonedUnixDate(time, format);
  }
}

@Pipe({ name: 'duration' })
export class DurationPipe implements PipeTransform {
  readonly transform = duration;
}
