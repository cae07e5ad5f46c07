/*
 * Decides whether a robot's configuration document is complete enough to be edited, and stops at
 * the first gap with an error that names its path. A table pairs dotted paths with a test and,
 * where needed, the robot families concerned; the check walks it from top to bottom, looks each
 * path up in the document and runs the test on what it finds. A second pass over the lists in the
 * user parameters relies on the table having passed. The heads per family shape the table and also
 * decide which head switches the edited parts offer.
 */
import {
  type ConfigData,
  type DocumentTree,
  JsonUtils,
  RobotType,
  RobotVersionUtils,
} from '@app/model';

type Test = (value: unknown) => boolean;

/**
 * Zero, false and an empty text pass, so a CurrentCuttingHeight of 0 counts as there.
 */
const present: Test = (value) => value !== null && value !== undefined;
const filled: Test = (value) => present(value) && !JsonUtils.isEmptyObject(value);
const filledList: Test = (value) => Array.isArray(value) && value.length > 0;
/**
 * NaN has the type number too and needs its own test; a number sent as text, such as "5", fails.
 */
const number: Test = (value) => typeof value === 'number' && !Number.isNaN(value);
const boolean: Test = (value) => typeof value === 'boolean';

const { Vantile, Lumbra, Kt500, Retrivo, Unknown } = RobotType;
/**
 * Unknown asks for the servo and sonar profiles, yet for no motor profile, since its list of heads
 * is empty.
 */
const mowers = [Unknown, Vantile, Lumbra, Kt500];
const withSonar = [Unknown, Vantile, Lumbra, Retrivo];

/** Heads that a family has, and with them the profiles that its document must hold. */
export const cuttingHeads: Record<RobotType, number[]> = {
  [Unknown]: [],
  [Vantile]: [1, 2, 3, 4, 5],
  [Lumbra]: [1, 2, 3],
  [Retrivo]: [],
  [Kt500]: [1, 2],
};

/** What a document must hold, in the order in which it is looked at; without families it counts for all. */
const required: [path: string, test: Test, families?: RobotType[]][] = [
  ['ImageVersion', present],
  ['BrainVersion', present],
  ['NavigationProfileInstance', filled],
  ['NavigationProfileInstance.UserParameters', filled],
  ['NavigationProfileInstance.UserParameters.Schedule', filled],
  ['NavigationProfileInstance.UserParameters.Fields', filledList],
  ['NavigationProfileInstance.UserParameters.Parcels', filledList],
  ['NavigationProfileInstance.UserParameters.Stations', filledList],
  ['SafetyProfileInstance', filled],
  ['SafetyProfileInstance.UserParameters', filled],
  ['SafetyProfileInstance.UserParameters.UserMaxTrack', number],
  ['PowerProfileInstance', filled],
  ['PowerProfileInstance.UserParameters', filled],
  ['PowerProfileInstance.UserParameters.MinWorkTemperature', number],
  ['PowerProfileInstance.BatteryType', present],
  ['ServoControlProfileInstance', filled, mowers],
  ['ServoControlProfileInstance.CurrentCuttingHeight', present, mowers],
  ['ServoControlProfileInstance.HardParameters', present, [Vantile, Unknown]],
  ['Sonar0ProfileInstance', filled, withSonar],
  ['Sonar0ProfileInstance.UserParameters', filled, withSonar],
  ['Sonar0ProfileInstance.UserParameters.DeactivateSonar', boolean, withSonar],
  ['Coil0ProfileInstance', filled],
  ['Coil0ProfileInstance.UserParameters', filled],
  ['MotorDriveProfileInstance', filled],
  ['MotorDriveProfileInstance.UserParameters', filled],
  ...[1, 2, 3, 4, 5].flatMap((head): typeof required => {
    // Head 3 gives Vantile and Lumbra, head 4 Vantile alone, so a Lumbra document without
    // MotorMow4ProfileInstance passes.
    const families = mowers.filter((family) => cuttingHeads[family].includes(head));
    return [
      [`MotorMow${head}ProfileInstance`, filled, families],
      [`MotorMow${head}ProfileInstance.ProfileEnabled`, boolean, families],
    ];
  }),
  ['VRToolProfileInstance', filled, [Retrivo]],
  ['VRToolProfileInstance.UserParameters', filled, [Retrivo]],
  ['VRToolProfileInstance.UserParameters.BallCountThresholdToUnload', present, [Retrivo]],
  ['VRToolProfileInstance.UserParameters.MaxTimeBeforeUnload', present, [Retrivo]],
  ['VRToolProfileInstance.UserParameters.RollBlockedEnable', present, [Retrivo]],
  ['VRToolProfileInstance.UserParameters.FullTankDetectionEnable', present, [Retrivo]],
];

/** What may be absent here, some robots send as an empty text or record. */
const lists = [
  'Fields',
  'Parcels',
  'Stations',
  'GpsDefinedZones',
  'GpsNoGoZones',
  'DefinedPaths',
  'ForcedCapabilities',
];

/** Raises an error that names the first thing without which the document cannot be edited safely. */
export function CheckConfigIntegrity(
  config: ConfigData | null | undefined,
  robotType: RobotType,
): void {
  if (!filled(config)) throw new Error('Configuration is missing!');
  const document = (config as ConfigData).Data;
  if (!filled(document)) throw new Error('Configuration Data is missing!');

  // Robots of that branch and later may leave the flag out.
  const needsSonarFlag = !RobotVersionUtils.IsEqualOrSuperiorToTargetBranch(config, 5.1);
  // Parents stand before their children, so a missing profile is named itself and not by one of
  // its values.
  for (const [path, test, families] of required) {
    if (families && !families.includes(robotType)) continue;
    // Only the flag is let off; the sonar profile and its UserParameters are still asked for.
    if (path.endsWith('.DeactivateSonar') && !needsSonarFlag) continue;
    if (!test(nodeAt(document, path))) throw new Error(`${path} is missing!`);
  }

  // Needs the loop above: its rows for this profile concern all families, so both steps exist by
  // now.
  const user = document['NavigationProfileInstance'].UserParameters;
  for (const name of lists) {
    const list = user[name];
    // Null, an empty text and {} count as no list, but a record with content goes on and fails as
    // "not a list".
    if (!list || (JsonUtils.isObject(list) && !filled(list))) continue;
    const path = `NavigationProfileInstance.UserParameters.${name}`;
    if (!Array.isArray(list)) throw new Error(`${path} is not a list!`);
    // One bad element is enough: [{}, null] is refused with index 1, while an empty list gives -1
    // and passes.
    const stranger = list.findIndex((record) => !JsonUtils.isObject(record));
    if (stranger >= 0) throw new Error(`${path}[${stranger}] is not a record!`);
  }
}

/**
 * Once a step is missing, undefined is carried to the end of the path, so a gap fails the test
 * instead of raising a TypeError. Inherited names don't count.
 */
const nodeAt = (document: DocumentTree, path: string): unknown =>
  path
    .split('.')
    .reduce<unknown>(
      (node, name) =>
        JsonUtils.isObject(node) && Object.hasOwn(node, name) ? node[name] : undefined,
      document,
    );
