/*
 * Decides, for each kind of element in a robot's configuration, which rows its editor shows and
 * which descriptor backs each row. Constant tables map field names to descriptor paths, and the
 * class picks the tables that suit the element and the robot. The picked tables all go through
 * group, which looks the paths up in the configuration and drops a row whose descriptor is
 * missing, so a group can be smaller than its table. A few read-only rows are built here instead
 * and added after that lookup. The looked-up descriptors are shared with the configuration, so a
 * change made to one here is seen by its other users.
 */
import {
  Check,
  type ConfigData,
  type ConfigInfos,
  type DefinedPath,
  type Descriptor,
  type EditedInfos,
  type FieldRecord,
  type GPSDefinedZone,
  type GPSNoGoZone,
  JsonUtils,
  type ParcelRecord,
  PropertyEditorType,
  RobotType,
  type StationRecord,
} from '@app/model';
import { GetDescriptor, HasDescriptor } from '../configuration-shared';
import { editedValues } from '../document/edited-parts';
import { userPath } from '../document/nodes';
import { surroundings } from '../surroundings';
import { currentHeight, parcelHeight, zoneHeight } from './unit-conversion';

/** Which rows the editor of an element shows: descriptors by the name of the field that they edit. */
export type DescriptorGroup = Record<string, Descriptor>;

const { Vantile, Lumbra } = RobotType;
const station = `${userPath}.Stations[{0}]`;
const field = `${userPath}.Fields[{0}]`;
const parcel = `${userPath}.Parcels[{0}]`;
const zone = `${userPath}.GpsDefinedZones[{0}]`;
const noGoZone = `${userPath}.GpsNoGoZones[{0}]`;
const path = `${userPath}.DefinedPaths[{0}]`;

/** Field names and the paths of their descriptors. */
type Rows = Record<string, string>;

/** Most fields are named like the last part of their path. */
const under = (node: string, ...names: string[]): Rows =>
  Object.fromEntries(names.map((name) => [name, `${node}.${name}`]));

/** What the configuration has descriptors for; the rows of a condition that does not hold are false. */
const group = (config: ConfigData, ...rows: (Rows | false | undefined)[]): DescriptorGroup =>
  Object.fromEntries(
    rows
      .flatMap((some) => Object.entries(some || {}))
      .map(([name, at]) => [name, GetDescriptor(at, config)] as const)
      .filter((entry): entry is [string, Descriptor] => !!entry[1]),
  );

/**
 * The row is named after the profile, while its path leads to the switch inside it. headsOf(3)
 * gives rows for MotorMow1 to MotorMow3, in that order.
 */
const headsOf = (count: number): Rows =>
  Object.fromEntries(
    ['MotorMow1', 'MotorMow2', 'MotorMow3', 'MotorMow4', 'MotorMow5']
      .slice(0, count)
      .map((head) => [`${head}ProfileInstance`, `${head}ProfileInstance.ProfileEnabled`]),
  );

/**
 * The five names taken out here depend on the robot's equipment, so ofRobot holds only what can be
 * shown without a condition. A name left in ofRobot would appear on every robot that has a
 * descriptor for it.
 */
const { BaseNavId, BaseVsbId, RtkBasePassword, RtkBaseSSID, RtkConnection, ...ofRobot } =
  Object.fromEntries(editedValues.map(([name, { path }]) => [name, path])) as Record<
    keyof EditedInfos,
    string
  >;

const rtkRows = { BaseNavId, RtkBasePassword, RtkBaseSSID, RtkConnection };

/**
 * AdaptiveCuttingHeight gets the same path as AdaptiveCuttingHeightEnabled, so both names lead to
 * one descriptor.
 */
const infos = {
  ...ofRobot,
  AdaptiveCuttingHeight: ofRobot.AdaptiveCuttingHeightEnabled,
  Capabilities: `${userPath}.ForcedCapabilities[{0}].Enable`,
};

const wire = under(field, 'CoilInvertedPhase', 'CoilChannel', 'ReleaseTrack', 'FreezeTrack');
const bounceAngles = under(parcel, 'BounceAngleMin', 'BounceAngleMax');

const loop = {
  ...wire,
  ...bounceAngles,
  ...under(
    parcel,
    '_name',
    'Percentage',
    'CuttingHeadsDisabled',
    'MinCycleTime',
    'MaxCycleTime',
    'ReturnDirection',
    'Perimeter',
    'MinTrackBorderDistance',
    'MaxTrackBorderDistance',
  ),
};

/**
 * Both paths end in BorderNumberPerWeek. Built with under, they would share one key and the later
 * would replace the earlier, hence the prefixes.
 */
const borderNumbers = {
  FieldBorderNumberPerWeek: `${field}.BorderNumberPerWeek`,
  ParcelBorderNumberPerWeek: `${parcel}.BorderNumberPerWeek`,
};

/**
 * Rows that Parcel adds to those of a loop; Loop itself does not show them.
 */
const besideLoop = under(
  parcel,
  'DoNotCrossUnavailable',
  'UseTrackBorder',
  'IncludesNoGoZones',
  'TrackBorderMinValue',
  'TrackBorderMaxValue',
);

const stationRows = {
  ...under(station, 'StationId', 'Latitude', 'Longitude', 'Heading'),
  StationAttributesCharge: `${station}.StationAttributes.Charge`,
  StationAttributesBallsDischarge: `${station}.StationAttributes.BallsDischarge`,
  ...under(`${station}.StationAttributes`, 'RetryDocking', 'BusyLoopWaitTimeout'),
  AccessParametersFieldId: `${station}.AccessParameters[{1}].FieldId`,
  ...under(`${station}.AccessParameters[{1}]`, 'MinExitStationDistance', 'MaxExitStationDistance'),
};

/**
 * ParentParcelId and CuttingHeight are absent because Gpsdz adds them only for zones that meet its
 * conditions.
 */
const zoneRows = {
  ...under(
    zone,
    '_name',
    'Percentage',
    'CuttingHeadsDisabled',
    'PatternEnabled',
    'Validity',
    'VirtualWire',
    'BorderNumberPerWeek',
    'BorderModeType',
    'MinCycleTime',
    'MaxCycleTime',
    'BounceAngleMin',
    'BounceAngleMax',
    'AngleOffset',
    'AngleStep',
    'StartOffsetIncrement',
    'StartOffsetMax',
  ),
  AngleSteps: `${zone}.AngleSteps[{1}]`,
};

const pathRows = {
  ...under(
    path,
    'Name',
    'Enabled',
    'CuttingHeadsEnabled',
    'Width',
    'MaxSpeed',
    'Automatic',
    'TopLevelIds',
    'PathLength',
  ),
  FromParcelIds: `${path}.FromIds`,
  ToParcelIds: `${path}.ToIds`,
};

/** The robot's own height takes the place of an area's where the area has none. */
function heightOf(config: ConfigData, record: ParcelRecord | null | undefined): Rows {
  // The key changes together with the path, so exactly one of the two heights is requested.
  // Without a record, or without a descriptor for the area's height, the choice falls on
  // CurrentCuttingHeight.
  return Check.ifValue(record?.CuttingHeight) && HasDescriptor(parcelHeight, config)
    ? { CuttingHeight: parcelHeight }
    : { CurrentCuttingHeight: currentHeight };
}

/** The areas that a zone can lie in, offered by the shared descriptor of its parent. */
function offerParents({ Parcels }: ConfigData, descriptor: Descriptor | undefined): void {
  if (!descriptor) return;
  // Missing levels are created on the shared descriptor itself, so the list stays there after the
  // call.
  const options = ((descriptor.ValueContext ??= {}).Options ??= { Items: [] });
  // The list is replaced, not extended, so repeated calls add no duplicates and renamed or removed
  // parcels do not linger.
  options.Items = Parcels.map(({ _name, ParcelId }) => ({ Label: _name, Value: ParcelId }));
}

/** For rows that show something the document has no parameter for. */
const readOnlyRow = (more: Descriptor): Descriptor => ({
  Error: '',
  IsValueContextValid: true,
  CanEdit: false,
  ...more,
});

const decawaveRow = (): Descriptor =>
  readOnlyRow({
    Data: null,
    Label: 'configurator.station.labels.decawaveStation',
    Description: null,
    ValueContext: { Editor: PropertyEditorType.TOGGLE },
    HasValueContext: true,
    Type: 'Boolean',
  });

/**
 * Built on each call, so the label is translated when the group is requested and not when the
 * module loads.
 */
const borderTypeRow = (): Descriptor =>
  readOnlyRow({
    Path: 'Fake BorderModeType',
    Data: 'TrackWire',
    Label: surroundings.translate(
      'configurator.parameter.borderModeType.label',
      null,
      'Border Type',
    ),
    ValueContext: { Editor: PropertyEditorType.STRING },
  });

/** Called with the record that is edited, though only some kinds look at it. */
type GroupOf<T> = (config: ConfigData, record?: T | null) => DescriptorGroup;

/** One group for each kind of element. The descriptors are the shared ones, not copies. */
export class ConfigurationGroupSettings {
  /**
   * The network name is keyed RtkBaseSsid here but RtkBaseSSID in RtkInfo, though both use one
   * path. Robots of other types get no head rows.
   */
  readonly Infos: GroupOf<ConfigInfos> = (config) => {
    const { HasGpsRtk, HasVSB, Type } = config.Infos;
    return group(
      config,
      infos,
      HasGpsRtk && { RtkBaseSsid: RtkBaseSSID },
      HasVSB && { BaseVsbId },
      Type === Vantile && headsOf(5),
      Type === Lumbra && headsOf(3),
    );
  };

  /**
   * The Decawave row is spread in after group because it has no path to look up, and group would
   * drop it.
   */
  readonly Station: GroupOf<StationRecord> = (config, record) => ({
    ...group(config, stationRows),
    ...(Check.ifValue(record?.IsDecawaveStation) && { IsDecawaveStation: decawaveRow() }),
  });

  readonly BusyLoop: GroupOf<FieldRecord> = (config) => group(config, wire, bounceAngles);

  readonly Loop: GroupOf<ParcelRecord> = (config, record) =>
    group(config, loop, heightOf(config, record));

  /**
   * The border rows are resolved first because the made-up border type row depends on them: it
   * appears if at least one of the two descriptors exists.
   */
  readonly Parcel: GroupOf<ParcelRecord> = (config, record) => {
    const borders = group(config, borderNumbers);
    return {
      ...group(config, loop, heightOf(config, record), besideLoop),
      ...borders,
      ...(!JsonUtils.isEmptyObject(borders) && { BorderModeType: borderTypeRow() }),
    };
  };

  readonly Gpsdz: GroupOf<GPSDefinedZone> = (config, record) => {
    // The parents must be filled in before the group is returned, since the ParentParcelId row
    // below is that same descriptor.
    if (record?._wired) offerParents(config, GetDescriptor(`${zone}.ParentParcelId`, config));
    // Unlike a parcel, a zone without a height of its own gets no height row at all; the robot's
    // current height does not step in.
    return group(
      config,
      zoneRows,
      record?._wired && under(zone, 'ParentParcelId'),
      Check.ifValue(record?.CuttingHeight) && { CuttingHeight: zoneHeight },
    );
  };

  readonly Gpsnogoz: GroupOf<GPSNoGoZone> = (config) =>
    group(config, under(noGoZone, '_name', 'Validity', 'BorderModeType', 'Enabled'));

  readonly Path: GroupOf<DefinedPath> = (config) => group(config, pathRows);

  /**
   * Without GPS RTK the condition is false and the group comes out empty.
   */
  readonly RtkInfo: GroupOf<ConfigInfos> = (config) =>
    group(config, config.Infos.HasGpsRtk && rtkRows);
}
