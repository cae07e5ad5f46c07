import { isMarker, type LatLng, type MapShape } from './shapes';

/**
 * In how many numbers the graphics card is told of a point: 4 for its place, 3 for the look of the stroke that leads from
 * it to the next one, and its colour. The card's numbers are short, so places come in two: one near the place, and what
 * is missing. A dot is a stroke without length.
 */
export const SIZE = 8;
export const LOOK = 4;
export const COLOR = 7;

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
  /** The same, for colours: each is four bytes. */
  private colors = new Uint32Array(this.numbers.buffer);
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
      places[index + 1] = end += SIZE * pointsIn(shapes[index]);
    if (end > this.numbers.length) {
      const before = this.numbers.subarray(0, start);
      // What has been added to once is added to again.
      this.numbers = new Float32Array(start ? 2 * end : end);
      this.numbers.set(before);
      this.colors = new Uint32Array(this.numbers.buffer);
      this.known = 0;
    }
    for (; this.next < shapes.length; this.next++)
      if (places[this.next] < places[this.next + 1])
        this.writeShape(shapes[this.next], places[this.next]);
    this.length = end;
    this.known = Math.min(this.known, start);
  }

  private writeShape(shape: MapShape, at: number): void {
    if (isMarker(shape)) {
      const { position, dot = '' } = shape;
      this.writePoints([position, position], DOT_WIDTH, patterns.ringed, dot, at);
    } else {
      const { points, width, pattern = 'plain', color } = shape;
      this.writePoints(points, width, patterns[pattern], color, at);
    }
  }

  private writePoints(
    points: readonly LatLng[],
    width: number,
    pattern: number,
    color: string,
    start: number,
  ): void {
    const { numbers, colors } = this;
    const bytes = bytesOf(color);
    // Numbers one by one, without an iterator: a day's path has thousands of points, and all wait for them.
    for (let index = 0; index < points.length; index++) {
      const at = start + index * SIZE;
      const x = worldX(points[index]);
      const y = worldY(points[index]);
      numbers[at] = x;
      numbers[at + 1] = y;
      numbers[at + 2] = x - numbers[at];
      numbers[at + 3] = y - numbers[at + 1];
      numbers[at + 4] = width;
      numbers[at + 5] = pattern;
      numbers[at + 6] = 0;
      colors[at + 7] = bytes;
    }
    const end = start + points.length * SIZE;
    if (pattern === patterns.dashed || pattern === patterns.dotted) this.measure(start, end);
    // Nothing leads on to the next shape.
    numbers[end - SIZE + LOOK] = 0;
  }

  /** Dashes and dots go by how far along their line each point lies. */
  private measure(start: number, end: number): void {
    const { numbers } = this;
    let walked = 0;
    for (let at = start + SIZE; at < end; at += SIZE) {
      const before = at - SIZE;
      const east = numbers[at] - numbers[before] + (numbers[at + 2] - numbers[before + 2]);
      const south = numbers[at + 1] - numbers[before + 1] + (numbers[at + 3] - numbers[before + 3]);
      numbers[at + 6] = walked += Math.hypot(east, south);
    }
  }
}

function pointsIn(shape: MapShape): number {
  if (shape.visible === false) return 0;
  if (isMarker(shape)) return 2;
  return shape.points.length > 1 ? shape.points.length : 0;
}

/** Hundreds of lines share a few colours. */
const read = new Map<string, number>();

/** Red, green, blue and opacity of #RRGGBB, or of #AARRGGBB with the opacity first. */
function bytesOf(color: string): number {
  const known = read.get(color);
  if (known !== undefined) return known;
  const bits = parseInt(color.slice(1), 16);
  const opacity = color.length > 7 ? bits >>> 24 : 255;
  const [bytes] = new Uint32Array(Uint8Array.of(bits >>> 16, bits >>> 8, bits, opacity).buffer);
  read.set(color, bytes);
  return bytes;
}
