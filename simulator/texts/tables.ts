import { StringUtils } from '@app/model';
import { english } from './english';
import { french } from './french';
import { german } from './german';
import { languages } from './languages';
import type { Table } from './translation';

const tables: Record<string, Table> = {
  eng: english,
  ger: { ...english, ...german },
  fra: { ...english, ...french },
  key: Object.fromEntries(Object.keys(english).map((key) => [key, key])),
};

/** The whole table of a language; what has not been translated is English. */
export function table(languageId: number): Table {
  const language = languages.find(({ Id }) => Id === languageId);
  return tables[language?.ISOCode ?? 'eng'] ?? english;
}

/** A text that the cloud writes itself, in a person's language. */
export const translate = (languageId: number, key: string, ...params: string[]): string =>
  StringUtils.Format(table(languageId)[key] ?? '', params);
