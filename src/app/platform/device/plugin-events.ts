import type { NgZone } from '@angular/core';
import type { PluginListenerHandle } from '@capacitor/core';
import { Observable } from 'rxjs';

/** The events of a phone plugin, which calls back outside Angular's zone. Fails when the plugin can't be listened to. */
export function pluginEvents<T>(
  zone: NgZone,
  listen: (next: (event: T) => void) => Promise<PluginListenerHandle>,
): Observable<T> {
  return new Observable((subscriber) => {
    const handle = listen((event) => zone.run(() => subscriber.next(event)));
    handle.catch((error: unknown) => subscriber.error(error));
    return () => {
      handle.then(
        (listener) => listener.remove(),
        () => undefined,
      );
    };
  });
}
