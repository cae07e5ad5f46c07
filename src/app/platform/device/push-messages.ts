import { inject, Injectable, NgZone } from '@angular/core';
import type {
  FirebaseMessagingPlugin,
  NotificationActionPerformedEvent,
  NotificationReceivedEvent,
  TokenReceivedEvent,
} from '@capacitor-firebase/messaging';
import { Capacitor, registerPlugin } from '@capacitor/core';
import type { ActionPerformed, LocalNotificationsPlugin } from '@capacitor/local-notifications';
import { EMPTY, map, merge, type Observable } from 'rxjs';
import { pluginEvents } from './plugin-events';

/** What a message carries besides the text for its reader. */
export type PushData = Record<string, unknown>;

// Only the phone's half of both plugins is used: no browser downloads the other one.
const messaging = registerPlugin<FirebaseMessagingPlugin>('FirebaseMessaging');
const notifications = registerPlugin<LocalNotificationsPlugin>('LocalNotifications');

/** Messages that the cloud sends to the device, also while the application isn't running. A browser gets none. */
@Injectable({ providedIn: 'root' })
export class PushMessages {
  readonly isAvailable = Capacitor.isPluginAvailable('FirebaseMessaging');
  private readonly zone = inject(NgZone);
  private forgetting: Promise<void> = Promise.resolve();

  /** The first token, and each that replaces it. */
  readonly tokens$: Observable<string> = pluginEvents<TokenReceivedEvent>(this.zone, (next) =>
    messaging.addListener('tokenReceived', next),
  ).pipe(map(({ token }) => token));

  readonly received$: Observable<PushData> = pluginEvents<NotificationReceivedEvent>(
    this.zone,
    (next) => messaging.addListener('notificationReceived', next),
  ).pipe(
    map(({ notification }) => {
      const data = (notification.data ?? {}) as PushData;
      showInFront(notification.title, notification.body, data);
      return data;
    }),
  );

  /** Messages that the user has tapped in the phone's list, perhaps to start the application. They wait to be heard. */
  readonly opened$: Observable<PushData> = merge(
    this.isAvailable
      ? pluginEvents<NotificationActionPerformedEvent>(this.zone, (next) =>
          messaging.addListener('notificationActionPerformed', next),
        ).pipe(map(({ notification }) => notification.data))
      : EMPTY,
    // Those of `showInFront`.
    Capacitor.isPluginAvailable('LocalNotifications')
      ? pluginEvents<ActionPerformed>(this.zone, (next) =>
          notifications.addListener('localNotificationActionPerformed', next),
        ).pipe(map(({ notification }) => notification.extra as unknown))
      : EMPTY,
  ).pipe(map((data) => (data ?? {}) as PushData));

  /** Asks the user, unless the answer is known. */
  async requestPermission(): Promise<boolean> {
    return (await messaging.requestPermissions()).receive === 'granted';
  }

  async hasPermission(): Promise<boolean> {
    return (await messaging.checkPermissions()).receive === 'granted';
  }

  /** The address under which the cloud reaches the device; from now on the phone renews it by itself. */
  async token(): Promise<string> {
    await this.forgetting;
    return (await messaging.getToken()).token;
  }

  /** Gives the address up, so that messages for who has signed out don't arrive even if the cloud goes on sending. */
  forget(): void {
    if (this.isAvailable) this.forgetting = messaging.deleteToken().catch(() => undefined);
  }
}

/** Android leaves a message to the application that is in front; iOS shows it there too. */
function showInFront(title = '', body = '', extra: PushData): void {
  if (Capacitor.getPlatform() !== 'android' || !(title || body)) return;
  const id = Date.now() % 2 ** 31;
  notifications.schedule({ notifications: [{ id, title, body, extra }] }).catch(() => undefined);
}
