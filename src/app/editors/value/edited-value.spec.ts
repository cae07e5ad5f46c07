/*
 * Checks EditedValue without a view. The open helper plays the host: it binds a value, describes
 * it through completeDescriptor, starts the editor, and records what is told and what is logged.
 * The tables then cover correction at the start, single steps, typing key by key, and error
 * messages. Separate tests follow for older values that come back from the host, defaults, chosen
 * options and secrets. The last one takes the numbers of whole configurations one step away and
 * back.
 */
import { configurationDocuments } from '@fixtures/configuration';
import { families, load } from '@app/config-model/testing/loaded';
import { editableValues } from '@app/config-model/testing/editable-values';
import {
  type Descriptor,
  FormFieldUnit,
  PropertyEditorType,
  UnitSystem,
  type ValueContext,
} from '@app/model';
import { completeDescriptor } from './descriptors';
import { EditedValue } from './edited-value';
import type { Neighbours } from './steps';

const { NUMBER, NUMBER_OR_DEFAULT, STRING, LATITUDE, HEADING, SELECTOR, TOGGLE, TIME } =
  PropertyEditorType;

/**
 * One flat object for a test: the fields below steer the host, the neighbours and the descriptor,
 * and whatever else is set becomes the value context.
 */
interface Setting extends ValueContext {
  neighbours?: Neighbours;
  masked?: boolean;
  locked?: boolean;
  DefaultValue?: unknown;
  Type?: string;
}

/** An editor whose host writes what it is told and binds it back, as all hosts do. */
function open(value: unknown, setting: Setting = {}, given?: Descriptor) {
  // When a descriptor is given, DefaultValue, Type and the context from the setting go unused;
  // neighbours, masked and locked still count.
  const { neighbours, masked, locked, DefaultValue, Type, ...ValueContext } = setting;
  const lines: string[] = [];
  const told: unknown[] = [];
  const edited = new EditedValue({
    isEditable: !locked,
    Masked: !!masked,
    // Binding back happens inside the call that tells the value, so the editor has to bear a bind
    // in the middle of its own work. While somebody types, that bind leaves ParamValue alone.
    change: (next) => {
      told.push(next);
      edited.bind(next);
    },
    type: () => {},
    judge: () => {},
    note: (line) => void lines.push(line),
  });
  // The value has to be bound before it is described: without a Step, describe takes the number of
  // decimals from ParamValue, so 2.25 moves by 0.01 and 2 by 1.
  edited.bind(value);
  edited.describe(
    completeDescriptor({
      Descriptor: given ?? { DefaultValue, Type, IsValueContextValid: true, ValueContext },
    }),
  );
  // Neighbours have to be in place before the start, which already corrects the value against
  // them.
  Object.assign(edited.neighbours, neighbours);
  edited.start();
  return { edited, told, lines };
}

/**
 * The first two ranges meet at 30, where the way up uses step 5 and the way down step 2.5. No
 * number lies in the third, whose Min is above its Max.
 */
const bands = {
  Editor: NUMBER,
  Min: 20,
  Max: 100,
  RangeList: [
    { Min: 20, Max: 30, Step: 2.5, DecimalNb: 1 },
    { Min: 30, Max: 100, Step: 5, DecimalNb: 0 },
    { Min: 110, Max: 90, Step: 1, DecimalNb: 0 },
  ],
};
const limits = { Editor: NUMBER, Min: 0, Max: 100, Step: 1 };
/**
 * Without overlap the value must stay above the neighbour: from 2 with a step of 0.5 it moves to
 * 2.5. With overlap, 2 may stay.
 */
const above = (MinExternalLimit: number, ExternalLimitOverlap = false) => ({
  neighbours: { MinExternalLimit, ExternalLimitOverlap },
});

describe('a value under edit', () => {
  // Columns: name, bound value, setting, value shown after the start, values told. The last two
  // differ where a correction stays silent: a locked editor shows 100 for 120 and tells nothing,
  // and a default of 7 is shown but merely offered.
  it.each<[string, unknown, Setting, unknown, unknown[]]>([
    ['brings it to a step', 33, { ...limits, Step: 5 }, 35, [35]],
    ['goes by the step of its range', 31, bands, 30, [30]],
    ['holds it below the largest', 120, limits, 100, [100]],
    ['snaps nothing below zero', -3, { ...limits, Min: -10, Step: 2 }, -3, []],
    ['lets the exception pass', -1, { ...limits, IgnoreCheckForValue: -1 }, -1, []],
    ['keeps clear of a neighbour', 2, { ...limits, Step: 0.5, ...above(2) }, 2.5, [2.5]],
    ['may equal an overlapping one', 2, { ...limits, Step: 0.5, ...above(2, true) }, 2, []],
    [
      'takes its smallest value beside a smaller neighbour',
      10,
      { ...limits, Min: 10, ...above(0) },
      10,
      [],
    ],
    ['has limits for coordinates alone', 91, { Editor: LATITUDE, Max: 50 }, 90, [90]],
    ['leaves coordinates off the steps', 50.66831234, { Editor: LATITUDE }, 50.66831234, []],
    ['leaves a heading its own limits', 200, { Editor: HEADING, Max: 180 }, 180, [180]],
    ['offers a default without telling', null, { ...limits, DefaultValue: 7 }, 7, []],
    ['leaves nothing as it is', null, limits, null, []],
    ['shows a locked one corrected, and keeps silent', 120, { ...limits, locked: true }, 100, []],
    [
      'accepts a default outside the limits',
      0,
      { ...limits, Min: 5, Editor: NUMBER_OR_DEFAULT, DefaultValue: 0 },
      0,
      [],
    ],
    ['knows a text that is a number', '35', limits, 35, []],
  ])('at the start %s', (_, value, setting, shown, told) => {
    const opened = open(value, setting);
    // toBe tells 35 from "35": the text becomes a number in the editor, yet the host isn't told,
    // because both read the same as strings.
    expect(opened.edited.ParamValue).toBe(shown);
    expect(opened.told).toEqual(told);
  });

  // The pair at the end holds the value after one step up and after one step down, each from the
  // same start.
  it.each<[string, unknown, Setting, number[]]>([
    ['the upper range up, the lower one down', 30, bands, [35, 27.5]],
    ['the unit of the last decimal without a step', 2.25, { Editor: NUMBER }, [2.26, 2.24]],
    ['1 without decimals', 2, { Editor: NUMBER }, [3, 1]],
    [
      'the step of the robot, which is coarser',
      2.62,
      { Editor: NUMBER, Step: 0.01, ButtonStep: 0.33 },
      [2.95, 2.29],
    ],
    ['no dust', 0.3, { ...limits, Step: 0.1 }, [0.4, 0.2]],
    [
      'into the limits from the exception',
      0,
      { ...limits, Min: 30, IgnoreCheckForValue: 0 },
      [30, 30],
    ],
    ['no further than the neighbour', 51, { ...limits, ...above(50) }, [52, 51]],
    ['from nothing into the limits', null, { ...limits, Min: 10 }, [10, 10]],
    ['from an offered default', null, { ...limits, DefaultValue: 7 }, [8, 6]],
    ['a hair for coordinates', 50.66831234, { Editor: LATITUDE }, [50.66831235, 50.66831233]],
  ])('steps by %s', (_, value, setting, expected) => {
    // Each direction gets an editor of its own; otherwise the step down would start from the
    // result of the step up.
    const after = ([1, -1] as const).map((direction) => {
      const { edited } = open(value, setting);
      edited.step(direction);
      return edited.ParamValue;
    });
    // The comparison is exact. Plain floating point makes 0.3 - 0.1 into 0.19999999999999998,
    // which would fail against the expected 0.2.
    expect(after).toEqual(expected);
  });

  /** What is typed, key by key; what the field shows then and after it is left; what the host has heard. */
  it.each<[string, Setting, string[], string, string, unknown[]]>([
    ['a number', limits, ['1', '12'], '12', '12', [1, 12]],
    ['a comma', { ...limits, Step: 0.5 }, ['1', '1,', '1,5'], '1,5', '1.5', [1, 1.5]],
    ['a point to come', { ...limits, Step: 0.5 }, ['1.'], '1.', '1', [1]],
    ['no number', limits, ['abc'], 'abc', 'abc', []],
    ['no number any more', limits, ['4', '4x'], '4x', '4x', [4, 50]],
    ['nothing', limits, [''], '', '50', []],
    ['nothing, key by key', limits, ['5', ''], '', '50', [5, 50]],
    ['a minus alone', { ...limits, Min: -5 }, ['-'], '-', '50', []],
    ['too much', limits, ['500'], '500', '100', [100]],
    ['the exception', { ...limits, Min: 30, IgnoreCheckForValue: 0 }, ['0'], '0', '0', [0]],
    ['an other kind of number', limits, ['0x10', '1e1'], '1e1', '1e1', []],
    ['what is between two steps', { ...limits, Step: 5 }, ['62'], '62', '60', [62, 60]],
    ['more than may be, in the end', limits, ['1', '18', '187'], '187', '100', [1, 18, 50, 100]],
    ['1,000 and 1.000 for no whole number', limits, ['1,000', '1.000'], '1.000', '1.000', []],
    ['a text', { Editor: STRING }, ['  12   5 '], '  12   5 ', '12 5', ['12 5']],
    [
      'a name that is too short without its blank',
      { Editor: STRING, MinLength: 3 },
      ['To b', 'To '],
      'To ',
      'To ',
      ['To b', 'old'],
    ],
    [
      'letters in a code',
      { Editor: STRING, masked: true, RestrictedSymbols: '[0-9]' },
      ['abcd'],
      'abcd',
      'abcd',
      [],
    ],
    [
      'the letters of a name',
      { Editor: STRING, RestrictedSymbols: '[A-Za-z0-9-_ ]' },
      ['Höhe'],
      'Höhe',
      'Höhe',
      ['Höhe'],
    ],
    [
      'no name, key by key',
      { Editor: STRING, Required: true },
      ['ol', 'o', ''],
      '',
      '',
      ['ol', 'o', 'old'],
    ],
    [
      'a secret with its blanks',
      { Editor: STRING, masked: true },
      [' a  b '],
      ' a  b ',
      ' a  b ',
      [' a  b '],
    ],
    [
      'a code in a field for numbers',
      { ...limits, masked: true, Max: 9999 },
      ['0042'],
      '0042',
      '0042',
      ['0042'],
    ],
  ])('takes %s', (_, setting, keys, typed, left, told) => {
    // The starting value explains the 50 and "old" among the told values: they return when a text
    // stops being valid. For 1, 18, 187 the host hears 1 and 18, then 50 again since 187 is above
    // 100, and at last 100 when the field is left.
    const opened = open(setting.Editor === STRING ? 'old' : 50, setting);
    for (const key of keys) opened.edited.type(key);
    // This has to be read before leave, which replaces the text wherever it can be corrected.
    expect(opened.edited.text).toBe(typed);
    opened.edited.leave();
    expect(opened.edited.text).toBe(left);
    expect(opened.told).toEqual(told);
  });

  it('leaves the text to its user when the host comes back with an older value', () => {
    const { edited, told } = open(20, { ...limits, Min: 20, Max: 180 });
    edited.type('18');
    // Neither 18 nor 187 lies within 20 to 180, so the host keeps its 20 and has heard nothing
    // when it binds that again.
    edited.type('187');
    edited.bind(20);
    expect(edited.text).toBe('187');
    edited.leave();
    expect([edited.text, told]).toEqual(['180', [180]]);
    edited.type('90');
    // The host has already been told 90 and now returns with 180. The text stays, but the editor
    // takes 180 for what the host has, so leaving tells 90 a second time.
    edited.bind(180);
    edited.leave();
    expect([edited.text, told]).toEqual(['90', [180, 90, 90]]);
  });

  it('gives nothing back where nothing was before somebody typed in vain', () => {
    const { edited, told } = open(null, limits);
    // The 5 is told at once. With 5x the value falls back to what was there before the first key,
    // which is null, and the host has to hear that too or it would keep the 5.
    for (const text of ['5', '5x']) edited.type(text);
    edited.leave();
    expect([edited.text, told]).toEqual(['5x', [5, null]]);
    // The text left behind no longer counts as being typed, so the step drops it and starts from 0
    // in the place of nothing.
    edited.step(1);
    expect([edited.text, told.at(-1)]).toEqual(['1', 1]);
  });

  it('tells what is typed over nothing, and over a default that was only offered', () => {
    for (const setting of [limits, { ...limits, DefaultValue: 7 }]) {
      const { edited, told } = open(null, setting);
      // In the second round the field already shows 7, but the host still has null. Typing turns
      // the offer into a real value; leaving then adds no second message.
      edited.type('7');
      edited.leave();
      expect(told).toEqual([7]);
    }
  });

  // Several rows break more than one rule at once, so they fix the order in which rules are tried:
  // one message is shown, that of the first to fail.
  it.each<[string, string, Setting, string]>([
    [
      'an empty field that must not be',
      '',
      { ...limits, Required: true },
      'This field should not be empty!',
    ],
    ['letters', 'abc', { ...limits, Required: true }, 'Invalid format!'],
    [
      'a neighbour before its own limits',
      '1',
      { ...limits, Min: 2, ...above(5) },
      'This value should be greater than 5!',
    ],
    ['its own limit', '101', limits, 'This value should not be greater than 100!'],
    [
      'a place on earth first',
      '95',
      { Editor: LATITUDE, Required: true },
      'This field should be a valid latitude!',
    ],
    [
      'a pattern before a length',
      'ab',
      { Editor: STRING, Regex: '^\\d+$', MinLength: 4 },
      'Invalid format!',
    ],
    [
      'a text that is too short',
      'ab',
      { Editor: STRING, MinLength: 4 },
      'This field must contain at least 4 characters!',
    ],
    ['a pattern that is none', 'ab', { Editor: STRING, Regex: '(' }, ''],
  ])('complains about %s', (_, text, setting, message) => {
    const { edited, told } = open(setting.Editor === STRING ? 'old' : 50, setting);
    edited.type(text);
    expect(edited.Error).toBe(message);
    // The row with the unreadable pattern expects no error, so its text passes and is told; the
    // check for silence holds for refused texts alone.
    if (message) expect(told).toEqual([]);
  });

  it('writes limits of times as on a clock', () => {
    const { edited } = open(90, { Editor: TIME, Unit: FormFieldUnit.Minute, Min: 125, Max: 600 });
    // The start has already corrected 90 to fit the limits. Setting it again and calling the check
    // directly, without OnValidate, is what brings the error out: 125 minutes are written as
    // 02:05.
    edited.ParamValue = 90;
    edited.OnCheckForError();
    expect(edited.Error).toBe('This value should not be lower than 02:05!');
  });

  it('takes a chosen option again, and a switch that had no value', () => {
    const selector = open('a', { Editor: SELECTOR });
    selector.edited.take('a', true);
    // One entry, not two: take tells the value regardless and then checks it, and by that time the
    // host counts as having it.
    expect(selector.told).toEqual(['a']);
    const toggle = open(undefined, { Editor: TOGGLE });
    toggle.edited.take(false, true);
    expect(toggle.told).toEqual([false]);
  });

  it('puts the last typed value back when the default is switched off, else the smallest', () => {
    const setting = { ...limits, Min: 10, Editor: NUMBER_OR_DEFAULT, DefaultValue: 0 };
    const { edited, told } = open(0, setting);
    expect(edited.IsSetToDefaultValue).toBe(true);
    // The editor opened on its default, so there is no earlier value to return to, and Min, 10,
    // takes its place.
    edited.SetDefaultValue(false);
    edited.type('45');
    edited.step(1);
    edited.SetDefaultValue(true);
    edited.SetDefaultValue(false);
    // The value that returns is 45 and not 46: it is remembered when a typed text is left, and a
    // step doesn't change it.
    expect(told).toEqual([10, 45, 46, 0, 45]);
    // The 4 is below Min and the field is then emptied, so leaving shows 45 again and the
    // remembered value survives.
    edited.type('4');
    edited.type('');
    edited.leave();
    edited.SetDefaultValue(true);
    edited.SetDefaultValue(false);
    expect(edited.text).toBe('45');
    edited.SetDefaultValue(true);
    // A value from the host that isn't the default switches the default off by itself.
    edited.bind(30);
    expect([edited.IsSetToDefaultValue, edited.text]).toEqual([false, '30']);
  });

  it('writes no secret into the log', () => {
    const { edited, lines } = open('4711', { Editor: STRING, masked: true });
    edited.type('0815');
    edited.leave();
    // Without this, an editor that logs nothing at all would pass the check below.
    expect(lines.length).toBeGreaterThan(0);
    expect(lines.join()).not.toMatch(/4711|0815/);
  });

  it.each(
    families.flatMap((family) =>
      Object.values(UnitSystem).map((units) => [family, units] as const),
    ),
  )('goes one step away and back in every number of a %s, in %s units', (family, units) => {
    const { config } = load(family, configurationDocuments[family]({ units }));
    const numbers = editableValues(config).filter(({ descriptor, record, field }) => {
      const { Editor, DisplayUnit, Min, Max } = descriptor.ValueContext ?? {};
      const value = record[field];
      // A number outside its limits would be corrected at the start and told, which the loop rules
      // out. An undefined Min or Max makes the comparison false, so such numbers are left out too.
      const isWithin = typeof value === 'number' && value >= Min! && value <= Max!;
      return Editor === NUMBER && !DisplayUnit && isWithin;
    });
    // Keeps the test from passing on an empty list, should the filter ever match nothing.
    expect(numbers.length).toBeGreaterThan(5);
    for (const { descriptor, record, field, stored } of numbers) {
      const { edited, told } = open(record[field], {}, descriptor);
      // Opening must neither change the number nor tell anything. The stored entry stands on both
      // sides so that a failure shows which number it was.
      expect([stored, edited.ParamValue, told]).toEqual([stored, record[field], []]);
      // At its Max a number has no room above, so it goes down first and then up.
      const way = record[field] === descriptor.ValueContext?.Max ? -1 : 1;
      edited.step(way);
      expect(told, stored).toHaveLength(1);
      edited.step(way === 1 ? -1 : 1);
      // The first message was the step away; the second has to be exactly the original number,
      // without any rounding left over.
      expect([stored, ...told.slice(1)]).toEqual([stored, record[field]]);
    }
  });
});
