/*
 * Runs connecting, reading, saving and recovering over the direct link against a simulated robot,
 * and checks what the services report when the robot or the link misbehaves. One simulator serves
 * all tests and is reset before each, while TestBed makes the services anew. Tests set a fault
 * with tell, start an action, then use until or soon to move the fake clock while real sockets
 * deliver. Simply awaiting an action that depends on a timer would hang, because the clock doesn't
 * move by itself.
 */
import { TestBed } from '@angular/core/testing';
import { parameterDescriptors } from '@fixtures/configuration';
import { concat, of, switchMap, timer } from 'rxjs';
import { WebSocket } from 'ws';
import { provideCloud } from '@app/cloud';
import { ConfigurationHandler } from '@app/config-model';
import { ApplicationContext, DialogService, Logger } from '@app/core';
import { ConnectivityTypes, JsonUtils, MqttConnectionStatus } from '@app/model';
import {
  ConfigurationSending,
  ConnectedRobot,
  MqttRobotService,
  RobotDirectLinkService,
  SavedOnSite,
} from '@app/robot-link';
import { type Cloud, startCloud } from '../../../simulator/cloud';
import { Connecting } from './connecting';
import { LinkWatch } from './link-watch';
import { PageFeature } from './menu';
import { Slides } from './slides';

// The services and the simulated robot, with a real client, broker and sockets between them. Only time is not real.

const { setTimeout: realTimeout } = globalThis;
/**
 * Path of the name within the document. The robot takes the same value under
 * Navigation/UserParameters/RobotName, the form used when writing to it directly.
 */
const robotName = 'NavigationProfileInstance.UserParameters.RobotName';

let cloud: Cloud;
let link: MqttRobotService;
let service: RobotDirectLinkService;
let connecting: Connecting;

beforeAll(async () => {
  // Only these are faked. Node's sockets also rely on nextTick and setImmediate, and would stand
  // still if those waited for the fake clock.
  vi.useFakeTimers({
    toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'],
  });
  // The socket of the tests' browser takes no events.
  vi.stubGlobal('WebSocket', WebSocket);
  vi.spyOn(console, 'error').mockReturnValue();
  cloud = await startCloud({ fleet: 4 });
});

afterAll(async () => {
  await cloud.close();
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

beforeEach(async () => {
  // Comes first, so that a fault or a stored name left by the test before can't reach the new
  // services.
  await tell('reset');
  TestBed.configureTestingModule({ providers: [provideCloud(), Connecting, LinkWatch, Slides] });
  const context = TestBed.inject(ApplicationContext);
  context.ConnectivityTypeBS.next(ConnectivityTypes.wifi);
  context.RobotConfigDescriptors = [...parameterDescriptors];
  link = TestBed.inject(MqttRobotService);
  service = TestBed.inject(RobotDirectLinkService);
  connecting = TestBed.inject(Connecting);
  link.initService();
  // Points the client at the simulator, whose port is known only once it runs; this has to be done
  // before a test connects.
  Object.assign(link, { host: '127.0.0.1', port: cloud.port });
});

afterEach(() => {
  connecting.end();
  service.destroyService();
  link.destroyService();
  // The handler is a singleton outside TestBed, so without this the next test would start with
  // this one's document.
  ConfigurationHandler.GetInstance().ClearAll();
});

const tell = (path: string, body: object = {}) =>
  fetch(`${cloud.url}/_${path}`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
  });

const phones = async () => (await (await fetch(`${cloud.url}/_link`)).json()).phones as number;

/** Lets time go by. What travels over sockets arrives meanwhile. */
async function until(condition: () => unknown, seconds = 60): Promise<void> {
  // Looks first and moves time after, so a condition already met costs no time. A second is 20
  // steps of 50 ms: the default of 60 allows 1200 steps, and the error then prints the source of
  // the condition.
  for (let steps = seconds * 20; !(await condition()); steps--) {
    if (!steps) throw new Error(`never: ${condition}`);
    await vi.advanceTimersByTimeAsync(50);
    // Uses the timer kept from before the clock was faked: a real millisecond lets the event loop
    // handle sockets between two steps.
    await new Promise((resolve) => realTimeout(resolve, 1));
  }
}

async function soon<T>(promise: Promise<T>): Promise<T> {
  // Handling the rejection here also keeps an early failure from being reported as unhandled while
  // time is moved. Returning the promise itself then hands its value or its error to the caller.
  let isSettled = false;
  promise.then(
    () => (isSettled = true),
    () => (isSettled = true),
  );
  await until(() => isSettled);
  return promise;
}

async function connect() {
  link.startMqttConnection();
  await until(() => link.mqttConnectionStatusBS.value === MqttConnectionStatus.CONNECTED);
}

const nameOnScreen = () =>
  JsonUtils.getNodeFromPath(ConfigurationHandler.GetInstance().GetConfigData().Data, robotName);

function rename(name: string) {
  // Edits the handler's document in place, so the new name stays on screen even when the save is
  // refused.
  const config = ConfigurationHandler.GetInstance().GetConfigData();
  JsonUtils.upsertNode(config.Data, name, robotName);
  return soon(service.saveConfiguration(config));
}

/** As another phone does. */
const store = (RobotName: string) =>
  link.robotUpdateConfiguration(connecting.robot, {
    'Navigation/UserParameters/RobotName': RobotName,
  });

it('saves a changed name and reads it back', async () => {
  await connect();
  await soon(connecting.start());
  expect(connecting.robot?.SerialNumber).toBe('VL204518');
  expect(await rename('Pavilion')).toMatchObject({
    OK: expect.stringContaining('Navigation/UserParameters/RobotName: Pavilion'),
    KO: '',
  });
  // The first save has become the state compared with, so the same name again is no change.
  expect(await rename('Pavilion')).toMatchObject({ TOAST: { Message: 'Nothing to save!' } });
  const hourAgo = new Date(Date.now() - 3_600_000).toISOString();
  expect(TestBed.inject(SavedOnSite).isAfter(hourAgo, 'VL204518')).toBe(true);

  await soon(connecting.start());
  expect(nameOnScreen()).toBe('Pavilion');
  const reloaded = new Promise((resolve) => service.reloadConfiguration(resolve));
  expect(await soon(reloaded)).toBe(true);
});

it('finds what another phone has stored meanwhile, where it would be replaced', async () => {
  await connect();
  await soon(connecting.start());
  const handler = ConfigurationHandler.GetInstance();
  const edited = handler.GetConfigData();
  JsonUtils.upsertNode(edited.Data, 'Pavilion', robotName);
  const conflicts = async () => [...(await soon(service.othersChanges(edited))).keys()];
  const key = 'Navigation/UserParameters/RobotName';
  const store = (values: object) =>
    soon(link.robotUpdateConfiguration(connecting.robot, { ...values }));
  // The speed wasn't edited here, so saving would not replace it. The name was: Boundary there
  // against Pavilion here is a conflict, and Pavilion on both sides is none.
  await store({ 'Navigation/UserParameters/NormalSpeed': 0.5 });
  expect(await conflicts()).toEqual([]);
  await store({ [key]: 'Boundary' });
  expect(await conflicts()).toEqual([key]);
  // Or this very phone, which has not heard the answer.
  await store({ [key]: 'Pavilion' });
  expect(await conflicts()).toEqual([]);
});

it('shows no secret, neither in what was written nor in the log', async () => {
  await connect();
  await soon(connecting.start());
  const config = ConfigurationHandler.GetInstance().GetConfigData();
  JsonUtils.upsertNode(config.Data, '90417', 'SafetyProfileInstance.UserParameters.PINCode');
  const { OK } = await soon(service.saveConfiguration(config));
  expect(OK).toContain('PINCode: ***7');
  await vi.advanceTimersByTimeAsync(100);
  const log = JSON.stringify(TestBed.inject(Logger).AppLogs);
  // Shows that the write was logged at all; otherwise the missing PIN would prove nothing.
  expect(log).toContain('setparams');
  expect(log).not.toContain('90417');
});

it("never writes one robot's values into another", async () => {
  await connect();
  await soon(connecting.start());
  const { serial$ } = TestBed.inject(ConnectedRobot);
  await tell('link', { serial: 'VL204733' });
  // Waits for the old link to drop and then for the second robot's number. The document on screen
  // still belongs to the first robot, which is what the save has to notice.
  await until(() => !link.getConnected());
  await until(() => serial$.value === 'VL204733');
  expect((await rename('Pavilion')).KO).toContain('Nothing has been sent');
  const { messages } = await (await fetch(`${cloud.url}/_link?match=setparams`)).json();
  expect(messages).toEqual([]);
});

it('looks whether the robot has what it has not answered', async () => {
  await connect();
  await soon(connecting.start());
  // Only the answer to the first write is lost, so looking at the robot finds the name there and
  // the save counts.
  await tell('link', { match: 'setparams', lose: 1 });
  expect((await rename('Pavilion')).OK).toContain('RobotName');
  const update = vi.spyOn(link, 'robotUpdateConfiguration');
  // Here the request itself never leaves: the robot still has Pavilion, and the timeout is
  // reported. The mock holds for one call, so the same save succeeds after it.
  update.mockRejectedValueOnce(new Error('Request Timeout'));
  expect((await rename('Boundary')).KO).toBe('\nRequest Timeout');
  expect((await rename('Boundary')).OK).toContain('Boundary');

  await tell('link', { match: 'setparams', answer: { Result: false, Error: 'Locked' } });
  expect((await rename('Pavilion')).KO).toBe('\nLocked');
});

// Each row names what happens between the robot's answer and the moment the save learns of it, and
// what the save must then report. In the fourth row the robot has said yes but can't be read
// again, so wasTaken is set and OK stays null.
it.each<[string, () => unknown, object]>([
  [
    'another phone has saved at the same moment',
    () => store('Cricket Outfield'),
    { OK: null, KO: expect.stringContaining('your change is gone again') },
  ],
  [
    'the robot first answers what it was asked before',
    () => link.robotConfiguration(connecting.robot).subscribe(),
    { OK: expect.stringContaining('RobotName') },
  ],
  [
    'the link is lost for a moment',
    () => tell('link', { cut: true }),
    { OK: expect.stringContaining('RobotName') },
  ],
  [
    'the robot is not heard again',
    () => tell('link', { cut: true, refuse: true }),
    { OK: null, wasTaken: true, KO: expect.stringContaining('Nobody knows') },
  ],
  [
    'neither its answer nor the robot is heard again',
    async () => {
      await tell('link', { cut: true, refuse: true });
      throw new Error('Request Timeout');
    },
    { OK: '', KO: '\nRequest Timeout' },
  ],
])('calls a save what the robot makes of it: %s', async (_, happens, result) => {
  await connect();
  await soon(connecting.start());
  await tell('link', { match: 'setparams', answer: { Result: true } });
  const { robotUpdateConfiguration: update } = link;
  // Holds the answer back until the event has happened. Being replaced for one call only, the
  // method is the real one again when the first row stores a name through it. A throw from the
  // event reaches the save as a failed request.
  vi.spyOn(link, 'robotUpdateConfiguration').mockImplementationOnce(async (...request) => {
    const reply = await update.apply(link, request);
    await happens();
    return reply;
  });
  // Taken before the save, because even a save that failed must be remembered: its values may have
  // arrived.
  const before = new Date().toISOString();
  expect(await rename('Pavilion')).toMatchObject(result);
  // What is sent from home could undo it.
  expect(TestBed.inject(SavedOnSite).isAfter(before, 'VL204518')).toBe(true);
});

it.each([
  ['grants late', { grant: 3000 }],
  ['loses an answer', { match: 'getparams', lose: 1 }],
  ['answers late', { match: 'getparams', delay: 9000 }],
])('reads a robot that %s', async (_, fault) => {
  await connect();
  // Set after connecting, so the fault meets the reading and not the setting up of the link.
  await tell('link', fault);
  expect(await soon(connecting.start())).toBe(true);
  expect(connecting.ConfigIsPrepared).toBe(true);
});

it.each([
  ['says nothing', { silent: true }, 'Request Timeout'],
  [
    'answers nonsense',
    { match: 'getparams', answer: { BrainVersion: '1' } },
    'Error while reading',
  ],
])('gives up on a robot that %s', async (_, fault, message) => {
  await connect();
  await tell('link', fault);
  await expect(soon(connecting.start())).rejects.toThrow(message);
  expect(connecting.ConfigIsPrepared).toBe(false);
});

it('waits for the number of a robot that tells one thing after the other', async () => {
  await connect();
  // Kept before the spy replaces it. The first record has a name but no number, and the real ones
  // follow a second later; start has to wait for them.
  const { robotInfos } = link;
  vi.spyOn(link, 'robotInfos').mockImplementation(() =>
    concat(of({ name: 'Slow' }), timer(1000).pipe(switchMap(() => robotInfos.call(link)))),
  );
  expect(await soon(connecting.start())).toBe(true);
});

it('knows who cannot say who it is for too old', async () => {
  link.prefix = 'elsewhere/';
  await connect();
  await expect(soon(connecting.start())).rejects.toMatchObject({ title: 'Compatibility Issue' });
});

it('does not blame a robot for a link that is down', async () => {
  await connect();
  await tell('link', { match: 'getparams', lose: 9 });
  const failure = vi.fn();
  connecting.start().catch(failure);
  const { IsBusy } = TestBed.inject(ApplicationContext);
  await until(() => IsBusy.value);
  await tell('link', { refuse: true, cut: true });
  // Five seconds at most: the busy state has to end with the link and not with the retries. The
  // further minute shows that no late timeout reports a failure.
  await until(() => !IsBusy.value, 5);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(failure).not.toHaveBeenCalled();
  expect(connecting.isRunning).toBe(false);
});

it('gives an attempt its whole time, however many were cancelled before', async () => {
  const watch = TestBed.inject(LinkWatch);
  watch.begin();
  // A timer surviving a cancelled attempt would end a later one early. Stopping after 950 ms each
  // time leaves such timers to fall due during the attempts that follow.
  for (let attempts = 0; attempts < 3; attempts++) {
    link.startMqttConnection();
    await vi.advanceTimersByTimeAsync(950);
    link.stopMqttConnection();
  }
  await connect();
  watch.end();
});

it('takes its question about a failure back when the robot can be read after all', async () => {
  const watch = TestBed.inject(LinkWatch);
  const dialogs = TestBed.inject(DialogService);
  watch.begin();
  // Losing nine answers outlasts the attempts to read, so the question comes up. Zero then lets
  // the robot answer, and the cut makes the watch read again.
  await tell('link', { match: 'getparams', lose: 9 });
  await connect();
  await until(() => dialogs.IsAsking);
  await tell('link', { match: 'getparams', lose: 0 });
  await tell('link', { cut: true });
  await until(() => connecting.ConfigIsPrepared);
  expect(dialogs.IsAsking).toBe(false);
  watch.end();
});

it('leaves nobody at a document that is read again after a cut', async () => {
  const watch = TestBed.inject(LinkWatch);
  const slides = TestBed.inject(Slides);
  watch.begin();
  await connect();
  await until(() => connecting.ConfigIsPrepared);
  slides.slideTo('left', PageFeature.Configuration);
  // Keeps the refresh unfinished when the cut comes, so the page is open on a document about to be
  // replaced.
  await tell('link', { match: 'getparams', lose: 1 });
  watch.refresh();
  await tell('link', { cut: true });
  await until(() => !link.connected$.value);
  expect(slides.currentPage).toBe(PageFeature.MenuList);
  await until(() => connecting.ConfigIsPrepared);
  watch.end();
});

it.each([
  ['the link is lost for a moment', { cut: true }],
  ['another robot answers', { serial: 'VL204733' }],
])('brings back what was left on its way and has not arrived: %s', async (_, happens) => {
  const watch = TestBed.inject(LinkWatch);
  const slides = TestBed.inject(Slides);
  const { serial$ } = TestBed.inject(ConnectedRobot);
  watch.begin();
  await connect();
  await until(() => connecting.ConfigIsPrepared);
  await tell('link', { match: 'setparams', delay: 60_000, answer: { Result: false } });
  const config = ConfigurationHandler.GetInstance().GetConfigData();
  JsonUtils.upsertNode(config.Data, 'Pavilion', robotName);
  const update = vi.spyOn(link, 'robotUpdateConfiguration');
  const sent = TestBed.inject(ConfigurationSending).send(config, () => {});
  // The request has to be on its way before the page is left; with an earlier cut, the test would
  // cover a save that was never sent.
  await until(() => update.mock.calls.length);
  const isBack = watch.readAgain();
  await tell('link', happens);
  await until(() => !link.connected$.value);
  await until(() => serial$.value);
  expect((await soon(sent)).KO).toBeTruthy();
  await soon(isBack);
  await until(() => !connecting.isRunning);
  // Both the page and the edited name return, even when the robot that answers is another one.
  expect([slides.currentPage, nameOnScreen()]).toEqual([PageFeature.Configuration, 'Pavilion']);
  watch.end();
});

it('goes on reading a robot that was left and connected to again', async () => {
  const watch = TestBed.inject(LinkWatch);
  watch.begin();
  await connect();
  await until(() => connecting.ConfigIsPrepared);
  link.stopMqttConnection();
  await connect();
  const reloaded = new Promise((resolve) => service.reloadConfiguration(resolve));
  expect(await soon(reloaded)).toBe(true);
  watch.end();
});

it('leaves an open editor its document when a late answer comes', async () => {
  await connect();
  await soon(connecting.start());
  const document = ConfigurationHandler.GetInstance().GetConfigData();
  const answers = vi.fn();
  link.robotConfiguration(connecting.robot).subscribe(answers);
  connecting.acceptsMore = () => false;
  // More than one answer shows that something arrived while acceptsMore refused. The check with
  // toBe compares identity, so even an equal document read anew would fail.
  await until(() => answers.mock.calls.length > 1);
  await until(() => true);
  await vi.advanceTimersByTimeAsync(100);
  expect(ConfigurationHandler.GetInstance().GetConfigData()).toBe(document);

  connecting.acceptsMore = () => true;
  link.robotConfiguration(connecting.robot);
  await until(() => ConfigurationHandler.GetInstance().GetConfigData() !== document);
});

it('comes back by itself after a cut and a stalled link', async () => {
  await connect();
  await tell('link', { cut: true });
  await until(() => !link.connected$.value);
  // The test doesn't call startMqttConnection again; both recoveries have to come from the
  // service.
  await until(() => link.connected$.value);
  await tell('link', { stall: true });
  await until(() => !link.connected$.value);
  await tell('link', { stall: false });
  await until(() => link.connected$.value);
  expect(link.mqttConnectionStatusBS.value).toBe(MqttConnectionStatus.CONNECTED);
});

it('leaves nothing behind after ten connections', async () => {
  await connect();
  link.stopMqttConnection();
  await until(async () => !(await phones()));
  // Counted after one full connection has come and gone, so that timers made once for good are in
  // the baseline and only those added per connection show.
  const before = vi.getTimerCount();
  for (let count = 0; count < 10; count++) {
    await connect();
    link.robotRemoteControlState();
    await tell('link', { cut: true });
    await until(() => !link.connected$.value);
    await until(() => link.connected$.value);
    link.stopMqttConnection();
  }
  link.destroyService();
  await until(async () => !(await phones()));
  await vi.advanceTimersByTimeAsync(1000);
  expect(vi.getTimerCount()).toBeLessThanOrEqual(before);
  expect(link.mqttCache.size).toBe(0);
});
