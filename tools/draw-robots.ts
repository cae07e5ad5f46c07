// Draws the robots, one SVG for each model, from a few rounded solids seen from the same place in the same light.
//   tsx tools/draw-robots.ts
import chroma from 'chroma-js';
import { writeFileSync } from 'node:fs';

/** A point on the robot: x to its front, y to its left, z up; in centimetres. */
type Place = readonly [x: number, y: number, z: number];
type Ball = readonly [...Place, radius: number];
type Disc = readonly [x: number, y: number, radius: number];

const [turn, tilt] = [40, 28].map((degrees) => (degrees * Math.PI) / 180);
const viewer = [
  Math.sin(turn) * Math.cos(tilt),
  Math.cos(turn) * Math.cos(tilt),
  Math.sin(tilt),
] as const;

const short = (value: number) =>
  (Math.round(value * 10) / 10).toString().replace(/^(-?)0\./, '$1.');

/** Where a place is seen: the robot looks to the lower left. */
const seen = ([x, y, z]: Place) =>
  [
    y * Math.sin(turn) - x * Math.cos(turn),
    (x * Math.sin(turn) + y * Math.cos(turn)) * Math.sin(tilt) - z * Math.cos(tilt),
  ] as const;

/** The string pulled tight around discs: arcs where it touches one, lines from each to the next. */
function outline(discs: readonly Disc[]): string {
  const touched: Disc[] = [];
  for (let degrees = 0; degrees < 360; degrees += 0.5) {
    const [x, y] = [Math.cos((degrees * Math.PI) / 180), Math.sin((degrees * Math.PI) / 180)];
    const reach = (disc: Disc) => disc[0] * x + disc[1] * y + disc[2];
    const farthest = discs.reduce((best, disc) => (reach(disc) > reach(best) + 1e-9 ? disc : best));
    if (touched.at(-1) !== farthest) touched.push(farthest);
  }
  if (touched[0] === touched.at(-1)) touched.pop();
  const lines = touched.map((from, index) => {
    const to = touched[(index + 1) % touched.length];
    const [dx, dy] = [to[0] - from[0], to[1] - from[1]];
    const away = Math.atan2(dy, dx) - Math.acos((from[2] - to[2]) / Math.hypot(dx, dy));
    const at = ([x, y, radius]: Disc) =>
      `${short(x + radius * Math.cos(away))} ${short(y + radius * Math.sin(away))}`;
    return { away, start: at(from), end: at(to), radius: short(to[2]) };
  });
  const path = lines.map(({ away, end, radius }, index) => {
    const next = lines[(index + 1) % lines.length];
    const bend = (next.away - away + 4 * Math.PI) % (2 * Math.PI);
    return `L${end}A${radius} ${radius} 0 ${bend > Math.PI ? 1 : 0} 1 ${next.start}`;
  });
  return `M${lines[0].start}${path.join('')}z`;
}

class Drawing {
  private readonly tones = new Map<string, string>();
  private readonly parts: string[] = [];

  /** `edge` is where the front turns into the flank, which lies in half shade. */
  constructor(private readonly edge: Place) {}

  solid(colour: string, balls: readonly Ball[]): this {
    const path = outline(balls.map(([x, y, z, radius]) => [...seen([x, y, z]), radius]));
    this.parts.push(`<path fill="${colour}" d="${path}"/>`);
    return this;
  }

  /** The colour as it looks on upright faces. */
  lit(colour: string, depth = 1): string {
    const id = String.fromCharCode(97 + this.tones.size);
    const x = seen(this.edge)[0];
    const [front, flank] = [
      chroma(colour).brighten(0.25 * depth),
      chroma(colour).darken(0.55 * depth),
    ];
    this.tones.set(
      id,
      `<linearGradient id="${id}" gradientUnits="userSpaceOnUse" x1="${short(x - 5)}" x2="${short(x + 7)}"><stop stop-color="${front.hex()}"/><stop offset="1" stop-color="${flank.hex()}"/></linearGradient>`,
    );
    return `url(#${id})`;
  }

  /** A flat round thing that faces along `normal`. */
  round(colour: string, centre: Place, radius: number, normal: Place = [0, 0, 1]): this {
    const [x, y] = seen(centre);
    const [nx, ny] = seen(normal);
    const facing =
      normal.reduce((sum, value, axis) => sum + value * viewer[axis], 0) / Math.hypot(...normal);
    const angle = (Math.atan2(ny, nx) * 180) / Math.PI + 90;
    this.parts.push(
      `<ellipse fill="${colour}" rx="${short(radius)}" ry="${short(radius * facing)}" transform="translate(${short(x)} ${short(y)})${angle % 180 ? ` rotate(${short(angle)})` : ''}"/>`,
    );
    return this;
  }

  wheel([x, y, z]: Place, radius: number, width: number, hub: string): this {
    const edge = 1.8;
    const ring = Array.from({ length: 12 }, (_, index) => (index * Math.PI) / 6);
    const tyre = [y - edge, y - width + edge].flatMap((side) =>
      ring.map((angle): Ball => [
        x + (radius - edge) * Math.cos(angle),
        side,
        z + (radius - edge) * Math.sin(angle),
        edge,
      ]),
    );
    return this.solid('#262c28', tyre)
      .round('#3a423d', [x, y, z], radius - edge, [0, 1, 0])
      .round(hub, [x, y, z], radius * 0.5, [0, 1, 0])
      .round('#262c28', [x, y, z], radius * 0.16, [0, 1, 0]);
  }

  svg(): string {
    return `<svg xmlns="http://www.w3.org/2000/svg" width="400" height="300" viewBox="-80 -72 160 120">
<defs>${[...this.tones.values()].join('')}</defs>
${this.parts.join('\n')}
</svg>
`;
  }
}

/** Four balls, two in front and two behind, mirrored about the middle. */
const four = (
  back: number,
  front: number,
  backHalf: number,
  frontHalf: number,
  z: number,
  r: number,
  frontZ = z,
): Ball[] => [
  [back, backHalf, z, r],
  [back, -backHalf, z, r],
  [front, frontHalf, frontZ, r],
  [front, -frontHalf, frontZ, r],
];

interface Livery {
  shell: string;
  deck: string;
  hub: string;
}

function large({ shell, deck, hub }: Livery): Drawing {
  const d = new Drawing([46, 40, 0]);
  d.round('#0000001f', [0, 0, 0], 62);
  d.wheel([-26, -40, 15], 15, 9, hub);
  d.solid(d.lit('#39423c'), four(-44, 46, 34, 38, 11, 5));
  d.solid(d.lit(shell), [...four(-48, 48, 40, 42, 18, 5), ...four(-40, 32, 30, 32, 30, 5, 26)]);
  d.solid(chroma(shell).brighten(0.7).hex(), four(-40, 32, 30, 32, 34.5, 2.5, 30.5));
  d.solid(deck, four(-30, 20, 18, 20, 35, 4, 32));
  d.wheel([-26, 47, 15], 15, 9, hub);
  d.round('#b3261e', [-18, 0, 37], 6);
  return d;
}

const liveries = {
  quelmar: { shell: '#0b6b33', deck: '#eef2ee', hub: '#dfe6e0' },
  tivaro: { shell: '#9c261c', deck: '#f3efec', hub: '#dfe6e0' },
};
const robots = { 'qlm-vl': large(liveries.quelmar), 'tiv-gh-900': large(liveries.tivaro) };
for (const [name, drawing] of Object.entries(robots))
  writeFileSync(`src/assets/images/robots/${name}.svg`, drawing.svg());
