/*
 * Works out the sizes for a row of steps. The measured width of the host element goes into a
 * signal, and the gap between two balls follows from it, the margin, the ball size and the number
 * of steps, so a resize or a new list needs no further call.
 */
import { Component, computed, ElementRef, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MeasuredSize } from '@app/platform';
import type { StepItem } from './step-item';

/** A ball for each step, joined by lines; what has been done is filled and ticked. */
@Component({
  selector: 'custom-header-stepper',
  templateUrl: './header-stepper.html',
  styleUrl: './header-stepper.scss',
  host: { role: 'list', '[style.--aside.px]': 'Math.max(0, Margin() - 8)' },
})
export class CustomHeaderStepperComponent {
  readonly Items = input<StepItem[] | null>([]);
  readonly Index = input(0);
  readonly StepperHeight = input(48);
  readonly Margin = input(24);

  protected readonly Math = Math;
  private readonly width = signal(0);
  protected readonly hasTitle = computed(() => this.Items()?.some(({ Title }) => Title) ?? false);
  protected readonly ballSize = computed(() => Math.floor(this.StepperHeight() / 2));
  /**
   * With a width of 400, margins of 24 and three balls of 24, 280 pixels are free and the two gaps
   * get 140 each. A host too narrow for its balls gets 0 instead of a negative gap.
   */
  protected readonly spacerSize = computed(() => {
    const count = this.Items()?.length ?? 0;
    const free = this.width() - 2 * this.Margin() - this.ballSize() * count;
    return count > 1 ? Math.max(0, Math.floor(free / (count - 1))) : 0;
  });

  constructor() {
    inject(MeasuredSize)
      .of(inject<ElementRef<HTMLElement>>(ElementRef).nativeElement)
      .pipe(takeUntilDestroyed())
      .subscribe(({ width }) => this.width.set(Math.floor(width)));
  }
}
