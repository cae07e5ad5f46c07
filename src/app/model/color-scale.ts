import chroma from 'chroma-js';

/**
 * As many colours as asked for, spread evenly from the first anchor to the last so that lightness
 * changes in equal steps. Not in the index: only the screens that draw scales load the colour library.
 */
export function colorScale(anchors: string[], count: number, mode: 'lrgb' | 'lch'): string[] {
  return count > 0 ? chroma.scale(anchors).mode(mode).correctLightness().colors(count) : [];
}
