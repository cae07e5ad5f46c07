import { type DocumentTree, JsonUtils, RobotType } from '@app/model';
import { cuttingHeads } from './document/integrity';
import { userPath } from './document/nodes';
import { valueUnderKey } from './document/value-types';

/** What changed, by the robot's own keys ("Navigation/UserParameters/RobotName"), in the order of the list below. */
export type ConfigurationChanges = Map<string, ConfigurationChange>;

export interface ConfigurationChange {
  /** The whole new value, as it is sent. It may be the PIN or a password: never log it. */
  node: unknown;
  /** New values by their paths inside the node. */
  changes: unknown;
}

export interface ChangeLogger {
  warn(text: string): void;
  error(text: string): void;
}

const tool = 'VRToolProfileInstance.UserParameters';

/** What is compared, and by that the only things that the robot is ever sent. */
const watched: string[] = [
  `${userPath}.RobotName`,
  `${userPath}.Culture`,
  `${userPath}.ForceGpsReturnSupport`,
  `${userPath}.ForcedCapabilities`,
  `${userPath}.DebugMenuEnabled`,
  `${userPath}.BaseNavId`,
  `${userPath}.BaseVsbId`,
  `${userPath}.PINCodeActivated`,
  `${userPath}.NormalSpeed`,
  `${userPath}.MaxNumShortCycles`,
  `${userPath}.WireBounceForwardDistance`,
  `${userPath}.AdaptiveCuttingHeightEnabled`,
  `${userPath}.AnticipatedShutdownActive`,
  `${userPath}.AnticipatedShutdownDelay`,
  `${userPath}.IdleToSleepShutdownDelay`,
  `${userPath}.Schedule`,
  `${userPath}.Stations`,
  `${userPath}.Parcels`,
  `${userPath}.Fields`,
  `${userPath}.GpsDefinedZones`,
  `${userPath}.GpsNoGoZones`,
  `${userPath}.DefinedPaths`,
  `${userPath}.PhotoVoltaicMode`,
  'Coil0ProfileInstance.UserParameters.ActiveCoilTrack',
  'SafetyProfileInstance.UserParameters.PINCode',
  'SafetyProfileInstance.UserParameters.UserMaxTrack',
  'PowerProfileInstance.UserParameters.MinWorkTemperature',
  'PowerProfileInstance.UserParameters.BatteryCellVoltageNeedChargeLevel',
  `${userPath}.RtkConnection`,
  `${userPath}.RtkBasePwd`,
  `${userPath}.RtkBaseSsid`,
];

/** Robots may have none of these, and get their first one here. */
const growingLists = ['GpsDefinedZones', 'GpsNoGoZones', 'DefinedPaths'].map(
  (name) => `${userPath}.${name}`,
);

const silentWhenMissing = ['ForceGpsReturnSupport', 'DebugMenuEnabled'].map(
  (name) => `${userPath}.${name}`,
);

const watchedOf = (robotType: RobotType): string[] => [
  ...watched,
  ...(robotType === RobotType.Kt500
    ? []
    : ['Sonar0ProfileInstance.UserParameters.DeactivateSonar']),
  ...cuttingHeads[robotType].map((head) => `MotorMow${head}ProfileInstance.ProfileEnabled`),
  ...(robotType === RobotType.Retrivo
    ? [
        `${tool}.BallCountThresholdToUnload`,
        `${tool}.MaxTimeBeforeUnload`,
        `${tool}.FullTankDetectionEnable`,
        `${tool}.RollBlockedEnable`,
      ]
    : []),
];

const flatKey = (path: string) => path.replace('ProfileInstance', '').replaceAll('.', '/');

/** Where the value under one of the robot's own keys stands in the document. */
export function pathOf(key: string): string {
  const [profile, ...names] = key.split('/');
  return [`${profile}ProfileInstance`, ...names].join('.');
}

const watchedAnywhere = new Set(
  [RobotType.Vantile, RobotType.Retrivo].flatMap((robotType) => watchedOf(robotType)),
);

/** Whether people can change here what stands at this path. */
export const isWatched = (path: string): boolean => watchedAnywhere.has(path);

const isScalar = (value: unknown) => typeof value !== 'object';

export function BuildConfigurationChanges(
  before: DocumentTree,
  after: DocumentTree,
  robotType: RobotType,
  logger?: ChangeLogger | null,
): ConfigurationChanges {
  const changes: ConfigurationChanges = new Map();
  for (const path of watchedOf(robotType)) {
    try {
      const node = JsonUtils.getNodeFromPath(after, path);
      const isFirst = growingLists.includes(path) && Array.isArray(node) && node.length > 0;
      const old = JsonUtils.getNodeFromPath(before, path) ?? (isFirst ? [] : null);
      if (old === null) {
        if (!silentWhenMissing.includes(path)) logger?.warn(missing(path));
      } else if (node === null || node === undefined) {
        logger?.error(missing(path));
      } else {
        const differences = differencesOf(old, node, path);
        if (differences) {
          changes.set(flatKey(path), { node, changes: JsonUtils.inspect(differences) });
        }
      }
    } catch {
      // One node that cannot be compared must not hide the changes of the others.
    }
  }
  return changes;
}

const missing = (path: string) => `BuildConfigurationChanges missing path: ${JSON.stringify(path)}`;

/**
 * A single value counts as changed when it is another one than the robot sent, read as its key asks for: 123 and "123"
 * are the same robot name.
 */
function differencesOf(old: unknown, node: unknown, path: string): object | undefined {
  if (isScalar(node)) {
    const key = path.slice(path.lastIndexOf('.') + 1);
    const isSame = old === node || valueUnderKey(old, key) === node;
    return isSame ? undefined : { [typeof node]: node };
  }
  const { isSame, differences } = JsonUtils.hasSameValues(old, node);
  return isSame ? undefined : differences;
}
