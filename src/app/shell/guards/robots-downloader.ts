import { inject } from '@angular/core';
import type { CanActivateFn } from '@angular/router';
import { catchError, map, take } from 'rxjs';
import { mayHaveFleet, Session, UsersService } from '@app/cloud';
import { Logger } from '@app/core';
import { unavailableOr } from './downloads';

/** Starts the download of the fleet for who has one. The list opens meanwhile. */
export const RobotsDownloaderGuard: CanActivateFn = () => {
  const logger = inject(Logger);
  const session = inject(Session);
  const onFailure = unavailableOr('User roles could not be downloaded!');
  return inject(UsersService)
    .GetCurrentUserRoles()
    .pipe(
      take(1),
      map((roles) => {
        const names = Array.isArray(roles) ? roles.map(({ Name }) => Name) : [];
        const known = JSON.stringify(names);
        if (mayHaveFleet(names)) {
          logger.debug(`-> RobotsDownloaderGuard can get fleet data with current roles: ${known}`);
          session.loadFleet().then(
            (count) =>
              logger.debug(`NS RobotsDownloaderGuard has downloaded ${count} robots -> OK`),
            (error) => logger.error(error, 'RobotsDownloaderGuard Error!'),
          );
        } else if (names.length) {
          logger.debug(`RobotsDownloaderGuard cannot get fleet data with current roles: ${known}`);
        }
        return true;
      }),
      catchError(onFailure),
    );
};
