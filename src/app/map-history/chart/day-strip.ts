/*
 * Draws a single day and lays a frame over the cycle whose id is cycleId. The frame is computed
 * from the day's time scale, which runs upward, while CSS and touches count from the top, so both
 * directions are flipped here. A touch only emits the id of the cycle found; the frame moves once
 * the parent sets cycleId.
 */
import { Component, computed, ElementRef, inject, input, output } from '@angular/core';
import type { DayData } from '@app/cloud';
import { TouchDirective, type TouchPoint } from '@app/platform';
import { cycleAt } from './bands';
import { DayColumn } from './day-column';
import { scaleOfDay } from './time-of-day';

/** The day on which a cycle began, with a frame around the cycle; a touch picks another one of the day. */
@Component({
  selector: 'day-strip',
  imports: [DayColumn],
  template: `
    <day-column [day]="day()" />
    @if (frame(); as frame) {
      <div class="frame" [style.--top]="frame.top" [style.--height]="frame.height"></div>
    }
  `,
  styles: `
    :host {
      position: relative;
      display: block;
      width: 32px;
      height: 75%;
      overflow: hidden;
      container-type: size;
      cursor: pointer;
    }

    day-column {
      height: 100%;
      background: #eceff1;
    }

    /* Of a short cycle all is frame. */
    .frame {
      --length: calc(var(--height) * 100cqh);

      position: absolute;
      top: clamp(0px, var(--top) * 100cqh, 100cqh - 2px);
      width: 100%;
      height: max(var(--length), 2px);
      border-radius: 3px;
      box-shadow: inset 0 0 0 clamp(1px, var(--length), 3px) #ffee00;
      transition:
        top var(--calm) ease-out,
        height var(--calm) ease-out;
    }
  `,
  hostDirectives: [TouchDirective],
})
export class DayStrip {
  readonly day = input.required<DayData>();
  readonly cycleId = input.required<number>();
  readonly picked = output<number>();

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** In parts of the height, from the top. */
  protected readonly frame = computed(() => {
    const { Start, Cycles } = this.day();
    const cycle = Cycles.get(this.cycleId());
    // An id that is not on this day draws no frame.
    if (!cycle) return null;
    // The extra millisecond keeps a cycle of no length overlapping the scale; without a stretch,
    // Math.max would yield -Infinity.
    const stretches = scaleOfDay(Start)(cycle.StartN, Math.max(cycle.EndN, cycle.StartN + 1));
    // A clock change may cut the cycle in two, so the frame spans from the lowest bottom to the
    // highest top.
    const top = Math.max(...stretches.map((stretch) => stretch.top));
    const bottom = Math.min(...stretches.map((stretch) => stretch.bottom));
    // From 6:00 to 12:00 the stretch is 0.25 to 0.5, which gives top 0.5 and height 0.25.
    return { top: 1 - top, height: top - bottom };
  });

  constructor() {
    inject(TouchDirective).appTouch.subscribe((touch) => this.touch(touch));
  }

  private touch({ phase, y }: TouchPoint): void {
    // Only the first contact picks, so moving or lifting the finger emits nothing more.
    if (phase !== 'down') return;
    const cycle = cycleAt(this.day(), 1 - y / this.element.clientHeight);
    if (cycle) this.picked.emit(cycle.Id);
  }
}
