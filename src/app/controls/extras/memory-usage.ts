/*
 * Polls the platform's memory figures into one signal, from which the texts, the bar's height and
 * its colour class are derived. The timer ends with the component.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { PlatformService } from '@app/core';
import { NumberUtils } from '@app/model';
import { timer } from 'rxjs';

/** How much of the memory the application uses, measured every five seconds. */
@Component({
  selector: 'memory-usage',
  template: `
    <p>
      Free: {{ format(memory().free) }}<br />
      Used: {{ format(memory().used) }} / {{ format(memory().total) }}
    </p>
    <div class="gauge">
      @if (value()) {
        <div
          [class]="'level ' + level()"
          [class.blink]="value() < 10"
          [style.height.%]="value()"
        ></div>
      }
      <span [style.bottom.%]="value()">{{ value() }}%</span>
    </div>
  `,
  styleUrl: './memory-usage.scss',
})
export class MemoryUsageComponent {
  readonly Width = input(96);
  readonly Height = input(48);

  private readonly platform = inject(PlatformService);
  protected readonly format = NumberUtils.formatBytes;
  protected readonly memory = signal({ total: 0, free: 0, used: 0, percentage: 0 });
  /**
   * Whole percent from 0 to 100: 87.6 becomes 87, 104 becomes 100, and NaN becomes 0. At 0 the
   * template draws no bar.
   */
  protected readonly value = computed(() =>
    Math.max(0, Math.min(Math.trunc(this.memory().percentage || 0), 100)),
  );
  /**
   * Upper limits belong to the lower level: 60 is still cold, 61 lukewarm, 76 hot and 91 burning.
   */
  protected readonly level = computed(() => {
    const value = this.value();
    if (value <= 60) return 'level-cold';
    if (value <= 75) return 'level-lukewarm';
    return value <= 90 ? 'level-hot' : 'level-burning';
  });

  constructor() {
    // The first reading comes after 50 ms, so the zeros above show briefly.
    timer(50, 5000)
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.memory.set(this.platform.memoryUsage()));
  }
}
