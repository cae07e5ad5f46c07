/*
 * Runs the named time-outs, the second counters and the busy line on a faked clock, so that exact
 * milliseconds can be checked without waiting for them. Each test moves the time forward by hand
 * and then looks at what has been called, counted or emitted. The time-outs are tested with the
 * async way of advancing, as their promises settle after the callbacks.
 */
import { TestBed } from '@angular/core/testing';
import { TimeTrackerId } from '@app/model';
import { SpinLoaderService } from './spin-loader';
import { SetTimeOutHandlerService } from './time-outs';
import { MultiTimeTrackerService } from './time-tracker';

// The counters read `performance.now` and the last test `Date.now`, so both have to move along
// with the faked timers.
beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

describe('SetTimeOutHandlerService', () => {
  it('lets an older time-out of the same name run and cancels the newer one', async () => {
    const timers = new SetTimeOutHandlerService();
    const called: string[] = [];
    timers.set('a', () => called.push('older'), 1000).then(() => called.push('awaited'));
    timers.set('a', () => called.push('newer'), 1000).then(() => called.push('never'));
    await timers.clear('a');
    // The name is already gone here: a second clear finds no handle and must pass without an
    // error.
    await timers.clear('a');
    await vi.advanceTimersByTimeAsync(1000);
    expect(called).toEqual(['older', 'awaited']);
  });
});

describe('MultiTimeTrackerService', () => {
  it('counts whole seconds while it runs', () => {
    const counters = new MultiTimeTrackerService();
    const name = TimeTrackerId.GPSDEGRADED;
    const after = (ms: number) => {
      vi.advanceTimersByTime(ms);
      return counters.getTimer(name);
    };
    expect(after(0)).toBeNull();
    counters.addTimer(name);
    expect(after(5000)).toBe(0);
    counters.startTimer(name);
    // A start while running must keep the first start time.
    counters.startTimer(name);
    expect(after(2999)).toBe(2);
    // 2999 ms round down to 2, and the one that follows makes 3000 ms, which is 3.
    expect(after(1)).toBe(3);
    counters.stopTimer(name);
    expect(after(5000)).toBe(3);
    counters.toggleTimer(name);
    expect(after(1000)).toBe(4);
    counters.resetTimer(name);
    expect(after(1000)).toBe(1);
  });
});

describe('SpinLoaderService', () => {
  it('shows a request of 100 ms for 350 ms', () => {
    const loader = TestBed.inject(SpinLoaderService);
    const log: [number, number][] = [];
    const start = Date.now();
    loader.activeRequests.subscribe((active) => log.push([Date.now() - start, active]));
    loader.onRequestStart();
    vi.advanceTimersByTime(100);
    loader.onRequestEnd();
    vi.runAllTimers();
    // The 0 at the start is the subject's present value. The line comes on after 1 ms, and goes
    // off 250 ms after the end at 100.
    expect(log).toEqual([
      [0, 0],
      [1, 1],
      [350, 0],
    ]);
  });
});
