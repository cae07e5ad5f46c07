/*
 * Derives from the raw lists of a configuration what the screens need: links between stations,
 * areas, fields and zones, their kinds, names and box ids, and one list of drop points.
 * ProcessData first builds an index by id and then runs its steps in a fixed order, since later
 * ones read what earlier ones wrote onto the records. The results are stored on the records
 * themselves, and the returned index points to those same records. Replacing a record or list in
 * the config therefore calls for another run.
 */
import {
  ArrayUtils,
  Check,
  type ConfigData,
  type DropPoint,
  type FieldRecord,
  type GPSDefinedZone,
  type GPSNoGoZone,
  GPSZoneType,
  JsonUtils,
  type ParcelRecord,
  RobotType,
} from '@app/model';
import { isUntouched, takeOver } from '../document/received';
import { surroundings } from '../surroundings';
import { getGpsType, type GPSZoneItem, IsWiredGps } from './gps-kinds';
import { CheckGPSZonesCoordinates } from './rings';

/** The records of the working lists by their ids, and the GPS objects as the screens list them. */
export interface ElementIndex {
  /**
   * Holds parcels only; the id of a GPS zone finds nothing here. If two parcels shared an id, the
   * later one would win.
   */
  parcelsById: Map<number, ParcelRecord>;
  fieldsById: Map<number, FieldRecord>;
  gpsdzById: Map<number, GPSDefinedZone>;
  gpsnogoById: Map<number, GPSNoGoZone>;
  /**
   * Zones come before no-go zones. Each item refers to the record itself, but its label is the
   * name at the time of the run.
   */
  GPSZoneItems: GPSZoneItem[];
}

/** Stations that were placed by hand have the highest ids; the others guide the robot in by radio. */
const lastDecawaveId = 2 ** 32 - 10;
const maxAngleSteps = 4;

/**
 * Links the records of the working lists to one another, tells their kinds and repairs the borders of zones. Can run
 * after every edit: it derives everything anew, and finds nothing to repair twice.
 */
export function ProcessData(config: ConfigData): ElementIndex {
  const index = CreateDictionaries(config);
  AssociateParcelsAndFields(config, index);
  // Empties the station lists of the areas, so it has to run before the stations enter themselves
  // there.
  PreprocessParcelsStartZones(config, index);
  PreprocessStationsData(config, index);
  // Needs HasNeighbors and ConnectedStations from the steps above, and the box ids below need the
  // loop flags it sets.
  CheckFieldsType(config);
  IdentifyBoxElements(config, index);
  CheckGPSDefinedZones(config, index);
  CheckGPSDroppoints(config);
  CheckGPSZoneTye(config);
  CheckGPSZonesCoordinates(config.GPSDZones);
  CheckGPSZonesCoordinates(config.GPSDNoGoZones);
  return index;
}

function CreateDictionaries(config: ConfigData): ElementIndex {
  const item = (
    id: number,
    data: GPSDefinedZone | GPSNoGoZone,
    type: GPSZoneType | null,
  ): GPSZoneItem => ({ id, label: data._name as string, data, editable: false, type });

  return {
    parcelsById: new Map(config.Parcels.map((parcel) => [parcel.ParcelId, parcel])),
    fieldsById: new Map(config.Fields.map((field) => [field.FieldId, field])),
    gpsdzById: new Map(config.GPSDZones.map((zone) => [zone.ParcelId, zone])),
    gpsnogoById: new Map(config.GPSDNoGoZones.map((zone) => [zone.Id, zone])),
    GPSZoneItems: [
      ...config.GPSDZones.map((zone) => item(zone.ParcelId, zone, getGpsType(zone))),
      ...config.GPSDNoGoZones.map((zone) => item(zone.Id, zone, GPSZoneType.GPSNOGOZ)),
    ],
  };
}

/** What is a record in a list that may be missing. */
const records = <T extends object>(list: T[] | undefined): T[] =>
  Array.isArray(list) ? list.filter(JsonUtils.isObject) : [];

/** The records that a list of ids names; ids of nothing are passed over. */
const named = <T>(ids: number[] | undefined, byId: Map<number, T>): T[] =>
  ArrayUtils.isNotEmpty(ids) ? ids.map((id) => byId.get(id)).filter(Check.ifValue) : [];

function AssociateParcelsAndFields(config: ConfigData, { parcelsById }: ElementIndex): void {
  // Clears the links of an earlier run. Otherwise an area whose field no longer names it would
  // still have HasField set.
  for (const parcel of config.Parcels) delete parcel.Field;
  for (const field of config.Fields) {
    field.HasParcels = ArrayUtils.isNotEmpty(field.ParcelsId);
    // HasParcels goes by the raw ids and Parcels by those that were found, so the flag can be true
    // while this list is empty.
    field.Parcels = named(field.ParcelsId, parcelsById);
    // An area named by several fields ends up with the last of them.
    for (const parcel of field.Parcels) parcel.Field = field;
  }
  for (const parcel of config.Parcels) {
    parcel.HasField = !!parcel.Field;
    parcel.HasNeighbors = ArrayUtils.isNotEmpty(parcel.NeighborsParcelsId);
    // Neighbours that are GPS zones are missing here, though they count for HasNeighbors.
    parcel.NeighborsParcels = named(parcel.NeighborsParcelsId, parcelsById);
  }
}

/**
 * Falls back for an id that is no number, one that names no parcel, and a parcel with an empty
 * name.
 */
const nameOf = (id: unknown, otherwise: string, { parcelsById }: ElementIndex): string =>
  (Check.IsNumber(id) && parcelsById.get(id)?._name) || otherwise;

function PreprocessParcelsStartZones(config: ConfigData, index: ElementIndex): void {
  for (const parcel of config.Parcels) {
    // Starting from an empty list keeps a second run from listing each station twice.
    parcel.ConnectedStations = [];
    parcel.HasConnectedStations = false;
    parcel.HasStartZones = ArrayUtils.isNotEmpty(parcel.StartZones);
    for (const zone of records(parcel.StartZones)) {
      zone.FromParcelName = nameOf(zone.FromParcel, 'Default', index);
    }
  }
}

function PreprocessStationsData(config: ConfigData, index: ElementIndex): void {
  for (const station of config.Stations) {
    // The limit is 4294967286: that id is still Decawave, and 4294967287 is manual.
    const isManual = station.StationId > lastDecawaveId;
    station.StationType = isManual ? 'Manual' : 'Decawave';
    station.StationTypeLabel = surroundings.translate(
      `configurator.station.labels.${isManual ? 'manualStation' : 'decawaveStation'}`,
    );
    station.IsDecawaveStation = !isManual;

    const attributes = station.StationAttributes;
    // A station without attributes counts as charging; once there are attributes, Charge has to be
    // exactly true.
    station._charge = attributes ? attributes.Charge === true : true;
    station._drop = config.Infos.Type === RobotType.Retrivo && attributes?.BallsDischarge === true;
    // Gives "c" for charging, "cd" for charging and taking balls, and "d" for every station that
    // does not charge.
    station._icon = station._charge ? `c${station._drop ? 'd' : ''}` : 'd';

    station.HasConnectedParcels = ArrayUtils.isNotEmpty(station.ConnectedParcelsId);
    station.ConnectedParcels = named(station.ConnectedParcelsId, index.parcelsById);
    for (const parcel of station.ConnectedParcels) {
      parcel.ConnectedStations?.push(station);
      parcel.HasConnectedStations = true;
    }

    station.HasStartZones = ArrayUtils.isNotEmpty(station.StartZones);
    for (const zone of records(station.StartZones)) {
      zone.ForParcelName = nameOf(zone.ForParcel, 'Any', index);
    }
    const busy = station.BusyFieldId;
    // A missing or negative id gives null, while an id that no field has gives undefined.
    station.BusyField = Check.ifValue(busy) && busy >= 0 ? index.fieldsById.get(busy) : null;
  }
}

/** A loop of wire leads the robot somewhere; its first area tells whether there is anything to mow on the way. */
function CheckFieldsType(config: ConfigData): void {
  for (const field of config.Fields) {
    const first = field.Parcels?.[0];
    // A loop needs all three: a manual station at its first area, UseTrackBorder exactly false,
    // and a neighbour. A missing UseTrackBorder is not enough.
    field.IsLoop =
      !!first?.ConnectedStations?.some((station) => !station.IsDecawaveStation) &&
      first.UseTrackBorder === false &&
      first.HasNeighbors === true;
    field.IsMowedLoop = field.IsLoop && Number(first?.Percentage) > 0;
    // A ball collector's field that names no areas at all is its busy loop.
    field.IsBusyLoop = !field.HasParcels && config.Infos.Type === RobotType.Retrivo;
  }
}

function IdentifyBoxElements(config: ConfigData, { parcelsById }: ElementIndex): void {
  const number = <T extends { _num?: number; _boxid?: string }>(
    records: T[],
    prefix: (record: T) => string,
  ) =>
    records.forEach((record, index) => {
      // The number is the place in the list, so removing a record renumbers those after it on the
      // next run.
      record._num = index + 1;
      record._boxid = `${prefix(record)}${record._num}`;
    });
  number(config.Stations, ({ IsDecawaveStation }) => (IsDecawaveStation ? 'DS' : 'MS'));
  number(config.Parcels, () => 'P');
  number(config.GPSDZones, () => 'GDZ');
  number(config.GPSDNoGoZones, () => 'GPSNOGO');

  // Loops, busy loops and other fields are counted apart.
  const ranks = { B: 0, L: 0, F: 0 };
  config.Fields.forEach((field, index) => {
    field._num = index + 1;
    // Busy comes first. The rank goes up before it is used, so two plain fields and a loop become
    // F1, F2 and L1, while the _num of the loop is 3.
    const kind = field.IsBusyLoop ? 'B' : field.IsLoop ? 'L' : 'F';
    field._boxid = `${kind}${++ranks[kind]}`;
  });

  for (const parcel of config.Parcels) parcel.ConnectedGPSDZ = [];
  for (const zone of config.GPSDZones) {
    // Zones whose parent is another GPS zone find no parcel here and are passed over.
    parcelsById.get(zone.ParentParcelId as number)?.ConnectedGPSDZ?.push(zone);
  }
  for (const parcel of config.Parcels) {
    parcel.HasConnectedGPSDZ = ArrayUtils.isNotEmpty(parcel.ConnectedGPSDZ);
  }
}

/**
 * Zones inside a wired area are cut at its height. One that came with another keeps it until
 * somebody changes either.
 */
function CheckGPSDefinedZones(config: ConfigData, { parcelsById }: ElementIndex): void {
  for (const zone of config.GPSDZones) {
    zone._wired = IsWiredGps(zone);
    // Zones without wire get no parent here, which rules them out of the condition below.
    const parent = zone._wired ? parcelsById.get(zone.ParentParcelId as number) : undefined;
    // The height is taken over once either record is no longer untouched. If somebody sets the
    // parent from 50 to 70, a zone at 50 follows to 70; a zone edited on its own goes back to the
    // height of its parent. Ball collectors are left out.
    if (
      Check.ifValue(parent?.CuttingHeight) &&
      Check.ifValue(zone.CuttingHeight) &&
      config.Infos.Type !== RobotType.Retrivo &&
      ![parent, zone].every((area) => isUntouched(area, 'CuttingHeight'))
    ) {
      takeOver(zone, 'CuttingHeight', parent);
    }
    // Shortens the list in place: [0, 1, 2, 3, 4, 5] becomes [0, 1, 2, 3], and a list of up to
    // four steps stays as it is.
    if (Array.isArray(zone.AngleSteps)) zone.AngleSteps.splice(maxAngleSteps);
  }
}

function CheckGPSDroppoints(config: ConfigData): void {
  // Writes the links onto the points themselves, so Droppoints holds the same objects as the lists
  // of stations and areas.
  const mark = (
    points: DropPoint[] | undefined,
    links: (point: DropPoint) => Partial<DropPoint>,
  ): DropPoint[] => records(points).map((point) => Object.assign(point, links(point)));

  // The area of a landing point counts as its origin, and the station number starts at 1 to agree
  // with _num.
  const landings = config.Stations.flatMap((station, index) =>
    mark(station.GpsLandingZones, ({ ParcelId }) => ({
      _fromParcelId: ParcelId,
      _toParcelId: -1,
      _stationNum: index + 1,
    })),
  );
  // A crossing leads from the area that lists it to the area its ParcelId names.
  const crossings = [...config.Parcels, ...config.GPSDZones].flatMap((area) =>
    mark(area.NeighborsGpsPoints, ({ ParcelId }) => ({
      _fromParcelId: area.ParcelId,
      _toParcelId: ParcelId,
      _stationNum: -1,
    })),
  );
  config.Droppoints = [...landings, ...crossings];
  config.HasDroppoints = config.Droppoints.length > 0;
  config.IsStationDroppoints = landings.length > 0;
}

function CheckGPSZoneTye(config: ConfigData): void {
  // An unknown kind is null from getGpsType but is stored as undefined.
  for (const zone of config.GPSDZones) zone.type = getGpsType(zone) ?? undefined;
  for (const zone of config.GPSDNoGoZones) zone.type = GPSZoneType.GPSNOGOZ;
}
