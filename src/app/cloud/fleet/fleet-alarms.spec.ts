/*
 * Checks the two things that the alarm service remembers: the set of robots in alarm, and the
 * downloaded alarm list of each robot. A spy takes the place of the download, so its number of
 * calls shows when memory has answered. The last test joins the two, as a robot in alarm makes its
 * remembered list void.
 */
import { TestBed } from '@angular/core/testing';
import { of, throwError } from 'rxjs';
import { ApplicationContext } from '@app/core';
import { DataProfile, Features, FleetRobotItem, RobotStatus } from '@app/model';
import { provideCloud } from '../http/provide-cloud';
import { BotDataService, type ServerAlarm } from '../robots/bot-data';
import { FleetAlarmsService } from './fleet-alarms';

let alarms: FleetAlarmsService;
let context: ApplicationContext;

beforeEach(() => {
  TestBed.configureTestingModule({ providers: [provideCloud()] });
  context = TestBed.inject(ApplicationContext);
  context.ConnectivityIsEnabled = true;
  // Robots of other profiles do not report their status, so the service passes them over.
  context.RobotDataProfiles = { [Features.RobotLastStatus]: [DataProfile.Premium] };
  alarms = TestBed.inject(FleetAlarmsService);
});

afterEach(() => vi.restoreAllMocks());

it('knows the installed robots in alarm', () => {
  // Taken out first, because the parameter `DataProfile` of `robot` hides the enum of that name.
  const { Premium, Offline } = DataProfile;
  const robot = (SerialNumber: string, Status: RobotStatus, DataProfile = Premium, day = 1) =>
    Object.assign(new FleetRobotItem(), {
      SerialNumber,
      Status,
      DataProfile,
      FirstInstallDate: day,
    });
  const { Alarm, OffAfterAlarm, Work } = RobotStatus;
  const first = robot('VL1', Alarm);
  // VL3 is working, VL4 has a profile without the feature and VL5 has no installation date, which
  // leaves VL1 and VL2.
  for (const next of [
    first,
    robot('VL2', OffAfterAlarm),
    robot('VL3', Work),
    robot('VL4', Alarm, Offline),
    robot('VL5', OffAfterAlarm, Premium, 0),
  ])
    alarms.ComputeRobotAlarm(next);
  alarms.SendRobotAlarms();
  expect(alarms.AlarmRobotsBS.value).toEqual(['VL1', 'VL2']);
  first.Status = Work;
  alarms.ComputeRobotAlarm(first);
  // Reads the set itself, so it is up to date without another `SendRobotAlarms`.
  expect(alarms.GetAllAlarms()).toEqual(['VL2']);
});

it("gives a robot's alarms, the newest first, and remembers them unless there were none", async () => {
  const alarm = (Date: string, Message: string) => ({ Date, Message, AlarmKind: 3 }) as ServerAlarm;
  const download = vi.spyOn(TestBed.inject(BotDataService), 'GetAlarms2');
  download.mockReturnValue(of({ Alarms: [] }));
  // An empty list is not served from memory, so the next call downloads again.
  expect(await alarms.GetAlarms('VL1')).toEqual([]);
  download.mockReturnValue(
    of({
      Alarms: [
        alarm('2024-05-01T08:00:00Z', 'lifted'),
        alarm('2024-05-02T08:00:00+02:00', 'blocked'),
        alarm('2024-05-02T06:00:00Z', 'slipping'),
      ],
    }),
  );
  const list = await alarms.GetAlarms('VL1');
  // `Id` is the place in the answer, given before sorting. 08:00+02:00 is the same moment as
  // 06:00Z, so 2 and 3 tie and keep their order.
  expect(list.map(({ Id, Message, Kind }) => [Id, Message, Kind])).toEqual([
    [2, 'blocked', 3],
    [3, 'slipping', 3],
    [1, 'lifted', 3],
  ]);
  expect(await alarms.GetAlarms('VL1')).toEqual(list);
  // One download for the empty answer and one for the three alarms; the repeated call made none.
  expect(download).toHaveBeenCalledTimes(2);
  // Since then the robot may have been in alarm while nobody looked.
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_000);
  // The list is 60 s old by now and counts for 30 s.
  await alarms.GetAlarms('VL1');
  expect(download).toHaveBeenCalledTimes(3);

  download.mockReturnValue(throwError(() => 'refused'));
  // Forced, as the fresh list in memory would hide the failure.
  await expect(alarms.GetAlarms('VL1', true)).rejects.toBe('refused');
  // The busy sign has to go out after a failure as well.
  expect(context.IsBusyUI.value).toBe(false);
  context.ConnectivityIsEnabled = false;
  // Offline, even a forced call gives an empty list instead of the remembered one.
  expect(await alarms.GetAlarms('VL1', true)).toEqual([]);
});

it('asks the cloud again while a robot is in alarm, which may be another one by now', async () => {
  const download = vi.spyOn(TestBed.inject(BotDataService), 'GetAlarms2');
  const answer = (Message: string) =>
    download.mockReturnValue(
      of({ Alarms: [{ Date: '2024-05-01T08:00:00Z', Message } as ServerAlarm] }),
    );
  const read = async () => (await alarms.GetAlarms('VL1')).map(({ Message }) => Message);
  answer('last week');
  await read();
  answer('blocked just now');
  const robot = Object.assign(new FleetRobotItem(), {
    ...{ SerialNumber: 'VL1', DataProfile: DataProfile.Premium, FirstInstallDate: 1 },
    Status: RobotStatus.Work,
  });
  alarms.ComputeRobotAlarm(robot);
  // A working robot leaves the remembered list alone, so the newer answer is not seen yet.
  expect([await read(), robot.RealAlarmsCount]).toEqual([['last week'], 0]);
  robot.Status = RobotStatus.Alarm;
  alarms.ComputeRobotAlarm(robot);
  // The alarm has dropped the list, and raised the count from 0 to 1 ahead of any download.
  expect([await read(), robot.RealAlarmsCount]).toEqual([['blocked just now'], 1]);
  answer('lifted');
  alarms.ComputeRobotAlarm(robot);
  // Each computation during an alarm drops the list again, but a count that is there already stays
  // at 1.
  expect([await read(), robot.RealAlarmsCount]).toEqual([['lifted'], 1]);
});
