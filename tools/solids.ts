// Rounded solids drawn as flat shapes, all seen from the same place and in the same light.

/** Along the robot, in centimetres: x to its front, y to its left, z up. */
export type Vector = readonly [x: number, y: number, z: number];
/** A ball, pressed flat or drawn long: its middle, then its half lengths (the first one serves for those left out). */
export type Ball = readonly [...Vector, a: number, b?: number, c?: number];

const [turn, tilt] = [42, 27].map((degrees) => (degrees * Math.PI) / 180);

/** Where a place is seen: the robot looks to the lower left. */
const seen = ([x, y, z]: Vector) =>
  [
    y * Math.sin(turn) - x * Math.cos(turn),
    (x * Math.sin(turn) + y * Math.cos(turn)) * Math.sin(tilt) - z * Math.cos(tilt),
  ] as const;

const short = (value: number) =>
  (Math.round(value * 10) / 10).toString().replace(/^(-?)0\./, '$1.');

/** The step on the ground that the viewer sees as one to the right. */
export const toTheRight = (step: number) => [-step * Math.cos(turn), step * Math.sin(turn)];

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

/** What is drawn later covers what was drawn before, so begin with what lies farthest from the viewer. */
export class Drawing {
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
    return this.tone(
      'linear',
      `gradientUnits="userSpaceOnUse" x1="${short(x - soft)}" x2="${short(x + soft)}"`,
      `<stop stop-color="${front}"/><stop offset="1" stop-color="${flank}"/>`,
    );
  }

  /** A golf ball, white with a soft shade below. */
  golf(...place: Vector): this {
    const tone = this.tone(
      'radial',
      'cx=".4" cy=".3" r=".75"',
      '<stop offset=".5" stop-color="#fff"/><stop offset="1" stop-color="#b9c4bc"/>',
    );
    const [x, y] = seen(place);
    this.parts.push(`<circle fill="${tone}" cx="${short(x)}" cy="${short(y)}" r="6.5"/>`);
    return this;
  }

  /** Radio waves that rise from a place. */
  waves(colour: string, place: Vector): this {
    const [x, y] = seen(place);
    const arc = (half: number) =>
      `M${short(x - half)} ${short(y - half)}a${short(half * 1.42)} ${short(half * 1.42)} 0 0 1 ${2 * half} 0`;
    this.parts.push(
      `<path fill="none" stroke="${colour}" stroke-width="5" stroke-linecap="round" d="${arc(8)}${arc(17)}"/>`,
    );
    this.reached[3] = Math.max(this.reached[3], 27 - y);
    return this;
  }

  /** The drawing, fitted into a frame that is at least `least` wide, so that small things stay somewhat smaller. */
  svg({
    width = 400,
    height = 300,
    least = 102,
    place = 'xmlns="http://www.w3.org/2000/svg"',
  } = {}): string {
    const [right, bottom, left, top] = this.reached;
    const shape = height / width;
    const wide = Math.max(right + left + 4, (bottom + top + 4) / shape, least);
    const box = [(right - left - wide) / 2, (bottom - top - wide * shape) / 2, wide, wide * shape];
    return `<svg ${place} width="${width}" height="${height}" viewBox="${box.map(short).join(' ')}">
${this.tones.size ? `<defs>${[...this.tones.values()].join('')}</defs>\n` : ''}${this.parts.join('\n')}
</svg>
`;
  }

  /** The drawing on a map pin, whose tip is the middle of the lower edge. */
  pin(colour: string): string {
    return `<svg xmlns="http://www.w3.org/2000/svg" width="52" height="60" viewBox="0 0 52 60">
<path fill="#fff" stroke="${colour}" stroke-width="3" stroke-linejoin="round" d="M26 58l-8-9.4a24 24 0 1 1 16 0z"/>
${this.svg({ width: 42, height: 31.5, least: 90, place: 'x="5" y="8.5"' })}</svg>
`;
  }

  private tone(kind: 'linear' | 'radial', shape: string, stops: string): string {
    const known = [...this.tones.keys()].indexOf(shape + stops);
    const id = String.fromCharCode(97 + (known < 0 ? this.tones.size : known));
    if (known < 0)
      this.tones.set(
        shape + stops,
        `<${kind}Gradient id="${id}" ${shape}>${stops}</${kind}Gradient>`,
      );
    return `url(#${id})`;
  }
}

/** The same balls on both sides. */
export const both = (...balls: Ball[]): Ball[] =>
  balls.flatMap((ball) => [ball, [ball[0], -ball[1], ...ball.slice(2)] as unknown as Ball]);
