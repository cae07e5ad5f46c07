import { type GeoPoint, BorderCheckAction, MqttPayload } from '@app/model';
import type { Timers } from './timers';

const STATE = 'state/brain/bordercheck';

/** What the robot checks: a zone or a no-go zone of its own document. */
export interface Border {
  Coordinates?: GeoPoint[];
  Validity?: boolean;
}

/** What it needs of its surroundings. */
export interface Ground {
  /** By a name such as "GpsDefinedZone/3" or "GpsNoGoZone/4". */
  find(zone: string): Border | undefined;
  isRemoteControlled(): boolean;
  moveTo(point: GeoPoint): void;
  say(topic: string, word: string): void;
}

const first: [word: MqttPayload, milliseconds: number][] = [
  [MqttPayload.WAITING_FOR_USER_ACK, 2000],
  [MqttPayload.WAITING_FOR_COVER, 1000],
  [MqttPayload.STARTING, 1000],
  [MqttPayload.GOING_TO_FIRST_POINT, 1000],
];
const EACH_POINT = 500;
/** Where it waits until somebody decides. */
const decisions: unknown[] = [
  MqttPayload.NOTIFY_END,
  MqttPayload.NO_TRUST,
  MqttPayload.USER_INTERRUPTION,
];

/** Follows the border of one zone, point by point, and asks at the end whether it was right. */
export class BorderCheck {
  /** The zone under way, such as "GpsDefinedZone/3": its record may be replaced meanwhile. */
  private zone: string | null = null;
  private left = 0;
  private state = '';
  private callOff: () => void = () => undefined;

  constructor(
    private readonly ground: Ground,
    private readonly timers: Timers,
  ) {}

  /** "GpsDefinedZone/3", alone or followed by "/Stop" or "/Validate". */
  ask(request: unknown): string {
    const [kind, id, action] = String(request).split('/');
    const zone = `${kind}/${id}`;
    const border = this.ground.find(zone);
    if (!border) return 'fail/Unknown zone';
    if (action === BorderCheckAction.STOP) return this.stop();
    if (action === BorderCheckAction.VALIDATE) return this.validate(zone, border);
    if (action) return 'fail/Unknown action';
    if (!border.Coordinates?.length) return 'fail/The zone has no coordinates';
    if (this.ground.isRemoteControlled()) return 'fail/Remote control is on';
    if (this.zone === zone) this.become(this.state);
    else this.start(zone, border.Coordinates.length);
    return MqttPayload.SUCCESS;
  }

  stop(): string {
    this.end(MqttPayload.TERMINATED);
    return MqttPayload.SUCCESS;
  }

  /** Whatever it was about to do, it stands there with this word. */
  halt(word: string): void {
    if (this.zone) this.become(word);
  }

  private start(zone: string, points: number): void {
    this.stop();
    this.zone = zone;
    this.left = points;
    this.ground.say(`${STATE}/id`, zone);
    this.ground.say(`${STATE}/progress`, String(points));
    this.prepare(0);
  }

  private prepare(step: number): void {
    if (step === first.length) return this.follow();
    const [word, milliseconds] = first[step];
    this.become(String(word));
    this.next(milliseconds, () => this.prepare(step + 1));
  }

  private follow(): void {
    this.become(MqttPayload.FOLLOWING_BORDER);
    const go = () => {
      const point = this.ground.find(this.zone!)?.Coordinates?.at(-this.left);
      if (!point) return this.end(MqttPayload.TERMINATED);
      this.ground.moveTo(point);
      this.left--;
      this.ground.say(`${STATE}/progress`, String(this.left));
      if (this.left) this.next(EACH_POINT, go);
      else this.become(MqttPayload.NOTIFY_END);
    };
    this.next(EACH_POINT, go);
  }

  private validate(zone: string, border: Border): string {
    if (this.zone !== zone || !decisions.includes(this.state))
      return 'fail/There is nothing to confirm';
    if (this.state !== MqttPayload.NOTIFY_END && this.left) this.follow();
    else {
      border.Validity = true;
      this.end(MqttPayload.DONE);
    }
    return MqttPayload.SUCCESS;
  }

  private end(word: string): void {
    if (!this.zone) return;
    this.become(word);
    this.zone = null;
  }

  private become(word: string): void {
    this.callOff();
    this.state = word;
    this.ground.say(STATE, word);
  }

  private next(milliseconds: number, act: () => void): void {
    this.callOff = this.timers.after(milliseconds, act);
  }
}
