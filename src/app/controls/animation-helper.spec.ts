/*
 * Runs the animation on fake timers, which also drive Date.now, so every step falls on an exact
 * multiple of the 20 ms period.
 */
import { AnimationHelper } from './animation-helper';

describe('AnimationHelper', () => {
  beforeEach(() => void vi.useFakeTimers());
  afterEach(() => void vi.useRealTimers());

  // With a straight curve from 0, the values are simply the progress times the end.
  const track = (to = 100) => {
    const values: number[] = [];
    const step = (value: number) => void values.push(value);
    return {
      values,
      tracks: [{ getRange: () => ({ from: 0, to }), curve: (p: number) => p, step }],
    };
  };

  it('moves to the end and says so, also without any time', async () => {
    const { values, tracks } = track();
    const done = AnimationHelper(100, tracks, false, () => false);
    expect(values).toEqual([]);
    await vi.advanceTimersByTimeAsync(100);
    expect(values).toEqual([20, 40, 60, 80, 100]);
    expect(await done).toBe('animation done!');

    // With a duration of 0 the first tick already counts as complete, so a single step lands on
    // the end.
    const short = track();
    const atOnce = AnimationHelper(0, short.tracks, false, () => false);
    await vi.advanceTimersByTimeAsync(20);
    expect(short.values).toEqual([100]);
    expect(await atOnce).toBe('animation done!');
  });

  it('goes on in rounds and finishes the one in which it is cancelled', async () => {
    const { values, tracks } = track();
    let cancelled = false;
    const done = AnimationHelper(40, tracks, true, () => cancelled);
    // Ticks at 20, 40 and 60 ms give 50, 100 and 50: the second round is half done when it is
    // cancelled, and it still reaches 100.
    await vi.advanceTimersByTimeAsync(60);
    cancelled = true;
    await vi.advanceTimersByTimeAsync(500);
    expect(values).toEqual([50, 100, 50, 100]);
    expect(await done).toBe('animation cancelled!');
  });
});
