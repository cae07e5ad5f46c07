import { inject, NgZone } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { filter, switchMap, take } from 'rxjs';
import { FleetDashboardService } from '@app/cloud';
import { Logger } from '@app/core';
import { Device, MapViews, Pages } from '@app/platform';

/**
 * The direct link is used in a robot's own Wi-Fi, which leads nowhere. A phone has everything with it; a browser has to
 * load it before, which it does once somebody's robots are there and it has nothing else to do.
 */
export function loadDirectLinkWhenIdle(): void {
  if (inject(Device).isNative) return;
  const pages = inject(Pages);
  const fleet = inject(FleetDashboardService);
  const maps = inject(MapViews);
  const logger = inject(Logger);
  const zone = inject(NgZone);

  const load = async () => {
    try {
      const { keepPictures } = await import('@app/direct-link');
      await Promise.all([
        maps.warmUp(),
        import('@app/controls/modals/language-picker'),
        import('@app/controls/modals/list-picker'),
        import('@app/controls/modals/modal-base'),
        import('@app/editors/settings/settings'),
        import('@app/configurator/page/viewer'),
        import('@app/configurator/scheduler/robot-scheduler'),
        import('@app/configurator/shares/cutting-heights'),
        import('@app/configurator/shares/work-percentages'),
      ]);
      keepPictures();
    } catch (error) {
      // Whoever opens the page with a network still gets it.
      logger.debug(error, 'Direct link not loaded ahead');
    }
  };
  inject(Router)
    .events.pipe(
      filter((event) => event instanceof NavigationEnd),
      filter(() => !!pages.onScreen?.route.snapshot.data['startsHistory']),
      take(1),
      // While these are on their way the browser looks idle, but would not be ready for them.
      switchMap(() => fleet.DownloadingRobots),
      filter((downloading) => !downloading),
      take(1),
    )
    .subscribe(() => zone.runOutsideAngular(() => whenIdle(() => void load())));
}

/** Safari doesn't tell when it is. */
function whenIdle(work: () => void): void {
  if ('requestIdleCallback' in globalThis) requestIdleCallback(work, { timeout: 3000 });
  else setTimeout(work, 3000);
}
