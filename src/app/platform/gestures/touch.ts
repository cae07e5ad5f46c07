import { Directive, output } from '@angular/core';

export interface TouchPoint {
  phase: 'down' | 'move' | 'up' | 'cancel';
  /** From the left and upper edge of the element, in CSS pixels. */
  x: number;
  y: number;
}

/** A finger or the mouse on the element, followed until it is lifted. */
@Directive({ selector: '[appTouch]' })
export class TouchDirective {
  readonly appTouch = output<TouchPoint>();
}
