/*
 * Runs the remote control page on a fake clock against a simulated robot and link, and judges it
 * by the messages that go out and the text on show. A test lets the robot speak or a finger move,
 * advances the clock and reads what was sent. Reading also empties that list, so a check covers
 * just the time since the last read, and adding or dropping a read changes the next check. Speeds
 * are pairs of forwards and turn, while START and STOP are plain words.
 */
import { MqttPayload } from '@app/model';
import { openRemote } from '../testing/remote';

type Remote = Awaited<ReturnType<typeof openRemote>>;
let remote: Remote;

beforeEach(async () => {
  // The clock has to be faked before the page opens, or timers started by the opening would run in
  // real time.
  vi.useFakeTimers();
  remote = await openRemote();
});

afterEach(() => {
  remote.fixture.destroy();
  remote.link.destroyService();
  vi.useRealTimers();
});

const zero = [0, 0];
/**
 * Compares text because a message may be a word or a pair: 'START' becomes a quoted string and
 * doesn't match. It also takes -0 for 0, which toEqual(zero) would not.
 */
const isStop = (word: unknown) => JSON.stringify(word) === '[0,0]';

/** Each test begins with a start that the robot hasn't answered yet. */
async function ready() {
  // Turns the pending start into control, as Control.hear sets isOurs on 'ready' while isClaimed
  // holds. The last read drops the START.
  remote.state('ready');
  await remote.pass(400);
  remote.sent();
}

/** Until speeds go out; forgets what has been sent. */
async function drive() {
  remote.finger('down');
  await remote.pass(600);
  expect(remote.sent()).toContainEqual([0.8, 0]);
}

it('asks for remote control and goes through its states', async () => {
  expect(remote.sent().at(-1)).toBe('START');
  const shown = () => {
    const { CurrentControlState, EnableUIControls, ControlStateSplashscreen } = remote.session;
    return [CurrentControlState, EnableUIControls, ControlStateSplashscreen];
  };
  const states = [];
  // 'dancing' is no known state and leaves 'configuring' on show. The first 'waitpress' answered
  // our start, so 'stopped' is no longer the first word and clears isClaimed; the second
  // 'waitpress' then counts as another phone's.
  for (const word of ['waitpress', 'configuring', 'dancing', 'setup', 'stopped', 'waitpress']) {
    remote.state(word);
    await remote.pass(50);
    states.push(shown());
  }
  expect(states).toEqual([
    ['waitpress', false, true],
    ['configuring', false, true],
    ['configuring', false, true],
    ['setup', false, true],
    ['stopped', false, true],
    // After a "stopped" it waits for whoever has started it since.
    ['others', false, true],
  ]);
  remote.session.setMqttSubscriptions();
  await remote.pass(60);
  remote.state('setup');
  await remote.pass(10);
  remote.state('ready');
  await remote.pass(40);
  // 'setup' is on show although 'ready' followed it after 10 ms, and 'ready' takes its place 50 ms
  // after it was said.
  expect(shown()[0]).toBe('setup');
  await remote.pass(10);
  expect(shown()).toEqual(['ready', true, false]);
});

describe('control is ours', () => {
  const start = async () => {
    remote.session.setMqttSubscriptions();
    await remote.pass(60);
  };
  const say = (...words: string[]) => words.forEach((word) => remote.state(word));
  // The last argument marks the word as kept by the broker: it may be old, so it must not give
  // control.
  const kept = (word: string) => remote.client.say('state/brain/remotecontrol', word, true);

  // A first 'stopped' keeps isClaimed, so 'stopped', 'ready' gives control. After 'waitpress' the
  // 'stopped' is the second word and clears the claim, and the 'ready' is somebody else's. After
  // 2000 ms without an answer isUnanswered holds, so even a first 'stopped' ends the claim. A
  // 'setup' between two 'ready' changes neither flag.
  it.each<[string, boolean, () => unknown]>([
    ['after our start', true, () => say('ready')],
    ['taken from another phone', true, () => say('stopped', 'ready')],
    ['until somebody ends it', false, () => say('ready', 'stopped', 'ready')],
    ['not if another phone was faster', false, () => say('waitpress', 'stopped', 'ready')],
    ['not by a word that the broker has kept', false, () => kept('ready')],
    ['whatever the broker has kept', true, () => (kept('stopped'), say('stopped', 'ready'))],
    ['through faults', true, () => say('ready', 'setup', 'ready')],
    ['after one more start', true, async () => (say('ready'), await start(), say('ready'))],
    [
      'not by a start that had no answer when another phone came',
      false,
      async () => (await remote.pass(2000), say('stopped', 'ready')),
    ],
    [
      'again after a start of its own',
      true,
      async () => (say('ready', 'stopped', 'ready'), await start(), say('stopped', 'ready')),
    ],
  ])('%s: %s', async (_, isOurs, act) => {
    await start();
    await act();
    await remote.pass(400);
    // Drops the START, which would otherwise count below as something other than a stop.
    remote.sent();
    remote.finger('down');
    await remote.pass(600);
    expect(remote.sent().some((word) => !isStop(word))).toBe(isOurs);
    expect(remote.fixture.nativeElement.textContent.includes('Another phone drives')).toBe(!isOurs);
  });

  it.each<[string, () => unknown]>([
    ['a finger on the stick', () => remote.finger('down')],
    ['a way out of a collision', () => remote.driving.take('manoeuvre')],
  ])('%s from before it came back means nothing', async (_, take) => {
    say('ready');
    await remote.pass(400);
    remote.session.setMqttSubscriptions();
    await remote.pass(45);
    // Another phone, whose word is not shown yet.
    say('stopped', 'ready');
    take();
    await remote.pass(10);
    expect(remote.sent().at(-1)).toBe('START');
    // Control comes back here, yet the touch from before must not turn into speed.
    say('stopped', 'ready');
    expect(remote.driving.isDriven).toBe(false);
    await remote.pass(2000);
    expect(remote.sent().filter((word) => !isStop(word))).toEqual([]);
  });

  it('is not taken from another phone without being asked', async () => {
    say('ready', 'stopped', 'ready');
    await remote.pass(100);
    remote.fault('Bumper');
    await remote.pass(400);
    expect(remote.session.ControlFaultDialog).toBe(false);
    // Who takes it back is told why it stands, as soon as an answer is of use.
    await start();
    remote.client.say('state/brain/remotecontrol/fault', 'Bumper', true);
    await remote.pass(400);
    expect(remote.session.ControlFaultDialog).toBe(false);
    say('stopped', 'ready');
    await remote.pass(400);
    expect(remote.session.ControlFaultDialog).toBe(true);
  });
});

describe('at once, not with the next output', () => {
  const { body } = document;
  it.each<[string, () => unknown]>([
    ['another state', () => remote.state('setup')],
    ['a fault', () => remote.fault('Bumper')],
    ['an open question', () => void remote.session.whileAwaiting(() => new Promise(() => {}))],
    ['something above the page', () => body.setAttribute('inert', '')],
    ['a lost focus', () => remote.foreground.left$.next()],
    ['a turned screen', () => remote.turns$.next()],
    ['a link that ends', () => remote.link.connected$.next(false)],
    ['the end of the page', () => remote.fixture.destroy()],
    [
      'a finger beside the stick',
      () => remote.driving.onCancelTouch({ phase: 'down', x: 0, y: 0, fingers: 1 }),
    ],
  ])('%s stops the robot, and only a new touch drives again', async (_, take) => {
    await ready();
    await drive();
    take();
    // Advancing by 0 ms settles promises and due timers but lets no periodic output come round, so
    // the stop below must come from the event itself.
    await vi.advanceTimersByTimeAsync(0);
    expect(remote.sent()[0]).toEqual(zero);
    // The body outlives the fixture, so the attribute would leak into later tests. Its removal
    // also shows that an uncovered page doesn't drive on by itself.
    body.removeAttribute('inert');
    for (let step = 0; step < 20; step++) {
      remote.finger('move', 110, 60 + step);
      await remote.pass(100);
    }
    expect(remote.sent().filter((word) => !isStop(word) && word !== 'STOP')).toEqual([]);
  });
});

it('brakes no robot that another phone drives', async () => {
  await ready();
  await drive();
  remote.state('stopped');
  remote.state('ready');
  // Its own speed may still be on its way.
  expect(remote.sent()).toEqual([zero]);
  // A lost focus and a turned screen send a stop while control is ours, as the cases above show.
  // Here a pair of zeros would brake somebody else's drive, so none may go out.
  await remote.pass(100);
  remote.foreground.left$.next();
  remote.turns$.next();
  remote.finger('up');
  await remote.pass(1000);
  remote.fixture.destroy();
  expect(remote.sent()).toEqual(['STOP']);
});

it('notices a robot that no longer answers, and believes its next answer', async () => {
  await ready();
  remote.robot.answers = false;
  remote.finger('down');
  // Silence counts after about two seconds: at 1990 ms no stop has gone out, by 2290 ms the last
  // message is one.
  await remote.pass(1990);
  expect(remote.sent().some(isStop)).toBe(false);
  await remote.pass(300);
  expect(remote.sent().at(-1)).toEqual(zero);
  expect(remote.driving.isSilent).toBe(true);
  const questions = () => remote.client.published.filter(({ topic }) => /status/.test(topic));
  remote.client.published.length = 0;
  await remote.pass(5000);
  // Four to six questions in 5000 ms mean about one a second, so the 1300 ms further down leave
  // room for a question and its answer.
  expect(questions().length).toBeGreaterThanOrEqual(4);
  expect(questions().length).toBeLessThanOrEqual(6);
  // A start would arrive when the link moves again, and somebody else may drive by then.
  remote.session.setMqttSubscriptions();
  remote.session.setRemoteControlState(MqttPayload.START);
  await remote.pass(100);
  expect(remote.sent()).not.toContain('START');
  remote.robot.answers = true;
  await remote.pass(1300);
  expect(remote.driving.isSilent).toBe(false);
  // The old touch has to end first, because only a new one drives again.
  remote.finger('up');
  await drive();
});

it('notices that also while nobody drives', async () => {
  await ready();
  const { nativeElement } = remote.fixture;
  const speed = () => nativeElement.querySelector('custom-gauge .speed').textContent;
  expect(speed()).toContain('0.0');
  remote.robot.answers = false;
  await remote.pass(6100);
  expect(nativeElement.textContent).toContain('Connection Status: ?');
  expect(nativeElement.textContent).toContain("The robot doesn't answer.");
  expect(speed()).toContain('–');
  remote.robot.answers = true;
  await remote.pass(1300);
  expect(nativeElement.textContent).toContain('Connection Status: ready');
  await drive();
  remote.robot.answers = false;
  // The robot is silent before the link is lost. The splash then has to name the link, and the
  // exact comparison rules out a remnant of the other message.
  await remote.pass(3000);
  remote.client.lose();
  await remote.pass(100);
  expect(nativeElement.querySelector('.splash').textContent.trim()).toBe('Connecting to robot...');
});

it('goes on asking when one answer is lost', async () => {
  await ready();
  remote.finger('down');
  await remote.pass(300);
  remote.robot.answers = false;
  await remote.pass(500);
  remote.robot.answers = true;
  await remote.pass(10_000);
  remote.sent();
  await remote.pass(1000);
  // Two speeds in 1000 ms are one every 500 ms. Exact equality also rules out a stop among them.
  expect(remote.sent()).toEqual([
    [0.8, 0],
    [0.8, 0],
  ]);
});

describe('a new connection', () => {
  const told = () => remote.fixture.nativeElement.textContent as string;
  const reconnect = async () => {
    remote.client.lose();
    await remote.pass(100);
    // Drops what belonged to the old link, so the STOP that the tests expect next comes after the
    // reconnection.
    remote.sent();
    remote.connect();
  };
  const kept = (word: string) => remote.client.say('state/brain/remotecontrol', word, true);

  // The page listens for about a second before it takes the robot: after 900 ms just STOP is out,
  // and by 1100 ms START follows if nobody drives. A kept 'ready' or 'waitpress' means another
  // phone, unless a fresh 'stopped' comes after it. A fresh 'stopped' and then 'ready' means that
  // the robot has changed hands.
  it.each<[string, () => unknown, boolean]>([
    ['has nothing to say', () => undefined, true],
    ['has stopped long ago', () => kept('stopped'), true],
    ['stops only now', () => (kept('ready'), remote.state('stopped')), true],
    ['obeys another phone', () => kept('ready'), false],
    ['waits for another phone', () => kept('waitpress'), false],
    ['changes hands', () => (remote.state('stopped'), remote.state('ready')), false],
  ])('to a robot that %s takes it: %s', async (_, say, isFree) => {
    await ready();
    await drive();
    await reconnect();
    say();
    await remote.pass(900);
    expect(remote.sent()).toEqual(['STOP']);
    expect(told()).toContain('Connecting to robot...');
    await remote.pass(200);
    expect(remote.sent()).toEqual(isFree ? ['START'] : []);
    expect(told().includes('Another phone drives')).toBe(!isFree);
  });

  it.each<[string, () => unknown]>([
    [
      'only looked on',
      async () => {
        remote.state('stopped');
        remote.state('ready');
        await remote.pass(100);
        expect(told()).toContain('Another phone drives');
        remote.state('stopped');
        await remote.pass(100);
        expect(told()).toContain('Nobody drives this robot now.');
      },
    ],
    ['has lost it to the stop button', () => remote.state('stopped')],
    ['nobody looks at', () => remote.look(false)],
    ['comes out of a pocket', () => (remote.look(false), remote.look(true))],
  ])('takes nothing for a phone that %s, nor does the next one', async (_, act) => {
    await ready();
    await act();
    // The second round shows that a connection which took nothing gives no claim to the next one,
    // even when the page has been looked at again in between.
    for (let time = 0; time < 2; time++) {
      await reconnect();
      kept('stopped');
      await remote.pass(2000);
      expect(remote.sent()).toEqual(['STOP']);
      expect(told()).toContain('Nobody drives this robot now.');
      remote.look(true);
    }
  });

  it('takes it for whoever has looked away meanwhile, and drives on', async () => {
    await ready();
    remote.look(false);
    remote.look(true);
    // Looking away and back would alone forfeit the robot, as in the pocket case above; driving
    // afterwards restores the claim.
    await drive();
    remote.finger('up');
    await reconnect();
    await remote.pass(1100);
    expect(remote.sent()).toEqual(['STOP', 'START']);
  });

  it.each([
    ['has been freed meanwhile', 'NoFaults', false],
    ['is still stuck', 'Long Collision', true],
  ])('to a robot that %s', async (_, fault, isStuck) => {
    await ready();
    remote.fault('Long Collision');
    await remote.pass(400);
    await reconnect();
    kept('stopped');
    // This replaces the fault from before the loss. 'NoFaults' reads as nothing, so the answer
    // below has no collision to drive out of. With 'Long Collision' even the plain 'fault' answer
    // sets the robot moving.
    remote.client.say('state/brain/remotecontrol/fault', fault, true);
    await remote.pass(1100);
    await ready();
    remote.fixture.componentInstance.setDialogDismiss('fault');
    await remote.pass(1000);
    expect(remote.sent().some((word) => !isStop(word))).toBe(isStuck);
  });

  it.each<[string, () => unknown]>([
    ['Refresh', () => remote.session.setMqttSubscriptions()],
    ['the start button', () => remote.session.setRemoteControlState(MqttPayload.START)],
  ])('is listened to also after a tap on %s', async (_, tap) => {
    await ready();
    await reconnect();
    kept('ready');
    await remote.pass(500);
    // Falls into the second of listening. The tap must not cut it short, as the kept 'ready' tells
    // that another phone drives.
    tap();
    await remote.pass(2000);
    expect(remote.sent()).not.toContain('START');
    expect(told()).toContain('Another phone drives');

    // Now it is known whose robot is taken, and this phone drives until the next word.
    tap();
    await remote.pass(60);
    expect(remote.sent()).toEqual(['START']);
    // As the first word after the start, 'stopped' keeps the claim. So 'ready' gives control, and
    // the next connection may take the robot again.
    remote.state('stopped');
    remote.state('ready');
    await remote.pass(100);
    await reconnect();
    kept('stopped');
    await remote.pass(1100);
    expect(remote.sent()).toEqual(['STOP', 'START']);
  });

  it.each([
    ['has stopped', 'stopped', ['STOP', 'START']],
    ['obeys another phone', 'ready', ['STOP']],
  ])('listens also for a page that opens, to a robot that %s', async (_, word, sent) => {
    const page = remote.fixture.componentInstance;
    page.whenHidden();
    remote.sent();
    page.whenShown();
    await remote.pass(1000);
    // The word arrives a full second after the page was shown and still decides. Had START gone
    // out before, the 'ready' case would find it among the messages.
    kept(word);
    await remote.pass(1000);
    expect(remote.sent()).toEqual(sent);
    expect(told().includes('Another phone drives')).toBe(word === 'ready');
  });

  it("takes nothing for who is called away while the page opens, and doesn't keep him waiting", async () => {
    const page = remote.fixture.componentInstance;
    page.whenHidden();
    remote.sent();
    page.whenShown();
    await remote.pass(1000);
    // Leaving while the page still listens gives up the start. Afterwards the page has to look
    // idle, without a busy sign, and START waits for a tap on Refresh.
    remote.look(false);
    await remote.pass(2000);
    remote.look(true);
    await remote.pass(2000);
    expect(remote.sent()).toEqual(['STOP']);
    expect(told()).toContain('Nobody drives this robot now.');
    const { nativeElement } = remote.fixture;
    expect(nativeElement.querySelector('.busy')).toBe(null);
    nativeElement.querySelector('[aria-label=Refresh]').click();
    await remote.pass(100);
    expect(remote.sent().at(-1)).toBe('START');
  });

  it('is looked for also when it was lost while the page opened', async () => {
    const page = remote.fixture.componentInstance;
    page.whenHidden();
    page.whenShown();
    remote.client.lose();
    await remote.pass(1000);
    expect(told()).toContain('Connecting to robot...');
    remote.sent();
    remote.connect();
    await remote.pass(1100);
    expect(remote.sent()).toEqual(['STOP', 'START']);
  });

  it('leaves another robot alone', async () => {
    await ready();
    remote.client.lose();
    remote.client.open();
    // Another serial number means another robot, and control of the earlier one gives no claim to
    // it.
    remote.client.say('brain/info/serialnr', 'LU310044');
    await remote.pass(5000);
    expect(remote.sent()).not.toContain('START');
  });
});

it('stops a robot that says nothing before it is asked once more', async () => {
  remote.sent();
  // This wait reaches SILENCE, so isUnanswered holds and STOP goes ahead of the new START. The
  // same wait further down adds no STOP, because 'stopped' has cleared startedAt.
  await remote.pass(2000);
  remote.session.setMqttSubscriptions();
  await remote.pass(100);
  expect(remote.sent()).toEqual(['STOP', 'START']);
  remote.state('stopped');
  await remote.pass(2000);
  remote.session.setMqttSubscriptions();
  await remote.pass(100);
  expect(remote.sent()).toEqual(['START']);
});

describe('faults', () => {
  // readFaults trims and lowers a single word, so 'NoFaults ' is no fault and 'manualStop' an
  // event. Beside 'Bumper' the same word is one of two fault names, kept as written. 'Long
  // Collision' loses its blank before it is compared.
  it.each([
    ['NoFaults ', [], [], false],
    ['manualStop', ['manualstop'], [], false],
    ['Manualstop, Bumper ', [], ['Manualstop', 'Bumper'], false],
    ['Long Collision', [], ['Long Collision'], true],
  ])('"%s"', async (payload, events, lines, isLong) => {
    await ready();
    const heard: string[] = [];
    remote.fixture.componentInstance.Events.subscribe((word) => heard.push(word));
    remote.fault(payload);
    await remote.pass(300);
    const { session } = remote;
    expect(heard).toEqual(events);
    expect(session.ControlFaultMessages).toEqual(lines);
    expect(session.ControlFaultDialog).toBe(lines.length > 0);
    expect(session.ControlFaultLongCollision).toBe(isLong);
    expect(session.EnableUIControls).toBe(!lines.length);
    remote.fixture.componentInstance.setDialogDismiss('fault');
    // After a long collision the answer starts the way out, and the controls stay locked
    // meanwhile.
    expect(session.EnableUIControls).toBe(!isLong);
    // What is repeated to whoever listens anew is no news.
    session.setMqttSubscriptions();
    await remote.pass(60);
    remote.client.say('state/brain/remotecontrol/fault', payload, true);
    await remote.pass(60);
    expect(heard).toEqual(events);
  });
});

it('drives out of no collision from which somebody beside the robot has freed it', async () => {
  await ready();
  remote.fault('Long Collision');
  await remote.pass(400);
  // 'manualstop' is an event and not a list of faults: the dialog stays for later, but its answer
  // must no longer move the robot.
  remote.fault('manualstop');
  remote.state('stopped');
  await remote.pass(400);
  remote.session.setMqttSubscriptions();
  await remote.pass(60);
  await ready();
  expect(remote.session.ControlFaultDialog).toBe(true);
  remote.fixture.componentInstance.setDialogDismiss('fault');
  await remote.pass(1000);
  expect(remote.sent().filter((word) => !isStop(word))).toEqual([]);
  await drive();
});

describe('the way out of a collision', () => {
  const back = [-0.3, 0];

  beforeEach(async () => {
    await ready();
    remote.fault('Long Collision');
    await remote.pass(400);
    remote.sent();
    remote.fixture.componentInstance.setDialogDismiss('backward');
  });

  it('is ten steps and a stop', async () => {
    await remote.pass(10_000);
    const speeds = remote.sent();
    expect(speeds.slice(0, 10)).toEqual(Array(10).fill(back));
    // Everything after the tenth step has to be a stop, and the length check makes sure that there
    // is one.
    expect(speeds.slice(10).every(isStop)).toBe(true);
    expect(speeds.length).toBeGreaterThan(10);
    expect(remote.driving.RobotIsAutoMoving).toBe(false);
  });

  it('takes no speed from a stick that nobody holds', async () => {
    await remote.pass(900);
    remote.sent();
    // No touch has taken the stick, so its speed must not mix with the steps of the manoeuvre.
    remote.driving.onUpdateSpeed({ x: 0.1, y: 0.8 });
    expect(remote.sent()).toEqual([]);
  });

  const touch = (selector: string) => {
    const { nativeElement } = remote.fixture;
    const place = selector ? nativeElement.querySelector(selector) : document.body;
    // A tap gives these events in this order; detail 1 tells a click by pointer from one by
    // keyboard, which has 0. They bubble so that listeners further up hear them. Without a
    // selector they hit the body, outside the page's own elements.
    for (const name of ['pointerdown', 'pointerup', 'click']) {
      place.dispatchEvent(new MouseEvent(name, { bubbles: true, cancelable: true, detail: 1 }));
    }
  };

  it('is not called off by the second tap of an impatient finger, and gives time for a third', async () => {
    await remote.pass(200);
    touch('.shield');
    // A tap 200 ms after the answer doesn't end the manoeuvre, while the touches below, at 900 ms,
    // do. The first step follows between 290 and 310 ms after the tap.
    await remote.pass(290);
    expect(remote.sent()).toEqual([]);
    await remote.pass(20);
    expect(remote.sent()).toEqual([back]);
  });

  it.each<[string, () => unknown]>([
    ['another state', () => remote.state('setup')],
    ['a new fault', () => remote.fault('Lift')],
    ['a hidden application', () => remote.foreground.left$.next()],
    ['a touch of the picture', () => touch('.robot')],
    ['a touch of the stick', () => touch('custom-joystick .area')],
    ['a touch of the title', () => touch('app-toolbar')],
    [
      'a touch of a button, which does nothing else',
      () => touch('app-toolbar [aria-label=Refresh]'),
    ],
    ['a touch of the status strip', () => touch('remote-status-bar .pull')],
    ['a touch of a message above the page', () => touch('')],
    ['the end of the page', () => remote.fixture.destroy()],
  ])('ends with %s', async (_, end) => {
    await remote.pass(900);
    expect(remote.sent()).toContainEqual(back);
    expect(remote.driving.SpeedRealBS.value).toBe(0.5);
    end();
    // No time passes between the event and this read, so the stop can't come from a later output.
    // The read also empties the list, and the next check would find a leftover step or a START
    // from Refresh.
    expect(remote.sent()[0]).toEqual(zero);
    await remote.pass(5000);
    expect(remote.sent().filter((word) => !isStop(word))).toEqual([]);
  });

  it('ends when the robot falls silent', async () => {
    remote.robot.answers = false;
    await remote.pass(10_000);
    const speeds = remote.sent();
    // The silence is noticed before the ten steps are done, and the last message is a stop.
    expect(speeds.filter((word) => !isStop(word)).length).toBeLessThan(9);
    expect(speeds.at(-1)).toEqual(zero);
  });
});

it('drives by tilt while the button is held', async () => {
  await ready();
  remote.driving.switchAccelerometer(true);
  await remote.pass(100);
  const press = (phase: 'down' | 'up', fingers = 1) =>
    remote.driving.onPresenceTouch({ phase, x: 0, y: 0, fingers });
  remote.sent();
  press('down');
  for (let step = 0; step < 10; step++) {
    // tiltedBall turns z = -1 into -1 + 0.75 = -0.25, the top end of the stick, and x = 0 into its
    // middle: forwards without a turn.
    remote.tilt$.next({ x: 0, z: -1 });
    await remote.pass(100);
  }
  expect(remote.sent()).toContainEqual([0.8, 0]);
  press('up', 0);
  expect(remote.sent()).toEqual([zero]);
  for (let step = 0; step < 10; step++) {
    remote.tilt$.next({ x: 0, z: -1 });
    await remote.pass(100);
  }
  expect(remote.sent().filter((word) => !isStop(word))).toEqual([]);

  // Also when the finger was put down again so soon that its touch has not been taken.
  press('down');
  await remote.pass(500);
  press('up', 0);
  press('down');
  await remote.pass(120);
  remote.sent();
  press('up', 0);
  expect(remote.sent()).toEqual([zero]);

  // What takes control away does so for a touch that has not been taken, too.
  await remote.pass(500);
  press('down');
  remote.foreground.left$.next();
  await remote.pass(500);
  expect(remote.driving.TouchPresenceAccelerometer).toBe(false);

  // A button that goes while it is held is no longer held when it comes back.
  press('down');
  await remote.pass(500);
  // 'setup' comes while the button is pressed, and no 'up' is reported for it. The next 'down'
  // must count as a new touch all the same.
  remote.state('setup');
  await remote.pass(100);
  remote.state('ready');
  await remote.pass(500);
  press('down');
  await remote.pass(500);
  expect(remote.driving.TouchPresenceAccelerometer).toBe(true);
});

it('keeps the status strip open for its whole time, however often it was closed before', async () => {
  await ready();
  const bar = remote.fixture.componentInstance['bar'];
  // The strip opens at 0 ms, closes at 4000 and opens again at 5000. It is still open 5500 ms
  // later and closed after 6500. A timer left over from the first opening would close it within
  // 1500 ms of the second.
  for (const pause of [4000, 1000, 5500]) {
    bar.toggle();
    await remote.pass(pause);
  }
  expect(bar.StatusOpen).toBe(true);
  await remote.pass(1000);
  expect(bar.StatusOpen).toBe(false);
});

// A turn shows on one side, without its sign: 0.3 forwards is 0.3 on the left. At -0.2 the sides
// are swapped, so 0.1 shows on the right; at -0.1 they are not yet, and it stays on the left.
it.each([
  [0.3, 0.5, 0.3, 0],
  [0.1, -0.2, 0, 0.1],
  [-0.1, -0.2, 0.1, 0],
  [0.1, -0.1, 0.1, 0],
  [-0.1, 0.5, 0, 0.1],
])('a turn of %f at %f shows %f on the left and %f on the right', async (x, y, left, right) => {
  await ready();
  // The stick has to be taken first, since speeds from a stick that nobody holds are refused.
  remote.driving.take('stick');
  remote.driving.onUpdateSpeed({ x, y });
  const { AngularLeftBS, AngularRightBS, SpeedRealBS } = remote.driving;
  expect([AngularLeftBS.value, AngularRightBS.value]).toEqual([left, right]);
  remote.driving.onSpeedChange({ LeftSpeed: 1.4, RightSpeed: 1.4 });
  expect(SpeedRealBS.value).toBe(1);
});
