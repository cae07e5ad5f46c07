// Draws the robots, one SVG for each model, and the stations they drive to.
//   tsx tools/draw-robots.ts
import { writeFileSync } from 'node:fs';
import { type Ball, both, Drawing, toTheRight, type Vector } from './solids';

/**
 * The colours of a body. The shape functions take one as an argument, so that one shape serves
 * several models: `large` draws both a quelmar and a tivaro.
 */
interface Livery {
  /** Light on the top, the front and the flank. */
  shell: readonly [string, string, string];
  /**
   * For the plate on top; the collector also uses it for every other strip of its roller.
   */
  deck: string;
}
const quelmar: Livery = { shell: ['#4a9468', '#1f6f40', '#00471a'], deck: '#eef3ee' };
const tivaro: Livery = { shell: ['#cf6557', '#b3372a', '#8a1f16'], deck: '#f5f0ee' };
const morvane: Livery = { shell: ['#f4f5ec', '#dfe3d2', '#b6bea3'], deck: '#083601' };
const grey: Livery = { shell: ['#a8b2ab', '#848f88', '#626d66'], deck: '#eef1ee' };
const charcoal: Livery = { shell: ['#78837c', '#4f5a54', '#343d38'], deck: '#eef1ee' };

/**
 * The last two digits are the opacity, 0x26 of 0xff or about 15 percent, so the ground shows
 * through.
 */
const shadow = '#1d241f26';
const dark = ['#434d47', '#262c28'];
const pale = ['#e3e9e4', '#b4beb7'];
const glass = '#1d2a2f';
const stop = '#e0392b';

function wheel(d: Drawing, [x, y, z]: Vector, radius: number, width: number) {
  // A flat disc at `y`, its radius a share of the wheel's: 0.86 of 16 is 13.76. The calls below go
  // from the largest to the smallest because all of them lie in the same plane.
  const disc = (colour: string, part: number) =>
    d.solid(colour, [x, y, z, radius * part, 0, radius * part]);
  // `y` is the side with the hub, which faces the viewer, and the tyre reaches back from there.
  // For the near wheel of `large`, with y 53 and width 10, its two ends are centred on 51 and 43.
  // The far wheel shows its inner side in the same way.
  d.solid(dark[1], [x, y - 2, z, radius, 2, radius], [x, y - width, z, radius, 2, radius]);
  disc(dark[0], 0.86);
  disc('#e3e8e3', 0.54);
  disc(dark[1], 0.18);
}

/** The two lamps behind their pane, `half` from the middle of the nose. */
function lamps(d: Drawing, x: number, half: number, z: number, size = 2) {
  d.solid(glass, ...both([x, half * 1.25, z, 1, size * 2, size * 1.8]));
  // The pane is 1 thick to the front, so x + 1 puts the flat lamps right on its surface.
  d.solid('#fff', [x + 1, -half, z, 0, size, size]).solid('#fff', [x + 1, half, z, 0, size, size]);
}

/** Wide and low, with a pod on its back. */
function large({ shell: [top, ...sides], deck }: Livery): Drawing {
  // The parts go from far to near and from the ground up: shadow, far wheel, dark underbody,
  // coloured shell, top, pod, near wheel, lamps. Keep to this order when adding a part, as in an
  // SVG what comes later covers what came before.
  const d = new Drawing();
  const corner: Vector = [44, 50, 0];
  const pod: Vector = [20, 22, 0];
  d.solid(shadow, ...both([-36, 46, 0, 10, 10, 0], [40, 46, 0, 12, 12, 0]));
  wheel(d, [-22, -46, 16], 16, 9);
  d.solid(d.turning(dark, corner), ...both([-36, 46, 9, 8, 8, 5], [38, 46, 9, 11, 11, 5]));
  // The lower edge of the shell, which together with the narrower and higher upper edge makes the
  // sloping sides.
  const lower = both([-36, 44, 18, 9, 9, 4], [38, 43, 17, 12, 12, 5]);
  d.solid(
    d.turning(sides, corner, 8),
    ...lower,
    ...both([-34, 38, 25, 7, 7, 3], [30, 36, 24, 10, 10, 3]),
  );
  d.solid(top, ...both([-34, 38, 27, 7, 7, 0.5], [30, 36, 26, 9, 9, 0.5]));
  const foot = both([-30, 22, 28, 10, 10, 2], [18, 20, 27, 16, 16, 1]);
  d.solid(d.turning(sides, pod, 9), ...foot, ...both([-30, 17, 36, 7, 7, 3], [0, 15, 35, 9, 9, 3]));
  d.solid(top, ...both([-30, 17, 38.5, 6, 6, 0], [0, 15, 37.5, 8, 8, 0]));
  d.solid(deck, ...both([-28, 12, 38.5, 5, 5, 0], [-2, 11, 37.8, 6, 6, 0]));
  d.solid(glass, ...both([-7, 7, 38, 3, 3, 0], [-1, 7, 38, 3, 3, 0]));
  d.solid(stop, [-22, 0, 39.5, 5.5, 5.5, 1.5]);
  wheel(d, [-22, 53, 16], 17, 10);
  lamps(d, 50, 22, 16);
  return d;
}

/** Low at the nose, with one long canopy. */
function wedge({ shell: [top, ...sides], deck }: Livery): Drawing {
  const d = new Drawing();
  const corner: Vector = [40, 40, 0];
  d.solid(shadow, ...both([-40, 38, 0, 10, 10, 0], [44, 36, 0, 12, 12, 0]));
  wheel(d, [-24, -42, 16], 16, 9);
  d.solid(d.turning(dark, corner), ...both([-40, 36, 10, 9, 9, 5], [42, 36, 9, 11, 11, 5]));
  const lower = both([-40, 35, 19, 9, 9, 4], [42, 34, 17, 12, 12, 4]);
  d.solid(
    d.turning(sides, corner, 8),
    ...lower,
    ...both([-38, 28, 38, 7, 7, 3], [-4, 29, 35, 8, 8, 3]),
  );
  // The top has two parts, a nearly level one at the back and a slope that falls from 38.3 to 21.5
  // at the nose. The first reaches to x = -2 and the second starts at x = -4, so they overlap and
  // leave no gap at the bend.
  d.solid(top, ...both([-38, 28, 41, 6, 6, 0], [-2, 36, 37.6, 0]));
  d.solid(top, ...both([-4, 36, 38.3, 0], [40, 32, 21.5, 9, 9, 0]));
  d.solid(deck, ...both([-34, 21, 41, 6, 6, 0], [-3, 27, 38, 0]));
  d.solid('#2c5424', ...both([-4, 27, 38.3, 0], [34, 23, 24, 6, 6, 0]));
  d.solid(glass, ...both([-16, 9, 39.5, 3, 3, 0], [-10, 9, 39, 3, 3, 0]));
  d.solid(stop, [-27, 0, 42, 5.5, 5.5, 1.5]);
  wheel(d, [-24, 46, 16], 17, 10);
  lamps(d, 53, 18, 16);
  return d;
}

/** High at the back, narrow at the nose. */
function medium({ shell: [top, ...sides], deck }: Livery, broken = false): Drawing {
  const d = new Drawing();
  const corner: Vector = [28, 32, 0];
  d.solid(shadow, ...both([-30, 28, 0, 12, 12, 0], [28, 18, 0, 18, 18, 0]));
  wheel(d, [-20, -34, 14], 14, 8);
  d.solid(d.turning(dark, corner, 12), ...both([-30, 27, 10, 12, 12, 5], [24, 16, 10, 20, 20, 5]));
  const lower = both([-30, 26, 18, 12, 12, 4], [24, 15, 18, 21, 21, 4]);
  d.solid(
    d.turning(sides, corner, 13),
    ...lower,
    ...both([-26, 15, 31, 13, 13, 5], [4, 10, 29, 15, 15, 5]),
  );
  d.solid(top, ...both([-26, 15, 34.5, 11, 11, 0.5], [6, 10, 32.5, 14, 14, 0.5]));
  d.solid(deck, ...both([-25, 10, 35, 7, 7, 0], [4, 7, 33, 10, 10, 0]));
  d.solid(glass, ...both([-1, 6, 33.5, 3, 3, 0], [5, 6, 33, 3, 3, 0]));
  d.solid(stop, [-18, 0, 36, 5, 5, 1.5]);
  lamps(d, 44, 9, 17, 1.8);
  if (!broken) wheel(d, [-20, 41, 14], 15, 9);
  else {
    // The wheel has come off and lies beside the robot.
    d.solid(dark[1], [-20, 38, 14, 12, 0, 12]).solid('#aab4ad', [-20, 38, 14, 3], [-20, 46, 14, 3]);
    d.solid(shadow, [-6, 72, 0, 19, 19, 0]);
    // `wheel` draws standing wheels, thin along y; this one is thin along z. Its discs keep the
    // same shares of the radius 15: 0.86, 0.54 and 0.18 of it are about 13, 8 and 2.7.
    d.solid(dark[1], [-6, 72, 3, 15, 15, 3], [-6, 72, 7, 15, 15, 2]);
    d.solid(dark[0], [-6, 72, 9, 13, 13, 0])
      .solid('#e3e8e3', [-6, 72, 9, 8, 8, 0])
      .solid(dark[1], [-6, 72, 9, 2.7, 2.7, 0]);
  }
  return d;
}

/** A pebble; the newer one carries an antenna. */
function small({ shell: [top, ...sides], deck }: Livery, antenna = false): Drawing {
  const d = new Drawing();
  const corner: Vector = [20, 22, 0];
  d.solid(shadow, [0, 0, 0, 38, 29, 0]);
  d.solid(d.turning(dark, corner, 16), [0, 0, 9, 38, 27, 6]);
  d.solid(d.turning(pale, corner, 16), [0, 0, 15, 39, 28, 6]);
  // Single round shapes on the middle line are enough for this body, where the other robots need a
  // pair for each end.
  d.solid(d.turning(sides, corner, 15), [-2, 0, 21, 36, 25.5, 4], [-5, 0, 27, 27, 18, 7]);
  d.solid(top, [-5, 0, 31, 23, 15, 3]);
  d.solid(deck, [-13, 0, 34, 7, 7, 0]).solid(stop, [-13, 0, 35, 4.5, 4.5, 1.2]);
  if (antenna) {
    d.solid(pale[1], [6, 0, 33, 6.5, 6.5, 0], [6, 0, 37, 6.5, 6.5, 0]);
    d.solid('#fff', [6, 0, 37, 6.5, 6.5, 0]);
  }
  // Only the near wheel is drawn here; the other shapes also have a far one, drawn before the
  // body.
  wheel(d, [-16, 29, 12], 13, 7);
  lamps(d, 36.5, 3.8, 15, 1.6);
  return d;
}

/** Picks up golf balls with a roller and carries them in an open box. */
function collector({ shell: [top, ...sides], deck }: Livery): Drawing {
  const d = new Drawing();
  const corner: Vector = [26, 40, 0];
  d.solid(shadow, ...both([-38, 38, 0, 10, 10, 0], [44, 44, 0, 8, 8, 0]));
  wheel(d, [-22, -40, 15], 15, 9);
  d.solid(d.turning(dark, corner), ...both([-40, 36, 10, 8, 8, 5], [20, 38, 10, 8, 8, 5]));
  const lower = both([-40, 36, 18, 7, 7, 4], [22, 37, 18, 7, 7, 4]);
  d.solid(
    d.turning(sides, corner),
    ...lower,
    ...both([-42, 37, 38, 6, 6, 3], [14, 37, 34, 6, 6, 3]),
  );
  d.solid(top, ...both([-42, 37, 41, 5.5, 5.5, 0], [14, 37, 37, 5.5, 5.5, 0]));
  d.solid(dark[1], ...both([-40, 34, 41, 4, 4, 0], [2, 34, 38, 4, 4, 0]));
  // Four rows from back to front. Odd rows are shifted by 6 to lie in the gaps, which gives 5, 4,
  // 5 and 4 balls. The heap falls off to the sides and to the front, and its two middle rows lie 3
  // higher: row 1 at y = -18 gets 41 - 1.8 - 0.7 + 3 = 41.5.
  for (const [row, x] of [-35, -24, -13, -2].entries())
    for (let y = -24 + (row % 2) * 6; y <= 24; y += 12)
      d.golf(x, y, 41 - Math.abs(y) / 10 - row * 0.7 + (row % 3 ? 3 : 0));
  wheel(d, [-22, 48, 15], 16, 10);
  // The step of 7 is odd, so `y` is even and odd in turn and the two colours alternate, over 13
  // strips from -42 to 42.
  for (let y = -42; y <= 42; y += 7)
    d.solid(y % 2 ? deck : dark[0], [42, y, 10, 10, 1, 10], [42, y + 3, 10, 10, 1, 10]);
  return d;
}

/** A mat with a post behind it; the robot drives onto the mat. `aside` moves it to the viewer's right. */
function charger(d: Drawing, aside = 0): Drawing {
  const [dx, dy] = toTheRight(aside);
  // Moves a point by `aside`. Whatever is added to the station has to go through it, or it stays
  // behind when the station is drawn beside another. Without `c` the shape is as high as it is
  // wide; the mat passes 0 to be flat.
  const at = (x: number, y: number, z: number, a: number, c = a): Ball => [
    x + dx,
    y + dy,
    z,
    a,
    a,
    c,
  ];
  const mat = (z: number, a: number) =>
    [-20, 28].flatMap((x) => [at(x, -22, z, a, 0), at(x, 22, z, a, 0)]);
  const post = (z: number, a: number, c: number) => [at(-20, -14, z, a, c), at(-20, 14, z, a, c)];
  d.solid(shadow, ...mat(0, 8));
  d.solid(dark[1], ...mat(0, 5), ...mat(3, 5)).solid('#9aa59e', ...mat(3, 5));
  d.solid(
    d.turning(charcoal.shell.slice(1), [dx - 14, dy + 15, 0]),
    ...post(6, 5, 2),
    ...post(44, 5, 3),
  );
  d.solid(charcoal.shell[0], ...post(47, 4, 0));
  // The flash, in two halves.
  d.solid('#fff', at(-14.5, -1, 40, 0.6), at(-14.5, 6.5, 23, 0.6), at(-14.5, -2, 25, 0.6));
  // The first half turned by 180 degrees: `y` changes its sign and the height becomes 52 less the
  // old one, so (-1, 40) turns into (1, 12). Change both halves together.
  return d.solid('#fff', at(-14.5, 1, 12, 0.6), at(-14.5, -6.5, 29, 0.6), at(-14.5, 2, 27, 0.6));
}

/** The box into which a collector empties its balls. */
function drop(d: Drawing, aside = 0): Drawing {
  const [dx, dy] = toTheRight(aside);
  // The four corners of a square around the middle of the box, flat at height `z`; `a` rounds them
  // and adds to the width, so 24 and 5 reach 29.
  const ring = (z: number, half: number, a: number): Ball[] =>
    [-half, half].flatMap((x) => [-half, half].map((y): Ball => [x + dx, y + dy, z, a, a, 0]));
  d.solid(shadow, ...ring(0, 24, 8));
  d.solid(
    d.turning(charcoal.shell.slice(1), [dx + 28, dy + 28, 0]),
    ...ring(1, 24, 5),
    ...ring(16, 24, 5),
  );
  d.solid(charcoal.shell[0], ...ring(16, 24, 5)).solid(dark[1], ...ring(16, 20, 3));
  // Nine balls, of which only the middle one, where `x` and `y` are both 0, lies higher, at 18
  // instead of 15.
  for (const x of [-13, 0, 13])
    for (const y of [-13, 0, 13]) d.golf(x + dx, y + dy, x || y ? 15 : 18);
  return d;
}

/** The base of the satellite positioning: a mast with its antenna. */
function base(): Drawing {
  const d = new Drawing();
  d.solid(shadow, [0, 0, 0, 24, 24, 0]);
  // Three legs, from their feet on the ground to one point on the mast at height 32. The mast
  // starts at 28, a little below that point, so that they join.
  for (const [x, y] of [
    [-18, -6],
    [4, -18],
    [8, 18],
  ])
    d.solid(dark[1], [x, y, 1, 2], [0, 0, 32, 2]);
  d.solid(dark[0], [0, 0, 28, 2.5], [0, 0, 58, 2.5]);
  d.solid('#78837c', [0, 0, 58, 15, 15, 2], [0, 0, 62, 15, 15, 3]);
  d.solid('#d3dad4', [0, 0, 64, 13, 13, 3]);
  return d.waves('#1565c0', [0, 0, 72]);
}

/** Each model with its map icon, where it has one of its own. */
const robots: [name: string, drawing: Drawing, icon?: string, colour?: string][] = [
  ['qlm-vr', collector(quelmar), 'retrivo', '#00471a'],
  ['qlm-vl', large(quelmar), 'vantile', '#00471a'],
  ['qlm-lu', medium(quelmar), 'lumbra', '#00471a'],
  ['qlm-vl-300', small(quelmar)],
  ['qlm-vl-350', small(quelmar, true), 'vl350', '#00471a'],
  ['tiv-gw-600', collector(tivaro), 'gw600', '#9c261c'],
  ['tiv-gh-900', large(tivaro), 'gh900', '#9c261c'],
  ['tiv-gh-500', medium(tivaro), 'gh500', '#9c261c'],
  ['tiv-gh-300', small(tivaro)],
  ['tiv-gh-350', small(tivaro, true), 'gh350', '#9c261c'],
  ['mrv-ferrel', wedge(morvane), 'ferrel', '#083601'],
  ['mrv-ferrel-2', medium(morvane)],
  ['robot_charcoal', medium(charcoal)],
  ['robot_black_wifi', medium(charcoal).waves('#262c28', [-14, 0, 48])],
  ['broken', medium(charcoal, true)],
  ['../configurator/robot', medium(grey)],
];
/**
 * The path is relative to the working directory, so this has to run from the root of the project.
 * Existing pictures are overwritten, but a missing folder is an error.
 */
const save = (name: string, svg: string) => writeFileSync(`src/assets/images/${name}.svg`, svg);
for (const [name, drawing, icon, colour = ''] of robots) {
  // A name may lead out of the folder: "../configurator/robot" ends up in `configurator/`, beside
  // the stations.
  save(`robots/${name}`, drawing.svg());
  if (icon) save(`robots/map_icons/bigger/${icon}`, drawing.pin(colour));
}

const frame = { width: 120, height: 90, least: 0 };
save('maps/rtkbase-icon', base().svg(frame));
const stations = [
  ['station_charge_s', 'StationCharge', charger(new Drawing()).svg(frame)],
  ['station_drop_s', 'StationDrop', drop(new Drawing()).svg(frame)],
  [
    'station_charge_drop_s',
    'StationDropCharge',
    drop(charger(new Drawing()), 88).svg({ ...frame, width: 240 }),
  ],
];
// Each station is written twice, as the same picture under two names. The one for both stations
// comes from a single drawing: `charger` returns the drawing it was given, and `drop` adds its box
// 88 to the right, hence the double width.
for (const [name, other, svg] of stations) {
  save(`configurator/${name}`, svg);
  save(`configurator/${other}`, svg);
}
