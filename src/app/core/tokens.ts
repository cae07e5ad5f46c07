/*
 * Declares the injection tokens by which code can ask for a service without importing its class.
 * The services come in as types, which vanish when compiled, so loading the tokens loads none of
 * them and closes no import cycle. No token has a factory: a provider has to be registered for it,
 * or a plain `inject` of it throws.
 */
import { InjectionToken } from '@angular/core';
import type { FootprintService } from './footprint-service';
import type { WorkerService } from './lists/worker';
import type { Logger } from './logger';
import type { NetworkService } from './network/network';
import type { PlatformService } from './platform-service';
import type { RouterService } from './router-service';
import type { StorageService } from './storage-service';
import type { SpinLoaderService } from './timers/spin-loader';

/** The names under which shared code may ask for the services of the device. */
export const PlatformLanguageToken = new InjectionToken<string>('PlatformLanguageToken');
/**
 * Angular looks a token up by the object, and the text serves for messages. A second token with
 * the same text would be a different one, so import these constants.
 */
export const PlatformWindowToken = new InjectionToken<Window>('PlatformWindowToken');
export const PlatformServiceToken = new InjectionToken<PlatformService>('PlatformServiceToken');
export const FootprintServiceToken = new InjectionToken<FootprintService>('FootprintServiceToken');
export const RouterServiceToken = new InjectionToken<RouterService>('RouterServiceToken');
export const SpinLoaderServiceToken = new InjectionToken<SpinLoaderService>(
  'SpinLoaderServiceToken',
);
export const NetworkServiceToken = new InjectionToken<NetworkService>('NetworkServiceToken');
export const LoggerServiceToken = new InjectionToken<Logger>('LoggerServiceToken');
export const StorageServiceToken = new InjectionToken<StorageService>('StorageServiceToken');
export const WorkerServiceToken = new InjectionToken<WorkerService>('WorkerServiceToken');
/** Input support of the parameter editors, which bind it. */
export const ParameterHelperToken = new InjectionToken<object>('ParameterHelperToken');
