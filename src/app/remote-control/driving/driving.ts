import { inject, Injectable, NgZone, type OnDestroy } from '@angular/core';
import { BehaviorSubject, fromEvent, Subject, Subscription, timer } from 'rxjs';
import { MqttPayload } from '@app/model';
import { cleanMqttValue } from '@app/core';
import { type GeneralStatus, MqttRobotService } from '@app/robot-link';
import type { TouchPoint } from '@app/platform';
import { RemoteControlSession } from '../session/remote-control-session';
import { StatusRequests } from '../session/status-requests';
import { DriveGate, type Driver } from './drive-gate';
import type { Speeds } from './stick-values';

/** While somebody drives, the robot is asked so often how it is. */
const WATCH = 250;

/** The only sender of speeds: what the gate doesn't let through becomes a stop, and never silence. */
@Injectable()
export class Driving implements OnDestroy {
  CurrLinearSpeed = 0;
  CurrAngularSpeed = 0;
  AngularReverse = true;
  AngularReverseThresholdY = -0.1;
  JoystickOutputRate = 500;
  /** Metres a second, as all speeds here. Nothing faster is sent. */
  robotNormalSpeed = 1;
  /** What the gauges show. */
  readonly SpeedRealBS = new BehaviorSubject(0);
  readonly AngularLeftBS = new BehaviorSubject(0);
  readonly AngularRightBS = new BehaviorSubject(0);
  RobotIsMoving = false;
  EnableAccelerometer = false;
  TouchPresenceAccelerometer = false;
  HumanIsTouching = false;

  /** The stick has to let go, too. */
  readonly reset$ = new Subject<void>();
  /** After each stop. */
  readonly stopped$ = new Subject<void>();
  /** What the stick has said. */
  readonly outputs$ = new Subject<Speeds>();

  private readonly session = inject(RemoteControlSession);
  private readonly status = inject(StatusRequests);
  private readonly link = inject(MqttRobotService);
  private readonly zone = inject(NgZone);
  private readonly gate = new DriveGate(this.session);
  private MapUpdateTimer = Subscription.EMPTY;
  /** The last touch has ended the way out of a collision. */
  private hasJustStopped = false;
  private readonly life = new Subscription();

  constructor() {
    const { life, session, status } = this;
    session.isBusyDriving = () => this.isDriven;
    session.isSilent = () => this.isSilent;
    life.add(session.taken$.subscribe(() => this.takeAway()));
    this.zone.runOutsideAngular(() => {
      for (const name of ['pointerdown', 'click']) {
        const touches = fromEvent<UIEvent>(window, name, { capture: true });
        life.add(touches.subscribe((touch) => this.onAnyTouch(touch)));
      }
    });
    life.add(session.faults$.subscribe(() => this.switchAccelerometer(false)));
    life.add(session.status$.subscribe(({ Traction }) => this.onSpeedChange(Traction)));
    life.add(status.answers$.subscribe(() => this.gate.hearAnswer(performance.now())));
    life.add(
      status.silence$.subscribe(() => {
        this.gate.isSilent = true;
        this.watch();
      }),
    );
  }

  ngOnDestroy(): void {
    this.life.unsubscribe();
    this.MapUpdateTimer.unsubscribe();
  }

  /** The way out of a collision is being driven. */
  get RobotIsAutoMoving(): boolean {
    return this.gate.driver === 'manoeuvre';
  }

  /** A robot that was ready has stopped answering; its next answer gives the stick back. */
  get isSilent(): boolean {
    return this.gate.isSilent && this.session.CurrentControlState === MqttPayload.READY;
  }

  /** Somebody has the wheel, also before the first speed. */
  get isDriven(): boolean {
    return this.gate.driver !== null || this.RobotIsMoving;
  }

  // Who drives

  /** From a touch until it ends. What is given back tells whether it still goes on. */
  take(driver: Driver): () => boolean {
    const goesOn = this.gate.take(driver, performance.now());
    this.status.forget();
    this.watch();
    return goesOn;
  }

  private watch(): void {
    this.MapUpdateTimer.unsubscribe();
    this.MapUpdateTimer = this.zone.runOutsideAngular(() =>
      timer(WATCH, WATCH).subscribe(() => this.onStateRefresh()),
    );
  }

  /** Whoever drives has to begin with a new touch. */
  takeAway(): void {
    this.gate.letGo();
    // A button that goes while it is held never tells that it was let go of.
    this.TouchPresenceAccelerometer = this.HumanIsTouching = false;
    this.onRobotStopNow();
    this.reset$.next();
  }

  onRobotStopNow(): void {
    this.send(0, 0);
    for (const gauge of [this.AngularLeftBS, this.AngularRightBS, this.SpeedRealBS]) gauge.next(0);
    this.RobotIsMoving = false;
    this.status.ask();
    this.stopped$.next();
  }

  /** False when it was refused, and the robot has been stopped instead. */
  request(linear: number, angular: number): boolean {
    if (!this.gate.lets(linear, angular, performance.now())) {
      this.takeAway();
      return false;
    }
    this.send(linear, angular);
    return true;
  }

  /** The stick's steps round up. What is too fast is cut, not refused: a refusal stops the robot. */
  private send(linear: number, angular: number): void {
    const cut = (speed: number) =>
      Math.min(Math.max(speed, -this.robotNormalSpeed), this.robotNormalSpeed);
    const { gate, link, session } = this;
    if (!link.getConnected()) return;
    // The wheels don't know who speaks: a phone that only looks on would brake the robot of whoever drives. So would one
    // whose words arrive late.
    const isOurs = session.hasControl && !gate.isSilent;
    if (linear || angular || isOurs) link.setRobotSpeed(cut(linear), cut(angular));
    else link.takeSpeedBack();
  }

  // The stick

  onUpdateSpeed({ x, y }: Speeds): void {
    // A stick that nobody holds has nothing to say meanwhile, and the manoeuvre's leave is not its own.
    if (this.RobotIsAutoMoving || !this.request(y, x)) return;
    this.CurrLinearSpeed = y;
    this.CurrAngularSpeed = x;
    this.RobotIsMoving = x !== 0 || y !== 0;
    const isLeft = x >= 0 === (!this.AngularReverse || y >= this.AngularReverseThresholdY);
    this.AngularLeftBS.next(isLeft ? Math.abs(x) : 0);
    this.AngularRightBS.next(isLeft ? 0 : Math.abs(x));
    this.outputs$.next({ x, y });
  }

  onJoystickTouchUpdate(touching: boolean): void {
    if (touching) this.take('stick');
    else if (this.gate.driver === 'stick') {
      this.gate.letGo();
      this.onRobotStopNow();
    }
  }

  /**
   * Who stops a robot that drives by itself need not aim: that touch does nothing else, whatever button lies below it,
   * and its click neither. Keys click without a touch.
   */
  private onAnyTouch(event: UIEvent): void {
    const isClick = event.type === 'click';
    if (!isClick) this.hasJustStopped = this.RobotIsAutoMoving && !this.session.keepsTaps;
    if (!this.hasJustStopped || (isClick && event.detail === 0)) return;
    event.stopImmediatePropagation();
    if (isClick) event.preventDefault();
    else this.zone.run(() => this.takeAway());
  }

  /** Any finger that is put down beside the controls. */
  onCancelTouch({ phase }: TouchPoint): void {
    if (phase !== 'down' && phase !== 'fingers') return;
    this.status.rest();
    this.takeAway();
  }

  // The tilt

  /** Only while one finger holds the button the tilt of the device drives. */
  onPresenceTouch({ phase, fingers }: TouchPoint): void {
    if (phase === 'down' && fingers === 1) this.take('presence');
    const isDriving = this.gate.driver === 'presence';
    // A lifted finger is heard, too, when its touch has not been taken yet.
    if (isDriving || this.HumanIsTouching) this.setTouchPresence(isDriving && fingers === 1);
  }

  setTouchPresence(present: boolean): void {
    if (present && this.HumanIsTouching) return;
    if (!present && this.gate.driver === 'presence') {
      this.gate.letGo();
      this.onRobotStopNow();
    }
    this.HumanIsTouching = true;
    this.status.rest();
    this.session.later(100, () => {
      // Control may have been taken away since.
      const isHeld = present && this.gate.driver === 'presence';
      this.TouchPresenceAccelerometer = this.HumanIsTouching = isHeld;
    });
  }

  switchAccelerometer(on: boolean): void {
    this.EnableAccelerometer = on;
    if (on) return;
    if (this.gate.driver === 'presence') this.takeAway();
    this.status.rest();
    this.TouchPresenceAccelerometer = this.HumanIsTouching = false;
  }

  // The robot's answers

  onSpeedChange({ LeftSpeed, RightSpeed }: GeneralStatus['Traction']): void {
    const [left, right] = [LeftSpeed, RightSpeed].map((speed) => cleanMqttValue(speed, 1) ?? 0);
    const speed = Math.min(Math.abs((left + right) / 2), 1);
    this.SpeedRealBS.next(this.RobotIsMoving || this.RobotIsAutoMoving ? speed : 0);
  }

  /** A question without an answer is given up after a second, so a silent robot is asked once a second. */
  onStateRefresh(): void {
    const { gate, status } = this;
    const isDriven = gate.driver !== null;
    if (!isDriven && !gate.isSilent) return this.MapUpdateTimer.unsubscribe();
    if (isDriven && gate.notice(performance.now())) this.zone.run(() => this.takeAway());
    else if (!status.RequestingGeneralStatus) status.ask();
  }
}
