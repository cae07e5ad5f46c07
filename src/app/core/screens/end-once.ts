import type { OnDestroy } from '@angular/core';

const changed = new WeakSet<object>();
const ended = new WeakSet<object>();

/**
 * Makes `ngOnDestroy` of the screen run once after each start. A page that is closed ends when it leaves the screen;
 * Angular destroys it a little later and would end it again, while the next page already uses what they share.
 *
 * Nothing plainer does. The page history can't destroy the page at once, for it is still sliding away, and a covered
 * page has ended long before it is closed; the base class can't decline, for Angular calls the screen's own hook.
 *
 * Angular takes the hook from the class once the first instance has been made, so that instance changes the class.
 */
export function endOnce(screen: OnDestroy): void {
  const prototype: OnDestroy = Object.getPrototypeOf(screen);
  if (changed.has(prototype)) return;
  changed.add(prototype);

  const cleanUp = prototype.ngOnDestroy;
  prototype.ngOnDestroy = function (this: OnDestroy) {
    // A class that is extended is also called by the class that extends it, which has decided already.
    if (Object.getPrototypeOf(this) === prototype) {
      if (ended.has(this)) return;
      ended.add(this);
    }
    cleanUp.call(this);
  };
}

export function startAgain(screen: OnDestroy): void {
  ended.delete(screen);
}
