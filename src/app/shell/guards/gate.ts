import { EnvironmentInjector, inject, runInInjectionContext } from '@angular/core';
import type { CanActivateChildFn } from '@angular/router';
import { concatMap, every, from, tap } from 'rxjs';
import { Session } from '@app/cloud';
import { Pages } from '@app/platform';
import {
  ClaimGuard,
  ConfigDescriptorsGuard,
  FeaturesProfilesGuard,
  RoleDependencyGuard,
  TranslationGuard,
} from './downloads';
import { BeforeContentGuard, IsTokenizedGuard, KnownUserGuard } from './entry';

const steps = [
  IsTokenizedGuard,
  TranslationGuard,
  // By now the cloud has answered: signing in again ends no session for want of a network.
  KnownUserGuard,
  ClaimGuard,
  RoleDependencyGuard,
  BeforeContentGuard,
  FeaturesProfilesGuard,
  ConfigDescriptorsGuard,
];

/**
 * The way into the logged-in area. The router would ask several guards at the same time; these are asked one after
 * another, and the first that refuses has led elsewhere.
 */
export const gate: CanActivateChildFn = (_route, { url }) => {
  const session = inject(Session);
  if (!inject(Pages).onScreen) session.ask(url);
  const injector = inject(EnvironmentInjector);
  return from(steps).pipe(
    concatMap((step) => runInInjectionContext(injector, step)),
    every(Boolean),
    tap((allowed) => session.admit(allowed)),
  );
};
