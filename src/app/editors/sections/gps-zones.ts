/*
 * Lays out the settings of GPS zones and of no-go zones as groups of rows. Small conditions on the
 * robot's abilities and on the zone decide which rows show and which are locked; BoundRow
 * evaluates them against the current settings. Fields that touch other zones hand the change to
 * ConfigurationShared once the new value is stored.
 */
import { ConfigurationShared } from '@app/config-model';
import { meetsVersion } from '@app/core';
import type { GPSDefinedZone, GPSNoGoZone } from '@app/model';
import { cycleTimes, headsDisabled, height, isMower, name, percentage } from './areas';
import { always, type Group, names, type Settings } from './row';

type Zone = Settings<GPSDefinedZone>;

const hasRtk = ({ ConfigData }: Settings) => !!ConfigData.Infos.HasGpsRtk;
/**
 * Compares strictly, so a zone where _wired is undefined counts as not wired here.
 */
const isWired = ({ DataSource }: Zone) => DataSource._wired === true;
/** Some robots turn by a list of directions, the others by an angle for each pass. */
const hasDirections = ({ Param }: Zone) => !!Param['AngleSteps'];
/**
 * The list itself must be there too, since the array editor has nothing to work on without it.
 */
const turnsByRtk = (settings: Zone) =>
  hasRtk(settings) && hasDirections(settings) && Array.isArray(settings.DataSource.AngleSteps);
/**
 * The opposite of turnsByRtk as to directions, so the two do not hold together.
 */
const shiftsByRtk = (settings: Zone) => hasRtk(settings) && !hasDirections(settings);

/**
 * BrainVersion is consulted where ImageVersion is missing.
 */
const isNewEnough = ({ ConfigData }: Settings) =>
  meetsVersion(ConfigData.Infos.ImageVersion || ConfigData.Infos.BrainVersion, 'min', '4.5');

const isInWiredArea = ({ DataSource }: Zone) => {
  const parent = DataSource.ParentParcelId;
  // For a wired zone, a parent of 3 passes, while -1, 100 and a missing parent do not. The cast is
  // enough because isWired reads nothing but the DataSource.
  return isWired({ DataSource } as Zone) && parent != null && parent !== -1 && parent < 100;
};

/** A zone inside an area, or inside a zone that is itself inside one, can be the way through it. */
export function CheckVirtualWireVisible({ ConfigData, DataSource, Param }: Zone): boolean {
  // Searches the GPS zones alone. A parent that is a wired area is not found, and then no further
  // condition applies; a parent zone that is found must itself be wired.
  const parent = ConfigData.GPSDZones.find((zone) => zone.ParcelId === DataSource.ParentParcelId);
  return !!DataSource._wired && !!Param['VirtualWire'] && (!parent || !!parent._wired);
}

export const gpsZoneGroups: Group<GPSDefinedZone>[] = [
  {
    rows: [
      name,
      {
        field: 'ParentParcelId',
        when: isInWiredArea,
        // By now the zone holds its new parent, so the former one has to come along for the move.
        changed: ({ DataSource, ConfigData }, before) =>
          ConfigurationShared.MoveGPSZone(DataSource, before as number, ConfigData),
      },
    ],
  },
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
        // Editable only if the pattern may be edited, the zone is wired and IsNoWire is not set.
        locked: (settings) =>
          !settings.CanEditGPSPattern || !isWired(settings) || !!settings.DataSource.IsNoWire,
      },
      { field: 'Validity', label: 'Validity', locked: always },
      {
        field: 'VirtualWire',
        label: 'GPS navigation zone',
        needs: 'nothing',
        when: CheckVirtualWireVisible,
        // Once switched on it is locked, so this row turns it on but not off again.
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
        // Takes the place of the editable row above when _wired is exactly false. If it is
        // undefined, neither of the two appears.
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
        // AngleOffset stands in this group twice, under different labels. This one needs a robot
        // without directions and the later one a robot with them, so at most one is drawn.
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
        // A row with shows skips the usual test for a value, so this condition keeps it away from
        // zones without the field.
        when: ({ DataSource }) => DataSource.BorderModeType !== undefined,
      },
    ],
  },
];
