/*
 * Turns the chosen filters into tests, all of which a robot must pass. Flag filters are looked up
 * by name and value filters compare a field; a filter of unknown type lets no robot through
 * instead of being ignored. The caller must give the size of the whole fleet, as it decides
 * whether uninstalled robots are hidden.
 */
import type { FleetRobotItem } from '@app/model';
import type { SearchOption } from './search-option';

export type RobotTest = (robot: FleetRobotItem) => boolean;

/** Five robots make a dealer. */
const DEALER_FLEET = 5;

/**
 * Upper and lower case count as the same, and a robot without a status never passes.
 */
function hasStatus(...statuses: string[]): RobotTest {
  const wanted = statuses.map((status) => status.toLowerCase());
  return ({ Status }) => !!Status && wanted.includes(Status.toLowerCase());
}

/**
 * A Map has no inherited names, so a type like constructor finds no test.
 */
const flags = new Map<string | undefined, RobotTest>([
  // A robot of which the cloud doesn't tell is neither online nor offline.
  ['Online', ({ IsOnline }) => IsOnline === true],
  ['Offline', ({ IsOnline }) => IsOnline === false],
  ['IsFavorite', ({ IsFavorite }) => IsFavorite === true],
  ['HasGpsRtk', ({ HasGpsRtk }) => HasGpsRtk === true],
  ['HasPhoneNumber', ({ HasPhoneNumber }) => HasPhoneNumber === true],
  ['ListenForFleetAction', ({ ListenForFleetAction }) => ListenForFleetAction === true],
  ['NotInstalled', ({ FirstInstallDate }) => !FirstInstallDate],
  ['Alarm OffAfterAlarm', hasStatus('Alarm', 'OffAfterAlarm')],
  ...[
    ...['Work', 'LeaveStation', 'GoChargeStation', 'GoUnloadStation', 'Unloading', 'Charge'],
    ...['WaitStation', 'Idle', 'OffAfterAlarm', 'Alarm', 'Off', 'NoData'],
  ].map((status): [string, RobotTest] => [status, hasStatus(status)]),
]);

/**
 * Compared with ===, so the text '3' doesn't match the color 3.
 */
const sameValue = new Set<string | undefined>([
  'Color',
  'MetaStatus',
  'Status',
  'RobotModel',
  'RobotType',
  'DataProfile',
]);
const sameText = new Set<string | undefined>(['CurrentVersion', 'Dealer']);

const nothing: RobotTest = () => false;

function valueTest({ type, value }: SearchOption): RobotTest {
  const field = type as keyof FleetRobotItem;
  if (sameValue.has(type)) return (robot) => robot[field] === value;
  if (!sameText.has(type)) return nothing;
  // Both sides are trimmed, and a missing value equals an empty one.
  const text = String(value ?? '').trim();
  return (robot) => String(robot[field] ?? '').trim() === text;
}

/** What a robot must pass to stay in the list. Dealers see their installed robots, unless they ask for the others. */
export function filterTests(
  fleetSize: number,
  filterBy: readonly SearchOption[],
  filterByValue: readonly SearchOption[],
): RobotTest[] {
  // Without this exception, the rule for installed robots and NotInstalled would together leave
  // nobody in a dealer's list.
  const asksForUninstalled = filterBy.some(
    ({ from, type }) => from === 'filter' && type === 'NotInstalled',
  );
  return [
    ...(fleetSize >= DEALER_FLEET && !asksForUninstalled
      ? [({ FirstInstallDate }: FleetRobotItem) => (FirstInstallDate ?? 0) > 0]
      : []),
    ...filterBy.map(({ type }) => flags.get(type) ?? nothing),
    ...filterByValue.map(valueTest),
  ];
}
