/*
 * Checks the twenty slots of a gauge of 180 by 36: colors, thresholds, size and rising heights.
 */
import { colorScale } from '@app/model/color-scale';
import { speedSlots } from './speed-slots';

it('speed slots rise, and take their colours from the scale of speeds', () => {
  const anchors = ['#7fb3a5', '#3ead90', '#06a77d', '#06a77d', '#E7D486', '#E2062C'];
  const classes = colorScale(anchors, 5, 'lrgb');
  const slots = speedSlots(180, 36);
  // A color that isn't exactly one of the scale, letter case included, would give -1.
  const colors = slots.map(({ color }) => classes.indexOf(color));
  expect(colors).toEqual([...Array(10).fill(0), ...Array(8).fill(1), 2, 4]);
  expect(slots.map(({ threshold }) => threshold).slice(0, 3)).toEqual([0.05, 0.05, 0.1]);
  // 180 / 19 is 9.47, rounded down to 9; the height would be about 39.9 and is capped at 36.
  expect(slots[19]).toMatchObject({ width: 9, height: 36, threshold: 0.95 });
  const heights = slots.map(({ height }) => height);
  expect(heights).toEqual([...heights].sort((a, b) => a - b));
});
