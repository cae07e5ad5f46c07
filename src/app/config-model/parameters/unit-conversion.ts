import {
  Check,
  type ConfigData,
  type Descriptor,
  type DocumentTree,
  FormFieldUnit,
  JsonUtils,
  RobotType,
  UnitSystem,
  UnitUtils,
  type ValueContext,
  type ValueRange,
} from '@app/model';
import { userPath as user } from '../document/nodes';
import { changeNumber, rememberNumber } from '../document/received';
import { ImperialToMmCuttingMap } from './cutting-heights';
import {
  CheckValueFromDescriptor,
  CheckValueFromFixedValues,
  snapToStep,
  withDecimals,
} from './fitting';

export const parcelHeight = `${user}.Parcels[{0}].CuttingHeight`;
export const zoneHeight = `${user}.GpsDefinedZones[{0}].CuttingHeight`;
export const currentHeight = 'ServoControlProfileInstance.CurrentCuttingHeight';

const {
  CelsiusToFahrenheit,
  FahrenheitToCelsius,
  FeetToMeter,
  InchToMillimeter,
  MeterSecondToMph,
  MeterToFeet,
  MilliMeterToInch,
  MphToMeterSecond,
} = UnitUtils;

/**
 * A parameter that is shown in other units on an imperial robot. Values are fitted to the
 * descriptor already converted.
 */
interface Quantity {
  /** Of the descriptor; "[{0}]" stands for every element of the list. */
  path: string;
  imperial: {
    Unit: FormFieldUnit;
    Step?: number;
    /** The robot's own step, which is coarser: a tap on plus must change what it stores. */
    buttonStep?: (metric: number) => number;
    min?: (metric: number, context: ValueContext) => number;
    max?: (metric: number, context: ValueContext) => number;
    /** A slider offers only what the robot stores: any other value would come back changed. */
    offersStored?: boolean;
  };
  /** Where the loaded descriptor gives none. */
  metric: Pick<ValueContext, 'Unit' | 'DisplayUnit' | 'Step' | 'Min' | 'Max'>;
  /** `limits` are the metric ones. */
  toImperial(
    metric: number,
    descriptor: Descriptor | undefined,
    limits: ValueContext | undefined,
  ): number;
  toMetric(imperial: number, descriptor: Descriptor | undefined): number;
}

/** In hundredths, and never less. */
const buttonFeet = (metres: number) => Math.ceil(100 * MeterToFeet(metres)) / 100;

const feet = (decimals: number) => (metres: number) => withDecimals(MeterToFeet(metres), decimals);

/** A distance of a wired area. */
const parcelDistance = (
  field: string,
  [Step, Min, Max]: [number, number, number],
  limitDecimals: number,
  toMetric: Quantity['toMetric'],
): Quantity => ({
  path: `${user}.Parcels[{0}].${field}`,
  imperial: {
    Unit: FormFieldUnit.Feet,
    Step: 0.01,
    buttonStep: buttonFeet,
    min: feet(limitDecimals),
    max: feet(limitDecimals),
  },
  metric: { Unit: FormFieldUnit.Meter, Step, Min, Max },
  toImperial: feet(2),
  toMetric,
});

const fittedMetres =
  (decimals: number): Quantity['toMetric'] =>
  (value, descriptor) =>
    withDecimals(CheckValueFromDescriptor(FeetToMeter(value), descriptor), decimals);

/** How far the passes of a pattern shift. */
const startOffset = (field: string, Max: number): Quantity => ({
  path: `${user}.GpsDefinedZones[{0}].${field}`,
  imperial: {
    Unit: FormFieldUnit.Feet,
    Step: 0.01,
    // The metric step is one of centimetres.
    buttonStep: (centimetres) => buttonFeet(centimetres / 100),
    min: feet(2),
    max: feet(2),
  },
  metric: {
    Unit: FormFieldUnit.Meter,
    DisplayUnit: FormFieldUnit.CentiMeter,
    Step: 1,
    Min: 0,
    Max,
  },
  toImperial: feet(2),
  toMetric: (value) => withDecimals(CheckValueFromFixedValues(FeetToMeter(value), 0.01, 0, Max), 2),
});

/** Robots count the way out of the station exactly, so it is never fitted. */
const exitDistance = (field: string): Quantity => ({
  path: `${user}.Stations[{0}].AccessParameters[{1}].${field}`,
  imperial: { Unit: FormFieldUnit.Feet, min: feet(2), max: feet(2) },
  metric: { Unit: FormFieldUnit.Meter },
  toImperial: feet(2),
  toMetric: (value) => withDecimals(FeetToMeter(value), 2),
});

const pathQuantity = (
  field: string,
  [Unit, metricUnit]: [FormFieldUnit, FormFieldUnit],
  toImperial: (value: number) => number,
  toMetric: (value: number) => number,
  offersStored = false,
): Quantity => {
  const limit = (value: number, { Step }: ValueContext) =>
    withDecimals(snapToStep(toImperial(value), Step), 2);
  return {
    path: `${user}.DefinedPaths[{0}].${field}`,
    imperial: { Unit, min: limit, max: limit, offersStored },
    metric: { Unit: metricUnit },
    toImperial: (value, descriptor) =>
      withDecimals(CheckValueFromDescriptor(toImperial(value), descriptor), 2),
    toMetric: (value, descriptor) =>
      withDecimals(CheckValueFromDescriptor(toMetric(value), descriptor), 2),
  };
};

const quarterInches = (mm: number) => snapToStep(MilliMeterToInch(mm), 0.25);

/**
 * Heights are shown in quarter inches, and the lowest and the highest of them stand for the very limits of the robot.
 * What a robot itself sends from outside its limits lies beside them and stays as it is.
 */
const cuttingHeight = (path: string): Quantity => ({
  path,
  imperial: { Unit: FormFieldUnit.Inch, Step: 0.25, min: quarterInches, max: quarterInches },
  metric: { Unit: FormFieldUnit.MilliMeter },
  toImperial: (mm, _descriptor, limits) =>
    limits && mm === CheckValueFromFixedValues(mm, null, limits.Min, limits.Max)
      ? quarterInches(mm)
      : withDecimals(MilliMeterToInch(mm), 4),
  toMetric: (inches, descriptor) => {
    const { Min, Max } = descriptor?.ValueContext ?? {};
    const mm = ImperialToMmCuttingMap.get(inches);
    const isOffered =
      mm !== undefined &&
      !(Check.ifValue(Min) && inches < quarterInches(Min)) &&
      !(Check.ifValue(Max) && inches > quarterInches(Max));
    return isOffered
      ? CheckValueFromFixedValues(mm, null, Min, Max)
      : withDecimals(InchToMillimeter(inches), 2);
  },
});

const heights = [parcelHeight, currentHeight, zoneHeight].map(cuttingHeight);

const mph = (speed: number) => withDecimals(MeterSecondToMph(speed), 2);

const quantities: Quantity[] = [
  {
    path: 'PowerProfileInstance.UserParameters.MinWorkTemperature',
    imperial: {
      Unit: FormFieldUnit.Fahrenheit,
      Step: 2,
      // The limits open a little, so that steps of 2 reach both ends; the ends stand for each other below.
      min: (celsius) => withDecimals(CelsiusToFahrenheit(celsius), 0) - 1,
      max: (celsius) => withDecimals(CelsiusToFahrenheit(celsius), 0) + 1,
      buttonStep: () => 2,
      offersStored: true,
    },
    metric: { Unit: FormFieldUnit.Celsius, Step: 1, Min: -15, Max: 25 },
    toImperial: (celsius) => {
      if (celsius === -15) return 4;
      return celsius === 25 ? 78 : withDecimals(CelsiusToFahrenheit(celsius), 0);
    },
    toMetric: (fahrenheit, descriptor) => {
      if (fahrenheit === 4) return -15;
      if (fahrenheit === 78) return 25;
      return CheckValueFromDescriptor(withDecimals(FahrenheitToCelsius(fahrenheit), 0), descriptor);
    },
  },
  {
    path: `${user}.NormalSpeed`,
    imperial: {
      Unit: FormFieldUnit.MileHour,
      Step: 0.01,
      min: mph,
      max: mph,
      offersStored: true,
    },
    metric: { Unit: FormFieldUnit.MeterSecond, Step: 0.05, Min: 0.2, Max: 1 },
    toImperial: mph,
    toMetric: (speed, descriptor) =>
      CheckValueFromDescriptor(withDecimals(MphToMeterSecond(speed), 2), descriptor),
  },
  {
    path: `${user}.WireBounceForwardDistance`,
    imperial: {
      Unit: FormFieldUnit.Feet,
      Step: 0.01,
      buttonStep: buttonFeet,
      min: feet(1),
      max: feet(2),
    },
    metric: { Unit: FormFieldUnit.Meter, Step: 0.05, Min: 0.1, Max: 0.5 },
    toImperial: feet(2),
    toMetric: (value, descriptor) =>
      CheckValueFromDescriptor(withDecimals(FeetToMeter(value), 2), descriptor),
  },
  parcelDistance('Perimeter', [0.01, 10, 1000], 0, fittedMetres(2)),
  parcelDistance('TrackBorderMinValue', [0.1, 0.8, 2.9], 2, fittedMetres(1)),
  parcelDistance('TrackBorderMaxValue', [0.1, 0.9, 3], 2, (value) =>
    withDecimals(CheckValueFromFixedValues(FeetToMeter(value), 0.1, 0.8, 3), 1),
  ),
  parcelDistance('MinTrackBorderDistance', [0.1, 0, 100], 2, fittedMetres(1)),
  parcelDistance('MaxTrackBorderDistance', [0.1, 0, 100], 2, fittedMetres(1)),
  startOffset('StartOffsetIncrement', 1),
  startOffset('StartOffsetMax', 10),
  exitDistance('MinExitStationDistance'),
  exitDistance('MaxExitStationDistance'),
  pathQuantity('Width', [FormFieldUnit.Feet, FormFieldUnit.Meter], MeterToFeet, FeetToMeter),
  pathQuantity(
    'MaxSpeed',
    [FormFieldUnit.MileHour, FormFieldUnit.MeterSecond],
    MeterSecondToMph,
    MphToMeterSecond,
    true,
  ),
];

/** Ball collectors have nothing to set to a height. */
const quantitiesOf = (robotType: RobotType | undefined) =>
  robotType === RobotType.Retrivo ? quantities : [...quantities, ...heights];

/**
 * A stored value as the screens of an imperial robot show it; `own` is what stands there now, and stays as it was typed
 * where that is the same.
 */
export function inImperial(path: string, metric: unknown, own: unknown): unknown {
  const quantity = quantities.find((known) => known.path === path);
  if (!quantity || typeof metric !== 'number') return metric;
  const isOwn = typeof own === 'number' && quantity.toMetric(own, undefined) === metric;
  return isOwn ? own : quantity.toImperial(metric, undefined, undefined);
}

/**
 * Converts the values of a loaded document, and the limits of their descriptors, for the display of
 * the robot, or back for storing. Values that nobody sees, for want of a descriptor, are converted
 * too: areas hand their heights on to zones.
 */
export function setConfigFormat(
  config: ConfigData | null | undefined,
  target: UnitSystem | null | undefined,
  robotType: RobotType,
): void {
  const where = 'ConfigurationConverter::setConfigFormatError';
  if (!config) throw new Error(`${where}: Missing config!`);
  if (!target) throw new Error(`${where}: Missing target unit system param!`);
  if (target === config.CurrentUnitSystem) return;
  config.CurrentUnitSystem = target;

  for (const quantity of quantitiesOf(robotType)) {
    const descriptor: Descriptor | undefined = config.Descriptors[quantity.path];
    if (descriptor) {
      const context = (descriptor.ValueContext ??= {});
      if (target === UnitSystem.Imperial) limitsToImperial(context, quantity);
      else limitsToMetric(context, config.InitialDescriptors[quantity.path], quantity);
    }
    const convert = target === UnitSystem.Imperial ? quantity.toImperial : quantity.toMetric;
    const limits = config.InitialDescriptors[quantity.path]?.ValueContext;
    eachNumber(config.Data, quantity.path, (holder, field) =>
      changeNumber(holder, field, (value) => convert(value, descriptor, limits)),
    );
  }
  if (target === UnitSystem.Metric && robotType !== RobotType.Retrivo) restoreCurrentHeight(config);
}

/** Nobody edits the current height, so it goes back exactly as it came. */
function restoreCurrentHeight({ Data, InitialData }: ConfigData): void {
  const servo = Data['ServoControlProfileInstance'];
  const received = InitialData['ServoControlProfileInstance']?.CurrentCuttingHeight;
  if (servo && Check.ifValue(received)) servo.CurrentCuttingHeight = received;
}

/** Each value a range of its own: once rounded, they lie unevenly. */
const storedBetween = (
  min: number,
  max: number,
  step: number,
  toImperial: (metric: number) => number,
): ValueRange[] =>
  Array.from({ length: Math.floor(withDecimals((max - min) / step, 6)) + 1 }, (_, index) => {
    const value = toImperial(min + index * step);
    return { Min: value, Max: value, Step: 0.01, DecimalNb: 2 };
  });

function limitsToImperial(context: ValueContext, quantity: Quantity): void {
  const { imperial, metric } = quantity;
  const { Min, Max } = context;
  const step = context.Step || metric.Step;
  context.Unit = imperial.Unit;
  if (context.DisplayUnit) context.DisplayUnit = imperial.Unit;
  if (imperial.Step) context.Step = imperial.Step;
  if (imperial.buttonStep && step) context.ButtonStep = imperial.buttonStep(step);
  if (imperial.min && Check.IsNumber(Min)) context.Min = imperial.min(Min, context);
  if (imperial.max && Check.IsNumber(Max)) context.Max = imperial.max(Max, context);
  // The ranges are metric, and editors would take their steps and ends from them.
  delete context.RangeList;
  if (imperial.offersStored && step && Check.IsNumber(Min) && Check.IsNumber(Max)) {
    context.RangeList = storedBetween(Min, Max, step, (value) =>
      quantity.toImperial(value, { ValueContext: context }, undefined),
    );
  }
}

function limitsToMetric(
  context: ValueContext,
  loaded: Descriptor | undefined,
  { metric }: Quantity,
): void {
  const initial = loaded?.ValueContext ?? {};
  context.Unit = initial.Unit ?? metric.Unit;
  context.DisplayUnit = initial.DisplayUnit ?? metric.DisplayUnit;
  for (const limit of ['Step', 'Min', 'Max'] as const) {
    context[limit] = Check.IsNumber(initial[limit]) ? initial[limit] : metric[limit];
  }
  context.RangeList = initial.RangeList;
  delete context.ButtonStep;
}

/** For a document that has just arrived, before anything in it is converted or rounded. */
export function rememberQuantities({ Data }: ConfigData): void {
  for (const { path } of [...quantities, ...heights]) eachNumber(Data, path, rememberNumber);
}

/** Finds what stands at a path; an index in it stands for all elements of its list. */
function eachNumber(
  document: DocumentTree,
  path: string,
  visit: (holder: Record<string, unknown>, field: string) => void,
): void {
  const names = path.split('.');
  const field = names.pop() as string;
  const holders = names.reduce<unknown[]>(
    (nodes, segment) => {
      const name = segment.replace(JsonUtils.HasIndexedArrayPattern, '');
      return nodes.flatMap((node) => (node as DocumentTree)?.[name] ?? []);
    },
    [document],
  );
  for (const holder of holders.filter(JsonUtils.isObject)) visit(holder, field);
}

/** What a new GPS object starts with. */
const metricDefaults = {
  CuttingHeight: [zoneHeight, 55],
  StartOffsetIncrement: [`${user}.GpsDefinedZones[{0}].StartOffsetIncrement`, 0.07],
  StartOffsetMax: [`${user}.GpsDefinedZones[{0}].StartOffsetMax`, 1],
  Width: [`${user}.DefinedPaths[{0}].Width`, 3],
  MaxSpeed: [`${user}.DefinedPaths[{0}].MaxSpeed`, 1],
} as const;

/** The default of a field, within the limits of the robot, in the units in which the configuration is being edited. */
export function metricDefault(field: keyof typeof metricDefaults, config: ConfigData): number {
  const [path, usual] = metricDefaults[field];
  const limits = config.InitialDescriptors[path]?.ValueContext;
  const value = CheckValueFromFixedValues(usual, null, limits?.Min, limits?.Max);
  const quantity = quantitiesOf(config.Infos.Type).find((candidate) => candidate.path === path);
  return config.CurrentUnitSystem === UnitSystem.Imperial && quantity
    ? quantity.toImperial(value, config.Descriptors[path], limits)
    : value;
}
