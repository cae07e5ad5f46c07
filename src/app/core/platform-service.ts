import { inject, Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { ScreenOrientation } from '@app/model';
import { Device, Orientation } from '@app/platform';

export interface OrientationChange {
  /** The orientation differs from the one before. */
  update: boolean;
  orientation: ScreenOrientation;
}

/** What the application knows about the device and its screen. */
@Injectable({ providedIn: 'root' })
export class PlatformService {
  private readonly device = inject(Device);

  readonly CurrentOrientation = new BehaviorSubject<OrientationChange>({
    update: false,
    orientation: ScreenOrientation[inject(Orientation).current],
  });

  isAndroid(): boolean {
    return this.device.platform === 'android';
  }

  isIOS(): boolean {
    return this.device.platform === 'ios';
  }

  isTablet(): boolean {
    return this.device.isTablet;
  }
}
