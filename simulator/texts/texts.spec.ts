/*
 * Guards the texts against gaps that the type check cannot see. The tests compare the finished
 * tables with the keys that the cloud composes at run time, the French and German modules with the
 * keys found in the application's sources, and the articles with the links between them. The
 * sources are looked up from the working directory, so the run has to start at the root of the
 * project, while the articles are found relative to this module.
 */
import { RobotStatus } from '@app/model';
import { globSync, readdirSync, readFileSync } from 'node:fs';
import { expect, it } from 'vitest';
import { alarmKinds } from '../life/alarms';
import { french } from './french';
import { german } from './german';
import { languages } from './languages';
import { table } from './tables';

/**
 * The table of keys is left out because its texts are merely their own names. A language without a
 * translation, such as 'jpn', yields the English table here.
 */
const tables = languages.filter(({ ISOCode }) => ISOCode !== 'key').map(({ Id }) => table(Id));
/**
 * Relies on English being the first entry of `languages`; in another order, the tests below would
 * measure against the wrong table.
 */
const [english] = tables;

// These keys are put together from names at run time, so no type check would miss one of them.
it('has a text wherever the cloud sends a key', () => {
  // States and alarms are taken from the code and grow with it, but the modes are written out: a
  // new one has to be added here by hand.
  const keys = [
    ...Object.keys(RobotStatus).map((status) => `robotStatus.${status}`),
    ...['work', 'chargeAndStay', 'chargeAndWork', 'unload'].map((mode) => `robotModes.${mode}`),
    ...alarmKinds.map(({ name }) => `alarm.${name}`),
  ];
  // An empty text fails as well as a missing one. A gap in French or German does not show here,
  // because English has already filled it; the next test finds it.
  for (const texts of tables) for (const key of keys) expect(texts[key], key).toBeTruthy();
});

// Looks at `french` and `german` themselves, not at the merged tables, in which English would hide
// what they lack.
it('has no text that French or German lacks, also of those that stand in the application alone', () => {
  // Starts with the English keys and grows by those whose English wording stands only in the
  // application, as the default beside the key.
  const keys = new Set(Object.keys(english));
  // Finds direct calls with a key in single quotes and a comma after it, even when the call is
  // broken over lines: `text('menu.addFirstRobot', 'Add first robot')` gives menu.addFirstRobot.
  // The lookbehind skips names that merely end in `text` and methods called on an object. Keys
  // held in constants or passed to other functions are not gathered.
  for (const file of globSync('src/app/**/*.{ts,html}'))
    for (const [, key] of readFileSync(file, 'utf8').matchAll(/(?<![\w.])text\(\s*'([\w.-]+)',/g))
      if (!file.endsWith('.spec.ts')) keys.add(key);
  for (const [language, texts] of Object.entries({ french, german })) {
    // The application finds them in any case.
    const known = new Set(Object.keys(texts).map((key) => key.toLowerCase()));
    // Comparing the list of missing keys with an empty one, instead of counting them, makes a
    // failure name each key, with the language as its message.
    expect(
      [...keys].filter((key) => !known.has(key.toLowerCase())),
      language,
    ).toEqual([]);
  }
});

// Works in one direction: a German {1} fails where English has only {0}, but a translation may
// leave out a parameter. Keys unknown to the English table have nothing to be compared with and
// are skipped.
it('never asks a translation for a parameter that English does not have', () => {
  // Matches a single digit, so {0} to {9}. Without a match, `match` gives null, hence the empty
  // list.
  const parameters = (text: string) => text.match(/\{\d\}/g) ?? [];
  for (const texts of tables)
    for (const [key, text] of Object.entries(texts))
      if (key in english)
        for (const parameter of parameters(text))
          expect(parameters(english[key]), key).toContain(parameter);
});

it('has no dead link in its articles, and help for every alarm', () => {
  // The slash at the end matters: without it, `new URL('eng/', folder)` would replace 'articles'
  // instead of going into it.
  const folder = new URL('./articles/', import.meta.url);
  // The English folder is the measure for the others: a link in any language must lead to an
  // article that exists in English, whether or not it has been translated.
  const complete = readdirSync(new URL('eng/', folder));
  for (const { name } of alarmKinds) expect(complete).toContain(`Alarm-${name}.md`);
  for (const language of readdirSync(folder))
    for (const file of readdirSync(new URL(`${language}/`, folder))) {
      const article = readFileSync(new URL(`${language}/${file}`, folder), 'utf8');
      // An article begins with its title, as '# Title', and then an empty line. Windows line ends
      // fail here, because the pattern wants two bare line feeds.
      expect(article, file).toMatch(/^# .+\n\n/);
      // The lazy `.+?` ends at the nearest closing mark, so two links in one line are checked as
      // two keys, not as one long one.
      for (const [, key] of article.matchAll(/\[article\](.+?)\[\/article\]/g))
        expect(complete, `${file} leads to ${key}`).toContain(`${key}.md`);
    }
});
