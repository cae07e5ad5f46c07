/*
 * Turns a loaded document into the values and lists that the screens edit, and writes those into
 * the document of a second ConfigData when it is to be stored. Single values travel both ways by
 * the same table, editedValues, which has a path for each field; lists are replaced as a whole.
 * Loading also works out values for display, such as the battery label, the rounded cutting height
 * and the position of the RTK base. InitialData stays as it came and decides whether an emptied
 * zone list is written.
 */
import {
  ArrayUtils,
  BooleanUtils,
  Check,
  type ConfigData,
  CoordinatesUtils,
  type DocumentTree,
  type EditedInfos,
  type FleetRobotItem,
  JsonUtils,
  type KnownInfos,
  LanguageUtils,
  type RobotModel,
  type RobotType,
  UnitSystem,
} from '@app/model';
import { editedValues } from './document/edited-parts';
import { cuttingHeads } from './document/integrity';
import { type NavigationParameters, userParameters } from './document/nodes';
import { ConfigShadowCopy } from './document/plain-copy';
import { finiteNumber } from './document/value-types';
import { surroundings } from './surroundings';

const batteryTypes: Record<number, string> = {
  4: '15Ah',
  5: '10Ah',
  7: '19.2Ah ❗',
  8: '19.2Ah',
  10: '8.5Ah',
  11: '19.0Ah',
};

/**
 * A type that isn't in the table keeps its number visible: 6 gives the word for unknown followed
 * by (6). Without a type there is only the word.
 */
function GetBatteryTypeLabelByType(type: number | null | undefined): string {
  const unknown = surroundings.translate('configurator.labels.unknown');
  if (Check.ifNull(type)) return unknown;
  return batteryTypes[type] ?? `${unknown} (${type})`;
}

/** Fills the working values and lists, which the screens edit, from the document as it is after loading. */
export function SetConfigToMetaState(
  robot: FleetRobotItem,
  config: ConfigData | null | undefined,
  type: RobotType,
  model: RobotModel,
): void {
  if (!config?.Data) return;
  // The order counts: where two of these sources have the same field, the later one wins over the
  // value that was read by its path.
  config.Infos = {
    ...readValues(config.Data),
    SerialNumber: robot.SerialNumber,
    Type: type,
    TypeName: model,
    ...readTheRest(config, type),
  };
  const user = userParameters(config.Data);
  // Has to come after Infos is filled, since it reads the base's coordinates from there and writes
  // the position back.
  if (rtkBaseOf(user)) SetAndCheckGpsCoordinates(config);

  config.Stations = ConfigShadowCopy(user.Stations);
  config.Parcels = ConfigShadowCopy(user.Parcels);
  config.Fields = ConfigShadowCopy(user.Fields);
  config.Schedule = ConfigShadowCopy(user.Schedule);
  // What the document lacks must not stay from before: the holder may have served another robot.
  config.Capabilities = copiedList(user.ForcedCapabilities) ?? [];
  config.GPSDZones = copiedList(user.GpsDefinedZones) ?? [];
  config.GPSDNoGoZones = copiedList(user.GpsNoGoZones) ?? [];
  // Unlike the lists above, this one stays undefined when the document has none. writeLists then
  // leaves the paths out instead of writing an empty list.
  config.DefinedPaths = copiedList(user.DefinedPaths);
  // Release 4.5 sets this to true and 4.4 to false. Without a release number the flag keeps the
  // value it had.
  if (Check.IsNumber(config.Infos.ReleaseBranch)) {
    config.IsSupportingEmptyArray = config.Infos.ReleaseBranch >= 4.5;
  }
}

const copiedList = <T>(list: T[] | undefined): T[] | undefined =>
  Array.isArray(list) ? ConfigShadowCopy(list) : undefined;

const rtkBaseOf = (user: NavigationParameters) =>
  user.RtkBase ?? user.GlobalNoWireSigMetaData?.RtkBase;

/** Emptied, they stay on the robot as they are. */
const neverEmptied = ['RtkBasePassword', 'RtkBaseSSID'];

function readValues(document: DocumentTree): EditedInfos {
  const infos: DocumentTree = {};
  // An optional field without a value is left out of the result; any other gets its key even when
  // the document has nothing at that path.
  for (const [field, { path, isOptional }] of editedValues) {
    const value = JsonUtils.getNodeFromPath(document, path);
    if (Check.ifValue(value) || !isOptional) infos[field] = value;
  }
  // A missing value becomes an empty text for the input field, and writeValues skips an empty one,
  // so the blank isn't written to the document.
  for (const field of neverEmptied) infos[field] ??= '';
  // Robots say "0" for no password.
  if (infos['RtkBasePassword'] === '0') infos['RtkBasePassword'] = '';
  return infos;
}

type Rest = Omit<KnownInfos, 'SerialNumber' | 'Type' | 'TypeName'>;

/**
 * The return type demands a key for each field of Rest, even where its value may be undefined, so
 * a field that is added there and forgotten here doesn't compile.
 */
function readTheRest(
  { Data, CurrentUnitSystem }: ConfigData,
  type: RobotType,
): { [Field in keyof Required<Rest>]: Rest[Field] } {
  const user = userParameters(Data);
  // The navigation and power profiles must be in the document, or reading from them throws. The
  // servo profile may be missing; its values are then null or undefined.
  const navigation = Data['NavigationProfileInstance'];
  const { BatteryType } = Data['PowerProfileInstance'];
  const servo = Data['ServoControlProfileInstance'];
  const base = rtkBaseOf(user);
  const height = finiteNumber(servo?.CurrentCuttingHeight);
  // The height is rounded down to this step: 47 becomes 45, and 2.6 becomes 2.5 in imperial units.
  // The units are those the configuration is shown in now, not those stored in the document.
  const step = CurrentUnitSystem === UnitSystem.Imperial ? 0.25 : 5;

  return {
    Language: LanguageUtils.GetLanguageInfosByCulture(user.Culture),
    Imperial: user.UnitSystem === UnitSystem.Imperial,
    TimeZone: user.Time_Zone,
    ActivationCode: user.ActivationCode,
    ImageVersion: user.ImageVersion,
    BrainVersion: user.BrainVersion,
    BatteryType,
    BatteryTypeLabel: GetBatteryTypeLabelByType(BatteryType),
    HasGpsRtk: BooleanUtils.getBoolean(navigation.HasGpsRTK),
    HasGpsRtkBasePosition: false,
    RtkBaseId: base?.Id ?? null,
    RtkBaseCoord_X: Check.number(base?.Coord_X),
    RtkBaseCoord_Y: Check.number(base?.Coord_Y),
    RtkBaseCoord_Z: Check.number(base?.Coord_Z),
    RtkBaseLatitude: null,
    RtkBaseLongitude: null,
    RtkBaseAltitude: null,
    HasVSB: BooleanUtils.getBoolean(navigation.HasVSB),
    CuttingHeadsCount: cuttingHeads[type].length,
    CuttingDiscOffsetMm: servo?.UserParameters?.CuttingDiscOffsetMm || null,
    CuttingDiscType: servo?.UserParameters?.CuttingDiscType ?? null,
    CurrentCuttingHeight:
      cuttingHeads[type].length && height !== undefined
        ? Math.floor(height / step) * step
        : undefined,
    RemoteAPIVersion: versionNumber(user.RemoteAPIVersion),
    ReleaseBranch: versionNumber(user.ReleaseBranch),
  };
}

/**
 * No text gives undefined, which means that no version is known; a text that isn't a number gives
 * 0, which counts as older than any release asked for.
 */
const versionNumber = (text: string | undefined) => (text ? (finiteNumber(text) ?? 0) : undefined);

/** Tells where the RTK base stands. A base with a coordinate of 0 has never been measured. */
function SetAndCheckGpsCoordinates({ Infos }: ConfigData): void {
  const place = [Infos.RtkBaseCoord_X, Infos.RtkBaseCoord_Y, Infos.RtkBaseCoord_Z].map((metres) =>
    Check.number(metres),
  );
  const [latitude, longitude, altitude] = CoordinatesUtils.ConvertECEFtoGPS(
    place[0],
    place[1],
    place[2],
  );
  Infos.RtkBaseLatitude = latitude;
  Infos.RtkBaseLongitude = longitude;
  Infos.RtkBaseAltitude = altitude;
  // One coordinate of 0 is enough to leave the flag false, although latitude, longitude and
  // altitude have been filled in by then.
  if (place.every((metres) => metres !== 0)) Infos.HasGpsRtkBasePosition = true;
}

/** Makes the target a copy of the source into whose document everything edited has been written. */
export function SetMetaToConfigState(source: ConfigData, target: ConfigData): void {
  target.InitialData = ConfigShadowCopy(source.InitialData);
  // Must come before the two writing steps below, which fill the gaps that withoutEditedLists
  // leaves in this copy.
  target.Data = ConfigShadowCopy(withoutEditedLists(source));
  target.InitialDescriptors = ConfigShadowCopy(source.InitialDescriptors);
  target.Descriptors = ConfigShadowCopy(source.Descriptors);
  target.CurrentUnitSystem = source.CurrentUnitSystem;
  target.IsValidated = source.IsValidated;
  target.Date = source.Date;
  target.IsSupportingEmptyArray = source.IsSupportingEmptyArray;

  writeValues(source, target.Data);
  writeLists(source, target.Data);
}

/** What is written anew in any case need not be copied first: these lists are most of a large document. */
function withoutEditedLists({ Data, GPSDZones, GPSDNoGoZones }: ConfigData): DocumentTree {
  const navigation = Data['NavigationProfileInstance'];
  const UserParameters = { ...navigation.UserParameters, Schedule: {}, Parcels: [] };
  // Zones are left out only when there are edited ones, because only then is writeLists sure to
  // write the list again.
  if (GPSDZones.length) UserParameters.GpsDefinedZones = [];
  if (GPSDNoGoZones.length) UserParameters.GpsNoGoZones = [];
  return { ...Data, NavigationProfileInstance: { ...navigation, UserParameters } };
}

function writeValues({ Infos }: ConfigData, document: DocumentTree): void {
  for (const [field, { kind, path }] of editedValues) {
    const edited = Infos[field];
    // An input field that was emptied holds no number; the robot then keeps the one it has.
    const value = kind === 'number' ? finiteNumber(edited) : edited;
    // Skipping leaves the document's own value in place, both for an emptied number and for an
    // emptied name or password of the base.
    if (Check.ifNull(value) || (value === '' && neverEmptied.includes(field))) continue;
    // Splits the path at its last dot: 'A.B.C' gives the holder 'A.B' and the name 'C'. If the
    // document has no such holder, the value is dropped and no branch is created for it.
    const end = path.lastIndexOf('.');
    const name = path.slice(end + 1);
    const holder = JsonUtils.getNodeFromPath<DocumentTree>(document, path.slice(0, end));
    // A number that came as "0900" stays that text until somebody edits it.
    if (holder && holder[name] !== edited) holder[name] = value;
  }
}

function writeLists(source: ConfigData, document: DocumentTree): void {
  const user: DocumentTree = userParameters(document);
  const onRobot = userParameters(source.InitialData);
  // With no capabilities in the working list, whatever the document has under this name stays.
  if (ArrayUtils.isNotEmpty(source.Capabilities)) {
    user['ForcedCapabilities'] = ConfigShadowCopy(source.Capabilities);
  }
  for (const name of ['Stations', 'Parcels', 'Fields'] as const) {
    user[name] = ConfigShadowCopy(source[name], true);
  }
  user['Schedule'] = ConfigShadowCopy(source.Schedule);

  // An empty list is news only to a robot that has one.
  if (source.GPSDZones.length || Array.isArray(onRobot.GpsDefinedZones)) {
    user['GpsDefinedZones'] = ConfigShadowCopy(source.GPSDZones, true);
  }
  if (source.GPSDNoGoZones.length || Array.isArray(onRobot.GpsNoGoZones)) {
    user['GpsNoGoZones'] = ConfigShadowCopy(source.GPSDNoGoZones, true);
  }
  // An empty list passes this test and is written; only a missing one leaves the document as it
  // is.
  if (source.DefinedPaths) {
    user['DefinedPaths'] = ConfigShadowCopy(source.DefinedPaths, true);
    // Paths that began as a zone bring these along.
    for (const path of user['DefinedPaths']) {
      delete path._name;
      delete path.Coordinates;
    }
  }
}
