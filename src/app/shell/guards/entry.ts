import { inject } from '@angular/core';
import { type Observable, of } from 'rxjs';
import { ApplicationSessionInfos, RouterService } from '@app/core';

export function IsTokenizedGuard(): Observable<boolean> {
  if (inject(ApplicationSessionInfos).HasToken) return of(true);
  void inject(RouterService).navigateToLogin();
  return of(false);
}

/** Terms first, then the welcome page; and who has left the application on a robot's access point goes on there. */
export function BeforeContentGuard(): Observable<boolean> {
  const session = inject(ApplicationSessionInfos);
  const first = !session.HasAcceptedGDPR
    ? '/gdpr'
    : !session.HasSeenWelcomeStandardUser && session.AmountOfRobots >= 1
      ? '/congrats'
      : session.IsRobotAccess
        ? '/robot-direct-link'
        : null;
  if (first) {
    void inject(RouterService).navigateToRoute(first);
    return of(false);
  }
  session.IsRobotAccess = false;
  return of(true);
}
