import { ElementRef, inject, NgZone } from '@angular/core';

type Handlers = {
  [Name in keyof HTMLElementEventMap]?: (event: HTMLElementEventMap[Name]) => void;
};

/** Listens to the directive's element without a new look at the whole page for every move of a finger. */
export function listenQuietly(handlers: Handlers): void {
  const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  inject(NgZone).runOutsideAngular(() => {
    for (const [name, handler] of Object.entries(handlers)) {
      element.addEventListener(name, handler as EventListener);
    }
  });
}
