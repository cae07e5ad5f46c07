import { StringUtils } from '@app/model';
import { english } from './english';
import { french } from './french';
import { german } from './german';
import { languages } from './languages';

type Table = Record<string, string>;

/**
 * The texts of a language other than English. It also has a text for what English calls differently from
 * page to page: those keys are missing from the English table, so that each page shows its own default.
 */
export type Translation = Table &
  Record<
    | 'registration.buttons.confirm'
    | 'global.messages.noDataFound'
    | 'global.messages.error'
    | 'global.messages.error.title'
    | 'fleet.single.dashboard.navigation.button.title.commands-log'
    | 'profile.headers.password.change'
    | 'fleet.multi.dashboard.widget.search.list.entry.dealer'
    | 'robot.direct.link.feature.title'
    | 'robot.direct.link.gps.quality.low.title'
    | 'global.messages.error.default'
    | 'component.robot.configurator.title'
    | 'configurator.messages.reloadConfigFromRobot.title',
    string
  >;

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
