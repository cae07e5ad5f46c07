/*
 * Holds a fixed table of robots that are built beside the managed fleet. A small helper turns each
 * row into an object and works out from the serial whether the ground is a range.
 */
import { DataProfile } from '@app/model';
import type { Site } from './sites';

/** A robot outside the dealer's fleet: somebody's own, or (without `entityId`) still to be enrolled. */
export interface PrivateRobot {
  /**
   * Keep it in capitals, because Fleet.find raises the serial it is asked for to upper case before
   * the lookup.
   */
  readonly serial: string;
  /**
   * In capitals too: enrolment compares it with the upper-case form of what was typed.
   */
  readonly code: string;
  readonly entityId?: number;
  readonly profile: DataProfile;
  readonly site: Site;
  /** How far into its cycle it is when the cloud starts, from 0 to 1. */
  readonly begins: number;
}

const { Premium, PremiumPlus, Basic } = DataProfile;

/**
 * The site comes as a tuple to keep the rows short. Its range flag follows from the serial:
 * 'TEVR3187' contains 'VR' and gives true, 'VL204518' gives false.
 */
const robot = (
  serial: string,
  code: string,
  entityId: number | undefined,
  profile: DataProfile,
  begins: number,
  [name, customer, town, latitude, longitude]: [string, string, string, number, number],
): PrivateRobot => ({
  serial,
  code,
  entityId,
  profile,
  begins,
  site: { name, customer, town, latitude, longitude, range: serial.includes('VR') },
});

/**
 * Rows with undefined as their third value have no owner yet.
 */
export const privateRobots: readonly PrivateRobot[] = [
  robot('VL204518', 'H7K2', 101, PremiumPlus, 0.2, [
    'Cricket Outfield',
    'Marsh Lane Cricket Club',
    'Cheltenham',
    51.91264,
    -2.07581,
  ]),
  robot('LU310044', 'P3XD', 103, Premium, 0.75, [
    'Grande Pelouse',
    'Domaine Moreau',
    'Chartres',
    48.43711,
    1.50342,
  ]),
  robot('LU310077', 'M9TW', 104, Premium, 0.4, [
    'Äppelträdgården',
    'Nyberg Trädgård',
    'Linköping',
    58.40211,
    15.58743,
  ]),
  robot('TELU5520', 'R4NB', 106, Basic, 0.9, [
    'Nursery Lawn',
    'Hale & Sons',
    'Bedford',
    52.12943,
    -0.48176,
  ]),
  robot('TJKT8126', 'W2GC', 107, Premium, 0.3, [
    'Prato Grande',
    'Villa Rinaldi',
    'Arezzo',
    43.45117,
    11.86421,
  ]),
  robot('VL204733', 'K7P2', undefined, Premium, 0.3, [
    'Paddock',
    'Whitaker Farm',
    'Harrogate',
    53.97811,
    -1.55843,
  ]),
  robot('TEVR3187', 'D6QF', undefined, PremiumPlus, 0.1, [
    'Practice Range',
    'Hill Farm Golf',
    'Guildford',
    51.23411,
    -0.60231,
  ]),
  robot('MVLU7045', 'Z8LH', undefined, Basic, 0.5, [
    'Back Lawn',
    'Garden Rentals',
    'Bedford',
    52.13862,
    -0.47712,
  ]),
];
