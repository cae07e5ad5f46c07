import { BooleanUtils } from '@app/model';
import { allParts, nameAt } from './edited-parts';

const texts = [
  ...allParts.filter(({ kind }) => kind === 'text').map(({ path }) => nameAt(path)),
  'BrainVersion',
  'ImageVersion',
  'RemoteAPIVersion',
  'ProductionServerAPIAddress',
  'PortalApiUrl',
  'RobotApiUrl',
  'UnitSystem',
  'DateFormat',
  'Time_Zone',
  'AnticipatedShutdownMinimalSeverity',
  'ReturnDirection',
  '_name',
  'ForParcelName',
  'StationModel',
  'ReturnStationMode',
  'EntryDirection',
  'ReleaseBranch',
];

const booleans = [
  'CoilInvertedPhase',
  'AnticipatedShutdownActive',
  'AdaptiveCuttingHeightEnabled',
  'UseTrackBorder',
];

const isTree = (value: unknown) => typeof value === 'object' && value !== null;

/** Under all other keys stands what a text converts to. */
const readings = new Map<string | number, (value: unknown) => unknown>([
  ...texts.map(
    (key) => [key, (value: unknown) => (isTree(value) ? value : String(value ?? ''))] as const,
  ),
  ...booleans.map((key) => [key, BooleanUtils.getBoolean] as const),
  ['Name', (value) => (value === null || isTree(value) ? value : String(value))],
]);

/** Codes like "0420" and numbers too long for the number type would lose digits. */
const losesDigits = /^(0\d+|\d{16,})$/;

/**
 * Robots and the cloud do not agree on types, so the key under which a value stands decides, wherever it stands. A text
 * that was received as nothing is empty.
 */
export function valueUnderKey(value: unknown, key: string | number): unknown {
  const read = readings.get(key);
  if (read) return read(value);
  return typeof value === 'string' ? numberInText(value) : value;
}

function numberInText(text: string): number | string {
  const number = losesDigits.test(text.trim()) ? NaN : Number(text);
  return Number.isFinite(number) ? number : text;
}

/** The number that a value is or, as a text from an input field, reads as. Undefined for anything else, '' included. */
export function finiteNumber(value: unknown): number | undefined {
  const number = typeof value === 'string' && value.trim() ? Number(value) : value;
  return typeof number === 'number' && Number.isFinite(number) ? number : undefined;
}
