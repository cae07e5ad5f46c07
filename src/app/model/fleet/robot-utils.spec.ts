/*
 * Pins down what `RobotUtils` derives from a fleet record: brand, family and model from the serial
 * number, pictures, the displayed name, durations, the value shown beside a sort field, position
 * checks and the paths read over the direct link. Most cases are tables of input and expected
 * result, run one row at a time. The tests share no changing state, so they can run in any order.
 * Several rows fix fallbacks for null, empty or unknown input, on which callers may rely.
 */
import { BrandType } from '../enums/brands';
import { FleetSortKey, RobotColorType, RobotModel, RobotType } from '../enums/robots';
import { FleetRobotItem } from './fleet-robot-item';
import { RobotUtils } from './robot-utils';

/**
 * Starts from the defaults of a full record, so a row names only the fields that matter; brand and
 * type stay Unknown unless given.
 */
const robot = (fields: Partial<FleetRobotItem>) => Object.assign(new FleetRobotItem(), fields);

// The four models stand for no option, satellite positioning, VSB, and both. The family letters
// may open the serial number (VL123456) or follow a brand prefix (TEVL4411). The last two rows
// show that brand and family are judged apart: lower-case letters or a bare 'VL' still give the
// brand but no family.
it.each([
  ['TEVL4411', BrandType.Tivaro, RobotType.Vantile, ['GH-900', 'GH-950', 'KX-980', 'KX-980']],
  ['VL123456', BrandType.Quelmar, RobotType.Vantile, ['VL-900', 'VL-950', 'KX-980', 'KX-980']],
  ['KT123456', BrandType.Unknown, RobotType.Kt500, ['VL-300', 'VL-350', 'VL-300', 'VL-350']],
  ['QMLU0001', BrandType.Quelmar, RobotType.Lumbra, ['VL-500', 'VL-550', 'KX-580', 'KX-580']],
  ['TSLU0001', BrandType.Tivaro, RobotType.Lumbra, ['GH-500', 'GH-550', 'GH-500', 'GH-550']],
  ['VR000001', BrandType.Quelmar, RobotType.Retrivo, ['VR-600', 'VR-650', 'VR-600', 'VR-650']],
  ['TAVR0001', BrandType.Tivaro, RobotType.Retrivo, ['GW-600', 'GW-650', 'GW-600', 'GW-650']],
  ['MVLU1234', BrandType.Morvane, RobotType.Lumbra, Array(4).fill('Ferrel-2')],
  ['MV991234', BrandType.Morvane, RobotType.Unknown, Array(4).fill('Ferrel')],
  ['vl123456', BrandType.Quelmar, RobotType.Unknown, Array(4).fill('Unknown')],
  ['VL', BrandType.Quelmar, RobotType.Unknown, Array(4).fill('Unknown')],
])('%s is a %s of family %i, by its options one of %j', (SerialNumber, brand, type, models) => {
  expect(RobotUtils.SerialToBrand(SerialNumber)).toBe(brand);
  expect(RobotUtils.SerialToType(SerialNumber)).toBe(type);
  // The order must match the model columns of the table above, since the results are compared as a
  // list.
  const options = [{}, { HasGpsRtk: true }, { HasVsb: true }, { HasGpsRtk: true, HasVsb: true }];
  expect(options.map((option) => RobotUtils.RobotToModel({ SerialNumber, ...option }))).toEqual(
    models,
  );
});

it('gives what the caller asks for when the serial number tells nothing', () => {
  // VL1 is too short to give a family, so the second argument comes back in place of Unknown.
  expect(RobotUtils.SerialToType('VL1', RobotType.Lumbra)).toBe(RobotType.Lumbra);
  expect(RobotUtils.RobotToModel({ SerialNumber: '' }, RobotModel.Ferrel)).toBe(RobotModel.Ferrel);
  expect(RobotUtils.RobotToModel(null)).toBe(RobotModel.Unknown);
});

it('takes the brand from the serial number while the record does not know it', () => {
  // Passes full records, whose brand is present but Unknown; the plain objects used earlier have
  // no brand field at all.
  const model = (fields: Partial<FleetRobotItem>) => RobotUtils.RobotToModel(robot(fields));
  expect(model({ SerialNumber: 'TEVL4411' })).toBe('GH-900');
  // A brand set in the record wins over the TE prefix: the VL family's `morvane` column gives
  // Ferrel.
  expect(model({ SerialNumber: 'TEVL4411', RobotBrandType: BrandType.Morvane })).toBe('Ferrel');
});

it('has a picture and a map icon for every model', () => {
  const folder = 'assets/images/robots/';
  expect(RobotUtils.getRobotImageUri(RobotModel.Vl350)).toBe(`${folder}qlm-vl-350.png`);
  expect(RobotUtils.getRobotImageUri(RobotModel.Vl350, true)).toBe(`${folder}qlm-vl-300.png`);
  // KX-980 has no earlier look, so asking for it falls back to the usual picture.
  expect(RobotUtils.getRobotImageUri(RobotModel.Kx980, true)).toBe(`${folder}qlm-vl.png`);
  expect(RobotUtils.getRobotImageUri(RobotModel.Unknown)).toBe(
    'assets/images/configurator/robot.png',
  );
  // A text that is no model gets a different picture from `RobotModel.Unknown`, yet on the map it
  // appears with a regular robot icon.
  expect(RobotUtils.getRobotImageUri('XX-1')).toBe('assets/images/unknown.png');
  expect(RobotUtils.getMapRobotIconUri('XX-1')).toBe(`${folder}map_icons/bigger/vantile.png`);
  expect(RobotUtils.getMapRobotIconUri(RobotModel.Ferrel2)).toBe(
    `${folder}map_icons/bigger/ferrel.png`,
  );
  // Unknown is excluded because its picture lies outside the robots folder.
  const known = Object.values(RobotModel).filter((model) => model !== RobotModel.Unknown);
  // Both fallback pictures lie outside `folder`, so a model without an entry stays in the list,
  // and the failure message names it.
  expect(known.filter((model) => !RobotUtils.getRobotImageUri(model).startsWith(folder))).toEqual(
    [],
  );
});

// Rows in turn: the serial number and punctuation are dropped from a longer name; a name that is
// only the serial number is kept; bare digits get the serial number added; a name with nothing
// left falls back to the serial number, and without one to a fixed text; 40 letters are cut to 28.
it.each([
  ['VL123456 (North) - field 2', 'VL123456', 'NORTH FIELD 2'],
  ['vl123456', 'VL123456', 'VL123456'],
  ['12345', 'VL123456', '12345 VL123456'],
  ['(*)', 'VL123456', 'VL123456'],
  ['  ', '', 'ROBOT WITHOUT SERIAL'],
  ['a'.repeat(40), 'VL123456', 'A'.repeat(28)],
])('shows the robot %j, %j as %s', (Name, SerialNumber, expected) => {
  expect(RobotUtils.CleanFleetRobotName({ Name, SerialNumber })).toBe(expected);
});

// A month counts as 31 days and a year as 365. 1000 hours are 41 days and 16 hours, hence 1mo 10d
// 16h; 10,000 hours are 416 days and 16 hours, and taking off 365 and 31 leaves 20d 16h. Whole
// days keep a trailing space, and zero gives an empty text.
it.each([
  [30, '1d 6h'],
  [2.5, '2:30'],
  [0.25, ':15'],
  [48, '2d '],
  // Not 2:17:59, though 2.3 hours are a little less than 138 minutes in binary.
  [2.3, '2:18'],
  [1000, '1mo 10d 16h'],
  [10_000, '1y 1mo 20d 16h'],
  [0, ''],
])('writes %d hours as %j', (hours, expected) => {
  expect(RobotUtils.hoursToHMS(hours)).toBe(expected);
});

describe('what the list shows for the field that it is sorted by', () => {
  // Months count from 0, so 3 is April. Dividing by 1000 turns milliseconds into the Unix seconds
  // that the record holds, and local noon keeps the date well away from midnight.
  const install = new Date(2023, 3, 9, 12).getTime() / 1000;

  // Scores are capped at 20 and rounded, so 13.5 shows as 14, whereas battery level and kilometres
  // are cut: 79.9 gives 79 and 20,999 metres give 20. Distance depends on the family, and a record
  // of unknown type shows 0. Sorting by name shows the score, and sorting by last connection shows
  // `Delta`.
  it.each<[FleetSortKey, Partial<FleetRobotItem>, unknown]>([
    [FleetSortKey.LastScore, { LastScore: 25.4 }, '20/20'],
    [FleetSortKey.Name, { LastScore: 13.5 }, '14/20'],
    [FleetSortKey.LastScore, { LastScore: null as never }, '0/20'],
    [
      FleetSortKey.EstimatedArea,
      { RobotType: RobotType.Vantile, TotalDistance: 20_000 },
      { ha: 2, acres: 0.2 },
    ],
    [FleetSortKey.EstimatedArea, { RobotType: RobotType.Retrivo, TotalDistance: 20_000 }, ''],
    [FleetSortKey.TotalDistance, { RobotType: RobotType.Retrivo, TotalDistance: 20_999 }, 20],
    [FleetSortKey.TotalDistance, { TotalDistance: 20_999 }, 0],
    [FleetSortKey.EstimatedBatteryLevel, { EstimatedBatteryLevel: 79.9 }, '79 %'],
    [FleetSortKey.FirstInstallDate, { FirstInstallDate: install }, '09/04/2023'],
    [FleetSortKey.FirstInstallDate, { FirstInstallDate: null }, ''],
    [FleetSortKey.LastConnection, { Delta: '3 days' }, '3 days'],
    [FleetSortKey.SerialNumber, { SerialNumber: 'VL123456' }, ''],
  ])('%s of %j', (field, fields, expected) => {
    // `toEqual` compares by content, which the row with an object as its result needs.
    expect(RobotUtils.GetMappedValue(field, robot(fields))).toEqual(expected);
  });
});

it('knows a position from a missing one', () => {
  const valid = (Latitude: unknown, Longitude: unknown) =>
    RobotUtils.RobotHasValidPosition({ Position: { Latitude, Longitude } as never });
  expect(valid(50.6, 4.6)).toBe(true);
  // In turn: a latitude of 0, which counts as missing, one beyond 90, one given as text, and a
  // longitude beyond 180.
  expect([valid(0, 4.6), valid(91, 4.6), valid('50.6', 4.6), valid(50.6, 181)]).toEqual(
    Array(4).fill(false),
  );
  expect(RobotUtils.RobotHasValidPosition({ Position: null })).toBe(false);
});

it('reads type texts of the cloud in any letter case', () => {
  // `map` calls the method without its class and passes the index as a second argument, so it must
  // not use `this` or give a second parameter a meaning. The texts show how loose the match is: a
  // prefix, another ending and an underscore are all accepted.
  expect(
    ['RobotType.KT500', 'lumbro', 'Retri_Vo', 'mower', null].map(RobotUtils.RobotTypeToEnum),
  ).toEqual([
    RobotType.Kt500,
    RobotType.Lumbra,
    RobotType.Retrivo,
    RobotType.Unknown,
    RobotType.Unknown,
  ]);
  expect(RobotUtils.RobotStateToStringHex(RobotColorType.Black)).toBe('#2A2A2A');
  // A missing colour gives a grey of its own and does not throw.
  expect(RobotUtils.RobotStateToStringHex(undefined)).toBe('#CCCCCC');
});

it('lists what the direct link reads, by family', () => {
  // Taken off the class, so this method too has to work without `this`.
  const paths = RobotUtils.GetConfigurationPaths;
  const types = [RobotType.Vantile, RobotType.Lumbra, RobotType.Kt500, RobotType.Retrivo];
  // Eight shared paths plus the family's own: 8 + 3 + 5 + 2 for Vantile, 8 + 3 + 3 + 1 for Lumbra,
  // 8 + 2 + 2 + 1 for Kt500 and 8 + 4 for Retrivo.
  expect(types.map((type) => paths(type)?.length)).toEqual([18, 15, 13, 12]);
  expect(paths(RobotType.Kt500)?.slice(8)).toEqual([
    'Coil0/UserParameters',
    'MotorDrive/UserParameters',
    'MotorMow1/ProfileEnabled',
    'MotorMow2/ProfileEnabled',
    'ServoControl/CurrentCuttingHeight',
  ]);
  // Without a type the answer is `null`, not the `undefined` that the table holds for the unknown
  // type.
  expect(paths()).toBeNull();
});
