import { inject, NgZone } from '@angular/core';
import { holdPictures } from '@app/platform';

/** Each is a document of its own to a browser: together they take it as long as all the robots' cards. */
const pictures = [
  ...['menu', 'notifications', 'search', 'filter_list', 'sort', 'arrow_upward', 'group_work'],
  ...['refresh', 'expand_more'],
].map((name) => `res://ic_${name}_white`);

/** Whoever fills in a form at the entrance is on the way to the list: its code and pictures come meanwhile. */
export function loadListWhileSigningIn(): void {
  const load = () => {
    // Whoever opens the list gets what could not be had now.
    void import('@app/fleet/robot-list/robot-list').catch(() => undefined);
    holdPictures(pictures);
  };
  inject(NgZone).runOutsideAngular(() => {
    // A browser that remembers the password leaves only the button to press.
    for (const event of ['input', 'submit']) addEventListener(event, load, { once: true });
  });
}
