import { inject } from '@angular/core';
import { type CanActivateFn, type GuardResult, Router } from '@angular/router';
import {
  FleetDashboardService,
  RobotConfigService,
  RobotDetailsService,
  Session,
} from '@app/cloud';
import { ApplicationContext, ToastsService } from '@app/core';
import type { FleetRobotItem } from '@app/model';
import { Pages } from '@app/platform';

/**
 * Guards every address that names a robot. Its page needs what the logged-in area loads, so who opens the application
 * there gets into the area first and from there to the page. A robot that the user doesn't have leads to the list.
 */
export const toRobot = (
  ...[{ paramMap }, { url }]: Parameters<CanActivateFn>
): GuardResult | Promise<GuardResult> => {
  const session = inject(Session);
  const router = inject(Router);
  const pages = inject(Pages);
  const fleet = inject(FleetDashboardService);
  const toasts = inject(ToastsService);
  const serial = paramMap.get('serial');
  // Who is there already stays, with what was searched for, unless the gate has to decide anew.
  const stays = session.isInside && router.url === '/robots-list';
  const list = stays ? false : router.parseUrl('/');
  if (!session.isInside || !pages.onScreen || !inject(ApplicationContext).IsFullyLoaded) {
    session.ask(url);
    return list;
  }
  // Who has a page of one that has left the fleet still open goes on there: sent away, he would lose his edits.
  const isOpen = pages.history.some(
    ({ route }) => route.snapshot.paramMap.get('serial') === serial,
  );
  if (isOpen ? fleet.getRobotItem(serial) : fleet.findInFleet(serial)) return true;

  // It may have been added on another device: a phone keeps the fleet in memory for days.
  const look = async () => {
    const before = fleet.Robots;
    try {
      await fleet.DownloadFleetMobileData(true);
      if (fleet.findInFleet(serial)) return true;
      // No answer has come when somebody has cancelled, signed out or asked once more.
      if (session.isInside && fleet.Robots !== before) {
        toasts.WarningTranslated(
          'global.messages.robotNotInFleet',
          [serial],
          'The robot {0} is not in your fleet.',
        );
      }
    } catch {
      toasts.Failure(fleet.failure);
    }
    return list;
  };
  return look();
};

/** For a page that shows what another one holds of the robot: without that, its address leads to the other. */
const toHeld = async (
  [route, state]: Parameters<CanActivateFn>,
  held: { Robot: FleetRobotItem } | null | undefined,
  holder: string,
) => {
  const router = inject(Router);
  const serial = route.paramMap.get('serial');
  // Who comes back finds the page as he left it, whatever was held for another robot meanwhile.
  const isReady = !!inject(Pages).move.backTo || held?.Robot.SerialNumber === serial;
  const answer = await toRobot(route, state);
  return answer === true && !isReady ? router.createUrlTree([holder, serial]) : answer;
};

/** The days of a robot lie below the details of a cycle. */
export const toCycle: CanActivateFn = (...way) => {
  const cycle = Number(way[0].paramMap.get('cycleId'));
  return toHeld(way, inject(RobotDetailsService).CyclesByIdMap.get(cycle), 'robot-cycles');
};

/**
 * The week schedule edits what a configurator holds. That is also done on site, on top of the direct link, where the
 * logged-in area may be out of reach.
 */
export const toSchedule: CanActivateFn = (...way) => {
  const held = RobotConfigService.CurrentSchedulerContext;
  const isOnSite = inject(ApplicationContext).sessionInfo.IsRobotAccess && !!inject(Pages).onScreen;
  return (isOnSite && !!held) || toHeld(way, held, 'robot-configuration');
};
