import { TranslationStoreService } from '@app/core';
import { addValues, type HistoryFilterEntry } from './event-rows';

afterEach(() => void (TranslationStoreService.TranslationValues = null));

it('keeps the ticks of a filter, and speaks the language of now', () => {
  const entries: HistoryFilterEntry[] = [];
  addValues(entries, 'states', ['Work', 'Charge']);
  entries[1].checked = false;
  TranslationStoreService.TranslationValues = {
    'global.messages.all': 'Alle',
    'robotStatus.Charge': 'Lädt',
  };
  addValues(entries, 'states', ['Work', 'Alarm']);
  expect(entries.map(({ label, checked }) => `${checked ? '+' : '-'}${label}`)).toEqual([
    '+Alle',
    '-Lädt',
    '+Work',
    '+Alarm',
  ]);
});
