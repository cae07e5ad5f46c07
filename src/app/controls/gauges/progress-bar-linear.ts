/*
 * Uncovers a colored strip up to a percentage and writes the rounded number beside it. The input
 * runs through `stored`, which bridges missing values, and `level`, which is fit for calculating.
 * From there the label, the ARIA value and the tap event take the new number at once, while
 * `drawSmoothly` moves the strip there over several frames, past the template.
 */
import {
  Component,
  computed,
  type ElementRef,
  input,
  linkedSignal,
  output,
  viewChild,
} from '@angular/core';
import { MathUtils } from '@app/model';
import { TapDirective } from '@app/platform';
import { drawSmoothly } from './moving-level';

/** A bar that is filled to a percentage, with the number at its end. */
@Component({
  selector: 'custom-progress-bar-linear',
  imports: [TapDirective],
  template: `
    <div
      class="custom-progress-bar custom-progress-bar-linear"
      [style.height.px]="height()"
      [style.background]="filled() ? backColor() : 'transparent'"
    >
      <div #fill class="fill" [style.background]="color()"></div>
      @if (rounded()) {
        <span class="label-percentage">{{ rounded() }}%</span>
      }
      <div
        class="custom-progress-bar-ripple"
        tabindex="-1"
        (appTap)="onProgressClick.emit(rounded())"
      ></div>
    </div>
  `,
  styleUrl: './progress-bar-linear.scss',
  host: {
    role: 'progressbar',
    'aria-valuemin': '0',
    'aria-valuemax': '100',
    '[attr.aria-valuenow]': 'rounded()',
  },
})
export class CustomProgressBarLinearComponent {
  /** Nothing leaves the bar as it is. */
  readonly percentage = input<number | null | undefined>(0);
  readonly color = input('blue');
  readonly filled = input(true);
  readonly backColor = input('#eceff1');
  readonly height = input(28);
  readonly onProgressClick = output<number>();

  private readonly fill = viewChild.required<ElementRef<HTMLElement>>('fill');
  /**
   * A missing percentage falls back to the last one, or to 0 before the first: 40 followed by null
   * stays 40. A real 0 passes `??` and empties the bar.
   */
  private readonly stored = linkedSignal<number | null | undefined, number>({
    source: this.percentage,
    computation: (percentage, previous) => percentage ?? previous?.value ?? 0,
  });
  /**
   * NaN passes `??` as well and would end up in the label and in the clip path; here it becomes 0.
   */
  private readonly level = computed(() => this.stored() || 0);
  protected readonly rounded = computed(() => MathUtils.Round(this.level(), 1));

  constructor() {
    // Has to be called during construction, because it injects what it needs. At level 30 the
    // right inset is 70%, which leaves the left 30% visible.
    drawSmoothly(
      this.level,
      (level) =>
        (this.fill().nativeElement.style.clipPath = `inset(0 ${100 - level}% 0 0 round 3px)`),
    );
  }
}
