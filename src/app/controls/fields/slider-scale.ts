import { MathUtils, type ValueRange } from '@app/model';

const written = (value: number, decimals: number): number => Number(value.toFixed(decimals));

/** Without the dust of binary fractions, so that 0.3 holds three steps of 0.1. */
const clean = (value: number): number => MathUtils.Round(value, 9);

/**
 * The values that a slider can take: whole steps from its lower end, fine ones in one band and coarse ones in the next.
 * A band that is no whole number of steps ends at its last whole one.
 */
export class SliderScale {
  readonly min: number;
  readonly max: number;
  private readonly bands: readonly ValueRange[];

  constructor(bands: ValueRange[], min: number, max: number, step: number, decimals: number) {
    this.bands = bands.length
      ? bands
      : [{ Min: min, Max: max, Step: step, DecimalNb: decimals } as ValueRange];
    this.min = Math.min(...this.bands.map(({ Min }) => Min));
    this.max = Math.max(...this.bands.map(({ Max }) => Max));
  }

  get range(): number {
    return this.max - this.min;
  }

  /** One step up or down. */
  next(value: number, way: 1 | -1): number {
    const values = this.inEachBand(
      (steps) => (way > 0 ? Math.floor(steps) + 1 : Math.ceil(steps) - 1),
      value,
    ).filter((other) => (other - value) * way > 0);
    if (!values.length) return this.nearest(value);
    return way > 0 ? Math.min(...values) : Math.max(...values);
  }

  /** Half way between two, the higher one. */
  nearest(value: number): number {
    const far = (other: number) => clean(Math.abs(other - value));
    return this.inEachBand((steps) => MathUtils.Round(steps), value).reduce((best, other) =>
      far(other) < far(best) || (far(other) === far(best) && other > best) ? other : best,
    );
  }

  /** The value that a number of steps leads to in each band, or the end of the band that is nearer. */
  private inEachBand(choose: (steps: number) => number, value: number): number[] {
    return this.bands.flatMap(({ Min, Max, Step, DecimalNb }) => {
      const stepsTo = (place: number) => clean((place - this.min) / Step);
      const [first, last] = [Math.ceil(stepsTo(Min)), Math.floor(stepsTo(Max))];
      if (first > last) return [];
      const steps = Math.max(first, Math.min(choose(stepsTo(value)), last));
      return [written(this.min + written(steps * Step, DecimalNb), DecimalNb)];
    });
  }

  /** In whole pixels from the start of a track of that width. */
  levelOf(value: number, width: number): number {
    if (!this.range) return 0;
    const held = Math.max(this.min, Math.min(value, this.max));
    return MathUtils.Round(((held - this.min) / this.range) * width);
  }

  valueAt(position: number, width: number): number {
    const held = Math.max(0, Math.min(position, width));
    return this.nearest(this.min + (held / width) * this.range);
  }
}
