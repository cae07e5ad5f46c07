import { StringUtils } from '@app/model';
import { english } from './english';

/** The whole table of a language; what it lacks is English. */
export function table(languageId: number): Record<string, string> {
  void languageId;
  return english;
}

/** A text that the cloud writes itself, for a person's language. */
export const translate = (languageId: number, key: string, ...params: string[]): string =>
  StringUtils.Format(table(languageId)[key] ?? '', params);
