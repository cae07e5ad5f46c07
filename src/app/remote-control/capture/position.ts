/*
 * Turns each pose that the robot sends into clean numbers, a verdict on their quality and, if
 * there is a fix, a Pose. Everything goes through read, which refreshes the public fields, may
 * raise warnings, and then passes the result to readings$. The number fields are overwritten even
 * when the result is null, so pose is the one to ask whether the place is known.
 */
import { inject, Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import { ApplicationContext, cleanMqttValue, text } from '@app/core';
import { ConfigurationHandler } from '@app/config-model';
import { isFix } from '@app/map';
import { GpsQuality, RobotVersionUtils, Severity, TimeTrackerId } from '@app/model';
import { type GeneralStatus, MapDiscovery } from '@app/robot-link';
import type { Pose } from './ring';
import { Warnings } from './warnings';

/** Where the robot says that it is, and how far that can be trusted. */
@Injectable()
export class RobotPosition {
  PoseLat = 0;
  PoseLng = 0;
  PoseHeading = 0;
  /** From 0 to 2; null until the robot has said it. */
  PoseTrust: number | null = null;
  GpsQuality = GpsQuality.UNAVAILABLE;
  /** As it was said last; null when the robot doesn't know where it is. */
  pose: Pose | null = null;

  /** Each time that the robot has said where it is; null when it doesn't know. */
  readonly readings$ = new Subject<Pose | null>();

  private readonly discovery = inject(MapDiscovery);
  private readonly session = inject(ApplicationContext).sessionInfo;
  private readonly warnings = inject(Warnings);

  /**
   * A degraded position still counts as valid; only UNAVAILABLE, which is also the initial value,
   * does not.
   */
  get PoseTrustIsValid(): boolean {
    return this.GpsQuality !== GpsQuality.UNAVAILABLE;
  }

  read(received: GeneralStatus['Pose']): Pose | null {
    // Set before readings$ emits, so a subscriber that looks at pose finds the same value.
    const pose = (this.pose = this.poseIn(received));
    this.readings$.next(pose);
    return pose;
  }

  private poseIn({ Lat, Lng, Trust, Head, TrustHeading }: GeneralStatus['Pose']): Pose | null {
    // Whatever comes out empty or not a number becomes 0, which for Lat or Lng means no position
    // and for a trust the lowest value.
    const clean = (value: unknown, decimals: number | null, min?: number, max?: number) =>
      cleanMqttValue(value, decimals, 0, min, max) || 0;
    this.PoseLat = clean(Lat, 7);
    this.PoseLng = clean(Lng, 7);
    this.PoseHeading = clean(Head, 4);
    this.PoseTrust = clean(Trust, 0, 0, 2);
    this.judgeHeading(clean(TrustHeading, 0, 0, 2));
    // Takes Trust afresh, with null in place of 0 decimals, so that the judgement doesn't rest on
    // the whole number in PoseTrust.
    this.judgePosition(clean(Trust, null, 0, 2));
    if (!isFix(this.PoseLat, this.PoseLng) || !this.PoseLat || !this.PoseLng) return null;
    return { lat: this.PoseLat, lng: this.PoseLng, heading: this.PoseHeading };
  }

  private judgeHeading(trust: number): void {
    const isStaff = this.session.hasRole('RD') || this.session.hasRole('Technician');
    // isDue comes last, so it is asked only when there is something to tell and staff to tell it
    // to.
    if (trust >= 1 || !isStaff || !this.warnings.isDue(TimeTrackerId.GPSHEADINGNOTACCURATE)) return;
    this.warnings.tell(
      text('robot.direct.link.position.heading.trust.invalid', 'GPS Heading is not accurate!'),
      Severity.Error,
    );
  }

  private judgePosition(trust: number): void {
    const configuration = ConfigurationHandler.GetInstance().GetConfigData();
    const isNewer = RobotVersionUtils.IsSuperiorToTargetVersion(configuration, 4.6);
    const same = (quality: GpsQuality) => quality;
    this.GpsQuality = this.discovery.hasGpsTrustiness(
      isNewer,
      trust,
      'discovery',
      same,
      same,
      same,
    );
    // UNAVAILABLE raises no warning here, but it can be told from GpsQuality.
    if (this.GpsQuality !== GpsQuality.DEGRADED) return;
    if (!this.warnings.isDue(TimeTrackerId.GPSDEGRADED)) return;
    this.warnings.tell(
      text('robot.direct.link.position.trust.invalid', 'GPS data is not accurate!'),
    );
  }
}
