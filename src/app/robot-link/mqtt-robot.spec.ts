/*
 * Drives `MqttRobotService` against a fake client on a fake clock, with the test as broker and
 * robot. The first part follows a connection from start to end and what must be gone afterwards,
 * the second what the robot tells unasked, the third requests and their replies. Most tests begin
 * with `connect`, send something, let time pass, and then compare what the client has published or
 * what the caller was told. Requests go out only after `asked`, so a test that skips it sees
 * nothing sent yet.
 */
import { TestBed } from '@angular/core/testing';
import { gunzipSync } from 'fflate';
import {
  BorderCheckAction,
  ConnectivityTypes,
  FleetRobotItem,
  GPSZoneType,
  MqttConnectionStatus,
  MqttPayload,
  RobotType,
} from '@app/model';
import { Mqtt } from '@app/platform';
import { FakeMqtt } from '@app/platform/testing/fake-mqtt';
import { ApplicationContext } from '@app/core';
import { MqttRobotService } from './mqtt-robot';
import { RobotMqttTopic } from './topics';

const { CONNECTED, CONNECTING, DISCONNECTED } = MqttConnectionStatus;

let robot: MqttRobotService;
let context: ApplicationContext;
let mqtt: FakeMqtt;
let told: string[];

beforeEach(() => {
  // Comes first, so that timers begun by the service run on the fake clock.
  vi.useFakeTimers();
  mqtt = new FakeMqtt();
  TestBed.configureTestingModule({ providers: [{ provide: Mqtt, useValue: mqtt }] });
  context = TestBed.inject(ApplicationContext);
  context.ConnectivityTypeBS.next(ConnectivityTypes.wifi);
  robot = TestBed.inject(MqttRobotService);
  told = [];
  robot.mqttStatusMessage.subscribe(({ Message }) => told.push(Message));
  robot.initService();
  vi.advanceTimersByTime(50);
});

afterEach(() => {
  robot.destroyService();
  vi.useRealTimers();
});

/**
 * The client is read after the wait, so when a start makes another client, that one is opened and
 * returned.
 */
function connect() {
  robot.startMqttConnection();
  vi.advanceTimersByTime(1000);
  mqtt.client.open();
  return mqtt.client;
}

/**
 * Puts 'me' for the client's id, so that expected topics can be written out, and reads bytes as
 * text. It looks at the latest client alone and takes nothing out of its record.
 */
const sent = () =>
  mqtt.client.published.map(({ topic, payload }) => [
    topic.replace(mqtt.client.clientId, 'me'),
    typeof payload === 'string' ? payload : new TextDecoder().decode(payload),
  ]);

/** The grant of the broker, and the pause before the request. */
const asked = () => vi.advanceTimersByTimeAsync(25);

describe('the connection', () => {
  it('tells its status, and whether the link works', () => {
    const states: unknown[] = [];
    robot.mqttConnectionStatusBS.subscribe((status) => states.push(status));
    robot.connected$.subscribe((isConnected) => states.push(isConnected));
    const client = connect();
    client.lose();
    client.open();
    robot.stopMqttConnection();
    // The first two are the values at subscription. On connecting, `connected$` turns true before
    // the status says CONNECTED. The loss and the return show as false and true in `connected$`
    // alone, while the status stays as it was, and the return brings no second message of success.
    expect(states).toEqual([
      ...[DISCONNECTED, false, CONNECTING, true, CONNECTED, false, true, false, DISCONNECTED],
    ]);
    expect(told).toEqual(['Robot Connection Successful']);
  });

  it('says once why it failed, and starts anew with another client', () => {
    robot.startMqttConnection();
    vi.advanceTimersByTime(1000);
    mqtt.client.fail('connack timeout');
    expect(told).toEqual(['Robot Connection Error!\n\nconnack timeout']);
    expect(robot.mqttConnectionStatusBS.value).toBe(DISCONNECTED);
    connect();
    expect(mqtt.clients).toHaveLength(2);
    expect(robot.getConnected()).toBe(true);
  });

  it('leaves a robot that stops when the phone vanishes, and last words when it leaves', () => {
    const client = connect();
    const topic = `brain/api/v1/remotecontrol/${client.clientId}`;
    expect(client.options).toMatchObject({ keepAliveInterval: 5, will: { topic, payload: '0' } });
    // A listener that sends its stop when the link goes down must still get it through, so
    // `connected$` has to turn false before the client is ended. The will covers the other case:
    // the broker publishes it when the client vanishes without a farewell.
    robot.connected$.subscribe((isConnected) => {
      if (!isConnected) robot.setRobotRemoteControl(MqttPayload.STOP);
    });
    robot.destroyService();
    expect(client.published).toEqual([{ topic, payload: '0' }]);
    expect(client.hasEnded).toBe(true);
  });

  it('never lets a robot miss its phone for long, whatever somebody types', () => {
    // Texts that give no positive number fall back to a time-out of 60, while 90 is taken as
    // typed. The keep-alive interval stays at 5 in all five cases.
    for (const [typed, timeout] of [
      ...['', 'x', '0', '-5'].map((text) => [text, 60]),
      ['90', 90],
    ]) {
      Object.assign(robot, { mqttkeepAliveInterval: typed, mqttConnectionTimeout: typed });
      const { options } = connect();
      expect(options).toMatchObject({ keepAliveInterval: 5, connectionTimeout: timeout });
      robot.stopMqttConnection();
    }
    // The prefix in force at connecting holds for the whole connection. The three topics, that of
    // the will and the two of the speeds, still begin with 'a' after the change to 'b/', so the
    // will and the commands reach the same robot.
    robot.prefix = 'a/';
    const client = connect();
    robot.prefix = 'b/';
    robot.setRobotSpeed(0, 0);
    expect([client.options!.will, ...client.published].map(({ topic }) => topic[0])).toEqual([
      ...['a', 'a', 'a'],
    ]);
  });

  it('starts anew with another client after something could not be sent', () => {
    // Only this client is made to throw. The next `connect` must leave it behind, though nobody
    // has called `stopMqttConnection`.
    connect().publish = () => {
      throw new Error('socket error');
    };
    robot.setRobotRemoteControl(MqttPayload.START);
    expect(robot.mqttErrorMessage).toBe('socket error');
    connect();
    expect(mqtt.clients).toHaveLength(2);
    expect(robot.mqttErrorMessage).toBe('');
  });

  it('drops the client away from any Wi-Fi, and only there', () => {
    robot.startMqttConnection();
    // The same Wi-Fi, which has no internet, as it turns out.
    context.ConnectivityTypeBS.next(ConnectivityTypes.wifi);
    vi.advanceTimersByTime(1000);
    const { client } = mqtt;
    client.open();
    expect(robot.connected$.value).toBe(true);
    context.ConnectivityTypeBS.next(ConnectivityTypes.mobile);
    vi.advanceTimersByTime(51);
    expect(client.hasEnded).toBe(true);
    expect(robot.connected$.value).toBe(false);

    robot.startMqttConnection();
    context.ConnectivityTypeBS.next(ConnectivityTypes.none);
    vi.advanceTimersByTime(1000);
    expect(mqtt.client.hasEnded).toBe(true);
  });

  it(
    'leaves nothing behind after a thousand connections and losses',
    { timeout: 60_000 },
    async () => {
      robot.robotRemoteControlState().subscribe();
      for (let count = 0; count < 1000; count++) {
        const client = connect();
        // The request is left without a reply, so its rejection has to be caught here, or it would
        // surface as an unhandled error.
        robot.robotBorderCheckAction(GPSZoneType.GPSNOGOZ, 4).catch(() => undefined);
        await asked();
        client.lose();
        client.open();
        robot.stopMqttConnection();
        expect(client.hasEnded).toBe(true);
        // A broker turns away whoever has a longer name.
        expect(client.clientId.length).toBeLessThanOrEqual(64);
      }
      robot.destroyService();
      // A round takes 1025 ms and a request times out after 10 s, so time-outs left over from the
      // last rounds would still be counted after these 10 ms.
      await vi.advanceTimersByTimeAsync(10);
      expect(vi.getTimerCount()).toBe(0);
      expect(robot.mqttCache.size).toBe(0);
      expect(context.ConnectivityTypeBS.observed).toBe(false);
    },
  );
});

describe('what is followed', () => {
  it('gathers who the robot is in one record, without names that reach all objects', () => {
    const client = connect();
    let infos: unknown;
    robot.robotInfos().subscribe((record) => (infos = record));
    client.say('brain/info/name', 'Bert');
    // As a plain key, `__proto__` would lead to the prototype that all objects share, so the word
    // must be dropped. The other texts are turned into values: 'True' becomes true and '4.6' a
    // number.
    client.say('brain/info/__proto__/polluted', 'yes');
    client.say('brain/info/rtk', 'True');
    client.say('brain/info/branch', '4.6');
    expect(infos).toEqual({ name: 'Bert', rtk: true, branch: 4.6 });
    expect('polluted' in {}).toBe(false);
  });

  it('keeps a state a text when its neighbours talk', () => {
    const client = connect();
    const states: unknown[] = [];
    robot.robotBorderCheckState().subscribe((state) => states.push(state));
    client.say('state/brain/bordercheck', 'Starting');
    // This topic lies below that of the state. It must neither turn the state into a record nor
    // make it be told again.
    client.say('state/brain/bordercheck/id', 'GpsNoGoZone/4');
    expect(states).toEqual([null, 'Starting']);
  });

  it('is subscribed to again after each connection', () => {
    const client = connect();
    // The call alone subscribes at the broker; nobody has to listen to the stream it returns.
    robot.robotRemoteControlState();
    client.lose();
    client.open();
    const topic = RobotMqttTopic.robotRemoteControlStateTopic;
    expect(client.subscribed).toEqual([topic, topic]);
  });
});

describe('requests', () => {
  const mower = Object.assign(new FleetRobotItem(), { RobotType: RobotType.Vantile });

  it('go out under the name of the client, compressed for robots that can read it', async () => {
    const client = connect();
    robot.robotConfiguration(mower).subscribe();
    await asked();
    const [topic, body] = sent()[0];
    expect(topic).toBe('brain/api/v1/getparams/me');
    expect(JSON.parse(body).Paths).toContain('Navigation/UserParameters');
    expect(client.subscribed).toEqual([`brain/api/v1/getparams/${client.clientId}/resp`]);

    robot.robotUpdateConfiguration({ ...mower, HasGzip: true }, { a: 1 }).catch(() => undefined);
    await asked();
    const packed = client.published[1].payload as Uint8Array;
    expect(new TextDecoder().decode(gunzipSync(packed))).toBe('{"a":1}');
  });

  it.each([
    [GPSZoneType.GPSNOGOZ, BorderCheckAction.STOP, 'GpsNoGoZone/4/Stop', 'SUCCES', 'SUCCES'],
    [GPSZoneType.GPSDZ_WIRE, undefined, 'GpsDefinedZone/4', 'FAIL/no trust', Error('no trust')],
    [GPSZoneType.GPSNOGOZ, undefined, 'GpsNoGoZone/4', 'Fail', 'Fail'],
  ])('%s border check', async (kind, action, body, reply, result) => {
    const client = connect();
    // Success and failure both end up as a value here. A reason after the slash makes an error
    // with that text, as in 'FAIL/no trust'; a bare 'Fail' comes back as the word itself.
    const answer = robot.robotBorderCheckAction(kind, 4, action).catch((error) => error);
    await asked();
    expect(sent()).toEqual([['brain/api/v1/bordercheck/me', body]]);
    client.answer('brain/api/v1/bordercheck', reply);
    expect(await answer).toEqual(result);
  });

  it('get the replies in their order, also after a time-out', async () => {
    const client = connect();
    const check = (action?: BorderCheckAction) =>
      robot.robotBorderCheckAction(GPSZoneType.GPSNOGOZ, 4, action).catch(({ message }) => message);
    const start = check();
    await vi.advanceTimersByTimeAsync(9000);
    const stop = check(BorderCheckAction.STOP);
    // Now the start is 10 s old and has timed out, the stop only 1 s. The first reply still
    // belongs to the start and is dropped, so the stop gets 'not running'. Handed to whoever is
    // waiting, SUCCES would have told the caller that the stop had worked.
    await vi.advanceTimersByTimeAsync(1000);
    client.answer('brain/api/v1/bordercheck', 'SUCCES');
    client.answer('brain/api/v1/bordercheck', 'fail/not running');
    expect([await start, await stop]).toEqual(['Request Timeout', 'not running']);
  });

  it('start a border check on a line without missing replies, or not at all', async () => {
    const check = (action?: BorderCheckAction) =>
      robot.robotBorderCheckAction(GPSZoneType.GPSNOGOZ, 4, action).catch(({ message }) => message);
    const first = connect();
    const lost = check();
    await vi.advanceTimersByTimeAsync(10_000);
    expect(await lost).toBe('Request Timeout');
    // What ends it leaves at once.
    const stop = check(BorderCheckAction.STOP);
    await vi.advanceTimersByTimeAsync(10_000);
    expect([await stop, first.published.length]).toEqual(['Request Timeout', 2]);

    // Two replies are missing by now, so a late one could be taken for the answer to this start.
    // It goes out neither on the old line nor on the new one: the clock stands still while `late`
    // is awaited, so it has failed long before 10 s are over.
    const late = check();
    await vi.advanceTimersByTimeAsync(400);
    mqtt.client.open();
    expect(await late).toBe('Request Timeout');
    await asked();
    expect(sent()).toEqual([]);

    const start = check();
    await asked();
    mqtt.client.answer('brain/api/v1/bordercheck', 'SUCCES');
    expect(await start).toBe('SUCCES');
  });

  it('are not sent after their caller was told that they failed, nor on the next connection', async () => {
    const client = connect();
    // The broker's consent to the subscription is held back until `grant`. It comes after the
    // caller has heard of the time-out, when the robot must not begin a check that nobody expects.
    client.grantsAtOnce = false;
    const start = () => robot.robotBorderCheckAction(GPSZoneType.GPSNOGOZ, 4);
    const late = expect(start()).rejects.toThrow('Request Timeout');
    await vi.advanceTimersByTimeAsync(10_000);
    client.grant();
    await asked();

    const cut = expect(start()).rejects.toThrow('Request Timeout');
    // Granted, but the line drops before the pause that precedes the request is over. The new
    // connection must not send it belatedly.
    client.grant();
    client.lose();
    client.open();
    // The comma puts the loss before the request, which is thus made without a link and must not
    // wait for the next one.
    const offline = (client.lose(), expect(start()).rejects.toThrow('Request Timeout'));
    client.open();
    await vi.advanceTimersByTimeAsync(10_000);
    await Promise.all([late, cut, offline]);
    expect(client.published).toEqual([]);
  });
});
