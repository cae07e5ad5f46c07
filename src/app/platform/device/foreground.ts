import { inject, Injectable, NgZone } from '@angular/core';
import { App } from '@capacitor/app';
import { Capacitor } from '@capacitor/core';
import { distinctUntilChanged, fromEvent, map, share, tap, type Observable } from 'rxjs';
import { pluginEvents } from './plugin-events';

/** Whether somebody is looking at the application. */
@Injectable({ providedIn: 'root' })
export class Foreground {
  private readonly zone = inject(NgZone);

  current = !document.hidden;

  readonly changes$: Observable<boolean> = (Capacitor.isNativePlatform()
    ? pluginEvents<{ isActive: boolean }>(this.zone, (next) =>
        App.addListener('appStateChange', next),
      ).pipe(map(({ isActive }) => isActive))
    : fromEvent(document, 'visibilitychange').pipe(map(() => !document.hidden))
  ).pipe(
    distinctUntilChanged(),
    tap((active) => (this.current = active)),
    share(),
  );
}
