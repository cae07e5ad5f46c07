import { MqttPayload } from '@app/model';
import type { Timers } from './timers';
import type { Axis, Wheels } from './wheels';

const { STOPPED, WAIT, CONFIGURING, SETUP, READY, NOFAULTS, MANUALSTOP, SHUTTINGDOWN } =
  MqttPayload;

const STATE = 'state/brain/remotecontrol';
const FAULTS = `${STATE}/fault`;
/** Until somebody presses the button on the robot. */
const WALK_TO_THE_ROBOT = 2000;
const RECOVERY = 3000;

/** Who may drive, and when: the states through which the robot goes until it obeys. */
export class RemoteControl {
  state: string = STOPPED;
  /** Whether somebody presses the button when the robot waits for it. */
  isPressed = true;
  /** The phone that has control. */
  private holder: string | null = null;
  private robbed: string | null = null;
  private callOff: () => void = () => undefined;

  constructor(
    private readonly wheels: Wheels,
    private readonly timers: Timers,
    private readonly say: (topic: string, word: string) => void,
  ) {
    say(STATE, STOPPED);
    say(FAULTS, NOFAULTS);
  }

  start(client: string): void {
    if (this.holder && this.holder !== client) return this.takeOver(client);
    this.holder = client;
    if (this.state !== STOPPED) return this.say(STATE, this.state);
    this.become(WAIT);
    if (this.isPressed) this.next(WALK_TO_THE_ROBOT, () => this.press());
  }

  stop(client: string): void {
    if (client === this.holder) this.end();
  }

  /** Somebody presses the button on the robot. */
  press(): void {
    if (this.state !== WAIT) return;
    this.become(CONFIGURING);
    this.next(300, () => {
      this.become(SETUP);
      this.next(500, () => this.become(READY));
    });
  }

  /** All that the phone sees from which control is taken are these two words. */
  private takeOver(client: string): void {
    const wasReady = this.state === READY;
    this.end();
    this.holder = client;
    if (wasReady) this.next(100, () => this.become(READY));
    else this.start(client);
  }

  /** A second phone takes control from the first, and with null gives it back. */
  lend(client: string | null): void {
    const to = client ?? this.robbed;
    this.robbed = client && this.holder;
    if (to) this.takeOver(to);
  }

  /** Fault names separated by commas. */
  fail(faults: string): void {
    const names = faults.split(',').map((name) => name.replace(/\s/g, '').toLowerCase());
    if (names.includes(MqttPayload.LONGCOLLISION)) this.wheels.collide();
    this.say(FAULTS, faults);
    if (names.some((name) => name === MANUALSTOP || name === SHUTTINGDOWN)) return this.end();
    if (this.state === STOPPED) return;
    this.become(SETUP);
    this.next(RECOVERY, () => {
      this.say(FAULTS, NOFAULTS);
      this.become(READY);
    });
  }

  /** Goes into a state and stays there until something else happens. */
  become(state: string): void {
    this.callOff();
    this.state = state;
    if (state !== READY) this.wheels.stop();
    this.say(STATE, state);
  }

  drive(axis: Axis, value: unknown): void {
    if (value === 0 || this.state === READY) this.wheels.set(axis, value);
  }

  private end(): void {
    this.holder = null;
    this.become(STOPPED);
  }

  private next(milliseconds: number, act: () => void): void {
    this.callOff = this.timers.after(milliseconds, act);
  }
}
