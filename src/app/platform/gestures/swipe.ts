/*
 * Remembers where the primary pointer went down and compares later moves with it until they amount
 * to a sideways stroke, take too long or end. The direction is emitted during the move, before the
 * finger is lifted.
 */
import { Directive, ElementRef, inject, NgZone, output } from '@angular/core';
import { isForeignDrag } from './drags';
import { listenQuietly } from './quiet-events';

/**
 * In CSS pixels, from the press.
 */
const stroke = 48;
/**
 * In milliseconds; a slower stroke is given up.
 */
const patience = 800;

/** A quick stroke to the left or to the right; up and down the page still scrolls. */
@Directive({ selector: '[appSwipe]', host: { style: 'touch-action: pan-y' } })
export class SwipeDirective {
  readonly appSwipe = output<'left' | 'right'>();

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly zone = inject(NgZone);
  private start?: PointerEvent;

  constructor() {
    const end = () => (this.start = undefined);
    listenQuietly({
      pointerdown: (event) => this.down(event),
      pointermove: (event) => this.move(event),
      pointerup: end,
      pointercancel: end,
    });
  }

  private down(event: PointerEvent): void {
    // A second finger isn't primary, so it ends the stroke under way.
    const mine = event.isPrimary && event.button === 0 && !isForeignDrag(event, this.element);
    this.start = mine ? event : undefined;
  }

  private move(event: PointerEvent): void {
    if (!this.start) return;
    const x = event.clientX - this.start.clientX;
    const y = event.clientY - this.start.clientY;
    if (event.timeStamp - this.start.timeStamp > patience) this.start = undefined;
    else if (Math.abs(x) >= stroke && Math.abs(x) > 2 * Math.abs(y)) {
      // Cleared first, so further moves of this finger emit nothing.
      this.start = undefined;
      this.zone.run(() => this.appSwipe.emit(x < 0 ? 'left' : 'right'));
    }
  }
}
