import {
  ConfigurationHandler,
  ConfigurationShared,
  type GPSZoneItem,
  SchedulerShared,
} from '@app/config-model';
import {
  type DefinedPath,
  type GPSDefinedZone,
  type GPSNoGoZone,
  GPSZoneType,
  type GeoPoint,
} from '@app/model';

const { GPSDZ_WIRE, GPSDZ_NO_WIRE, GPSNOGOZ, GPSDEFINEDPATH } = GPSZoneType;

/** Writes a recorded border or course into the configuration, with all that a new object needs to be worked on. */
export function storeCoordinates({ type, data }: GPSZoneItem, coordinates: GeoPoint[]): void {
  if (!data || !type) return;
  if (type === GPSDEFINEDPATH) storePath(data as DefinedPath, coordinates);
  else if (type === GPSNOGOZ) storeNoGo(data as GPSNoGoZone, coordinates);
  else storeZone(data as GPSDefinedZone, type, coordinates);
}

const configuration = () => ConfigurationHandler.GetInstance().GetConfigData();

/** Usually the record is the configuration's own. One from before the last reading has to be brought back into it. */
function storeNoGo(zone: GPSNoGoZone, coordinates: GeoPoint[]): void {
  const { GPSDNoGoZones } = configuration();
  zone.Coordinates = coordinates;
  const held = GPSDNoGoZones.find(({ Id }) => Id === zone.Id);
  if (held) Object.assign(held, zone);
  else GPSDNoGoZones.push(zone);
}

/** The newest path is the last one. */
function storePath(path: DefinedPath, coordinates: GeoPoint[]): void {
  const paths = (configuration().DefinedPaths ??= []);
  path.Points = coordinates;
  const index = paths.findIndex(({ Id }) => Id === path.Id);
  const [held] = index < 0 ? [path] : paths.splice(index, 1);
  paths.push(Object.assign(held, path));
}

function storeZone(zone: GPSDefinedZone, type: GPSZoneType, coordinates: GeoPoint[]): void {
  const handler = ConfigurationHandler.GetInstance();
  const config = configuration();
  const { GPSDZones, Infos, Schedule } = config;
  const hasRtk = Infos.HasGpsRtk === true;
  zone.Coordinates = coordinates;
  let held = GPSDZones.find(({ ParcelId }) => ParcelId === zone.ParcelId);
  if (held) {
    Object.assign(held, zone);
    held.Validity = type !== GPSDZ_WIRE;
  } else {
    held = zone;
    handler.checkForMissingGpsZoneDefaultAttributes(type, zone, hasRtk);
    if (hasRtk) zone.PatternEnabled = true;
    GPSDZones.push(zone);
  }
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
