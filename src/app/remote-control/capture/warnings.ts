import { inject, Injectable } from '@angular/core';
import { MultiTimeTrackerService, ToastsService } from '@app/core';
import { Severity, TimeTrackerId, ToastMessage } from '@app/model';

const PAUSE = 300;

/** Warnings that come with many a position of the robot, and are shown once in five minutes. */
@Injectable()
export class Warnings {
  private readonly timers = inject(MultiTimeTrackerService);
  private readonly toasts = inject(ToastsService);

  constructor() {
    const { GPSHEADINGNOTACCURATE, GPSDEGRADED, LOSSGPSSIGNAL, FAULTMESSAGEAPI } = TimeTrackerId;
    for (const id of [GPSHEADINGNOTACCURATE, GPSDEGRADED, LOSSGPSSIGNAL, FAULTMESSAGEAPI]) {
      this.timers.addTimer(id);
    }
  }

  /** Whether a warning is due. Whoever asks then shows it. */
  isDue(id: TimeTrackerId): boolean {
    const seconds = this.timers.getTimer(id) ?? 0;
    if (seconds !== 0 && seconds <= PAUSE) return false;
    this.timers.resetTimer(id);
    this.timers.startTimer(id);
    return true;
  }

  /** It is over: nobody reads of it any more, and the next time it is told at once. */
  end(id: TimeTrackerId, ...messages: string[]): void {
    this.timers.addTimer(id);
    for (const message of messages) this.toasts.forget(message);
  }

  tell(message: string, severity = Severity.Warning, duration = 2000): void {
    this.show(new ToastMessage(message, severity, duration));
  }

  show(toast: ToastMessage): void {
    this.toasts.AddMessage(toast);
  }
}
