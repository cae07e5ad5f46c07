import type { Point } from '../life/lawn';

const METRES_IN_DEGREE = 111_320;
const BETWEEN_WHEELS = 0.5;
const FASTEST = 1;
const TICK = 50;
/** Without a new command it stops after this time. */
const PATIENCE = 1000;
/** It takes so long to come to rest. */
const BRAKING = 500;
/** So far it has to back off before it drives on after a collision. */
const CLEARANCE = 0.3;

export type Axis = 'linear' | 'angular';

/** Turns speeds into motion, and stops by itself when nobody goes on asking for them. */
export class Wheels {
  /** Off: keeps the last speed for ever, which shows whether somebody stops it. */
  watchdog = true;
  /** Metres driven, whatever the direction. */
  distance = 0;
  heading = 90;
  private readonly speed: Record<Axis, number> = { linear: 0, angular: 0 };
  /** From which speed it brakes, and since when. */
  private readonly braking = { linear: { from: 0, since: 0 }, angular: { from: 0, since: 0 } };
  private commanded = 0;
  private moved = 0;
  private timer: NodeJS.Timeout | undefined;
  private toBackOff = 0;

  constructor(public position: Point) {}

  get isMoving(): boolean {
    return this.left !== 0 || this.right !== 0;
  }

  get left(): number {
    return this.isBlocked ? 0 : this.turning('linear') - this.turning('angular');
  }

  get right(): number {
    return this.isBlocked ? 0 : this.turning('linear') + this.turning('angular');
  }

  private get isBlocked(): boolean {
    return this.toBackOff > 0 && this.speed.linear >= 0;
  }

  private turning(axis: Axis): number {
    const { from, since } = this.braking[axis];
    const left = Math.max(0, 1 - (Date.now() - since) / BRAKING);
    return this.speed[axis] || from * left;
  }

  private brake(axis: Axis): void {
    if (this.speed[axis]) this.braking[axis] = { from: this.speed[axis], since: Date.now() };
    this.speed[axis] = 0;
  }

  /** m/s; what is no number, or too fast, is no command. */
  set(axis: Axis, value: unknown): void {
    if (typeof value !== 'number' || !(Math.abs(value) <= FASTEST)) return;
    this.advance();
    if (value) this.speed[axis] = value;
    else this.brake(axis);
    this.commanded = Date.now();
    if (this.isMoving) this.timer ??= setInterval(() => this.advance(), TICK);
  }

  stop(): void {
    this.advance();
    this.brake('linear');
    this.brake('angular');
  }

  /** Something stands in front of it. */
  collide(): void {
    this.stop();
    this.toBackOff = CLEARANCE;
  }

  private rest(): void {
    clearInterval(this.timer);
    this.timer = undefined;
  }

  private advance(): void {
    const now = Date.now();
    const seconds = (now - this.moved) / 1000;
    this.moved = now;
    if (!this.timer) return;
    const metres = ((this.left + this.right) / 2) * seconds;
    const turn = ((this.right - this.left) / BETWEEN_WHEELS) * seconds;
    const direction = (this.heading * Math.PI) / 180 - turn / 2;
    const { latitude, longitude } = this.position;
    const shrink = Math.cos((latitude * Math.PI) / 180);
    this.position = {
      latitude: latitude + (metres * Math.cos(direction)) / METRES_IN_DEGREE,
      longitude: longitude + (metres * Math.sin(direction)) / (METRES_IN_DEGREE * shrink),
    };
    this.heading = (this.heading - (turn * 180) / Math.PI + 720) % 360;
    this.distance += Math.abs(metres);
    if (metres < 0) this.toBackOff = Math.max(0, this.toBackOff + metres);
    if (this.watchdog && now - this.commanded > PATIENCE) {
      this.brake('linear');
      this.brake('angular');
    }
    if (!this.isMoving) this.rest();
  }
}
