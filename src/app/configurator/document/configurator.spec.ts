/*
 * Drives the configurator component against a faked HTTP backend and a clock moved by hand, and
 * judges it by what a user would notice: dialogs, toasts, the busy caption, whether it closed, and
 * which requests leave. The tests play the cloud: start creates the component, loaded answers its
 * first reading, save answers the look at the cloud that precedes a SaveConfig, and the test
 * flushes what follows. The order matters, since a next request leaves only after the previous
 * answer and some fake time. Page, context and controller are renewed before each test, so hiding
 * the page or signing out stays within one test.
 */
import {
  HttpTestingController,
  provideHttpClientTesting,
  type TestRequest,
} from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { HttpService } from '@app/cloud/http/http-service';
import { provideCloud } from '@app/cloud/http/provide-cloud';
import {
  ApplicationContext,
  DialogService,
  RouterService,
  ToastsService,
  UnsavedEdits,
} from '@app/core';
import { RoleId } from '@app/model';
import { ConfigurationHandler } from '@app/config-model';
import { load, robotOf } from '@app/config-model/testing/loaded';
import { SavedOnSite } from '@app/robot-link';
import { PageLife, PageLifeSource } from '@app/platform/pages/page-life';
import { configurationDocuments, parameterDescriptors } from '@fixtures/configuration';
import { ConfiguratorComponent } from './configurator';

const HOUR = 3_600_000;

let cloud: HttpTestingController;
let context: ApplicationContext;
let page: PageLifeSource;

// The page is shown before anything is created, because a transfer holds its answer back while the
// page is covered. The session has a token and a connection, as tests that clear one of them rely
// on both being there at first. Of the roles only RD is granted, so RDRole can become true and
// TechnicianRole can't.
beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2027-05-14T10:00:00Z') });
  page = new PageLifeSource();
  page.show();
  TestBed.configureTestingModule({
    providers: [provideCloud(), provideHttpClientTesting(), { provide: PageLife, useValue: page }],
  });
  cloud = TestBed.inject(HttpTestingController);
  context = TestBed.inject(ApplicationContext);
  context.ConnectivityIsEnabled = true;
  context.sessionInfo.Token = '0f8fad5b-d9cb-469f-a165-70867728950e';
  vi.spyOn(context.sessionInfo, 'HasRoles', 'get').mockReturnValue(true);
  vi.spyOn(context.sessionInfo, 'hasRole').mockImplementation((role) => role === RoleId[RoleId.RD]);
});
// The module goes first: that destroys the fixtures while the clock is still the fake one, so a
// timer touched during teardown doesn't land on the real clock.
afterEach(() => {
  TestBed.resetTestingModule();
  vi.useRealTimers();
});

/**
 * The async variant also lets promises settle between timers. That's why pass(0) appears after so
 * many answers: no time is needed, but the awaits in the transfer have to run before the next
 * request exists.
 */
const pass = (time: number) => vi.advanceTimersByTimeAsync(time);
/**
 * Matching takes requests out of the controller's open list, so each one is handed out once: a
 * second call with the same path sees only what was asked since. Whoever needs a request later has
 * to keep it. Cancelled ones are left out, so an empty list means that nobody is waiting for such
 * an answer.
 */
const asked = (path: string) =>
  cloud.match(({ url }) => url.includes(path)).filter(({ cancelled }) => !cancelled);
const toasts = () => TestBed.inject(ToastsService).Collection.map(({ Message }) => Message);
/**
 * The dialogs as last reported by the subscription in start; it says nothing about a test before
 * start has been called.
 */
let open: readonly { message?: string; title?: string }[] = [];

/**
 * A finished answer of the cloud, dated one hour before the fake present at the moment of the
 * call. What is passed in wins over the defaults. With ConfigValidated true the reading ends here;
 * with false the transfer first asks how the writing to the robot went.
 */
const document = (more: object = {}) => ({
  IsError: false,
  IsInProgress: false,
  Data: configurationDocuments.Vantile(),
  Descriptors: parameterDescriptors,
  ConfigDateTime: new Date(Date.now() - HOUR).toISOString(),
  ConfigValidated: true,
  ...more,
});

/**
 * The subscriptions come before the robot is set, because setting it begins the reading and
 * nothing reported from then on may be missed. The number of closings is returned as a function,
 * so that a test reads it when it asks and not as it was at the start.
 */
function start() {
  const fixture = TestBed.createComponent(ConfiguratorComponent);
  const configurator = fixture.componentInstance;
  let closed = 0;
  configurator.OnCloseConfigurator.subscribe(() => closed++);
  TestBed.inject(DialogService).Stack$.subscribe((stack) => (open = stack));
  configurator.Robot = robotOf('Vantile');
  fixture.detectChanges();
  return { configurator, fixture, closed: () => closed };
}

async function loaded(more: { ConfigValidated?: boolean; ConfigDateTime?: string | null } = {}) {
  const started = start();
  asked('GetConfig')[0].flush(document(more));
  await pass(0);
  // A document the robot hasn't taken costs two more requests: the state of the writing, asked
  // without a pause, then the document again. The second answer is still false here, and the
  // transfer accepts it without another round, so the configurator gets to see a document with
  // ConfigValidated false.
  if (more.ConfigValidated === false) {
    asked('WriteOperation')[0].flush({ HasOperation: false, IsSuccess: true });
    await pass(0);
    asked('GetConfig')[0].flush(document(more));
  }
  await pass(100);
  return started;
}

/** What the cloud has is looked at before it gets anything. */
async function save(configurator: ConfiguratorComponent, present: object = document()) {
  // SendParameters first fetches what the cloud has now. By default that is the same document as
  // the one loaded, so no question comes up and SaveConfig is waiting when this returns. With a
  // different one a dialog may be open instead, and no SaveConfig has been made.
  configurator.SendParameters();
  asked('GetConfig')[0].flush(present);
  await pass(0);
}

/**
 * Negative hours give a date in the future: hoursAgo(-1) is one hour later than a change on site
 * noted now.
 */
const hoursAgo = (hours: number) => ({
  ConfigDateTime: new Date(Date.now() - hours * HOUR).toISOString(),
});

const changeOnSite = () => TestBed.inject(SavedOnSite).note('VL900412');

// The documents are given as functions because the table is built before beforeEach has run: dates
// must come from the fake clock, and the note of a change on site needs the injector of the
// running test. The limit for age lies between the rows: 47 hours bring no question, 48 bring one
// that says 2 days. Two reasons at once have to share a single dialog, parted by an empty line,
// hence one pattern for both.
it.each([
  ['47 hours old', () => hoursAgo(47), []],
  ['older than a change on site', () => (changeOnSite(), hoursAgo(1)), [/changed this robot on s/]],
  [
    'older than a change on site, and never taken by the robot',
    () => (changeOnSite(), { ...hoursAgo(1), ConfigValidated: false }),
    [/changed this robot on s.*\n\n.*has not reached/],
  ],
  ['newer than a change on site', () => (changeOnSite(), hoursAgo(-1)), []],
  ['48 hours old', () => hoursAgo(48), [/configured 2 days ago/]],
  ['without a date', () => ({ ConfigDateTime: null }), []],
  ['never taken by the robot', () => ({ ConfigValidated: false }), [/not been sent successfully/]],
])('warns of a document that may not be the robot’s own: %s', async (_, more, questions) => {
  await loaded(more());
  expect(open.map(({ message }) => message)).toEqual(
    questions.map((text) => expect.stringMatching(text)),
  );
});

it('asks how the reading goes, 2 s after each answer, and fetches what was read', async () => {
  const { configurator } = start();
  asked('GetConfig')[0].flush({ IsError: false, IsInProgress: true, Message: 'Reading' });
  const captions: unknown[] = [];
  // Whenever nobody waited, undefined would join the captions and spoil the set compared below. So
  // the comparison proves that the wait had no gap between the first answer, the questions about
  // the operation and the final fetch.
  context.IsBusy.subscribe((waiting) => captions.push(waiting?.caption));
  await pass(249);
  expect(asked('ReadOperation')).toEqual([]);
  await pass(1);
  const [slow] = asked('ReadOperation');
  // The pause runs from the answer, not from the question. Asked at 250 ms and answered at 5250,
  // the next question is due at 7250; a fixed interval would have piled up two more during the
  // slow answer.
  await pass(5000);
  expect(asked('ReadOperation')).toEqual([]);
  slow.flush({ HasOperation: true, IsSuccess: false, Message: null });
  await pass(1999);
  expect(asked('ReadOperation')).toEqual([]);
  await pass(1);
  // Whoever waits has a caption and a way out until the end.
  expect(new Set(captions)).toEqual(new Set(["Downloading Robot's Configuration", 'Reading']));
  expect(context.IsBusy.value?.cancel).toBeDefined();
  asked('ReadOperation')[0].flush({ HasOperation: false, IsSuccess: true });
  await pass(0);
  const [fetch] = asked('GetConfig');
  // The robot has just been read, so the cloud's copy is fetched without asking for another
  // reading; with reload=true the robot would be troubled again.
  expect(fetch.request.urlWithParams).toContain('reload=false');
  fetch.flush(document());
  await pass(100);
  expect(configurator.ConfigSet).toBe(true);
  expect(context.IsBusy.value).toBeNull();
});

it('takes an empty answer for no word, and can be asked to read again', async () => {
  const { configurator, closed } = start();
  asked('GetConfig')[0].flush({ IsError: false, IsInProgress: true });
  await pass(250);
  // An object without IsSuccess can't pass for a finished reading: the transfer fails with NotRead
  // and doesn't fetch the document again. The user gets one toast, the wait ends, and the
  // configurator stays open with noDataFound set.
  asked('ReadOperation')[0].flush({});
  await pass(1000);
  expect(toasts()).toHaveLength(1);
  expect([configurator.noDataFound, context.IsBusy.value, closed()]).toEqual([true, null, 0]);
  configurator.LoadParameters(true);
  asked('GetConfig')[0].flush(document());
  await pass(100);
  expect([configurator.noDataFound, configurator.ConfigSet]).toEqual([false, true]);
});

// Each row ends a second reading in another way, and only the cancelled one is silent: it gives
// null, whereas the others carry a reason. The last row gets through the operation and fails at
// the fetch, where IsError ends the loop. In all of them the document already on screen must
// survive, which the save at the end proves by the name and the height in its body.
it.each<[string, () => unknown, string[]]>([
  [
    'robot is offline',
    () =>
      asked('ReadOperation')[0].flush({ HasOperation: false, IsSuccess: false, Message: 'Off' }),
    ['Off'],
  ],
  [
    'reading is lost sight of',
    () => asked('ReadOperation')[0].flush(null, { status: 500, statusText: 'Broken' }),
    [expect.stringMatching(/ReadStatus/)],
  ],
  ['reading is cancelled', () => context.IsBusy.value?.cancel?.(), []],
  [
    'cloud has nothing of it',
    async () => {
      asked('ReadOperation')[0].flush({ HasOperation: false, IsSuccess: true });
      await pass(0);
      asked('GetConfig')[0].flush({ IsError: true, IsInProgress: false, Message: 'Lost' });
    },
    ['Lost'],
  ],
])('keeps the document with its edits when the %s', async (_, end, told) => {
  const { configurator, closed } = await loaded();
  configurator.RobotName.Data = 'Polo field';
  configurator.configData!.Parcels[0].CuttingHeight = 70;
  configurator.LoadParameters(true);
  asked('GetConfig')[0].flush({ IsError: false, IsInProgress: true });
  await pass(250);
  await end();
  await pass(1000);
  expect([toasts(), closed(), open.length]).toEqual([told, 0, 0]);
  await save(configurator);
  const sent = asked('SaveConfig')[0].request.body as string;
  expect(sent).toMatch(/"RobotName":"Polo field"/);
  expect(sent).toMatch(/"CuttingHeight":70/);
});

it('warns again of a document older than a change on site when the robot sends no other', async () => {
  changeOnSite();
  await loaded();
  const warning = [expect.stringMatching(/changed this robot on s/)];
  expect(open.map(({ message }) => message)).toEqual(warning);
  // The dialog's answer leads to LoadParameters(true), the same way as reading again by hand.
  // Since that fails, the old document stays on the screen and its warning is still true, so it
  // has to come back beside the toast.
  TestBed.inject(DialogService).answer('Load from robot');
  await pass(0);
  expect(open).toEqual([]);
  asked('GetConfig')[0].flush({ IsError: false, IsInProgress: true });
  await pass(250);
  asked('ReadOperation')[0].flush({ HasOperation: false, IsSuccess: false, Message: 'Off' });
  await pass(1000);
  expect([toasts(), open.map(({ message }) => message)]).toEqual([['Off'], warning]);
});

it('keeps nothing of a document that could not be read', async () => {
  const { configurator } = start();
  const broken = configurationDocuments.Vantile();
  broken.NavigationProfileInstance.UserParameters.Stations = 'none' as never;
  asked('GetConfig')[0].flush(document({ Data: broken }));
  await pass(100);
  expect(open[0].title).toBe('Error while reading configuration data');
  expect(configurator.ConfigSet).toBe(false);
  configurator.LoadParameters(true);
  const small = configurationDocuments.Vantile();
  // A document without DefinedPaths shows whether the failed one left anything behind: paths taken
  // over from it would turn up in configData here.
  delete small.NavigationProfileInstance.UserParameters.DefinedPaths;
  asked('GetConfig')[0].flush(document({ Data: small }));
  await pass(100);
  expect(configurator.ConfigSet).toBe(true);
  expect(configurator.configData!.DefinedPaths).toBeUndefined();
});

it('has nothing to ask about what the cloud has stored without troubling the robot', async () => {
  const { configurator, closed } = await loaded();
  configurator.RobotName.Data = 'Polo field';
  configurator.Close();
  await pass(0);
  expect(open[0].message).toMatch(/Robot Name: Polo field$/);
  TestBed.inject(DialogService).cancel();

  await save(configurator);
  // IsInProgress false means the cloud has stored the document but isn't handing it to the robot.
  // So no WriteOperation is asked for, the configurator stays open and IsValidated becomes false,
  // while the stored name no longer counts as an unsent edit.
  asked('SaveConfig')[0].flush({ IsError: false, IsInProgress: false, Message: 'Stored' });
  await pass(1000);
  expect([closed(), configurator.configData!.IsValidated]).toEqual([0, false]);
  configurator.Close();
  await pass(0);
  expect([closed(), open.length]).toEqual([1, 0]);
});

/**
 * The changes named in the topmost question of the stack, one per bullet. Undefined means that no
 * dialog is open, which some tables below use as their expected value.
 */
const lines = () => open[0]?.message?.split('\n').filter((line) => line.includes('•'));
const inProgress = { IsError: false, IsInProgress: true, Message: 'Stored' };

/**
 * Only the name, and what others adds, differ from the default document; more changes the answer
 * around it, such as ConfigValidated.
 */
const named = (RobotName: string, more: object = {}, others: object = {}) => {
  const Data = configurationDocuments.Vantile();
  Object.assign(Data.NavigationProfileInstance.UserParameters, { RobotName, ...others });
  return document({ Data, ...more });
};

it('closes when the robot has taken everything, and stays with what was edited meanwhile', async () => {
  const { configurator, closed } = await loaded();
  const send = async (present: object, name: string, meanwhile = () => {}) => {
    configurator.RobotName.Data = name;
    await save(configurator, present);
    asked('SaveConfig')[0].flush(inProgress);
    meanwhile();
    await pass(2000);
    asked('WriteOperation')[0].flush({ HasOperation: true, IsSuccess: false });
    expect(context.IsBusy.value).toMatchObject({
      caption: "Uploading robots's configuration",
      label: 'Leave',
    });
    await pass(2000);
    asked('WriteOperation')[0].flush({ HasOperation: false, IsSuccess: true });
    await pass(1000);
  };
  // The name is changed between the cloud's answer and the robot's. What arrived is Polo field, so
  // Cricket field is an edit nobody has sent: the configurator must not close by itself, and Close
  // has to name just this one change.
  await send(document(), 'Polo field', () => (configurator.RobotName.Data = 'Cricket field'));
  expect([closed(), open.length]).toEqual([0, 0]);
  configurator.Close();
  await pass(0);
  expect(lines()).toEqual([' • Robot Name: Cricket field']);
  TestBed.inject(DialogService).cancel();
  // What this screen has sent itself is nobody else's change.
  await send(named('Polo field'), 'Cricket field');
  expect(closed()).toBe(1);
});

it('asks before it replaces what somebody else has stored, and sends nothing unasked', async () => {
  const { configurator } = await loaded();
  configurator.configData!.Parcels[0].CuttingHeight = 70;
  const theirs = named('Theirs');
  await save(configurator, theirs);
  expect(lines()).toEqual([' • Robot Name: Theirs']);
  TestBed.inject(DialogService).answer('Cancel');
  await pass(0);
  expect(asked('SaveConfig')).toEqual([]);

  configurator.SendParameters();
  asked('GetConfig')[0].flush(null, { status: 500, statusText: 'Broken' });
  await pass(1000);
  expect([asked('SaveConfig'), toasts().at(-1)]).toEqual([
    [],
    'The cloud does not say what the robot has now. Nothing has been sent.',
  ]);

  await save(configurator, theirs);
  // Consent covers only what was shown. After Send the cloud is asked once more; the name Theirs
  // was agreed to, but the language is new, so a second question names the language alone. Only
  // when the next look shows nothing further does SaveConfig leave.
  TestBed.inject(DialogService).answer('Send');
  await pass(0);
  // Somebody has gone on meanwhile.
  asked('GetConfig')[0].flush(named('Theirs', {}, { Culture: 'fr' }));
  await pass(0);
  expect([asked('SaveConfig'), lines()]).toEqual([[], [' • Language: Français']]);
  TestBed.inject(DialogService).answer('Send');
  await pass(0);
  asked('GetConfig')[0].flush(named('Theirs', {}, { Culture: 'fr' }));
  await pass(0);
  expect(asked('SaveConfig')).toHaveLength(1);
});

it('finds out what became of a document whose answer was lost, and never sends it twice', async () => {
  const { configurator, closed } = await loaded();
  configurator.RobotName.Data = 'Polo field';
  await save(configurator);
  // Without an answer to SaveConfig the document may have been stored or not, so the cloud is
  // asked what it has. It holds Polo field, not yet taken by the robot, and so the writing is
  // followed as if the answer had come: a running operation, 2 s later its end, then the validated
  // document, which closes the configurator.
  asked('SaveConfig')[0].error(new ProgressEvent('error'));
  await pass(0);
  const stored = { ConfigValidated: false };
  asked('GetConfig')[0].flush(named('Polo field', stored));
  await pass(0);
  asked('WriteOperation')[0].flush({ HasOperation: true, IsSuccess: false });
  await pass(0);
  expect(context.IsBusy.value?.caption).toMatch(/still being sent/);
  await pass(2000);
  asked('WriteOperation')[0].flush({ HasOperation: false, IsSuccess: true });
  await pass(0);
  asked('GetConfig')[0].flush(named('Polo field'));
  await pass(1000);
  expect([asked('SaveConfig'), closed(), open.length]).toEqual([[], 1, 0]);
  expect(toasts()).toEqual(['configurator.messages.successfullySentToRobot']);
});

it('neither calls a document lost nor sends it again while nobody knows whether the robot has it', async () => {
  const { configurator } = await loaded();
  configurator.RobotName.Data = 'Polo field';
  // Somebody else has changed what this screen doesn't show.
  const stored = named('Polo field', { ConfigValidated: false });
  const before = document();
  for (const { Data } of [before, stored]) Object.assign(Data, { Remark: 'Theirs' });
  const answerWithoutStatus = async () => {
    asked('GetConfig')[0].flush(stored);
    await pass(0);
    // When the state of the writing can't be had, the transfer turns ConfigValidated from false
    // into undefined: neither taken nor refused. That has to lead to the one toast about the
    // missing status and not to a question, and the second attempt below must recognise its own
    // document in the cloud and send nothing.
    asked('WriteOperation')[0].flush(null, { status: 500, statusText: 'Broken' });
    await pass(0);
  };
  await save(configurator, before);
  asked('SaveConfig')[0].error(new ProgressEvent('error'));
  await pass(0);
  await answerWithoutStatus();
  await pass(1000);
  expect([open.length, toasts()]).toEqual([0, ['configurator.messages.cannotGetWriteStatus']]);

  configurator.SendParameters();
  await answerWithoutStatus();
  expect([asked('SaveConfig'), open.length]).toEqual([[], 0]);
});

it('keeps what others have added and nobody can lose knowingly, also with the save after the next', async () => {
  const { configurator } = start();
  const read = document();
  const user = read.Data.NavigationProfileInstance.UserParameters;
  // The document on screen lacks the zones that the cloud has when saving. The user can't have
  // deleted what he never saw, so the zones must go out with his change, just like the Remark.
  delete user.GpsNoGoZones;
  asked('GetConfig')[0].flush(read);
  await pass(100);

  let present: object = document({ Data: { ...document().Data, Remark: 'Theirs' } });
  // The second round takes the body sent in the first as the cloud's present state. It fails if
  // the configurator remembers only its own edit after a save: the zones and the Remark would then
  // be lost, or be asked about.
  for (const name of ['Polo field', 'Cricket field']) {
    configurator.RobotName.Data = name;
    await save(configurator, present);
    expect(open).toEqual([]);
    const [request] = asked('SaveConfig');
    const sent = request.request.body as string;
    expect(sent).toContain('Theirs');
    expect(sent).toMatch(/"GpsNoGoZones":\[\{/);
    request.flush({ IsError: false, IsInProgress: false, Message: 'Stored' });
    await pass(0);
    present = document({ Data: JSON.parse(request.request.body as string) });
  }
});

it('can be left while the robot takes a document, without a question about that', async () => {
  const { configurator, closed } = await loaded();
  configurator.RobotName.Data = 'Polo field';
  await save(configurator);
  const [sent] = asked('SaveConfig');
  // Cancelling ends the waiting, not the writing: the page closes at once and the busy state is
  // gone, yet the SaveConfig request is still alive.
  context.IsBusy.value?.cancel?.();
  expect([closed(), open.length, context.IsBusy.value, sent.cancelled]).toEqual([
    1,
    0,
    null,
    false,
  ]);
  // Whoever signs out then doesn't read that it has failed: nobody knows.
  TestBed.inject(HttpService).CancelPendingRequests();
  context.sessionInfo.Token = '';
  await pass(100);
  expect(toasts()).toEqual([]);
});

// In a row, name is what the cloud returns when the robot is opened again, told the toasts about
// the first sending, and asks the question when the cloud then turns out to have Polo field. A
// document that may still arrive is remembered as this user's own, so its late arrival raises no
// question. After a refusal, or when the session has ended, the same name counts as somebody
// else's change.
it.each<[string, (sent: TestRequest) => void, name: string, told: unknown[], asks?: string[]]>([
  ['was stored', (sent) => sent.flush({ ...inProgress, IsInProgress: false }), 'Polo field', []],
  [
    'was refused',
    (sent) => sent.flush({ ...inProgress, IsError: true, Message: null }),
    'Laeken Park South',
    [expect.stringMatching(/^VL900412: .*savingError/)],
    [' • Robot Name: Polo field'],
  ],
  [
    // It may come late, and is nobody else's change.
    'may still come',
    (sent) => sent.error(new ProgressEvent('error')),
    'Laeken Park South',
    [expect.stringMatching(/^VL900412: The cloud has not answered/)],
  ],
  [
    'was dropped when somebody left for a robot on site',
    () => TestBed.inject(HttpService).CancelPendingRequests(),
    'Laeken Park South',
    [expect.stringMatching(/^VL900412: The cloud has not answered/)],
  ],
  [
    'went with its session',
    (sent) => {
      sent.error(new ProgressEvent('error'));
      context.sessionInfo.Token = '';
    },
    'Laeken Park South',
    [expect.stringMatching(/^VL900412: The cloud has not answered/)],
    [' • Robot Name: Polo field'],
  ],
])('waits for what its robot was sent before its page was left: it %s', async (...row) => {
  const [, answer, name, told, asks] = row;
  const left = await loaded();
  left.configurator.RobotName.Data = 'Polo field';
  await save(left.configurator);
  const [sent] = asked('SaveConfig');
  // Taken while the sending is still open, before the page is left. It resolves to true only where
  // no failure was told.
  const { arrival } = TestBed.inject(UnsavedEdits);
  context.IsBusy.value?.cancel?.();
  left.fixture.destroy();

  const { configurator } = start();
  await pass(1000);
  expect(asked('GetConfig')).toEqual([]);
  expect(context.IsBusy.value?.caption).toMatch(/still being sent/);
  answer(sent);
  await pass(100);
  expect(toasts()).toEqual(told);
  // Whoever is told of a failure has to stay for it.
  expect(await arrival).toBe(!told.length);
  asked('GetConfig')[0].flush(named(name));
  await pass(100);
  configurator.configData!.Parcels[0].CuttingHeight = 70;
  await save(configurator, named('Polo field'));
  expect(lines()).toEqual(asks);
});

describe('when the robot refuses a document, it tells', () => {
  const Message = 'The robot is offline.';
  const refuse = async () => {
    asked('WriteOperation')[0].flush({ HasOperation: false, IsSuccess: false, Message });
    await pass(100);
  };
  // Stops 1 s after the cloud's answer. The tests add another second before they look for the
  // first question about the writing, which is out by 2 s. The toasts are emptied, so that what is
  // compared later came from the robot's answer alone.
  const sent = async () => {
    const started = await loaded();
    started.configurator.RobotName.Data = 'Polo field';
    await save(started.configurator);
    asked('SaveConfig')[0].flush(inProgress);
    await pass(1000);
    TestBed.inject(ToastsService).Collection = [];
    return started;
  };
  const leave = async ({ fixture }: Awaited<ReturnType<typeof sent>>) => {
    context.IsBusy.value?.cancel?.();
    fixture.destroy();
    await pass(100);
  };

  it('who has left, though there was no cloud in between, but not the next user', async () => {
    await leave(await sent());
    await pass(1000);
    asked('WriteOperation')[0].flush(null, { status: 500, statusText: 'Broken' });
    // In the Wi-Fi of a robot.
    context.ConnectivityIsEnabled = false;
    // Neither the failed question before nor an hour without a connection ends the watch: within
    // 20 s of the connection's return it asks again. Signing out, by contrast, ends it, as the
    // second half shows by a minute without any question.
    await pass(HOUR);
    context.ConnectivityIsEnabled = true;
    await pass(20_000);
    await refuse();
    expect(toasts()).toEqual([`VL900412: ${Message}`]);

    await leave(await sent());
    context.sessionInfo.Token = '';
    await pass(60_000);
    expect(asked('WriteOperation')).toEqual([]);
  });

  it('who has read that nobody knows, unless he reads the robot anew', async () => {
    const notTaken = named('Polo field', { ConfigValidated: false });
    const lose = async () => {
      const { fixture } = await sent();
      await pass(1000);
      asked('WriteOperation')[0].flush(null, { status: 500, statusText: 'Broken' });
      await pass(100);
      expect(toasts()).toEqual([expect.stringContaining('cannotGetWriteStatus')]);
      expect(context.IsBusy.value).toBeNull();
      fixture.destroy();
    };
    const readAnew = async () => {
      const started = start();
      await pass(0);
      asked('GetConfig')[0].flush(notTaken);
      await pass(0);
      return started;
    };
    const hear = async () => {
      await pass(5000);
      await refuse();
      expect(toasts()).toEqual([`VL900412: ${Message}`]);
    };
    await lose();
    await hear();

    await lose();
    const impatient = await readAnew();
    // Takes the question made by the reading out of the list without answering it, so that refuse
    // later finds the one from the watch. The reading is then left before it has a result, so the
    // matter isn't settled and the refusal must still be told.
    asked('WriteOperation');
    await leave(impatient);
    await hear();

    await lose();
    await readAnew();
    await refuse();
    // This reading is carried to its end. ConfigValidated is a plain false, which settles what was
    // sent: the user learns of it by the one dialog, the watch stops asking, and no toast repeats
    // the news.
    asked('GetConfig')[0].flush(notTaken);
    await pass(10_000);
    expect([toasts(), open.length, asked('WriteOperation')]).toEqual([[], 1, []]);
  });

  it('who has come back by a question alone', async () => {
    await leave(await sent());
    start();
    await pass(1000);
    await refuse();
    asked('GetConfig')[0].flush(named('Polo field', { ConfigValidated: false }));
    await pass(0);
    // The first refusal answers the sending that the new reading waits for. The document fetched
    // next is still not taken, so the reading asks about the operation itself and is refused a
    // second time. Two refusals, but only one dialog and no toast.
    await refuse();
    asked('GetConfig')[0].flush(named('Polo field', { ConfigValidated: false }));
    await pass(100);
    expect([toasts(), open.length]).toEqual([[], 1]);
  });

  it('nobody who comes back from another robot without a network: he is not kept waiting', async () => {
    await sent();
    page.hide();
    context.ConnectivityIsEnabled = false;
    await pass(20_000);
    // After 20 s without a network the wait is still on when the page comes back; 10 s later it
    // must be over, although no answer has come.
    page.show();
    expect(context.IsBusy.value).not.toBeNull();
    await pass(10_000);
    expect(context.IsBusy.value).toBeNull();
  });

  it('who looks at another robot by naming the first one, which tells the rest when it is back', async () => {
    const { configurator } = await sent();
    page.hide();
    await pass(1000);
    await refuse();
    expect(toasts()).toEqual([`VL900412: ${Message}`]);
    // While the page was covered, the transfer kept its result back and only the toast with the
    // serial number appeared. Showing the page releases the result: the message comes again
    // without the number, and the document is marked as not validated.
    page.show();
    await pass(100);
    expect([toasts().at(-1), configurator.configData!.IsValidated]).toEqual([Message, false]);
  });
});

it('asks nothing about a robot while another one is on screen', async () => {
  start();
  page.hide();
  // At 48 hours the document is old enough for a question. The answer arrives under the covered
  // page and is held until the page is shown, so the dialog may not open above the other robot.
  asked('GetConfig')[0].flush(document(hoursAgo(48)));
  await pass(1000);
  expect(open).toEqual([]);
  page.show();
  await pass(100);
  expect(open).toHaveLength(1);
});

it.each([
  [
    'may have arrived',
    async () => {
      asked('SaveConfig')[0].flush(inProgress);
      await pass(2000);
      asked('WriteOperation')[0].flush(null, { status: 500, statusText: 'Broken' });
    },
    [' • Robot Name: Lawn'],
  ],
  [
    'was refused',
    async () => asked('SaveConfig')[0].flush({ ...inProgress, IsError: true }),
    undefined,
  ],
])('asks about an edit that was taken back when it %s', async (_, answer, expected) => {
  const { configurator, closed } = await loaded();
  // Makes Lawn the stored name without a save: field and document get it, and AcceptStored takes
  // the result as the state that edits are compared with. Going back from Polo field to Lawn is
  // then no edit if the robot's refusal is known, but is one if Polo field may have arrived, since
  // the robot could have that name now.
  configurator.configData!.Infos.RobotName = configurator.RobotName.Data = 'Lawn';
  configurator.configurationHandler!.AcceptStored(
    configurator.configurationHandler!.GetConfig(configurator.configData!)!.Data,
  );
  configurator.RobotName.Data = 'Polo field';
  await save(configurator, named('Lawn'));
  await answer();
  await pass(0);
  configurator.Close();
  await pass(0);
  expect(lines()).toEqual([' • Robot Name: Polo field']);
  TestBed.inject(DialogService).cancel();
  await pass(0);
  configurator.RobotName.Data = 'Lawn';
  configurator.Close();
  await pass(0);
  expect(lines()).toEqual(expected);
  expect(closed()).toBe(expected ? 0 : 1);
});

it('has its edits still when another robot was configured on top of it', async () => {
  const { configurator } = await loaded();
  configurator.configData!.Parcels[0].Percentage = 31;
  page.hide();
  // Loading another robot puts a different handler in the shared place that GetInstance reads.
  // Once the page is shown again, that place must hold this configurator's own handler, or edits
  // made here would meet the other robot's document.
  load('Lumbra');
  page.show();
  expect(ConfigurationHandler.GetInstance()).toBe(configurator.configurationHandler);
  expect(configurator.configData!.Parcels[0].Percentage).toBe(31);
});

it('opens no week when its page is left at the same moment', async () => {
  const { configurator } = await loaded();
  const week = vi
    .spyOn(TestBed.inject(RouterService), 'navigateToRobotConfigurationScheduler')
    .mockResolvedValue(true);
  configurator.EditMode = true;
  configurator.setSchedulerFor();
  await pass(50);
  expect(week).toHaveBeenCalledOnce();
  // The navigation waits 50 ms and looks at the page only then. Hiding it within that time has to
  // stop the call, so the count stays at the one from before.
  configurator.setSchedulerFor();
  page.hide();
  await pass(50);
  expect(week).toHaveBeenCalledOnce();
});
