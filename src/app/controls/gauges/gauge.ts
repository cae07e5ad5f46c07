import {
  Component,
  computed,
  type ElementRef,
  input,
  linkedSignal,
  untracked,
  viewChild,
  viewChildren,
} from '@angular/core';
import { robotSpeed } from '@app/core';
import { MathUtils, UnitSystem } from '@app/model';
import { drawSmoothly } from './moving-level';
import { speedSlots } from './speed-slots';

export type GaugeMode =
  'Normal' | 'Speed' | 'VoltageGradient' | 'PowerGradient' | 'SpeedGradient' | 'SpeedGrid';

const unlit = '#E6E6E6';

/** The highest percentage of each band; above the last one comes the hottest. */
const heatBands: [number, string][] = [
  [60, 'level-cold'],
  [75, 'level-lukewarm'],
  [90, 'level-hot'],
  [Infinity, 'level-burning'],
];
const speedBands: [number, string][] = [
  [33, 'speed-low'],
  [66, 'speed-normal'],
  [Infinity, 'speed-high'],
];

/** One number between two bounds, as a bar, a mark on a gradient or a grid of rising bars. */
@Component({
  selector: 'custom-gauge',
  templateUrl: './gauge.html',
  styleUrl: './gauge.scss',
  host: {
    class: 'custom-gauge',
    role: 'meter',
    '[attr.aria-valuemin]': 'Min()',
    '[attr.aria-valuemax]': 'highest()',
    '[attr.aria-valuenow]': 'IsUnknown() ? null : Amount()',
  },
})
export class CustomGaugeComponent {
  /** The length of the gauge, also of an upright one. */
  readonly Width = input(160);
  readonly Height = input(36);
  readonly Orientation = input<string>('horizontal');
  readonly GaugeMode = input<GaugeMode>('Normal');
  readonly Min = input(0);
  readonly Max = input(100);
  /** Nothing leaves the gauge as it is. */
  readonly Amount = input<number | null>();
  /** The bar grows from the right, or from the top. */
  readonly ReversedLayout = input(false);
  readonly Border = input(true);
  readonly Indicator = input(false);
  readonly IndicatorBar = input(true);
  readonly IndicatorHigh = input(true);
  readonly IndicatorLow = input(true);
  readonly IndicatorWhite = input(false);
  readonly Unit = input('');
  readonly SpeedUnit = input(UnitSystem.Metric);
  /** Nobody can tell how fast it is: a dash takes the place of the speed. */
  readonly IsUnknown = input(false);

  private readonly bar = viewChild<ElementRef<HTMLElement>>('bar');
  private readonly needle = viewChild<ElementRef<HTMLElement>>('indicator');
  private readonly speed = viewChild<ElementRef<HTMLElement>>('speed');
  private readonly slots = viewChildren<ElementRef<HTMLElement>>('slot');

  protected readonly vertical = computed(() => this.Orientation() === 'vertical');
  protected readonly drawnWidth = computed(() => (this.vertical() ? this.Height() : this.Width()));
  protected readonly drawnHeight = computed(() => (this.vertical() ? this.Width() : this.Height()));

  /** In percent of the range that was in force when the amount came. */
  protected readonly value = linkedSignal<number | null | undefined, number>({
    source: this.Amount,
    computation: (amount, previous) => {
      if (amount === null || amount === undefined) return previous?.value ?? 0;
      const [min, max] = untracked(() => [this.Min(), this.Max()]);
      return MathUtils.ScaleValueFromRange(amount || 0, min, max, 0, 100);
    },
  });

  /** The speed grid is full at one percent: it takes metres per second, and its hosts leave the range alone. */
  protected readonly highest = computed(() =>
    this.GaugeMode() === 'SpeedGrid' ? this.Min() + (this.Max() - this.Min()) / 100 : this.Max(),
  );

  protected readonly band = computed(() => {
    const bands = { Normal: heatBands, Speed: speedBands }[this.GaugeMode() as string];
    const value = this.value();
    if (!bands || value < 0) return '';
    const blink = this.GaugeMode() === 'Normal' && value > 0 && value < 10 ? ' blink' : '';
    return bands.find(([highest]) => value <= highest)?.[1] + blink;
  });

  /** "VoltageGradient" has the ground "voltage-gradient-...". */
  protected readonly gradient = computed(() => {
    const kind = /^(\w+)Gradient$/.exec(this.GaugeMode())?.[1].toLowerCase();
    return (
      kind && `${kind}-gradient-fixed-background-${this.vertical() ? 'vertical' : 'horizontal'}`
    );
  });

  protected readonly SpeedGridValues = computed(() =>
    this.GaugeMode() === 'SpeedGrid' ? speedSlots(this.drawnWidth(), this.drawnHeight()) : [],
  );

  constructor() {
    drawSmoothly(this.value, (level) => this.draw(level));
  }

  protected mark(name: string): string {
    return `indicator-${name}${this.IndicatorWhite() ? ` indicator-${name}-white` : ''}`;
  }

  private draw(level: number): void {
    this.moveBar(level, this.bar()?.nativeElement);
    this.moveIndicator(level, this.needle()?.nativeElement);
    const speed = this.speed();
    if (!speed) return;
    const label = this.IsUnknown() ? '–' : robotSpeed(level, this.SpeedUnit());
    // Also the same text costs a new layout, and this is called for each frame.
    if (speed.nativeElement.textContent !== label) speed.nativeElement.textContent = label;
    const values = this.SpeedGridValues();
    this.slots().forEach(({ nativeElement }, index) => {
      const { threshold, color } = values[index];
      nativeElement.style.background = threshold <= (level || 0.01) ? color : unlit;
    });
  }

  /** It is as long as the box and shows a part of itself: moving it costs no new layout. */
  private moveBar(level: number, bar?: HTMLElement): void {
    if (!bar) return;
    const [far, near] = this.vertical() ? [0, 2] : [1, 3];
    const hidden = ['0', '0', '0', '0'];
    hidden[this.ReversedLayout() ? near : far] = `${100 - level}%`;
    const round = this.Border() || this.GaugeMode() === 'Speed' ? 4 : 0;
    bar.style.clipPath = `inset(${hidden.join(' ')} round ${round}px)`;
  }

  private moveIndicator(level: number, indicator?: HTMLElement): void {
    if (!indicator) return;
    const way = this.Width() - 12;
    const offset = Math.min((level * way) / 100 - way / 2 + 2, this.Width() / 2 - 7);
    indicator.style.translate = this.vertical() ? `0 ${-offset}px` : `${offset}px`;
  }
}
