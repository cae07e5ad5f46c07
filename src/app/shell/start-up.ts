import { inject } from '@angular/core';
// The file itself: its folder's index would bring the whole configuration model into the first page.
import { connectConfigurationModel } from '@app/config-model/surroundings';
import {
  AppBaseService,
  CacheGuard,
  NetworkService,
  PlatformService,
  TranslationDirective,
} from '@app/core';
// For the same reason.
import { ReadAfterVisit } from '@app/robot-link/read-after-visit';
import { loadDirectLinkWhenIdle } from './before-leaving-the-internet';
import { loadListWhileSigningIn } from './list-ahead';

/**
 * Runs before the first page is asked for, in this order. The stores, the device's facts and the
 * connection can be read by now. Add a line for each service that has to be started.
 */
export function startUp(): void {
  inject(AppBaseService);
  connectConfigurationModel({
    translate: TranslationDirective.Translate,
    notify: (toast) => AppBaseService.message.next({ target: 'Configurator', toast }),
  });
  inject(CacheGuard).canActivate();
  inject(PlatformService).ngOnInit();
  inject(NetworkService).ngOnInit();
  // It brings the notes of visits, which a device that reads them later has only after the configurator has looked.
  inject(ReadAfterVisit).start();
  loadDirectLinkWhenIdle();
  loadListWhileSigningIn();
}
