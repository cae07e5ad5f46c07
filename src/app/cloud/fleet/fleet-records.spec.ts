/*
 * Puts made-up downloads and statuses through `fillRobot` and `refreshRobot` and compares what the
 * record holds afterwards. Each test starts from an empty record, and some write to it several
 * times, since what survives from an earlier write matters as much as what is new. Nothing is
 * mocked here, so the results also depend on the checks and lookups of the model.
 */
import { DataProfile, FleetRobotItem } from '@app/model';
import { fillRobot, refreshRobot } from './fleet-records';

const installed = '2024-05-01T00:00:00Z';
const somewhere = { Latitude: 50.8, Longitude: 4.3, DateTime: '2024-05-01T08:00:00Z' };

it('makes something safe of whatever the cloud sends', () => {
  const robot = new FleetRobotItem();
  fillRobot(robot, { SerialNumber: 'qmvl0001', Name: 7, IsOnline: 'yes', DataProfileType: 12 });
  expect(robot).toMatchObject({
    ...{ Id: -1, SerialNumber: 'QMVL0001', Name: '', CleanedName: 'QMVL0001', Position: null },
    ...{ CurrentVersion: 'No Current Version', MacAddress: 'No MacAddress', Footprint: '' },
    ...{ Status: 'NoData', MetaStatus: 'Off', RobotModel: 'VL-900' },
    ...{ DataProfile: DataProfile.Offline, HasVsb: false, EstimatedBatteryLevel: 0 },
  });
  // Undefined rather than false: 'yes' is no boolean, and the record must show that nobody knows.
  expect(robot.IsOnline).toBeUndefined();
});

it('reads the figures', () => {
  const robot = new FleetRobotItem();
  const Statistics = {
    ...{
      LastScore: 16.5,
      WorkTimeLast5Days: 7.9,
      TotalDuration: 12.9,
      FirstInstallDate: installed,
    },
    TotalDistance: 999_999_999,
  };
  const item = {
    SerialNumber: 'VL1',
    EstimatedBatteryLevel: 49.5,
    DataProfileType: 'Premium',
    Statistics,
  };
  fillRobot(robot, item);
  expect(robot).toMatchObject({
    ...{ LastScore: 17, MappedValue: 17, WorkTimeLast5Days: 7, TotalTime: 12 },
    ...{ EstimatedBatteryLevel: 50, DataProfile: DataProfile.Premium, TotalDistance: 999_999_999 },
    FirstInstallDate: 1_714_521_600,
  });
  // `item` holds this same object, so the next call reads 1_000_000_000, the first distance that
  // is taken for an overrun and becomes 0.
  Statistics.TotalDistance++;
  fillRobot(robot, { ...item, CyclesStatistics: { ActiveDurationTotal: 60 } });
  expect(robot).toMatchObject({ TotalDistance: 0, hexColor: '#06A77D' });
  // Without statistics the score of the call before stays.
  fillRobot(robot, { SerialNumber: 'VL1' });
  expect(robot.LastScore).toBe(17);
});

it.each([
  [{ ...somewhere, Latitude: 0 }],
  [{ ...somewhere, Longitude: 181 }],
  [{ ...somewhere, DateTime: '0001-01-01T00:00:00' }],
  [{ ...somewhere, DateTime: '' }],
  [null],
])('has no position when the cloud sends %j, and one again later', (Position) => {
  const robot = new FleetRobotItem();
  fillRobot(robot, { SerialNumber: 'VL1', Position });
  expect(robot.Position).toBeNull();
  refreshRobot(robot, { Robot: 'VL1', Position: somewhere });
  expect(robot.Position).toEqual(somewhere);
});

it('keeps the meta status when a status tells nothing about it', () => {
  const robot = new FleetRobotItem();
  // The order counts: 'Warning' and 'Offline' have no meta status of their own, so each shows what
  // the status before it has left, which is nothing at the very start.
  const metaStatuses = ['Warning', 'Work', 'Warning', 'Alarm', 'Offline', 'OffAfterAlarm'].map(
    (Status) => {
      refreshRobot(robot, { Robot: 'VL1', Status });
      return robot.MetaStatus;
    },
  );
  expect(metaStatuses).toEqual([undefined, 'Active', 'Active', 'Waiting', 'Waiting', 'Off']);
});
