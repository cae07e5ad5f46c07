import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  EventEmitter,
  inject,
  Input,
  type OnDestroy,
  type OnInit,
  Output,
  ViewChild,
} from '@angular/core';
import { Subscription, timer } from 'rxjs';
import { MathUtils } from '@app/model';
import {
  Animations,
  MeasuredSize,
  Motion,
  pictureUrl,
  TouchDirective,
  type TouchPoint,
} from '@app/platform';
import { axisValue, type Speeds } from './stick-values';
import { tiltedBall } from './tilt';

const { Remap, Round } = MathUtils;

/**
 * A ball in a ring. While a finger holds it, it tells again and again how far the ball is from the middle; with
 * `Accelerometer` the tilt of the device moves the ball instead, as long as `SecuredAccelerometer` is true.
 *
 * There is no keyboard control, on purpose: a key whose release is lost would drive on.
 */
@Component({
  selector: 'custom-joystick',
  imports: [TouchDirective],
  template: `
    <div class="area" [style.width.px]="Size" [style.height.px]="Size" (appTouch)="onTouch($event)">
      <img class="base" alt="" [src]="picture('joystick-base-small')" />
      <i class="fa fa-caret-up mark up" [class.slideUp]="topDir" aria-hidden="true"></i>
      <i class="fa fa-caret-down mark down" [class.slideDown]="bottomDir" aria-hidden="true"></i>
      <i class="fa fa-caret-left mark left" [class.slideLeft]="leftDir" aria-hidden="true"></i>
      <i class="fa fa-caret-right mark right" [class.slideRight]="rightDir" aria-hidden="true"></i>
      <div
        #ball
        class="ball"
        [class.joystick-locked]="Locked"
        [class.sized]="JBall"
        [style.width.px]="halfJoystick * 2"
        [style.height.px]="halfJoystick * 2"
      >
        <img alt="" [src]="picture('joystick-ball')" />
        @if (Locked) {
          <img alt="" [src]="picture('joystick-ball-disabled')" />
        } @else if (Accelerometer) {
          <img alt="" [src]="picture('joystick-ball-accelerometer')" />
        }
      </div>
    </div>
  `,
  styleUrl: './joystick.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class CustomJoystickComponent implements OnInit, OnDestroy {
  /** Replaced by what there is room for. */
  @Input() Size = 220;
  @Input() MaxY = 1;
  @Input() MinY = -0.2;
  @Input() StepYHigh = 0.1;
  @Input() StepYLow = 0.02;
  @Input() MaxX = 0.2;
  @Input() MinX = -0.2;
  @Input() StepXHigh = 0.02;
  @Input() StepXLow = 0.02;
  /** The turn changes its sign while y is at or above the threshold. */
  @Input('AngularInverse') InverseAngularWhenPositiveLinear = false;
  @Input() AngularReverseThresholdY = 0;
  @Input() YActionTreshold = 15;
  @Input() XActionTreshold = 15;
  /** Milliseconds between two outputs. */
  @Input() OutputRate = 200;

  @Output() readonly valueChange = new EventEmitter<Speeds>();
  @Output() readonly touchChange = new EventEmitter<boolean>();
  @Output() readonly onTap = new EventEmitter<string>();

  halfJoystick = 45;
  scaledX = 0;
  scaledY = 0;
  mapX = 0;
  mapY = 0;
  /** A finger has been put down, and nothing has taken the ball from it since. */
  movable = false;
  TimerIsStarted = false;
  topDir = false;
  bottomDir = false;
  leftDir = false;
  rightDir = false;
  JBall = false;

  private isLocked = false;
  private isTilted = false;
  private isSecured = false;
  /** What the host has said last; it counts a little later. */
  private shallBeSecured = false;
  private step?: ReturnType<typeof setTimeout>;
  /** When the next output is due. */
  private due = 0;
  private tilt = Subscription.EMPTY;
  private readonly life = new Subscription();

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly measuredSize = inject(MeasuredSize);
  private readonly animations = inject(Animations);
  private readonly motion = inject(Motion);
  @ViewChild('ball', { static: true }) private readonly ball!: ElementRef<HTMLElement>;

  protected readonly picture = (name: string) =>
    pictureUrl(`~/assets/images/robots/remote/${name}.png`);

  ngOnInit(): void {
    this.life.add(
      this.measuredSize
        .of(this.element)
        .subscribe(({ width, height }) => this.setDimensions(Math.floor(Math.min(width, height)))),
    );
  }

  ngOnDestroy(): void {
    this.resetValues();
    this.life.unsubscribe();
    this.tilt.unsubscribe();
  }

  // What the host says

  get Locked(): boolean {
    return this.isLocked;
  }
  @Input() set Locked(locked: boolean | undefined) {
    if (locked === undefined || locked === this.isLocked) return;
    this.isLocked = locked;
    // Not while the host is being drawn, but before anything else happens.
    if (locked) queueMicrotask(() => this.isLocked && this.stop());
    // By then somebody may hold it again.
    this.later(250, () => this.TimerIsStarted || this.centerJoystick(true));
  }

  /** Each true takes the ball from whoever holds it, also one after another. */
  @Input() set Reset(reset: boolean | undefined) {
    if (!reset) return;
    this.resetValues();
    this.centerJoystick(true);
  }

  get Accelerometer(): boolean {
    return this.isTilted;
  }
  @Input() set Accelerometer(tilted: boolean | undefined) {
    if (tilted === undefined || tilted === this.isTilted) return;
    this.isTilted = tilted;
    this.later(25, () => {
      this.tilt.unsubscribe();
      this.resetValues();
      this.centerJoystick(true);
      if (!this.isTilted) return;
      this.tilt = this.motion.tilt$.subscribe({
        next: (tilt) => (this.value = tiltedBall(tilt, this.Size, this.halfJoystick)),
        error: () => undefined,
      });
    });
  }

  /** Whether somebody holds the device on purpose. Of several words in a quarter of a second the last one counts. */
  @Input() set SecuredAccelerometer(secured: boolean | undefined) {
    if (secured === undefined || secured === this.shallBeSecured) return;
    this.shallBeSecured = secured;
    this.later(250, () => {
      if (this.shallBeSecured === this.isSecured) return;
      if (!this.shallBeSecured) {
        this.resetValues();
        this.centerJoystick(true);
      } else if (this.isTilted && !this.isLocked) {
        this.isSecured = true;
        this.start(0);
      }
    });
  }

  /** Where the ball shall be, in pixels. */
  @Input() set value(point: Speeds | null | undefined) {
    if (!point || this.isLocked || (this.isTilted && !this.isSecured)) return;
    this.setPosition(point.x, point.y, !this.isTilted);
  }

  // The finger

  onTouch(touch: TouchPoint): void {
    if (!this.JBall) return;
    const { phase, fingers } = touch;
    // A lifted finger is always heard, and a second one on the stick counts as lifting the first.
    if (phase === 'up' || phase === 'cancel' || fingers > 1) {
      if (!this.movable) return;
      this.resetValues();
      this.centerJoystick(true);
    } else if (this.isLocked || this.isTilted) return;
    else if (phase === 'down') {
      this.setPosition(touch.x, touch.y, true);
      this.movable = true;
      this.start(50);
      this.onTap.emit('onClick');
      // The host may take the ball away at once.
      this.touchChange.emit(true);
    } else if (phase === 'move' && this.movable) this.setPosition(touch.x, touch.y, false);
  }

  setPosition(px: number, py: number, animate: boolean): void {
    const { halfJoystick: start, Size } = this;
    const end = Size - start;
    const reach = Size / 2;
    const x = Math.min(Math.max(px, start), end);
    const y = Math.min(Math.max(py, start), end);
    this.scaledX = Round(Remap(x, start, end, -reach, reach));
    this.scaledY = Round(Remap(y, end, start, -reach, reach));
    this.mapX = axisValue(this.scaledX, reach, {
      min: this.MinX,
      max: this.MaxX,
      stepLow: this.StepXLow,
      stepHigh: this.StepXHigh,
      threshold: this.XActionTreshold,
    });
    this.mapY = axisValue(this.scaledY, reach, {
      min: this.MinY,
      max: this.MaxY,
      stepLow: this.StepYLow,
      stepHigh: this.StepYHigh,
      threshold: this.YActionTreshold,
    });
    this.setIndicators(this.scaledX, this.scaledY);
    this.moveBall(x, y, animate ? 200 : 0, 'ease-in');
  }

  centerJoystick(animate = false): void {
    this.moveBall(this.Size / 2, this.Size / 2, animate ? 250 : 0, 'ease-out');
  }

  resetValues(): void {
    this.isSecured = false;
    this.TimerIsStarted = false;
    clearTimeout(this.step);
    this.movable = false;
    this.scaledX = this.scaledY = this.mapX = this.mapY = 0;
    this.valueChange.emit({ x: 0, y: 0 });
    this.setIndicators(0, 0);
    this.touchChange.emit(false);
  }

  private stop(): void {
    if (this.TimerIsStarted || this.movable) this.resetValues();
  }

  private setDimensions(size: number): void {
    if (this.JBall && size === this.Size) return;
    this.Size = size;
    this.halfJoystick = size / 2.2 / 2;
    this.JBall = true;
    this.stop();
    this.centerJoystick();
  }

  private setIndicators(x: number, y: number): void {
    this.topDir = y >= this.YActionTreshold;
    this.bottomDir = y <= -this.YActionTreshold;
    this.rightDir = x >= this.XActionTreshold;
    this.leftDir = x <= -this.XActionTreshold;
  }

  private moveBall(x: number, y: number, duration: number, curve: string): void {
    const [left, top] = [x, y].map((middle) => middle - this.halfJoystick);
    const ball = this.ball.nativeElement;
    void this.animations.play(ball, { x: left, y: top }, { duration, curve });
  }

  // The outputs

  private start(delay: number): void {
    this.TimerIsStarted = true;
    this.schedule(performance.now() + delay);
  }

  private schedule(due: number): void {
    this.due = due;
    clearTimeout(this.step);
    this.step = setTimeout(() => this.outputThrottle(), Math.max(0, due - performance.now()));
  }

  outputThrottle(): void {
    if (!this.TimerIsStarted) return;
    const now = performance.now();
    // After a pause the finger may have been lifted long ago, and nobody has said so yet.
    const isStale = now - this.due > this.OutputRate;
    this.schedule((isStale ? now : this.due) + this.OutputRate);
    if (isStale) return;
    const { mapX: x, mapY: y } = this;
    const isReversed = this.InverseAngularWhenPositiveLinear && y >= this.AngularReverseThresholdY;
    this.valueChange.emit({ x: isReversed && x ? -x : x, y });
  }

  private later(ms: number, act: () => void): void {
    this.life.add(timer(ms).subscribe(act));
  }
}
