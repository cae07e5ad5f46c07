import { inject, Injectable } from '@angular/core';
import { GpsQuality, GPSZoneType, TimeTrackerId } from '@app/model';
import { MapDiscovery } from '@app/robot-link';
import { CaptureQuestions } from './questions';
import { RobotPosition } from './position';
import { questions } from './texts';
import { Warnings } from './warnings';

/** Whether the GPS is good enough for points of this object, and what the user makes of it when it isn't. */
@Injectable()
export class GpsSignal {
  private ContinueWithDegradedGps = false;

  private readonly position = inject(RobotPosition);
  private readonly discovery = inject(MapDiscovery);
  private readonly dialogs = inject(CaptureQuestions);
  private readonly warnings = inject(Warnings);

  get isGoodEnough(): boolean {
    const { GpsQuality: quality } = this.position;
    return (
      quality === GpsQuality.NORMAL ||
      (this.isInexact && !this.isNoGo && this.ContinueWithDegradedGps)
    );
  }

  get isInexact(): boolean {
    return this.position.GpsQuality === GpsQuality.DEGRADED;
  }

  /** Nobody may be wrong about where a robot must not go. */
  private get isNoGo(): boolean {
    return this.discovery.MapData.GpsZone?.type === GPSZoneType.GPSNOGOZ;
  }

  /** Whether the point that somebody has asked for is taken all the same. */
  async allowsPoint(): Promise<boolean> {
    if (this.isGoodEnough) return true;
    if (this.isInexact && !this.isNoGo) return this.askAboutInexact();
    const question = this.isInexact ? questions.tooInexact() : questions.noSignal();
    const isNews = !this.isInexact && this.warnings.isDue(TimeTrackerId.LOSSGPSSIGNAL);
    if (isNews) void this.dialogs.ask(question, ['ok']);
    else this.warnings.tell(question.message);
    return false;
  }

  async askAboutInexact(): Promise<boolean> {
    if (this.isNoGo) {
      await this.dialogs.ask(questions.tooInexact(), ['ok']);
      return false;
    }
    this.ContinueWithDegradedGps ||= await this.dialogs.confirm(questions.inexact());
    return this.ContinueWithDegradedGps;
  }
}
