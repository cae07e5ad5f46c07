import { inject, Injectable, NgZone } from '@angular/core';
import { ConnectivityTypes } from '@app/model';
import { Capacitor } from '@capacitor/core';
import { Network as PhoneNetwork, type ConnectionStatus } from '@capacitor/network';
import {
  catchError,
  defer,
  distinctUntilChanged,
  EMPTY,
  fromEvent,
  map,
  merge,
  type Observable,
  share,
  tap,
} from 'rxjs';
import { pluginEvents } from './plugin-events';

/** A robot's own Wi-Fi connects, too, but leads nowhere. */
export interface Connection {
  /** A working connection of unknown or wired kind counts as Wi-Fi. */
  kind: ConnectivityTypes;
  hasInternet: boolean;
}

const none: Connection = { kind: ConnectivityTypes.none, hasInternet: false };
let atStart = none;

/** How the device is connected. */
@Injectable({ providedIn: 'root' })
export class Network {
  private readonly zone = inject(NgZone);
  private reported = atStart;

  get current(): Connection {
    return Capacitor.isNativePlatform() ? this.reported : ofBrowser();
  }

  /** Fails when the phone's monitor can't be started; subscribing again tries again. */
  readonly changes$: Observable<Connection> = (Capacitor.isNativePlatform()
    ? merge(
        pluginEvents<ConnectionStatus>(this.zone, (next) =>
          PhoneNetwork.addListener('networkStatusChange', next),
        ),
        // The plugin keeps nothing for who listens late, and a Wi-Fi may come up while the application starts.
        defer(() => PhoneNetwork.getStatus()).pipe(catchError(() => EMPTY)),
      ).pipe(map(connectionOfPhone))
    : merge(fromEvent(window, 'online'), fromEvent(window, 'offline')).pipe(map(ofBrowser))
  ).pipe(
    distinctUntilChanged((a, b) => a.kind === b.kind && a.hasInternet === b.hasInternet),
    tap((connection) => (this.reported = connection)),
    share(),
  );
}

export async function loadNetwork(): Promise<void> {
  if (Capacitor.isNativePlatform()) atStart = connectionOfPhone(await PhoneNetwork.getStatus());
}

/** Android says "not connected" of a Wi-Fi without internet, and names its type all the same. */
export function connectionOfPhone({ connected, connectionType }: ConnectionStatus): Connection {
  const isKnown = connectionType === 'wifi' || connectionType === 'cellular';
  if (!connected && !isKnown) return none;
  const kind = connectionType === 'cellular' ? ConnectivityTypes.mobile : ConnectivityTypes.wifi;
  return { kind, hasInternet: connected };
}

function ofBrowser(): Connection {
  if (!navigator.onLine) return none;
  const { connection } = navigator as { connection?: { type?: string } };
  const isMobile = connection?.type === 'cellular';
  return { kind: isMobile ? ConnectivityTypes.mobile : ConnectivityTypes.wifi, hasInternet: true };
}
