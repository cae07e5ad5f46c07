import {
  Check,
  type ConfigData,
  type Descriptor,
  type GPSDefinedZone,
  JsonUtils,
  type ParcelRecord,
  PropertyEditorType,
  RobotType,
  type StationRecord,
} from '@app/model';
import { GetDescriptor, HasDescriptor } from '../configuration-shared';
import { userPath } from '../document/nodes';
import { surroundings } from '../surroundings';
import { currentHeight, parcelHeight, zoneHeight } from './unit-conversion';

/** Which rows the editor of an element shows: descriptors by the name of the field that they edit. */
export type DescriptorGroup = Record<string, Descriptor>;

const { Vantile, Lumbra, Retrivo } = RobotType;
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

const headsOf = (count: number): Rows =>
  Object.fromEntries(
    ['MotorMow1', 'MotorMow2', 'MotorMow3', 'MotorMow4', 'MotorMow5']
      .slice(0, count)
      .map((head) => [`${head}ProfileInstance`, `${head}ProfileInstance.ProfileEnabled`]),
  );

const infos = {
  ...under(userPath, 'RobotName'),
  ...under(
    'PowerProfileInstance.UserParameters',
    'MinWorkTemperature',
    'BatteryCellVoltageNeedChargeLevel',
  ),
  ...under('SafetyProfileInstance.UserParameters', 'UserMaxTrack', 'PINCode'),
  ...under('Sonar0ProfileInstance.UserParameters', 'DeactivateSonar'),
  ...under('Coil0ProfileInstance.UserParameters', 'ActiveCoilTrack'),
  ...under(
    userPath,
    'NormalSpeed',
    'MaxNumShortCycles',
    'WireBounceForwardDistance',
    'PhotoVoltaicMode',
    'AnticipatedShutdownActive',
    'AnticipatedShutdownDelay',
    'IdleToSleepShutdownDelay',
    'ForceGpsReturnSupport',
    'DebugMenuEnabled',
    'PINCodeActivated',
  ),
  AdaptiveCuttingHeight: `${userPath}.AdaptiveCuttingHeightEnabled`,
  Capabilities: `${userPath}.ForcedCapabilities[{0}].Enable`,
};

const collector = under(
  'VRToolProfileInstance.UserParameters',
  'BallCountThresholdToUnload',
  'MaxTimeBeforeUnload',
  'RollBlockedEnable',
  'FullTankDetectionEnable',
);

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

const borderNumbers = {
  FieldBorderNumberPerWeek: `${field}.BorderNumberPerWeek`,
  ParcelBorderNumberPerWeek: `${parcel}.BorderNumberPerWeek`,
};

/** The robot's own height takes the place of an area's where the area has none. */
function heightOf(config: ConfigData, record: ParcelRecord): Rows {
  return Check.ifValue(record?.CuttingHeight) && HasDescriptor(parcelHeight, config)
    ? { CuttingHeight: parcelHeight }
    : { CurrentCuttingHeight: currentHeight };
}

/** One method for each kind of element. The descriptors are the shared ones, not copies. */
export class ConfigurationGroupSettings {
  Infos(config: ConfigData): DescriptorGroup {
    const { HasGpsRtk, HasVSB, Type } = config.Infos;
    return group(
      config,
      infos,
      HasGpsRtk && under(userPath, 'RtkBaseSsid'),
      HasVSB && under(userPath, 'BaseVsbId'),
      Type === Vantile && headsOf(5),
      Type === Lumbra && headsOf(3),
      Type === Retrivo && collector,
    );
  }

  Station(config: ConfigData, record: StationRecord): DescriptorGroup {
    return {
      ...group(
        config,
        under(station, 'StationId', 'Latitude', 'Longitude', 'Heading'),
        {
          StationAttributesCharge: `${station}.StationAttributes.Charge`,
          StationAttributesBallsDischarge: `${station}.StationAttributes.BallsDischarge`,
        },
        under(`${station}.StationAttributes`, 'RetryDocking', 'BusyLoopWaitTimeout'),
        { AccessParametersFieldId: `${station}.AccessParameters[{1}].FieldId` },
        under(
          `${station}.AccessParameters[{1}]`,
          'MinExitStationDistance',
          'MaxExitStationDistance',
        ),
      ),
      ...(Check.ifValue(record?.IsDecawaveStation) && {
        IsDecawaveStation: {
          Data: null,
          Label: 'configurator.station.labels.decawaveStation',
          Description: null,
          Error: '',
          ValueContext: { Editor: PropertyEditorType.TOGGLE },
          IsValueContextValid: true,
          HasValueContext: true,
          CanEdit: false,
          Type: 'Boolean',
        },
      }),
    };
  }

  BusyLoop(config: ConfigData): DescriptorGroup {
    return group(config, wire, bounceAngles);
  }

  Loop(config: ConfigData, record: ParcelRecord): DescriptorGroup {
    return group(config, loop, heightOf(config, record));
  }

  Parcel(config: ConfigData, record: ParcelRecord): DescriptorGroup {
    const borders = group(config, borderNumbers);
    return {
      ...group(
        config,
        loop,
        heightOf(config, record),
        under(
          parcel,
          'DoNotCrossUnavailable',
          'UseTrackBorder',
          'IncludesNoGoZones',
          'TrackBorderMinValue',
          'TrackBorderMaxValue',
        ),
      ),
      ...borders,
      ...(!JsonUtils.isEmptyObject(borders) && {
        BorderModeType: {
          Path: 'Fake BorderModeType',
          Data: 'TrackWire',
          Label: surroundings.translate(
            'configurator.parameter.borderModeType.label',
            null,
            'Border Type',
          ),
          Error: '',
          ValueContext: { Editor: PropertyEditorType.STRING },
          IsValueContextValid: true,
          CanEdit: false,
        },
      }),
    };
  }

  Gpsdz(config: ConfigData, record: GPSDefinedZone): DescriptorGroup {
    const parent = record?._wired ? GetDescriptor(`${zone}.ParentParcelId`, config) : undefined;
    if (parent) {
      const options = ((parent.ValueContext ??= {}).Options ??= { Items: [] });
      options.Items = config.Parcels.map(({ _name, ParcelId }) => ({
        Label: _name,
        Value: ParcelId,
      }));
    }
    return group(
      config,
      under(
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
      { AngleSteps: `${zone}.AngleSteps[{1}]` },
      record?._wired && under(zone, 'ParentParcelId'),
      Check.ifValue(record?.CuttingHeight) && { CuttingHeight: zoneHeight },
    );
  }

  Gpsnogoz(config: ConfigData): DescriptorGroup {
    return group(config, under(noGoZone, '_name', 'Validity', 'BorderModeType', 'Enabled'));
  }

  Path(config: ConfigData): DescriptorGroup {
    return group(
      config,
      under(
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
      { FromParcelIds: `${path}.FromIds`, ToParcelIds: `${path}.ToIds` },
    );
  }

  RtkInfo(config: ConfigData): DescriptorGroup {
    return group(
      config,
      config.Infos.HasGpsRtk && {
        ...under(userPath, 'RtkConnection', 'BaseNavId'),
        RtkBasePassword: `${userPath}.RtkBasePwd`,
        RtkBaseSSID: `${userPath}.RtkBaseSsid`,
      },
    );
  }
}
