import { inject } from '@angular/core';
import { type CanActivateFn, Router } from '@angular/router';
import { FleetDashboardService, RobotConfigService, Session } from '@app/cloud';
import { ApplicationContext, ToastsService } from '@app/core';
import { Pages } from '@app/platform';

/**
 * Guards every address that names a robot. Its page needs what the logged-in area loads, so who opens the application
 * there gets into the area first and from there to the page. A robot that the user doesn't have leads to the list.
 */
export const toRobot: CanActivateFn = ({ paramMap }, { url }) => {
  const session = inject(Session);
  const router = inject(Router);
  // Who is there already stays, with what was searched for.
  const list = router.url === '/robots-list' ? false : router.parseUrl('/');
  if (!session.isInside || !inject(Pages).onScreen || !inject(ApplicationContext).IsFullyLoaded) {
    session.ask(url);
    return list;
  }
  if (inject(FleetDashboardService).getRobotItem(paramMap.get('serial'))) return true;
  inject(ToastsService).WarningTranslated(
    'global.messages.robotNotInFleet',
    [paramMap.get('serial')],
    'The robot {0} is not in your fleet.',
  );
  return list;
};

/**
 * The week schedule is also edited on site, on top of the direct link, where the logged-in area may be out of reach. It
 * edits what a configurator holds: without that, the address leads to the configurator.
 */
export const toSchedule: CanActivateFn = (route, state) => {
  const held = RobotConfigService.CurrentSchedulerContext;
  const isOnSite = inject(ApplicationContext).sessionInfo.IsRobotAccess && !!inject(Pages).onScreen;
  if (isOnSite && held) return true;
  const router = inject(Router);
  const serial = route.paramMap.get('serial');
  const answer = toRobot(route, state);
  const isHeld = held?.Robot.SerialNumber === serial;
  return answer === true && !isHeld
    ? router.createUrlTree(['robot-configuration', serial])
    : answer;
};
