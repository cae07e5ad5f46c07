import { Pipe, type PipeTransform } from '@angular/core';
import { TranslationDirective, type TranslationParameters } from './translate';

/**
 * The text of a translation key. A screen passes its `refresher` last and flips it when the language has changed,
 * which makes the pipe run again.
 */
@Pipe({ name: 'tr' })
export class TranslationPipe implements PipeTransform {
  transform(
    key: string,
    params?: TranslationParameters,
    defaultText?: string | null,
    _refresher?: boolean,
  ): string {
    return TranslationDirective.Translate(key, params, defaultText) || `[${key}]`;
  }
}
