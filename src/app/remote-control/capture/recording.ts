import { inject, Injectable, NgZone, type OnDestroy } from '@angular/core';
import { type Subscription } from 'rxjs';
import type { GeneralStatus } from '@app/robot-link';
import { Driving } from '../driving/driving';
import { RemoteControlSession } from '../session/remote-control-session';
import { Capture } from './capture';
import { RobotPosition } from './position';
import { isSamePlace, isWorthPoint, type Pose, type Refusal } from './ring';
import { GpsSignal } from './signal';
import { StandingPlace } from './standing';
import { refusalText } from './texts';
import { Warnings } from './warnings';

/** Takes points where the robot is: when somebody asks for one, and by itself along the way. */
@Injectable()
export class Recording implements OnDestroy {
  /** Where the robot was at the last point of the automatic capture. */
  private reference: Pose | null = null;
  /** Where the signal was good last, on the same stretch. */
  private lastGood: Pose | null = null;
  /** What to make of an inexact signal has been asked in this gap. */
  private isGapAskedAbout = false;
  private life?: Subscription;

  private readonly capture = inject(Capture);
  private readonly position = inject(RobotPosition);
  private readonly standing = inject(StandingPlace);
  private readonly signal = inject(GpsSignal);
  private readonly driving = inject(Driving);
  private readonly session = inject(RemoteControlSession);
  private readonly warnings = inject(Warnings);
  private readonly zone = inject(NgZone);

  /** Follows the robot until the page ends. */
  open(): void {
    if (this.life) return;
    this.life = this.session.status$.subscribe(({ Pose: pose }) => this.onGpsPoseChange(pose));
    this.life.add(
      this.driving.stopped$.subscribe(() => {
        if (this.capture.settings.AutoCaptureMode) this.reference = this.position.pose;
      }),
    );
  }

  ngOnDestroy(): void {
    this.life?.unsubscribe();
  }

  /** Somebody drives along a border, and it is not recorded. */
  get isWithoutGps(): boolean {
    const { capture, position, signal } = this;
    const isRecorded = position.pose && signal.isGoodEnough;
    return capture.isInGap && capture.settings.AutoCaptureMode && !isRecorded;
  }

  onGpsPoseChange(received: GeneralStatus['Pose']): void {
    const { capture, reference: before } = this;
    const pose = this.position.read(received);
    if (!pose) return this.onAutoCaptureHandler(0, null);
    const isNews = !before || !isSamePlace(before, pose) || before.heading !== pose.heading;
    if (capture.isRobotShown && !isNews) {
      // For want of a signal it may go on naming the same place.
      if (!this.signal.isGoodEnough) this.onAutoCaptureHandler(pose.heading, pose);
      return;
    }
    capture.showRobot();
    if (!capture.isRobotShown) return;
    if (!capture.settings.AutoCaptureMode || !before) this.reference = pose;
    if (!capture.isBegun) void capture.askRebuildHistory();
    else if (before) this.onAutoCaptureHandler(before.heading, pose);
  }

  private onAutoCaptureHandler(headingBefore: number, pose: Pose | null): void {
    const { capture, driving } = this;
    const { AutoCaptureMode, AutoCaptureSnapIntervalSensitivity, filter } = capture.settings;
    if (!AutoCaptureMode) this.lastGood = null;
    if (!AutoCaptureMode || !driving.RobotIsMoving || capture.isFinished || !capture.isBegun)
      return;
    if (!pose || !this.signal.isGoodEnough) return this.beginGap();
    this.lastGood = pose;
    const how = {
      speed: driving.SpeedRealBS.value,
      sensitivity: AutoCaptureSnapIntervalSensitivity,
      step: filter.DistanceMinBetweenPoints,
    };
    // Behind a gap the first place counts, so that the straight line is as short as can be.
    if (!capture.isInGap && !isWorthPoint(capture.points.at(-1), headingBefore, pose, how)) return;
    this.reference = pose;
    this.onStoreCurrentPosition(true);
  }

  /** A straight line will close it, and the robot finds nothing wrong with that. */
  private beginGap(): void {
    const { capture, lastGood, signal } = this;
    if (!capture.isInGap) {
      if (lastGood && capture.points.length) capture.createVertice(lastGood, true);
      capture.beginGap();
      this.isGapAskedAbout = false;
    }
    if (this.isGapAskedAbout || !signal.isInexact) return;
    this.isGapAskedAbout = true;
    void signal.askAboutInexact();
  }

  /** `auto`: nobody has asked for this point. Whoever has is always told why nothing came of it. */
  onStoreCurrentPosition(auto = false): void {
    const { isClosed, position, standing, zone } = this;
    if (auto) void this.store(position.pose, auto);
    else if (!isClosed && !standing.isAwaited)
      standing.now$.subscribe((pose) => zone.run(() => this.store(pose, auto)));
  }

  private get isClosed(): boolean {
    const { capture, session } = this;
    return !capture.isOpen || capture.isFinished || session.AwaitingUserAction;
  }

  private async store(pose: Pose | null, auto: boolean): Promise<void> {
    const { capture, signal } = this;
    if (this.isClosed) return;
    if (!pose || !capture.isRobotShown) return this.refuse('no position');
    if (!capture.isBegun) return this.refuse('not begun');
    const refusal = capture.refusalOf(pose, auto);
    if (refusal) return this.refuse(refusal);
    if (!(auto ? signal.isGoodEnough : await signal.allowsPoint())) return;
    if (!capture.createVertice(pose, auto) && !auto) this.refuse('too close');
  }

  private refuse(refusal: Refusal): void {
    this.warnings.tell(refusalText(refusal));
  }
}
