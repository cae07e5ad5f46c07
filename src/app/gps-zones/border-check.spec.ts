/*
 * Drives the border check page with the test speaking both as the robot, through a fake MQTT
 * client, and as the user. `openPage` connects the link, shows the page and hands out helpers that
 * share that one client, page and dialog stack. A typical test calls `begin` to bring a check
 * under way, feeds in further words and replies, and then compares the open questions, the toasts
 * and the requests sent. Time is faked, so nothing the robot says has an effect on the page's
 * state until a helper moves the clock on.
 */
import { TestBed } from '@angular/core/testing';
import { ConfigurationHandler } from '@app/config-model';
import { load } from '@app/config-model/testing/loaded';
import { ApplicationContext, DialogService, ToastsService } from '@app/core';
import { BorderCheckAction, ConnectivityTypes } from '@app/model';
import { Mqtt } from '@app/platform';
import { FakeMqtt } from '@app/platform/testing/fake-mqtt';
import { MqttRobotService, RobotDirectLinkService, SavedOnSite } from '@app/robot-link';
import { RobotBorderCheckComponent } from './border-check';

const REQUEST = 'brain/api/v1/bordercheck';
const { START, STOP } = BorderCheckAction;
const verified = 'The robot has successfuly verified the gps zone Flower bed';
const ended = 'The check of Flower bed was ended before its border was verified.';
/**
 * What the page makes of the word `Fail/12`: the part after the slash ends up in the message.
 */
const failed = 'The robot cannot continue! 12';

/** The page with the test as robot and as person. */
async function openPage() {
  const mqtt = new FakeMqtt();
  TestBed.configureTestingModule({ providers: [{ provide: Mqtt, useValue: mqtt }] });
  load('Vantile');
  const context = TestBed.inject(ApplicationContext);
  context.ConnectivityTypeBS.next(ConnectivityTypes.wifi);
  // Must be set before the component is created, which reads its roles when shown. With neither RD
  // nor Technician, `onOpenBorderDetails` returns early and no panel would open.
  vi.spyOn(context.sessionInfo, 'hasRole').mockImplementation((role) => role === 'Technician');
  const link = TestBed.inject(MqttRobotService);
  link.initService();
  link.setupMqtt();
  link['connect']();
  const { client } = mqtt;
  client.open();
  const service = TestBed.inject(RobotDirectLinkService);
  const { SerialNumber } = ConfigurationHandler.GetInstance().GetRobot()!;
  // Until the robot has given its serial number, START is held back and only STOP goes out, so
  // `begin` depends on this line.
  client.say('brain/info/serialnr', SerialNumber);
  // Calls back at once, so that `onQuit` emits `Close` without a real reload.
  const reload = vi
    .spyOn(service, 'reloadConfiguration')
    .mockImplementation((done) => done?.(true));
  const toasts = vi.spyOn(TestBed.inject(ToastsService), 'AddMessage');
  const dialogs = TestBed.inject(DialogService);
  let questions: string[] = [];
  // The list is replaced whenever the stack changes, so `asked` gives the questions open now, not
  // those that were withdrawn or answered.
  dialogs.Stack$.subscribe((stack) => (questions = stack.map(({ title }) => title!)));

  const fixture = TestBed.createComponent(RobotBorderCheckComponent);
  const page = fixture.componentInstance;
  const closed = vi.fn();
  page.Close.subscribe(closed);
  // The default of 100 ms outlasts the 50 ms for which the component waits for a burst of words to
  // settle. The second rendering shows what the timers and promises have changed.
  const pass = async (ms = 100) => {
    fixture.detectChanges();
    await vi.advanceTimersByTimeAsync(ms);
    fixture.detectChanges();
  };
  await pass();
  const robot = {
    // Gives every word its own 100 ms. Said in one go, all but the last would be dropped as a
    // burst.
    says: async (...words: string[]) => {
      for (const word of words) {
        client.say('state/brain/bordercheck', word);
        await pass();
      }
    },
    // The first wait lets the request go out, since there is nothing to answer before that. The
    // last one moves no clock and only lets the promises that hang on the reply run on.
    answers: async (word = 'SUCCES') => {
      await pass();
      client.answer(REQUEST, word);
      await pass(0);
    },
  };
  return {
    button: (name: string) =>
      [...(fixture.nativeElement as HTMLElement).querySelectorAll('button')].find(
        ({ textContent }) => textContent.trim() === name,
      ),
    client,
    closed,
    page,
    pass,
    reload,
    robot,
    answer: (label: string) => dialogs.answer(label),
    asked: () => questions,
    // Takes everything out of the client's list, other topics included, so a second call shows
    // only what was sent since the first. Some tests call it just for that.
    sent: () =>
      client.published
        .splice(0)
        .filter(({ topic }) => topic.startsWith(REQUEST))
        .map(({ payload }) =>
          typeof payload === 'string' ? payload : new TextDecoder().decode(payload),
        ),
    told: () => toasts.mock.calls.map(([toast]) => toast.Message),
    isNoted: () => TestBed.inject(SavedOnSite).isAfter('2020-01-01T00:00:00Z', SerialNumber),
    /** From the tap on the row to the robot on its way, unless it refuses. */
    async begin(name = 'Flower bed', refusal?: string) {
      const item = page.GPSItems.find(({ label }) => label === name)!;
      // Not awaited, because the promise stays open until the question is answered two lines
      // further down.
      void page.onSelectItemToBorderCheck(item);
      await pass(0);
      dialogs.answer('Ok');
      await pass(0);
      // Without a refusal this passes undefined, so the default `SUCCES` applies. The start itself
      // needs no tap here: it goes out once the panel is open.
      await robot.answers(refusal);
      if (!refusal) await robot.says('WaitingForUserAck', 'Starting', 'FollowingBorder');
    },
  };
}

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  // The configuration is a single instance that outlives the test bed, so the zones of one test
  // would still be there in the next.
  ConfigurationHandler.GetInstance().ClearAll();
  vi.useRealTimers();
});

it('opens the panel of a running check again without a word, and can always stop it', async () => {
  const { answer, asked, begin, button, client, page, pass, robot, sent } = await openPage();
  client.say('state/brain/bordercheck/id', 'GpsNoGoZone/104');
  await begin();
  for (const word of ['NoTrust', 'WaitingForCover', 'FollowingBorder']) {
    await robot.says(word);
    if (asked().length) answer('Ok');
    await robot.answers();
    expect(button('Stop')!.disabled).toBe(false);
  }
  page.onCloseBorderDetails();
  // Comes while the panel is closed. Without a selected zone `askAbout` puts no question, and only
  // `NoTrust` would make it leave the page.
  await robot.says('NotifyEnd');
  // Empties the list, so that the empty one below proves that coming back sends no second start.
  sent();
  expect(asked()).toEqual([]);
  void page.onSelectItemToBorderCheck(page.GPSItems.find(({ label }) => label === 'Flower bed')!);
  await pass();
  expect([asked(), page.BorderDetailsDialog]).toEqual([['Visual Confirmation?'], true]);
  expect([sent(), button('Stop')!.disabled]).toEqual([[], false]);
});

it('follows a border to the end that the user has confirmed', async () => {
  const { answer, asked, begin, client, isNoted, page, reload, robot, sent, told } =
    await openPage();
  await begin();
  expect(sent()).toEqual(['GpsNoGoZone/104']);
  // Progress is not held back like the state words, so it can be checked without waiting.
  client.say('state/brain/bordercheck/progress', '3');
  // Its ring has six points, the last being the first.
  expect(page.Progression).toBe(50);
  await robot.says('NotifyEnd');
  expect(asked()).toEqual(['Visual Confirmation?']);
  answer('Ok');
  await robot.answers();
  expect(sent()).toEqual(['GpsNoGoZone/104/Validate']);
  expect(told()).toEqual([]);
  expect(isNoted()).toBe(false);
  // `Terminated` alone proves nothing. It counts as success here because the accepted confirmation
  // has left `BorderFinished` set, and only now is the toast shown and the robot's save noted.
  await robot.says('Terminated');
  expect([told(), isNoted()]).toEqual([[verified], true]);
  expect(page.BorderDetailsDialog).toBe(false);
  expect(reload).toHaveBeenCalledOnce();
});

// Each row gives the robot's words, the user's action and the toasts expected. Nobody has
// confirmed the border and `Done` is never said, so no row may end in success. A failure outweighs
// the warning, and a stop of one's own is passed over in silence.
it.each([
  ['was stopped on the panel', ['Terminated'], STOP, []],
  ['was stopped by somebody else', ['Terminated'], null, [ended]],
  ['was stopped while it waited', ['NoTrust', 'Terminated'], null, [ended]],
  ['has failed', ['Fail/12', 'Terminated'], null, [failed]],
  ['has failed while it waited', ['UserInterruption', 'Fail/12', 'Terminated'], null, [failed]],
])('calls no check a success that %s', async (_, words, action, messages) => {
  const { begin, page, robot, told } = await openPage();
  await begin();
  // Gets no reply in this test. `isStopped` is set before the request goes out, which is enough
  // for `end` to stay silent.
  if (action) void page.onButtonAction(action);
  await robot.says(...words);
  expect(told()).toEqual(messages);
  expect(page.BorderDetailsDialog).toBe(false);
});

it('forgets at each start what the user has confirmed before', async () => {
  const { answer, begin, robot, told } = await openPage();
  await begin();
  await robot.says('NotifyEnd');
  answer('Ok');
  await robot.answers();
  await robot.says('Done');
  await begin();
  // If the yes of the first run were still held, this would be told as a second success instead of
  // a warning.
  await robot.says('Terminated');
  expect(told()).toEqual([verified, ended]);
});

it('is done with a check that is over, also when the robot repeats its end', async () => {
  const { begin, button, client, page, reload, robot, told } = await openPage();
  await begin();
  client.say('state/brain/bordercheck/progress', '0');
  await robot.says('Done');
  await begin('Goal area', 'fail/busy');
  expect([button('Start')!.disabled, page.Progression]).toEqual([false, 0]);
  page.onCloseBorderDetails();
  // The first `Done` has left the state at `Done`, which is no longer under way. The repeated one
  // therefore only resets the state, with no second toast or reload.
  await robot.says('Done');
  expect(told()).toEqual([verified, 'Border Check Error: busy']);
  expect(reload).toHaveBeenCalledOnce();
});

it.each([
  ['after its own', undefined],
  ['when it may not start its own', 'fail/busy'],
])('leaves a border to the phone that has begun it, %s', async (_, refusal) => {
  const { asked, begin, client, page, robot, sent, told } = await openPage();
  const theirs = async () => {
    // The zone has to come before the state word: the panel is compared with the running zone when
    // a word arrives, and 103 is not the 104 of Flower bed.
    client.say('state/brain/bordercheck/id', 'GpsNoGoZone/103');
    await robot.says('FollowingBorder');
  };
  // Their run is already going when ours is refused. The panel stays while the start is pending
  // and is closed once the refusal is in.
  if (refusal) await theirs();
  await begin('Flower bed', refusal);
  if (!refusal) {
    await robot.says('NotifyEnd');
    await theirs();
  }
  expect([asked(), page.BorderDetailsDialog]).toEqual([[], false]);
  sent();
  await robot.says('NotifyEnd', 'Done');
  expect([asked(), sent()]).toEqual([[], []]);
  // No zone is selected any more, so the name is found through the running one, 103. The refused
  // row has an error toast before it, hence the last message only.
  expect(told().at(-1)).toBe('The robot has successfuly verified the gps zone Floodlight mast');
});

it('calls no border verified whose confirmation the robot has refused, and asks again', async () => {
  const { answer, asked, begin, robot, told } = await openPage();
  await begin();
  await robot.says('NotifyEnd');
  answer('Ok');
  await robot.answers('fail/busy');
  // `BorderFinished` is set before the request and taken back on refusal. As the state is still
  // `NotifyEnd`, the same question is put again.
  expect(asked()).toEqual(['Visual Confirmation?']);
  await robot.says('Terminated');
  expect(asked()).toEqual([]);
  expect(told()).toEqual(['Border Check Error: busy', ended]);
});

it('calls a border verified that is confirmed after the robot has refused to stop', async () => {
  const { answer, begin, isNoted, page, robot, told } = await openPage();
  await begin();
  void page.onButtonAction(STOP);
  await robot.answers('fail/busy');
  await robot.says('NotifyEnd');
  // Confirming sends a request that is no stop, which clears `isStopped`. Otherwise `end` would
  // take the finish for the user's own stop and say nothing.
  answer('Ok');
  await robot.answers();
  await robot.says('Terminated');
  expect([told(), isNoted()]).toEqual([['Border Check Error: busy', verified], true]);
});

it('withdraws a question that the robot has left behind', async () => {
  const { answer, asked, begin, closed, reload, robot, sent } = await openPage();
  await begin();
  sent();
  await robot.says('NoTrust');
  expect(asked()).toEqual(['Low GPS signal quality detected.']);
  // The panel says why, which the question would cover.
  await robot.says('Fail/12');
  expect(asked()).toEqual([]);
  await robot.says('NoTrust');
  expect(asked()).toEqual(['Low GPS signal quality detected.']);
  await robot.says('FollowingBorder');
  expect(asked()).toEqual([]);
  await robot.says('UserInterruption');
  expect(asked()).toEqual(['Border Check Validation']);
  // Who answers now confirms the border, not that it goes on.
  await robot.says('NotifyEnd');
  expect(asked()).toEqual(['Visual Confirmation?']);
  // A withdrawn question counts as no answer, so it leads neither to a confirmation nor to a stop.
  expect(sent()).toEqual([]);
  answer('Cancel');
  // The page leaves after Cancel even if the robot refuses the stop, because `askAbout` does not
  // look at that reply.
  await robot.answers('fail/busy');
  expect(sent()).toEqual(['GpsNoGoZone/104/Stop']);
  expect(reload).toHaveBeenCalledOnce();
  expect(closed).toHaveBeenCalledOnce();
});

it('goes by the last word of a burst, and takes no old end for that of a new start', async () => {
  const { begin, client, page, pass, robot } = await openPage();
  client.say('state/brain/bordercheck', 'FollowingBorder');
  client.say('state/brain/bordercheck', 'Starting');
  await pass();
  expect(page.CurrentBorderState).toBe('Starting');
  await begin();
  // Stays unanswered, so `isStarting` holds and the `Terminated` that follows is taken for the end
  // of the run before.
  void page.onButtonAction(START);
  await pass();
  await robot.says('Terminated', 'WaitingForUserAck');
  expect(page.BorderDetailsDialog).toBe(true);
});

it('hears of the end of a run whose start was never answered', async () => {
  const { page, pass, robot } = await openPage();
  page.onOpenBorderDetails(page.GPSItems.find(({ label }) => label === 'Flower bed')!);
  await pass();
  await robot.says('WaitingForUserAck', 'Starting');
  // Stopping clears `isStarting`. While that held, the end below would be ignored and the panel
  // would stay open.
  void page.onButtonAction(STOP);
  await robot.says('Terminated');
  expect(page.BorderDetailsDialog).toBe(false);
});

it('keeps the panel of a new run when the stop of the last one is answered late', async () => {
  const { begin, page, pass, robot } = await openPage();
  await begin();
  void page.onButtonAction(STOP);
  await pass();
  // Clears `isStopped` before the reply to the stop is in. `onButtonAction` sees that and neither
  // closes the panel nor resets the state.
  void page.onButtonAction(START);
  await robot.answers();
  await robot.says('WaitingForUserAck');
  expect(page).toMatchObject({
    BorderDetailsDialog: true,
    CurrentBorderState: 'WaitingForUserAck',
  });
});

it('takes nobody away from a new run when the last one was called off without an answer', async () => {
  const { answer, begin, closed, page, pass, robot } = await openPage();
  await begin();
  await robot.says('NotifyEnd');
  answer('Cancel');
  await robot.says('Terminated');
  await begin();
  // Leaves ample time for the unanswered stop to settle. `askAbout` quits only while `isStopped`
  // holds, and the second start has cleared it.
  await pass(10_000);
  expect(closed).not.toHaveBeenCalled();
  expect(page.BorderDetailsDialog).toBe(true);
});

it('clears the state of a robot that has stopped', async () => {
  const { begin, client, page, robot } = await openPage();
  await begin();
  void page.onButtonAction(STOP);
  await robot.answers();
  expect(page).toMatchObject({ BorderDetailsDialog: false, CurrentBorderState: null });
  // Read from the client itself, since `sent` would filter these topics out. The state is
  // published last.
  expect(client.published.slice(-3).map(({ topic }) => topic)).toEqual([
    'state/brain/bordercheck/progress',
    'state/brain/bordercheck/id',
    'state/brain/bordercheck',
  ]);
});

it('starts no robot that has not yet said who it is', async () => {
  const { answer, client, page, pass, sent, told } = await openPage();
  client.lose();
  client.open();
  void page.onSelectItemToBorderCheck(page.GPSItems.find(({ label }) => label === 'Flower bed')!);
  await pass(0);
  answer('Ok');
  await pass();
  expect(sent()).toEqual([]);
  expect(told()).toEqual([expect.stringContaining('Nothing has been sent.')]);
  // A stop skips the check of the serial number, so it reaches whichever robot is connected.
  void page.onButtonAction(STOP);
  await pass();
  expect(sent()).toEqual(['GpsNoGoZone/104/Stop']);
});

it('leaves with the connection', async () => {
  const { begin, client, closed, pass } = await openPage();
  await begin();
  // Lost in the middle of a run with the panel open, which must not keep the page from closing.
  client.lose();
  await pass(600);
  expect(closed).toHaveBeenCalled();
});
