/*
 * Checks that values added a second time keep their place and tick, that new ones follow sorted,
 * and that "All" is relabelled.
 */
import { addValues, type HistoryFilterEntry } from './event-rows';

it('keeps the ticks of a filter, and speaks the language of now', () => {
  const entries: HistoryFilterEntry[] = [];
  addValues(entries, ['Work', 'Charge'], 'All');
  entries[1].checked = false;
  addValues(entries, ['Work', 'Alarm'], 'Alle');
  expect(entries.map(({ label, checked }) => `${checked ? '+' : '-'}${label}`)).toEqual([
    '+Alle',
    '-Charge',
    '+Work',
    '+Alarm',
  ]);
});
