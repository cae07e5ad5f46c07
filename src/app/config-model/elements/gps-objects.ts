/*
 * Looks up and changes the GPS objects of a configuration: zones, no-go zones and defined paths.
 * Some functions copy cutting settings from a parent or neighbour onto a zone, others take records
 * out together with what refers to them, and others keep neighbour lists in step or pick out
 * borders still to be confirmed. They share no state but the ConfigData passed in, whose records
 * they alter in place. Links such as Field and _fromParcelId are read as ProcessData left them, so
 * it has to run on the config first.
 */
import {
  ArrayUtils,
  type ConfigData,
  type DropPoint,
  type GPSDefinedZone,
  GPSZoneType,
  GPSZoneUtils,
  type ParcelRecord,
} from '@app/model';
import { HandOnGPSVirtualWire } from '../configuration-shared';
import { metricDefault } from '../parameters/unit-conversion';
import { removeParcelScheduleId } from '../schedule/scheduler-shared';
import {
  type AnyGPSObject,
  type GPSObject,
  type GPSZoneItem,
  IsWiredGps,
  type NoWireFamily,
} from './gps-kinds';

const { GPSDZ_WIRE, GPSDZ_NO_WIRE, GPSDZ_NO_WIRE_CHILD, GPSNOGOZ, GPSDEFINEDPATH } = GPSZoneType;

// What a zone takes from its parent or its neighbour

type Area = ParcelRecord | GPSDefinedZone;

/** What an area hands on to a zone; the choice "none" of the screens is one with nothing but an id. */
type Cutting = Pick<GPSDefinedZone, 'ParcelId'> &
  Partial<Pick<GPSDefinedZone, 'Percentage' | 'CuttingHeight' | 'CuttingHeadsDisabled'>>;

/** A new zone has no share of the work yet; it is cut like the area it belongs to. */
function copyCutting(zone: GPSDefinedZone, from: Cutting): void {
  // Testing for the key and not its value lets a source with nothing but an id leave the zone's
  // own settings alone. A source with 80 percent and a height of 60 gives the zone 0 percent and
  // 60.
  if (Object.hasOwn(from, 'Percentage')) zone.Percentage = 0;
  if (Object.hasOwn(from, 'CuttingHeight')) zone.CuttingHeight = from.CuttingHeight;
  if (Object.hasOwn(from, 'CuttingHeadsDisabled')) {
    zone.CuttingHeadsDisabled = from.CuttingHeadsDisabled;
  }
}

export function CopyGPSDZAttributesFromParent(zone: GPSDefinedZone, parent: Area): GPSDefinedZone {
  zone.ParentParcelId = parent.ParcelId;
  copyCutting(zone, parent);
  return zone;
}

export function SetGPSDZAttributesFromParent(
  zone: GPSDefinedZone,
  parcel: ParcelRecord | null | undefined,
): GPSDefinedZone {
  // Field, IsBusyLoop and HasParcels are derived by ProcessData. An area without a field, or one
  // in a busy loop, hands on nothing and the zone comes back untouched.
  const field = parcel?.HasField ? parcel.Field : undefined;
  return zone && parcel && field && !field.IsBusyLoop && field.HasParcels
    ? CopyGPSDZAttributesFromParent(zone, parcel)
    : zone;
}

export function SetGPSDZAttributesFromNoWireParent(
  zone: GPSDefinedZone,
  parent: GPSDefinedZone | null | undefined,
): GPSDefinedZone {
  // A GPS zone as parent belongs to no field, so there is no field to check here.
  return zone && parent ? CopyGPSDZAttributesFromParent(zone, parent) : zone;
}

/** A neighbour with the id -1 stands for "none". */
export function SetGPSDZAttributesFromNeighbor(
  config: ConfigData,
  zone: GPSDefinedZone,
  neighbor: Cutting | null | undefined,
): GPSDefinedZone {
  if (!zone || !neighbor) return zone;
  // There is no record to copy from, so the cutting height falls back to the default. This returns
  // before the neighbour list is written, since -1 must not end up in it as an id.
  if (neighbor.ParcelId === -1) {
    return Object.assign(zone, {
      Percentage: 0,
      CuttingHeight: metricDefault('CuttingHeight', config),
      CuttingHeadsDisabled: false,
    });
  }
  // Replaces the whole list with this one neighbour. The neighbour's own list is not touched here,
  // unlike in addNeighborParcel.
  zone.NeighborsParcelsId = [neighbor.ParcelId];
  copyCutting(zone, neighbor);
  return zone;
}

// Finding and removing

export function hasGpsZone(
  id: number,
  kind: GPSZoneType,
  config: ConfigData,
): GPSObject | undefined {
  // No-go zones and paths are found by Id, zones by ParcelId. The three zone kinds share one list,
  // so a match does not prove that the zone is of the kind asked for.
  switch (kind) {
    case GPSNOGOZ:
      return config.GPSDNoGoZones.find((zone) => zone.Id === id);
    case GPSDEFINEDPATH:
      return config.DefinedPaths?.find((path) => path.Id === id);
    case GPSDZ_WIRE:
    case GPSDZ_NO_WIRE:
    case GPSDZ_NO_WIRE_CHILD:
      return config.GPSDZones.find((zone) => zone.ParcelId === id);
    default:
      return undefined;
  }
}

export function removeGpsZone(
  id: number,
  kind: GPSZoneType.GPSDZ_NO_WIRE,
  config: ConfigData,
): NoWireFamily;
export function removeGpsZone(
  id: number,
  kind: Exclude<GPSZoneType, GPSZoneType.GPSDZ_NO_WIRE>,
  config: ConfigData,
): GPSObject[];
export function removeGpsZone(
  id: number,
  kind: GPSZoneType,
  config: ConfigData,
): GPSObject[] | NoWireFamily;
export function removeGpsZone(
  id: number,
  kind: GPSZoneType,
  config: ConfigData,
): GPSObject[] | NoWireFamily {
  const { GPSDZones } = config;
  // This branch takes nothing out of the config. It gathers the zone and its children in two new
  // lists, and GPSDZones stays as it is.
  if (kind === GPSDZ_NO_WIRE) {
    return {
      [GPSDZ_NO_WIRE]: GPSDZones.filter((zone) => zone.ParcelId === id),
      [GPSDZ_NO_WIRE_CHILD]: GPSDZones.filter((zone) => zone.ParentParcelId === id),
    };
  }
  // These kinds also have working times, neighbours and a virtual wire to settle, which
  // takeOutZone does.
  if (kind === GPSDZ_WIRE || kind === GPSDZ_NO_WIRE_CHILD) {
    const zone = takeOutZone(id, config);
    return zone ? [zone] : [];
  }
  const record = hasGpsZone(id, kind, config);
  if (!record) return [];
  // The record sits in one of these two lists, so trying both spares another look at the kind. A
  // config without DefinedPaths gets a throwaway list.
  const lists: GPSObject[][] = [config.GPSDNoGoZones, config.DefinedPaths ?? []];
  for (const list of lists) ArrayUtils.RemoveItem(list, record);
  return [record];
}

/**
 * Whatever its kind: a zone goes with its working times, no area keeps it as a neighbour, and another one guides the
 * robot where it did.
 */
export function takeOutZone(id: number, config: ConfigData): GPSDefinedZone | undefined {
  const { GPSDZones, Parcels } = config;
  // Comes before the search, so working times under this id go even when no zone has it.
  removeParcelScheduleId(id, config);
  const zone = GPSDZones.find(({ ParcelId }) => ParcelId === id);
  if (!zone) return undefined;
  for (const area of [...Parcels, ...GPSDZones]) {
    // Areas without a list are passed over and do not gain an empty one. With id 100, [1, 100, 2]
    // becomes [1, 2].
    if (Array.isArray(area.NeighborsParcelsId)) {
      area.NeighborsParcelsId = area.NeighborsParcelsId.filter((neighbor) => neighbor !== id);
    }
  }
  // The zone is off the list before its virtual wire is handed on, so GPSDZones no longer holds it
  // during that call.
  ArrayUtils.RemoveItem(GPSDZones, zone);
  HandOnGPSVirtualWire(zone, zone.ParentParcelId, config);
  return zone;
}

export function removeDroppoint(point: DropPoint, config: ConfigData): void {
  const points = GPSZoneUtils.GetParcelOrGPSZoneById(
    config,
    point._fromParcelId as number,
  )?.NeighborsGpsPoints;
  if (!ArrayUtils.isNotEmpty(points) || !config.Droppoints.includes(point)) return;
  // Compares by values, so an equal copy of the point is found too. If several are equal, the
  // first one goes.
  const same = points.findIndex((other) =>
    (['ParcelId', 'Heading', 'Latitude', 'Longitude'] as const).every(
      (field) => other[field] === point[field],
    ),
  );
  // Without this test an index of -1 would make splice remove the last point.
  if (same >= 0) points.splice(same, 1);
  ArrayUtils.RemoveItem(config.Droppoints, point);
}

/** Others may have deleted what a zone is tied to. Once it has a new number, that may be the one of its former parent. */
const othersThan = ({ ParcelId }: GPSDefinedZone, { Parcels, GPSDZones }: ConfigData): Area[] =>
  [...Parcels, ...GPSDZones].filter((area) => area.ParcelId !== ParcelId);

/**
 * ParentParcelId tells a GPS zone from a parcel. A wired GPS zone is refused as a parent even if
 * its id matches; a parcel or a zone without wire is accepted.
 */
export const presentParent = (zone: GPSDefinedZone, config: ConfigData): Area | undefined =>
  othersThan(zone, config).find(
    (area) =>
      area.ParcelId === zone.ParentParcelId && !('ParentParcelId' in area && IsWiredGps(area)),
  );

export function dropLostNeighbors(zone: GPSDefinedZone, config: ConfigData): void {
  // The zone itself is left out, so its own id counts as lost too. If area 1 is the only other
  // one, zone 101 with the neighbours [1, 101, 7] keeps [1].
  const areas = othersThan(zone, config);
  const isThere = (id: number) => areas.some(({ ParcelId }) => ParcelId === id);
  const { NeighborsParcelsId: ids, NeighborsGpsPoints: points } = zone;
  if (ids) zone.NeighborsParcelsId = ids.filter(isThere);
  if (points) zone.NeighborsGpsPoints = points.filter(({ ParcelId }) => isThere(ParcelId));
}

// Neighbours name each other

export function addNeighborParcel(zone: Area, parcels: Area[], config: ConfigData): void {
  for (const { ParcelId } of parcels) {
    const neighbors = (zone.NeighborsParcelsId ??= []);
    // An id that is listed already is skipped entirely, including the entry on the other side.
    if (neighbors.includes(ParcelId)) continue;
    neighbors.push(ParcelId);
    // Looked up again by id so that the entry lands on the record in the config, even if the
    // caller passed a copy.
    const other = GPSZoneUtils.GetParcelOrGPSZoneById(config, ParcelId);
    if (other && !other.NeighborsParcelsId?.includes(zone.ParcelId)) {
      (other.NeighborsParcelsId ??= []).push(zone.ParcelId);
    }
  }
}

export function removeNeighborParcel(zone: Area, parcel: Area, config: ConfigData): void {
  // The other side is changed only if this side really lost the entry.
  if (!ArrayUtils.RemoveItem(zone.NeighborsParcelsId ?? [], parcel.ParcelId)) return;
  const other = GPSZoneUtils.GetParcelOrGPSZoneById(config, parcel.ParcelId);
  ArrayUtils.RemoveItem(other?.NeighborsParcelsId ?? [], zone.ParcelId);
}

// Borders that the robot has not driven along yet

export function hasInvalidGPSBorders(items: GPSZoneItem[]): GPSZoneItem[] {
  // Validity has to be exactly false, so an object without the flag is not reported. No-go zones
  // count whatever their share of work; other zones need a Percentage above 0, and a missing one
  // becomes NaN and fails.
  return items.filter(({ type, data }) => {
    if (type === GPSDZ_WIRE || type === GPSDZ_NO_WIRE_CHILD) return false;
    const { Validity, Coordinates, Percentage }: AnyGPSObject = data ?? {};
    return (
      Validity === false &&
      ArrayUtils.isNotEmpty(Coordinates) &&
      (type === GPSNOGOZ || Number(Percentage) > 0)
    );
  });
}
