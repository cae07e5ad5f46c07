import { MathUtils, type ValueContext } from '@app/model';

/** Values beside this one that it may not pass: the longest time of a cycle stays above its shortest one. */
export interface Neighbours {
  MinExternalLimit?: number | null;
  MaxExternalLimit?: number | null;
  /** It may also equal them. */
  ExternalLimitOverlap?: boolean;
}

/** How far one step goes, and with how many decimals its result is written. */
interface Band {
  step: number;
  decimals: number;
}

const fixed = (value: number, decimals: number): number => Number(value.toFixed(decimals));

/** The numbers that an editor lets through: on a step, within the limits and clear of the neighbours. */
export class Steps {
  /** Values outside all ranges go by the one used last. */
  private lastBand?: Band;

  /**
   * `decimals` are those of the step or, without one, of the value at the start. Whoever is `free` has limits but no
   * steps to be brought to: coordinates.
   */
  constructor(
    private readonly context: ValueContext,
    private readonly decimals: number,
    private readonly free = false,
  ) {}

  /** Whether no number that it lets through has decimals. */
  get isWhole(): boolean {
    const { RangeList } = this.context;
    if (this.free) return false;
    return RangeList?.length
      ? RangeList.every(({ DecimalNb }) => !Number(DecimalNb))
      : this.decimals === 0;
  }

  /** The number itself when there is nothing to correct. */
  correct(value: number, neighbours: Neighbours): number {
    if (value === this.context.IgnoreCheckForValue) return value;
    const { step, decimals } = this.bandOf(value, -1);
    const stepped =
      this.free || !(value > 0 && this.hasStep)
        ? value
        : fixed(MathUtils.Round(value / step) * step, decimals);
    const within = this.hold(stepped, neighbours);
    return within !== stepped || this.free ? within : fixed(within, decimals);
  }

  /** The next number up (1) or down (-1). */
  next(value: number, direction: 1 | -1, neighbours: Neighbours): number {
    const { step, decimals } = this.bandOf(value, direction);
    const way = this.context.ButtonStep ?? step;
    return this.hold(fixed(value + direction * way, decimals), neighbours);
  }

  private get hasStep(): boolean {
    return !!this.lastBand || !!this.context.Step;
  }

  /** One unit of the last decimal where nobody says how far a step goes. */
  private get plainStep(): number {
    return this.context.Step || 10 ** -this.decimals;
  }

  /** Where two ranges meet, plus goes by the upper and minus by the lower one. */
  private bandOf(value: number, direction: 1 | -1): Band {
    const range = this.context.RangeList?.find(
      ({ Min, Max }) => Min <= value && (direction > 0 ? value < Max : value <= Max),
    );
    if (range) this.lastBand = { step: Number(range.Step), decimals: Number(range.DecimalNb) };
    return this.lastBand ?? { step: this.plainStep, decimals: this.decimals };
  }

  private hold(value: number, neighbours: Neighbours): number {
    const { MinExternalLimit, MaxExternalLimit, ExternalLimitOverlap } = neighbours;
    const distance = ExternalLimitOverlap ? 0 : this.plainStep;
    const beside = (limit: number, way: 1 | -1) =>
      fixed(limit + way * distance, Math.max(this.decimals, MathUtils.NumberOfDecimals(limit)));
    const Min = this.context.Min ?? -Infinity;
    const Max = this.context.Max ?? Infinity;
    const lowest = MinExternalLimit == null ? Min : Math.max(Min, beside(MinExternalLimit, 1));
    const highest = MaxExternalLimit == null ? Max : Math.min(Max, beside(MaxExternalLimit, -1));
    return Math.min(Math.max(Math.min(value, highest), lowest), Max);
  }
}
