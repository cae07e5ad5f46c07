/*
 * Looks up areas and GPS zones by id and tells whether a configuration has areas in a wire or
 * zones without one. The combined lookup relies on the area lookup giving null for a miss, which
 * lets `??` go on to the zones.
 */
import type { ConfigData } from './config-data';
import type { ParcelRecord } from './elements';
import type { GPSDefinedZone } from './gps-zones';
import { SpecialValues } from './special-values';

export class GPSZoneUtils {
  /** Areas come first. A configuration without a list of areas has no zones to offer either. */
  static GetParcelOrGPSZoneById(
    configuration: ConfigData | null | undefined,
    id: number,
  ): ParcelRecord | GPSDefinedZone | null {
    if (!configuration?.Parcels) return null;
    return (
      GPSZoneUtils.GetParcelById(configuration, id) ??
      GPSZoneUtils.GetGPSZoneById(configuration, id)
    );
  }

  /**
   * Strictly false: an area without a field, or whose `IsLoop` was never derived, does not count.
   */
  static HasWiredParentParcel(configuration: ConfigData): boolean {
    return !!configuration.Parcels?.some(({ Field }) => Field?.IsLoop === false);
  }

  /**
   * One zone that nothing encloses is enough; a missing or null parent does not count.
   */
  static HasNoWireParentParcel(configuration: ConfigData): boolean {
    return !!configuration.GPSDZones?.some(
      ({ ParentParcelId }) => ParentParcelId === SpecialValues.MaxUInt32,
    );
  }

  static GetParcelById(configuration: ConfigData, id: number): ParcelRecord | null {
    return configuration.Parcels?.find(({ ParcelId }) => ParcelId === id) ?? null;
  }

  static GetGPSZoneById(configuration: ConfigData, id: number): GPSDefinedZone | null {
    return configuration.GPSDZones?.find(({ ParcelId }) => ParcelId === id) ?? null;
  }
}
