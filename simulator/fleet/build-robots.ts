/*
 * Builds the simulated robots: a numbered fleet spread over a dealer and its partners, and the
 * private robots from a fixed list. Both builders settle who a robot is and hand that to one
 * shared function, which draws the rest from the generator it is given. Seeds are fixed, so the
 * same robots come out each time and only dates follow the clock. The order of the draws is
 * therefore part of the result.
 */
import { DataProfile, RobotStatus, RobotType, RobotUtils } from '@app/model';
import type { Lawn } from '../life/lawn';
import { Random } from '../random';
import { privateRobots } from './private-robots';
import type { Rest, Robot } from './robot';
import { pickedSites, type Site } from './sites';
import { makeSite } from './towns';
import { versions } from './versions';

const HOUR = 3_600_000;
const DAY = 24 * HOUR;

/** The dealer and its partners: the entities whose robots the dealer's people see. */
export const dealers = [
  { id: 20, name: 'Delvaux Green Care' },
  { id: 21, name: 'Nordgrön Service' },
  { id: 22, name: 'Fairway Robotics' },
];

/**
 * Leaves out I, J, O, U, V, 0 and 1.
 */
const codeCharacters = [...'ABCDEFGHKLMNPQRSTWXYZ23456789'];

/**
 * What the two builders decide differently; everything else about a robot is drawn in the same way
 * for both.
 */
interface Identity {
  id: number;
  serial: string;
  site: Site;
  name: string;
  entityId: number;
  dealer: string;
  profile: DataProfile;
  code: string;
  rest: Rest | null;
  /** How far into its cycle the robot is at the start, from 0 to 1. */
  begins: number;
  installed: number | null;
}

function build(identity: Identity, random: Random, now: number): Robot {
  // These three are taken out because the robot keeps them in another form: the site as lawn and
  // customer, the code as activation code, the beginning as offset. All other fields are copied as
  // they are.
  const { site, code, begins, ...own } = identity;
  // The type follows from the serial alone, so the letters in a serial must fit the site: a range
  // needs VR to get a ball collector.
  const type = RobotUtils.SerialToType(own.serial);
  const collectsBalls = type === RobotType.Retrivo;
  // Length of the lawn by type; types not listed get 55.
  const size = { [RobotType.Vantile]: 110, [RobotType.Retrivo]: 130 }[type as number] ?? 55;
  const lawn: Lawn = {
    station: { latitude: site.latitude, longitude: site.longitude },
    length: size,
    width: Math.round(size * random.between(0.5, 0.8)),
    angle: random.between(0, Math.PI),
  };
  // One cycle lasts five to seven hours. The offset below is chosen so that now plus offset lies
  // at the wanted point of a cycle. With a rhythm of 6 h, now 4 h into it and a beginning of 0.5,
  // it is 3 - 4 + 6 = 5 h, and 4 + 5 = 9 h is 3 h into the next cycle, which is half. Adding one
  // rhythm keeps it positive.
  const rhythm = Math.round(random.between(5, 7) * HOUR);
  return {
    ...own,
    type,
    collectsBalls,
    lawn,
    customer: `${site.customer}, ${site.town}`,
    diligence: random.between(0.25, collectsBalls ? 0.48 : 0.58),
    clumsiness: random.weighted([
      [0.03, 5],
      [0.15, 4],
      [0.5, 1],
    ]),
    rhythm,
    offset: Math.round(begins * rhythm) - (now % rhythm) + rhythm,
    hasGpsRtk: random.chance(0.35),
    hasVsb: type !== RobotType.Kt500 && random.chance(0.08),
    hasPhoneNumber: random.chance(0.75),
    mac: Array.from({ length: 6 }, () => random.hex(2)).join(':'),
    activationCode: code,
    stationId: `ST-${random.whole(10_000, 99_999)}`,
    version: random.weighted([
      ['5.2.1', 6],
      ['5.2.0', 3],
      ['5.1.4', 2],
      ['4.9.2', 1],
    ]),
    wantedVersion: random.chance(0.3) ? random.pick(versions.slice(2, 5)) : null,
    fieldTypes: collectsBalls ? [3] : random.pick([[1], [1, 2], [4], [5, 6], []]),
    detour: [],
    forced: {},
  };
}

/** A serial number of the maker's three brands; ball collectors have the letters VR. */
function makeSerial(random: Random, range: boolean): string {
  const family = range ? 'VR' : random.pick(['VL', 'VL', 'LU', 'LU', 'KT']);
  // The inner pick is drawn even when another brand wins, so every serial takes the same number of
  // draws here.
  const brand = random.weighted([
    ['', 10],
    [random.pick(['TE', 'TJ', 'TA', 'TK', 'TC', 'TS']), 6],
    ['MV', 3],
  ]);
  const prefix = family === 'KT' && !brand ? 'QMKT' : brand + family;
  // Serials have eight characters in all: VL leaves six digits, from 100000 to 999999, and TEVL
  // leaves four, from 1000 to 9999. The lower bound avoids a leading zero, which a number would
  // lose.
  const digits = 8 - prefix.length;
  return prefix + random.whole(10 ** (digits - 1), 10 ** digits - 1);
}

/** Some robots of every fleet do not work, always the same ones. */
function restOf(index: number, profile: DataProfile, now: number): Rest | null {
  // Comes before the profile, so robots 21, 45 and so on have no data whatever their profile. A
  // since of 0 stands for never.
  if (index % 24 === 21) return { status: RobotStatus.NoData, online: false, battery: 0, since: 0 };
  if (profile === DataProfile.Offline)
    return { status: RobotStatus.Offline, online: false, battery: 0, since: now - 200 * DAY };
  // For the remaining robots the place in each group of 24 decides, so a fleet of at least 18
  // reaches every case here, unless an offline profile came first.
  switch (index % 24) {
    case 2:
      return { status: RobotStatus.Alarm, online: true, battery: 46, since: now - HOUR };
    case 6:
      return {
        status: RobotStatus.Off,
        online: false,
        battery: 12,
        since: now - (20 + (index % 200)) * DAY,
      };
    case 10:
      return {
        status: RobotStatus.OffAfterAlarm,
        online: false,
        battery: 31,
        since: now - 9 * HOUR,
      };
    case 13:
      // Status null, unlike the others, means that no status is reported at all.
      return { status: null, online: false, battery: 0, since: now - 400 * DAY };
    case 17:
      return { status: RobotStatus.Idle, online: true, battery: 98, since: now - 2 * DAY };
    default:
      return null;
  }
}

export function buildFleet(count: number, now: number): Robot[] {
  const random = new Random('fleet');
  // Starts with the private robots' serials, so that no drawn one can equal them.
  const serials = new Set(privateRobots.map(({ serial }) => serial));
  return Array.from({ length: count }, (_unused, index) => {
    // The picked sites go first; once they run out, further ones are made up.
    const site = pickedSites[index] ?? makeSite(random);
    let serial: string;
    do serial = makeSerial(random, site.range ?? false);
    while (serials.has(serial));
    serials.add(serial);
    const profile = random.weighted([
      [DataProfile.Premium, 8],
      [DataProfile.PremiumPlus, 5],
      [DataProfile.Basic, 3],
      [DataProfile.Offline, 1],
    ]);
    // Every fifth robot belongs to one of the partners, the others to the dealer itself.
    const dealer = index % 5 === 4 ? random.pick(dealers.slice(1)) : dealers[0];
    const rest = restOf(index, profile, now);
    // For a resting robot the age counts back from its last sign of life: silent for 200 days with
    // an age of 100 gives an installation 300 days ago. A since of 0 carries through as 0 and
    // becomes null below, meaning never installed.
    const age = random.whole(12, 1400) * DAY;
    // A robot cannot fall silent before it was installed.
    const installed = rest ? rest.since && rest.since - age : now - age;
    return build(
      {
        id: 5000 + index,
        serial,
        site,
        // Some people write the serial number into the name as well.
        name: index % 13 === 12 ? `${serial} (${site.name})` : site.name,
        entityId: dealer.id,
        dealer: dealer.name,
        profile,
        code: Array.from({ length: 4 }, () => random.pick(codeCharacters)).join(''),
        rest,
        begins: random.next(),
        installed: installed || null,
      },
      random,
      now,
    );
  });
}

export function buildPrivateRobots(now: number): Robot[] {
  return privateRobots.map((own, index) => {
    // Each private robot has a generator of its own, seeded with its serial, so adding one to the
    // list leaves the draws of the others alone.
    const random = new Random(own.serial);
    return build(
      {
        id: 1000 + index,
        serial: own.serial,
        site: own.site,
        name: own.site.name,
        entityId: own.entityId ?? 0,
        dealer: dealers[0].name,
        profile: own.profile,
        code: own.code,
        rest: null,
        begins: own.begins,
        installed: now - random.whole(60, 900) * DAY,
      },
      random,
      now,
    );
  });
}
