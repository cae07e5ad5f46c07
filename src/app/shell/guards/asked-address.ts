import { inject, Injectable } from '@angular/core';
import { type CanActivateFn, NavigationEnd, Router } from '@angular/router';
import { FleetDashboardService } from '@app/cloud';
import { ApplicationSessionInfos } from '@app/core';
import { Pages } from '@app/platform';
import { filter, first, switchMap, take } from 'rxjs';

/** Whether the guards of the logged-in area let the user in when they were last asked. */
@Injectable({ providedIn: 'root' })
export class GateState {
  isOpen = false;
}

/**
 * Opens the address once a page of the logged-in area is on screen, perhaps after signing in, and the fleet is there:
 * the pages of a robot take their record from it.
 */
export function openLater(url: string): void {
  const pages = inject(Pages);
  const router = inject(Router);
  const { DownloadingRobots } = inject(FleetDashboardService);
  router.events
    .pipe(
      filter((event) => event instanceof NavigationEnd),
      filter(() => !!pages.onScreen?.route.snapshot.data['startsHistory']),
      take(1),
      switchMap(() => DownloadingRobots),
      first((downloading) => !downloading),
    )
    .subscribe(() => {
      if (router.url !== url) void pages.openUrl(url, { animated: false });
    });
}

/**
 * The pages of a robot need what the guards of the logged-in area load, and its session. Who opens
 * the application on such a page gets into the area first and from there to the page.
 */
export const throughTheArea: CanActivateFn = (_route, { url }) => {
  const isInside = inject(GateState).isOpen && inject(ApplicationSessionInfos).HasToken;
  if (isInside && inject(Pages).onScreen) return true;
  openLater(url);
  return inject(Router).parseUrl('/');
};
