/*
 * Draws a list of robots from one seeded generator, each with its site, serial, last status and
 * statistics. Since all draws come from a single sequence, adding, removing or moving one changes
 * everything drawn after it.
 */
import { Random } from '../random';
import type { Robot } from './robot';
import { sites } from './sites';

const DAY = 86_400_000;

/**
 * The empty entries are weights: three of seven serials get no prefix.
 */
const prefixes = ['', '', '', 'TE', 'TJ', 'TA', 'MV'];
const families = { VL: 'Vantile', LU: 'Lumbra', KT: 'Kt500', VR: 'Retrivo' } as const;

/** The same robots at every start: only dates move with the clock. */
export function buildRobots(count: number, now: number): Robot[] {
  const random = new Random('fleet');
  const serials = new Set<string>();
  return Array.from({ length: count }, (_unused, index): Robot => {
    // Sites are used in turn and start over when there are more robots than sites.
    const site = sites[index % sites.length];
    const code = site.range ? 'VR' : random.pick(['VL', 'VL', 'LU', 'KT'] as const);
    const prefix = random.pick(prefixes);
    let serial: string;
    // The cut to eight characters makes room for a prefix: TE, VL and 123456 give TEVL1234. It
    // also makes duplicates likelier, so a serial is drawn again until it is new.
    do serial = `${prefix}${code}${random.whole(100000, 999999)}`.slice(0, 8);
    while (serials.has(serial));
    serials.add(serial);
    // Drawn once and used three times below, so that status, online flag and last report agree: an
    // offline robot was last seen days ago, an online one at most 110 seconds ago.
    const online = random.chance(0.85);
    return {
      id: 5000 + index,
      serial,
      family: families[code],
      site,
      dealer: 'Delvaux Green Care',
      profile: random.weighted([
        [0, 6],
        [1, 3],
        [2, 1],
        [3, 3],
      ]),
      hasGpsRtk: random.chance(0.3),
      hasVsb: random.chance(0.1),
      hasPhoneNumber: random.chance(0.7),
      mac: `00:1e:c0:${random.hex(2)}:${random.hex(2)}:${random.hex(2)}`,
      installed: index % 17 === 11 ? null : now - random.whole(20, 1800) * DAY,
      entityId: 20,
      name: site.name,
      version: random.pick(['5.2.1', '5.1.4', '4.6.8']),
      status: online
        ? random.pick(['Work', 'Work', 'Charge', 'WaitStation', 'GoChargeStation', 'Alarm'])
        : 'Offline',
      battery: random.whole(12, 100),
      online,
      lastSeen: online ? now - random.whole(5, 110) * 1000 : now - random.whole(1, 40) * DAY,
      position: {
        latitude: site.latitude + random.between(-0.0012, 0.0012),
        longitude: site.longitude + random.between(-0.0012, 0.0012),
      },
      statistics: {
        score: random.whole(6, 20),
        lowestScore: random.whole(0, 12),
        cyclesShare: random.whole(30, 95),
        workShare: random.whole(20, 90),
        distance: random.whole(40_000, 9_000_000),
        hours: random.whole(30, 9000),
        alarms: random.whole(0, 9),
        active: random.whole(100, 400),
        waiting: random.whole(10, 200),
      },
    };
  });
}
