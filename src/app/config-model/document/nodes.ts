import { type GeoPoint } from '../geodesy';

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
  ServoControlProfileInstance?: {
    CurrentCuttingHeight?: number;
    HardParameters?: { CuttingHeightMmMin?: number | null; CuttingHeightMmMax?: number | null };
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

export interface CuttingHeadProfile {
  ProfileEnabled: boolean;
}

export interface NavigationParameters {
  RobotName: string;
  Culture: string;
  Time_Zone?: string;
  UnitSystem: string;
  PINCodeActivated?: boolean;
  ActivationCode?: string | number;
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
  Schedule: WeekSchedule;
  Stations: StationNode[];
  Fields: FieldNode[];
  Parcels: ParcelNode[];
  GpsDefinedZones?: GpsZoneNode[];
  GpsNoGoZones?: NoGoZoneNode[];
  DefinedPaths?: PathNode[];
}

/** Earth-centred coordinates in metres. */
export interface RtkBase {
  Id?: number | string;
  Coord_X: number;
  Coord_Y: number;
  Coord_Z: number;
}

export interface Capability {
  Name: string;
  Enable: boolean;
}

export interface StationNode extends GeoPoint {
  StationId: number;
  Heading: number;
  StationAttributes?: {
    Charge?: boolean;
    BallsDischarge?: boolean;
    RetryDocking?: boolean;
    /** Seconds. */
    BusyLoopWaitTimeout?: number;
  };
  AccessParameters?: {
    FieldId: number;
    MinExitStationDistance?: number;
    MaxExitStationDistance?: number;
  }[];
  ConnectedParcelsId?: number[];
  StartZones?: StartZone[];
  BusyFieldId?: number | null;
  GpsLandingZones?: DropPoint[];
}

/** Where the robot starts to mow, metres along the wire. */
export interface StartZone {
  ForParcel?: number;
  FromParcel?: number;
  Min?: number;
  Max?: number;
}

/** Where the robot leaves the wire towards a neighbouring area. */
export interface DropPoint extends GeoPoint {
  ParcelId: number;
  Heading: number;
}

/** A loop of wire. */
export interface FieldNode {
  FieldId: number;
  ParcelsId?: number[];
  CoilChannel?: number;
  CoilInvertedPhase?: boolean;
  FreezeTrack?: number;
  ReleaseTrack?: number;
  BorderNumberPerWeek?: number;
}

/** What mowing areas have in common, wired or not. */
interface AreaNode {
  ParcelId: number;
  _name: string;
  /** Share of the working time. */
  Percentage?: number;
  CuttingHeight?: number;
  CuttingHeadsDisabled?: boolean;
  MinCycleTime?: number;
  MaxCycleTime?: number;
  BounceAngleMin?: number;
  BounceAngleMax?: number;
  BorderNumberPerWeek?: number;
  NeighborsParcelsId?: number[];
  NeighborsGpsPoints?: DropPoint[];
}

export interface ParcelNode extends AreaNode {
  Perimeter?: number;
  UseTrackBorder?: boolean;
  TrackBorderMinValue?: number;
  TrackBorderMaxValue?: number;
  MinTrackBorderDistance?: number;
  MaxTrackBorderDistance?: number;
  ReturnDirection?: string;
  DoNotCrossUnavailable?: boolean;
  IncludesNoGoZones?: boolean;
  StartZones?: StartZone[];
}

export interface GpsZoneNode extends AreaNode {
  /** A parcel, a zone without wire, or `SpecialValues.MaxUInt32` for none. */
  ParentParcelId: number | null;
  /** The parent is a zone without wire. */
  IsNoWire?: boolean;
  Coordinates?: GeoPoint[];
  StartOffsetIncrement?: number;
  StartOffsetMax?: number;
  PatternEnabled?: boolean;
  AngleOffset?: number;
  AngleStep?: number;
  /** Radians, four at most. */
  AngleSteps?: number[];
  BorderModeType?: string;
  VirtualWire?: boolean;
  /** The robot has driven along the border and found it good. */
  Validity?: boolean;
}

export interface NoGoZoneNode {
  Id: number;
  _name: string;
  Coordinates?: GeoPoint[];
  Enabled?: boolean;
  Validity?: boolean;
  BorderModeType?: string;
}

export interface PathNode {
  Id: number;
  Name: string;
  Width?: number;
  MaxSpeed?: number;
  Points?: GeoPoint[];
  PathLength?: number;
  TopLevelIds?: number[];
  FromIds?: number[];
  ToIds?: number[];
  Enabled?: boolean;
  CuttingHeadsEnabled?: boolean;
  Automatic?: boolean;
}

export interface WeekSchedule {
  TimerEnabled: boolean;
  ParcelSchedules: AreaSchedule[];
}

export interface AreaSchedule {
  ParcelId: number;
  Enabled: boolean;
  Days: DaySchedule[];
}

export interface DaySchedule {
  Periods: SchedulePeriod[];
}

/** All four numbers 0: an empty slot. An end of 23:59 is the end of the day. */
export interface SchedulePeriod {
  Enabled: boolean;
  StartHour: number;
  StartMin: number;
  EndHour: number;
  EndMin: number;
}
