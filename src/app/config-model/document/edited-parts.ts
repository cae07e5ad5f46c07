import { type ConfigData, type EditedInfos, RobotType } from '@app/model';
import { cuttingHeads } from './integrity';
import type { RobotDocument } from './nodes';

type Kind = 'text' | 'number' | 'switch' | 'list';

interface Particulars {
  /** The robots to which it is sent, where that isn't all. */
  isFor?(type: RobotType): boolean;
  /** Null counts as absent: the robot hasn't got it, and screens show no row for it. */
  isOptional?: true;
  /**
   * How a change is told, where that isn't with the new value as it is. What is a secret belongs into `core/secrets.ts`,
   * too, or the log has it.
   */
  told?: 'name' | 'secret' | 'minutes' | 'speed' | 'temperature';
}

/** A value of the whole robot, or a list of its elements. */
export interface EditedPart<Of extends Kind = Kind> extends Particulars {
  kind: Of;
  /** Where the document has it. */
  path: string;
}

type KindOf<Value> = boolean extends Value ? 'switch' : number extends Value ? 'number' : 'text';

type EditedValues = {
  [Field in keyof EditedInfos]-?: EditedPart<KindOf<NonNullable<EditedInfos[Field]>>>;
};

const part =
  <Of extends Kind>(kind: Of) =>
  (path: string, particulars?: Particulars): EditedPart<Of> => ({ kind, path, ...particulars });

const text = part('text');
const number = part('number');
const toggle = part('switch');
const list = part('list');

type ParametersOf<Profile> =
  NonNullable<Profile> extends { UserParameters?: infer Parameters }
    ? keyof Parameters & string
    : never;

const under =
  <Profile extends keyof RobotDocument>(profile: Profile) =>
  (name: ParametersOf<RobotDocument[Profile]>) =>
    `${profile}.UserParameters.${name}`;

const user = under('NavigationProfileInstance');
const power = under('PowerProfileInstance');
const safety = under('SafetyProfileInstance');
const sonar = under('Sonar0ProfileInstance');
const coil = under('Coil0ProfileInstance');
const tool = under('VRToolProfileInstance');

const head = (number: 1 | 2 | 3 | 4 | 5) =>
  toggle(`MotorMow${number}ProfileInstance.ProfileEnabled`, {
    isFor: (type) => cuttingHeads[type].includes(number),
  });
const collector: Particulars = { isFor: (type) => type === RobotType.Retrivo, isOptional: true };

/**
 * Everything that people edit, by its name in the working state. What is read, stored, sent and told follows from this
 * table, and changes are sent and told in its order. The compiler asks for each field of `EditedInfos`.
 */
export const editedParts = {
  RobotName: text(user('RobotName')),
  Culture: text(user('Culture')),
  ForceGpsReturnSupport: toggle(user('ForceGpsReturnSupport'), { isOptional: true, told: 'name' }),
  Capabilities: list(user('ForcedCapabilities')),
  DebugMenuEnabled: toggle(user('DebugMenuEnabled'), { isOptional: true, told: 'name' }),
  BaseNavId: text(user('BaseNavId')),
  BaseVsbId: text(user('BaseVsbId'), { told: 'name' }),
  PINCodeActivated: toggle(user('PINCodeActivated')),
  NormalSpeed: number(user('NormalSpeed'), { told: 'speed' }),
  MaxNumShortCycles: number(user('MaxNumShortCycles'), { isOptional: true }),
  WireBounceForwardDistance: number(user('WireBounceForwardDistance')),
  AdaptiveCuttingHeightEnabled: toggle(user('AdaptiveCuttingHeightEnabled')),
  AnticipatedShutdownActive: toggle(user('AnticipatedShutdownActive')),
  AnticipatedShutdownDelay: number(user('AnticipatedShutdownDelay'), { told: 'minutes' }),
  IdleToSleepShutdownDelay: number(user('IdleToSleepShutdownDelay'), { told: 'minutes' }),
  Schedule: list(user('Schedule')),
  Stations: list(user('Stations')),
  Parcels: list(user('Parcels')),
  Fields: list(user('Fields')),
  GPSDZones: list(user('GpsDefinedZones')),
  GPSDNoGoZones: list(user('GpsNoGoZones')),
  DefinedPaths: list(user('DefinedPaths')),
  PhotoVoltaicMode: toggle(user('PhotoVoltaicMode')),
  ActiveCoilTrack: toggle(coil('ActiveCoilTrack'), { isOptional: true, told: 'name' }),
  PINCode: text(safety('PINCode'), { told: 'secret' }),
  UserMaxTrack: number(safety('UserMaxTrack')),
  MinWorkTemperature: number(power('MinWorkTemperature'), { told: 'temperature' }),
  BatteryCellVoltageNeedChargeLevel: number(power('BatteryCellVoltageNeedChargeLevel')),
  RtkConnection: text(user('RtkConnection')),
  RtkBasePassword: text(user('RtkBasePwd'), { told: 'secret' }),
  RtkBaseSSID: text(user('RtkBaseSsid')),
  DeactivateSonar: toggle(sonar('DeactivateSonar'), {
    isFor: (type) => type !== RobotType.Kt500,
    isOptional: true,
    told: 'name',
  }),
  CuttingHead1: head(1),
  CuttingHead2: head(2),
  CuttingHead3: head(3),
  CuttingHead4: head(4),
  CuttingHead5: head(5),
  BallCountThresholdToUnload: number(tool('BallCountThresholdToUnload'), collector),
  MaxTimeBeforeUnload: number(tool('MaxTimeBeforeUnload'), { ...collector, told: 'minutes' }),
  FullTankDetectionEnable: toggle(tool('FullTankDetectionEnable'), collector),
  RollBlockedEnable: toggle(tool('RollBlockedEnable'), collector),
} satisfies EditedValues & Partial<Record<keyof ConfigData, EditedPart<'list'>>>;

export const allParts: EditedPart[] = Object.values(editedParts);

/** Without the lists. */
export const editedValues = Object.entries<EditedPart>(editedParts).filter(
  ([, { kind }]) => kind !== 'list',
) as [keyof EditedInfos, EditedPart][];

/** What the robot calls it, by its path: the last name, or the profile that it switches on. */
export const nameAt = (path: string): string =>
  path.replace('ProfileInstance.ProfileEnabled', '').split('.').at(-1)!;
