/*
 * Checks that values and their limits survive the way from metric to imperial units and back, and
 * that editors offer only what the robot can store. Some tests put one value into a loaded
 * configuration and switch its unit system directly, while others save through the handler and
 * read the resulting document. The expected numbers include deliberate deviations, such as a
 * height that returns slightly changed after being fitted to quarter inches. The last tests cover
 * fitting to steps and the display units of single fields.
 */
import {
  configurationDocuments,
  parameterDescriptors,
  unusualDocument,
} from '@fixtures/configuration';
import {
  type Descriptor,
  type DocumentTree,
  FormFieldUnit,
  type GPSDefinedZone,
  GPSZoneType,
  RobotType,
  UnitSystem,
  type ValueContext,
} from '@app/model';
import { SliderScale } from '@app/controls/fields/slider-scale';
import { userParameters, userPath } from '../document/nodes';
import { load, save } from '../testing/loaded';
import { ConfigurationConverter } from './configuration-converter';
import { GetConverter } from './display-units';

const converter = ConfigurationConverter.getInstance();
const power = 'PowerProfileInstance.UserParameters.MinWorkTemperature';

/** A Vantile with one value in its document, and the descriptor of that value. */
function withValue(path: string, value: number, limits: object = {}) {
  const document: DocumentTree = configurationDocuments.Vantile();
  const { config } = load('Vantile', document);
  // Turns a descriptor path into a place in the data: "Parcels[{0}].CuttingHeight" becomes
  // "Parcels.0.CuttingHeight", so the first element of each list is used. The last name is split
  // off so that the field can be written as well as read.
  const holder = () => {
    const names = path.replace(/\[\{\d\}\]/g, '.0').split('.');
    const field = names.pop() as string;
    return { record: names.reduce((node, name) => node[name], config.Data), field };
  };
  const { record, field } = holder();
  record[field] = value;
  // Both sets need the limits: the current descriptors are converted in place, while the initial
  // ones supply the metric limits when converting back. Changed only in the current set, a limit
  // would be lost on the return to metric.
  for (const descriptors of [config.Descriptors, config.InitialDescriptors]) {
    Object.assign(descriptors[path].ValueContext as object, limits);
  }
  // Conversion changes the number inside the record found above, so reading the same record again
  // gives the converted value.
  const convert = (to: UnitSystem) => {
    converter.setConfigFormat(config, to, RobotType.Vantile);
    return record[field];
  };
  return { config, convert, set: (other: number) => (record[field] = other) };
}

describe('units', () => {
  // Each row holds the metric value, what is shown, and what is stored afterwards. The ends of the
  // temperature are special: -15 °C is 5 °F but shown as 4, and 25 °C is 77 °F but shown as 78, so
  // that steps of 2 reach both. A height of 55 mm is about 2.17 in, snaps to 2.25 and returns as
  // 57. The top speed of 1 m/s is 2.24 mph, snaps to 2.2 with its step of 0.1, and returns as 1.
  it.each([
    [power, -15, 4, -15],
    [power, 25, 78, 25],
    [power, 10, 50, 10],
    [`${userPath}.NormalSpeed`, 0.8, 1.79, 0.8],
    [`${userPath}.WireBounceForwardDistance`, 0.25, 0.82, 0.25],
    [`${userPath}.Parcels[{0}].CuttingHeight`, 100, 4, 100],
    [`${userPath}.Parcels[{0}].CuttingHeight`, 55, 2.25, 57],
    [`${userPath}.Parcels[{0}].CuttingHeight`, 20, 0.75, 20],
    [`${userPath}.Parcels[{0}].Perimeter`, 100.5, 329.72, 100.5],
    [`${userPath}.GpsDefinedZones[{0}].StartOffsetIncrement`, 0.07, 0.23, 0.07],
    [`${userPath}.Stations[{0}].AccessParameters[{1}].MinExitStationDistance`, 0.5, 1.64, 0.5],
    [`${userPath}.DefinedPaths[{0}].Width`, 3, 9.84, 3],
    [`${userPath}.DefinedPaths[{0}].MaxSpeed`, 1, 2.2, 1],
  ])('%s: %d is shown as %d and stored as %d', (path, metric, imperial, stored) => {
    const { convert } = withValue(path, metric);
    expect(convert(UnitSystem.Imperial)).toBe(imperial);
    // Asking again for the current system must change nothing. Converted twice, 25 °C would go
    // from 78 to 172.
    expect(convert(UnitSystem.Imperial)).toBe(imperial);
    expect(convert(UnitSystem.Metric)).toBe(stored);
  });

  // One tap must move the stored value by a full metric step. For the perimeter, 0.01 m is 0.0328
  // ft, rounded up to a button step of 0.04: 329.72 becomes 329.76 ft, which is stored as 100.51
  // m.
  it.each([
    ['WireBounceForwardDistance', 0.25, 0.3],
    ['Parcels[{0}].TrackBorderMinValue', 1, 1.1],
    ['Parcels[{0}].Perimeter', 100.5, 100.51],
    ['GpsDefinedZones[{0}].StartOffsetIncrement', 0.07, 0.08],
  ])('%s is stored with a step more after one tap on plus', (field, before, after) => {
    const path = `${userPath}.${field}`;
    const { config, convert, set } = withValue(path, before);
    const feet = convert(UnitSystem.Imperial);
    // A missing ButtonStep counts as 0, which leaves the value where it was and makes the
    // expectation below fail.
    const { ButtonStep = 0 } = config.Descriptors[path].ValueContext as ValueContext;
    set(feet + ButtonStep);
    expect(convert(UnitSystem.Metric)).toBe(after);
  });

  // The numbers after each path are the least and the greatest stored value and the step between
  // them, all metric.
  it.each([
    [`${userPath}.NormalSpeed`, 0.2, 1, 0.05],
    [`${userPath}.DefinedPaths[{0}].MaxSpeed`, 0.2, 1, 0.1],
    [power, -15, 25, 1],
  ])('%s: a slider offers all that the robot stores, as it is shown afterwards', (path, ...all) => {
    const { config, convert, set } = withValue(path, 0.8);
    convert(UnitSystem.Imperial);
    const { RangeList = [], Min = 0, Max = 0, Step = 0 } = config.Descriptors[path].ValueContext!;
    const scale = new SliderScale(RangeList, Min, Max, Step, 2);
    // Sweeps the slider over positions 0 to 300 of a width of 300. The set drops repeats but keeps
    // the order in which values first appear, which the comparisons below depend on.
    const offered = new Set(Array.from({ length: 301 }, (_, x) => scale.valueAt(x, 300)));
    // The metric reading must come first: it stores the offered value, and the second reading
    // shows what was stored. Each round ends in imperial units, ready for the next value to be
    // set.
    const found = [...offered].map((value) => {
      set(value);
      return [convert(UnitSystem.Metric), convert(UnitSystem.Imperial)];
    });
    expect(found.map(([, value]) => value)).toEqual([...offered]);
    const [least, most, step] = all;
    // Lists every step including both ends, so 0.2 to 1 in steps of 0.05 makes 17 values. Rounding
    // the count and each value keeps floating-point remainders out of the comparison.
    const stored = Array.from({ length: Math.round((most - least) / step) + 1 }, (_, n) =>
      Number((least + n * step).toFixed(2)),
    );
    expect(found.map(([value]) => value)).toEqual(stored);
  });

  it('holds the farthest distance from the border at 3 m, whatever its descriptor says', () => {
    const path = `${userPath}.Parcels[{0}].TrackBorderMaxValue`;
    const { convert, set } = withValue(path, 2, { Max: 5 });
    convert(UnitSystem.Imperial);
    // 10.5 ft are 3.2 m, which the descriptor's limit of 5 would let through; only the fixed limit
    // in the conversion brings it down to 3.
    set(10.5);
    expect(convert(UnitSystem.Metric)).toBe(3);
  });

  it('converts limits with their values, and brings the metric ones back', () => {
    const { config } = load('Vantile', configurationDocuments.Vantile({ units: 'Imperial' }));
    const limits = (path: string) => config.Descriptors[path].ValueContext;
    expect(limits(power)).toMatchObject({ Unit: 'Fahrenheit', Step: 2, Min: 4, Max: 78 });
    // 0.2 and 1 m/s become 0.45 and 2.24 mph. The lower bounce limit below is rounded to one
    // decimal, so 0.1 m gives 0.3 ft and not 0.33.
    expect(limits(`${userPath}.NormalSpeed`)).toMatchObject({ Min: 0.45, Max: 2.24 });
    expect(limits(`${userPath}.WireBounceForwardDistance`)).toMatchObject({ Min: 0.3, Max: 1.64 });
    const height = `${userPath}.Parcels[{0}].CuttingHeight`;
    expect(limits(height)).toMatchObject({ Unit: 'Inch', Step: 0.25, Min: 0.75, Max: 4 });
    // Its ranges are millimetres; an editor would take 2.25 inches for less than the least.
    expect(limits(height)?.RangeList).toBeUndefined();
    // Nothing may be labelled with the unit of before.
    expect(limits(`${userPath}.DefinedPaths[{0}].Width`)).toMatchObject({
      Unit: 'Feet',
      DisplayUnit: 'Feet',
    });

    // Cloned before converting back, so that a conversion that wrongly wrote into the initial
    // descriptors could not go unnoticed.
    const metric = structuredClone(config.InitialDescriptors);
    converter.setConfigFormat(config, UnitSystem.Metric, RobotType.Vantile);
    // Converting back assigns DisplayUnit and RangeList even where the loaded descriptor had
    // neither; the passage through JSON drops such undefined keys.
    expect(JSON.parse(JSON.stringify(config.Descriptors))).toEqual(metric);
  });

  it('takes inches back to millimetres before the discs are counted, and no higher than the robot goes', () => {
    const document = configurationDocuments.Lumbra({ units: 'Imperial' });
    Object.assign(document.ServoControlProfileInstance ?? {}, {
      UserParameters: { CuttingDiscOffsetMm: 20 },
    });
    const { handler, config } = load('Lumbra', document);
    // Each call edits and saves the same configuration, so the second one relies on it still being
    // in inches after the first save.
    const stored = (inches: number) => {
      config.Parcels[0].CuttingHeight = inches;
      return userParameters(save(handler).Data).Parcels[0].CuttingHeight;
    };
    // 4.5 in are 114 mm; 4.75 in would be 121, and the robot takes 100 and its discs 20.
    expect([stored(4.5), stored(4.75)]).toEqual([94, 100]);
  });

  it.each(['Metric', 'Imperial'] as const)(
    'offers and stores the heights that the robot takes, and leaves others alone (%s)',
    (units) => {
      const document = unusualDocument({ units });
      // 127 mm are 5 inches exactly.
      const received = [60, 140, 59, 19, 127, 141];
      const user = userParameters(document as DocumentTree);
      const hardware = document.ServoControlProfileInstance?.HardParameters;
      // Saves afresh on each call and reads the heights from the saved document, not from the
      // configuration being edited.
      const heights = () =>
        userParameters(save(handler).Data).Parcels.map(({ CuttingHeight }) => CuttingHeight);
      user.Parcels = received.map((CuttingHeight, index) => ({
        ...user.Parcels[1],
        ParcelId: index + 1,
        CuttingHeight,
      }));
      user.GpsDefinedZones = [];
      const { handler, config } = load('Vantile', document);
      // Nothing has been edited yet, so even heights outside the limits must come back as
      // received. In inches such a value keeps four decimals instead of snapping: 141 mm is 5.5512
      // in, which gives 141 again.
      expect(heights()).toEqual(received);

      // These come from the converted descriptors, so they are in the units being shown, as a user
      // would pick them. Choosing an end must store the robot's exact limit: 5.5 in stands for 140
      // mm.
      const { Min, Max } = config.Descriptors[`${userPath}.Parcels[{0}].CuttingHeight`]
        .ValueContext as Required<ValueContext>;
      Object.assign(config.Parcels[2], { CuttingHeight: Min });
      Object.assign(config.Parcels[5], { CuttingHeight: Max });
      expect(heights()).toEqual([60, 140, hardware?.CuttingHeightMmMin, 19, 127, 140]);

      const zone = {} as GPSDefinedZone;
      handler.checkForMissingGpsZoneDefaultAttributes(GPSZoneType.GPSDZ_NO_WIRE, zone);
      // The usual 55 mm is raised to the least height that this robot takes, and given in the
      // units being edited.
      expect(zone.CuttingHeight).toBe(Min);
    },
  );

  it('never mixes units where a user may see only some of the parameters', () => {
    const { handler, config } = load(
      'Vantile',
      configurationDocuments.Vantile({ units: 'Imperial' }),
      parameterDescriptors.filter(
        ({ Path }) => Path !== `${userPath}.GpsDefinedZones[{0}].CuttingHeight`,
      ),
    );
    // The zones' height has no descriptor here, yet it must be converted along with the parcels'.
    // 2.5 in is 63.5 mm and is stored as 64; left unconverted, it would be saved as 2.5 mm.
    for (const area of [config.Parcels[0], ...config.GPSDZones]) area.CuttingHeight = 2.5;
    const { Parcels, GpsDefinedZones } = userParameters(save(handler).Data);
    expect(Parcels[0].CuttingHeight).toBe(64);
    expect(GpsDefinedZones?.map(({ CuttingHeight }) => CuttingHeight)).toEqual([64, 64, 64]);
  });

  it('gives new GPS objects of an imperial robot the same size as those of a metric one', () => {
    const { handler, config } = load(
      'Vantile',
      configurationDocuments.Vantile({ units: 'Imperial' }),
    );
    // Builds an object as the editor would and then fills in the attributes that it lacks. The
    // defaults arrive in imperial units, since they go into a configuration that is being edited
    // in them.
    const created = (type: GPSZoneType) => {
      const chosen = { id: 'new', label: '', type, editable: true, data: null };
      const { data } = handler.onBuildPartialGPSZone(null, chosen);
      handler.checkForMissingGpsZoneDefaultAttributes(type, data);
      return data as never;
    };
    config.DefinedPaths = [created(GPSZoneType.GPSDEFINEDPATH)];
    config.GPSDZones.push(created(GPSZoneType.GPSDZ_NO_WIRE));
    const stored = userParameters(save(handler).Data);
    expect(stored.DefinedPaths).toMatchObject([{ Width: 3, MaxSpeed: 1 }]);
    // 55 mm lie between two quarter inches.
    expect(stored.GpsDefinedZones?.at(-1)).toMatchObject({
      CuttingHeight: 57,
      StartOffsetIncrement: 0.07,
      StartOffsetMax: 1,
    });
  });

  // For this type the conversion skips heights altogether, so the zone gets plain millimetres even
  // though the robot is imperial.
  it('leaves the heights of a ball collector alone', () => {
    const { handler } = load('Retrivo', configurationDocuments.Retrivo({ units: 'Imperial' }));
    const zone = { CuttingHeight: 0 } as GPSDefinedZone;
    handler.SetGPSDZAttributesFromNeighbor(zone, { ParcelId: -1 });
    expect(zone.CuttingHeight).toBe(55);
  });

  it('fits a value to step and limits', () => {
    const fit = converter.CheckValueFromFixedValues;
    expect(fit(2.37, 0.25)).toBe(2.25);
    expect(fit(1.5, 1)).toBe(2);
    // 0.35 / 0.1 comes out just below 3.5 in floating point, and must still round up.
    expect(fit(0.35, 0.1)).toBe(0.4);
    expect(fit(-15.5, 1)).toBe(-15.5);
    // The step is applied before the limits: 7 goes up to 8 and is then cut to 5, which is not a
    // multiple of 2. Negative values are not snapped, and text gives NaN because no comparison
    // with it holds.
    expect(fit(7, 2, 0, 5)).toBe(5);
    expect(fit('text', 1, 0, 5)).toBeNaN();
  });

  it('shows angles, lengths and times in their display unit', () => {
    const through = (Unit: FormFieldUnit, DisplayUnit: FormFieldUnit) => {
      const descriptor: Descriptor = { ValueContext: { Unit, DisplayUnit } };
      const show = GetConverter(descriptor, 'ToDisplayUnit');
      return { show, store: GetConverter(descriptor, 'ToUnit') };
    };
    const { Radian, DegreeEast, Degree, Meter, CentiMeter, Second, Minute, Feet } = FormFieldUnit;
    const east = through(Radian, DegreeEast);
    expect([east.show?.(Math.PI / 2), east.show?.(Math.PI), east.show?.(Math.PI, true)]).toEqual([
      0, 90, -90,
    ]);
    // 89.2 degrees lie 0.8 short of east and would round to -1; that result is replaced by 0.
    expect(east.show?.(((90 - 0.8) * Math.PI) / 180)).toBe(0);
    // For storing, the sign is turned before the formula and not after it, because zero lies at
    // east: 0 stays 0 and becomes 90 degrees in radians. Turned afterwards, it would be
    // -1.57079633.
    expect(east.store?.(0, true)).toBe(1.57079633);
    expect(through(Radian, Degree).store?.(45, true)).toBe(-0.78539816);
    expect(through(Meter, CentiMeter).show?.(0.05)).toBe(5);
    expect(through(Second, Minute).store?.(15)).toBe(900);
    expect(through(Meter, Meter).show).toBeNull();
    // The units differ, but there is no converter for this pair, so the field shows its stored
    // unit.
    expect(through(Feet, Meter).show).toBeNull();
  });
});
