import {
  ArrayUtils,
  BooleanUtils,
  Check,
  type ConfigData,
  type ConfigInfos,
  CoordinatesUtils,
  type DocumentTree,
  type FleetRobotItem,
  LanguageUtils,
  type RobotModel,
  RobotType,
  UnitSystem,
} from '@app/model';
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
  config.Infos = {
    SerialNumber: robot.SerialNumber,
    Type: type,
    TypeName: model,
    ...readInfos(config, type),
  };
  const user = userParameters(config.Data);
  if (rtkBaseOf(user)) SetAndCheckGpsCoordinates(config);

  config.Stations = ConfigShadowCopy(user.Stations);
  config.Parcels = ConfigShadowCopy(user.Parcels);
  config.Fields = ConfigShadowCopy(user.Fields);
  config.Schedule = ConfigShadowCopy(user.Schedule);
  // What the document lacks must not stay from before: the holder may have served another robot.
  config.Capabilities = copiedList(user.ForcedCapabilities) ?? [];
  config.GPSDZones = copiedList(user.GpsDefinedZones) ?? [];
  config.GPSDNoGoZones = copiedList(user.GpsNoGoZones) ?? [];
  config.DefinedPaths = copiedList(user.DefinedPaths);
  if (Check.IsNumber(config.Infos.ReleaseBranch)) {
    config.IsSupportingEmptyArray = config.Infos.ReleaseBranch >= 4.5;
  }
}

const copiedList = <T>(list: T[] | undefined): T[] | undefined =>
  Array.isArray(list) ? ConfigShadowCopy(list) : undefined;

const rtkBaseOf = (user: NavigationParameters) =>
  user.RtkBase ?? user.GlobalNoWireSigMetaData?.RtkBase;

function readInfos(config: ConfigData, type: RobotType): ConfigInfos {
  const { Data, CurrentUnitSystem } = config;
  const user = userParameters(Data);
  const safety = Data['SafetyProfileInstance'].UserParameters;
  const power = Data['PowerProfileInstance'];
  const servo = Data['ServoControlProfileInstance'];
  const base = rtkBaseOf(user);
  const head = (number: number): boolean | null =>
    cuttingHeads[type].includes(number)
      ? Data[`MotorMow${number}ProfileInstance`].ProfileEnabled
      : null;

  const infos: ConfigInfos = {
    RobotName: user.RobotName,
    Language: LanguageUtils.GetLanguageInfosByCulture(user.Culture),
    Imperial: user.UnitSystem === UnitSystem.Imperial,
    Culture: user.Culture,
    TimeZone: user.Time_Zone,
    PINCodeActivated: user.PINCodeActivated,
    PINCode: safety.PINCode,
    ActivationCode: user.ActivationCode,
    ImageVersion: user.ImageVersion,
    BrainVersion: user.BrainVersion,
    BatteryType: power.BatteryType,
    BatteryTypeLabel: GetBatteryTypeLabelByType(power.BatteryType),
    BatteryCellVoltageNeedChargeLevel: power.UserParameters.BatteryCellVoltageNeedChargeLevel,
    PhotoVoltaicMode: user.PhotoVoltaicMode,
    HasGpsRtk: BooleanUtils.getBoolean(Data['NavigationProfileInstance'].HasGpsRTK),
    HasGpsRtkBasePosition: false,
    RtkBaseId: base?.Id ?? null,
    RtkBaseCoord_X: Check.number(base?.Coord_X),
    RtkBaseCoord_Y: Check.number(base?.Coord_Y),
    RtkBaseCoord_Z: Check.number(base?.Coord_Z),
    RtkBaseLatitude: null,
    RtkBaseLongitude: null,
    RtkBaseAltitude: null,
    HasVSB: BooleanUtils.getBoolean(Data['NavigationProfileInstance'].HasVSB),
    BaseNavId: user.BaseNavId,
    BaseVsbId: user.BaseVsbId,
    RtkConnection: user.RtkConnection,
    RtkBasePassword: user.RtkBasePwd && user.RtkBasePwd !== '0' ? user.RtkBasePwd : '',
    RtkBaseSSID: user.RtkBaseSsid ?? '',
    CuttingHead1: head(1),
    CuttingHead2: head(2),
    CuttingHead3: head(3),
    CuttingHead4: head(4),
    CuttingHead5: head(5),
    CuttingHeadsCount: cuttingHeads[type].length,
    CuttingDiscOffsetMm: servo?.UserParameters?.CuttingDiscOffsetMm || null,
    CuttingDiscType: servo?.UserParameters?.CuttingDiscType ?? null,
    MinWorkTemperature: power.UserParameters.MinWorkTemperature,
    NormalSpeed: user.NormalSpeed,
    WireBounceForwardDistance: user.WireBounceForwardDistance,
    AnticipatedShutdownActive: user.AnticipatedShutdownActive,
    AnticipatedShutdownDelay: user.AnticipatedShutdownDelay,
    IdleToSleepShutdownDelay: user.IdleToSleepShutdownDelay,
  };

  // Screens show a row only when its member is here, so what a robot does not have must be absent, not undefined.
  const height = finiteNumber(servo?.CurrentCuttingHeight);
  const step = CurrentUnitSystem === UnitSystem.Imperial ? 0.25 : 5;
  const optional: ConfigInfos = {
    ForceGpsReturnSupport: user.ForceGpsReturnSupport,
    DebugMenuEnabled: user.DebugMenuEnabled,
    DeactivateSonar: Data['Sonar0ProfileInstance']?.UserParameters?.DeactivateSonar,
    ActiveCoilTrack: Data['Coil0ProfileInstance'].UserParameters.ActiveCoilTrack,
    UserMaxTrack: safety.UserMaxTrack,
    MaxNumShortCycles: user.MaxNumShortCycles,
    AdaptiveCuttingHeightEnabled: user.AdaptiveCuttingHeightEnabled,
    CurrentCuttingHeight:
      cuttingHeads[type].length && height !== undefined
        ? Math.floor(height / step) * step
        : undefined,
    ...(type === RobotType.Retrivo && toolValues(Data)),
    RemoteAPIVersion: versionNumber(user.RemoteAPIVersion),
    ReleaseBranch: versionNumber(user.ReleaseBranch),
  };
  for (const [name, value] of Object.entries(optional)) {
    if (Check.ifValue(value)) Object.assign(infos, { [name]: value });
  }
  return infos;
}

const toolNames = [
  'BallCountThresholdToUnload',
  'MaxTimeBeforeUnload',
  'RollBlockedEnable',
  'FullTankDetectionEnable',
] as const;

function toolValues(document: DocumentTree): ConfigInfos {
  const tool = document['VRToolProfileInstance'].UserParameters;
  return Object.fromEntries(toolNames.map((name) => [name, tool[name]]));
}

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
  if (place.every((metres) => metres !== 0)) Infos.HasGpsRtkBasePosition = true;
}

/** Makes the target a copy of the source into whose document everything edited has been written. */
export function SetMetaToConfigState(source: ConfigData, target: ConfigData): void {
  target.InitialData = ConfigShadowCopy(source.InitialData);
  target.Data = ConfigShadowCopy(withoutEditedLists(source));
  target.InitialDescriptors = ConfigShadowCopy(source.InitialDescriptors);
  target.Descriptors = ConfigShadowCopy(source.Descriptors);
  target.CurrentUnitSystem = source.CurrentUnitSystem;
  target.IsValidated = source.IsValidated;
  target.Date = source.Date;
  target.IsSupportingEmptyArray = source.IsSupportingEmptyArray;

  writeInfos(source, target.Data);
  writeLists(source, target.Data);
}

/** What is written anew in any case need not be copied first: these lists are most of a large document. */
function withoutEditedLists({ Data, GPSDZones, GPSDNoGoZones }: ConfigData): DocumentTree {
  const navigation = Data['NavigationProfileInstance'];
  const UserParameters = { ...navigation.UserParameters, Schedule: {}, Parcels: [] };
  if (GPSDZones.length) UserParameters.GpsDefinedZones = [];
  if (GPSDNoGoZones.length) UserParameters.GpsNoGoZones = [];
  return { ...Data, NavigationProfileInstance: { ...navigation, UserParameters } };
}

/** An input field that was emptied holds no number; the robot then keeps the one it has. */
const writeNumber = (node: DocumentTree, name: string, value: unknown) => {
  const number = finiteNumber(value);
  if (number !== undefined) node[name] = number;
};

const writePresent = (node: DocumentTree, name: string, value: unknown) => {
  if (Check.ifValue(value)) node[name] = value;
};

function writeInfos({ Infos }: ConfigData, document: DocumentTree): void {
  const user: DocumentTree = userParameters(document);
  const type = Infos.Type ?? RobotType.Unknown;

  for (const name of [
    'RobotName',
    'AnticipatedShutdownActive',
    'PINCodeActivated',
    'ActivationCode',
    'Culture',
  ] as const) {
    user[name] = Infos[name];
  }
  for (const name of [
    'NormalSpeed',
    'WireBounceForwardDistance',
    'AnticipatedShutdownDelay',
    'IdleToSleepShutdownDelay',
    'MaxNumShortCycles',
  ] as const) {
    writeNumber(user, name, Infos[name]);
  }
  for (const name of [
    'ForceGpsReturnSupport',
    'DebugMenuEnabled',
    'AdaptiveCuttingHeightEnabled',
    'BaseNavId',
    'BaseVsbId',
    'RtkConnection',
    'PhotoVoltaicMode',
  ] as const) {
    writePresent(user, name, Infos[name]);
  }
  if (Infos.RtkBasePassword) user['RtkBasePwd'] = Infos.RtkBasePassword;
  if (Infos.RtkBaseSSID) user['RtkBaseSsid'] = Infos.RtkBaseSSID;

  const power = document['PowerProfileInstance'].UserParameters;
  writeNumber(power, 'MinWorkTemperature', Infos.MinWorkTemperature);
  writePresent(power, 'BatteryCellVoltageNeedChargeLevel', Infos.BatteryCellVoltageNeedChargeLevel);
  const safety = document['SafetyProfileInstance'].UserParameters;
  safety.PINCode = Infos.PINCode;
  writeNumber(safety, 'UserMaxTrack', Infos.UserMaxTrack);
  const sonar = document['Sonar0ProfileInstance']?.UserParameters;
  if (sonar) writePresent(sonar, 'DeactivateSonar', Infos.DeactivateSonar);
  writePresent(
    document['Coil0ProfileInstance'].UserParameters,
    'ActiveCoilTrack',
    Infos.ActiveCoilTrack,
  );

  for (const head of cuttingHeads[type]) {
    document[`MotorMow${head}ProfileInstance`].ProfileEnabled =
      Infos[`CuttingHead${head}` as 'CuttingHead1'];
  }
  if (type === RobotType.Retrivo) {
    const tool = document['VRToolProfileInstance'].UserParameters;
    writeNumber(tool, 'BallCountThresholdToUnload', Infos.BallCountThresholdToUnload);
    writeNumber(tool, 'MaxTimeBeforeUnload', Infos.MaxTimeBeforeUnload);
    tool.RollBlockedEnable = Infos.RollBlockedEnable;
    tool.FullTankDetectionEnable = Infos.FullTankDetectionEnable;
  }
}

function writeLists(source: ConfigData, document: DocumentTree): void {
  const user: DocumentTree = userParameters(document);
  const onRobot = userParameters(source.InitialData);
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
  if (source.DefinedPaths) {
    user['DefinedPaths'] = ConfigShadowCopy(source.DefinedPaths, true);
    // Paths that began as a zone bring these along.
    for (const path of user['DefinedPaths']) {
      delete path._name;
      delete path.Coordinates;
    }
  }
}
