/*
 * Checks how a slider's scale turns finger positions and key presses into values, and values back
 * into pixels. The cases cover a single plain range as well as neighbouring bands with different
 * steps.
 */
import { SliderScale } from './slider-scale';

const heights = [
  { Min: 20, Max: 30, Step: 2.5, DecimalNb: 1 },
  { Min: 30, Max: 100, Step: 5, DecimalNb: 0 },
];

describe('slider scale', () => {
  it.each([
    // A range that starts beside the steps counts from its start.
    { scale: new SliderScale([], 3, 11, 2, 0), width: 80, position: 22, value: 5 },
    // Its last whole step, not the next one beyond the end.
    { scale: new SliderScale([], 0, 10, 4, 0), width: 100, position: 100, value: 8 },
    { scale: new SliderScale([], 0, 1, 0.1, 1), width: 100, position: 100, value: 1 },
    { scale: new SliderScale([], 0, 100, 1, 1), width: 250, position: 127, value: 51 },
    { scale: new SliderScale(heights, 0, 0, 1, 0), width: 320, position: 43, value: 30 },
    { scale: new SliderScale(heights, 0, 0, 1, 0), width: 320, position: 50, value: 35 },
    { scale: new SliderScale(heights, 0, 0, 1, 0), width: 320, position: 11, value: 22.5 },
  ])('gives $value at $position', ({ scale, width, position, value }) => {
    // Position 43 of 320 lies at 20 + 43 / 320 * 80 = 30.75, so 30 is nearest. Position 50 lies at
    // 32.5, half way between 30 and 35, and the higher one wins.
    expect(scale.valueAt(position, width)).toBe(value);
  });

  it('goes on by keys where a coarse band follows a fine one', () => {
    const bands = [
      { Min: 0, Max: 10, Step: 1, DecimalNb: 0 },
      { Min: 10, Max: 100, Step: 10, DecimalNb: 0 },
    ];
    const scale = new SliderScale(bands, 0, 0, 1, 0);
    // At 10 the fine band has nothing higher to offer, so the coarse one gives 20. At 100 no band
    // goes further and the value stays.
    expect([9, 10, 100].map((value) => scale.next(value, 1))).toEqual([10, 20, 100]);
    expect([20, 10, 0].map((value) => scale.next(value, -1))).toEqual([10, 9, 0]);
  });

  it('takes the same values by keys and by finger', () => {
    const bands = [
      { Min: 20, Max: 30, Step: 2.5, DecimalNb: 1 },
      { Min: 30, Max: 100, Step: 7, DecimalNb: 0 },
    ];
    const scale = new SliderScale(bands, 0, 0, 1, 0);
    // Ten pixels for each unit. A Set keeps the order of first appearance, so the comparison below
    // covers the order too.
    const byFinger = new Set(Array.from({ length: 801 }, (_, x) => scale.valueAt(x, 800)));
    const byKeys = [scale.nearest(0)];
    // At the upper end the next value equals the current one, which ends the loop.
    while (scale.next(byKeys.at(-1)!, 1) > byKeys.at(-1)!)
      byKeys.push(scale.next(byKeys.at(-1)!, 1));
    expect(byKeys).toEqual([...byFinger]);
    // Steps of 7 count from 20, the start of the whole scale, not from 30: 20 + 2 * 7 = 34. The
    // last is 97, as 104 would pass the end.
    expect(byKeys).toEqual([20, 22.5, 25, 27.5, 30, 34, 41, 48, 55, 62, 69, 76, 83, 90, 97]);
    expect(byKeys.slice(1).map((value) => scale.next(value, -1))).toEqual(byKeys.slice(0, -1));
  });

  it('draws a value outside its range at the nearer end', () => {
    const scale = new SliderScale([], -10, 10, 0.5, 1);
    // -2.5 lies 7.5 above the lower end of a range of 20: 7.5 / 20 * 200 = 75.
    expect([-2.5, -50, 50].map((value) => scale.levelOf(value, 200))).toEqual([75, 0, 200]);
  });
});
