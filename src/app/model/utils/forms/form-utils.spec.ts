/*
 * Runs `FormUtils` and `CoordinatesUtils` on tables of values and on single worked cases. The
 * tables go straight to `FieldValidation`, one rule at a time, while `checkForError` is tried on
 * whole fields, where it has to pick the message. The position test needs no form: it takes points
 * whose latitude, longitude and height are known beforehand and converts them.
 */
import { FormFieldType } from '../../enums/forms';
import { CoordinatesUtils } from './coordinates-utils';
import { type FieldValidatorParams, FormUtils } from './form-utils';
import { RegexUtils } from './regex-utils';

/**
 * The rule, its parameters, the value, the value to compare with and the expected result, in the
 * order in which the test takes them.
 */
type Case = [FormFieldType, FieldValidatorParams | undefined, unknown, unknown, boolean];

const rule = FormFieldType;
/**
 * A limit that is not given becomes NaN, and comparing with NaN is false, so even '' fails a
 * maximum length without parameters. A truthy compare value wins over `toCompare`: 9 is lower than
 * 10 when 0 is given, but not lower than a given 5.
 */
const cases: Case[] = [
  [rule.NonEmpty, undefined, 0, undefined, true],
  [rule.NonEmpty, undefined, null, undefined, false],
  [rule.MaximumLength, { maxLength: 2 }, 123, undefined, false],
  [rule.MaximumLength, undefined, '', undefined, false],
  [rule.Max, { max: 100, ignoreForValue: 65535 }, 65535, undefined, true],
  [rule.Max, { max: 100, ignoreForValue: 65535 }, 50, undefined, true],
  [rule.Max, { max: 100, ignoreForValue: 65535 }, 150, undefined, false],
  [rule.Max, { ignoreForValue: null }, null, undefined, false],
  [rule.Min, { min: 0 }, '', undefined, true],
  [rule.Min, { min: 0 }, '1,5', undefined, false],
  [rule.Equal, undefined, 'abce', 'abcd', false],
  [rule.Equal, undefined, '1234', 1234, true],
  [rule.Equal, undefined, '', '', false],
  [rule.Equal, undefined, 'undefined', undefined, false],
  [rule.Lower, { toCompare: 10 }, 9, 0, true],
  [rule.Lower, { toCompare: 10 }, 9, 5, false],
  [rule.Lower, undefined, 9, 10, false],
  [rule.EqualOrGreater, { toCompare: 10 }, '10', undefined, true],
  [rule.Between, { min: 1, max: 5 }, 1, undefined, true],
  [rule.Between, { min: 1, max: 5 }, 5, undefined, true],
  [rule.Between, { min: 1, max: 5 }, 5.1, undefined, false],
  [rule.BetweenInclusive, { min: 1, max: 5 }, 3, undefined, false],
  [rule.Different, undefined, 'a', 'b', false],
  [rule.String, undefined, 5, undefined, false],
  [rule.Number, undefined, NaN, undefined, false],
  [rule.Regex, { regex: 'b+' }, 'abc', undefined, true],
  [rule.Regex, { regex: /^b+$/ }, 'abc', undefined, false],
  [rule.Regex, {}, 'abc', undefined, false],
  [rule.Regex, { regex: `^[${RegexUtils.BASE}]+$` }, 'Été 2 日本', undefined, true],
  [rule.Regex, { regex: `^[${RegexUtils.BASE}]+$` }, 'a_b', undefined, false],
  // An escape that only the older mode of patterns takes.
  [rule.Regex, { regex: '^a\\_b$' }, 'a_b', undefined, true],
];

it.each(cases)(
  'rule %i with %j: %j against %j gives %j',
  (type, params, value, other, expected) => {
    expect(FormUtils.FieldValidation(type, params, value, other)).toBe(expected);
  },
);

it.each([
  [
    rule.Latitude,
    ['-45,5', '90.000', '+7', '0', '89.999999999999999'],
    ['91', '05', '90.1', '7.', ''],
  ],
  [rule.Longitude, ['-179.999999', '180', '100,5', '99'], ['180.5', '181', '007', '200']],
  [rule.Heading, ['359.9', '360,0', '0', '75'], ['-1', '360.1', '361', '+5']],
])('rule %i takes %j and refuses %j', (type, good, bad) => {
  const passes = (text: string) => FormUtils.FieldValidation(type, null, text);
  // Comparing the leftovers with an empty list makes a failure show the very texts that went
  // wrong.
  expect(good.filter((text) => !passes(text))).toEqual([]);
  expect(bad.filter(passes)).toEqual([]);
});

it('ignores a pattern that is none, and says so', () => {
  // Replaced so that the calls can be counted and the test's output stays quiet.
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  expect(FormUtils.FieldValidation(rule.Regex, { regex: '[a-' }, 'abc')).toBe(true);
  expect(warn).toHaveBeenCalledOnce();
});

it('shows the error of the first rule that fails', () => {
  const field = {
    Data: '',
    Error: '',
    Validators: [
      { type: rule.NonEmpty, errorMsg: 'empty' },
      { type: rule.MinimumLength, params: { minLength: 2 }, errorMsg: 'short' },
    ],
  };
  // One field serves all three texts, so 'ab' also shows that the 'short' left by 'a' is cleared.
  // The empty text breaks both rules and gets the message of the first.
  const errors = ['', 'a', 'ab'].map((text) => {
    field.Data = text;
    FormUtils.checkForError(field);
    return field.Error;
  });
  expect(errors).toEqual(['empty', 'short', '']);

  // Without rules the check returns early, so an error that came from elsewhere survives.
  const free = { Data: '', Error: 'the server says no', Validators: [] };
  FormUtils.checkForError(free);
  expect(free.Error).toBe('the server says no');
});

it('turns earth-centred coordinates into a position', () => {
  // On the axes the answer follows from the half axes of the ellipsoid alone.
  expect(CoordinatesUtils.ConvertECEFtoGPS(6378137, 0, 0)).toEqual([0, 0, 0]);
  expect(CoordinatesUtils.ConvertECEFtoGPS(0, -6378137 - 100, 0)).toEqual([0, -90, 100]);
  // Longitude has no meaning at a pole and is skipped. The half axis is cut to four decimals here,
  // which leaves the height about 0.00005 m short of 50, well within the tolerance of 0.0005.
  const [pole, , height] = CoordinatesUtils.ConvertECEFtoGPS(0, 0, 6356752.3142 + 50);
  expect(pole).toBe(90);
  expect(height).toBeCloseTo(50, 3);
  // 45° north and 200 m up: N = a / sqrt(1 - e² / 2) = 6388838.290, e² = 0.00669437999.
  const normal = 6378137 / Math.sqrt(1 - 0.00669437999014 / 2);
  const [x, z] = [
    (normal + 200) * Math.SQRT1_2,
    (normal * (1 - 0.00669437999014) + 200) * Math.SQRT1_2,
  ];
  // Splitting the distance from the axis by cos 60° = 1/2 and sin 60° = √3/2 turns the point to
  // 60° east without changing its latitude or height.
  const [latitude, longitude, up] = CoordinatesUtils.ConvertECEFtoGPS(
    x / 2,
    (x * Math.sqrt(3)) / 2,
    z,
  );
  expect(latitude).toBeCloseTo(45, 9);
  expect(longitude).toBeCloseTo(60, 9);
  expect(up).toBeCloseTo(200, 3);
});
