import { type ConfigData, DateTimeUtils, type DocumentTree, JsonUtils } from '@app/model';
import { type ConfigurationChanges, pathOf } from './changes';
import { GetConfigElementInfo } from './configuration-shared';
import { userParameters } from './document/nodes';
import { surroundings } from './surroundings';

/** One line for each change of the document `before`, with the names of the areas and days that it concerns. */
export function changesInWords(
  changes: ConfigurationChanges,
  before: DocumentTree,
  config: ConfigData,
): string[] {
  return [...changes].map(([key, { node }]) => {
    const path = key.replace('/ProfileEnabled', '');
    const name = path.slice(path.lastIndexOf('/') + 1);
    const old = JsonUtils.getNodeFromPath(before, pathOf(key));
    const concerned =
      name === 'Schedule' ? changedWeeks(old, node, before, config) : changedElements(old, node);
    return concerned.length
      ? `${name}: ${concerned.join(', ')}`
      : GetConfigElementInfo(name, node, config);
  });
}

/** Elements keep their id, not their place in the list. */
function changedPairs(before: unknown, after: unknown): [DocumentTree?, DocumentTree?][] {
  const byId = (list: unknown) =>
    new Map(
      (Array.isArray(list) ? list : [])
        .filter(JsonUtils.isObject)
        .map((element: DocumentTree): [unknown, DocumentTree] => [
          element['ParcelId'] ?? element['Id'] ?? element['FieldId'] ?? element['StationId'],
          element,
        ]),
    );
  const [old, now] = [byId(before), byId(after)];
  return [...new Set([...old.keys(), ...now.keys()])]
    .map((id): [DocumentTree?, DocumentTree?] => [old.get(id), now.get(id)])
    .filter(([one, other]) => !one || !other || !JsonUtils.hasSameValues(one, other).isSame);
}

const nameOf = (element: DocumentTree | undefined): string | undefined =>
  element?.['_name'] || element?.['Name'];

const changedElements = (before: unknown, after: unknown): string[] =>
  changedPairs(before, after).flatMap(([old, now]) => nameOf(now) ?? nameOf(old) ?? []);

function changedWeeks(
  before: unknown,
  after: unknown,
  document: DocumentTree,
  { Parcels, GPSDZones }: ConfigData,
): string[] {
  const { Parcels: parcels, GpsDefinedZones } = userParameters(document);
  const zones = Array.isArray(GpsDefinedZones) ? GpsDefinedZones : [];
  const areas = [...Parcels, ...GPSDZones, ...parcels, ...zones];
  const weeks = (schedule: unknown) => (schedule as DocumentTree | null)?.['ParcelSchedules'];
  return changedPairs(weeks(before), weeks(after)).flatMap(([old, now]) => {
    const id = (now ?? old)?.['ParcelId'];
    const name = nameOf(areas.find(({ ParcelId }) => ParcelId === id));
    if (!name) return [];
    const days = changedDays(old?.['Days'], now?.['Days']);
    return days.length ? `${name} (${days.join(', ')})` : name;
  });
}

/** None where all have changed. Stored weeks begin on Sunday. */
function changedDays(before: unknown, after: unknown): string[] {
  if (!Array.isArray(before) || !Array.isArray(after)) return [];
  const { WeekDays } = DateTimeUtils;
  const changed = WeekDays.filter((_, index) => {
    const stored = (index + 1) % WeekDays.length;
    return JSON.stringify(before[stored]) !== JSON.stringify(after[stored]);
  });
  if (changed.length === WeekDays.length) return [];
  return changed.map((day) => surroundings.translate(day.key, null, day.default));
}
