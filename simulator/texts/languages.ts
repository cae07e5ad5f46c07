/** The languages of the interface; `key` shows the translation keys themselves. */
export const languages = [
  { Id: 1, ISOCode: 'eng', Name: 'English' },
  { Id: 2, ISOCode: 'fra', Name: 'Français' },
  { Id: 3, ISOCode: 'jpn', Name: '日本語' },
  { Id: 4, ISOCode: 'nld', Name: 'Nederlands' },
  { Id: 5, ISOCode: 'dan', Name: 'Dansk' },
  { Id: 6, ISOCode: 'ger', Name: 'Deutsch' },
  { Id: 7, ISOCode: 'nor', Name: 'Norsk' },
  { Id: 8, ISOCode: 'spa', Name: 'Español' },
  { Id: 9, ISOCode: 'ita', Name: 'Italiano' },
  { Id: 10, ISOCode: 'swe', Name: 'Svenska' },
  { Id: 99, ISOCode: 'key', Name: 'Keys' },
];

/**
 * Undefined for an unknown number, also for NaN, which equals nothing. The route for translations
 * relies on this to answer 404, since `table` itself would quietly give English for such a number.
 */
export const languageById = (id: number) => languages.find((language) => language.Id === id);
/**
 * Only the argument is put in lower case, so the codes in the list must be written that way: 'GER'
 * finds 'ger', but an entry written 'Ger' would never be found.
 */
export const languageByCode = (code: string) =>
  languages.find((language) => language.ISOCode === code.toLowerCase());
