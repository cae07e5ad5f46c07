import { inject, Injectable, NgZone } from '@angular/core';
import { Motion as PhoneMotion } from '@capacitor/motion';
import { filter, map, type Observable } from 'rxjs';
import { Device } from './device';
import { pluginEvents } from './plugin-events';

const GRAVITY = 9.80665;

/**
 * Where gravity pulls, as somebody sees it who looks at the screen: `x` towards its right edge, `z` out of it. In g, so
 * a device that lies flat on its back has z -1.
 */
export interface Tilt {
  x: number;
  z: number;
}

/** How the device is held, from its accelerometer. */
@Injectable({ providedIn: 'root' })
export class Motion {
  private readonly device = inject(Device);
  private readonly zone = inject(NgZone);

  /** Silent where there is no accelerometer, and where nobody has allowed it. */
  readonly tilt$: Observable<Tilt> = pluginEvents<{ accelerationIncludingGravity: Vector | null }>(
    this.zone,
    (next) => PhoneMotion.addListener('accel', next),
  ).pipe(
    map(({ accelerationIncludingGravity }) => accelerationIncludingGravity),
    // A browser without a sensor may tell of nothing. Taken for 0, that is a device held upright: full speed backwards.
    filter((force) => typeof force?.z === 'number'),
    map((force) => tiltOf(force, this.device.platform === 'ios', turned())),
  );

  /** iOS asks the user, and only in answer to a tap. */
  async allow(): Promise<void> {
    const { DeviceMotionEvent: sensor } = globalThis as {
      DeviceMotionEvent?: { requestPermission?: () => Promise<unknown> };
    };
    await sensor?.requestPermission?.().catch(() => undefined);
  }
}

interface Vector {
  x: number | null;
  y: number | null;
  z: number | null;
}

/** By how many degrees what is shown is turned against the device. */
const turned = () => (globalThis.screen?.orientation?.angle ?? 0) as number;

/** The axes are those of the device, which stays the same when the picture on it turns. */
export function tiltOf(force: Vector | null, isIOS: boolean, degrees: number): Tilt {
  // Others than iOS tell the force that holds the device up.
  const unit = isIOS ? GRAVITY : -GRAVITY;
  const [x, y, z] = [force?.x, force?.y, force?.z].map((value) => (value ?? 0) / unit);
  const angle = (degrees * Math.PI) / 180;
  return { x: x * Math.cos(angle) - y * Math.sin(angle), z };
}
