import { Injectable, type OnDestroy } from '@angular/core';
import type { TimeTrackerId } from '@app/model';

/** Milliseconds: `counted` up to the last stop, and since when the counter runs. */
interface Counter {
  counted: number;
  since: number | null;
}

/**
 * Named counters of seconds. They keep warnings from repeating: show one when its counter reads 0 (never started) or
 * more than 300, then reset and start the counter. They read the clock instead of ticking, so a counter that runs for
 * hours wakes nothing up.
 */
@Injectable({ providedIn: 'root' })
export class MultiTimeTrackerService implements OnDestroy {
  private readonly counters = new Map<TimeTrackerId, Counter>();

  /** Starts over with a stopped counter at 0. */
  addTimer(name: TimeTrackerId): void {
    this.counters.set(name, { counted: 0, since: null });
  }

  /** Null when there is no such counter. */
  getTimer(name: TimeTrackerId): number | null {
    const counter = this.counters.get(name);
    return counter ? Math.floor(total(counter) / 1000) : null;
  }

  startTimer(name: TimeTrackerId): void {
    const counter = this.counters.get(name);
    if (counter) counter.since ??= performance.now();
  }

  stopTimer(name: TimeTrackerId): void {
    const counter = this.counters.get(name);
    if (counter) Object.assign(counter, { counted: total(counter), since: null });
  }

  /** A running counter goes on from 0. */
  resetTimer(name: TimeTrackerId): void {
    const counter = this.counters.get(name);
    if (!counter) return;
    counter.counted = 0;
    if (counter.since !== null) counter.since = performance.now();
  }

  toggleTimer(name: TimeTrackerId): void {
    if (this.counters.get(name)?.since == null) this.startTimer(name);
    else this.stopTimer(name);
  }

  trackValue(name: TimeTrackerId, reset: boolean): void {
    if (reset) this.resetTimer(name);
  }

  ngOnDestroy(): void {
    for (const name of this.counters.keys()) this.stopTimer(name);
  }
}

function total({ counted, since }: Counter): number {
  return since === null ? counted : counted + performance.now() - since;
}
