import { isSafeKey } from '@app/model';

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

type Tree = Record<string, unknown>;

/**
 * A copy as JSON text would give it: what is absent is left out, a number without a finite value becomes null. The
 * second argument may replace a plain value or leave a member out (by giving undefined).
 */
export function copyTree(
  value: unknown,
  member: (value: unknown, key: string) => unknown = (same) => same,
): unknown {
  const copy = (node: unknown, key: string): unknown => {
    const kept = member(node, key);
    if (typeof kept === 'number') return Number.isFinite(kept) ? kept : null;
    if (typeof kept !== 'object' || kept === null) return kept;
    if (Array.isArray(kept)) return kept.map((element) => copy(element, '') ?? null);
    const record: Tree = {};
    for (const name of Object.keys(kept)) {
      if (!isSafeKey(name)) continue;
      const inner = copy((kept as Tree)[name], name);
      if (inner !== undefined) record[name] = inner;
    }
    return record;
  };
  return copy(value, '');
}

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
