import { inject, Injectable } from '@angular/core';
import { Severity, ToastMessage } from '@app/model';
import { text, ToastsService } from '@app/core';
import { RemoteControlSession } from '../session/remote-control-session';
import { Driving } from './driving';

const STEPS = 10;
const PAUSE = 250;
/** Metres a second. */
const SPEED = 0.3;

/** Drives a robot out of a collision, some steps in one direction. Whatever takes the wheel from it stops the robot. */
@Injectable()
export class Manoeuvre {
  private readonly driving = inject(Driving);
  private readonly session = inject(RemoteControlSession);
  private readonly toasts = inject(ToastsService);

  /** 1 is forwards, -1 backwards. */
  async onLongCollisionRecoveryManeuver(direction: 1 | -1 = -1): Promise<void> {
    const { driving } = this;
    // From the answer on, so that a touch before the first step ends it, too.
    const goesOn = driving.take('manoeuvre');
    await this.pause(PAUSE);
    if (!goesOn()) return;
    if (!this.session.isReady) return driving.takeAway();
    this.tell(
      'robot.direct.link.collision.start.auto.recover.from.collision',
      'Robot is auto moving to get out collision state!',
      Severity.Error,
    );
    for (let step = 0; step < STEPS; step++) {
      await this.pause(PAUSE);
      if (!goesOn() || !driving.request(SPEED * direction, 0)) return;
    }
    await this.pause(PAUSE);
    if (!goesOn()) return;
    driving.takeAway();
    this.tell(
      'robot.direct.link.collision.end.auto.recover.from.collision',
      'Robot is ready to go!',
      Severity.Success,
    );
  }

  /** Never ends when the session does. */
  private pause(ms: number): Promise<void> {
    return new Promise((resolve) => this.session.later(ms, resolve));
  }

  private tell(key: string, english: string, severity: Severity): void {
    this.toasts.AddMessage(new ToastMessage(text(key, english), severity, 3000));
  }
}
