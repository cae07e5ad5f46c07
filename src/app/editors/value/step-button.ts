import { Directive, ElementRef, inject, NgZone, output } from '@angular/core';
import { TapDirective } from '@app/platform';
import { ParameterHelper } from '../settings/parameter-helper';

/**
 * Plus or minus: one step for a tap, more and more while the button is held. A finger that moves
 * first scrolls the page; one that has begun to hold no longer does.
 */
@Directive({ selector: 'button[appStep]', hostDirectives: [TapDirective] })
export class StepButtonDirective {
  readonly appStep = output<void>();

  constructor() {
    const button = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const helper = inject(ParameterHelper);
    const tap = inject(TapDirective, { self: true });
    const step = () => this.appStep.emit();
    tap.appTap.subscribe(step);
    tap.appHold.subscribe((press) => helper.onLongTouch(press as PointerEvent, button, step));
    const stay = (event: Event) => {
      if (helper.isHeld(button)) event.preventDefault();
    };
    // Browsers ask only those who listened when the finger came.
    inject(NgZone).runOutsideAngular(() =>
      button.addEventListener('touchmove', stay, { passive: false }),
    );
  }
}
