/** One quantity that moves: a width, an offset, a scale. */
export interface AnimationTrack {
  /** Asked anew at every step, so an end that moves (the width of a screen that turns) is followed. */
  getRange: () => { from: number; to: number };
  /** Progress of the cycle to eased progress; it may overshoot. */
  curve: (progress: number) => number;
  step: (value: number) => void;
}

const period = 20;

/** Fifty steps a second must not make Angular look at the whole page each time: steps write to the element itself. */
const outsideAngular = (work: () => void): void => {
  const { Zone } = globalThis as { Zone?: { root: { run(work: () => void): void } } };
  if (Zone) Zone.root.run(work);
  else work();
};

/**
 * Moves all tracks from start to end in `duration` milliseconds, again and again with `loop`. Every cycle is finished,
 * also one that `isCancelled` has ended: it is asked at the end of each and decides between the two answers.
 */
export function AnimationHelper(
  duration: number,
  tracks: AnimationTrack[],
  loop: boolean,
  isCancelled: () => boolean,
): Promise<'animation done!' | 'animation cancelled!'> {
  return new Promise((resolve) => {
    let start = Date.now();
    let timer: ReturnType<typeof setInterval>;
    const tick = () => {
      const elapsed = Date.now() - start;
      const progress = elapsed < duration ? elapsed / duration : 1;
      for (const { curve, getRange, step } of tracks) {
        const { from, to } = getRange();
        step(from + curve(progress) * (to - from));
      }
      if (progress < 1) return;
      const cancelled = isCancelled();
      if (loop && !cancelled) {
        start = Date.now();
        return;
      }
      clearInterval(timer);
      resolve(cancelled ? 'animation cancelled!' : 'animation done!');
    };
    outsideAngular(() => (timer = setInterval(tick, period)));
  });
}
