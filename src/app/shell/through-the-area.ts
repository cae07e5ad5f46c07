import { inject } from '@angular/core';
import { type CanActivateFn, NavigationEnd, Router } from '@angular/router';
import { Pages } from '@app/platform';
import { filter, take } from 'rxjs';

/**
 * The pages of a robot need what the guards of the logged-in area load, and its session. Who opens
 * the application on such a page gets into the area first and from there to the page.
 */
export const throughTheArea: CanActivateFn = (_route, { url }) => {
  const pages = inject(Pages);
  const router = inject(Router);
  if (pages.onScreen) return true;
  router.events
    .pipe(
      filter((event) => event instanceof NavigationEnd),
      filter(() => !!pages.onScreen?.route.snapshot.data['startsHistory']),
      take(1),
    )
    .subscribe(() => pages.openUrl(url, { animated: false }));
  return router.parseUrl('/');
};
