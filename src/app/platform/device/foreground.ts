import { inject, Injectable, NgZone } from '@angular/core';
import { App } from '@capacitor/app';
import { Capacitor } from '@capacitor/core';
import {
  distinctUntilChanged,
  filter,
  fromEvent,
  map,
  merge,
  share,
  tap,
  type Observable,
} from 'rxjs';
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

  /**
   * The moment from which a lifted finger or a released key may go unheard: the application leaves the foreground, or
   * the window its focus, to a call or a neighbouring window for instance. What runs while something is held ends here.
   */
  readonly left$: Observable<unknown> = merge(
    this.changes$.pipe(filter((active) => !active)),
    fromEvent(window, 'blur'),
  );
}
