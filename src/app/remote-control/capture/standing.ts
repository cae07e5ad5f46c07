import { inject, Injectable, NgZone } from '@angular/core';
import { Subscription, timer } from 'rxjs';
import { Driving } from '../driving/driving';
import { StatusRequests } from '../session/status-requests';
import { RobotPosition } from './position';
import { metresBetween, type Pose } from './ring';

/** Two places so close together, in metres, are the same to a robot that stands. */
const SAME = 0.02;
/** Milliseconds between two questions: a robot that still brakes has left the place by then. */
const APART = 200;
/** So long it may take to come to rest. */
const PATIENCE = 2000;

/** Where the robot stands: what it has said last may be from before it braked. */
@Injectable()
export class StandingPlace {
  /** Somebody waits for it. */
  isAwaited = false;
  private heard: { pose: Pose | null; at: number } = { pose: null, at: 0 };

  private readonly driving = inject(Driving);
  private readonly status = inject(StatusRequests);
  private readonly position = inject(RobotPosition);

  private readonly zone = inject(NgZone);

  constructor() {
    this.position.readings$.subscribe((pose) => (this.heard = { pose, at: performance.now() }));
  }

  /** Of a robot that is being driven, where it is now. Null when it doesn't know, or says nothing. */
  async now(): Promise<Pose | null> {
    const { driving, heard, position, status } = this;
    let before = performance.now() - heard.at >= APART ? heard.pose : null;
    let pose: Pose | null = null;
    const waiting = new Subscription();
    this.isAwaited = true;
    await new Promise<void>((resolve) => {
      waiting.add(
        position.readings$.subscribe((place) => {
          const isAtRest = !!before && !!place && metresBetween(before, place) <= SAME;
          before = pose = place;
          if (isAtRest || driving.isDriven) resolve();
        }),
      );
      status.ask();
      this.zone.runOutsideAngular(() => {
        waiting.add(timer(PATIENCE).subscribe(() => resolve()));
        const next = timer(APART, APART);
        waiting.add(next.subscribe(() => status.RequestingGeneralStatus || status.ask()));
      });
    });
    waiting.unsubscribe();
    this.isAwaited = false;
    return pose;
  }
}
