/*
 * Defines the zones of a configuration as classes with a common base, so that they can be told
 * apart at run time. They must be made with `new`: a plain object of the same shape, such as
 * `copyTree` returns, fails `instanceof`.
 */
import type { GPSZoneType } from '../enums/configuration';
import type { DropPoint, GeoPoint } from './points';

/** An area bounded by coordinates. A real class: `instanceof` tells zones from defined paths. */
export class GPSZone {
  Coordinates: GeoPoint[] = [];
  /**
   * `declare` emits no field, so a new zone lacks this key until somebody assigns it.
   */
  declare _name?: string;
  declare type?: GPSZoneType;
  declare Validity?: boolean;
  declare BorderModeType?: string;
  declare _num?: number;
  declare _boxid?: string;
}

/** A mowing area. `ParentParcelId` is `SpecialValues.MaxUInt32` when nothing encloses it. */
export class GPSDefinedZone extends GPSZone {
  PatternEnabled = false;
  declare ParcelId: number;
  declare ParentParcelId?: number | null;
  declare IsNoWire?: boolean;
  declare Percentage?: number;
  declare CuttingHeight?: number;
  declare CuttingHeadsDisabled?: boolean;
  declare MinCycleTime?: number;
  declare MaxCycleTime?: number;
  declare BounceAngleMin?: number;
  declare BounceAngleMax?: number;
  declare StartOffsetIncrement?: number;
  declare StartOffsetMax?: number;
  declare AngleOffset?: number;
  declare AngleStep?: number;
  declare AngleSteps?: number[];
  declare BorderNumberPerWeek?: number;
  declare VirtualWire?: boolean;
  declare NeighborsParcelsId?: number[];
  declare NeighborsGpsPoints?: DropPoint[];
  declare _wired?: boolean;
}

/**
 * Identified by `Id`, not `ParcelId`, so a search by parcel id does not match it.
 */
export class GPSNoGoZone extends GPSZone {
  declare Id: number;
  declare Enabled?: boolean;
}
