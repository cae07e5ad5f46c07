/*
 * Supplies the lists from which forms let the user choose, and looks up single languages and
 * countries. Lists that are needed again and again go through the inherited GetCached, each under
 * its own CacheId; the lookups by code or id use a plain Get. The countries alone are worked on
 * after they arrive, since their names depend on the installed texts.
 */
import { Injectable } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { TranslationDirective } from '@app/core';
import { CacheId, ServiceNames } from '@app/model';
import { BaseService } from '../http/base-service';

export interface UserTitle {
  Id: number;
  Title: string;
}

export interface Country {
  Id: number;
  /** Two letters. */
  ISOCode: string;
  Name: string;
  /** The translation key of the name. */
  ResourceKey?: string;
}

export interface CloudLanguage {
  Id: number;
  /** Three letters; "key" stands for the translation keys themselves. */
  ISOCode: string;
  Name: string;
}

/** Lists that forms offer: countries, languages and titles. */
@Injectable({ providedIn: 'root' })
export class CommonService extends BaseService {
  readonly GetLanguages = (force = false) =>
    this.GetCached<CloudLanguage[]>(ServiceNames.Language, null, CacheId.LANGUAGES, force);
  readonly GetTitles = () =>
    this.GetCached<UserTitle[]>(ServiceNames.UserTitle, null, CacheId.TITLES);
  /**
   * The answer may be null, so callers have to allow for a code without a language.
   */
  readonly GetLanguageFromCode = (code: string) =>
    this.Get<CloudLanguage | null>(ServiceNames.Language, [code]);

  /** In the user's language and sorted by it. */
  GetCountries(): Observable<Country[]> {
    // Translating comes after the cache, so a change of language shows at the next reading without
    // another cache entry.
    return this.GetCached<Country[]>(ServiceNames.Country, null, CacheId.COUNTRIES).pipe(
      map((countries) => {
        for (const country of countries) {
          const { ResourceKey, Name } = country;
          // The name that came with the country is the fallback text; a country without a key
          // keeps it as it is.
          if (ResourceKey) country.Name = TranslationDirective.Translate(ResourceKey, null, Name);
        }
        // Must follow the loop, or the order would be that of the untranslated names. The array is
        // sorted in place.
        return countries.sort((a, b) => a.Name.localeCompare(b.Name));
      }),
    );
  }

  readonly GetCountryByCode = (code: string) =>
    this.Get(ServiceNames.Country, ['countrycode', code]);
  readonly GetLanguageFromId = (id: number) => this.Get(ServiceNames.Language, [id]);
  readonly GetDatabaseName = () =>
    this.GetCached<string>(ServiceNames.GetDatabaseName, null, CacheId.DBNAME);
}
