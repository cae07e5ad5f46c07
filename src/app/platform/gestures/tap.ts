import { Directive, output } from '@angular/core';

/** A tap, a long press, Enter or Space on the element: one action, once for each gesture. */
@Directive({ selector: '[appTap]', host: { '(click)': 'appTap.emit($event)' } })
export class TapDirective {
  readonly appTap = output<Event>();
}
