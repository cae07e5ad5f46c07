// Draws the robots, one SVG for each model, from a few rounded solids seen from the same place in the same light.
//   tsx tools/draw-robots.ts
import { writeFileSync } from 'node:fs';

/** Along the robot, in centimetres: x to its front, y to its left, z up. */
type Vector = readonly [x: number, y: number, z: number];
/** A ball, pressed flat or drawn long: its middle, then its half lengths (the first one serves for those left out). */
type Ball = readonly [...Vector, a: number, b?: number, c?: number];

const [turn, tilt] = [42, 27].map((degrees) => (degrees * Math.PI) / 180);

/** Where a place is seen: the robot looks to the lower left. */
const seen = ([x, y, z]: Vector) =>
  [
    y * Math.sin(turn) - x * Math.cos(turn),
    (x * Math.sin(turn) + y * Math.cos(turn)) * Math.sin(tilt) - z * Math.cos(tilt),
  ] as const;

const short = (value: number) =>
  (Math.round(value * 10) / 10).toString().replace(/^(-?)0\./, '$1.');

/** The ellipse that a ball is seen as. */
function ellipse([x, y, z, a, b = a, c = a]: Ball) {
  const [cx, cy] = seen([x, y, z]);
  const axes = [seen([a, 0, 0]), seen([0, b, 0]), seen([0, 0, c])];
  const sum = (i: 0 | 1, j: 0 | 1) => axes.reduce((total, axis) => total + axis[i] * axis[j], 0);
  const [xx, xy, yy] = [sum(0, 0), sum(0, 1), sum(1, 1)];
  const [mean, spread] = [(xx + yy) / 2, Math.hypot((xx - yy) / 2, xy)];
  const [long, thin] = [Math.sqrt(mean + spread), Math.sqrt(Math.max(0, mean - spread))];
  const lean = spread < 1e-6 ? 0 : (Math.atan2(2 * xy, xx - yy) * 90) / Math.PI;
  return {
    arc: `A${short(long)} ${short(thin)} ${short(lean)}`,
    /** How far it reaches towards an angle, and the point where it does. */
    reach(angle: number) {
      const [dx, dy] = [Math.cos(angle), Math.sin(angle)];
      const half = Math.sqrt(dx * dx * xx + 2 * dx * dy * xy + dy * dy * yy) || 1e-9;
      return {
        far: cx * dx + cy * dy + half,
        point: `${short(cx + (xx * dx + xy * dy) / half)} ${short(cy + (xy * dx + yy * dy) / half)}`,
      };
    },
  };
}

/** The string pulled tight around balls: arcs where it touches one, lines from each to the next. */
function outline(balls: readonly Ball[]): string {
  const ellipses = balls.map(ellipse);
  const steps = 1440;
  const at = (step: number) => (step * 2 * Math.PI) / steps;
  const touched = Array.from({ length: steps }, (_, step) =>
    ellipses.reduce((best, next) =>
      next.reach(at(step)).far > best.reach(at(step)).far + 1e-9 ? next : best,
    ),
  );
  const changes = touched.flatMap((now, step) => (now === touched.at(step - 1) ? [] : [step]));
  if (!changes.length) {
    const { arc, reach } = touched[0];
    return `M${reach(0).point}${arc} 0 1 ${reach(Math.PI).point}${arc} 0 1 ${reach(0).point}z`;
  }
  const path = changes.map((start, index) => {
    const end = changes[(index + 1) % changes.length];
    const { arc, reach } = touched[start];
    const large = (end - start + steps) % steps > steps / 2 ? 1 : 0;
    return `${reach(at(start - 0.5)).point}${arc} ${large} 1 ${reach(at(end - 0.5)).point}`;
  });
  return `M${path.join('L')}z`;
}

class Drawing {
  private readonly tones = new Map<string, string>();
  private readonly parts: string[] = [];
  private readonly reached = [0, 0, 0, 0];

  solid(colour: string, ...balls: Ball[]): this {
    this.parts.push(`<path fill="${colour}" d="${outline(balls)}"/>`);
    for (const ball of balls.map(ellipse))
      this.reached.forEach((far, side) => {
        this.reached[side] = Math.max(far, ball.reach((side * Math.PI) / 2).far);
      });
    return this;
  }

  /** Upright faces: at `corner` the front's colour turns into the flank's; the softer, the rounder the body. */
  turning([front, flank]: readonly string[], corner: Vector, soft = 5): string {
    const x = seen(corner)[0];
    const tone = `linearGradient id="" gradientUnits="userSpaceOnUse" x1="${short(x - soft)}" x2="${short(x + soft)}"><stop stop-color="${front}"/><stop offset="1" stop-color="${flank}"/></linearGradient>`;
    return this.tone(tone);
  }

  /** A golf ball, white with a soft shade below. */
  golf(...place: Vector): this {
    const tone = this.tone(
      'radialGradient id="" cx=".4" cy=".3" r=".75"><stop offset=".5" stop-color="#fff"/><stop offset="1" stop-color="#b9c4bc"/></radialGradient>',
    );
    const [x, y] = seen(place);
    this.parts.push(`<circle fill="${tone}" cx="${short(x)}" cy="${short(y)}" r="6.5"/>`);
    return this;
  }

  wheel([x, y, z]: Vector, radius: number, width: number, hub: string): this {
    return this.solid(
      dark[1],
      [x, y - 2, z, radius, 2, radius],
      [x, y - width, z, radius, 2, radius],
    )
      .solid(dark[0], [x, y, z, radius * 0.86, 0, radius * 0.86])
      .solid(hub, [x, y, z, radius * 0.54, 0, radius * 0.54])
      .solid(dark[1], [x, y, z, radius * 0.18, 0, radius * 0.18]);
  }

  /** The drawing in a frame of four by three; small robots stay somewhat smaller in it. */
  svg(
    attributes = 'xmlns="http://www.w3.org/2000/svg" width="400" height="300"',
    least = 112,
  ): string {
    const tones = [...this.tones].map(([tone, id]) => `<${tone.replace('id=""', `id="${id}"`)}`);
    const [right, bottom, left, top] = this.reached;
    const width = Math.max(right + left + 4, (bottom + top + 4) / 0.75, least);
    const box = [
      (right - left - width) / 2,
      (bottom - top - width * 0.75) / 2,
      width,
      width * 0.75,
    ];
    return `<svg ${attributes} viewBox="${box.map(short).join(' ')}">
<defs>${tones.join('')}</defs>
${this.parts.join('\n')}
</svg>
`;
  }

  /** The drawing on a map pin, whose tip is the middle of the lower edge. */
  pin(colour: string): string {
    return `<svg xmlns="http://www.w3.org/2000/svg" width="52" height="60" viewBox="0 0 52 60">
<path fill="#fff" stroke="${colour}" stroke-width="3" stroke-linejoin="round" d="M26 58l-8-9.4a24 24 0 1 1 16 0z"/>
${this.svg('x="5" y="8.5" width="42" height="31.5"', 90)}</svg>
`;
  }

  private tone(tone: string): string {
    if (!this.tones.has(tone)) this.tones.set(tone, String.fromCharCode(97 + this.tones.size));
    return `url(#${this.tones.get(tone)})`;
  }
}

/** The same balls on both sides of the robot. */
const both = (...balls: Ball[]): Ball[] =>
  balls.flatMap((ball) => [ball, [ball[0], -ball[1], ...ball.slice(2)] as unknown as Ball]);

interface Livery {
  /** Light on the top, the front and the flank. */
  shell: readonly [string, string, string];
  deck: string;
  hub: string;
}
const dark = ['#434d47', '#262c28'];
const glass = '#1d2a2f';
const stop = '#e0392b';

function large({ shell: [top, ...sides], deck, hub }: Livery): Drawing {
  const d = new Drawing();
  const corner: Vector = [44, 50, 0];
  d.solid('#1d241f26', ...both([-36, 46, 0, 10, 10, 0], [40, 46, 0, 12, 12, 0]));
  d.wheel([-22, -46, 16], 16, 9, hub);
  d.solid(d.turning(dark, corner), ...both([-36, 46, 9, 8, 8, 5], [38, 46, 9, 11, 11, 5]));
  d.solid(
    d.turning(sides, corner, 8),
    ...both(
      [-36, 44, 18, 9, 9, 4],
      [38, 43, 17, 12, 12, 5],
      [-34, 38, 25, 7, 7, 3],
      [30, 36, 24, 10, 10, 3],
    ),
  );
  d.solid(top, ...both([-34, 38, 27, 7, 7, 0.5], [30, 36, 26, 9, 9, 0.5]));
  const pod: Vector = [20, 22, 0];
  d.solid(
    d.turning(sides, pod, 9),
    ...both(
      [-30, 22, 28, 10, 10, 2],
      [18, 20, 27, 16, 16, 1],
      [-30, 17, 36, 7, 7, 3],
      [0, 15, 35, 9, 9, 3],
    ),
  );
  d.solid(top, ...both([-30, 17, 38.5, 6, 6, 0], [0, 15, 37.5, 8, 8, 0]));
  d.solid(deck, ...both([-28, 12, 38.5, 5, 5, 0], [-2, 11, 37.8, 6, 6, 0]));
  d.solid(glass, ...both([-7, 7, 38, 3, 3, 0], [-1, 7, 38, 3, 3, 0]));
  d.solid(stop, [-22, 0, 39.5, 5.5, 5.5, 1.5]);
  d.wheel([-22, 53, 16], 17, 10, hub);
  d.solid(glass, ...both([50, 28, 16, 1, 5, 3.5]));
  d.solid('#fff', [51, -22, 16, 0, 2, 2]).solid('#fff', [51, 22, 16, 0, 2, 2]);
  return d;
}

/** Low at the nose, with one long canopy. */
function wedge({ shell: [top, ...sides], deck, hub }: Livery): Drawing {
  const d = new Drawing();
  const corner: Vector = [40, 40, 0];
  d.solid('#1d241f26', ...both([-40, 38, 0, 10, 10, 0], [44, 36, 0, 12, 12, 0]));
  d.wheel([-24, -42, 16], 16, 9, hub);
  d.solid(d.turning(dark, corner), ...both([-40, 36, 10, 9, 9, 5], [42, 36, 9, 11, 11, 5]));
  d.solid(
    d.turning(sides, corner, 8),
    ...both(
      [-40, 35, 19, 9, 9, 4],
      [42, 34, 17, 12, 12, 4],
      [-38, 28, 38, 7, 7, 3],
      [-4, 29, 35, 8, 8, 3],
    ),
  );
  d.solid(top, ...both([-38, 28, 41, 6, 6, 0], [-4, 29, 38, 7, 7, 0], [40, 32, 21.5, 9, 9, 0]));
  d.solid(deck, ...both([-34, 21, 41, 6, 6, 0], [-5, 22, 38.5, 6, 6, 0], [34, 23, 24, 6, 6, 0]));
  d.solid(glass, ...both([-10, 9, 39, 3, 3, 0], [-4, 9, 38.5, 3, 3, 0]));
  d.solid(stop, [-27, 0, 42, 5.5, 5.5, 1.5]);
  d.wheel([-24, 46, 16], 17, 10, hub);
  d.solid(glass, ...both([53, 24, 16, 1, 5, 3.5]));
  d.solid('#fff', [54, -18, 16, 0, 2, 2]).solid('#fff', [54, 18, 16, 0, 2, 2]);
  return d;
}

function medium({ shell: [top, ...sides], deck, hub }: Livery): Drawing {
  const d = new Drawing();
  const corner: Vector = [28, 32, 0];
  d.solid('#1d241f26', ...both([-30, 28, 0, 12, 12, 0], [28, 18, 0, 18, 18, 0]));
  d.wheel([-20, -34, 14], 14, 8, hub);
  d.solid(d.turning(dark, corner, 12), ...both([-30, 27, 10, 12, 12, 5], [24, 16, 10, 20, 20, 5]));
  d.solid(
    d.turning(sides, corner, 13),
    ...both(
      [-30, 26, 18, 12, 12, 4],
      [24, 15, 18, 21, 21, 4],
      [-26, 15, 31, 13, 13, 5],
      [4, 10, 29, 15, 15, 5],
    ),
  );
  d.solid(top, ...both([-26, 15, 34.5, 11, 11, 0.5], [6, 10, 32.5, 14, 14, 0.5]));
  d.solid(deck, ...both([-25, 10, 35, 7, 7, 0], [4, 7, 33, 10, 10, 0]));
  d.solid(glass, ...both([-1, 6, 33.5, 3, 3, 0], [5, 6, 33, 3, 3, 0]));
  d.solid(stop, [-18, 0, 36, 5, 5, 1.5]);
  d.wheel([-20, 41, 14], 15, 9, hub);
  d.solid(glass, ...both([44, 10, 17, 1, 4.5, 3.5]));
  d.solid('#fff', [45, -9, 17, 0, 1.8, 1.8]).solid('#fff', [45, 9, 17, 0, 1.8, 1.8]);
  return d;
}

function small(antenna: boolean, { shell: [top, ...sides], deck, hub }: Livery): Drawing {
  const d = new Drawing();
  const corner: Vector = [20, 22, 0];
  d.solid('#1d241f26', [0, 0, 0, 38, 29, 0]);
  d.solid(d.turning(dark, corner, 16), [0, 0, 9, 38, 27, 6]);
  d.solid(d.turning(['#f4f6f2', '#c3ccc5'], corner, 16), [0, 0, 15, 39, 28, 6]);
  d.solid(d.turning(sides, corner, 15), [-2, 0, 21, 36, 25.5, 4], [-5, 0, 27, 27, 18, 7]);
  d.solid(top, [-5, 0, 31, 23, 15, 3]);
  d.solid(deck, [-13, 0, 34, 7, 7, 0]).solid(stop, [-13, 0, 35, 4.5, 4.5, 1.2]);
  if (antenna)
    d.solid('#b9c6bc', [6, 0, 33, 6.5, 6.5, 0], [6, 0, 37, 6.5, 6.5, 0]).solid(
      '#fff',
      [6, 0, 37, 6.5, 6.5, 0],
    );
  d.wheel([-16, 29, 12], 13, 7, hub);
  d.solid(glass, ...both([36.5, 4, 15, 1, 3.5, 3]));
  d.solid('#fff', [37.5, -3.8, 15, 0, 1.5, 1.5]).solid('#fff', [37.5, 3.8, 15, 0, 1.5, 1.5]);
  return d;
}

function collector({ shell: [top, ...sides], deck, hub }: Livery): Drawing {
  const d = new Drawing();
  const corner: Vector = [26, 40, 0];
  d.solid('#1d241f26', ...both([-38, 38, 0, 10, 10, 0], [44, 44, 0, 8, 8, 0]));
  d.wheel([-22, -40, 15], 15, 9, hub);
  d.solid(d.turning(dark, corner), ...both([-40, 36, 10, 8, 8, 5], [20, 38, 10, 8, 8, 5]));
  d.solid(
    d.turning(sides, corner),
    ...both(
      [-40, 36, 18, 7, 7, 4],
      [22, 37, 18, 7, 7, 4],
      [-42, 37, 38, 6, 6, 3],
      [14, 37, 34, 6, 6, 3],
    ),
  );
  d.solid(top, ...both([-42, 37, 41, 5.5, 5.5, 0], [14, 37, 37, 5.5, 5.5, 0]));
  d.solid(dark[1], ...both([-40, 34, 41, 4, 4, 0], [0, 34, 38, 4, 4, 0]));
  for (const [row, x] of [-36, -24, -12, 0].entries())
    for (let y = -30 + (row % 2) * 6; y <= 30; y += 12)
      d.golf(x, y, 43 - Math.abs(y) / 10 - row * 0.7 + (row % 3 ? 3 : 0));
  d.wheel([-22, 48, 15], 16, 10, hub);
  for (let y = -42; y <= 42; y += 7)
    d.solid(y % 2 ? dark[0] : deck, [42, y, 10, 10, 1, 10], [42, y + 3, 10, 10, 1, 10]);
  return d;
}

const quelmar: Livery = {
  shell: ['#4a9468', '#1f6f40', '#00471a'],
  deck: '#eef3ee',
  hub: '#e3eae4',
};
const tivaro: Livery = {
  shell: ['#cf6557', '#b3372a', '#8a1f16'],
  deck: '#f5f0ee',
  hub: '#e8e4e2',
};
const morvane: Livery = {
  shell: ['#f4f5ec', '#dfe3d2', '#b6bea3'],
  deck: '#083601',
  hub: '#dfe3d2',
};
const grey: Livery = { shell: ['#a8b2ab', '#848f88', '#626d66'], deck: '#eef1ee', hub: '#dde3de' };
const charcoal: Livery = {
  shell: ['#78837c', '#4f5a54', '#343d38'],
  deck: '#eef1ee',
  hub: '#dde3de',
};

/** Each model with its map icon, where it has one of its own. */
const robots: [name: string, drawing: Drawing, icon?: string, colour?: string][] = [
  ['robots/qlm-vr', collector(quelmar), 'retrivo', '#00471a'],
  ['robots/qlm-vl', large(quelmar), 'vantile', '#00471a'],
  ['robots/qlm-lu', medium(quelmar), 'lumbra', '#00471a'],
  ['robots/qlm-vl-300', small(false, quelmar)],
  ['robots/qlm-vl-350', small(true, quelmar), 'vl350', '#00471a'],
  ['robots/tiv-gw-600', collector(tivaro), 'gw600', '#9c261c'],
  ['robots/tiv-gh-900', large(tivaro), 'gh900', '#9c261c'],
  ['robots/tiv-gh-500', medium(tivaro), 'gh500', '#9c261c'],
  ['robots/tiv-gh-300', small(false, tivaro)],
  ['robots/tiv-gh-350', small(true, tivaro), 'gh350', '#9c261c'],
  ['robots/mrv-ferrel', wedge(morvane), 'ferrel', '#083601'],
  ['robots/mrv-ferrel-2', medium(morvane)],
  ['configurator/robot', medium(grey)],
  ['robots/robot_charcoal', medium(charcoal)],
];
for (const [name, drawing, icon, colour = ''] of robots) {
  writeFileSync(`src/assets/images/${name}.svg`, drawing.svg());
  if (icon)
    writeFileSync(`src/assets/images/robots/map_icons/bigger/${icon}.svg`, drawing.pin(colour));
}
