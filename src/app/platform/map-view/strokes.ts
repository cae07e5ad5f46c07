import { isMarker, type LatLng, type MapShape } from './shapes';

/**
 * What the graphics card is told of a stroke, a straight piece with round ends, and in how many numbers. A dot is a
 * stroke without length. The card's numbers are short, so places come in two: one near the place, and what is missing.
 */
export const attributes = { near: 4, rest: 4, look: 3, color: 4 };
export const SIZE = 15;

/** As the card knows them. */
const patterns = { plain: 0, dashed: 1, dotted: 2, ringed: 3 };
/** With the white ring around it. */
const DOT_WIDTH = 16;

/** From 0 to 1, from the west to the east and from the north to the south, as the map lays out the world. */
export const worldX = ({ lng }: LatLng): number => (180 + lng) / 360;
export const worldY = ({ lat }: LatLng): number =>
  0.5 - Math.log(Math.tan(Math.PI / 4 + (lat * Math.PI) / 360)) / (2 * Math.PI);

export function strokesOf(shape: MapShape): Float32Array {
  if (isMarker(shape)) {
    const { position, dot = '' } = shape;
    return strokes([position, position], DOT_WIDTH, patterns.ringed, dot);
  }
  const { points, width, pattern = 'plain', color } = shape;
  return strokes(points, width, patterns[pattern], color);
}

function strokes(points: readonly LatLng[], width: number, pattern: number, color: string) {
  const numbers = new Float32Array(Math.max(0, points.length - 1) * SIZE);
  const [red, green, blue, opacity] = rgbaOf(color);
  let at = 0;
  // Numbers one by one: a day's path has thousands of points, and all wait for them.
  const tell = (value: number) => (numbers[at++] = value);
  const tellPlace = (value: number) => {
    numbers[at + 4] = value - Math.fround(value);
    tell(value);
  };
  let x = 0;
  let y = 0;
  let walked = 0;
  points.forEach((point, index) => {
    const fromX = x;
    const fromY = y;
    x = worldX(point);
    y = worldY(point);
    if (!index) return;
    tellPlace(fromX);
    tellPlace(fromY);
    tellPlace(x);
    tellPlace(y);
    at += 4;
    tell(width);
    tell(pattern);
    tell(walked);
    tell(red);
    tell(green);
    tell(blue);
    tell(opacity);
    walked += Math.hypot(x - fromX, y - fromY);
  });
  return numbers;
}

/** Of #RRGGBB, or #AARRGGBB with the opacity first; each from 0 to 1. */
function rgbaOf(color: string): number[] {
  const [blue, green, red, opacity] = [0, 8, 16, 24].map(
    (bits) => ((parseInt(color.slice(1), 16) >>> bits) & 255) / 255,
  );
  return [red, green, blue, color.length > 7 ? opacity : 1];
}
