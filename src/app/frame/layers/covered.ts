import { Directive, ElementRef, inject, Input } from '@angular/core';
import { rememberFocus } from '@app/platform';

/**
 * While something lies above the element, neither keyboard nor screen reader gets into it; afterwards the focus is back
 * where it was.
 */
@Directive({ selector: '[appCovered]' })
export class Covered {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private returnFocus = () => {};

  @Input() set appCovered(covered: boolean) {
    const { element } = this;
    if (covered === element.inert) return;
    if (covered && element.contains(document.activeElement)) this.returnFocus = rememberFocus();
    element.inert = covered;
    if (covered) return;
    this.returnFocus();
    this.returnFocus = () => {};
    // What had the focus is gone, or something else has been opened since.
    if (!element.contains(document.activeElement)) this.focusNewest();
  }

  private focusNewest(): void {
    const places = this.element.querySelectorAll<HTMLElement>('.ion-page, .modal-window');
    [...places].at(-1)?.focus({ preventScroll: true });
  }
}
