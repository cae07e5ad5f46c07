import { colorScale } from './color-scale';

it('spreads colours in equal steps of lightness', () => {
  // Lightness 50 is #777777; halfway in linear light would be the much paler #bcbcbc.
  expect(colorScale(['#000000', '#ffffff'], 3, 'lrgb')).toEqual(['#000000', '#777777', '#ffffff']);
  expect(colorScale(['#000000', '#ffffff'], 0, 'lrgb')).toEqual([]);
});
