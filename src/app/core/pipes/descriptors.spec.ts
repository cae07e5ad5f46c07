/*
 * Checks the texts and numbers that descriptors give to a screen: the covered part of the grass
 * picture, the nearest step, the unit and the label of a value. The tests share two static things,
 * the translation values and the message stream. The first are cleared after each test; the second
 * is listened to throughout the label tests, and what it brought is emptied before each one.
 */
import { type Descriptor, FormFieldUnit, PropertyEditorType } from '@app/model';
import { AppBaseService } from '../context/app-base';
import type { BusMessage } from '../messages/bus';
import { TranslationStoreService } from '../translation/store';
import { cuttingHeightPercent, onStep, unitText, valueLabel } from './descriptors';

const describes = (ValueContext: Descriptor['ValueContext']): Descriptor => ({
  Path: 'p',
  ValueContext,
});

// Without this, the words that one test sets would replace the English defaults that another
// expects.
afterEach(() => (TranslationStoreService.TranslationValues = null as never));

it('covers the grass picture by the cutting height', () => {
  expect(cuttingHeightPercent(50, describes({ Max: 100 }))).toBe('60%');
  expect(cuttingHeightPercent(0, describes({ Max: 70 }))).toBe('100%');
  expect(cuttingHeightPercent(70, describes({ Max: 70 }))).toBe('20%');
  // Without a descriptor the greatest height counts as 100.
  expect(cuttingHeightPercent(50)).toBe('60%');
});

// 38 is 7.6 steps of 5, rounded to 8, which gives 40. 26.3 is 10.52 steps of 2.5, rounded to 11,
// which gives 27.5. 120 lies in no range and stays.
it.each([
  [37, 35],
  [38, 40],
  [40, 40],
  [26, 25],
  [26.3, 27.5],
  [120, 120],
])('brings a height of %d to %d', (height, expected) => {
  const heights = describes({
    RangeList: [
      { Min: 20, Max: 30, Step: 2.5, DecimalNb: 1 },
      { Min: 30, Max: 100, Step: 5, DecimalNb: 0 },
    ],
  });
  expect(onStep(height, heights)).toBe(expected);
  expect(onStep(height, describes({}))).toBe(height);
});

it('names the unit that a value is shown in', () => {
  const [Unit, DisplayUnit] = [FormFieldUnit.Meter, FormFieldUnit.Feet];
  expect(unitText(describes({ Unit, DisplayUnit }))).toBe('ft');
  // The unit of the descriptor goes before the one passed along, which only steps in when there is
  // no descriptor.
  expect(unitText(describes({ Unit }), FormFieldUnit.Volt)).toBe('m');
  expect(unitText(null, FormFieldUnit.Volt)).toBe('V');
  // A unit without a symbol must not show its translation key.
  expect([unitText(null), unitText(null, FormFieldUnit.DegreeEast)]).toEqual(['', '']);
  TranslationStoreService.TranslationValues = { 'global.units.Meter': 'mètre' };
  expect(unitText(describes({ Unit }))).toBe('mètre');
});

describe('the label of a value', () => {
  const selector = describes({
    Editor: PropertyEditorType.SELECTOR,
    Options: { IsTranslated: true, Items: [{ Label: 'station.left', Value: 1 }] },
  });
  const label = (value: unknown, descriptor = selector) =>
    valueLabel({ Descriptors: { p: descriptor } }, 'p', value, 'Station 1');
  const messages: BusMessage[] = [];
  const listening = AppBaseService.message.subscribe((message) => messages.push(message));
  // Emptied in place, since the listener keeps adding to this same array.
  beforeEach(() => (messages.length = 0));
  afterAll(() => listening.unsubscribe());

  it('is that of the option, or the value where there is no selector', async () => {
    TranslationStoreService.TranslationValues = { 'station.left': 'Left' };
    expect(label(1)).toBe('Left');
    expect(label(7, describes({ Editor: PropertyEditorType.NUMBER }))).toBe(7);
    expect(valueLabel({ Descriptors: {} }, 'p', 7)).toBe(7);
    // A report would go out in a microtask, so the list proves nothing until those have run.
    await Promise.resolve();
    expect(messages).toEqual([]);
  });

  it('is the value itself when no option fits, and the screen is told once the view is drawn', async () => {
    expect(label(9)).toBe(9);
    // Nothing may be sent while valueLabel itself still runs.
    expect(messages).toEqual([]);
    await Promise.resolve();
    expect(messages).toHaveLength(1);
    expect(messages[0]).toMatchObject({
      target: 'Configurator',
      dialog: {
        title: 'Configuration Error',
        content: 'Out of range error on Station 1 from path: p with value: 9',
        actions: [{ type: 'RELOAD', label: 'Load from robot' }],
        cancelable: true,
      },
    });
    // The very same descriptor object travels with the message, not a copy.
    expect(messages[0].payload).toBe(selector);
  });
});
