import { Directive, ElementRef, inject, input, NgZone, output } from '@angular/core';
import { claimDrag } from './drags';
import { listenQuietly } from './quiet-events';

export interface TouchPoint {
  phase: 'down' | 'move' | 'up' | 'cancel';
  /** From the left and upper edge of the element, in CSS pixels; beyond it while a drag goes on outside. */
  x: number;
  y: number;
}

/** One finger or the mouse on the element, followed until it is lifted or taken away. */
@Directive({
  selector: '[appTouch]',
  host: {
    '[style.touch-action]': 'touchAction()',
    '[style.user-select]': 'touchAction() === "auto" ? null : "none"',
  },
})
export class TouchDirective {
  readonly appTouch = output<TouchPoint>();

  /**
   * What the browser may still do with the finger: "pan-y" lets a horizontal slider stand in a list that scrolls;
   * "auto" only looks on, for lists that scroll and rows that are tapped.
   */
  readonly touchAction = input<'none' | 'pan-x' | 'pan-y' | 'auto'>('none');

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly zone = inject(NgZone);
  private pointer?: number;

  constructor() {
    const cancel = (event: PointerEvent) => this.follow('cancel', event);
    listenQuietly({
      pointerdown: (event) => this.down(event),
      pointermove: (event) => this.follow('move', event),
      pointerup: (event) => this.follow('up', event),
      pointercancel: cancel,
      lostpointercapture: cancel,
      pointerleave: cancel,
    });
  }

  private down(event: PointerEvent): void {
    if (this.pointer !== undefined || event.button !== 0) return;
    this.pointer = event.pointerId;
    if (this.touchAction() !== 'auto') {
      claimDrag(event, this.element);
      this.element.setPointerCapture?.(event.pointerId);
    }
    this.follow('down', event);
  }

  private follow(phase: TouchPoint['phase'], event: PointerEvent): void {
    if (event.pointerId !== this.pointer) return;
    if (phase === 'up' || phase === 'cancel') this.pointer = undefined;
    const { left, top } = this.element.getBoundingClientRect();
    const point = { phase, x: event.clientX - left, y: event.clientY - top };
    this.zone.run(() => this.appTouch.emit(point));
  }
}
