import { shortWeekdays } from './weekdays';

it.each([
  ['en', 'Mon Tue Wed Thu Fri Sat Sun'],
  ['de', 'Mo Di Mi Do Fr Sa So'],
  ['fr', 'lun mar mer jeu ven sam dim'],
  [null, 'Mon Tue Wed Thu Fri Sat Sun'],
])('writes the days short in the language %s', (language, names) => {
  expect(shortWeekdays(language).join(' ')).toBe(names);
});
