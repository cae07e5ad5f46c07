import { Component, computed, ElementRef, inject, input, output } from '@angular/core';
import type { DayData } from '@app/cloud';
import { TouchDirective, type TouchPoint } from '@app/platform';
import { DayColumn } from './day-column';
import { cycleAt } from './days';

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

  /** In shares of the day, from its end at the top. */
  protected readonly frame = computed(() => {
    const { Start, End, Cycles } = this.day();
    const cycle = Cycles.get(this.cycleId());
    if (!cycle) return null;
    const length = End - Start;
    return { top: (End - cycle.EndN) / length, height: (cycle.EndN - cycle.StartN) / length };
  });

  constructor() {
    inject(TouchDirective).appTouch.subscribe((touch) => this.touch(touch));
  }

  private touch({ phase, y }: TouchPoint): void {
    if (phase !== 'down') return;
    const { Start, End } = this.day();
    const share = 1 - y / this.element.clientHeight;
    const cycle = cycleAt(this.day(), Start + share * (End - Start));
    if (cycle) this.picked.emit(cycle.Id);
  }
}
