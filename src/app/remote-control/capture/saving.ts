import {
  ConfigurationHandler,
  ConfigurationShared,
  type GPSZoneItem,
  SchedulerShared,
} from '@app/config-model';
import { giveNumber } from '@app/gps-zones/gps-objects';
import {
  type DefinedPath,
  type GPSDefinedZone,
  type GPSNoGoZone,
  GPSZoneType,
  type GeoPoint,
} from '@app/model';

const { GPSDZ_WIRE, GPSDZ_NO_WIRE, GPSNOGOZ, GPSDEFINEDPATH } = GPSZoneType;

/**
 * For an object that the robot no longer has. What it was tied to may be gone, too: a zone without its parent becomes one
 * without wire, since nobody can choose another one in the field.
 */
export function makeAnew(item: GPSZoneItem): void {
  const { data, type } = item;
  item.id = giveNumber(data!, type!);
  if (type === GPSNOGOZ || type === GPSDEFINEDPATH) return;
  const zone = data as GPSDefinedZone;
  const handler = ConfigurationHandler.GetInstance();
  handler.dropLostNeighbors(zone, configuration());
  if (!handler.presentParent(zone, configuration())) {
    item.type = GPSDZ_NO_WIRE;
    zone.IsNoWire = false;
  }
}

/**
 * Writes a recorded border or course into the configuration, with all that a new object needs to be
 * worked on. The record may be older than the configuration: of an object that is there still,
 * everything else stays as others have left it.
 */
export function storeCoordinates({ type, data }: GPSZoneItem, coordinates: GeoPoint[]): void {
  if (!data || !type) return;
  if (type === GPSDEFINEDPATH) storePath(data as DefinedPath, coordinates);
  else if (type === GPSNOGOZ) storeNoGo(data as GPSNoGoZone, coordinates);
  else storeZone(data as GPSDefinedZone, type, coordinates);
}

const configuration = () => ConfigurationHandler.GetInstance().GetConfigData();

function storeNoGo(zone: GPSNoGoZone, coordinates: GeoPoint[]): void {
  const { GPSDNoGoZones } = configuration();
  const held = GPSDNoGoZones.find(({ Id }) => Id === zone.Id);
  if (!held) GPSDNoGoZones.push(zone);
  (held ?? zone).Coordinates = coordinates;
}

/** The newest path is the last one. */
function storePath(path: DefinedPath, coordinates: GeoPoint[]): void {
  const paths = (configuration().DefinedPaths ??= []);
  const index = paths.findIndex(({ Id }) => Id === path.Id);
  const [held] = index < 0 ? [path] : paths.splice(index, 1);
  held.Points = coordinates;
  held.PathLength = ConfigurationShared.ComputePathLengthApp(coordinates);
  paths.push(held);
}

function storeZone(zone: GPSDefinedZone, type: GPSZoneType, coordinates: GeoPoint[]): void {
  const handler = ConfigurationHandler.GetInstance();
  const config = configuration();
  const { GPSDZones, Infos, Schedule } = config;
  const hasRtk = Infos.HasGpsRtk === true;
  let held = GPSDZones.find(({ ParcelId }) => ParcelId === zone.ParcelId);
  if (held) {
    held.Validity = type !== GPSDZ_WIRE;
  } else {
    held = zone;
    // Of one that has been deleted meanwhile, the others do the work.
    zone.Percentage = 0;
    handler.checkForMissingGpsZoneDefaultAttributes(type, zone, hasRtk);
    if (hasRtk) zone.PatternEnabled = true;
    GPSDZones.push(zone);
  }
  held.Coordinates = coordinates;
  // The areas share the work, and what nobody has yet falls to this one.
  if (!held.Percentage) held.Percentage = 100 - CalculatePercentage();

  if (type === GPSDZ_NO_WIRE) {
    for (const id of held.NeighborsParcelsId ?? []) {
      const neighbor = handler.GetParcelById(id);
      if (neighbor && !neighbor.NeighborsParcelsId?.includes(held.ParcelId)) {
        (neighbor.NeighborsParcelsId ??= []).push(held.ParcelId);
      }
    }
  }
  if (!SchedulerShared.parcelHasParcelSchedule(held.ParcelId, Schedule)) {
    Schedule.ParcelSchedules.push(SchedulerShared.GetDefaultParcelSchedule(held.ParcelId));
  }
}

export const CalculatePercentage = (): number =>
  Math.min(100, ConfigurationShared.EvaluateWorkPercentage(configuration()));
