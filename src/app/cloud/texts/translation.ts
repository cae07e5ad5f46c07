/*
 * Fetches the table of texts for a language and makes it the one the application uses.
 * ChangeLanguageData gets the table through GetLanguageData and hands it to Install, which writes
 * the static fields of TranslationStoreService and the language of the page. The remaining methods
 * are plain requests for maintaining the translations.
 */
import { Injectable } from '@angular/core';
import { type Observable, take, tap } from 'rxjs';
import { type TranslationTable, TranslationStoreService } from '@app/core';
import { LanguageUtils, ServiceNames } from '@app/model';
import { BaseService } from '../http/base-service';

const { Translation } = ServiceNames;

/** The table of texts of each language. */
@Injectable({ providedIn: 'root' })
export class TranslationService extends BaseService {
  /**
   * The language id is both the path segment and the cache id, so each language has its own entry.
   */
  readonly GetLanguageData = (languageId: number, force = false) =>
    this.GetCached<TranslationTable | null>(Translation, [languageId], languageId, force);

  /** Installs the table before the caller receives it. When the cloud has none, the installed texts stay. */
  ChangeLanguageData(languageId: number, force = false): Observable<TranslationTable | null> {
    // Nothing is fetched or installed until somebody subscribes, and after the first answer the
    // stream completes.
    return this.GetLanguageData(languageId, force).pipe(
      take(1),
      tap((table) => {
        if (table) this.Install(table, languageId);
      }),
    );
  }

  /**
   * Sets table and id together, so that the current id always names the language of the installed
   * texts. A language without a known culture is announced as 'en'.
   */
  Install(table: TranslationTable, languageId: number): void {
    TranslationStoreService.TranslationValues = table;
    TranslationStoreService.CurrentLanguageId = languageId;
    // Screen readers speak it accordingly.
    document.documentElement.lang = LanguageUtils.GetLanguageInfosById(languageId)?.Culture ?? 'en';
  }

  readonly GetTranslationTemplate = () => this.Get(Translation, ['template']);
  readonly GetLanguageFromCode = (code: string, branding?: string) =>
    this.Get(Translation, branding ? [code, branding] : [code]);
  readonly GetLanguageFromId = (id: number) => this.Get(Translation, [id]);
  /**
   * A branding id of 0 or below is sent as null, 3 as 3.
   */
  readonly ImportLanguageFile = (Values: unknown, Language: unknown, brandingId: number) =>
    this.Post(Translation, null, {
      Language,
      BrandingId: brandingId > 0 ? brandingId : null,
      Values,
    });
  /**
   * Here a missing branding shortens the path instead: ('a') gives ['a'], ('a', 3) gives ['a', 3].
   */
  readonly DeleteKey = (key: string, brandingId = 0) =>
    this.Delete(Translation, brandingId > 0 ? [key, brandingId] : [key]);
}
