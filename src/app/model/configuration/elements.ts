import type { GPSDefinedZone } from './gps-zones';
import type { DropPoint, GeoPoint } from './points';

/*
 * The records of a configuration document's lists, as they are edited. Members below a "working"
 * comment are derived when the document is loaded and never stored.
 */

export interface Capability {
  Name: string;
  Enable: boolean;
}

export interface StationRecord extends GeoPoint {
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
  StartZones?: { ForParcel?: number; ForParcelName?: string }[];
  BusyFieldId?: number | null;
  GpsLandingZones?: DropPoint[];
  // working
  StationType?: string;
  StationTypeLabel?: string;
  IsDecawaveStation?: boolean;
  ConnectedParcels?: ParcelRecord[];
  HasConnectedParcels?: boolean;
  HasStartZones?: boolean;
  BusyField?: FieldRecord | null;
  _charge?: boolean;
  _drop?: boolean;
  _icon?: string;
  _num?: number;
  _boxid?: string;
}

/** A wire loop and the parcels that it encloses. */
export interface FieldRecord {
  FieldId: number;
  ParcelsId?: number[];
  CoilChannel?: number;
  CoilInvertedPhase?: boolean;
  FreezeTrack?: number;
  ReleaseTrack?: number;
  BorderNumberPerWeek?: number;
  // working
  Parcels?: ParcelRecord[];
  HasParcels?: boolean;
  IsLoop?: boolean;
  IsMowedLoop?: boolean;
  IsBusyLoop?: boolean;
  _num?: number;
  _boxid?: string;
}

/** A mowing area inside a wire loop. It shares its ids with the GPS defined zones. */
export interface ParcelRecord {
  ParcelId: number;
  _name: string;
  Percentage?: number;
  CuttingHeight?: number;
  CuttingHeadsDisabled?: boolean;
  MinCycleTime?: number;
  MaxCycleTime?: number;
  BounceAngleMin?: number;
  BounceAngleMax?: number;
  BorderNumberPerWeek?: number;
  Perimeter?: number;
  UseTrackBorder?: boolean;
  TrackBorderMinValue?: number;
  TrackBorderMaxValue?: number;
  MinTrackBorderDistance?: number;
  MaxTrackBorderDistance?: number;
  ReturnDirection?: string;
  DoNotCrossUnavailable?: boolean;
  IncludesNoGoZones?: boolean;
  NeighborsParcelsId?: number[];
  NeighborsGpsPoints?: DropPoint[];
  StartZones?: { FromParcel?: number; FromParcelName?: string }[];
  // working
  Field?: FieldRecord;
  HasField?: boolean;
  NeighborsParcels?: ParcelRecord[];
  HasNeighbors?: boolean;
  ConnectedStations?: StationRecord[];
  HasConnectedStations?: boolean;
  HasStartZones?: boolean;
  ConnectedGPSDZ?: GPSDefinedZone[];
  HasConnectedGPSDZ?: boolean;
  _num?: number;
  _boxid?: string;
}

/** A path that the robot drives between areas. It is no `GPSZone`: that is how screens tell them apart. */
export interface DefinedPath {
  Id?: number;
  Name: string;
  Width: number;
  MaxSpeed: number;
  Points: GeoPoint[];
  PathLength?: number;
  TopLevelIds: number[];
  FromIds: number[];
  ToIds: number[];
  Enabled: boolean;
  CuttingHeadsEnabled: boolean;
  Automatic: boolean;
}

/** The end 23:59 means the end of the day; a period of four zeros is an empty slot. */
export interface SchedulePeriod {
  Enabled: boolean;
  StartHour: number;
  StartMin: number;
  EndHour: number;
  EndMin: number;
}

export interface ScheduleDay {
  Periods: SchedulePeriod[];
}

export interface ParcelSchedule {
  ParcelId: number;
  Enabled: boolean;
  Days: ScheduleDay[];
}

/** The week schedule. Its days start on Sunday in the document and on Monday while it is edited. */
export interface Schedule {
  TimerEnabled: boolean;
  ParcelSchedules: ParcelSchedule[];
}
