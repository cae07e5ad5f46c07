import type { AnyGPSObject, GPSZoneItem } from '@app/config-model';
import { text } from '@app/core';
import {
  type ConfigData,
  type GPSDefinedZone,
  GPSZoneType,
  type ParcelRecord,
  SpecialValues,
  StringUtils,
} from '@app/model';

const { GPSDZ_WIRE, GPSDZ_NO_WIRE } = GPSZoneType;

/** An area that an object can be tied to. "None" has the id -1. */
export interface Choice {
  label: string;
  data: ParcelRecord | GPSDefinedZone | { ParcelId: -1 };
}

const choice = (data: ParcelRecord | GPSDefinedZone): Choice => ({
  label: StringUtils.Capitalize(data._name ?? ''),
  data,
});

/** What the object may be tied to, and what it is tied to. */
export function choicesFor(config: ConfigData, item: GPSZoneItem | null) {
  const record: AnyGPSObject = item?.data ?? {};
  const { FromIds = [], ToIds = [], NeighborsParcelsId = [] } = record;
  const none: Choice = {
    label: text('global.messages.default.none', 'None'),
    data: { ParcelId: -1 },
  };
  const isOneOf =
    (ids: number[]) =>
    ({ data }: Choice) =>
      ids.includes(data.ParcelId);

  const connected = config.Parcels.filter(({ Field }) => !!Field);
  const parcels = connected.map(choice);
  const zones = config.GPSDZones.map(choice);
  const ParcelsWithField = connected
    .filter(({ Field }) => !Field!.IsLoop || Field!.IsMowedLoop || Field!.IsBusyLoop)
    .map((parcel) => parcels[connected.indexOf(parcel)]);
  const NoWireParentParcels = config.GPSDZones.filter(
    ({ ParentParcelId, Coordinates, ParcelId }) =>
      ParentParcelId === SpecialValues.MaxUInt32 &&
      (Coordinates ?? []).length > 2 &&
      // A zone that becomes a child cannot lie in itself.
      ParcelId !== record.ParcelId,
  ).map((zone) => zones[config.GPSDZones.indexOf(zone)]);

  return {
    ParcelsWithField,
    NoWireParentParcels,
    AllParcels: [none, ...parcels],
    WiredParcels: [none, ...parcels],
    FromParcels: parcels.filter(isOneOf(FromIds)),
    ToParcels: [...parcels, ...zones].filter(isOneOf(ToIds)),
    // A zone without wire that already has a parent must be given it anew.
    SelectedParent:
      item?.type === GPSDZ_WIRE
        ? (ParcelsWithField.find(({ data }) => data.ParcelId === record.ParentParcelId) ?? null)
        : null,
    SelectedNeighbor:
      (item?.type === GPSDZ_NO_WIRE && parcels.findLast(isOneOf(NeighborsParcelsId))) || none,
    SelectedWiredParcel: parcels.findLast(isOneOf(FromIds)) ?? none,
  };
}
