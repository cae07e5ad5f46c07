import { isMarker, type LatLng, type MapShape } from './shapes';

/**
 * What the graphics card is told of a stroke, a straight piece with round ends, and in how many numbers. A dot is a
 * stroke without length. The card's numbers are short, so places come in two: one near the place, and what is missing.
 */
export const attributes = { near: 4, rest: 4, look: 3, color: 4 };
export const SIZE = 15;

/** As the card knows them. */
const patterns = { plain: 0, dashed: 1, dotted: 2, ringed: 3, edged: 4 };
/** With the white ring around it. */
const DOT_WIDTH = 16;

/** From 0 to 1, from the west to the east and from the north to the south, as the map lays out the world. */
export const worldX = ({ lng }: LatLng): number => (180 + lng) / 360;
export const worldY = ({ lat }: LatLng): number =>
  0.5 - Math.log(Math.tan(Math.PI / 4 + (lat * Math.PI) / 360)) / (2 * Math.PI);

/**
 * The strokes of many shapes behind one another, as the graphics card wants them. What has changed is written again, with
 * all behind it; most often there is one shape more.
 */
export class Strokes {
  /** With room for more. */
  numbers = new Float32Array();
  length = 0;
  /** Up to here, the card has them. */
  known = 0;
  /** From the lowest to the uppermost. */
  private readonly shapes: MapShape[] = [];
  /** Where each shape begins, and where the last one ends. */
  private readonly places = [0];
  /** The first shape that has to be written. */
  private next = 0;

  add(shape: MapShape): void {
    const { shapes } = this;
    const { zIndex = 0 } = shape;
    let index = shapes.length;
    while (index && (shapes[index - 1].zIndex ?? 0) > zIndex) index--;
    shapes.splice(index, 0, shape);
    this.next = Math.min(this.next, index);
  }

  change(shape: MapShape): void {
    this.next = Math.min(this.next, this.shapes.indexOf(shape));
  }

  remove(shape: MapShape): void {
    this.change(shape);
    this.shapes.splice(this.shapes.indexOf(shape), 1);
  }

  write(): void {
    const { shapes, places } = this;
    const start = places[this.next];
    let end = start;
    for (let index = this.next; index < shapes.length; index++)
      places[index + 1] = end += SIZE * strokesIn(shapes[index]);
    if (end > this.numbers.length) {
      const before = this.numbers.subarray(0, start);
      // What has been added to once is added to again.
      this.numbers = new Float32Array(start ? 2 * end : end);
      this.numbers.set(before);
      this.known = 0;
    }
    for (; this.next < shapes.length; this.next++)
      if (places[this.next] < places[this.next + 1])
        writeShape(shapes[this.next], this.numbers, places[this.next]);
    this.length = end;
    this.known = Math.min(this.known, start);
  }
}

function strokesIn(shape: MapShape): number {
  if (shape.visible === false) return 0;
  return isMarker(shape) ? 1 : Math.max(shape.points.length - 1, 0);
}

function writeShape(shape: MapShape, numbers: Float32Array, at: number): void {
  if (isMarker(shape)) {
    const { position, dot = '' } = shape;
    writeStrokes([position, position], DOT_WIDTH, patterns.ringed, dot, numbers, at);
  } else {
    const { points, width, pattern = 'plain', color } = shape;
    writeStrokes(points, width, patterns[pattern], color, numbers, at);
  }
}

function writeStrokes(
  points: readonly LatLng[],
  width: number,
  pattern: number,
  color: string,
  numbers: Float32Array,
  at: number,
): void {
  const [red, green, blue, opacity] = rgbaOf(color);
  let fromX = worldX(points[0]);
  let fromY = worldY(points[0]);
  let walked = 0;
  // Numbers one by one: a day's path has thousands of points, and all wait for them.
  for (let index = 1; index < points.length; index++) {
    const x = worldX(points[index]);
    const y = worldY(points[index]);
    numbers[at] = fromX;
    numbers[at + 1] = fromY;
    numbers[at + 2] = x;
    numbers[at + 3] = y;
    numbers[at + 4] = fromX - numbers[at];
    numbers[at + 5] = fromY - numbers[at + 1];
    numbers[at + 6] = x - numbers[at + 2];
    numbers[at + 7] = y - numbers[at + 3];
    numbers[at + 8] = width;
    numbers[at + 9] = pattern;
    numbers[at + 10] = walked;
    numbers[at + 11] = red;
    numbers[at + 12] = green;
    numbers[at + 13] = blue;
    numbers[at + 14] = opacity;
    at += SIZE;
    walked += Math.sqrt((x - fromX) ** 2 + (y - fromY) ** 2);
    fromX = x;
    fromY = y;
  }
}

/** Hundreds of lines share a few colours. */
const read = new Map<string, number[]>();

/** Of #RRGGBB, or #AARRGGBB with the opacity first; each from 0 to 1. */
function rgbaOf(color: string): number[] {
  const known = read.get(color);
  if (known) return known;
  const bits = parseInt(color.slice(1), 16);
  const opacity = color.length > 7 ? bits >>> 24 : 255;
  const rgba = [bits >>> 16, bits >>> 8, bits, opacity].map((value) => (value & 255) / 255);
  read.set(color, rgba);
  return rgba;
}
