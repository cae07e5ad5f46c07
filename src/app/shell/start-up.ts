import { inject } from '@angular/core';
import { AppBaseService, CacheGuard, NetworkService, PlatformService } from '@app/core';

/**
 * Runs before the first page is asked for, in this order. The stores, the device's facts and the
 * connection can be read by now. Add a line for each service that has to be started.
 */
export function startUp(): void {
  inject(AppBaseService);
  inject(CacheGuard).canActivate();
  inject(PlatformService).ngOnInit();
  inject(NetworkService).ngOnInit();
}
