import { inject, Injectable, signal } from '@angular/core';
import { Observable, timer } from 'rxjs';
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
  /** The first answer was not enough, or hasn't come. A spinner for less would only flicker. */
  readonly takesLonger = signal(false);
  private heard: { pose: Pose | null; at: number } = { pose: null, at: 0 };

  private readonly driving = inject(Driving);
  private readonly status = inject(StatusRequests);
  private readonly position = inject(RobotPosition);

  constructor() {
    this.position.readings$.subscribe((pose) => (this.heard = { pose, at: performance.now() }));
  }

  /** Told once. Of a robot that is being driven, where it is now; null when it doesn't know, or says nothing. */
  readonly now$ = new Observable<Pose | null>((waiter) => {
    const { driving, heard, position, status, takesLonger } = this;
    let before = performance.now() - heard.at >= APART ? heard.pose : null;
    let pose: Pose | null = null;
    const tell = () => {
      waiter.next(pose);
      waiter.complete();
    };
    this.isAwaited = true;
    waiter.add(() => {
      this.isAwaited = false;
      takesLonger.set(false);
    });
    waiter.add(timer(PATIENCE).subscribe(tell));
    waiter.add(
      position.readings$.subscribe((place) => {
        const isAtRest = !!before && !!place && metresBetween(before, place) <= SAME;
        before = pose = place;
        if (isAtRest || driving.isDriven) tell();
      }),
    );
    waiter.add(
      timer(APART, APART).subscribe(() => {
        takesLonger.set(true);
        if (!status.RequestingGeneralStatus) status.ask();
      }),
    );
    status.ask();
  });
}
