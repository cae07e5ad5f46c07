import { Directive, output } from '@angular/core';

/** A quick stroke to the left or to the right. */
@Directive({ selector: '[appSwipe]' })
export class SwipeDirective {
  readonly appSwipe = output<'left' | 'right'>();
}
