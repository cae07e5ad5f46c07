import { Injectable } from '@angular/core';
import { App } from '@capacitor/app';
import { Capacitor } from '@capacitor/core';

/** Leaving without ending: the application keeps running behind the home screen. */
@Injectable({ providedIn: 'root' })
export class Background {
  /** False where an application can't send itself away (iOS, browsers): say so to the user. */
  async leave(): Promise<boolean> {
    if (Capacitor.getPlatform() !== 'android') return false;
    await App.minimizeApp();
    return true;
  }
}
