import { MathUtils, type ValueRange } from '@app/model';

const written = (value: number, decimals: number): number => Number(value.toFixed(decimals));

/** The values that a slider can take: whole steps from its lower end, fine ones here and coarse ones there. */
export class SliderScale {
  readonly min: number;
  readonly max: number;

  constructor(
    private readonly bands: ValueRange[],
    min: number,
    max: number,
    private readonly step: number,
    private readonly decimals: number,
  ) {
    this.min = bands.length ? Math.min(...bands.map((band) => band.Min)) : min;
    this.max = bands.length ? Math.max(...bands.map((band) => band.Max)) : max;
  }

  get range(): number {
    return this.max - this.min;
  }

  /** The step at a value. On a shared end, the first band counts. */
  stepAt(value: number): { step: number; decimals: number } {
    const band = this.bands.find(({ Min, Max }) => Min <= value && value <= Max);
    return band
      ? { step: band.Step, decimals: band.DecimalNb }
      : { step: this.step, decimals: this.decimals };
  }

  /** One step up or down, as long as the steps are on that side. */
  next(value: number, way: 1 | -1): number {
    return this.nearest(value + way * this.stepAt(value + way / 1e6).step);
  }

  nearest(value: number): number {
    const held = Math.max(this.min, Math.min(value, this.max));
    const { step, decimals } = this.stepAt(held);
    const above = written(held - this.min, decimals);
    // A range that is no whole number of steps ends at its last whole one.
    const last = Math.floor(MathUtils.Round(this.range / step, 9));
    const steps = Math.min(MathUtils.Round(above / step), last);
    return written(this.min + written(steps * step, decimals), decimals);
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
