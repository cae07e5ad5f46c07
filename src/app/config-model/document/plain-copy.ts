import { type CopyRules, copyTree } from '@app/model';
import { copyReadings } from './received';

/** What loading and the screens add to the records of the working lists. None of it is ever stored. */
const workingKeys: ReadonlySet<string> = new Set([
  'Parcels',
  'HasParcels',
  'NeighborsParcels',
  'HasNeighbors',
  'FromParcelName',
  'ConnectedGPSDZ',
  'ConnectedStations',
  'ConnectedParcels',
  'HasConnectedGPSDZ',
  'HasConnectedStations',
  'HasConnectedParcels',
  'HasStartZones',
  'BusyField',
  'HasField',
  'Field',
  'IsLoop',
  'IsBusyLoop',
  'IsMowedLoop',
  'IsDecawaveStation',
  'StationType',
  'StationTypeLabel',
  'ForParcelName',
  'Language',
  'IsSupportingEmptyArray',
  '_num',
  '_boxid',
  '_ve',
  '_index',
  '_color',
  '_radHeading',
  '_degHeading',
  '_stationNum',
  '_fromParcelId',
  '_toParcelId',
  '_isNew',
  '_charge',
  '_drop',
  '_icon',
  '_wired',
  'MaxPercentageLimit',
  'ParentName',
  'type',
]);

const plain: CopyRules = { sharesBorders: true, copied: copyReadings };
const stripped: CopyRules = {
  ...plain,
  member: (value, key) => (workingKeys.has(key as string) ? undefined : value),
};

/**
 * A deep copy. With `strip` it leaves out the working keys, and with them the links that lead from record to record in
 * circles: only stripped copies of edited records can be stored or sent.
 */
export function ConfigShadowCopy<T>(value: T, strip = false): T {
  return copyTree(value, strip ? stripped : plain) as T;
}
