import { MathUtils } from '@app/model';

const { Remap, Round } = MathUtils;

export interface Speeds {
  /** The turn. */
  x: number;
  /** Forwards. */
  y: number;
}

/** What the ends of an axis mean, and in which steps its values come. */
export interface Axis {
  min: number;
  max: number;
  stepLow: number;
  stepHigh: number;
  /** So far from the middle nothing happens yet. */
  threshold: number;
}

/** The nearest multiple of the step; halves go up. */
export const snap = (value: number, step: number) =>
  Round(Round(Round(value, 2) / step) * step, 2) + 0;

/** `scaled` goes from -reach to reach. */
export function axisValue(scaled: number, reach: number, axis: Axis): number {
  if (Math.abs(scaled) < axis.threshold) return 0;
  return scaled > 0
    ? snap(Remap(scaled, 0, reach, 0, axis.max), axis.stepHigh)
    : snap(Remap(scaled, -reach, 0, axis.min, 0), axis.stepLow);
}
