import type { ApplicationContext } from '@app/core';
import { DateUtils } from '@app/model';

/** How the user writes date and time. */
export function momentFormat({ sessionInfo }: ApplicationContext): string {
  const { DateFormats, TimeFormats } = DateUtils;
  const date = DateFormats.find(({ Format }) => Format === sessionInfo.DateFormat);
  const time = TimeFormats.find(({ Format }) => Format === sessionInfo.TimeFormat);
  return `${(date ?? DateFormats[0]).Format} ${(time ?? TimeFormats[0]).Format}`;
}
