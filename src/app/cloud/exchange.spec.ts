/*
 * Runs the real services against one simulated cloud that serves the whole file. Before each test
 * the cloud is reset, the dealer signs in and a fleet of 60 robots is downloaded, so a test starts
 * with a filled `fleet` and `context`. Timers and dates are fake while requests and sockets are
 * real, which is why tests wait through `pass`, `until` and `soon` instead of a plain `await`.
 * `tell` changes the state of the simulator and `received` reads its request log, both past the
 * services under test. The tests of the live channel run twice, with sockets and without.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { AppBaseService, ApplicationContext, type BusMessage } from '@app/core';
import { ApplicationEnvironment, RobotStatus } from '@app/model';
import { WebSocket } from 'ws';
import { type Cloud, startCloud } from '../../../simulator/cloud';
import type { LoggedRequest } from '../../../simulator/switchboard/request-log';
import { AuthenticationService } from './account/authentication';
import { FeaturesProfilesService } from './fleet/features-profiles';
import { FleetAlarmsService } from './fleet/fleet-alarms';
import { FleetDashboardService } from './fleet/fleet-dashboard';
import { HttpBaseService } from './http/http-base';
import { provideCloud } from './http/provide-cloud';
import { NotificationsService } from './notifications/notifications';
import { LiveUpdates } from './push/live-updates';
import { SignalRService } from './push/signal-r';
import { RobotActionsService } from './robots/robot-actions';
import { ActionStatus } from './robots/robot-command';
import { RobotCommands } from './robots/robot-commands';
import { Session } from './session';

// The services and the simulated cloud, with real requests and sockets between them. Only time is not real.

const { setTimeout: realTimeout } = globalThis;
/**
 * Kept because `beforeAll` overwrites the shared setting, and `afterAll` has to put it back.
 */
const origin = ApplicationEnvironment.HostApiUrl;

let cloud: Cloud;
let fleet: FleetDashboardService;
let context: ApplicationContext;

beforeAll(async () => {
  // Only these are replaced. What Node uses to move data, such as `setImmediate`, stays real, so
  // requests proceed while the fake clock stands still.
  vi.useFakeTimers({
    toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'],
  });
  // The socket of the tests' browser takes no events.
  vi.stubGlobal('WebSocket', WebSocket);
  vi.spyOn(console, 'error').mockReturnValue();
  cloud = await startCloud({ speed: 0 });
  ApplicationEnvironment.HostApiUrl = cloud.url;
});

afterAll(async () => {
  await cloud.close();
  ApplicationEnvironment.HostApiUrl = origin;
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

/** Lets seconds go by; what the application has asked for arrives within the second. */
async function pass(seconds: number): Promise<void> {
  for (let second = 0; second < seconds; second++) {
    // One second at a time, so that answers can arrive before the timers of the next second fire.
    // A single long jump would run through many rounds of polling with no answer in between.
    await vi.advanceTimersByTimeAsync(1000);
    // The network needs real time, which the fake clock does not give. There is at least one real
    // pause, as a request may not be counted as busy yet, and more while one is.
    do await new Promise((resolve) => realTimeout(resolve, 4));
    while (context.IsHttpBusy.value);
  }
}

/**
 * Checks before any time passes, then after each second. After 100 seconds without success it
 * throws, with the source text of the condition in the message.
 */
async function until(condition: () => unknown): Promise<void> {
  for (let patience = 100; !(await condition()); patience--) {
    if (!patience) throw new Error(`never: ${condition}`);
    await pass(1);
  }
}

/**
 * Awaiting the promise directly could hang, because nobody would move the fake clock that its
 * timers depend on. A rejection ends the wait too, and reaches the caller through the returned
 * promise.
 */
async function soon<T>(promise: Promise<T>): Promise<T> {
  let isSettled = false;
  void promise.finally(() => (isSettled = true));
  await until(() => isSettled);
  return promise;
}

const tell = (path: string, body: object) =>
  fetch(`${cloud.url}/_${path}`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
  });

async function received(match = ''): Promise<string[]> {
  const answer = await fetch(`${cloud.url}/_requests?match=${encodeURIComponent(match)}`);
  const requests = (await answer.json()) as LoggedRequest[];
  // Without the query, so that lists can be compared by method and path: `GET /a?b=1` becomes `GET
  // /a`.
  return requests.map(({ method, url }) => `${method} ${url.split('?')[0]}`);
}

beforeEach(async () => {
  await tell('reset', {});
  TestBed.configureTestingModule({ providers: [provideCloud()] });
  // Called on the class, so the new injector of each test does not by itself empty this cache.
  HttpBaseService.InvalidateAllCache();
  // Must be set before the first `soon`, since `pass` reads `context`.
  context = TestBed.inject(ApplicationContext);
  context.ConnectivityIsEnabled = true;
  const signIn = TestBed.inject(AuthenticationService).Authenticate({
    Email: 'dealer@example.com',
    Password: 'robots',
    DeviceFootprint: 'phone',
    PushNotificationToken: null,
  });
  const { Token, Roles } = (await soon(firstValueFrom(signIn)))!;
  // With the number known, the download need not ask for it first.
  Object.assign(context.sessionInfo, { Token, Roles, AmountOfRobots: 60 });
  const profiles = TestBed.inject(FeaturesProfilesService).GetFeaturesProfiles(true);
  context.RobotDataProfiles = await soon(firstValueFrom(profiles));
  fleet = TestBed.inject(FleetDashboardService);
  expect(await soon(fleet.GetAllFleetMobileData())).toBe(60);
});

/**
 * Looks at the current statuses with each call, so a test keeps the result before it changes the
 * robot.
 */
const online = () => fleet.Robots.find((robot) => robot.Status === RobotStatus.Work)!;

it('writes what a robot reports into the record that screens hold, and says so', async () => {
  const robot = online();
  const told: BusMessage[] = [];
  const bus = AppBaseService.message.subscribe((message) => told.push(message));
  await tell('robot', { serial: robot.SerialNumber, status: 'Alarm', battery: 12 });
  // The simulator knows of the alarm now, but the record changes only when the statuses are asked
  // for.
  expect(await soon(fleet.GetRobotsLastStatuses([robot.SerialNumber]))).toBe(true);
  expect(robot).toMatchObject({
    Status: 'Alarm',
    MetaStatus: 'Waiting',
    EstimatedBatteryLevel: 12,
  });
  expect(told).toEqual([{ target: robot.SerialNumber, action: 'update', payload: robot }]);
  // A forced download has to fill the existing record. `toBe` below compares identity, so a new
  // object with equal content would fail.
  expect(await soon(fleet.GetAllFleetMobileData(true))).toBe(60);
  expect(fleet.getRobotItem(robot.SerialNumber)).toBe(robot);
  bus.unsubscribe();
});

it('follows a command until the robot has done it', async () => {
  const actions = TestBed.inject(RobotActionsService);
  const robot = online();
  const seen: ActionStatus[] = [];
  TestBed.inject(RobotCommands).changes.subscribe(({ Status }) => seen.push(Status));
  actions.setActionTimerFor(robot);
  await soon(firstValueFrom(actions.SetMode(robot.SerialNumber, 'chargeAndStay')));
  await pass(16);
  actions.stopActionTimer();
  const { None, Pending, Sending, Done } = ActionStatus;
  // The exact list also rules out a status that is told twice or left out.
  expect(seen).toEqual([None, Pending, Sending, Done]);
});

describe.each([true, false])('the live channel with sockets: %s', (webSockets) => {
  // Counts the connections that were started since the reset; `until` takes the first one as true.
  const starts = async () => (await received('/signalr/start')).length;

  beforeEach(async () => {
    await tell('push', { webSockets });
    TestBed.inject(LiveUpdates).start();
    await until(starts);
    // The request is logged when it reaches the cloud; this second lets its answer reach the
    // application.
    await pass(1);
  });
  afterEach(() => TestBed.inject(SignalRService).disconnect());

  it('brings news of a robot, also after it was cut, and does not press a cloud that is down', async () => {
    const robot = online();
    await tell('robot', { serial: robot.SerialNumber, battery: 31 });
    await until(() => robot.EstimatedBatteryLevel === 31);

    // Set before the connection is cut, so that the first attempt to reconnect fails already.
    await tell('switch', { match: 'GET /signalr/negotiate', status: 500 });
    await tell('push', { close: true });
    await pass(180);
    // Less the one negotiation that succeeded in `beforeEach`.
    const attempts = (await received('negotiate')).length - 1;
    // Four to six attempts in 180 s mean pauses of half a minute or more on average. One attempt
    // each second would give about 180.
    expect(attempts).toBeGreaterThanOrEqual(4);
    expect(attempts).toBeLessThanOrEqual(6);

    // Without a status the cloud answers normally again.
    await tell('switch', { match: 'GET /signalr/negotiate' });
    context.AppHasConnectivity.next({ type: 'Wifi', state: true });
    const back = Date.now();
    // The first start was that of `beforeEach`, so the second is the reconnection.
    await until(async () => (await starts()) === 2);
    // The next attempt would come up to 90 s later.
    expect(Date.now() - back).toBeLessThan(15_000);
    await tell('robot', { serial: robot.SerialNumber, battery: 32 });
    await until(() => robot.EstimatedBatteryLevel === 32);
  });

  it('makes up for a notification that came while it was broken', async () => {
    const { NumberOfUnRead } = TestBed.inject(NotificationsService);
    // Waits for the first count. Otherwise its arrival could be mistaken for the new notification.
    await until(() => NumberOfUnRead.value);
    const before = NumberOfUnRead.value;
    // Cut first, so that the notification finds no open connection.
    await tell('push', { close: true });
    await tell('notify', { email: 'dealer@example.com', title: 'Unheard', text: 'Lifted' });
    // The next regular count comes later.
    await until(() => NumberOfUnRead.value === before + 1);
  });

  it('makes up for an alarm that came while it was broken, of a robot that nobody looks at', async () => {
    const robot = online();
    // Following another robot keeps this one out of what the regular refresh asks for, so its
    // alarm must be learned in another way.
    const leave = fleet.follow([fleet.Robots.find((other) => other !== robot)!.SerialNumber]);
    // Moves the date forty minutes ahead without firing the timers in between.
    vi.setSystemTime(Date.now() + 2_400_000);
    await tell('push', { close: true });
    await tell('robot', { serial: robot.SerialNumber, status: 'Alarm' });
    const { AlarmRobotsBS } = TestBed.inject(FleetAlarmsService);
    await until(() => AlarmRobotsBS.value.includes(robot.SerialNumber));
    leave();
  });

  it('ends with the session, like everything else that asks the cloud regularly', async () => {
    const actions = TestBed.inject(RobotActionsService);
    fleet.startRobotStatusTimer();
    fleet.setLastStatusesRange({ start: 0, end: 8 });
    TestBed.inject(RobotCommands).changes.subscribe();
    actions.setActionTimerFor(online());
    // Longer than the 45 s between two refreshes of the statuses, so each kind of polling has had
    // its turn.
    await pass(50);
    const regular = ['/current', 'LastStatuses', 'unread'];
    // Proves that each of them was running; the silence after signing out would mean little
    // otherwise.
    for (const request of regular) expect((await received(request)).length).toBeGreaterThan(0);

    TestBed.inject(Session).signOut();
    await until(async () => (await received('logout')).length);
    // Taken once the logout has arrived, as that request itself belongs in the list.
    const sent = await received();
    // Time for more than two further rounds of 45 s, had a timer survived.
    await pass(130);
    expect(await received()).toEqual(sent);
  });
});
