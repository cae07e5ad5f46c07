import { afterRenderEffect, Directive, ElementRef, inject, input } from '@angular/core';

/**
 * An arrow that keeps its place while it leads nowhere. If that happens while it has the focus, the other arrow takes it:
 * otherwise the keyboard would begin at the top of the page again.
 */
@Directive({ selector: 'button[appGone]', host: { '[class.gone]': 'appGone()' } })
export class Gone {
  readonly appGone = input.required<boolean>();
  private readonly button = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  constructor() {
    afterRenderEffect(() => {
      if (!this.appGone() || document.activeElement !== this.button) return;
      this.button.parentElement?.querySelector<HTMLElement>('button:not(.gone)')?.focus();
    });
  }
}
