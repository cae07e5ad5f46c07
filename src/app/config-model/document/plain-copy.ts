import { copyTree } from '@app/model';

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

/**
 * A deep copy. With `strip` it leaves out the working keys, and with them the links that lead from record to record in
 * circles: only stripped copies of edited records can be stored or sent.
 */
export function ConfigShadowCopy<T>(value: T, strip = false): T {
  return copyTree(
    value,
    strip ? (node, key) => (workingKeys.has(key) ? undefined : node) : undefined,
  ) as T;
}
