import { inject, Injectable } from '@angular/core';
import { firstValueFrom, map, Subscription } from 'rxjs';
import { FootprintService } from '@app/core';
import { NotificationSenderType } from '@app/model';
import { type PushData, PushMessages } from '@app/platform';
import { PushNotificationService } from '../account/push-notifications';
import { FleetDashboardService } from '../fleet/fleet-dashboard';
import { BaseService } from '../http/base-service';
import { NotificationsService } from '../notifications/notifications';

/** Receives the cloud's push messages, and tells the cloud where to send them. */
@Injectable({ providedIn: 'root' })
export class FirebaseService extends BaseService {
  PushToken = '';
  DeviceFootprint: string | null = null;

  private readonly messages = inject(PushMessages);
  private readonly footprint = inject(FootprintService);
  private readonly notifications = inject(NotificationsService);
  private readonly registration = inject(PushNotificationService);
  private readonly fleet = inject(FleetDashboardService);

  private listening = Subscription.EMPTY;
  private Initialized = false;
  /** Came while nobody was signed in: the cloud takes it from a user only. */
  private early = '';

  constructor() {
    super();
    this.context.sessionInfo.TokenChanges.subscribe((session) => {
      if (session && this.early) this.register(this.early);
    });
  }

  /** Whether the user has allowed messages and they are listened to. */
  get FirebaseNotificationEnabled(): boolean {
    return !this.listening.closed;
  }

  get FirebaseIsInitialized(): boolean {
    return this.Initialized;
  }

  /** The device's token as it is now. */
  get FirebaseToken(): Promise<string> {
    return this.messages.isAvailable
      ? this.messages.token()
      : Promise.reject('NS error missing firebase!');
  }

  /** Starts the push messages and keeps the device's token for the next sign-in. Null when there is none. */
  async Activate(): Promise<string | null> {
    const token =
      (await this.onInit().catch(() => null)) || (await this.FirebaseToken.catch(() => null));
    if (token) void this.storage.setSecureString('pushToken', token);
    return token;
  }

  /**
   * After a restart nobody passes the login page. The phone may have got another token while the application slept, or
   * the cloud could not be told of the last one. And for a moment after a sign-out, Android still gives the login page
   * the token that is being given up.
   */
  async listenAgain(): Promise<void> {
    if (!this.context.ConnectivityIsEnabled) return;
    const token = await this.onInit().catch(() => null);
    if (token && token !== this.storage.getSecureString('pushToken')) this.onToken(token);
  }

  /**
   * Asks the user for permission and starts to listen. Gives the device's token, null when the user refuses, and fails
   * at once on a device without push messages. May be called again.
   */
  async onInit(): Promise<string | null> {
    if (!this.messages.isAvailable) {
      const missing = 'NS [Firebase] initialization error missing firebase!';
      this.logger.debug(missing);
      throw missing;
    }
    await this.requestUserPermission();
    if (!(await this.hasUserPermission())) {
      this.logger.info('NS [Firebase] User has refused firebase push-notification!');
      return null;
    }
    if (this.listening.closed) this.listen();
    return this.FirebaseToken;
  }

  async requestUserPermission(): Promise<void> {
    const granted = await this.messages.requestPermission().catch(() => false);
    this.logger.debug(`NS [Firebase] Notifications are allowed ? ${granted}`);
  }

  hasUserPermission(): Promise<boolean> {
    return this.messages.hasPermission().catch(() => false);
  }

  /** Gives the token when the cloud knows it, null when there is none to tell. */
  async APIUpdatePushToken(token: string | null): Promise<string | null> {
    if (!token) {
      this.logger.debug('NS [Firebase] APIUpdatePushToken aborted -> EMPTY token !!!');
      return null;
    }
    const Footprint = this.footprint.GetOrSetDeviceFootprint();
    this.DeviceFootprint = Footprint ?? null;
    this.PushToken = token;
    if (!Footprint) throw 'NS [Firebase] PushNotificationService Error DeviceFootprint is empty!';
    this.Initialized = true;
    const request = this.registration.UpdateToken({ Footprint, Token: token });
    try {
      const isCancelled = await firstValueFrom(request.pipe(map(() => false)), {
        defaultValue: true,
      });
      // The session has ended meanwhile, and took the token with it.
      if (isCancelled) return null;
    } catch (error) {
      void this.storage.setSecureString('pushToken', '');
      throw `NS [Firebase] PushNotificationService UpdateToken error : ${JSON.stringify(error)}`;
    }
    void this.storage.setSecureString('pushToken', token);
    return token;
  }

  private listen(): void {
    const error = (failure: object) => {
      this.logger.error(failure, 'FirebaseService ');
      this.listening.unsubscribe();
    };
    this.listening = this.messages.received$.subscribe({
      next: (data) => this.onMessage(data),
      error,
    });
    this.listening.add(
      this.messages.tokens$.subscribe({ next: (token) => this.onToken(token), error }),
    );
  }

  private onMessage(data: PushData): void {
    this.logger.debug(data, 'NS [Firebase] message ');
    const sender = data['senderName'];
    if (typeof sender !== 'string' || !sender) return;
    if (Number(data['senderType']) === NotificationSenderType.Robot) {
      this.notifications.SelectedRobotFromPushNotification.next(sender);
      void this.fleet.GetRobotsLastStatuses([sender]);
    }
    this.notifications.RefreshUnreadCount.next();
  }

  private onToken(token: string): void {
    this.logger.debug(`NS [Firebase] onToken has provided token ? ${token ? 'OK' : 'KO'}`);
    if (this.context.sessionInfo.HasToken) this.register(token);
    else this.early = token;
  }

  private register(token: string): void {
    this.early = '';
    this.APIUpdatePushToken(token).catch((error: string) => this.logger.error(error));
  }
}
