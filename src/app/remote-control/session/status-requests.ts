import { inject, Injectable, NgZone, type OnDestroy } from '@angular/core';
import { skip, Subject, Subscription, timer } from 'rxjs';
import { type GeneralStatus, MqttRobotService } from '@app/robot-link';

/** After so many milliseconds an answer will not come any more. */
const LOST = 1000;

/** Asks the robot how it is, one question at a time, and tells each answer when it arrives. */
@Injectable()
export class StatusRequests implements OnDestroy {
  readonly answers$ = new Subject<GeneralStatus>();
  /** A regular question has got no answer until the next one was due. */
  readonly silence$ = new Subject<void>();
  private askedAt: number | null = null;
  private answers = Subscription.EMPTY;
  private pace = Subscription.EMPTY;

  private readonly link = inject(MqttRobotService);
  private readonly zone = inject(NgZone);

  /** A question is on its way. */
  get RequestingGeneralStatus(): boolean {
    return this.askedAt !== null && performance.now() - this.askedAt < LOST;
  }

  /** Hears answers from now on, and asks for the first. */
  open(): void {
    this.answers.unsubscribe();
    this.askedAt = performance.now();
    // The stream begins with what was said before.
    this.answers = this.link
      .robotStatusInfos()
      .pipe(skip(1))
      .subscribe((status) => {
        this.forget();
        if (status) this.answers$.next(status);
      });
  }

  close(): void {
    this.rest();
    this.answers.unsubscribe();
    this.forget();
  }

  ask(): void {
    if (!this.link.getConnected()) return;
    this.askedAt = performance.now();
    this.link.robotStatusInfos();
  }

  /** Whoever asks next need not wait for the answer to the last question. */
  forget(): void {
    this.askedAt = null;
  }

  /** Now and then while the robot stands, as long as `isWanted`. */
  every(first: number, period: number, isWanted: () => boolean): void {
    this.rest();
    let last: number | null = null;
    this.pace = this.zone.runOutsideAngular(() =>
      timer(first, period).subscribe(() => {
        if (!isWanted()) return;
        if (last !== null && last === this.askedAt) this.zone.run(() => this.silence$.next());
        this.ask();
        last = this.askedAt;
      }),
    );
  }

  /** Ends what `every` has begun. */
  rest(): void {
    this.pace.unsubscribe();
  }

  ngOnDestroy(): void {
    this.close();
  }
}
