import { LanguageUtils } from '../language-utils';

/** From Monday on, as people of that language write them where there is little room: "Mon", "Mo", "lun". */
export function shortWeekdays(language: string | null | undefined): string[] {
  const { Culture } = LanguageUtils.GetLanguageInfosByIso(language);
  const format = new Intl.DateTimeFormat(Culture, { weekday: 'short', timeZone: 'UTC' });
  // The first of January 2024 was a Monday.
  return Array.from({ length: 7 }, (_, day) =>
    format.format(Date.UTC(2024, 0, 1 + day)).replace('.', ''),
  );
}
