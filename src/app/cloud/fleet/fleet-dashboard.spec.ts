/*
 * Drives the fleet service with fake time and with requests that stay open until a test answers
 * them, so each moment between question and answer can be examined. `download` fills the fleet and
 * `look` asks for the status of one robot. The first group follows the download of the whole
 * fleet, the second the frequent refresh of statuses. The later tests cover where both meet: how
 * old news may be, the new download after an hour, and what is left when the session ends.
 */
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { ApplicationContext, bus } from '@app/core';
import { ApplicationEnvironment, DataProfile, Features, UpdateMode } from '@app/model';
import { Foreground } from '@app/platform';
import { Subject } from 'rxjs';
import { HttpService } from '../http/http-service';
import { provideCloud } from '../http/provide-cloud';
import { RobotActionsService } from '../robots/robot-actions';
import { FeaturesProfilesService } from './features-profiles';
import { FleetDashboardService } from './fleet-dashboard';
import type { ServerRobot } from './fleet-records';

const api = `${ApplicationEnvironment.HostApiUrl}/api`;
const statuses = `${api}/RobotData/LastStatuses`;
const configurations = `${api}/UserNotificationConfiguration`;

let fleet: FleetDashboardService;
let cloud: HttpTestingController;
let context: ApplicationContext;
/**
 * Lets a test send the application to the background and back.
 */
let foreground: Subject<boolean>;

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'error').mockReturnValue();
  foreground = new Subject();
  TestBed.configureTestingModule({
    providers: [
      provideCloud(),
      provideHttpClientTesting(),
      { provide: Foreground, useValue: { changes$: foreground } },
    ],
  });
  cloud = TestBed.inject(HttpTestingController);
  context = TestBed.inject(ApplicationContext);
  context.ConnectivityIsEnabled = true;
  context.RobotDataProfiles = { [Features.RobotLastStatus]: [DataProfile.Premium] };
  // A token, and a known number of robots, without which a download would begin with a request for
  // that number.
  Object.assign(context.sessionInfo, {
    Token: '0f8fad5b-d9cb-469f-a165-70867728950e',
    AmountOfRobots: 3,
    Roles: ['StandardUser'],
  });
  fleet = TestBed.inject(FleetDashboardService);
  // Called by hand, because Angular runs this hook for components and directives, not for a root
  // service.
  fleet.ngOnInit();
});

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/**
 * `more` is spread last, so it can replace the profile, as `offline` does.
 */
const item = (SerialNumber: string, more?: ServerRobot): ServerRobot => ({
  SerialNumber,
  DataProfileType: DataProfile.Premium,
  ...more,
});
const offline = { DataProfileType: DataProfile.Offline };

/** Settled or not, and with what. */
async function outcome(promise: Promise<unknown>): Promise<unknown> {
  // A symbol equals no result that a promise could bring.
  const pending = Symbol('pending');
  // Lets finished work, and timers that are due now, run their course without moving the clock.
  await vi.advanceTimersByTimeAsync(0);
  // The race goes to the first promise that has settled, in the order given, so the marker wins
  // only while the other is still open. A rejection becomes text, which a test can compare like a
  // value.
  return Promise.race([promise, Promise.resolve(pending)]).then(
    (value) => (value === pending ? 'pending' : value),
    (reason) => `failed with ${reason}`,
  );
}

async function download(...RobotItems: ServerRobot[]): Promise<unknown> {
  // Not awaited here, as it can finish only after the answer below.
  const count = fleet.GetAllFleetMobileData(true);
  await vi.advanceTimersByTimeAsync(0);
  cloud.expectOne(`${api}/fleet2/all`).flush({ RobotItems });
  return outcome(count);
}

describe('the download', () => {
  it('keeps one record for each robot, counts profiles anew and tells who is notified', async () => {
    // The entry without a serial number is included in this 3.
    expect(await download(item('VL1'), item('vl2'), { Name: 'nobody' })).toBe(3);
    const [first, second] = fleet.Robots;
    cloud.expectOne(configurations).flush([
      { RobotSerial: 'VL2', ChannelIds: [1, 3], Ids: [7] },
      { RobotSerial: '', ChannelIds: [2], Ids: [8] },
    ]);
    await vi.advanceTimersByTimeAsync(0);
    // `VL2` in the configuration finds the robot that came as `vl2`.
    expect(second.Notifications).toMatchObject({ ChannelIds: [1, 3], AllRobots: false });

    expect(await download(item('VL2', { Name: 'Pitch' }), item('VL3'))).toBe(2);
    // One that has left the fleet keeps its record, for pages that are open, but is listed no more.
    expect(fleet.Robots.map(({ SerialNumber }) => SerialNumber)).toEqual(['VL2', 'VL3']);
    expect([fleet.getRobotItem('vl1'), fleet.getRobotItem('vl2')]).toEqual([first, second]);
    expect(second.Name).toBe('Pitch');
    // The same object as before, now with the new name, whatever the case of the serial number.
    expect(fleet.getRobotItem('vl2')).toBe(second);
    const profiles = TestBed.inject(FeaturesProfilesService);
    // Two and not four: the count starts afresh with each download.
    expect(profiles.FeaturesProfilesStatusBS.value).toMatchObject({ premiumNum: 2, total: 2 });
    expect(fleet.FilteredRobotsBS.value).toMatchObject({ action: 'default', total: 2 });
    // Without force, the fleet in memory is enough and nothing is downloaded.
    expect(await outcome(fleet.GetAllFleetMobileData())).toBe(2);
    expect(context.IsBusy.value).toBeNull();
    cloud.expectOne(configurations).flush([{ RobotSerial: 'VL3', ChannelIds: [1], Ids: [9] }]);
    await vi.advanceTimersByTimeAsync(0);
    // VL2 had `[7]` from the first answer. It is missing in the second, so its settings are gone.
    expect(fleet.Robots.map(({ Notifications }) => Notifications?.Ids)).toEqual([undefined, [9]]);
  });

  it('asks how many robots there are only when the session does not know', async () => {
    context.sessionInfo.AmountOfRobots = 0;
    void fleet.GetAllFleetMobileData();
    // `Count=0` brings no robots, only the total.
    cloud
      .expectOne(`${api}/fleet2/all?StartIndex=0&Count=0&DeltaDays=0&Sort=3`)
      .flush({ Total: 2 });
    await vi.advanceTimersByTimeAsync(0);
    expect(context.sessionInfo.AmountOfRobots).toBe(2);
    cloud.expectOne(`${api}/fleet2/all`).flush({ RobotItems: [item('VL1')] });
    await vi.advanceTimersByTimeAsync(0);
    // Takes the request off the list of open ones, or `verify` below would complain about it.
    cloud.expectOne(configurations);
    expect(await outcome(fleet.GetAllFleetMobileData())).toBe(1);
    cloud.verify();
  });

  it('does not begin for somebody who has signed out meanwhile', async () => {
    context.sessionInfo.AmountOfRobots = 0;
    const count = fleet.GetAllFleetMobileData();
    // Cancelled first and the token removed after, while the number of robots is still being asked
    // for. The download must notice both, and ends with 0 instead of an error.
    TestBed.inject(HttpService).CancelPendingRequests();
    context.sessionInfo.Token = '';
    expect(await outcome(count)).toBe(0);
    cloud.expectNone(`${api}/fleet2/all`);
  });

  it('is waited for by a list that opens meanwhile', async () => {
    const counts = [fleet.GetAllFleetMobileData(), fleet.GetAllFleetMobileData()];
    await vi.advanceTimersByTimeAsync(0);
    // `expectOne` fails if there are two, so both callers share this request.
    cloud.expectOne(`${api}/fleet2/all`).flush({ RobotItems: [item('VL1')] });
    expect(await Promise.all(counts)).toEqual([1, 1]);
  });

  it('takes over what was sent for ahead, once, and tries again when that has failed', async () => {
    const answer = { RobotItems: [item('VL1')] };
    // The same steps for an advance request that succeeds and for one that fails.
    for (const succeeds of [true, false]) {
      fleet.sendAhead();
      const ahead = cloud.expectOne(`${api}/fleet2/all`);
      if (succeeds) ahead.flush(answer);
      else ahead.flush(null, { status: 500, statusText: 'none' });
      const count = fleet.DownloadFleetMobileData(true);
      await vi.advanceTimersByTimeAsync(0);
      // In both cases the download relies on the advance request and sends none of its own yet.
      cloud.expectNone(`${api}/fleet2/all`);
      await vi.advanceTimersByTimeAsync(1000);
      // After a failure, the usual pause of a second comes before the next attempt.
      if (!succeeds) cloud.expectOne(`${api}/fleet2/all`).flush(answer);
      expect(await outcome(count)).toBe(1);
    }
    void fleet.DownloadFleetMobileData(true);
    // The advance answer was used up by the download before, so this one has to ask for itself.
    cloud.expectOne(`${api}/fleet2/all`);
  });

  it('is tried four times, a second apart', async () => {
    const count = fleet.GetAllFleetMobileData();
    for (let attempt = 1; attempt <= 4; attempt++) {
      // Between attempts the promise stays open and the download still counts as running. The
      // caller hears of a failure only after the fourth.
      expect([fleet.DownloadingRobots.value, await outcome(count)]).toEqual([true, 'pending']);
      cloud.expectOne(`${api}/fleet2/all`).flush(null, { status: 404, statusText: 'none' });
      await vi.advanceTimersByTimeAsync(1000);
    }
    expect(await outcome(count)).toBe('failed with -1');
    expect(fleet.DownloadingRobots.value).toBe(false);
  });

  it('can be cancelled, and is replaced by a newer one', async () => {
    const first = fleet.DownloadFleetMobileData(true);
    const second = fleet.DownloadFleetMobileData(true);
    // A replaced download ends with 0 and does not fail.
    expect(await outcome(first)).toBe(0);
    // The end of the first must not clear the sign, since the second is still running.
    expect(fleet.DownloadingRobots.value).toBe(true);
    const { caption, cancel } = context.IsBusy.value!;
    expect(caption).toBe('Downloading');
    // The function that the busy screen offers to the user.
    cancel!();
    expect(await outcome(second)).toBe(0);
    expect([context.IsBusy.value, fleet.DownloadingRobots.value]).toEqual([null, false]);

    const third = fleet.DownloadFleetMobileData(true);
    TestBed.inject(HttpService).CancelPendingRequests();
    // Cancelling from outside gives the same 0, and is not taken for a failure that deserves
    // another attempt.
    expect(await outcome(third)).toBe(0);
  });
});

describe('the refresh of the statuses', () => {
  // `match` removes what it returns, so each call reports only the requests since the last one.
  // Those that were cancelled by a newer request are left out.
  const asked = () =>
    cloud
      .match(statuses)
      .filter(({ cancelled }) => !cancelled)
      .map(({ request }) => JSON.parse(request.body as string));

  // Gives each test three robots that report and one, VL4, whose profile does not.
  beforeEach(() => download(item('VL1'), item('VL2'), item('VL3'), item('VL4', offline)));

  it('asks once for the robots on which the list has come to rest, and the selected one', async () => {
    fleet.setSelectedRobotId('vl3');
    // Each new range starts the wait of 500 ms again. With 499 ms between them, nothing has been
    // sent after almost 1.5 s.
    for (const serials of [['VL3'], ['VL2', 'VL4', 'VL9'], ['VL1', 'VL1', 'VL4']]) {
      fleet.setLastStatusesRange(null, serials);
      await vi.advanceTimersByTimeAsync(499);
    }
    expect(asked()).toEqual([]);
    await vi.advanceTimersByTimeAsync(1);
    // From the last range VL1 remains, once, as VL4 does not report. VL3 joins because it is
    // selected.
    expect(asked()).toEqual([['VL1', 'VL3']]);
  });

  it('asks soon and regularly for all robots that somebody follows, and for none when nobody does', async () => {
    const ends = [fleet.follow(['vl1', 'VL4']), fleet.follow(['VL2', 'VL1'])];
    await vi.advanceTimersByTimeAsync(500);
    // The first request names each robot once, in the order in which it was followed, and includes
    // VL4.
    expect(asked()).toEqual([['VL1', 'VL4', 'VL2']]);
    await vi.advanceTimersByTimeAsync(45_000);
    // The regular rounds leave VL4 out, as its profile does not report.
    expect(asked()).toEqual([['VL1', 'VL2']]);
    ends[0]();
    await vi.advanceTimersByTimeAsync(45_000);
    // VL1 is still asked for, because the second follower named it too. VL2 comes first now, as
    // only that list is left.
    expect(asked()).toEqual([['VL2', 'VL1']]);
    ends[1]();
    // Two whole rounds without a request.
    await vi.advanceTimersByTimeAsync(90_000);
    expect(asked()).toEqual([]);
  });

  it('is repeated every 45 s and when the network or the user is back, but not while somebody waits', async () => {
    // In this mode a round asks for the selected robot alone, so the first one finds nothing to
    // ask.
    fleet.currentUpdateMode = UpdateMode.SELECTED;
    fleet.startRobotStatusTimer();
    // A second start must do no harm; the rounds below still show one request each.
    fleet.startRobotStatusTimer();
    await vi.advanceTimersByTimeAsync(45_000);
    expect(asked()).toEqual([]);
    fleet.setSelectedRobotId('VL1');
    let saved = () => {};
    // Keeps the application busy until `saved` is called.
    void context.busy.during('Saving', new Promise<void>((resolve) => (saved = resolve)));
    await vi.advanceTimersByTimeAsync(45_000);
    expect(asked()).toEqual([]);
    saved();
    // The round that was left out is not made up for; the next one comes at its usual time.
    await vi.advanceTimersByTimeAsync(45_000);
    expect(asked()).toEqual([['VL1']]);
    context.AppHasConnectivity.next({ type: 'None', state: false });
    expect(asked()).toEqual([]);
    context.AppHasConnectivity.next({ type: 'Wi-Fi', state: true });
    // Asked at once, with no time passing. Losing the network, just before, sent nothing.
    expect(asked()).toEqual([['VL1']]);
    foreground.next(false);
    expect(asked()).toEqual([]);
    foreground.next(true);
    expect(asked()).toEqual([['VL1']]);
  });

  it('takes over the robots of a request that it replaces, and gives up after 20 s', async () => {
    const first = fleet.GetRobotsLastStatuses(['VL1']);
    const second = fleet.GetRobotsLastStatuses(['VL2']);
    // Neither true nor false: the replaced request has no outcome of its own.
    expect(await outcome(first)).toBeUndefined();
    // VL1 was not answered yet, so the new request carries it along after its own robot.
    expect(asked()).toEqual([['VL2', 'VL1']]);
    await vi.advanceTimersByTimeAsync(20_000);
    // Giving up resolves with false and does not reject.
    expect(await outcome(second)).toBe(false);
    void fleet.GetRobotsLastStatuses(['VL3']);
    // After giving up, the robots of the old request are not carried along any more.
    expect(asked()).toEqual([['VL3']]);
  });

  it('has nothing to ask for a fleet that never reports, or without a session', async () => {
    // No robot is selected and none is named.
    expect(await outcome(fleet.GetRobotsLastStatuses([], UpdateMode.SELECTED))).toBeUndefined();
    await download(item('VL4', offline));
    expect(await outcome(fleet.GetRobotsLastStatuses(['VL4']))).toBeUndefined();
    context.sessionInfo.Roles = ['RD'];
    // With this role, the same question about the same offline robot is sent.
    expect(await outcome(fleet.GetRobotsLastStatuses(['VL4']))).toBe('pending');
    expect(asked()).toEqual([['VL4']]);
    context.sessionInfo.Token = '';
    // Without a token nothing is sent, whatever the role.
    expect(await outcome(fleet.GetRobotsLastStatuses(['VL4']))).toBeUndefined();
  });
});

it('knows how old its news of a robot is, however often somebody scrolls while the cloud is silent', async () => {
  await download(item('VL1', { IsOnline: true }), item('VL2', { IsOnline: true }));
  fleet.setLastStatusesRange(null, ['VL1']);
  await vi.advanceTimersByTimeAsync(1000);
  // Answers the one request that is still alive and speaks only of VL1, so the news of VL2 gets no
  // younger.
  const answer = () =>
    cloud
      .match(statuses)
      .find(({ cancelled }) => !cancelled)!
      .flush({ StatusesInfo: [{ Robot: 'VL1', IsOnline: true }] });
  const [followed, other] = fleet.Robots;
  answer();
  // Three visits of 15 s make 45 s a round. The news still counts after 45 s and 90 s, but after
  // 135 s the state is unknown, which is null and not false.
  for (const known of [true, true, null]) {
    // Each visit asks anew, so no request is ever waited for until it has failed.
    for (let visit = 0; visit < 3; visit++) {
      // Shorter than the 20 s after which a request gives up, so each one is replaced before it
      // can fail. The age of the news has to be judged without a failure.
      await vi.advanceTimersByTimeAsync(15_000);
      fleet.setLastStatusesRange(null, ['VL1']);
    }
    expect(fleet.isOnline(followed)).toBe(known);
  }
  answer();
  // One answer is enough to know the state again.
  expect(fleet.isOnline(followed)).toBe(true);
  // Nobody has looked at the other one for as long. Who does sees what was heard, while the cloud has time to answer.
  fleet.setLastStatusesRange(null, ['VL2']);
  await vi.advanceTimersByTimeAsync(1500);
  expect(fleet.isOnline(other)).toBe(true);
  await vi.advanceTimersByTimeAsync(1500);
  // Three seconds after the robot came into view the cloud has had its time, and the old news
  // counts no longer.
  expect(fleet.isOnline(other)).toBeNull();
  expect(fleet.isOnline(followed)).toBe(true);
  // It has the same time for who leaves that screen and comes back.
  fleet.CancelStatusCallIfAny();
  // Without a new start of that time, the robot would be unknown from the first moment.
  fleet.setLastStatusesRange(null, ['VL2']);
  await vi.advanceTimersByTimeAsync(1500);
  expect(fleet.isOnline(other)).toBe(true);
});

/**
 * Asks for the status of VL1 and answers with the given fields. Such a look is also what sets off
 * a new download once the fleet is old.
 */
async function look(status?: object): Promise<void> {
  void fleet.GetRobotsLastStatuses(['VL1']);
  cloud.expectOne(statuses).flush({ StatusesInfo: [{ Robot: 'VL1', ...status }] });
  await vi.advanceTimersByTimeAsync(0);
}

const scored = (serial: string, LastScore: number) => item(serial, { Statistics: { LastScore } });

it('reads the fleet once more after an hour, when somebody looks at it', async () => {
  await download(scored('VL1', 40));
  await look();
  // The fleet has only just been read.
  cloud.expectNone(`${api}/fleet2/all`);
  await vi.advanceTimersByTimeAsync(3_600_001);
  await look();
  // Two looks, but a single download: `expectOne` below would fail with two.
  await look();
  // Without a network the device itself answers, with no robots.
  context.ConnectivityIsEnabled = false;
  cloud.expectOne(`${api}/fleet2/all`).flush({});
  // An answer without `RobotItems` must not pass for an empty fleet, so the robot and the number
  // stay.
  expect(context.sessionInfo.AmountOfRobots).toBe(1);
  context.ConnectivityIsEnabled = true;
  // The failed reading is tried again after a second, when the network is back.
  await vi.advanceTimersByTimeAsync(1000);
  cloud.expectOne(`${api}/fleet2/all`).flush({ RobotItems: [scored('VL1', 70)] });
  expect(fleet.Robots[0].LastScore).toBe(70);
  expect([context.IsBusy.value, fleet.DownloadingRobots.value]).toEqual([null, false]);

  // With a second robot, a list takes the place of the first one's page.
  await vi.advanceTimersByTimeAsync(3_600_001);
  await look();
  // VL1 comes without a score and VL2 is new; the list that is shown has both.
  cloud.expectOne(`${api}/fleet2/all`).flush({ RobotItems: [item('VL1'), item('VL2')] });
  await vi.advanceTimersByTimeAsync(0);
  expect(fleet.FilteredRobots).toHaveLength(2);

  // Both leave the account, and he the list.
  await vi.advanceTimersByTimeAsync(3_600_001);
  await look();
  cloud.expectOne(`${api}/fleet2/all`).flush({ RobotItems: [] });
  await vi.advanceTimersByTimeAsync(0);
  // An empty list from the cloud, unlike the answer without one above, does empty the fleet.
  expect([fleet.Robots, fleet.FilteredRobots]).toEqual([[], []]);
  const count = fleet.GetAllFleetMobileData();
  // With the number back at 0, the session does not know it, so it is asked for first.
  cloud.expectOne(({ url }) => url.includes('Count=0')).flush({ Total: 0 });
  await vi.advanceTimersByTimeAsync(0);
  // A total of 0 does not spare the download itself.
  cloud.expectOne(`${api}/fleet2/all`).flush({ RobotItems: [] });
  expect([await outcome(count), context.sessionInfo.AmountOfRobots]).toEqual([0, 0]);
});

it('moves no robot under a finger when it reads the fleet once more, and keeps what has changed meanwhile', async () => {
  const listed = () => fleet.FilteredRobots.map(({ data }) => data!.SerialNumber);
  await download(scored('VL1', 40), scored('VL2', 60));
  const [robot] = fleet.Robots;
  const told = vi.fn();
  const listening = bus.subscribe(({ payload }) => told(payload));
  await vi.advanceTimersByTimeAsync(3_600_001);
  // Sets off the new download, which stays open while the next two steps change the robot.
  await look();
  fleet.setFavorite(robot, true);
  await look({ Status: 'Alarm', IsOnline: true });
  // What was told about the changes so far must not count as news from the download.
  told.mockClear();
  // The third has just been added.
  const RobotItems = [scored('VL1', 80), scored('VL2', 60), scored('VL3', 100)];
  cloud.expectOne(`${api}/fleet2/all`).flush({ RobotItems });
  await vi.advanceTimersByTimeAsync(0);
  listening.unsubscribe();
  // By score VL1 would now lead with 80 against 60, and VL3 with 100. The list on the screen keeps
  // its order and its two robots.
  expect.soft(listed()).toEqual(['VL2', 'VL1']);
  expect.soft(told).toHaveBeenCalledWith(robot);
  // The score comes from the download. The favourite, the alarm and the online state arose while
  // it was under way, so its answer must not undo them.
  expect.soft(robot).toMatchObject({
    ...{ LastScore: 80, IsFavorite: true, Status: 'Alarm', IsOnline: true },
  });
  // Who comes back to the list finds it in order.
  void fleet.GetAllFleetMobileData();
  await vi.advanceTimersByTimeAsync(0);
  // Ordered by score again: 100, 80, 60.
  expect.soft(listed()).toEqual(['VL3', 'VL1', 'VL2']);
});

it('selects a robot, and gives it up when it is selected again', async () => {
  await download(item('VL1'));
  // Begins with undefined, as the subject gives its current value to each new subscriber.
  const selected: unknown[] = [];
  fleet.SelectedRobotBS.subscribe((robot) => selected.push(robot?.SerialNumber));
  fleet.setSelectedRobotId('vl1', true);
  // With `true`, choosing the selected robot again gives it up. The other spelling still means the
  // same robot.
  fleet.setSelectedRobotId('VL1', true);
  expect(selected).toEqual([undefined, 'VL1', undefined]);
});

it('forgets the fleet for the next user', async () => {
  // Allows actions for the robot, so that their polling could run at all.
  context.RobotDataProfiles[Features.RobotActions] = [DataProfile.Premium];
  await download(item('VL1', { Status: 'Alarm', IsOnline: true }));
  fleet.setSelectedRobotId('VL1');
  // Leaves a refresh waiting for its 500 ms, which has to be dropped as well.
  fleet.setLastStatusesRange(null, ['VL1']);
  fleet.startRobotStatusTimer();
  const actions = TestBed.inject(RobotActionsService);
  actions.setActionTimerFor(fleet.SelectedRobot);
  // Called by hand, in place of the end of the session.
  fleet.ngOnDestroy();
  expect([fleet.Robots, fleet.SelectedRobot, fleet.getMyFirstRobot()]).toEqual([[], null, null]);
  expect(fleet.FilteredRobotsBS.value.data).toEqual([]);
  expect(TestBed.inject(FeaturesProfilesService).FeaturesProfilesStatusBS.value).toBeNull();
  // A page of the user before may close only now, and take the polling up that it had halted.
  actions.startActionTimer();
  // Enough for the waiting refresh and for a regular round after 45 s.
  await vi.advanceTimersByTimeAsync(60_000);
  cloud.expectNone(statuses);
  cloud.expectNone(`${api}/RobotAction/VL1/current`);
});

it('says nothing when a search word is there already', async () => {
  await download(item('VL1'));
  fleet.onSearchValue('vl');
  await vi.advanceTimersByTimeAsync(0);
  const views: unknown[] = [];
  fleet.FilteredRobotsBS.subscribe(({ action, total }) => views.push([action, total]));
  fleet.onSearchValue('VL');
  await vi.advanceTimersByTimeAsync(0);
  // One entry only: the view that was there on subscribing. `VL` is the same search as `vl`, so
  // the second call adds none.
  expect(views).toEqual([['search', 1]]);
});
