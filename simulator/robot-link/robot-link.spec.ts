/*
 * Plays phones that talk to the simulated robot over MQTT in a WebSocket, while plain HTTP
 * requests to `/_link` switch its faults and look at its state. The two ways are separate, so a
 * test can still steer and watch the robot when the phone's line is held, lost or cut. A `Phone`
 * collects all that it hears, and the tests compare that with what the robot reports of itself.
 * Much of it depends on real time, so the pauses have to fit the robot's own delays.
 */
import { setTimeout as wait } from 'node:timers/promises';
import { gzipSync } from 'node:zlib';
import { type MqttClient, connect } from 'mqtt';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { type Cloud, startCloud } from '../cloud';
import { Client } from '../testing/client';
import { decode } from './payload';

let cloud: Cloud;
let http: Client;

// A new cloud for each test, so that no switch, parameter or logged message carries over.
beforeEach(async () => {
  cloud = await startCloud({ fleet: 4 });
  http = new Client(cloud);
});
afterEach(() => cloud.close());

const link = (body: object) => http.ask('POST', '/_link', body);
const look = async (topic = '') => (await http.ask('GET', `/_link?match=${topic}`)).body;

/** A phone that has joined the robot's Wi-Fi, with all that it has heard. */
class Phone {
  readonly heard: [topic: string, word: string][] = [];

  private constructor(
    readonly id: string,
    readonly client: MqttClient,
  ) {
    // Listens before the connection stands, so that nothing the robot says is missed.
    client.on('message', (topic, payload) => this.heard.push([topic, String(payload)]));
  }

  /**
   * Settles with whichever comes first, the connection or its end. Without reconnecting, a phone
   * that was cut stays away, which the tests rely on. The broker publishes the will when the phone
   * vanishes without a goodbye; its "0" is the same message with which a phone gives up control.
   */
  static async join(id = 'ANDROID-DEV-QU5EUK9JRF8xMjM0NTY3ODkW57'): Promise<Phone> {
    const client = connect(`ws://127.0.0.1:${cloud.port}`, {
      clientId: id,
      protocolId: 'MQIsdp',
      protocolVersion: 3,
      reconnectPeriod: 0,
      will: {
        topic: `brain/api/v1/remotecontrol/${id}`,
        payload: Buffer.from('0'),
        qos: 0,
        retain: false,
      },
    });
    const phone = new Phone(id, client);
    await new Promise<void>((resolve, reject) => {
      client.once('connect', () => resolve());
      client.once('close', () => reject(new Error('The robot hung up.')));
    });
    return phone;
  }

  words = (topic: string) => this.heard.filter(([from]) => from === topic).map(([, word]) => word);

  /** Sends a request and gives what arrives on the topic of its answer. */
  async ask(name: string, body: unknown, pack = false): Promise<unknown> {
    const topic = `brain/api/v1/${name}/${this.id}`;
    // The wildcard catches both "/resp" and "/error", and waiting for the subscription keeps a
    // quick answer from being missed.
    await this.client.subscribeAsync(`${topic}/+`);
    // Marks where the new messages begin, so that an earlier answer to the same question is not
    // taken for this one.
    const before = this.heard.length;
    const text = typeof body === 'string' ? body : JSON.stringify(body);
    this.client.publish(topic, pack ? gzipSync(text) : text);
    return vi.waitFor(
      () => {
        // While nothing has come, `find` gives undefined and taking it apart throws, which makes
        // `waitFor` try again. A reply that is lost thus ends as a rejection after 2 seconds.
        const [from, word] = this.heard.slice(before).find(([from]) => from.startsWith(topic))!;
        return from.endsWith('/error') ? 'error' : decode(Buffer.from(word));
      },
      { timeout: 2000 },
    );
  }
}

it('says who it is to whoever subscribes', async () => {
  const phone = await Phone.join();
  await phone.client.subscribeAsync('brain/info/#');
  // Counted first, because a topic heard twice would not show in the object below.
  await vi.waitFor(() => expect(phone.heard).toHaveLength(7));
  expect(Object.fromEntries(phone.heard)).toEqual({
    'brain/info/name': 'Cricket Outfield',
    'brain/info/brversion': '5.1.4.2207',
    'brain/info/rtk': 'True',
    'brain/info/vsb': 'False',
    'brain/info/apiversion': '12',
    'brain/info/branch': '5.1',
    'brain/info/serialnr': 'VL204518',
  });
});

it('reads and writes parameters, whole nodes, all or none', async () => {
  const phone = await Phone.join();
  const read = (...Paths: string[]) => phone.ask('getparams', { Paths }, true);
  const name = 'Navigation/UserParameters/RobotName';
  // The last key names nothing in the document and is simply absent from the answer.
  expect(await read(name, 'BrainVersion', 'Safety/UserParameters', 'Navigation/Nothing')).toEqual({
    [name]: 'Cricket Outfield',
    BrainVersion: '5.1.4.2207',
    'Safety/UserParameters': { PINCode: '3318', UserMaxTrack: 45 },
  });

  expect(await phone.ask('setparams', { [name]: 'Boundary' }, true)).toEqual({
    Result: true,
    Error: '',
    Operations: [{ op: 'replace', path: name, value: 'Boundary', Result: true }],
  });
  // The robot adds the shares of parcels and defined zones: 60 here and 35 from the zones that it
  // already has make the 95 in the refusal.
  const parcels = { 'Navigation/UserParameters/Parcels': [{ ParcelId: 1, Percentage: 60 }] };
  for (const [nodes, reason] of [
    [{ [name]: 'Other', 'Navigation/UserParameters/Nmae': 'x' }, /Unknown parameter: .*Nmae/],
    [{ [name]: 'Other', ...parcels }, /^The parcel percentage are invalid: 95$/],
  ] as const)
    expect(await phone.ask('setparams', nodes)).toMatchObject({
      Result: false,
      Error: expect.stringMatching(reason),
    });
  // Both refused writes also carried a valid new name; that it is still "Boundary" shows that
  // nothing of them was kept.
  expect(await read(name)).toEqual({ [name]: 'Boundary' });
  expect(await phone.ask('getparams', 'no record')).toBe('error');
});

const STATE = 'state/brain/remotecontrol';

/** A phone that has control of a robot which is ready to ride. */
async function driver(): Promise<Phone> {
  // The waits until "ready" are 2000, 300 and 500 ms, more than the second for which `waitFor`
  // tries by default, so the pace is raised first.
  await link({ pace: 10 });
  const phone = await Phone.join();
  await phone.client.subscribeAsync([STATE, `${STATE}/fault`]);
  phone.client.publish(`brain/api/v1/remotecontrol/${phone.id}`, '1');
  await vi.waitFor(() => expect(phone.words(STATE)).toContain('ready'));
  return phone;
}

const drive = (phone: Phone, linear: unknown, angular: unknown = 0) => {
  phone.client.publish('io/drive/0/manuallinearspeed/set', JSON.stringify(linear));
  phone.client.publish('io/drive/0/manualangularspeed/set', JSON.stringify(angular));
};

const speeds = async () => {
  // Gives the commands time to reach the wheels.
  await wait(60);
  const { left, right } = (await look()).speed;
  return [left, right];
};

it('drives only when ready, turns left with a positive turn, and stops without new commands', async () => {
  // This phone never asked for control, and the robot is still stopped, so only a speed of 0 would
  // get through.
  const early = await Phone.join('EARLY');
  drive(early, 0.5);
  expect(await speeds()).toEqual([0, 0]);

  const phone = await driver();
  expect(phone.words(STATE)).toEqual(['stopped', 'waitpress', 'configuring', 'setup', 'ready']);
  drive(phone, 0.5, 0.1);
  // The turn is taken from the left wheel and added to the right: 0.5 - 0.1 and 0.5 + 0.1.
  expect(await speeds()).toEqual([0.4, 0.6]);
  // Neither value is accepted, so the speeds from before stay.
  drive(phone, 2, 'fast');
  expect(await speeds()).toEqual([0.4, 0.6]);
  await wait(1650);
  const { speed, distance, heading } = await look();
  expect(speed).toEqual({ left: 0, right: 0 });
  // Half a metre in a second and some more while it brakes, and 0.2 m/s between wheels that stand half a metre apart.
  expect(distance).toBeGreaterThan(0.45);
  expect(distance).toBeLessThan(0.85);
  // 0.2 m/s over half a metre is 0.4 rad/s, about 23 degrees in a second; braking adds some. A
  // left turn lowers the heading, which starts at 90.
  expect(heading).toBeLessThan(90 - 20);
  expect(heading).toBeGreaterThan(90 - 36);
});

it('stops for faults, for other phones, and for one that vanishes', async () => {
  const phone = await driver();
  const { client } = phone;
  const last = (word: string) => vi.waitFor(() => expect(phone.words(STATE).at(-1)).toBe(word));

  drive(phone, 0.5);
  await link({ fault: 'Long Collision,Bumper' });
  // The pause in `speeds` also lets "setup" arrive, so that the next line waits for the recovery
  // and not for the "ready" from before.
  expect(await speeds()).toEqual([0, 0]);
  await last('ready');
  expect(phone.words(`${STATE}/fault`)).toEqual(['nofaults', 'Long Collision,Bumper', 'nofaults']);
  // After a long collision the robot is ready again but does not go forward; backing away works.
  drive(phone, 0.3);
  expect(await speeds()).toEqual([0, 0]);
  drive(phone, -0.3);
  expect(await speeds()).toEqual([-0.3, -0.3]);

  await link({ controller: 'other' });
  await vi.waitFor(() => expect(phone.words(STATE).slice(-2)).toEqual(['stopped', 'ready']));
  // Who does not hold control cannot end it.
  client.publish(`brain/api/v1/remotecontrol/${phone.id}`, '0');
  await wait(50);
  expect((await look()).state).toBe('ready');
  // Null hands control back to the phone that held it when it was lent.
  await link({ controller: null });
  await last('ready');
  // The last word may still be the earlier "ready"; the pause lets the handover finish before the
  // phone drives again.
  await wait(50);

  // With the watchdog off the speed lasts beyond a second, so the stop that follows can only come
  // from the phone vanishing.
  await link({ watchdog: false });
  drive(phone, -0.2);
  await wait(1100);
  expect(await speeds()).toEqual([-0.2, -0.2]);
  // Breaks the line without a goodbye, so the broker sends the will, and its "0" ends the control
  // that this phone holds.
  client.stream.destroy();
  expect(await speeds()).toEqual([0, 0]);
  expect(await look()).toMatchObject({ state: 'stopped', phones: 0 });
  const { messages } = await look('remotecontrol');
  expect(messages.at(-1)).toMatchObject({ client: phone.id, body: 0 });
});

it('loses, delays and replaces what is said', async () => {
  const phone = await Phone.join();
  const status = () => phone.ask('general_status', {});
  await link({ match: 'status', lose: 1 });
  // The only reply to be lost is used up here, so the same question is answered on the next line.
  await expect(status()).rejects.toThrow();
  expect(await status()).toMatchObject({ Pose: { Trust: 2 } });
  await link({ match: 'status', answer: { Result: true } });
  expect(await status()).toEqual({ Result: true });
  // A match with nothing beside it removes the rule, and the robot's own answer returns.
  await link({ match: 'status' });
  await link({ trust: 1.4 });
  expect(await status()).toMatchObject({ Pose: { Trust: 1.4 } });

  await phone.client.subscribeAsync(STATE);
  await link({ silent: true });
  await link({ state: 'setup' });
  await wait(50);
  // Only the state from subscribing was heard; "setup" follows once the silence ends.
  expect(phone.words(STATE)).toEqual(['stopped']);
  await link({ silent: false });
  await vi.waitFor(() => expect(phone.words(STATE)).toEqual(['stopped', 'setup']));
  expect((await link({ slient: true })).status).toBe(400);
});

it('cuts, refuses, holds back and loses connections', async () => {
  const phone = await Phone.join();
  await phone.client.subscribeAsync(STATE);
  await link({ stall: true });
  phone.client.publish(`brain/api/v1/remotecontrol/${phone.id}`, '1');
  await link({ state: 'setup' });
  await wait(100);
  // Held messages have not reached the robot yet, so its log is empty too.
  expect((await look()).messages).toEqual([]);
  expect(phone.words(STATE)).toEqual(['stopped']);
  await link({ stall: false });
  await vi.waitFor(async () => expect((await look()).messages).toHaveLength(1));
  await vi.waitFor(() => expect(phone.words(STATE)).toContain('setup'));

  await link({ gone: true });
  // Something must get lost here: only a line with a gap is cut when the air opens again, and one
  // that lost nothing would go on.
  phone.client.publish(`brain/api/v1/remotecontrol/${phone.id}`, '0');
  await wait(50);
  expect(phone.client.connected).toBe(true);
  expect((await look()).messages).toHaveLength(1);
  await link({ gone: false });
  await vi.waitFor(() => expect(phone.client.connected).toBe(false));

  const next = await Phone.join('NEXT');
  // Switches run in this order, so nobody can join again between the refusal and the cut.
  await link({ refuse: true, cut: true });
  await vi.waitFor(() => expect(next.client.connected).toBe(false));
  await expect(Phone.join('THIRD')).rejects.toThrow('hung up');

  // The refusal was switched on the robot visited before, so a phone can join this one.
  await link({ serial: 'LU310044' });
  const other = await Phone.join();
  await other.client.subscribeAsync('brain/info/serialnr');
  await vi.waitFor(() => expect(other.words('brain/info/serialnr')).toEqual(['LU310044']));
});

it('checks a border of its own document, and forgets the outcome when told to', async () => {
  const phone = await driver();
  const CHECK = 'state/brain/bordercheck';
  const ask = (action = '') => phone.ask('bordercheck', `GpsNoGoZone/104${action}`);
  expect(await ask()).toBe('fail/Remote control is on');
  // Sent on the same connection as the next question, so control is given up before the robot
  // reads that question.
  phone.client.publish(`brain/api/v1/remotecontrol/${phone.id}`, '0');
  expect(await ask()).toBe('SUCCES');
  await phone.client.subscribeAsync(`${CHECK}/#`);
  await vi.waitFor(() => expect(phone.words(CHECK).at(-1)).toBe('NotifyEnd'), 3000);
  expect(phone.words(`${CHECK}/id`)).toEqual(['GpsNoGoZone/104']);
  expect(phone.words(`${CHECK}/progress`).at(-1)).toBe('0');
  // Only this step writes the outcome into the robot's document, where zone 104 then has its
  // `Validity`.
  expect(await ask('/Validate')).toBe('SUCCES');
  const path = 'Navigation/UserParameters/GpsNoGoZones';
  const { [path]: zones } = (await phone.ask('getparams', { Paths: [path] })) as Record<
    string,
    unknown
  >;
  expect(zones).toMatchObject([{ Id: 103 }, { Id: 104, Validity: true }]);

  phone.client.publish(CHECK, '');
  await vi.waitFor(() => expect(phone.words(CHECK).at(-1)).toBe(''));
  const next = await Phone.join('NEXT');
  await next.client.subscribeAsync([CHECK, STATE]);
  // A phone that comes later hears the state but nothing of the border check, so the outcome is no
  // longer remembered.
  await vi.waitFor(() => expect(next.heard).toEqual([[STATE, 'stopped']]));
  await link({ retain: false });
  const last = await Phone.join('LAST');
  await last.client.subscribeAsync([STATE, 'brain/info/name']);
  // Without remembered states a new subscriber hears no state, yet the robot still says its name.
  await vi.waitFor(() => expect(last.heard).toEqual([['brain/info/name', 'Cricket Outfield']]));
});
