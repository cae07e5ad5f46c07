import { inject, Injectable, InjectionToken, NgZone } from '@angular/core';
import type { Camera, MapNames, OpenedMap } from './map-view';

/** In the user's language. */
export const MAP_NAMES = new InjectionToken<() => MapNames>('MAP_NAMES', {
  factory: () => () => ({
    ...{ map: 'Map', closer: 'Zoom in', wider: 'Zoom out' },
    ...{ north: 'North up', sources: 'Sources of the map' },
  }),
});

/** Opens maps. The library behind them is loaded with the first one, or before it by `warmUp`. Tests replace it. */
@Injectable({ providedIn: 'root' })
export class MapViews {
  private readonly zone = inject(NgZone);
  private readonly names = inject(MAP_NAMES);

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
      const map = new LibreView(element, camera, this.names(), this.zone);
      await map.ready();
      return map;
    });
  }
}
