/*
 * Checks that the short day names run from Monday, without dots, and are English when no language
 * is given.
 */
import { shortWeekdays } from './weekdays';

it.each([
  ['eng', 'Mon Tue Wed Thu Fri Sat Sun'],
  ['ger', 'Mo Di Mi Do Fr Sa So'],
  ['fra', 'lun mar mer jeu ven sam dim'],
  [null, 'Mon Tue Wed Thu Fri Sat Sun'],
])('writes the days short in the language %s', (language, names) => {
  expect(shortWeekdays(language).join(' ')).toBe(names);
});
