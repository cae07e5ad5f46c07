/*
 * Turns a map of configuration changes into readable lines for people. Each map key becomes a
 * document path again, and the last name on that path picks the label and the way the value is
 * worded. The schedule and lists are matched element by element against their old state, and the
 * names of the elements that differ follow the label, while a single value is formatted with its
 * unit or option. The old state is what the user was last shown if the change carries it, and
 * otherwise what stands in `before`.
 */
import {
  type ConfigData,
  DateTimeUtils,
  type DocumentTree,
  JsonUtils,
  LanguageUtils,
} from '@app/model';
import { type ConfigurationChanges, pathOf } from './changes';
import {
  GetConfigElementInfo,
  GetDescriptor,
  GetDescriptorValueLabel,
} from './configuration-shared';
import { nameAt } from './document/edited-parts';
import { userParameters } from './document/nodes';
import { byNumber } from './elements/by-number';
import { IsWiredGps } from './elements/gps-kinds';
import { surroundings } from './surroundings';

/**
 * Written with slashes like the keys of the changes map, because it is looked up there and not in
 * the document.
 */
const areasKey = 'Navigation/UserParameters/Parcels';

/** What people call the parts of a document that have no editor of their own to be called after. */
const names: Record<string, [key: string, english: string]> = {
  Culture: ['profile.labels.language', 'Language'],
  ForcedCapabilities: ['configurator.parameter.capabilities.label', 'Capabilities'],
  Schedule: ['configurator.changes.schedule', 'Schedule'],
  Stations: ['configurator.changes.stations', 'Stations'],
  Parcels: ['configurator.scheduler.areas', 'Areas'],
  Fields: ['configurator.changes.loops', 'Loops'],
  GpsDefinedZones: ['configurator.changes.gpsZones', 'GPS zones'],
  GpsNoGoZones: ['configurator.changes.noGoZones', 'No-go zones'],
  DefinedPaths: ['configurator.changes.paths', 'GPS paths'],
};

/**
 * One line for each thing that somebody has changed in the document `before`, with the names of the areas and days that
 * it concerns.
 */
export function changesInWords(
  changes: ConfigurationChanges,
  before: DocumentTree,
  config: ConfigData,
): string[] {
  return [...changes].flatMap(([key, { node, shown }]) => {
    const path = pathOf(key);
    const name = nameAt(path);
    const label = labelOf(name, path, config);
    const old = shown ?? JsonUtils.getNodeFromPath(before, path);
    if (name === 'Schedule') return withNames(label, changedWeeks(old, node, before, config));
    if (Array.isArray(node)) {
      const pairs = changedPairs(old, node);
      // Alone, another height inside an area is no less of a change.
      const follows = !pairs.length && name === 'GpsDefinedZones' && changes.has(areasKey);
      return follows ? [] : withNames(label, pairs.flatMap(nameOfPair));
    }
    // The line comes back starting with the raw name, so cutting `name.length` characters leaves
    // just the value part: "NormalSpeed: 0.5 m/s" gives ": 0.5 m/s", which then follows the
    // translated label. A value that is not described leaves nothing to append.
    const line = GetConfigElementInfo(name, valueInWords(name, node, path, config), config);
    return label + line.slice(name.length);
  });
}

const withNames = (label: string, concerned: string[]) =>
  concerned.length ? `${label}: ${concerned.join(', ')}` : label;

function labelOf(name: string, path: string, config: ConfigData): string {
  // Without an entry in the table, the descriptor's label serves as translation key, or the name
  // itself if there is no descriptor. The English fallback is split where a capital follows a
  // small letter, so "NormalSpeed" becomes "Normal Speed".
  const [key, english] = names[name] ?? [
    GetDescriptor(path, config)?.Label ?? name,
    name.replace(/([a-z])(?=[A-Z])/g, '$1 '),
  ];
  const label = surroundings.translate(key, null, english);
  // All cutting heads are called alike.
  const head = /^MotorMow(\d)$/.exec(name)?.[1];
  // The digit is added unless the label already ends with it, so that changes of MotorMow1 and
  // MotorMow2 can be told apart.
  return head && !label.endsWith(head) ? `${label} ${head}` : label;
}

function valueInWords(name: string, value: unknown, path: string, config: ConfigData): unknown {
  if (name === 'Culture') return LanguageUtils.GetLanguageInfosByCulture(String(value)).Name;
  if (typeof value !== 'boolean') return GetDescriptorValueLabel(value, path, config);
  return value
    ? surroundings.translate('global.state.on', null, 'On')
    : surroundings.translate('global.state.off', null, 'Off');
}

function changedPairs(before: unknown, after: unknown): [DocumentTree?, DocumentTree?][] {
  const [old, now] = [byNumber(before), byNumber(after)];
  // The union of the ids keeps removed and added elements. With ids 1 and 2 before and 2 and 3
  // after, 1 comes as [old, undefined], 3 as [undefined, new], and 2 stays in only if its own
  // values differ. Old ids come first, then new ones.
  return [...new Set([...old.keys(), ...now.keys()])]
    .map((id): [DocumentTree?, DocumentTree?] => [old.get(id), now.get(id)])
    .filter(
      ([one, other]) => !one || !other || !JsonUtils.hasSameValues(own(one), own(other)).isSame,
    );
}

/** What is edited in the element itself: a zone inside an area is cut like that area. */
const own = (element: DocumentTree): DocumentTree =>
  IsWiredGps(element) ? { ...element, CuttingHeight: null, CuttingHeadsDisabled: null } : element;

function nameOf(element: DocumentTree | undefined): string | undefined {
  const capability = element?.['Name'];
  return (
    element?.['_name'] ||
    (capability &&
      surroundings.translate(`configurator.parameter.${capability}.label`, null, capability))
  );
}

/**
 * The new name wins, so a renamed element appears under what it is called now, and a removed one
 * falls back to its old name. Without either, the empty array vanishes in `flatMap`.
 */
const nameOfPair = ([old, now]: [DocumentTree?, DocumentTree?]): string | [] =>
  nameOf(now) ?? nameOf(old) ?? [];

function changedWeeks(
  before: unknown,
  after: unknown,
  document: DocumentTree,
  { Parcels, GPSDZones }: ConfigData,
): string[] {
  const { Parcels: parcels, GpsDefinedZones } = userParameters(document);
  const zones = Array.isArray(GpsDefinedZones) ? GpsDefinedZones : [];
  // The first match wins, so the names in the working configuration go before those in the old
  // document. The latter are still needed for an area that has since been removed.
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
    // With seven days, index 0 reads stored entry 1 and index 6 wraps round to entry 0.
    const stored = (index + 1) % WeekDays.length;
    return JSON.stringify(before[stored]) !== JSON.stringify(after[stored]);
  });
  if (changed.length === WeekDays.length) return [];
  return changed.map((day) => surroundings.translate(day.key, null, day.default));
}
