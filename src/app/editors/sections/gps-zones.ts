import { ConfigurationShared } from '@app/config-model';
import { meetsVersion } from '@app/core';
import type { GPSDefinedZone, GPSNoGoZone } from '@app/model';
import {
  cycleTimes,
  handOnHeads,
  handOnHeight,
  headsDisabled,
  height,
  isMower,
  name,
  percentage,
} from './areas';
import { always, type Group, names, type Settings } from './row';

type Zone = Settings<GPSDefinedZone>;

const hasRtk = ({ ConfigData }: Settings) => !!ConfigData.Infos.HasGpsRtk;
const isWired = ({ DataSource }: Zone) => DataSource._wired === true;
/** Some robots turn by a list of directions, the others by an angle for each pass. */
const hasDirections = ({ Param }: Zone) => !!Param['AngleSteps'];
const turnsByRtk = (settings: Zone) =>
  hasRtk(settings) && hasDirections(settings) && Array.isArray(settings.DataSource.AngleSteps);
const shiftsByRtk = (settings: Zone) => hasRtk(settings) && !hasDirections(settings);

const isNewEnough = ({ ConfigData }: Settings) =>
  meetsVersion(ConfigData.Infos.ImageVersion || ConfigData.Infos.BrainVersion, 'min', '4.5');

const isInWiredArea = ({ DataSource }: Zone) => {
  const parent = DataSource.ParentParcelId;
  return isWired({ DataSource } as Zone) && parent != null && parent !== -1 && parent < 100;
};

/** A zone inside an area, or inside a zone that is itself inside one, can be the way through it. */
export function CheckVirtualWireVisible({ ConfigData, DataSource, Param }: Zone): boolean {
  const parent = ConfigData.GPSDZones.find((zone) => zone.ParcelId === DataSource.ParentParcelId);
  return !!DataSource._wired && !!Param['VirtualWire'] && (!parent || !!parent._wired);
}

/**
 * In its new area the zone guides the robot only when no other does, and mows as that area does.
 * The zones that it leaves behind need another guide when it was theirs.
 */
function move(settings: Zone, before: unknown): void {
  const { ConfigData, DataSource: zone } = settings;
  if (before === zone.ParentParcelId) return;
  const left = zone.VirtualWire
    ? ConfigData.GPSDZones.find((other) => other._wired && other.ParentParcelId === before)
    : undefined;
  if (left) ConfigurationShared.SetGPSVirtualWire(left, ConfigData);
  ConfigurationShared.IsGPSVirtualWireByDefault(zone, ConfigData);
  const parcel = ConfigData.Parcels.find(({ ParcelId }) => ParcelId === zone.ParentParcelId);
  if (!parcel) return;
  handOnHeads(settings, parcel);
  handOnHeight(settings, parcel);
}

export const gpsZoneGroups: Group<GPSDefinedZone>[] = [
  { rows: [name, { field: 'ParentParcelId', when: isInWiredArea, changed: move }] },
  { rows: [percentage] },
  {
    rows: [
      { ...height, locked: isWired },
      { ...headsDisabled, locked: isWired },
    ],
  },
  {
    rows: [
      {
        field: 'PatternEnabled',
        label: 'Use Pattern',
        when: hasRtk,
        locked: (settings) =>
          !settings.CanEditGPSPattern || !isWired(settings) || !!settings.DataSource.IsNoWire,
      },
      { field: 'Validity', label: 'Validity', locked: always },
      {
        field: 'VirtualWire',
        label: 'GPS navigation zone',
        needs: 'nothing',
        when: CheckVirtualWireVisible,
        locked: ({ DataSource }) => !!DataSource.VirtualWire,
        changed: ({ DataSource, ConfigData }) =>
          ConfigurationShared.SetGPSVirtualWire(DataSource, ConfigData),
      },
    ],
  },
  {
    when: isMower,
    rows: [
      { field: 'BorderModeType', when: isWired },
      {
        descriptor: 'BorderModeType',
        shows: () => 'GPS',
        when: ({ DataSource }) =>
          DataSource.BorderModeType !== undefined && DataSource._wired === false,
      },
      { field: 'BorderNumberPerWeek' },
    ],
  },
  { rows: [{ field: 'BounceAngleMin' }, { field: 'BounceAngleMax' }] },
  {
    rows: [
      {
        field: 'AngleOffset',
        around: 'converter',
        when: (settings) => !hasDirections(settings) && isNewEnough(settings),
      },
      {
        field: 'AngleStep',
        around: 'converter',
        when: (settings) => !hasDirections(settings),
      },
      {
        field: 'AngleOffset',
        around: 'converter',
        label: 'Main Angle Offset',
        when: turnsByRtk,
      },
      { field: 'AngleSteps', around: 'array', label: 'RTK Angle Steps', when: turnsByRtk },
      { field: 'StartOffsetIncrement', around: 'converter', when: shiftsByRtk },
      { field: 'StartOffsetMax', around: 'converter', when: shiftsByRtk },
    ],
  },
  { rows: cycleTimes },
];

export const noGoZoneGroups: Group<GPSNoGoZone>[] = [
  { rows: [{ field: '_name', inputs: names }] },
  {
    rows: [
      { field: 'Validity', label: 'Validity', locked: always },
      { field: 'Enabled', label: 'Activated', when: hasRtk },
    ],
  },
  {
    rows: [
      {
        descriptor: 'BorderModeType',
        shows: () => 'GPS',
        when: ({ DataSource }) => DataSource.BorderModeType !== undefined,
      },
    ],
  },
];
