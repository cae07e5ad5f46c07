import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';

/** Android's permissions, by the last part of their names ("ACCESS_FINE_LOCATION"). Elsewhere nothing needs asking. */
@Injectable({ providedIn: 'root' })
export class Permissions {
  private location = false;

  has(permission: string): boolean {
    return !this.mustAsk(permission) || this.location;
  }

  /** True when something was asked for and all of it was granted. Never rejects. */
  async request(permissions: string[]): Promise<boolean> {
    if (permissions.some((permission) => this.mustAsk(permission))) {
      this.location = await askForLocation();
    }
    return permissions.length > 0 && permissions.every((permission) => this.has(permission));
  }

  /** The others that the application uses are granted when it is installed. */
  private mustAsk(permission: string): boolean {
    return Capacitor.getPlatform() === 'android' && permission.endsWith('_LOCATION');
  }
}

/** Asking for the position makes the phone ask its user; where the phone is doesn't matter here. */
function askForLocation(): Promise<boolean> {
  return new Promise((resolve) => {
    navigator.geolocation.getCurrentPosition(
      () => resolve(true),
      (error) => resolve(error.code !== error.PERMISSION_DENIED),
      { timeout: 1, maximumAge: Infinity },
    );
  });
}
