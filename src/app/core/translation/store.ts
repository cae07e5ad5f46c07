/** Translation key to text, in the order in which the cloud lists them. */
export type TranslationTable = Record<string, string>;

/** The installed table of texts. It is replaced as a whole, together with its language, and never changed in place. */
export class TranslationStoreService {
  static TranslationValues: TranslationTable | null = null;
  static CurrentLanguageId: number | null = null;
}
