import type { RobotModel, RobotType } from '../enums/robots';

/** The robot-wide values that people edit. Number fields hold text while somebody types in them. */
export interface EditedInfos {
  RobotName?: string;
  Culture?: string;
  PINCodeActivated?: boolean;
  PINCode?: string;
  BatteryCellVoltageNeedChargeLevel?: number | string;
  PhotoVoltaicMode?: boolean;
  BaseNavId?: string;
  BaseVsbId?: string;
  RtkConnection?: string;
  RtkBasePassword?: string;
  RtkBaseSSID?: string;
  /** Null where the robot has no such head. */
  CuttingHead1?: boolean | null;
  CuttingHead2?: boolean | null;
  CuttingHead3?: boolean | null;
  CuttingHead4?: boolean | null;
  CuttingHead5?: boolean | null;
  MinWorkTemperature?: number | string;
  NormalSpeed?: number | string;
  WireBounceForwardDistance?: number | string;
  AnticipatedShutdownActive?: boolean;
  AnticipatedShutdownDelay?: number | string;
  IdleToSleepShutdownDelay?: number | string;
  ForceGpsReturnSupport?: boolean;
  DebugMenuEnabled?: boolean;
  DeactivateSonar?: boolean;
  ActiveCoilTrack?: boolean;
  UserMaxTrack?: number | string;
  MaxNumShortCycles?: number | string;
  AdaptiveCuttingHeightEnabled?: boolean;
  BallCountThresholdToUnload?: number | string;
  MaxTimeBeforeUnload?: number | string;
  RollBlockedEnable?: boolean;
  FullTankDetectionEnable?: boolean;
}

/** What else screens show of a robot; none of it is ever written back. */
export interface KnownInfos {
  SerialNumber?: string;
  Type?: RobotType;
  TypeName?: RobotModel;
  Language?: { ISOCode: string; Culture: string; Name: string; ResourceKey: string; Id: number };
  /** The robot's own display; the units of the values here are those of `CurrentUnitSystem`. */
  Imperial?: boolean;
  TimeZone?: string;
  ActivationCode?: string | number;
  ImageVersion?: string;
  BrainVersion?: string;
  BatteryType?: number;
  BatteryTypeLabel?: string;
  HasGpsRtk?: boolean;
  HasGpsRtkBasePosition?: boolean;
  RtkBaseId?: number | string | null;
  /** Earth-centred, in metres. */
  RtkBaseCoord_X?: number;
  RtkBaseCoord_Y?: number;
  RtkBaseCoord_Z?: number;
  RtkBaseLatitude?: number | null;
  RtkBaseLongitude?: number | null;
  RtkBaseAltitude?: number | null;
  HasVSB?: boolean;
  CuttingHeadsCount?: number;
  CuttingDiscOffsetMm?: number | null;
  CuttingDiscType?: string | null;
  CurrentCuttingHeight?: number;
  RemoteAPIVersion?: number;
  ReleaseBranch?: number;
}

/**
 * The robot-wide values of a configuration while it is edited. A new holder has none of them, and some appear only when
 * the robot has what they belong to.
 */
export interface ConfigInfos extends EditedInfos, KnownInfos {}
