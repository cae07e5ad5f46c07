/*
 * Plays the cloud for the service that gives commands to robots, and checks what is sent, shown
 * and told. Time is faked: a followed robot is asked about roughly every 5 s, and the tests move
 * the clock and answer by hand. A command usually takes three steps: the number of the last one is
 * fetched, SetMode is sent, and later polls report a new number, which the log ties to a mode. The
 * robot, the backend and the list of toasts are set up afresh before each test and shared by the
 * helpers.
 */
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import type { Subscription } from 'rxjs';
import { ApplicationContext, ToastsService } from '@app/core';
import { ApplicationEnvironment, DataProfile, Features, FleetRobotItem } from '@app/model';
import { provideCloud } from '../http/provide-cloud';
import { RobotActionsService } from './robot-actions';
import { ActionStatus, type RobotMode } from './robot-command';
import { RobotCommands } from './robot-commands';

const url = `${ApplicationEnvironment.HostApiUrl}/api/RobotAction`;
const { Cancelled, Done, Pending, PickupTimeout, Refused, Sending } = ActionStatus;

let actions: RobotActionsService;
let commands: RobotCommands;
let cloud: HttpTestingController;
let context: ApplicationContext;
let robot: FleetRobotItem;
let told: string[];
let listening: Subscription;

beforeEach(() => {
  // Comes before the services are created, so that no timer of theirs runs on the real clock.
  vi.useFakeTimers();
  TestBed.configureTestingModule({ providers: [provideCloud(), provideHttpClientTesting()] });
  cloud = TestBed.inject(HttpTestingController);
  context = TestBed.inject(ApplicationContext);
  context.ConnectivityIsEnabled = true;
  // Only Premium robots take commands here; one test gives its robot another profile to show the
  // difference.
  context.RobotDataProfiles = { [Features.RobotActions]: [DataProfile.Premium] };
  context.sessionInfo.Token = '0f8fad5b-d9cb-469f-a165-70867728950e';
  told = [];
  const toasts = TestBed.inject(ToastsService);
  // All three severities land in one list in the order they are shown, so the list doesn't tell an
  // error from a success.
  for (const severity of ['Error', 'Warning', 'Success'] as const)
    vi.spyOn(toasts, severity).mockImplementation((text) => void told.push(text));
  actions = TestBed.inject(RobotActionsService);
  commands = TestBed.inject(RobotCommands);
  // Stands for a page that shows the robot; tests unsubscribe it to play a user who has gone on.
  listening = commands.changes.subscribe();
  robot = Object.assign(new FleetRobotItem(), {
    ...{ SerialNumber: 'VL1', IsOnline: true, DataProfile: DataProfile.Premium },
  });
});

afterEach(() => {
  actions.stopActionTimer();
  vi.useRealTimers();
});

/**
 * match takes requests out of the controller's list, so a second look finds only newer ones. A
 * poll that is looked at but not answered stays open for the service.
 */
const polls = () => cloud.match(`${url}/VL1/current`).filter(({ cancelled }) => !cancelled);
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);
/**
 * Without a handler rxjs would throw a failed command from a timer, and the test would fail for
 * that instead.
 */
const give = (mode: RobotMode) =>
  actions.SetMode('VL1', mode).subscribe({ error: () => undefined });
/** Exactly these have left the device since the last look. */
const expectSent = (...modes: RobotMode[]) => {
  const requests = cloud.match(`${url}/SetMode`);
  expect(requests.map(({ request }) => JSON.parse(request.body as string).Mode)).toEqual(modes);
  return requests;
};
/**
 * Needs an open poll and throws if there is none, so each report also checks that the cloud was
 * asked.
 */
const report = (ActionId: number, Status: ActionStatus) => polls()[0].flush({ ActionId, Status });
/** The robot's log, which is asked about each new number. */
const answerLog = (...entries: [Id: number, mode: RobotMode][]) =>
  cloud
    .expectOne(`${url}/GetLastActions/VL1`)
    .flush(entries.map(([Id, mode]) => ({ Id, Configuration: JSON.stringify({ mode }) })));
/**
 * The number -1 with the status None means that a command was given here but its number in the
 * cloud is not known yet.
 */
const shown = () => {
  const { Mode, ActionId, Status } = commands.of('VL1') ?? {};
  return [Mode, ActionId, Status];
};

it('waits for a slow answer, tries again after a failure, and asks only while the robot is online', async () => {
  actions.setActionTimerFor(robot);
  await pass(12);
  // In 12 s there would be room for two more polls, but none goes out while the first is
  // unanswered.
  const [slow, ...others] = polls();
  expect(others).toEqual([]);
  slow.flush({ ActionId: 4, Status: Pending });
  answerLog();
  expect(shown()).toEqual(['', 4, Pending]);
  // The next question is there 3 s after the slow answer, at 15 s, so the 5 s don't count from the
  // answer. After the failure at 15 s it takes the full 5 s, to 20 s.
  await pass(3);
  polls()[0].flush(null, { status: 404, statusText: 'none' });
  await pass(4.9);
  expect(polls()).toEqual([]);
  await pass(0.1);
  expect(polls()).toHaveLength(1);
  // The poll counted just now stays unanswered, so the report further down needs one that is sent
  // after this call.
  actions.setActionTimerFor(robot);
  robot.IsOnline = false;
  await pass(5);
  // The robot can't tell the end of what it has never fetched.
  report(4, PickupTimeout);
  expect(told).toEqual(["Command cancelled: robot didn't answer"]);
  await pass(30);
  expect(polls()).toEqual([]);
  robot.IsOnline = true;
  await pass(5);
  expect(polls()).toHaveLength(1);

  // Behind a window nobody would hear of its end.
  robot.IsOnline = false;
  actions.stopActionTimer();
  robot.IsOnline = true;
  await pass(20);
  expect(polls()).toEqual([]);
});

it('does not follow a robot that takes no commands, or when nobody listens', async () => {
  actions.setActionTimerFor(Object.assign(robot, { DataProfile: DataProfile.Offline }));
  await pass(20);
  listening.unsubscribe();
  actions.setActionTimerFor(Object.assign(robot, { DataProfile: DataProfile.Premium }));
  await pass(20);
  expect(polls()).toEqual([]);
});

it('hears nothing of a command without a network', async () => {
  actions.setActionTimerFor(robot);
  context.ConnectivityIsEnabled = false;
  await pass(10);
  expect(told).toEqual([]);
});

it('sends commands in their order, and the end of the one before is never the end of the next', async () => {
  actions.setActionTimerFor(robot);
  give('work');
  // The command is held back until the cloud has named the last number. With 3 known as its
  // forerunner, a later Done for 3 can't be taken for the end of 'work'.
  report(3, Done);
  const [first] = expectSent('work');
  await pass(0.5);
  actions.askAhead('VL1');
  give('chargeAndStay');
  await pass(4);
  // What was asked for before the answer may be old by then.
  report(3, Done);
  expectSent();
  // Only this answer opens the way: a fresh question goes out, its 4 becomes the forerunner, and
  // then the second command is sent.
  first.flush({});
  report(4, Pending);
  const [second] = expectSent('chargeAndStay');
  await pass(5);
  expect(polls()).toEqual([]);
  second.flush({});

  await pass(5);
  // 4 was the number before 'chargeAndStay', so its cancellation belongs to 'work' and leaves the
  // newer command waiting for a number of its own.
  report(4, Cancelled);
  expect(shown()).toEqual(['chargeAndStay', -1, ActionStatus.None]);
  await pass(5);
  report(5, Sending);
  answerLog([5, 'chargeAndStay'], [4, 'work']);
  await pass(5);
  report(5, Done);
  await pass(5);
  // The same end is reported twice, yet only one toast may come of it.
  report(5, Done);
  expect(told).toEqual(['Command successful']);
  await pass(5);
  expect(commands.of('VL1')).toBeNull();
});

it('holds no command back for more than 5 s, and then reads in the log which of two the robot follows', async () => {
  actions.setActionTimerFor(robot);
  give('work');
  report(3, Done);
  const [first] = expectSent('work');
  await pass(1);
  give('chargeAndStay');
  // The 5 s count from the second command, given at 1 s: at 5.9 s it is still held, at 6 s it goes
  // although the first has no answer.
  await pass(4.9);
  expectSent();
  await pass(0.1);
  const [second] = expectSent('chargeAndStay');
  second.flush({});

  await pass(5);
  report(4, Pending);
  answerLog([4, 'chargeAndStay']);
  expect(shown()).toEqual(['chargeAndStay', 4, Pending]);
  // The first command is taken late and gets the higher number, 5, so the robot ends up following
  // 'work' although it was given before the other.
  first.flush({});
  await pass(5);
  report(5, Pending);
  answerLog([5, 'work'], [4, 'chargeAndStay']);
  expect(shown()).toEqual(['work', 5, Pending]);
  expect(told).toEqual(['This robot has got another command']);
});

it('never takes the command of a colleague for the one that was given here', async () => {
  actions.setActionTimerFor(robot);
  actions.askAhead('VL1');
  report(3, Done);
  // He gives one and sees it end while the question is still open here.
  await pass(5);
  report(4, Done);
  give('work');
  // No further question is needed, as the 4 has just come in. It becomes the forerunner in place
  // of 3, so the repeated Done for 4 below says nothing about 'work'.
  expectSent('work')[0].flush({});
  await pass(5);
  report(4, Done);
  expect(shown()).toEqual(['work', -1, ActionStatus.None]);

  // And one just after this.
  await pass(5);
  report(6, Done);
  // The log gives 5 to 'work' and 6 to another mode, so the Done for 6 must not be told as a
  // success of 'work'.
  answerLog([6, 'chargeAndStay'], [5, 'work']);
  expect(told).toEqual(['This robot has got another command']);
});

it('knows that a command without an answer may arrive after the next one', async () => {
  actions.setActionTimerFor(robot);
  give('work');
  report(3, Done);
  const [lost] = expectSent('work');
  give('chargeAndStay');
  lost.error(new ProgressEvent('error'));
  report(3, Done);
  expectSent('chargeAndStay')[0].flush({});
  await pass(5);
  report(5, Pending);
  // Without the log 5 could be either command, so the number is not taken over. The next report of
  // 5 has to ask the log again.
  cloud.expectOne(`${url}/GetLastActions/VL1`).flush(null, { status: 500, statusText: 'none' });
  expect(shown()).toEqual(['chargeAndStay', -1, ActionStatus.None]);
  await pass(5);
  report(5, Pending);
  answerLog([5, 'work'], [4, 'chargeAndStay']);
  expect(shown()).toEqual(['work', 5, Pending]);
});

it('takes nothing that is over for a command sent just now, although the cloud could not be asked before', async () => {
  actions.setActionTimerFor(robot);
  give('work');
  polls()[0].flush(null, { status: 404, statusText: 'none' });
  expectSent('work')[0].flush({});
  // With the forerunner unknown, a Done for 3 may be older than the command, so it is neither told
  // nor taken over. Only 4, which is still pending, is matched with 'work'.
  for (const status of [Done, Done, Pending]) {
    await pass(5);
    report(status === Done ? 3 : 4, status);
  }
  answerLog([4, 'work']);
  expect(shown()).toEqual(['work', 4, Pending]);
  expect(told).toEqual([]);
});

it.each([
  ['has never heard of', 3, 'reports nothing'],
  ['has ended while nobody looked, and whose forerunner is unknown', null, 'Command successful'],
])('leaves nobody waiting for a command that the cloud %s', async (_case, before, said) => {
  give('work');
  if (before) report(before, Done);
  else polls()[0].flush(null, { status: 404, statusText: 'none' });
  expectSent('work')[0].flush({});
  await pass(60);
  actions.setActionTimerFor(robot);
  await pass(5);
  // In the first case 3 is still the number from before the command, so after a minute the wait
  // ends without a result. In the second the log has to show that 4 was 'work' before its success
  // is told.
  report(before ?? 4, Done);
  if (!before) answerLog([4, 'work']);
  expect(told).toEqual([expect.stringContaining(said)]);
  await pass(10);
  expect(commands.of('VL1')).toBeNull();
});

it.each([
  ['taken', 'reports nothing'],
  ['perhaps not taken', 'Nobody knows'],
])(
  'ends the wait for a command that was %s by a cloud that knows of none at all',
  async (what, said) => {
    actions.setActionTimerFor(robot);
    give('work');
    polls()[0].flush(null);
    const [sent] = expectSent('work');
    if (what === 'taken') sent.flush({});
    else sent.error(new ProgressEvent('error'));
    for (let seconds = 0; seconds < 60; seconds += 5) {
      await pass(5);
      // The answer null means that no command is known. A round without an open poll is passed
      // over.
      polls()[0]?.flush(null);
    }
    // Exactly one toast: whoever has already read that nobody knows is not told again when the
    // wait ends.
    expect(told).toEqual([expect.stringContaining(said)]);
    expect(commands.of('VL1')).toBeNull();
  },
);

it('tells a refusal on every page, and after a lost answer shows what the cloud then reports', async () => {
  actions.setActionTimerFor(robot);
  for (const onScreen of [true, false]) {
    if (!onScreen) listening.unsubscribe();
    give('work');
    report(3, Done);
    expectSent('work')[0].flush('Not now', { status: 409, statusText: 'refused' });
  }
  // The second refusal came while nobody listened, so its toast has to name the robot.
  expect(told).toEqual(['Not now', 'VL1: Not now']);

  listening = commands.changes.subscribe();
  // 3 is the number from before and says nothing about the lost command; 4 is new, and the log
  // then shows that the command arrived after all.
  for (const last of [3, 4]) {
    actions.setActionTimerFor(robot);
    give('work');
    report(3, Done);
    expectSent('work')[0].error(new ProgressEvent('error'));
    expect(told.pop()).toContain('Nobody knows');
    await pass(5);
    report(last, Sending);
  }
  answerLog([4, 'work']);
  expect(shown()).toEqual(['work', 4, Sending]);
});

it.each([
  ['refuses', Refused, ['VL1: Command refused by the robot']],
  // Nobody waits for it any more.
  ['does', Done, []],
])('tells who has gone on when the robot %s what it was told', async (_case, end, said) => {
  actions.setActionTimerFor(robot);
  give('work');
  report(3, Done);
  expectSent('work')[0].flush({});
  await pass(5);
  report(4, Sending);
  answerLog([4, 'work']);
  const leave = () => {
    listening.unsubscribe();
    actions.stopActionTimer();
  };
  leave();
  await pass(5);
  // The command is still asked about with no page open, because a refusal would have to be told.
  const [behind] = polls();
  // He looks in again: only one of the two questions may count.
  listening = commands.changes.subscribe();
  actions.setActionTimerFor(robot);
  expect(behind.cancelled).toBe(true);
  leave();

  // While this is set the polls rest, but the command is kept: they go on within 5 s once it is
  // cleared.
  context.sessionInfo.IsRobotAccess = true;
  await pass(20);
  expect(polls()).toEqual([]);
  context.sessionInfo.IsRobotAccess = false;
  await pass(5);
  report(4, end);
  await pass(20);
  expect(polls()).toEqual([]);
  expect(told).toEqual(said);
});

it('does not ask for ever about a command that a robot never ends, nor after its session', async () => {
  give('work');
  report(3, Done);
  expectSent('work')[0].flush({});
  let count = 0;
  for (; count < 1000; count++) {
    await pass(5);
    const [poll] = polls();
    if (!poll) break;
    poll.flush({ ActionId: 4, Status: Sending });
    if (!count) answerLog([4, 'work']);
  }
  // 360 answered polls at 5 s each make 30 minutes, after which the command is given up. The 1000
  // only keeps the loop from running for ever.
  expect(count).toBe(360);

  give('work');
  report(4, Sending);
  expectSent('work')[0].flush({});
  context.sessionInfo.Token = '';
  await pass(10);
  expect(polls()).toEqual([]);
});

it('says that a command has met the end of its session', async () => {
  give('work');
  report(3, Done);
  const [sent] = expectSent('work');
  // The 401 arrives after this, and the toast must still name the robot and the mode.
  commands.forget();
  sent.flush(null, { status: 401, statusText: 'ended' });
  await pass(1);
  expect(told).toEqual(['VL1: Work was not sent']);
});

it.each([
  ['the session ends', () => (context.sessionInfo.Token = '')],
  ['somebody leaves for a robot on site', () => actions.CancelPendingRequests()],
  ['the phone sleeps', () => vi.setSystemTime(Date.now() + 3_600_000)],
])('drops what still waits when %s, and says so', async (_case, leave) => {
  give('work');
  report(3, Done);
  expectSent('work');
  // 'work' has no answer yet, so this one has to wait and is what gets dropped.
  give('chargeAndStay');
  leave();
  // A held command goes after 5 s at the latest, so 10 s would have sent it if it were still
  // there. The sleep moves the clock by an hour without firing any timer.
  await pass(10);
  expectSent();
  expect(told).toEqual(['VL1: Charge & stay was not sent']);
});
