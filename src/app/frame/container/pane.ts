import { Directive, ElementRef, inject, Input } from '@angular/core';
import { rememberFocus } from '@app/platform';

/** A pane at the side: it takes the focus when it opens, gives it back when it closes, and can't be reached while closed. */
@Directive({ selector: '[appPane]', host: { tabindex: '-1', '[class.open]': 'isOpen' } })
export class Pane {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private returnFocus = () => {};
  protected isOpen = false;

  constructor() {
    this.element.inert = true;
  }

  @Input() set appPane(open: boolean) {
    if (open === this.isOpen) return;
    this.isOpen = open;
    if (open) {
      this.element.inert = false;
      this.returnFocus = rememberFocus();
      this.element.focus({ preventScroll: true });
    } else {
      if (this.element.contains(document.activeElement)) this.returnFocus();
      this.element.inert = true;
    }
  }
}
