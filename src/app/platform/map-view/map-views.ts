import { inject, Injectable, NgZone } from '@angular/core';
import type { Camera, OpenedMap } from './map-view';

/** Opens maps. The library behind them is loaded with the first one, or before it by `warmUp`. Tests replace it. */
@Injectable({ providedIn: 'root' })
export class MapViews {
  private readonly zone = inject(NgZone);

  /** Later maps then open at once, and without a network. */
  async warmUp(): Promise<void> {
    const { prepare } = await import('./maplibre');
    await prepare();
  }

  /** Fails when the library can't be loaded, or the device can't draw maps. */
  async open(element: HTMLElement, camera: Camera): Promise<OpenedMap> {
    const { LibreView, prepare } = await import('./maplibre');
    await prepare();
    // Inside the zone, each frame of the map would have all screens checked.
    return this.zone.runOutsideAngular(async () => {
      const map = new LibreView(element, camera, this.zone);
      await map.ready();
      return map;
    });
  }
}
