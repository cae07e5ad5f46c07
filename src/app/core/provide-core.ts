/*
 * Builds the providers that bind the core's tokens to its services, and lets each set-up happen
 * once. The mobile set-up passes its bindings through the bootstrap one, so a single call enters
 * two names in a shared set. The check runs while the environment injector is being created, so a
 * repeated name makes that creation fail.
 */
import {
  type EnvironmentProviders,
  Injectable,
  type Provider,
  inject,
  makeEnvironmentProviders,
  provideEnvironmentInitializer,
} from '@angular/core';
import { throwIfAlreadyLoaded } from '@app/model';
import { Device } from '@app/platform';
import { FootprintService } from './footprint-service';
import { WorkerService } from './lists/worker';
import { Logger } from './logger';
import { NetworkService } from './network/network';
import { PlatformService } from './platform-service';
import { RouterService } from './router-service';
import { StorageService } from './storage-service';
import { SpinLoaderService } from './timers/spin-loader';
import * as token from './tokens';

/**
 * Kept in root so that a child injector gets the same set as its parent; with a set for each
 * injector, a repeat would go unnoticed.
 */
@Injectable({ providedIn: 'root' })
class Loaded {
  readonly modules = new Set<string>();
}

/** A second set-up, here or in a part that is loaded later, would bind the tokens to services of its own. */
function once(name: string): EnvironmentProviders {
  return provideEnvironmentInitializer(() => {
    const { modules } = inject(Loaded);
    // Checked before the name is added, or the first set-up would already fail.
    throwIfAlreadyLoaded(modules.has(name), name);
    modules.add(name);
  });
}

export function provideBootstrapCore(bindings: Provider[]): EnvironmentProviders {
  return makeEnvironmentProviders([once('BootstrapCoreModule'), bindings]);
}

/** Each token gives the same instance as the class that it is bound to. */
export function provideMobileCore(): EnvironmentProviders {
  // The two factories run when their token is first injected and the result is kept: the language
  // is read once for each injector.
  return makeEnvironmentProviders([
    once('MobileCoreModule'),
    provideBootstrapCore([
      { provide: token.PlatformLanguageToken, useFactory: () => inject(Device).language },
      { provide: token.PlatformWindowToken, useFactory: () => window },
      { provide: token.PlatformServiceToken, useExisting: PlatformService },
      { provide: token.FootprintServiceToken, useExisting: FootprintService },
      { provide: token.RouterServiceToken, useExisting: RouterService },
      { provide: token.SpinLoaderServiceToken, useExisting: SpinLoaderService },
      { provide: token.NetworkServiceToken, useExisting: NetworkService },
      { provide: token.LoggerServiceToken, useExisting: Logger },
      { provide: token.StorageServiceToken, useExisting: StorageService },
      { provide: token.WorkerServiceToken, useExisting: WorkerService },
    ]),
  ]);
}
