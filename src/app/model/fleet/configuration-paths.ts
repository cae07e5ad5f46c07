/*
 * Builds, once at load, the list of paths for each robot family: a shared head, then the parts
 * that the family has. The `Record` type forces an entry for every `RobotType`, and the unknown
 * type gets `undefined`, which a caller must handle before iterating.
 */
import { RobotType } from '../enums/robots';

/**
 * Spread in first everywhere. The spec cuts off exactly these eight entries, so a change here also
 * shifts its expected lengths.
 */
const common = [
  'BrainVersion',
  'ImageVersion',
  'Navigation/UserParameters',
  'Navigation/HasVSB',
  'Navigation/HasGpsRTK',
  'Safety/UserParameters',
  'Power/UserParameters',
  'Power/BatteryType',
];

/**
 * Motors count from 1: `mowers(2)` gives 'MotorMow1/ProfileEnabled' and
 * 'MotorMow2/ProfileEnabled'.
 */
const mowers = (count: number): string[] =>
  Array.from({ length: count }, (_, index) => `MotorMow${index + 1}/ProfileEnabled`);

/** What is read of a robot over its own link, in this order: a profile, then a section or a value of it. */
export const configurationPaths: Record<RobotType, string[] | undefined> = {
  [RobotType.Unknown]: undefined,
  [RobotType.Vantile]: [
    ...common,
    'Sonar0/UserParameters',
    'Coil0/UserParameters',
    'MotorDrive/UserParameters',
    ...mowers(5),
    'ServoControl/CurrentCuttingHeight',
    'ServoControl/HardParameters',
  ],
  [RobotType.Lumbra]: [
    ...common,
    'Sonar0/UserParameters',
    'Coil0/UserParameters',
    'MotorDrive/UserParameters',
    ...mowers(3),
    'ServoControl/CurrentCuttingHeight',
  ],
  [RobotType.Kt500]: [
    ...common,
    'Coil0/UserParameters',
    'MotorDrive/UserParameters',
    ...mowers(2),
    'ServoControl/CurrentCuttingHeight',
  ],
  [RobotType.Retrivo]: [
    ...common,
    'Sonar0/UserParameters',
    'Coil0/UserParameters',
    'MotorDrive/UserParameters',
    'VRTool/UserParameters',
  ],
};
