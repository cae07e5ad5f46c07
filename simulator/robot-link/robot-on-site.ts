/*
 * Joins the parts of one simulated robot behind a message broker. What the broker hears comes to
 * `hear`, which logs it and passes it on: speeds and remote control to `remoteControl`, the rest
 * to `requests`, whose answers go back out through the broker. State words leave through `say`,
 * which remote control and border check are given too. `unsaid` governs both ways out: while it is
 * a map, state words wait in it and answers are dropped. Wheels and timers are shared by the
 * parts, so one `stop` reaches them all.
 */
import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import { MqttPayload } from '@app/model';
import type { Configurations } from '../configuration/configurations';
import type { Fleet } from '../fleet/fleet';
import type { Robot } from '../fleet/robot';
import { record } from '../http/body';
import { onLawn } from '../life/lawn';
import { type Border, BorderCheck } from './border-check';
import { Broker, type Heard } from './broker';
import { MessageLog } from './message-log';
import { readParameters, writeParameters } from './parameters';
import { decode, encode } from './payload';
import { RemoteControl } from './remote-control';
import { Requests, wantedPaths } from './requests';
import { checkPoints } from './rings';
import { Timers } from './timers';
import { Wheels } from './wheels';

/**
 * The group catches the axis: "io/drive/0/manuallinearspeed/set" gives "linear", which `hear`
 * hands to the remote control as it is.
 */
const DRIVE = /^io\/drive\/0\/manual(linear|angular)speed\/set$/;
const REMOTE_CONTROL = 'brain/api/v1/remotecontrol/';
const IDENTITY = {
  name: 'Navigation/UserParameters/RobotName',
  brversion: 'BrainVersion',
  rtk: 'Navigation/HasGpsRTK',
  vsb: 'Navigation/HasVSB',
  apiversion: 'Navigation/UserParameters/RemoteAPIVersion',
  branch: 'Navigation/UserParameters/ReleaseBranch',
};

/** The robot beside which somebody stands: what it says and does on its own Wi-Fi. */
export class RobotOnSite {
  readonly log = new MessageLog();
  readonly timers = new Timers();
  /**
   * The arrow looks up `hear` only when a message comes; `remoteControl` and `requests`, which it
   * needs, are set later, in the constructor.
   */
  readonly broker = new Broker((heard) => this.hear(heard));
  readonly wheels: Wheels;
  readonly remoteControl: RemoteControl;
  readonly borderCheck: BorderCheck;
  readonly requests: Requests;
  /** What its receiver says of itself, from 0 to 2. */
  trust = { position: 2, heading: 2 };
  /** What it would have said on its state topics while it was silent; null while it speaks. */
  private unsaid: Map<string, string> | null = null;

  constructor(
    readonly robot: Robot,
    private readonly fleet: Fleet,
    private readonly configurations: Configurations,
  ) {
    // The wheels have to exist before the remote control, which is handed them. `say` is a field,
    // so it is already set when the constructor body runs.
    this.wheels = new Wheels(onLawn(robot.lawn, 4, 2));
    this.remoteControl = new RemoteControl(this.wheels, this.timers, this.say);
    this.borderCheck = new BorderCheck(
      {
        find: (zone) => this.findZone(zone),
        isRemoteControlled: () => this.remoteControl.state !== MqttPayload.STOPPED,
        // Puts the robot there at once instead of driving it, so `distance` does not grow. The
        // border names its coordinates with capitals, the wheels without.
        moveTo: ({ Latitude, Longitude }) =>
          (this.wheels.position = { latitude: Latitude, longitude: Longitude }),
        say: this.say,
      },
      this.timers,
    );
    // Each `answer` reads the document when it is called, so it sees earlier writes. `setparams`
    // goes through `write`, because a change may also alter what the robot has announced of
    // itself.
    this.requests = new Requests(
      {
        getparams: {
          takes: 300,
          answer: (body) => readParameters(this.document, wantedPaths(body)),
        },
        setparams: { takes: 800, answer: (body) => this.write(record(body)) },
        'segments-filter': { takes: 1000, answer: checkPoints },
        ispolygonvalid: { takes: 1000, answer: checkPoints },
        bordercheck: { takes: 50, answer: (body) => this.borderCheck.ask(body) },
        general_status: { takes: 20, answer: () => this.status() },
      },
      this.timers,
      (topic, answer) => {
        // An answer that falls into the silence is lost for good, unlike a state word, which `say`
        // keeps for later.
        if (!this.unsaid) this.broker.publish(topic, encode(answer));
      },
    );
    this.introduce();
  }

  admit(request: IncomingMessage, socket: Duplex, head: Buffer): void {
    this.broker.admit(request, socket, head);
  }

  stop(): void {
    this.timers.stop();
    // The wheels run on an interval of their own that `timers` does not know. This only brakes
    // them; the interval clears itself once they have come to rest, about 500 ms later.
    this.wheels.stop();
    this.broker.close();
  }

  /** Silent, it still hears and obeys. */
  set isSilent(silent: boolean) {
    // Switching silence on twice keeps the words already waiting.
    if (silent) this.unsaid ??= new Map();
    else {
      const unsaid = this.unsaid ?? [];
      // Has to come before the loop: while `unsaid` is a map, `say` would put the words back into
      // it instead of publishing them.
      this.unsaid = null;
      for (const [topic, word] of unsaid) this.say(topic, word);
    }
  }

  private get document(): Record<string, unknown> {
    return this.configurations.onBoard(this.robot);
  }

  /**
   * An arrow field, so that it keeps its `this` when it is handed to other objects. In silence a
   * later word on a topic replaces the earlier one: after "a" and then "b", only "b" is published
   * at the end.
   */
  private readonly say = (topic: string, word: string): void => {
    if (this.unsaid) this.unsaid.set(topic, word);
    else this.broker.publish(topic, word, true);
  };

  private introduce(): void {
    const values = readParameters(this.document, Object.values(IDENTITY));
    for (const [name, key] of Object.entries(IDENTITY)) {
      // A missing value is announced as an empty word; `??` lets false and 0 through, which `||`
      // would turn into an empty word too.
      const value = values[key] ?? '';
      // Yes and no are written as its own language writes them.
      const word = typeof value === 'boolean' ? (value ? 'True' : 'False') : String(value);
      this.say(`brain/info/${name}`, word);
    }
    this.say('brain/info/serialnr', this.robot.serial);
  }

  private hear({ client, topic, payload }: Heard): void {
    const body = decode(payload);
    this.log.add({ time: Date.now(), client, topic, body });
    const axis = DRIVE.exec(topic)?.[1];
    if (axis) this.remoteControl.drive(axis as 'linear' | 'angular', body);
    else if (topic.startsWith(REMOTE_CONTROL)) {
      // What follows the prefix names the phone: "brain/api/v1/remotecontrol/abc" gives "abc".
      // Only the numbers 1 and 0 act; another body under this prefix is logged and then ignored,
      // and does not reach `requests`.
      const phone = topic.slice(REMOTE_CONTROL.length);
      if (body === 1) {
        // It does not follow a border with somebody at the wheel.
        this.borderCheck.stop();
        this.remoteControl.start(phone);
      } else if (body === 0) this.remoteControl.stop(phone);
    } else this.requests.take(topic, body);
  }

  private write(nodes: Record<string, unknown>) {
    const written = writeParameters(this.document, nodes);
    // The name and other announced values are among the parameters, so a successful write
    // announces them anew.
    if (written.Result) this.introduce();
    return written;
  }

  private findZone(zone: string): Border | undefined {
    // "GpsNoGoZone/12" is sought by `Id` among the no-go zones; with another word before the
    // slash, 12 is sought by `ParcelId` among the defined zones.
    const [kind, id] = zone.split('/');
    const [list, key] =
      kind === 'GpsNoGoZone' ? ['GpsNoGoZones', 'Id'] : ['GpsDefinedZones', 'ParcelId'];
    const path = `Navigation/UserParameters/${list}`;
    const zones = readParameters(this.document, [path])[path] as
      Record<string, unknown>[] | undefined;
    // The id cut from the text is a string, so the stored one is made a string before comparing.
    // No list or no match gives undefined.
    return zones?.find((candidate) => String(candidate[key]) === id);
  }

  private status() {
    const { wheels, trust } = this;
    const { battery } = this.fleet.state(this.robot);
    // Grows with the speed in either direction and is rounded to two decimals: -0.333 m/s gives
    // 1.33. `toFixed` returns text, hence `Number`.
    const current = (speed: number) => Number((Math.abs(speed) * 4).toFixed(2));
    return {
      Pose: {
        Lat: wheels.position.latitude,
        Lng: wheels.position.longitude,
        Trust: trust.position,
        // North is never exactly 0: that is how a missing heading arrives.
        Head: wheels.heading || 0.01,
        TrustHeading: trust.heading,
      },
      Traction: {
        LeftSpeed: wheels.left,
        RightSpeed: wheels.right,
        LeftCurrent: current(wheels.left),
        RightCurrent: current(wheels.right),
      },
      Power: { SoC: battery, Voltage: 22 + battery * 0.07, Current: wheels.isMoving ? -6.4 : -0.8 },
      Stack: this.tasks(),
    };
  }

  private tasks() {
    const task = (name: string, state: string, subtasks: object[] = []) => ({
      name,
      state,
      subtasks,
    });
    const remote = task('RemoteControl', this.remoteControl.state);
    // The waiting task appears only below 1.2: a position trust of 1.1 adds it, 1.2 itself does
    // not.
    const receiver = this.trust.position < 1.2 ? [task('WaitForGpsSignal', 'running')] : [];
    return task('Brain', 'running', [remote, ...receiver]);
  }
}
