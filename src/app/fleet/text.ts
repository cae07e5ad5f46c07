import { TranslationDirective } from '@app/core';

/** The user's text for a key, with the English one for want of a better. */
export const text = (key: string, english?: string, params?: unknown): string =>
  TranslationDirective.Translate(key, params, english);
