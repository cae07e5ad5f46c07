import { inject, NgZone } from '@angular/core';

/** Whoever fills in a form at the entrance is on the way to the list: its code comes meanwhile. */
export function loadListWhileSigningIn(): void {
  // Whoever opens the list gets what could not be had now.
  const load = () => void import('@app/fleet/robot-list/robot-list').catch(() => undefined);
  inject(NgZone).runOutsideAngular(() => {
    // A browser that remembers the password leaves only the button to press.
    for (const event of ['input', 'submit']) addEventListener(event, load, { once: true });
  });
}
