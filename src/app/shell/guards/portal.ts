/*
 * Decides who may open a page by what the session knows: token, robot access, roles, claims and
 * number of robots. A guard that leads elsewhere starts the navigation without waiting for it and
 * answers false. CanActivateGuard takes the claim from the route's data and leaves the check to
 * GuardService.
 */
import { inject, Injectable } from '@angular/core';
import type { CanActivateFn } from '@angular/router';
import { FleetDashboardService } from '@app/cloud';
import { ApplicationContext, ApplicationSessionInfos, Logger, RouterService } from '@app/core';
import { ClaimKeys } from '@app/model';

// Guards of pages that only the web portal has; no route of this application names them.

@Injectable({ providedIn: 'root' })
export class GuardService {
  private readonly context = inject(ApplicationContext);
  private readonly logger = inject(Logger);
  private readonly router = inject(RouterService);

  /**
   * True for the one claim named Tokenized, and only with a token; any other name gives false.
   */
  isTokenized(claim: string): boolean {
    return claim === ClaimKeys[ClaimKeys.Tokenized] && this.context.sessionInfo.HasToken;
  }

  CanAccess(claim?: string): boolean {
    if (!claim) this.logger.error('GuardService CanAccess No Claim Provided!');
    if (this.context.sessionInfo.HasRoles)
      return this.context.verifyClaim(ClaimKeys[claim as keyof typeof ClaimKeys]);
    // Without roles the claim isn't looked at, and the login page comes instead.
    this.logger.error('User has no role defined! -> Force Login');
    void this.router.navigateToLogin();
    return false;
  }
}

export const IsTokenizedOrOfflineGuard: CanActivateFn = () => {
  const { HasToken, IsRobotAccess } = inject(ApplicationSessionInfos);
  if (HasToken || IsRobotAccess) return true;
  void inject(RouterService).navigateToLogin();
  return false;
};

export const CanActivateGuard: CanActivateFn = ({ data }) => {
  const claim = data['claim'] as ClaimKeys | undefined;
  if (!claim) return true;
  // This page needs the session's SimMenu besides the claim; without it, the user goes home before
  // his claims are checked.
  if (claim === ClaimKeys.CanSeeSimMenu && !inject(ApplicationSessionInfos).SimMenu) {
    inject(Logger).debug('subscription-renewal access is not authorized!');
    void inject(RouterService).navigate(['home']);
    return false;
  }
  // The enum maps both ways: the number becomes a name here, and CanAccess turns it back into the
  // number.
  return inject(GuardService).CanAccess(ClaimKeys[claim]);
};

export const HomeGuard: CanActivateFn = () => {
  if (inject(ApplicationSessionInfos).AmountOfRobots > 0) return true;
  void inject(RouterService).navigate(['add-first-robot']);
  return false;
};

export const FleetRedirectGuard: CanActivateFn = async () => {
  const session = inject(ApplicationSessionInfos);
  const router = inject(RouterService);
  const fleet = inject(FleetDashboardService);
  // One of the three roles is enough. Without any, the answer is false and no navigation starts.
  if (!['StandardUser', 'RD', 'BetaTester'].some((role) => session.hasRole(role))) return false;
  // Only a count of zero is asked for again. The services are injected above because inject() no
  // longer works after an await.
  if (!session.AmountOfRobots) session.AmountOfRobots = await fleet.GetAllFleetInfo();
  const count = session.AmountOfRobots;
  // 3 robots lead to the whole fleet, 1 to the single robot, 0 to the empty path. The guard itself
  // never lets anyone in.
  void router.navigate([
    count > 1 ? '/fleet-dashboard/all' : count === 1 ? '/fleet-dashboard/robot' : '',
  ]);
  return false;
};

export const LanguagesListGuard: CanActivateFn = () => true;
