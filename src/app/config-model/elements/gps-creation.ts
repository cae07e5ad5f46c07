/*
 * Decides which kinds of GPS objects can be created, builds the record for a chosen kind and finds
 * free ids. setAvailableGPSTypes keeps the kinds that both the user's claims and the robot allow,
 * and returns items without data. onBuildPartialGPSZone takes such an item, gives it a record and
 * carries over what it can from the previous one. checkForMissingGpsZoneDefaultAttributes
 * completes a record in place and is called separately. The claims are shared state, read afresh
 * at each call.
 */
import {
  Check,
  type ConfigData,
  GPSDefinedZone,
  GPSNoGoZone,
  GPSZoneType,
  GuidUtils,
  RobotVersionUtils,
  SpecialValues,
} from '@app/model';
import { HasNoWireParentParcel } from '../configuration-shared';
import { finiteNumber } from '../document/value-types';
import { metricDefault } from '../parameters/unit-conversion';
import { surroundings } from '../surroundings';
import { type AnyGPSObject, type GPSObject, type GPSZoneItem } from './gps-kinds';

const { GPSDZ_WIRE, GPSDZ_NO_WIRE, GPSDZ_NO_WIRE_CHILD, GPSNOGOZ, GPSDEFINEDPATH } = GPSZoneType;

/** Current robots have every capability; only older ones, and the uplink, depend on the list. */
export function hasCapability(config: ConfigData, name: string, ignoreVersion = false): boolean {
  if (!ignoreVersion && RobotVersionUtils.IsSuperiorToTargetVersion(config, 4.6)) return true;
  // Only the boolean counts: a capability whose Enable is the text 'true' is not enabled. Without
  // a list the answer is false.
  return !!config.Capabilities?.some(
    (capability) => capability.Name === name && capability.Enable === true,
  );
}

export function isCreationOptionVisible(kind: GPSZoneType): boolean {
  // Two kinds need a parent as well as the right to edit: a wired zone needs a wired parcel, a
  // child zone an area without wire.
  const claims = SpecialValues.ClaimsToVerify;
  switch (kind) {
    case GPSDZ_WIRE:
      return claims.CanEditGPSDZInsideWired && claims.HasWiredParentParcel;
    case GPSDZ_NO_WIRE:
      return claims.CanEditGPSDZNoWire;
    case GPSDZ_NO_WIRE_CHILD:
      return claims.CanEditGPSDZNoWireChild && claims.HasNoWireParentParcel;
    case GPSNOGOZ:
    case GPSDEFINEDPATH:
      return claims.CanEditGPSNoGoZone;
    default:
      return false;
  }
}

export function isAvailableZone(config: ConfigData, kind: GPSZoneType): boolean {
  switch (kind) {
    case GPSDZ_WIRE:
      return true;
    case GPSDZ_NO_WIRE:
    case GPSDZ_NO_WIRE_CHILD:
      // An undefined HasGpsRtk counts as no.
      return hasCapability(config, 'NoWireSupport') && config.Infos.HasGpsRtk === true;
    case GPSNOGOZ:
      return hasCapability(config, 'PatternNoGoZoneSupport');
    case GPSDEFINEDPATH:
      // An older robot is refused a path even when its list has the capability, and a path also
      // needs an area without wire in this configuration.
      return (
        hasCapability(config, 'PatternNoGoZoneSupport') &&
        RobotVersionUtils.IsSuperiorToTargetVersion(config, 4.6) &&
        HasNoWireParentParcel(config)
      );
    default:
      return false;
  }
}

const labels: Record<GPSZoneType, [key: string, text: string]> = {
  [GPSDZ_WIRE]: ['gps.zone.wired.label', 'Inside Wired Zone'],
  [GPSDZ_NO_WIRE]: ['gps.zone.no.wire.label', 'No Wire Zone'],
  [GPSDZ_NO_WIRE_CHILD]: ['gps.zone.no.wire.child.label', 'No Wire Child Zone'],
  [GPSNOGOZ]: ['gps.nogozone.label', 'NoGo Zone'],
  [GPSDEFINEDPATH]: ['gps.path.label', 'GPS Path'],
};

export function returnLabel(kind: GPSZoneType | null | undefined): string {
  // hasOwn keeps inherited names such as 'toString' from passing as a kind. Anything unknown gets
  // an empty label.
  if (!kind || !Object.hasOwn(labels, kind)) return '';
  const [key, text] = labels[kind];
  return surroundings.translate(`robot.direct.link.${key}`, null, text);
}

export function setAvailableGPSTypes(config: ConfigData, kinds: GPSZoneType[]): GPSZoneItem[] {
  // The order of the given kinds is kept. A text id and null data mark an item as a kind that is
  // still to be created.
  return kinds
    .filter((kind) => isCreationOptionVisible(kind) && isAvailableZone(config, kind))
    .map((type) => ({
      id: GuidUtils.NewGuid(),
      label: returnLabel(type),
      type,
      editable: true,
      data: null,
    }));
}

/** Completes a record for its kind. What follows from the kind is set, whatever the record held. */
export function checkForMissingGpsZoneDefaultAttributes(
  config: ConfigData,
  kind: GPSZoneType | null | undefined,
  record: object | null | undefined,
  patternDefault = false,
): void {
  if (!kind || !record) return;
  // Adds only fields that are absent. One that is present keeps its value, even null or undefined.
  const fill = (values: object) => {
    for (const [name, value] of Object.entries(values)) {
      if (!Object.hasOwn(record, name)) Object.assign(record, { [name]: value });
    }
  };
  // Leaves before Coordinates are filled in, since a path keeps its course in Points.
  if (kind === GPSDEFINEDPATH) {
    fill({ Points: [] });
    return;
  }

  fill({ Coordinates: [] });
  // Validity returns to false here even if the record held true.
  if (kind === GPSNOGOZ) {
    Object.assign(record, { Validity: false, BorderModeType: 'GPS' });
    return;
  }
  // The literal is built anew on each call, so no two records share the AngleSteps list.
  fill({
    MinCycleTime: 60,
    MaxCycleTime: 0,
    BounceAngleMin: 60,
    BounceAngleMax: 120,
    StartOffsetIncrement: metricDefault('StartOffsetIncrement', config),
    StartOffsetMax: metricDefault('StartOffsetMax', config),
    Percentage: 0,
    CuttingHeight: metricDefault('CuttingHeight', config),
    CuttingHeadsDisabled: false,
    PatternEnabled: patternDefault,
    AngleOffset: 0,
    AngleSteps: [0, -0.7853982, -1.57079637, -2.3561945],
    BorderNumberPerWeek: kind === GPSDZ_WIRE ? 0 : 4,
  });
  // An existing border mode or VirtualWire of a wired zone survives, unlike in the branches below,
  // which overwrite both.
  if (kind === GPSDZ_WIRE) {
    fill({ BorderModeType: 'TrackWire', VirtualWire: false });
    Object.assign(record, { Validity: true, _wired: true });
  } else if (kind === GPSDZ_NO_WIRE) {
    // MaxUInt32 as parent means that there is none, and getGpsType recognises this kind by it.
    Object.assign(record, {
      Validity: false,
      BorderModeType: 'GPS',
      VirtualWire: true,
      ParentParcelId: SpecialValues.MaxUInt32,
      _wired: false,
    });
  } else {
    // IsNoWire is what tells a child zone from a wired one in getGpsType. The parent is not
    // touched, as the kind alone does not determine it.
    Object.assign(record, {
      Validity: true,
      BorderModeType: 'GPS',
      VirtualWire: false,
      IsNoWire: true,
      _wired: true,
    });
  }
}

function newRecord(
  config: ConfigData,
  type: GPSZoneType | null,
  pattern: boolean,
  maxSpeed: unknown,
): AnyGPSObject {
  switch (type) {
    case GPSNOGOZ:
      return Object.assign(new GPSNoGoZone(), { type, _name: '' });
    case GPSDEFINEDPATH:
      // A speed given as text is converted, '0.6' to 0.6. With null, '' or other text that is no
      // number the default applies, whereas 0 is kept.
      return {
        Name: '',
        Width: metricDefault('Width', config),
        MaxSpeed: finiteNumber(maxSpeed) ?? metricDefault('MaxSpeed', config),
        Points: [],
        TopLevelIds: [],
        FromIds: [],
        ToIds: [],
        Enabled: true,
        CuttingHeadsEnabled: false,
        Automatic: true,
      };
    default:
      // Also serves an item whose type is null. Apart from the zone without wire, the parent stays
      // null until one is chosen.
      return Object.assign(new GPSDefinedZone(), {
        type,
        ParentParcelId: type === GPSDZ_NO_WIRE ? SpecialValues.MaxUInt32 : null,
        _name: '',
        _wired: type !== GPSDZ_NO_WIRE,
        PatternEnabled: pattern,
      });
  }
}

/**
 * The object that the editor goes on with after a kind was chosen: the previous one when the kind is the same, else a
 * record of the new kind that takes over name, border and, where ids mean the same, the id.
 */
export function onBuildPartialGPSZone(
  config: ConfigData,
  previous: GPSZoneItem | null | undefined,
  chosen: GPSZoneItem,
  pattern = false,
  maxSpeed?: number | string | null,
): GPSZoneItem {
  // Nothing is built for the same kind: the caller gets the previous item itself, and the chosen
  // one stays untouched.
  if (previous && chosen && previous.type === chosen.type) return previous;
  const old: AnyGPSObject | null | undefined = previous?.data;
  const record: AnyGPSObject =
    old && chosen.data ? chosen.data : newRecord(config, chosen.type, pattern, maxSpeed);
  // The chosen item is changed in place and returned. A record that it already has is reused only
  // if the previous item had one too.
  chosen.data = record as GPSObject;
  if (old) {
    record._name = old._name ?? '';
    // A list of its own: the previous record stays as it is until the new one is stored.
    record.Coordinates = [...(old.Coordinates ?? [])];
  }

  const id = carriedId(config, previous) ?? GetNextGpsZoneId(config);
  switch (chosen.type) {
    case GPSDZ_WIRE:
      // Example: child zone 102 lies in zone 101. No parcel has the number 101, so the wired zone
      // starts without a parent. A parcel as parent is kept.
      if (old && Object.hasOwn(old, 'ParentParcelId')) {
        // The parent of a child zone is a zone without wire, and no wired zone can lie in that.
        record.ParentParcelId = isParcel(config, old.ParentParcelId) ? old.ParentParcelId : null;
      }
      if (old && Object.hasOwn(old, 'NeighborsParcelsId')) record.NeighborsParcelsId = [];
      Object.assign(record, { ParcelId: id, _wired: true });
      break;
    case GPSDZ_NO_WIRE:
      Object.assign(record, {
        ParentParcelId: SpecialValues.MaxUInt32,
        NeighborsParcelsId: [],
        ParcelId: id,
        _wired: false,
      });
      break;
    case GPSDZ_NO_WIRE_CHILD:
      Object.assign(record, { ParcelId: id, _wired: true });
      break;
    default:
      record.Id = id;
  }
  return chosen;
}

/** Paths count their ids apart, and old no-go zones may have one of a parcel. */
function carriedId(
  config: ConfigData,
  previous: GPSZoneItem | null | undefined,
): number | undefined {
  const { ParcelId, Id }: AnyGPSObject = previous?.data ?? {};
  // Path 1 and parcel 1 can exist side by side, so the number of a path says nothing about which
  // zone ids are free.
  if (previous?.type === GPSDEFINEDPATH) return undefined;
  // ParcelId goes first. An Id is carried on only if no parcel has it: a no-go zone numbered 2
  // beside parcel 2 gets a new number.
  return ParcelId ?? (isParcel(config, Id) ? undefined : Id);
}

const isParcel = ({ Parcels }: ConfigData, id: number | null | undefined): boolean =>
  Parcels.some((parcel) => parcel.ParcelId === id);

// New ids. Parcels, GPS zones and no-go zones share theirs.

const highest = (ids: (number | null | undefined)[]): number =>
  Math.max(0, ...ids.filter(Check.IsNumber));

/** Paths and drop points may still lead to a zone that was deleted: a new one must not take its place there. */
export function GetNextGpsZoneId(config: ConfigData): number {
  const { Parcels, GPSDZones, GPSDNoGoZones, Droppoints, DefinedPaths = [] } = config;
  const taken = [
    ...[...Parcels, ...GPSDZones, ...Droppoints].map(({ ParcelId }) => ParcelId),
    ...GPSDNoGoZones.map(({ Id }) => Id),
    ...DefinedPaths.flatMap(({ FromIds, ToIds, TopLevelIds }) =>
      [FromIds, ToIds, TopLevelIds].flat(),
    ),
  ];
  // MaxUInt32 has to go before the highest id is sought, or the next one would lie beyond it. If
  // 104 is the highest, the result is 105. With parcels 1 to 3 alone it would be 4, so the lower
  // limit makes it 100.
  return Math.max(100, highest(taken.filter((id) => id !== SpecialValues.MaxUInt32)) + 1);
}

export function GetNextDefinedPathId({ DefinedPaths = [] }: ConfigData): number {
  // The first path gets 1, as the highest of no ids is 0.
  return highest(DefinedPaths.map((path) => path.Id)) + 1;
}

export function GetNextParcelId({ Parcels }: ConfigData): number {
  // Counts parcels alone: after 1, 2 and 3 comes 4, however high the zones are numbered.
  return highest(Parcels.map((parcel) => parcel.ParcelId)) + 1;
}
