import { InjectionToken } from '@angular/core';
import type { Logger } from './logger';
import type { RouterService } from './router-service';
import type { StorageService } from './storage-service';

/** The names under which shared code asks for the services of the device; the shell binds them once. */
export const LoggerServiceToken = new InjectionToken<Logger>('LoggerServiceToken');
export const RouterServiceToken = new InjectionToken<RouterService>('RouterServiceToken');
export const StorageServiceToken = new InjectionToken<StorageService>('StorageServiceToken');
