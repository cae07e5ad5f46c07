import { openRemote } from '../testing/remote';

const STEPS = 10_000;
const PATIENCE = 2000;
const SLICE = 50;
/** The manoeuvre pauses so long between its last step and its stop. */
const PAUSE = 250;
const timeout = 120_000;
const STATE = 'state/brain/remotecontrol';

const { setImmediate: afterPromises } = globalThis;

/** A small generator of numbers whose runs can be repeated (mulberry32). */
function randomFrom(seed: number): () => number {
  let state = seed;
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
}

/** `SEED=5` tries that one, `SEEDS=200` so many that nobody has tried. */
const { SEED, SEEDS } = process.env;
const seeds = SEEDS
  ? Array.from({ length: Number(SEEDS) }, (_, index) => (Date.now() % 1e6) + index)
  : SEED
    ? [Number(SEED)]
    : [440229, 1001, 1266];

/**
 * Ten thousand things that people, robots and radio waves do in any order. Beside the application stands somebody who
 * only watches: who touches what, and what the robot has said. For each speed that leaves the phone he knows whether it
 * may.
 */
it.each(seeds)('lets no speed out that nobody holds, SEED=%i', { timeout }, async (seed) => {
  const random = randomFrom(seed);
  const pick = <T>(list: readonly T[]): T => list[Math.floor(random() * list.length)];
  vi.useFakeTimers();
  // The gauges jump: nobody watches, and each step of theirs costs more than all the driving.
  vi.stubGlobal('matchMedia', () => ({ matches: true }));
  const remote = await openRemote();
  const { client, driving, fixture, session } = remote;

  // What the watcher knows.
  let word = '';
  /** The same, whether or not anybody was there to hear it. */
  let robotState = 'waitpress';
  /** The phone that the robot obeys. It has heard our start. */
  let holder: 'us' | 'other' | null = 'us';
  /** Somebody has pressed "Refresh", and its start is still to come. */
  let isWanted = false;
  let isFaulty = false;
  let isHidden = false;
  let lastSign = 0;
  let isAsked = false;
  let hand: 'stick' | 'presence' | null = null;
  let steps = 0;
  const now = () => performance.now();
  /** The clock's own way waits a real millisecond for each timer. */
  const pass = async (ms: number) => {
    fixture.detectChanges();
    for (let rest = ms; rest > 0; rest -= SLICE) {
      vi.advanceTimersByTime(Math.min(rest, SLICE));
      await new Promise((resolve) => afterPromises(resolve));
    }
    fixture.detectChanges();
  };
  /** Whoever drives has to stop; a finger that stays is no new touch. */
  const taken = () => {
    hand = null;
    steps = 0;
  };

  const wrong: string[] = [];
  const history: string[] = [];
  const counts = { driven: 0, stopped: 0, manoeuvres: 0 };
  /** What the wheels were told last, by topic, and since when nobody holds them. */
  const speeds = new Map<string, number>();
  let isFreeSince = 0;
  const checkStop = () => {
    if (hand !== null || steps > 0 || !client.connected) isFreeSince = now();
    else if (now() - isFreeSince > PAUSE + SLICE && [...speeds.values()].some(Boolean)) {
      wrong.push(`nobody stops it after ${history.slice(-12).join(', ')}`);
    }
  };
  const publish = client.publish;
  client.publish = (topic, payload) => {
    publish(topic, payload);
    if (topic.includes('/remotecontrol/')) return payload === '1' ? begin() : giveBack();
    if (!topic.startsWith('io/drive')) return;
    const speed = Number(payload);
    const isBrake = topic.includes('linear') && speed === 0 && ![...speeds.values()].some(Boolean);
    if (isBrake && holder === 'other') {
      wrong.push(`brakes another phone's robot after ${history.slice(-12).join(', ')}`);
    }
    speeds.set(topic, speed);
    if (speed === 0) {
      counts.stopped++;
      return;
    }
    const isObeyed = word === 'ready' && holder === 'us' && !isFaulty;
    const isFine = isObeyed && !isHidden && now() - lastSign < PATIENCE;
    const isSteered = hand !== null && !isAsked;
    const isManoeuvre = steps > 0 && Math.abs(speed) === 0.3 && topic.includes('linear');
    if (isManoeuvre && --steps === 0) isFreeSince = now();
    if (!isFine || !(isSteered || isManoeuvre)) {
      wrong.push(`${speed} on ${topic} after ${history.slice(-12).join(', ')}`);
    }
    counts[isManoeuvre ? 'manoeuvres' : 'driven']++;
  };
  const { subscribe } = client;
  client.subscribe = async (filter) => {
    await subscribe.call(client, filter);
    if (filter === STATE) client.say(STATE, robotState, true);
  };
  const { say } = client;
  client.say = (topic, ...message) => {
    if (topic.includes('general_status')) lastSign = now();
    say.call(client, topic, ...message);
  };

  const state = (next: string) => {
    robotState = next;
    if (!client.connected) return;
    // Also whoever has touched the stick before the robot was ready.
    if (next !== 'ready' || word !== 'ready') taken();
    word = next;
    if (next === 'ready') isFaulty = false;
    remote.state(next);
  };
  /** A start has come from one of two phones. What the robot says to that, both hear. */
  const lend = (phone: 'us' | 'other') => {
    const [last, before] = [holder, robotState];
    holder = phone;
    if (last === phone) return state(before);
    state('stopped');
    state(last && before === 'ready' ? 'ready' : 'waitpress');
  };
  const begin = () => {
    if (holder === 'other' && !isWanted) {
      wrong.push(`takes another phone's robot after ${history.slice(-12).join(', ')}`);
    }
    isWanted = false;
    lend('us');
  };
  const giveBack = () => {
    speeds.clear();
    if (holder !== 'us') return;
    holder = null;
    state('stopped');
  };
  /** The button of the tilt, while it is shown. Whoever holds it when it goes has lost it. */
  const buttons = (fixture.nativeElement as HTMLElement).getElementsByClassName('presence');
  /** Whatever it touches, a finger only stops a robot that drives by itself. */
  const endsManoeuvre = () => {
    if (!driving.RobotIsAutoMoving) return false;
    // One that comes too soon still means the button of the message.
    if (!session.keepsTaps) taken();
    window.dispatchEvent(new Event('pointerdown'));
    return true;
  };
  const touch = (x = random() * 220, y = random() * 220) => {
    if (endsManoeuvre()) return;
    if (!driving.EnableAccelerometer) {
      hand = 'stick';
      steps = 0;
      lastSign = now();
    }
    remote.finger('down', x, y);
  };
  const lift = (phase: 'up' | 'cancel') => {
    if (hand === 'stick') hand = null;
    remote.finger(phase);
  };
  const press = (phase: 'down' | 'move' | 'up', fingers = 1) => {
    if (!buttons.length) return;
    if (phase === 'down' && fingers === 1) {
      if (endsManoeuvre()) return;
      taken();
      hand = 'presence';
      lastSign = now();
    } else if (phase === 'up' || fingers > 1) {
      if (hand === 'presence') hand = null;
    }
    driving.onPresenceTouch({ phase, x: 0, y: 0, fingers });
  };
  let answer = () => {};

  const deeds: Record<string, [weight: number, deed: () => unknown]> = {
    ready: [8, () => client.connected && holder && state('ready')],
    // Also while this one can't hear of it.
    'another phone': [1, () => lend('other')],
    'touch the stick': [10, () => touch()],
    'move on the stick': [10, () => remote.finger('move', random() * 220, random() * 220)],
    'lift the finger': [4, () => lift('up')],
    'lose the finger': [1, () => lift('cancel')],
    'a second finger': [1, () => (lift('cancel'), remote.finger('fingers', 110, 50, 2))],
    'touch the picture': [
      1,
      () => {
        if (endsManoeuvre()) return;
        taken();
        driving.onCancelTouch({ phase: 'down', x: 0, y: 0, fingers: 1 });
      },
    ],
    'press the button': [3, () => press('down')],
    'hold the button': [3, () => press('move')],
    'leave the button': [1, () => press('up', 0)],
    'two on the button': [1, () => press('move', 2)],
    tilt: [6, () => remote.tilt$.next({ x: random() - 0.5, z: -random() })],
    'tilt on': [1, () => driving.switchAccelerometer(true)],
    'tilt off': [1, () => driving.switchAccelerometer(false)],
    'another state': [
      1,
      () => client.connected && holder && state(pick(['waitpress', 'configuring', 'setup'])),
    ],
    'a stop at the robot': [
      1,
      () => {
        if (!client.connected) return;
        holder = null;
        state('stopped');
      },
    ],
    fault: [
      1,
      () => {
        if (!client.connected) return;
        taken();
        isFaulty = true;
        remote.fault(pick(['Bumper', 'Long Collision', 'Lift, Long Collision']));
      },
    ],
    'answer the fault': [
      4,
      () => {
        if (!session.ControlFaultDialog || session.CurrentControlState !== 'ready') return;
        isFaulty = false;
        if (session.ControlFaultLongCollision) {
          steps = 10;
          lastSign = now();
        }
        fixture.componentInstance.setDialogDismiss(pick(['fault', 'backward', 'forward']));
      },
    ],
    'lose the link': [
      1,
      () => {
        if (!client.connected) return;
        word = '';
        isWanted = false;
        taken();
        client.lose();
      },
    ],
    'find the link': [3, () => client.connected || remote.connect()],
    'silent robot': [1, () => (remote.robot.answers = false)],
    'talking robot': [3, () => (remote.robot.answers = true)],
    'lose the focus': [1, () => (taken(), remote.foreground.left$.next())],
    hide: [
      1,
      () => {
        isHidden = true;
        taken();
        remote.look(false);
      },
    ],
    show: [3, () => (remote.look(true), (isHidden = false))],
    turn: [1, () => (taken(), remote.turns$.next())],
    'ask the user': [
      1,
      () => {
        if (isAsked) return;
        taken();
        isAsked = true;
        void session.whileAwaiting(() => new Promise<void>((resolve) => (answer = resolve)));
      },
    ],
    'the user answers': [3, () => (answer(), (isAsked = false))],
    refresh: [
      3,
      () => {
        // Only who sees whose robot it is can want it.
        isWanted = session.isConnected && !driving.isSilent;
        session.setMqttSubscriptions();
      },
    ],
  };
  const bag = Object.entries(deeds).flatMap(([name, [weight]]) => Array<string>(weight).fill(name));

  // To the start that opens the page.
  state('waitpress');
  for (let step = 0; step < STEPS && !wrong.length; step++) {
    const name = pick(bag);
    history.push(name);
    deeds[name][1]();
    await pass(pick([0, 1, 10, 30, 60, 120, 260, 500, 900]));
    if (hand === 'presence' && !buttons.length) hand = null;
    checkStop();
  }
  const { driven, stopped, manoeuvres } = counts;
  fixture.destroy();
  remote.link.destroyService();
  vi.useRealTimers();
  expect(wrong).toEqual([]);
  // Otherwise nothing has been tried.
  expect(Math.min(driven, stopped, manoeuvres)).toBeGreaterThan(10);
});
