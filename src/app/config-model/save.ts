import {
  ArrayUtils,
  ConfigData,
  type DocumentTree,
  type GPSDefinedZone,
  type ParcelSchedule,
  type RobotType,
  Severity,
  ToastMessage,
  UnitSystem,
} from '@app/model';
import { changeHeights, cuttingDiscOffset, OffsetCuttingHeights } from './cutting-disc-offset';
import { type NavigationParameters, userParameters } from './document/nodes';
import { ConfigShadowCopy } from './document/plain-copy';
import { CheckStoredValuesFormat } from './document/received';
import { CheckGPSZonesCoordinates } from './elements/rings';
import { setConfigFormat } from './parameters/unit-conversion';
import { SetScheduleStartsOnSunday, VerifyScheduleContent } from './schedule/scheduler-shared';
import { step } from './step';
import { surroundings } from './surroundings';
import { SetMetaToConfigState } from './working-values';

export interface SaveError {
  /** `msg` is a text, not a translation key. */
  translated: false;
  msg: string;
}

type OnSaveError = (error: SaveError) => void;

/**
 * Builds the document to store in a holder of its own; what is being edited stays as it is. Null after a failure.
 * Heights go back to millimetres before the disc offset is taken off and they are made whole.
 */
export function GetConfig(
  config: ConfigData,
  robotType: RobotType,
  onError?: OnSaveError | null,
): ConfigData | null {
  try {
    const copy = new ConfigData();
    step('SetMetaToConfigState \n', () => SetMetaToConfigState(config, copy));
    step('PostUpdateConfigState \n', () => setConfigFormat(copy, UnitSystem.Metric, robotType));
    if (cuttingDiscOffset(config)) {
      step('OffsetCuttingHeights \n', () => OffsetCuttingHeights(copy, true));
    }
    step('CuttingHeightsRounding \n', () => changeHeights(copy, Math.floor));
    step('CheckAndFixConfigOnSave \n', () => CheckAndFixConfigOnSave(copy));
    step('CheckValuesFormat \n', () => CheckStoredValuesFormat(copy));
    if (!copy.IsSupportingEmptyArray) keepLastObjects(copy);
    return copy;
  } catch (error) {
    onError?.({ translated: false, msg: String(error) });
    return null;
  }
}

function CheckAndFixConfigOnSave(config: ConfigData): void {
  const user = userParameters(config.Data);
  step('VerifyScheduleContent ', () => {
    const zones = Array.isArray(user.GpsDefinedZones) ? user.GpsDefinedZones : [];
    user.Schedule = VerifyScheduleContent(user.Schedule, user.Parcels, zones);
  });
  step('SetScheduleStartsOnSunday ', () => SetScheduleStartsOnSunday(user.Schedule));
  step('CheckGPSZonesCoordinates ', () => {
    CheckGPSZonesCoordinates(user.GpsDefinedZones, false);
    CheckGPSZonesCoordinates(user.GpsNoGoZones, false);
  });
}

/**
 * Old software takes no empty list, so the last GPS objects of a kind stay on the robot whatever is deleted here. The
 * document then holds them as the robot does, except that nobody wants a deleted zone to be mowed.
 */
function keepLastObjects({ InitialData, Data }: ConfigData): void {
  const [onRobot, user] = [userParameters(InitialData), userParameters(Data)];
  const zones = remaining(onRobot.GpsDefinedZones, user.GpsDefinedZones);
  const noGoZones = remaining(onRobot.GpsNoGoZones, user.GpsNoGoZones);
  if (zones) {
    user.GpsDefinedZones = withoutShare(zones);
    user.Schedule.ParcelSchedules.push(...weeksOf(zones, onRobot));
  }
  if (noGoZones) user.GpsNoGoZones = noGoZones;
}

/** Nobody works there until somebody gives them one. */
export const withoutShare = (zones: readonly GPSDefinedZone[]): GPSDefinedZone[] =>
  zones.map((zone) => ({ ...zone, Percentage: 0 }));

export function weeksOf(
  zones: readonly GPSDefinedZone[],
  { Schedule }: NavigationParameters,
): ParcelSchedule[] {
  const isTheirs = ({ ParcelId }: ParcelSchedule) =>
    zones.some((zone) => zone.ParcelId === ParcelId);
  return ConfigShadowCopy(Schedule?.ParcelSchedules ?? []).filter(isTheirs);
}

const remaining = <T>(onRobot: T[] | undefined, edited: T[] | undefined): T[] | undefined =>
  ArrayUtils.isNotEmpty(onRobot) && ArrayUtils.isEmpty(edited)
    ? ConfigShadowCopy(onRobot)
    : undefined;

/** Tells who has deleted the last objects of a kind that a robot with old software has stored them all the same. */
export function tellWhatStays(
  { GPSDZones, GPSDNoGoZones }: ConfigData,
  stored: DocumentTree,
): boolean {
  const { GpsDefinedZones, GpsNoGoZones } = userParameters(stored);
  if (!remaining(GpsDefinedZones, GPSDZones) && !remaining(GpsNoGoZones, GPSDNoGoZones))
    return false;
  const text = surroundings.translate(
    'configurator.messages.gps.zone.list.stays',
    null,
    'The software of this robot cannot store an empty list: the last GPS objects of a kind stay on the robot. Zones among them get no working time any more.',
  );
  surroundings.notify(new ToastMessage(text, Severity.Warning, ToastMessage.LONG_DURATION));
  return true;
}

/** What a save copy holds besides the document and its data about it. */
const workingParts = [
  'InitialDescriptors',
  'Infos',
  'Stations',
  'Fields',
  'Parcels',
  'Schedule',
  'Capabilities',
  'GPSDZones',
  'GPSDNoGoZones',
  'Droppoints',
  'HasDroppoints',
  'IsStationDroppoints',
  'CurrentUnitSystem',
];

/** For people who read the raw configuration. It holds the PIN and the Wi-Fi password: never log it. */
export function GetConfigDataJson(
  config: ConfigData,
  robotType: RobotType,
  onError?: OnSaveError | null,
  keepInitial = false,
): string | undefined {
  const copy = GetConfig(config, robotType, onError);
  if (!copy) return undefined;
  const left = new Set([...workingParts, ...(keepInitial ? [] : ['InitialData', 'Descriptors'])]);
  return JSON.stringify(
    Object.fromEntries(Object.entries(copy).filter(([name]) => !left.has(name))),
  );
}
