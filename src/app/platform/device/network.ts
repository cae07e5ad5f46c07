import { inject, Injectable, NgZone } from '@angular/core';
import { ConnectivityTypes } from '@app/model';
import { Capacitor } from '@capacitor/core';
import { Network as PhoneNetwork, type ConnectionStatus } from '@capacitor/network';
import { distinctUntilChanged, fromEvent, map, merge, share, tap, type Observable } from 'rxjs';
import { pluginEvents } from './plugin-events';

let atStart: ConnectivityTypes | undefined;

/** How the device is connected. A working connection of unknown or wired kind counts as Wi-Fi. */
@Injectable({ providedIn: 'root' })
export class Network {
  private readonly zone = inject(NgZone);
  private reported = atStart ?? ConnectivityTypes.none;

  get current(): ConnectivityTypes {
    return Capacitor.isNativePlatform() ? this.reported : kindInBrowser();
  }

  /** Fails when the phone's monitor can't be started; subscribing again tries again. */
  readonly changes$: Observable<ConnectivityTypes> = (Capacitor.isNativePlatform()
    ? pluginEvents<ConnectionStatus>(this.zone, (next) =>
        PhoneNetwork.addListener('networkStatusChange', next),
      ).pipe(map(kindOnPhone))
    : merge(fromEvent(window, 'online'), fromEvent(window, 'offline')).pipe(map(kindInBrowser))
  ).pipe(
    distinctUntilChanged(),
    tap((kind) => (this.reported = kind)),
    share(),
  );
}

export async function loadNetwork(): Promise<void> {
  if (Capacitor.isNativePlatform()) atStart = kindOnPhone(await PhoneNetwork.getStatus());
}

function kindOnPhone({ connected, connectionType }: ConnectionStatus): ConnectivityTypes {
  if (!connected) return ConnectivityTypes.none;
  return connectionType === 'cellular' ? ConnectivityTypes.mobile : ConnectivityTypes.wifi;
}

function kindInBrowser(): ConnectivityTypes {
  if (!navigator.onLine) return ConnectivityTypes.none;
  const { connection } = navigator as { connection?: { type?: string } };
  return connection?.type === 'cellular' ? ConnectivityTypes.mobile : ConnectivityTypes.wifi;
}
