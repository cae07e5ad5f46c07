import { inject } from '@angular/core';
import { from, type Observable, of } from 'rxjs';
import { AuthenticationService } from '@app/cloud';
import { ApplicationSessionInfos, RouterService } from '@app/core';

export function IsTokenizedGuard(): Observable<boolean> {
  if (inject(ApplicationSessionInfos).HasToken) return of(true);
  void inject(RouterService).navigateToLogin();
  return of(false);
}

/** A phone that couldn't read its store still has the token and the password. He was welcomed long ago. */
export function KnownUserGuard(): Observable<boolean> {
  const session = inject(ApplicationSessionInfos);
  if (!Number.isNaN(session.UserId)) return of(true);
  session.HasSeenWelcomeStandardUser = true;
  return from(inject(AuthenticationService).AutoReLogin());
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
