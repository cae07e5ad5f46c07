/*
 * Describes the stored document in types and gives the one way into its user parameters. The types
 * act only at compile time: the edited parts build their paths from these keys, so a renamed key
 * shows up there as a compile error. Whether a real document keeps to them is tested at run time
 * by the integrity check, whose table holds the same names as plain text and must be changed by
 * hand.
 */
import {
  type Capability,
  type DefinedPath,
  type DocumentTree,
  type FieldRecord,
  type GPSDefinedZone,
  type GPSNoGoZone,
  type ParcelRecord,
  type Schedule,
  type StationRecord,
} from '@app/model';

/**
 * The robot's configuration document as it is stored: metric units, weeks from Sunday on.
 * What older robots leave out is optional here.
 */
export interface RobotDocument {
  ImageVersion: string;
  BrainVersion: string;
  NavigationProfileInstance: {
    HasGpsRTK?: boolean;
    HasVSB?: boolean;
    UserParameters: NavigationParameters;
  };
  SafetyProfileInstance: { UserParameters: { PINCode?: string; UserMaxTrack: number } };
  PowerProfileInstance: {
    BatteryType: number;
    UserParameters: { MinWorkTemperature: number; BatteryCellVoltageNeedChargeLevel?: number };
  };
  /**
   * Optional because the integrity check doesn't ask a Retrivo for it.
   */
  ServoControlProfileInstance?: {
    CurrentCuttingHeight?: number;
    HardParameters?: { CuttingHeightMmMin?: number | null; CuttingHeightMmMax?: number | null };
    /**
     * An offset of 0 counts as none; with 2.3, a height of 30 becomes 32.3, and removing the
     * offset gives 30 again.
     */
    UserParameters?: { CuttingDiscOffsetMm?: number; CuttingDiscType?: string };
  };
  Sonar0ProfileInstance?: { UserParameters: { DeactivateSonar?: boolean } };
  Coil0ProfileInstance: { UserParameters: { ActiveCoilTrack?: boolean } };
  MotorDriveProfileInstance: { UserParameters: Record<string, unknown> };
  MotorMow1ProfileInstance?: CuttingHeadProfile;
  MotorMow2ProfileInstance?: CuttingHeadProfile;
  MotorMow3ProfileInstance?: CuttingHeadProfile;
  MotorMow4ProfileInstance?: CuttingHeadProfile;
  MotorMow5ProfileInstance?: CuttingHeadProfile;
  /**
   * Asked of a Retrivo only. A MaxTimeBeforeUnload of 600 is told to people as 10 minutes.
   */
  VRToolProfileInstance?: {
    UserParameters: {
      BallCountThresholdToUnload: number;
      /** Seconds. */
      MaxTimeBeforeUnload: number;
      RollBlockedEnable: boolean;
      FullTankDetectionEnable: boolean;
    };
  };
}

/**
 * A head is told by its profile's name, as MotorMow1, because nameAt cuts off
 * "ProfileInstance.ProfileEnabled"; renaming the field breaks that.
 */
interface CuttingHeadProfile {
  ProfileEnabled: boolean;
}

export interface NavigationParameters {
  RobotName: string;
  Culture: string;
  Time_Zone?: string;
  UnitSystem: string;
  PINCodeActivated?: boolean;
  ActivationCode?: string | number;
  /**
   * The integrity check asks for the versions at the top of the document, not for these.
   */
  ImageVersion?: string;
  BrainVersion?: string;
  RemoteAPIVersion?: string;
  /** Such as "4.6"; decides what the robot's software can do. */
  ReleaseBranch?: string;
  PhotoVoltaicMode?: boolean;
  BaseNavId?: string;
  BaseVsbId?: string;
  RtkConnection?: string;
  /** "0" means none. */
  RtkBasePwd?: string;
  RtkBaseSsid?: string;
  NormalSpeed?: number;
  WireBounceForwardDistance?: number;
  AnticipatedShutdownActive?: boolean;
  /** Seconds. */
  AnticipatedShutdownDelay?: number;
  /** Seconds. */
  IdleToSleepShutdownDelay?: number;
  ForceGpsReturnSupport?: boolean;
  DebugMenuEnabled?: boolean;
  MaxNumShortCycles?: number;
  AdaptiveCuttingHeightEnabled?: boolean;
  RtkBase?: RtkBase;
  /** The other place where a robot may keep its RTK base. */
  GlobalNoWireSigMetaData?: { RtkBase?: RtkBase };
  ForcedCapabilities?: Capability[];
  Schedule: Schedule;
  Stations: StationRecord[];
  Fields: FieldRecord[];
  Parcels: ParcelRecord[];
  /**
   * May arrive as an empty text or record despite its type, so test with Array.isArray before
   * spreading it, as changeHeights does.
   */
  GpsDefinedZones?: GPSDefinedZone[];
  GpsNoGoZones?: GPSNoGoZone[];
  DefinedPaths?: DefinedPath[];
}

/** Earth-centred coordinates in metres. */
export interface RtkBase {
  Id?: number | string;
  Coord_X: number;
  Coord_Y: number;
  Coord_Z: number;
}

/** Nearly everything that people edit stands here. */
export const userPath = 'NavigationProfileInstance.UserParameters';

/**
 * Returns the document's own object, so writing to it changes the document. It throws where the
 * navigation profile is missing.
 */
export const userParameters = (document: DocumentTree): NavigationParameters =>
  document['NavigationProfileInstance'].UserParameters;
