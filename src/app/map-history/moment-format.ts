import type { ApplicationContext } from '@app/core';
import { type DateFormat, DateUtils } from '@app/model';

const known = (formats: readonly DateFormat[], own: string | null): string =>
  (formats.find(({ Format }) => Format === own) ?? formats[0]).Format;

/** How the user writes date and time. */
export const momentFormat = ({ sessionInfo }: ApplicationContext): string =>
  `${known(DateUtils.DateFormats, sessionInfo.DateFormat)} ${known(DateUtils.TimeFormats, sessionInfo.TimeFormat)}`;

/** How the user writes a day whose year is clear. */
export const dayFormat = ({ sessionInfo }: ApplicationContext): string =>
  known(DateUtils.DateFormats, sessionInfo.DateFormat).replace(/\/?YYYY\/?/, '');
