/*
 * Pins down how the pipes and the plain functions behind them treat ordinary and odd input. One
 * test renders a component to show pipes chained in a template; the others call functions or
 * transform methods directly, several from tables whose last column is the expected result. The
 * tweening test needs a fake clock.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { FormFieldType, UnitSystem } from '@app/model';
import { DefaultPipe, ifCondition, IfConditionPipe, setValueDefault } from './conditions';
import { ArrayContentFilterPipe, ArrayContentFindPipe, PropertySelectEditorPipe } from './lists';
import { meetsVersion, robotSpeed } from './robots';
import { tween } from './tween';
import { cleanJson, cleanMqttValue, StringTruncatePipe, truncate, type Truncation } from './values';

// The empty name gives way to 'no name', of which truncate: [2] keeps 'no' and adds '...', its
// suffix when the list holds a length alone.
it('works in a template', () => {
  @Component({
    imports: [DefaultPipe, IfConditionPipe, StringTruncatePipe],
    template: `{{ name | default: 'no name' | truncate: [2] }} {{ 5 | IfCondition: type.Min : 5 }}`,
  })
  class Screen {
    readonly name = '';
    readonly type = FormFieldType;
  }
  const screen = TestBed.createComponent(Screen);
  screen.detectChanges();
  expect(screen.nativeElement.textContent).toBe('no... true');
});

describe('conditions', () => {
  const type = FormFieldType;

  // Columns are value, rule, a, b and result. Between leaves out its ends, so 5 fails from 5 to 9
  // where BetweenInclusive accepts it. Types count too: '5' doesn't equal 5.
  it.each([
    [5, type.Between, 5, 9, false],
    [6, type.Between, 5, 9, true],
    [5, type.BetweenInclusive, 5, 9, true],
    ['5', type.Equal, 5, undefined, false],
    ['b', type.Greater, 'a', undefined, true],
    ['abc', type.MaximumLength, 2, undefined, false],
    [123, type.MaximumLength, 3, undefined, false],
    ['', type.NonEmpty, undefined, undefined, false],
    ['5', type.Min, 1, undefined, false],
    [5, type.Latitude, undefined, undefined, false],
  ])('%j by rule %i with %j and %j: %j', (value, rule, a, b, expected) => {
    expect(ifCondition(value, rule, a, b)).toBe(expected);
  });

  it('replaces a value that fails, and wants both ends of a range', () => {
    expect(setValueDefault(6, type.Max, 5, 5)).toBe(5);
    expect(setValueDefault(4, type.Max, 5, 5)).toBe(4);
    // One end of the range is missing here: setValueDefault answers with the default, while
    // ifCondition below throws.
    expect(setValueDefault(4, type.Between, 'none', 1)).toBe('none');
    expect(setValueDefault(4, type.Regex, 'none')).toBe(false);
    expect(() => ifCondition(4, type.Between, 1)).toThrow('FormFieldType.Between: needs a, b, c!');
  });
});

it('picks from lists', () => {
  const list = [
    { id: 1, kind: 'a' },
    { id: 2, kind: 'b' },
    { id: 3, kind: 'a' },
  ];
  const [filter, find, options] = [
    new ArrayContentFilterPipe(),
    new ArrayContentFindPipe(),
    new PropertySelectEditorPipe(),
  ];
  expect(filter.transform(list, 'kind', 'a')).toEqual([list[0], list[2]]);
  // An empty key must hand back the very same list, not a copy, hence toBe.
  expect(filter.transform(list, '', 'a')).toBe(list);
  expect(find.transform(list, 'kind', 'a')).toBe(list[0]);
  expect(find.transform(null, 'kind', 'a')).toBeNull();

  const areas = [{ ParcelId: 1, _name: 'North' }];
  expect(options.transform(areas, 'ParcelId', '_name')).toEqual([{ Label: 'North', Value: 1 }]);
  expect(options.transform(areas, 'ParcelId')).toEqual([{ Label: 1, Value: 1 }]);
  expect(options.transform(null, 'ParcelId')).toEqual([]);
});

// Parts are compared as numbers up to the first difference, over the target's parts only.
// 'IMX8-4.4.9' loses its prefix and fails at 4 against 5; with the 8 left in, 8 against 4 would
// pass it. '4.5.3' is still at most 4.5, since the 3 is not looked at.
it.each([
  ['imx8-5.2.13', 'min', '4.5', true],
  ['IMX8-4.4.9', 'min', '4.5', false],
  ['4.5.3', 'max', '4.5', true],
  ['4.6', 'max', '4.5', false],
  ['5', 'min', '4.5', true],
  // Later than 4.5, though its first digits say 10.
  ['10.1', 'min', '4.5', true],
  ['4.10', 'min', '4.5', true],
  ['?', 'min', '99', true],
  ['-1', 'max', '0.1', true],
  ['', 'min', '4.5', false],
] as const)('software %j meets %s %s: %j', (version, kind, target, expected) => {
  expect(meetsVersion(version, kind, target)).toBe(expected);
});

it('writes speeds', () => {
  expect(robotSpeed(1.5)).toBe('1.5');
  expect(robotSpeed(1.5, UnitSystem.Imperial)).toBe('3.36');
  expect(robotSpeed(null)).toBe('0.0');
});

// After the value come decimals, fallback, min and max. 3.7 is rounded to 4, then held to 2. An
// empty text is the number 0 and doesn't take the fallback 5; null does.
it.each([
  [['12.345,7', 1], 12.3],
  [[3.7, 0, 0, 0, 2], 2],
  [['2.6', 0, 0, 0, 2], 2],
  [[-2.5, 0], -3],
  [[1.005, 2], 1.01],
  [['', 0, 5], 0],
  [[null, 0, 5], 5],
  [[undefined], 0],
  [[true], null],
  [['abc', 1, 0, 0, 2], NaN],
] as [[unknown, ...number[]], number | null][])('cleans %j to %j', (args, expected) => {
  expect(cleanMqttValue(...args)).toBe(expected);
});

it('shows what JSON cannot hold', () => {
  const shared = { x: 1 };
  const circular: Record<string, unknown> = { a: shared, b: shared, list: [shared] };
  circular['self'] = circular;
  // Repeated objects stay although they were seen before; 'self' alone goes, because writing it
  // again fails on the circle.
  expect(cleanJson(circular)).toEqual({ a: { x: 1 }, b: { x: 1 }, list: [{ x: 1 }] });
  expect(cleanJson(undefined)).toBeUndefined();
});

// A length of 0 counts as none and becomes 20. A null suffix adds nothing, a missing one adds
// '...'.
it.each<[string, Truncation | undefined, string]>([
  ['abcdefghij', undefined, 'abcdefghij'],
  ['abcdefghij', [5], 'abcde...'],
  ['abcdefghij', [5, '', 'pre'], 'fghij'],
  ['abcdefghij', [3, null, null], 'abc'],
  ['abcdefghij', [10], 'abcdefghij'],
  ['abcdefghijklmnopqrstuvwxyz', [0], 'abcdefghijklmnopqrst...'],
])('cuts %j with %j to %j', (text, how, expected) => {
  expect(truncate(text, how)).toBe(expected);
});

describe('tweening', () => {
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  it('moves to each new number and arrives, however rare the frames are', () => {
    const numbers = new Subject<number>();
    const shown: number[] = [];
    tween(numbers).subscribe((value) => shown.push(value));

    numbers.next(80);
    vi.advanceTimersByTime(250);
    // Half of the 500 ms gives 1 - 0.5³ = 0.875 of the way, about 70 of 80.
    const halfway = shown[shown.length - 1];
    expect(halfway).toBeGreaterThan(40);
    expect(halfway).toBeLessThan(80);
    expect(shown).toEqual([...shown].sort((a, b) => a - b));

    numbers.next(20);
    vi.advanceTimersByTime(600);
    expect(shown[shown.length - 1]).toBe(20);
    // No frame may stay requested after the arrival.
    expect(vi.getTimerCount()).toBe(0);
  });
});
