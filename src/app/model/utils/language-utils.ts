/**
 * Holds a fixed table of languages and finds an entry by culture, by code or by id. The table is
 * built once when the class is loaded, and two maps are made from it, so the lookups share the
 * same records. Culture and code end in a fallback and give a record even for unknown input; the
 * id gives undefined instead.
 */
export interface LanguageInfo {
  /** The application's own three letters: German is 'ger'. */
  ISOCode: string;
  Culture: string;
  /** In the language itself. */
  Name: string;
  ResourceKey: string;
  /**
   * One more than the position in the table, so an entry put in between shifts the ids behind it.
   */
  Id: number;
}

const language = (ISOCode: string, Culture: string, Name: string, index: number): LanguageInfo => ({
  ISOCode,
  Culture,
  Name,
  ResourceKey: `language.${ISOCode}`,
  Id: index + 1,
});

/** The languages of the interface. */
export class LanguageUtils {
  /** Ids count from 1 in this order. */
  static readonly languagesInfos: readonly LanguageInfo[] = [
    ['eng', 'en', 'English'],
    ['fra', 'fr', 'Français'],
    ['jpn', 'ja', '日本語'],
    ['nld', 'nl', 'Nederlands'],
    ['dan', 'da', 'Dansk'],
    ['ger', 'de', 'Deutsch'],
    ['nor', 'no', 'Norsk'],
    ['spa', 'es', 'Español'],
    ['ita', 'it', 'Italiano'],
    ['swe', 'sv', 'Svenska'],
  ].map(([code, culture, name], index) => language(code, culture, name, index));

  /**
   * Reads `languagesInfos`, so it has to stand below it: static fields are set in the order of the
   * text.
   */
  static readonly languagesInfosByIso = new Map(
    LanguageUtils.languagesInfos.map((info) => [info.ISOCode, info]),
  );
  static readonly languagesInfosByCulture = new Map(
    LanguageUtils.languagesInfos.map((info) => [info.Culture, info]),
  );

  /** Cultures are written in lower case; whatever else comes gives the fallback. */
  static GetLanguageInfosByCulture(
    culture: string | null | undefined,
    fallback = 'en',
  ): LanguageInfo {
    const { languagesInfosByCulture: infos, languagesInfos } = LanguageUtils;
    // The first entry answers when the fallback is unknown, too.
    return infos.get(culture ?? '') ?? infos.get(fallback) ?? languagesInfos[0];
  }

  static GetLanguageInfosByIso(code: string | null | undefined, fallback = 'eng'): LanguageInfo {
    const { languagesInfosByIso: infos, languagesInfos } = LanguageUtils;
    return infos.get(code ?? '') ?? infos.get(fallback) ?? languagesInfos[0];
  }

  static GetLanguageInfosById(id: number | string | null | undefined): LanguageInfo | undefined {
    // Null becomes 0, which no entry has, and '3' finds id 3.
    return LanguageUtils.languagesInfos.find((info) => info.Id === Number(id));
  }
}
