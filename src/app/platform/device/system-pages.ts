import { Injectable } from '@angular/core';

/** Pages of the phone's own settings. */
@Injectable({ providedIn: 'root' })
export class SystemPages {
  /** This application's page, where its permissions are. Rejects on iOS. */
  async openApplication(): Promise<void> {}

  async openNetwork(): Promise<void> {}
}
