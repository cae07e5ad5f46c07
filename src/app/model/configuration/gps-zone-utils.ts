import type { ConfigData } from './config-data';
import type { ParcelRecord } from './elements';
import type { GPSDefinedZone } from './gps-zones';

export class GPSZoneUtils {
  /** Areas come first. A configuration without a list of areas has no zones to offer either. */
  static GetParcelOrGPSZoneById(
    configuration: ConfigData | null | undefined,
    id: number,
  ): ParcelRecord | GPSDefinedZone | null {
    if (!configuration?.Parcels) return null;
    return (
      configuration.Parcels.find((parcel) => parcel.ParcelId === id) ??
      configuration.GPSDZones?.find((zone) => zone.ParcelId === id) ??
      null
    );
  }
}
