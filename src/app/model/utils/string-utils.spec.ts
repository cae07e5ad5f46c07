/*
 * Checks how `StringUtils` fills placeholders, pads, tidies and strips texts, with missing input
 * next to ordinary input.
 */
import { StringUtils } from './string-utils';

it.each([
  ['{0} of {1}', [3, 5], '3 of 5'],
  ['{0} of {1}', [3], '3 of {1}'],
  ['{0}/{0}', 'x', 'x/{0}'],
  ['{0}', [0], '0'],
  ['{0}', 0, '{0}'],
  ['{0}', undefined, '{0}'],
  ['{0}!', [undefined], '!'],
  [null, ['x'], ''],
  // Names are anything that people type.
  ['Send to {0}?', ['$& $1'], 'Send to $& $1?'],
  ['{0} and {1}', ['{1}', 'b'], '{1} and b'],
])('fills %j with %j', (text, args, expected) => {
  // A bare 0 is taken for no argument, while [0] is filled in. `Format` replaces through a
  // function, so '$&' in a name stays as typed.
  expect(StringUtils.Format(text, args)).toBe(expected);
});

it('brings texts to a width', () => {
  expect(StringUtils.Pad(7, 3, '0')).toBe('007');
  expect(StringUtils.Pad(12345, 3, '0')).toBe('345');
  expect(StringUtils.Pad('ab', 4, '.', false)).toBe('ab..');
  expect(StringUtils.Pad('abcde', 4, '.', false)).toBe('abcd');
});

it.each([
  ['Park (North) - Zone_2!', 'Park North Zone 2'],
  ['a--b__c + d', 'a b c d'],
  ['  v1.2* ', 'v12'],
  [null, ''],
])('tidies %j', (text, expected) => {
  expect(StringUtils.Cleanup(text)).toBe(expected);
});

it('removes tags, blanks and nothing else', () => {
  // The lone '<' starts a match that runs to the next '>', so the 2 goes with the tag.
  expect(StringUtils.CleanHTMLMarkup('<b>1 < 2</b><br/>')).toBe('1 ');
  expect(StringUtils.CleanHTMLMarkup(undefined)).toBeUndefined();
  expect(StringUtils.Trim(' jo hn@\texample.com\n')).toBe('john@example.com');
  expect(StringUtils.Capitalize('élan vital')).toBe('Élan vital');
  expect(StringUtils.Contains('lan', 'élan')).toBe(true);
  // An empty needle gives false, unlike `includes`.
  expect(StringUtils.Contains('', 'élan')).toBe(false);
});
