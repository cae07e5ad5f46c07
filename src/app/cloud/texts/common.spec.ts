/*
 * Checks that the list of countries is translated and sorted anew at each reading, by changing the
 * installed texts between two readings of the same stored list.
 */
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { StorageService, TranslationStoreService } from '@app/core';
import { provideCloud } from '../http/provide-cloud';
import { CommonService } from './common';

it("names the countries in the user's language and sorts them by it, at each reading", async () => {
  TestBed.configureTestingModule({ providers: [provideCloud(), provideHttpClientTesting()] });
  // The list is stored beforehand because no request is answered in this test.
  TestBed.inject(StorageService).storeString(
    '102',
    JSON.stringify([
      { Id: 1, Name: 'Austria', ResourceKey: 'country.AT' },
      { Id: 2, Name: 'new zealand', ResourceKey: 'country.NZ' },
      { Id: 3, Name: 'Germany', ResourceKey: 'country.DE' },
      { Id: 4, Name: 'Uganda', ResourceKey: 'country.UG' },
    ]),
  );
  const names = async () =>
    (await firstValueFrom(TestBed.inject(CommonService).GetCountries())).map(({ Name }) => Name);

  // Two countries have no translation here and must keep their stored names.
  TranslationStoreService.TranslationValues = {
    'country.AT': 'Österreich',
    'country.DE': 'Deutschland',
  };
  // Sorting by character codes would put 'new zealand' and 'Österreich' behind 'Uganda'.
  expect(await names()).toEqual(['Deutschland', 'new zealand', 'Österreich', 'Uganda']);
  TranslationStoreService.TranslationValues = null;
  // The stored names are back, so the translations of the first reading have not stuck.
  expect(await names()).toEqual(['Austria', 'Germany', 'new zealand', 'Uganda']);
});
