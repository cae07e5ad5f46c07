/*
 * Drives the content of the robot map through its own calls and checks what reaches the cloud, the
 * map and the toasts. Each test starts with a fresh content and one robot of a premium profile,
 * and replaces the cloud's answers it needs. Where drawing matters, a fake view becomes the map
 * before anything is drawn. Answers made with of arrive within the call, while promised ones need
 * a wait before their outcome can be read.
 */
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import {
  BotDataService,
  FleetAlarmsService,
  FleetDashboardService,
  type RobotAlarmEntry,
  RobotConfigService,
  RobotsService,
} from '@app/cloud';
import { provideCloud } from '@app/cloud/http/provide-cloud';
import { ApplicationContext, Logger, ToastsService } from '@app/core';
import { MapService } from '@app/map';
import { DataProfile, Features, FleetRobotItem } from '@app/model';
import { FakeMapView } from '@app/platform/map-view/testing/fake-map-view';
import { of, Subject, throwError } from 'rxjs';
import { RobotMapContent } from './content';
import { Order } from './order';
import { RobotPicture } from './picture';

let content: RobotMapContent;
let context: ApplicationContext;

beforeEach(() => {
  TestBed.configureTestingModule({
    providers: [provideCloud(), provideHttpClientTesting(), RobotMapContent, RobotPicture],
  });
  TestBed.inject(Logger).activate(false);
  context = TestBed.inject(ApplicationContext);
  // GetNavigationData returns early unless the robot's profile has this feature, so the entry
  // matches the profile given to the robot below.
  context.RobotDataProfiles = { [Features.RobotNavigationPathMap]: [DataProfile.Premium] };
  // Failures are told only to somebody who is logged in, which the test of the single message
  // relies on.
  context.sessionInfo.Token = '0f8fad5b-d9cb-469f-a165-70867728950e';
  content = TestBed.inject(RobotMapContent);
  // The content reads its robot from the picture at each call, and asks the cloud for nothing
  // while that is null.
  TestBed.inject(RobotPicture).robot = Object.assign(new FleetRobotItem(), {
    SerialNumber: 'VL1',
    DataProfile: DataProfile.Premium,
  });
});

it('asks for what the network has kept back when it returns, unless nobody wants it any more', () => {
  const GetAlarms = vi.spyOn(TestBed.inject(FleetAlarmsService), 'GetAlarms');
  const GetConfig = vi.spyOn(TestBed.inject(RobotConfigService), 'GetConfig');
  // The network is there just while resume runs, so whatever is called between two returns is held
  // back.
  const comeBack = () => {
    context.ConnectivityIsEnabled = true;
    content.resume();
    context.ConnectivityIsEnabled = false;
  };
  context.ConnectivityIsEnabled = false;
  content.LoadConfigDataForRtkBase();
  content.GetAlarmsData();
  content.ClearAlarmsData();
  comeBack();
  // Both were asked for offline, but clearing the alarms took that wish back. The configuration
  // was still wanted.
  expect([GetConfig.mock.calls.length, GetAlarms.mock.calls.length]).toEqual([1, 0]);
  expect(content.DisplayAlarms).toBe(false);
  content.GetAlarmsData();
  comeBack();
  comeBack();
  // The second return adds no call, as a wish is met once.
  expect([GetConfig.mock.calls.length, GetAlarms.mock.calls.length]).toEqual([1, 1]);
});

it('asks again for a path that has failed, and says until then that there is none', () => {
  context.ConnectivityIsEnabled = true;
  vi.spyOn(TestBed.inject(RobotsService), 'GetGeoJson').mockReturnValue(of({ Value: '' }));
  // Fails the first time and then answers with a path without points, which is enough for the path
  // to count as known.
  const GetPositions = vi
    .spyOn(TestBed.inject(BotDataService), 'GetPositions')
    .mockReturnValueOnce(throwError(() => new Error('busy')))
    .mockReturnValue(of({ Positions: [] }));
  content.GetNavigationData();
  expect(content.isPathMissing).toBe(true);
  content.onRobotPositionRefresh();
  expect([content.isPathMissing, GetPositions.mock.calls.length]).toEqual([false, 2]);
});

it('refreshes a path on show and frames it with the alarms, but moves nothing below their list', async () => {
  context.ConnectivityIsEnabled = true;
  // The latitudes tell what is in the frame: 50 and 51 belong to the path, 52 to the alarm.
  const places = [50, 51].map((Latitude) => ({ Latitude, Longitude: 4, Date: '' }));
  const Positions = places.map((place, Index) => ({ ...place, Index }));
  const GetPositions = vi.spyOn(TestBed.inject(BotDataService), 'GetPositions');
  GetPositions.mockReturnValue(of<{ Positions: unknown[] }>({ Positions }));
  vi.spyOn(TestBed.inject(RobotsService), 'GetGeoJson').mockReturnValue(of({ Value: '' }));
  vi.spyOn(TestBed.inject(FleetDashboardService), 'GetRobotsLastStatuses').mockResolvedValue(true);
  const alarm = { Id: 1, Message: 'Lift', Date: '', Latitude: 52, Longitude: 4 } as RobotAlarmEntry;
  vi.spyOn(TestBed.inject(FleetAlarmsService), 'GetAlarms').mockResolvedValue([alarm]);
  const view = new FakeMapView();
  TestBed.inject(MapService).Map = view;
  TestBed.inject(RobotPicture).begin();
  // Forgets earlier framing, waits until the status and the alarms that follow it have come, and
  // gives the latitudes that the view was fitted to since. An empty list means that the map stayed
  // where it was.
  const framed = async () => {
    view.fitted = [];
    await vi.waitFor(() => expect(content.requests.isAsking('status', 'alarms')).toBe(false));
    TestBed.tick();
    return view.fitted.map(({ lat }) => lat);
  };
  content.GetAlarmsData();
  content.GetNavigationData();
  await framed();
  content.onRobotPositionRefresh();
  expect(await framed()).toEqual([50, 51, 52]);
  // One call for the first showing and one for the refresh. The list of alarms that opens next
  // must leave it at 2.
  expect(GetPositions).toHaveBeenCalledTimes(2);
  content.refreshAlarms();
  expect(await framed()).toEqual([]);
  expect(GetPositions).toHaveBeenCalledTimes(2);
  // An alarm that was chosen meanwhile stays in view.
  const late = new Subject<{ Positions: unknown[] }>();
  // Holds the path back, so that an alarm can be chosen between the request and its answer.
  // Choosing one drops the status and the alarms under way and clears framesPath, so the late path
  // is drawn without moving the map.
  GetPositions.mockReturnValue(late);
  content.onRobotPositionRefresh();
  content.selectAlarm(alarm);
  late.next({ Positions });
  expect(await framed()).toEqual([]);
});

it('dates the pin of an alarm by the clock and in the format of its reader, as the list does', () => {
  Object.assign(context.sessionInfo, {
    ...{ DateFormat: 'MM/DD/YYYY', TimeFormat: 'hh:mm:ss A', Timezone: 'America/Los_Angeles' },
  });
  const view = new FakeMapView();
  TestBed.inject(MapService).Map = view;
  const place = { Latitude: 52, Longitude: 4 };
  const alarm = { ...place, Id: 1, Message: 'Lift', Date: '2025-04-03T16:12:07Z' };
  content.selectAlarm(alarm as RobotAlarmEntry);
  // Los Angeles is seven hours behind UTC in April, so 16:12:07 becomes 09:12:07 AM.
  expect(view.openWindow).toMatchObject({ snippet: '04/03/2025 09:12:07 AM' });
});

it('refreshes the cycle on show, without what was hidden of it', () => {
  context.ConnectivityIsEnabled = true;
  vi.spyOn(TestBed.inject(FleetDashboardService), 'GetRobotsLastStatuses').mockResolvedValue(true);
  const view = new FakeMapView();
  TestBed.inject(MapService).Map = view;
  const place = { Latitude: 50, Longitude: 4 };
  const Positions = ['Work', 'Work', 'Charge'].map((Status, hour) => ({
    ...{ ...place, Status, DateTime: `2026-05-14T1${hour}:00:00Z` },
  }));
  const GetCyclePath = vi.spyOn(TestBed.inject(BotDataService), 'GetCyclePath');
  // The same cycle each time, with as many positions as the robot has reached.
  const driveTo = (count: number) =>
    GetCyclePath.mockReturnValue(of({ CycleId: 11, Positions: Positions.slice(0, count) }));
  const { cycle } = TestBed.inject(RobotPicture);
  driveTo(2);
  content.GetCycleData(11);
  cycle.toggleStatus('Work');
  driveTo(3);
  // The content notes the hidden statuses before it draws and toggles them again afterwards,
  // because the id is 11 both times. Another cycle would take over none of them.
  content.onRobotPositionRefresh();
  expect(cycle.dates.end).toBe(Positions[2].DateTime);
  const lines = view.shapes.filter(({ userData }) => userData['status']);
  // A shape that says nothing about its visibility counts as seen.
  const seen = lines.filter(({ visible }) => visible !== false);
  expect(seen.map(({ userData }) => userData['status'])).toEqual(['Charge']);
  expect([...cycle.hiddenStatuses]).toEqual(['Work']);
});

it('has one message for all that a refresh could not get', async () => {
  context.ConnectivityIsEnabled = true;
  const told = vi.spyOn(TestBed.inject(ToastsService), 'ErrorTranslated');
  vi.spyOn(TestBed.inject(FleetDashboardService), 'GetRobotsLastStatuses').mockResolvedValue(false);
  vi.spyOn(TestBed.inject(FleetAlarmsService), 'GetAlarms').mockRejectedValue('busy');
  content.GetAlarmsData();
  await vi.waitFor(() => expect(told).toHaveBeenCalledOnce());
  // The failed status asks for the alarms before anything is told, so the message waits for these
  // too and names both services in the order in which they failed.
  content.onRobotPositionRefresh();
  await vi.waitFor(() => expect(told).toHaveBeenCalledTimes(2));
  expect(told.mock.lastCall?.[1]).toEqual(['RobotData/LastStatuses, RobotData/Alarms']);
});

describe('on the map, an alarm', () => {
  const [today, yesterday] = ['2026-05-14T10:00:00Z', '2026-05-13T10:00:00Z'];
  const alarm = (Id: number, Date: string) =>
    ({ Id, Date, Message: 'Lift', Latitude: 50, Longitude: 4 }) as RobotAlarmEntry;
  const fromAddress = (date: string) => content.showAlarm(alarm(1, date));
  // The cycle's alarm and its position share one time, which is then compared with the list of
  // alarms.
  const ofCycle = (Timestamp: string) => {
    const place = { Latitude: 50, Longitude: 4 };
    const Alarms = [{ Timestamp, GPSPosition: place }];
    const path = { Positions: [{ ...place, Status: 'Alarm', DateTime: Timestamp }], Alarms };
    vi.spyOn(TestBed.inject(BotDataService), 'GetCyclePath').mockReturnValue(of(path));
    content.GetCycleData(11);
  };

  it.each([
    ['above the robot that stands in it', fromAddress, today, ['VL1'], true],
    ['below one that stands in another', fromAddress, yesterday, ['VL1'], false],
    ['below one that works again', fromAddress, today, [], false],
    ['of its cycle above the robot that stands in it', ofCycle, today, ['VL1'], true],
    ['of an earlier cycle below it', ofCycle, yesterday, ['VL1'], false],
  ])('lies %s', async (_where, show, date, inAlarm, isAbove) => {
    context.ConnectivityIsEnabled = true;
    const alarms = TestBed.inject(FleetAlarmsService);
    // The serial numbers of the robots in alarm. Without VL1 among them nothing is raised,
    // whatever the date.
    vi.spyOn(alarms, 'GetAllAlarms').mockReturnValue(inAlarm);
    // The first entry is taken as the latest, and it alone is compared. With today's in front, an
    // alarm of yesterday doesn't match and stays below the robot.
    vi.spyOn(alarms, 'GetAlarms').mockResolvedValue([alarm(1, today), alarm(2, yesterday)]);
    const view = new FakeMapView();
    TestBed.inject(MapService).Map = view;
    show(date);
    // The list of alarms has come.
    await new Promise((resolve) => setTimeout(resolve));
    // A shape without a height counts as 0, and one shape above the robot's height is enough to
    // show that the alarm was raised.
    const heights = view.shapes.map(({ zIndex = 0 }) => zIndex);
    expect(Math.max(...heights) > Order.Robot).toBe(isAbove);
  });
});
