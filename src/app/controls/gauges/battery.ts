import { Component, computed, input } from '@angular/core';
import { TranslationPipe } from '@app/core';

const levels = [90, 75, 50, 25, 10];

/** A battery with its level in percent. Without a level it warns: nobody should rely on a charge that isn't known. */
@Component({
  selector: 'battery',
  imports: [TranslationPipe],
  template: `
    <div
      class="battery"
      role="meter"
      aria-valuemin="0"
      aria-valuemax="100"
      [attr.aria-label]="
        'fleet.multi.dashboard.widget.search.list.entry.estimatedbatterylevel'
          | tr: null : 'Battery Level'
      "
      [attr.aria-valuenow]="marks()"
      [class.red-border]="low()"
      [style.width]="rem(Width() - 4)"
      [style.height]="rem(Width() / 2)"
    >
      @if (value()) {
        <div
          [class]="'bar ' + level()"
          [class.blink]="low() && marks() > 0"
          [style.width.%]="marks() <= 10 ? 10 : marks()"
        ></div>
      }
      <span
        class="text"
        [class.darker-text]="marks() >= 0 && marks() < 50"
        [class.tablet-battery-text]="isTablet()"
        >{{ value() ?? 5 }}%</span
      >
    </div>
    <div class="cap" [class.level-5]="low()"></div>
  `,
  styleUrl: './battery.scss',
})
export class BatteryComponent {
  readonly value = input<number | null>();
  readonly isTablet = input(false);
  readonly Width = input(52);

  /** A length for the usual size of letters; the number inside is cut off when the battery doesn't grow with it. */
  protected readonly rem = (pixels: number) => `${pixels / 16}rem`;
  /** The level that decides on the looks. */
  protected readonly marks = computed(() => this.value() ?? 0);
  protected readonly low = computed(() => this.marks() >= 0 && this.marks() < 10);
  protected readonly level = computed(() => {
    if (this.marks() < 0) return '';
    return `level-${levels.find((bound) => this.marks() >= bound) ?? 5}`;
  });
}
