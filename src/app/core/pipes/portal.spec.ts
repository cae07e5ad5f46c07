/*
 * Calls the portal's pipes directly with small values and lists. The list test shares one array
 * between its steps, so their order matters.
 */
import { RobotType } from '@app/model';
import * as pipes from './portal';

it('shows values as the portal does', () => {
  expect(new pipes.CustomPercentPipe().transform(0.456)).toBe('46%');
  expect(new pipes.TranslationDefaultFromKeyPipe().transform('global.buttons.cancel')).toBe(
    'Cancel',
  );
  expect(new pipes.MarkdownCleanerPipe().transform('# A *b*\n[c](d)')).toBe(' A b cd');
  // Both '-' and ']' must be taken as plain characters, and '$&' must arrive as written instead of
  // standing for the match.
  expect(new pipes.StringCleanerPipe().transform('a-b]c', '-]', '$&')).toBe('a$&b$&c');
  expect(new pipes.RobotTypeToModelPipe().transform(RobotType.Lumbra)).toBe('VL-500');
  expect(new pipes.EnumToNameValuePipe().transform('Lumbra', RobotType)).toEqual(
    new pipes.EnumToNameValuePipe().transform(2, RobotType),
  );
});

it('searches and orders lists', () => {
  const rows = [
    { name: 'North', date: '2024-01-01' },
    { name: 'south', date: '2024-03-01' },
  ];
  const search = new pipes.ArraySearchFilterPipe();
  expect(search.transform(rows, 'OUT', 'name')).toEqual([rows[1]]);
  expect(search.transform([1, 12], 1)).toEqual([1]);
  expect(search.transform(rows, '')).toBe(rows);

  const order = new pipes.DateOrderPipe();
  expect(order.transform(rows, 'date').map(({ name }) => name)).toEqual(['south', 'North']);
  // Two rows are needed: a list of one is never compared, so nothing would throw.
  expect(() => order.transform([{ date: '' }, { date: '' }], 'date')).toThrow(
    'Incorrect orderByDate property',
  );

  const replace = new pipes.ArrayValueReplacerPipe();
  const copies = replace.transform(rows, 'name', 'label', false, true);
  // The date order above sorted rows itself, so 'south' is now the first row.
  expect(copies?.[0]).toEqual({ ...rows[0], label: 'south' });
  expect(rows[0]).not.toHaveProperty('label');
});
