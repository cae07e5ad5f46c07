/*
 * Completes the descriptors of a configuration and fits their limits to the robot. The first half
 * builds descriptors for station exits and paths and adds those whose path is not in
 * `config.Descriptors` yet. The second half, `setDescriptorsOverloads`, changes the value contexts
 * in place: hardware limits first, then the disc offset, then the height ranges derived from both.
 * That order matters, and so does saving the initial state at the very end.
 */
import {
  ArrayUtils,
  Check,
  type ConfigData,
  type Descriptor,
  FormFieldUnit,
  MathUtils,
  PropertyEditorType,
  RobotType,
  type ValueContext,
  type ValueRange,
} from '@app/model';
import { cuttingDiscOffset } from '../cutting-disc-offset';
import { userParameters, userPath } from '../document/nodes';
import { currentHeight, parcelHeight, zoneHeight } from './unit-conversion';

/**
 * The placeholders `{0}` and `{1}` are literal parts of the keys in `config.Descriptors`; nothing
 * is filled in here.
 */
const access = `${userPath}.Stations[{0}].AccessParameters[{1}]`;
const path = `${userPath}.DefinedPaths[{0}]`;
const numeric = { Required: true, RestrictedSymbols: '[0-9,.]' };

/**
 * `more` is spread last and so overrides the defaults, as for the path length, which can't be
 * edited and starts at 0.
 */
const descriptor = (
  Path: string,
  Label: string,
  Type: string,
  ValueContext: ValueContext,
  more: Partial<Descriptor> = {},
): Descriptor => ({
  Path,
  Label,
  Type,
  CanEdit: true,
  DefaultValue: null,
  HasValueContext: true,
  IsValueContextValid: true,
  Data: null,
  Error: null,
  ValueContext,
  ...more,
});

const exitDistance = (name: string) =>
  descriptor(
    `${access}.${name}`,
    `configurator.station.accessParameters.${name}.label`,
    'number',
    {
      Editor: PropertyEditorType.SLIDER,
      Min: 0,
      Step: 0.01,
      Unit: FormFieldUnit.Meter,
      ...numeric,
    },
    { Description: null },
  );

/**
 * Built anew on each call, so that a configuration whose limits are changed later doesn't share
 * its descriptors with another one.
 */
const exitParameters = (): Descriptor[] => [
  descriptor(
    `${access}.FieldId`,
    'configurator.station.accessParameters.Field.label',
    'number',
    { Editor: PropertyEditorType.SELECTOR },
    { Description: null },
  ),
  exitDistance('MinExitStationDistance'),
  exitDistance('MaxExitStationDistance'),
];

const pathParameters = (): Descriptor[] => [
  descriptor(`${path}.Name`, 'robot.direct.link.set.path.name', 'String', {
    Editor: PropertyEditorType.STRING,
    MinLength: 3,
    MaxLength: 32,
    Required: true,
    RestrictedSymbols: '[-A-Za-z0-9_ ]',
  }),
  descriptor(`${path}.Enabled`, 'configurator.definedpath.labels.enabled', 'Bool', {
    Editor: PropertyEditorType.TOGGLE,
  }),
  descriptor(
    `${path}.CuttingHeadsEnabled`,
    'configurator.definedpath.labels.cuttingheadsenabled',
    'Bool',
    { Editor: PropertyEditorType.TOGGLE },
  ),
  descriptor(`${path}.Width`, 'configurator.definedpath.labels.width', 'number', {
    Editor: PropertyEditorType.SLIDER,
    Min: 1.28,
    Max: 9.99,
    Step: 0.01,
    Unit: FormFieldUnit.Meter,
    DisplayUnit: FormFieldUnit.Meter,
    ...numeric,
  }),
  descriptor(`${path}.MaxSpeed`, 'configurator.definedpath.labels.maxspeed', 'number', {
    Editor: PropertyEditorType.SLIDER,
    Min: 0.2,
    Max: 1,
    Step: 0.1,
    Unit: FormFieldUnit.MeterSecond,
    ...numeric,
  }),
  descriptor(
    `${path}.PathLength`,
    'configurator.parameter.length.meter.label',
    'number',
    { Editor: PropertyEditorType.NUMBER, Unit: FormFieldUnit.Meter },
    { CanEdit: false, DefaultValue: 0 },
  ),
];

/** A descriptor that came with the configuration is never touched. */
function addMissing(config: ConfigData, descriptors: Descriptor[]): void {
  // Only null or undefined entries are filled, so calling this twice adds nothing.
  for (const missing of descriptors) config.Descriptors[missing.Path as string] ??= missing;
}

export function setDescriptorsForExitStationParameters(config: ConfigData): void {
  addMissing(config, exitParameters());
}

export function setMissingDefinedPathDescriptors(config: ConfigData): void {
  addMissing(config, pathParameters());
}

/** Adds what the cloud's list lacks, so that stations and paths can be edited all the same. */
export function setMissingDescriptors(config: ConfigData): void {
  // A branch that isn't numeric becomes NaN, for which the comparison is false: no descriptors for
  // paths are added then.
  if (Number(userParameters(config.Data).ReleaseBranch) >= 4.7) {
    setMissingDefinedPathDescriptors(config);
  }
  setDescriptorsForExitStationParameters(config);
}

/**
 * Shared by all calls. `heightRanges` has to copy an entry before it sets new limits.
 */
const usualRanges: readonly ValueRange[] = [
  { Min: 20, Max: 30, Step: 2.5, DecimalNb: 1 },
  { Min: 30, Max: 100, Step: 5, DecimalNb: 0 },
];

/** Fine steps for low heights, coarse ones above, from the lowest height that the robot takes to the highest. */
function heightRanges({ Min, Max }: ValueContext): ValueRange[] {
  const [lowest, highest] = [Check.number(Min, 20), Check.number(Max, 100)];
  const last = usualRanges.length - 1;
  // The last range is kept even when the lowest height is above its usual end, since its `Max` is
  // replaced below. With 60 to 140 the fine range is dropped and 60–140 in steps of 5 remains.
  const ranges = usualRanges
    .filter((range, index) => (index === last || range.Max > lowest) && range.Min < highest)
    .map((range) => {
      // An offset of tenths must not be rounded to a height below the lowest.
      const unit = 10 ** range.DecimalNb;
      // Rounds up to the decimals that the range shows: from 32.4 a range without decimals starts
      // at 33, as 32 would be too low. Rounding the product first keeps floating-point noise from
      // pushing an exact value one unit up.
      const start = Math.ceil(MathUtils.Round(lowest * unit, 6)) / unit;
      return { ...range, Min: Math.max(range.Min, start) };
    });
  // Nothing is left if the highest height is 20 or less, hence the check. With a highest of 25
  // only the fine range remains, and it ends at 25.
  if (ranges.length) ranges[ranges.length - 1].Max = highest;
  return ranges;
}

/**
 * Imposes the limits that depend on the robot, and remembers the result as the metric state of the descriptors. Each
 * load needs descriptors of its own: the disc offset is added to the limits they hold.
 */
export function setDescriptorsOverloads(config: ConfigData, robotType: RobotType): void {
  const context = (at: string) => config.Descriptors[at]?.ValueContext;
  // These are the contexts of the descriptors themselves, not copies, so each write below takes
  // effect in the configuration. A missing descriptor is skipped.
  const areaHeights = [parcelHeight, zoneHeight].map(context).filter(Check.ifValue);

  const hardware = config.Data['ServoControlProfileInstance']?.HardParameters;
  // Both limits must be there, or the ones from the descriptors stay. Null counts as there and
  // leads to the fallbacks of 60 and 140.
  if (
    robotType === RobotType.Vantile &&
    hardware?.CuttingHeightMmMin !== undefined &&
    hardware.CuttingHeightMmMax !== undefined
  ) {
    for (const height of areaHeights) {
      height.Min = Check.number(hardware.CuttingHeightMmMin, 60);
      height.Max = Check.number(hardware.CuttingHeightMmMax, 140);
    }
  }

  if (robotType !== RobotType.Retrivo) {
    const [current, parcel] = [context(currentHeight), context(parcelHeight)];
    // Has to come after the hardware limits and before the offset: the current height shares the
    // former but is not raised by the latter.
    if (current && parcel) Object.assign(current, { Min: parcel.Min, Max: parcel.Max });
  }

  if (robotType === RobotType.Kt500) {
    const channels = context(`${userPath}.Fields[{0}].CoilChannel`)?.Options?.Items;
    const isSixth = ({ Label, Value }: { Label: string; Value: unknown }) =>
      Label === '6' && Value === 17;
    // Label and value must both match for the channel to count as present, which keeps it from
    // being added twice. A missing or empty list is left as it is.
    if (ArrayUtils.isNotEmpty(channels) && !channels.some(isSixth)) {
      channels.push({ Label: '6', Value: 17 });
    }
  }

  const offset = cuttingDiscOffset(config);
  if (offset) {
    for (const height of areaHeights) {
      // A limit that isn't a number is left alone.
      if (Check.IsNumber(height.Min)) height.Min += offset;
      if (Check.IsNumber(height.Max)) height.Max += offset;
    }
  }
  if (robotType !== RobotType.Retrivo) {
    // Must follow the offset, because the ranges start and end at the raised limits.
    for (const height of areaHeights) height.RangeList = heightRanges(height);
  }

  if (robotType === RobotType.Lumbra) {
    for (const speed of [`${userPath}.NormalSpeed`, `${path}.MaxSpeed`].map(context)) {
      if (speed) speed.Max = 0.8;
    }
  }

  // Has to stay last: a limit changed after this would be missing from the remembered state.
  config.SetDescriptorsAsInitialState();
}
