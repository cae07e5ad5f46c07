/*
 * Checks small helpers for languages, digests, ids, input, topics and enumerations, with accepted
 * and refused values next to each other. Bad input is mostly answered with a fallback or with
 * false, so the refused values are the ones that show it; only `throwIfAlreadyLoaded` is expected
 * to throw.
 */
import { DataProfile } from '../enums/rights';
import { EncodeUtils, GuidUtils } from './encode-utils';
import { EnumUtils } from './enum-utils';
import { EmailUtils, TokenUtils, UrlUtils } from './forms/input-utils';
import { LanguageUtils } from './language-utils';
import { MqttUtils } from './mqtt-utils';
import { isObject, throwIfAlreadyLoaded } from './runtime';

it('finds languages by culture, code and id', () => {
  expect(LanguageUtils.GetLanguageInfosByCulture('de')).toEqual({
    ISOCode: 'ger',
    Culture: 'de',
    Name: 'Deutsch',
    ResourceKey: 'language.ger',
    Id: 6,
  });
  // 'EN' is not in the map, as the letter case counts, and gets English from the fallback 'en'.
  expect(LanguageUtils.GetLanguageInfosByCulture('EN').ISOCode).toBe('eng');
  expect(LanguageUtils.GetLanguageInfosByCulture('xx', 'fr').ISOCode).toBe('fra');
  expect(LanguageUtils.GetLanguageInfosByIso('deu').ISOCode).toBe('eng');
  expect(LanguageUtils.GetLanguageInfosById('3')?.Culture).toBe('ja');
  expect(LanguageUtils.GetLanguageInfosById(null)).toBeUndefined();
});

it('computes the published digest, also of letters beyond ASCII', () => {
  expect(EncodeUtils.SHA1('abc')).toBe('a9993e364706816aba3e25717850c26c9cd0d89d');
  // A digest is taken of bytes, so this value also pins how a letter beyond ASCII is turned into
  // them.
  expect(EncodeUtils.SHA1('é')).toBe('bf15be717ac1b080b4f1c456692825891ff5073d');
});

it('makes ids that have the form of a version 4 GUID and of a token', () => {
  const ids = Array.from({ length: 50 }, () => GuidUtils.NewGuid());
  expect(new Set(ids).size).toBe(50);
  // Character 15 is the version 4, after groups of 8 and 4 digits with their hyphens, and
  // character 20 is one of 8, 9, a and b.
  expect(ids.every((id) => /^.{14}4.{4}[89ab]/.test(id) && TokenUtils.Validate(id))).toBe(true);
  // Digits have no upper case, so they are turned into letters to be sure that the text has
  // capitals.
  expect(TokenUtils.Validate(ids[0].toUpperCase().replace(/\d/g, 'A'))).toBe(false);
  expect(TokenUtils.Validate(`${ids[0]}0`)).toBe(false);
  expect(TokenUtils.Validate(null)).toBe(false);
});

it.each([
  ['john.doe+robots@mail.example.com', true],
  ["o'neil@a-b.example", true],
  ['john@example', false],
  ['john..doe@example.com', false],
  ['john@-example.com', false],
  ['john doe@example.com', false],
  ['', false],
])('takes %j for an address: %j', (text, expected) => {
  expect(EmailUtils.Validate(text)).toBe(expected);
});

it('checks the address and the port of a robot', () => {
  expect(['192.168.105.1', '010.0.0.255'].every(UrlUtils.ValidateIP)).toBe(true);
  expect(['192.168.105', '256.1.1.1', '1.1.1.1.1', 'robot', ''].some(UrlUtils.ValidateIP)).toBe(
    false,
  );
  expect([0, '0080', 1885, '65535'].every(UrlUtils.ValidatePort)).toBe(true);
  // Zeros in front pass in '0080' but not in '01885', which has five digits.
  expect([65536, '01885', '-1', '1.5', '', null].some(UrlUtils.ValidatePort)).toBe(false);
});

// The match in 'a/+/+/b' takes both slashes around the first '+', so the second has no slash left
// in front and stays.
it.each([
  ['border/discovery/#', 'border/discovery'],
  ['state/brain/bordercheck', 'state/brain/bordercheck'],
  ['a/+/b', 'a/b'],
  ['a/+/+/b', 'a/+/b'],
  ['a/b/', 'a/b'],
  [undefined, ''],
])('keeps the messages of %j under %j', (topic, expected) => {
  expect(MqttUtils.FormatTopicCacheName(topic)).toBe(expected);
});

it('takes only keys that an enumeration has', () => {
  expect(EnumUtils.ValueIn(DataProfile.Basic, DataProfile, DataProfile.Offline)).toBe(
    DataProfile.Basic,
  );
  // 'toString' is inherited by the enumeration object and must not count as its key.
  for (const key of [17, null, undefined, 'toString']) {
    expect(EnumUtils.ValueIn(key, DataProfile, DataProfile.Offline)).toBe(DataProfile.Offline);
  }
});

it('refuses a second set-up by name', () => {
  expect(() => throwIfAlreadyLoaded(null, 'CoreModule')).not.toThrow();
  expect(() => throwIfAlreadyLoaded({}, 'CoreModule')).toThrow(
    'CoreModule has already been loaded. Import CoreModule in the AppModule only.',
  );
  expect([[], {}].every(isObject)).toBe(true);
  expect([null, 'text'].some(isObject)).toBe(false);
});
