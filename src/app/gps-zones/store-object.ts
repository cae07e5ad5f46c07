import {
  type AnyGPSObject,
  type ConfigurationHandler,
  ConfigurationShared,
  type GPSZoneItem,
  SchedulerShared,
} from '@app/config-model';
import {
  ArrayUtils,
  type ConfigData,
  type DefinedPath,
  type GPSDefinedZone,
  type GPSNoGoZone,
  GPSZoneType,
  GPSZoneUtils,
  RobotType,
} from '@app/model';

const { GPSDZ_WIRE, GPSDZ_NO_WIRE, GPSDZ_NO_WIRE_CHILD, GPSNOGOZ, GPSDEFINEDPATH } = GPSZoneType;

/** What a zone keeps when it becomes one of another kind. Everything else follows from the kind. */
const ofEveryKind = [
  'Percentage',
  'MinCycleTime',
  'MaxCycleTime',
  'BounceAngleMin',
  'BounceAngleMax',
  'StartOffsetIncrement',
  'StartOffsetMax',
  'PatternEnabled',
  'AngleOffset',
  'AngleSteps',
] as const;

const isZone = (type: GPSZoneType | null): boolean => type !== GPSNOGOZ && type !== GPSDEFINEDPATH;

/**
 * Writes an edited object into the configuration. `item` holds a draft: the record of the configuration changes here,
 * and nowhere before. `original` is the object as the editor has received it, null for a new one.
 */
export function storeObject(
  handler: ConfigurationHandler,
  item: GPSZoneItem,
  original: GPSZoneItem | null,
  fromParcel?: number,
): GPSZoneItem {
  const config = handler.GetConfigData();
  const draft = original ? withOthersChanges(handler, item, original) : (item.data as AnyGPSObject);
  if (config.Infos.Type === RobotType.Retrivo) draft.CuttingHeight = 0;
  let data: GPSZoneItem['data'];
  if (item.type === GPSDEFINEDPATH) {
    data = storePath(handler, draft as DefinedPath, fromParcel);
  } else {
    const before = original && original.type !== item.type ? takeOut(handler, original) : null;
    data = isZone(item.type)
      ? storeZone(handler, item.type, draft as GPSDefinedZone, before)
      : storeNoGoZone(handler, draft as GPSNoGoZone);
  }
  const { ParcelId, Id, _name, Name }: AnyGPSObject = data;
  return { ...item, id: ParcelId ?? Id ?? item.id, label: _name ?? Name ?? '', data };
}

/**
 * Another phone may have changed the same object since the editor received it. What nobody has edited here, the border
 * above all, is stored as the robot has it by now.
 */
function withOthersChanges(
  handler: ConfigurationHandler,
  { data: edited }: GPSZoneItem,
  { type, data: received }: GPSZoneItem,
): AnyGPSObject {
  const { ParcelId, Id }: AnyGPSObject = received!;
  const present = handler.hasGpsZone((ParcelId ?? Id)!, type!, handler.GetConfigData());
  const [before, draft] = [received, edited].map(
    (data) => ({ ...data }) as Record<string, unknown>,
  );
  for (const [field, value] of Object.entries(present ?? {})) {
    const isUntouched = JSON.stringify(draft[field]) === JSON.stringify(before[field]);
    if (field in draft && isUntouched) draft[field] = value;
  }
  return draft;
}

function storePath(
  handler: ConfigurationHandler,
  draft: DefinedPath,
  fromParcel?: number,
): DefinedPath {
  const paths = (handler.GetConfigData().DefinedPaths ??= []);
  const stored = paths.find(({ Id }) => Id === draft.Id);
  if (stored) return Object.assign(stored, draft);
  if (draft.Automatic && fromParcel !== undefined) draft.FromIds = [fromParcel];
  const path = structuredClone(draft);
  paths.push(path);
  return path;
}

interface Former {
  /** Null when it was no zone. */
  zone: GPSDefinedZone | null;
  place: number;
  schedule: ReturnType<typeof SchedulerShared.parcelHasParcelSchedule>;
}

/** Nothing of the old kind may stay: its number is the one that the form has started with. */
function takeOut(handler: ConfigurationHandler, { type, data }: GPSZoneItem): Former {
  const config = handler.GetConfigData();
  const { ParcelId, Id } = data as AnyGPSObject;
  if (type === GPSNOGOZ) {
    handler.removeGpsZone(Id!, GPSNOGOZ, config);
    return { zone: null, place: config.GPSDZones.length, schedule: null };
  }
  const held = config.GPSDZones.findIndex((zone) => zone.ParcelId === ParcelId);
  // Another phone may have deleted it.
  const place = held < 0 ? config.GPSDZones.length : held;
  const schedule = SchedulerShared.parcelHasParcelSchedule(ParcelId, config.Schedule);
  return { zone: handler.takeOutZone(ParcelId!, config) ?? null, place, schedule };
}

function storeZone(
  handler: ConfigurationHandler,
  type: GPSZoneType | null,
  draft: GPSDefinedZone,
  before: Former | null,
): GPSDefinedZone {
  const config = handler.GetConfigData();
  const { GPSDZones, Schedule } = config;
  if (type === GPSDZ_NO_WIRE_CHILD) {
    Object.assign(draft, { NeighborsParcelsId: [], NeighborsGpsPoints: [] });
  }
  let zone = GPSDZones.find(({ ParcelId }) => ParcelId === draft.ParcelId);
  const formerNeighbors = zone?.NeighborsParcelsId ?? [];
  const formerParent = zone?.ParentParcelId;
  if (zone) {
    Object.assign(zone, draft, 'Name' in zone ? { Name: draft._name } : {});
  } else {
    zone = draft;
    for (const field of ofEveryKind) {
      const value = before?.zone?.[field];
      if (value !== undefined) Object.assign(zone, { [field]: value });
    }
    const hasRtk = config.Infos.HasGpsRtk === true;
    handler.checkForMissingGpsZoneDefaultAttributes(type, zone, hasRtk);
    if (hasRtk && !before?.zone) zone.PatternEnabled = true;
    GPSDZones.splice(before?.place ?? GPSDZones.length, 0, zone);
  }
  handler.dropLostNeighbors(zone, config);
  if (type === GPSDZ_NO_WIRE) linkNeighbors(config, zone, formerNeighbors);
  if (type === GPSDZ_WIRE) ConfigurationShared.MoveGPSZone(zone, formerParent, config);
  if (!SchedulerShared.parcelHasParcelSchedule(zone.ParcelId, Schedule)) {
    Schedule.ParcelSchedules.push(
      before?.schedule ?? SchedulerShared.GetDefaultParcelSchedule(zone.ParcelId),
    );
  }
  return zone;
}

/** Neighbours name each other. */
function linkNeighbors(
  config: ConfigData,
  { ParcelId, NeighborsParcelsId = [] }: GPSDefinedZone,
  former: number[],
): void {
  for (const id of new Set([...former, ...NeighborsParcelsId])) {
    const area = GPSZoneUtils.GetParcelOrGPSZoneById(config, id);
    if (!area) continue;
    const theirs = (area.NeighborsParcelsId ??= []);
    if (!NeighborsParcelsId.includes(id)) ArrayUtils.RemoveItem(theirs, ParcelId);
    else if (!theirs.includes(ParcelId)) theirs.push(ParcelId);
  }
}

function storeNoGoZone(handler: ConfigurationHandler, draft: GPSNoGoZone): GPSNoGoZone {
  const { GPSDNoGoZones } = handler.GetConfigData();
  const stored = GPSDNoGoZones.find(({ Id }) => Id === draft.Id);
  if (stored) return Object.assign(stored, draft);
  handler.checkForMissingGpsZoneDefaultAttributes(GPSNOGOZ, draft);
  GPSDNoGoZones.push(draft);
  return draft;
}
