import { inject } from '@angular/core';
import type { CanActivateFn } from '@angular/router';
import { mayHaveFleet, Session } from '@app/cloud';
import { ApplicationSessionInfos, Logger } from '@app/core';

/** In milliseconds: a list without robots says how to add the first one. */
const PATIENCE = 3000;

/**
 * Starts the download of the fleet. The list opens meanwhile, but not for who has never had a robot: he may have got one
 * and not know it.
 */
export const RobotsDownloaderGuard: CanActivateFn = async () => {
  const logger = inject(Logger);
  const { Roles } = inject(ApplicationSessionInfos);
  const arriving = inject(Session)
    .loadRobots()
    .then(
      (count) => logger.debug(`NS RobotsDownloaderGuard has downloaded ${count} robots -> OK`),
      (error) => logger.error(error, 'RobotsDownloaderGuard Error!'),
    );
  if (!mayHaveFleet(Roles))
    await Promise.race([arriving, new Promise((resolve) => setTimeout(resolve, PATIENCE))]);
  return true;
};
