import {
  Check,
  type DefinedPath,
  type GPSDefinedZone,
  type GPSNoGoZone,
  GPSZoneType,
  SpecialValues,
} from '@app/model';

export type GPSObject = GPSDefinedZone | GPSNoGoZone | DefinedPath;

/** Everything that a GPS object may hold, whatever its kind. */
export type AnyGPSObject = Partial<GPSDefinedZone & GPSNoGoZone & DefinedPath>;

/** The name of a path is written otherwise than that of an area. */
export const nameOf = ({ _name, Name }: AnyGPSObject): string => _name ?? Name ?? '';

/** A GPS object in the lists of the screens, or a kind that can be created (with text `id` and no `data`). */
export interface GPSZoneItem {
  id: number | string;
  label: string;
  /** The record of the configuration itself, no copy. */
  data: GPSObject | null;
  editable: boolean;
  type: GPSZoneType | null;
}

/** What goes when a zone without wire goes. Nothing has been removed yet: the robot must agree first. */
export interface NoWireFamily {
  [GPSZoneType.GPSDZ_NO_WIRE]: GPSDefinedZone[];
  [GPSZoneType.GPSDZ_NO_WIRE_CHILD]: GPSDefinedZone[];
}

/**
 * The kind of a record, from what it holds. A stored path has an `Id` like a no-go zone and counts as one here, so
 * whoever lists paths names their kind.
 */
export function getGpsType(record: object | null | undefined): GPSZoneType | null {
  const fields = (record ?? {}) as AnyGPSObject;
  const has = (name: string) => Object.hasOwn(fields, name);
  if (has('ParcelId') && has('ParentParcelId')) {
    if (fields.ParentParcelId === SpecialValues.MaxUInt32) return GPSZoneType.GPSDZ_NO_WIRE;
    return fields.IsNoWire ? GPSZoneType.GPSDZ_NO_WIRE_CHILD : GPSZoneType.GPSDZ_WIRE;
  }
  if (has('Id') && !has('ParentParcelId')) return GPSZoneType.GPSNOGOZ;
  return has('Points') ? GPSZoneType.GPSDEFINEDPATH : null;
}

/** A zone inside another area: a wired one, or one without wire. */
export function IsWiredGps(
  zone: { ParentParcelId?: number | null } | null | undefined,
): zone is { ParentParcelId: number } {
  const parent = zone?.ParentParcelId;
  return Check.ifValue(parent) && parent >= 0 && parent < SpecialValues.MaxUInt32;
}
