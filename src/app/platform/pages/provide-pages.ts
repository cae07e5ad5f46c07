import { LocationStrategy } from '@angular/common';
import {
  type EnvironmentProviders,
  ErrorHandler,
  inject,
  makeEnvironmentProviders,
  provideEnvironmentInitializer,
} from '@angular/core';
import {
  RouteReuseStrategy,
  type Routes,
  provideRouter,
  withNavigationErrorHandler,
  withRouterConfig,
} from '@angular/router';
import { BackButton } from './back-button';
import { PageAddress } from './browser-history';
import { CustomRouteReuseStrategy } from './route-reuse';

/** The router with page history and back button. */
export function providePages(routes: Routes): EnvironmentProviders {
  return makeEnvironmentProviders([
    provideRouter(
      routes,
      // A page that can't be loaded or built is reported like any other fault; the caller hears "false".
      withRouterConfig({ resolveNavigationPromiseOnError: true }),
      withNavigationErrorHandler(({ error }) => inject(ErrorHandler).handleError(error)),
    ),
    { provide: LocationStrategy, useExisting: PageAddress },
    { provide: RouteReuseStrategy, useExisting: CustomRouteReuseStrategy },
    // Before the first address is written.
    provideEnvironmentInitializer(() => void inject(BackButton)),
  ]);
}
