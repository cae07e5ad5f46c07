/*
 * Describes as data which rows appear in the settings of a station and of an RTK base. A row names
 * a field of the edited record or supplies words to read, and small functions of the current
 * settings decide whether it is there. Those functions look at the record, the descriptions in
 * Param and the roles of the person, so they have to be called with the settings that belong to
 * the same record.
 */
import { type ConfigInfos, RobotType, type StationRecord } from '@app/model';
import { always, type Group, of, type Row, type Settings, type Words } from './row';

type Attributes = NonNullable<StationRecord['StationAttributes']>;

/**
 * The robot must be of this type and its configuration must also describe the value; a missing
 * description hides the row.
 */
const unloads = ({ ConfigData, Param }: Settings) =>
  ConfigData.Infos.Type === RobotType.Retrivo && !!Param['StationAttributesBallsDischarge'];

/**
 * The fields belong to the nested attributes, yet the conditions receive the settings of the whole
 * station, hence the longer way to BallsDischarge below.
 */
const attributes: Row<Attributes, StationRecord>[] = [
  {
    field: 'RetryDocking',
    label: 'RetryDocking',
    when: ({ CanEditGPSPattern }) => CanEditGPSPattern,
  },
  { field: 'Charge', descriptor: 'StationAttributesCharge', label: 'Charge' },
  {
    field: 'BallsDischarge',
    descriptor: 'StationAttributesBallsDischarge',
    label: 'Balls Unload',
    when: unloads,
  },
  {
    field: 'BusyLoopWaitTimeout',
    // The timeout depends on the value of the row above it: with BallsDischarge off or no
    // attributes at all, it stays hidden.
    when: (settings) =>
      unloads(settings) && !!settings.DataSource.StationAttributes?.BallsDischarge,
  },
];

/**
 * Compares with undefined because 0 is a valid latitude or longitude; a truth test would hide a
 * station on the equator.
 */
const hasPlace = ({ DataSource }: Settings<StationRecord>) =>
  DataSource.Latitude !== undefined && DataSource.Longitude !== undefined;

const coordinate = (field: 'Latitude' | 'Longitude'): Row<StationRecord> => ({
  field,
  half: true,
  inputs: { ShowIncrementBtn: false },
  // Both descriptions are required for either row, so half a position is never shown.
  when: ({ Param }) => !!Param['Latitude'] && !!Param['Longitude'],
  locked: always,
});

export const stationGroups: Group<StationRecord>[] = [
  {
    title: ['configurator.station.infos.label', 'Informations'],
    isTitled: always,
    rows: [
      { field: 'StationId', locked: always },
      { field: 'IsDecawaveStation', label: 'Decawave', needs: 'something', locked: always },
    ],
  },
  {
    title: ['configurator.station.attributes.label', 'Station Attributes'],
    isTitled: always,
    rows: of(({ DataSource }) => DataSource.StationAttributes, attributes),
  },
  {
    title: ['configurator.station.coordinates.label', 'GPS Coordinates'],
    isTitled: always,
    when: hasPlace,
    rows: [coordinate('Latitude'), coordinate('Longitude')],
  },
];

const baseCoordinate = (axis: 'X' | 'Y' | 'Z'): Words<ConfigInfos> => ({
  title: [`configurator.parameter.rtkBase.Coord_${axis}.label`, ''],
  words: ({ DataSource }) => DataSource[`RtkBaseCoord_${axis}`] || null,
});

const mayChoose = ({ RDRole, TechnicianRole }: Settings) => RDRole || TechnicianRole;

/** Only the rows of the way in which the robot reaches its base are there; the others keep their values. */
const reachesBy =
  (way: 'wifi' | 'mobile') =>
  ({ DataSource, Param }: Settings<ConfigInfos>) =>
    (way === 'mobile' || !!Param['RtkConnection']) &&
    DataSource.RtkConnection?.toLowerCase() === way;

export const rtkBaseGroups: Group<ConfigInfos>[] = [
  { rows: [baseCoordinate('X'), baseCoordinate('Y'), baseCoordinate('Z')] },
  {
    rows: [
      { field: 'RtkConnection', needs: 'something', around: 'wrapper', when: mayChoose },
      {
        title: ['configurator.parameter.rtkConnection.label', ''],
        words: ({ DataSource }) => DataSource.RtkConnection || null,
        // The exact opposite of mayChoose comes first, so nobody sees both the editor and the
        // plain words for the same connection.
        when: (settings) => !mayChoose(settings) && !!settings.Param['RtkConnection'],
      },
      { field: 'BaseNavId', needs: 'nothing', around: 'wrapper', when: reachesBy('mobile') },
      { field: 'RtkBaseSSID', needs: 'nothing', around: 'wrapper', when: reachesBy('wifi') },
      {
        field: 'RtkBasePassword',
        needs: 'nothing',
        around: 'wrapper',
        inputs: { Masked: true },
        when: reachesBy('wifi'),
      },
    ],
  },
];
