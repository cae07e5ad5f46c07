/*
 * Checks filtering, searching, sorting and grouping on one fleet of eight robots, without the
 * worker. Records in the server's shape go through fillRobot first, so fields they don't hold
 * themselves, such as Color and MetaStatus, are tested along. Results are strings of robot
 * letters, in which members and order both count. Eight robots are a dealer's fleet, so G and H
 * are missing wherever arrangeRobots gets all of them and isn't asked for uninstalled ones.
 */
import { DataProfile, FleetRobotItem } from '@app/model';
import { fillRobot, type ServerRobot } from '../fleet-records';
import { arrangeRobots, type ListSettings } from './arrange';
import { groupRobots } from './group';

const { Premium, Basic, Offline, PremiumPlus } = DataProfile;

/**
 * The third and fourth letters of the serial number choose the type: VL in QMVL000A gives
 * robotType.Vantile. The last spread replaces whole objects, so a Statistics in it also drops the
 * score passed as an argument.
 */
const robot = (
  SerialNumber: string,
  Name: string,
  Status: string | undefined,
  DataProfileType: DataProfile,
  LastScore: number,
  more: ServerRobot = {},
): ServerRobot => ({
  ...{ SerialNumber, Name, Status, DataProfileType, CurrentVersion: '5.2.1', Dealer: 'Green Care' },
  RobotType: `robotType.${{ VL: 'Vantile', LU: 'Lumbra', VR: 'Retrivo', KT: 'Kt500' }[SerialNumber.slice(2, 4)]}`,
  Statistics: { LastScore, FirstInstallDate: '2024-05-01T00:00:00Z' },
  CyclesStatistics: { RealAlarmsCount: 0, ActiveDurationTotal: 60, WaitingDurationTotal: 20 },
  ...more,
});

const few = { RealAlarmsCount: 2, ActiveDurationTotal: 60, WaitingDurationTotal: 20 };
const many = { RealAlarmsCount: 8, ActiveDurationTotal: 60, WaitingDurationTotal: 20 };

/** The last letter of a serial number names the robot. F never reported, G and H were never installed. */
const fleet = [
  robot('QMVL000A', 'Abbey Park', 'Work', Premium, 17, { IsOnline: true, HasGpsRtk: true }),
  robot('TELU000B', 'north Green', 'Charge', Basic, 9, { IsOnline: true, IsFavorite: true }),
  robot('MVVL000C', 'AB CD', 'Alarm', PremiumPlus, 17, {
    ...{ IsOnline: true, HasPhoneNumber: true, CyclesStatistics: many, Dealer: 'abbey mowers ' },
  }),
  robot('TAVR000D', 'ABCD', 'OffAfterAlarm', Premium, 5, {
    ...{ IsOnline: false, CyclesStatistics: few, CurrentVersion: '4.9.2' },
  }),
  robot('QMKT000E', 'Zoo', 'Warning', Offline, 9, { IsOnline: false, HasPhoneNumber: false }),
  robot('MVLU000F', 'Unheard', undefined, Offline, 0, { CyclesStatistics: {} }),
  robot('TEVL000G', 'Boxed', 'NoData', Premium, 0, { IsOnline: false, Statistics: null }),
  robot('QMVR000H', 'Spare', 'Idle', Basic, 3, {
    IsOnline: true,
    Statistics: { LastScore: 3, FirstInstallDate: '0001-01-01T00:00:00' },
  }),
].map((item) => {
  const record = new FleetRobotItem();
  fillRobot(record, item);
  return record;
});

/**
 * The helper found swaps this sortBy for 'nothing', under which robots hold no value: all keys
 * become 0 and the fleet's order remains.
 */
const usual = { filterBy: [], filterByValue: [], words: [], sortBy: 'SerialNumber' };

const names = (robots: readonly FleetRobotItem[]) =>
  robots.map(({ SerialNumber }) => SerialNumber.slice(-1)).join('');

/** In the order of the fleet. */
const found = (settings: Partial<ListSettings>, robots = fleet) =>
  names(arrangeRobots(robots, { ...usual, sortBy: 'nothing', sortOrder: 'ASC', ...settings }));

it('hides from a dealer what was never installed, unless it is asked for', () => {
  expect(found({})).toBe('ABCDEF');
  expect(found({ filterBy: [{ from: 'filter', type: 'NotInstalled' }] })).toBe('GH');
  expect(found({}, fleet.slice(4))).toBe('EFGH');
});

// Idle finds nobody because H, the only idle robot, was never installed; for the same reason
// NoData finds F but not G.
it.each([
  ['Online', 'ABC'],
  ['Offline', 'DE'],
  ['IsFavorite', 'B'],
  ['HasGpsRtk', 'A'],
  ['HasPhoneNumber', 'C'],
  ['Work', 'A'],
  ['Charge', 'B'],
  ['Alarm', 'C'],
  ['OffAfterAlarm', 'D'],
  ['Alarm OffAfterAlarm', 'CD'],
  ['NoData', 'F'],
  ['Idle', ''],
  ['constructor', ''],
])('keeps the robots that are %s', (type, robots) => {
  expect(found({ filterBy: [{ from: 'filter', type }] })).toBe(robots);
});

// Color is compared strictly, while CurrentVersion and Dealer are trimmed on both sides.
// SerialNumber is in neither set of fields, so it leaves nobody.
it.each([
  ['Color', 1, 'ABE'],
  ['Color', 2, 'D'],
  ['Color', 3, 'C'],
  ['Color', '3', ''],
  ['Color', 4, 'F'],
  ['MetaStatus', 'Active', 'AB'],
  ['MetaStatus', 'Off', 'DF'],
  ['Status', 'Warning', 'E'],
  ['RobotType', 2, 'BF'],
  ['RobotModel', 'VL-950', 'A'],
  ['RobotModel', 'Ferrel', 'C'],
  ['DataProfile', 0, 'AD'],
  ['DataProfile', 2, 'EF'],
  ['CurrentVersion', ' 4.9.2 ', 'D'],
  ['Dealer', 'abbey mowers', 'C'],
  ['SerialNumber', 'QMVL000A', ''],
])('keeps the robots whose %s is %j', (type, value, robots) => {
  expect(found({ filterByValue: [{ from: 'filterByValue', type, value }] })).toBe(robots);
});

// One letter must begin the name; longer words may stand anywhere in the texts. !online still
// contains online and has no pattern of its own, so it finds the same robots. !phone finds only E,
// whose flag is false and not just absent.
it.each([
  [['a'], 'ACD'],
  [['AB'], 'ACD'],
  [['abbey'], 'AC'],
  [['17'], 'AC'],
  [['4.9'], 'D'],
  [['lumb'], 'BF'],
  // A brand is no word of its own: it would find half of the fleet.
  [['tivaro'], ''],
  [['online'], 'ABC'],
  [['!online'], 'ABC'],
  [['offline'], 'DE'],
  [['rtk'], 'A'],
  [['!rtk'], 'BCDEF'],
  [['phone'], 'C'],
  [['!phone'], 'E'],
  [['favorites'], 'B'],
  [['park', 'green'], 'A'],
  [['parkqmvl'], ''],
  [[''], ''],
])('finds %j', (words, robots) => {
  expect(found({ words })).toBe(robots);
});

it('lets all criteria count together', () => {
  const filterBy = [{ from: 'filter' as const, type: 'Online' }];
  const filterByValue = [{ from: 'filterByValue' as const, type: 'Color', value: 1 }];
  expect(found({ filterBy, filterByValue, words: ['green'] })).toBe('AB');
});

// The names of C and D are the same without blanks, so C comes before D downwards too, where
// simply reversing the list would swap them.
it.each([
  ['Name', 'ACDBFE', 'EFBCDA'],
  ['LastScore', 'FDBEAC', 'ACBEDF'],
  ['', 'FDBEAC', 'ACBEDF'],
  ['SerialNumber', 'FCEADB', 'BDAECF'],
  ['RealAlarmsCount', 'ABEFDC', 'CDABEF'],
  ['CurrentVersion', 'DABCEF', 'ABCEFD'],
  ['EstimatedArea', 'ABCDEF', 'ABCDEF'],
])('sorts by %j; equal robots keep their order both ways', (sortBy, up, down) => {
  expect(found({ sortBy, sortOrder: 'ASC' })).toBe(up);
  expect(found({ sortBy, sortOrder: 'DESC' })).toBe(down);
});

// E has no meta status and gets the key 0, while C has the key WAITING. Neither is less or greater
// than the other, so the sort leaves both in place.
it('leaves robots in their order when one has nothing to be sorted by', () => {
  const robots = [fleet[2], fleet[4]];
  for (const sortOrder of ['ASC', 'DESC'])
    expect(found({ sortBy: 'MetaStatus', sortOrder }, robots)).toBe('CE');
});

// The fleet comes here unfiltered, so G and H are included. The undefined status of E isn't in the
// listed order and ranks -1, ahead of Active at 0.
it.each([
  ['Color', '1:ABEGH 2:D 3:C 4:F'],
  ['MetaStatus', 'undefined:E Active:AB Waiting:CH Off:DFG'],
  ['RobotType', '1:ACG 2:BF 3:DH 4:E'],
  ['DataProfile', '0:ADG 3:C 1:BH 2:EF'],
  ['CurrentVersion', '4.9.2:D 5.2.1:ABCEFGH'],
  ['Dealer', 'abbey mowers :C Green Care:ABDEFGH'],
])('groups by %s', (groupBy, groups) => {
  const got = groupRobots(fleet, groupBy).map(({ label, group }) => `${label}:${names(group)}`);
  expect(got.join(' ')).toBe(groups);
});
