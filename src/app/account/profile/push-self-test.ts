/*
 * Asks whether a test push should be sent, has the cloud send it, and acts on the outcome. When
 * the request succeeds, the app goes to the background; when it fails, an error is shown and the
 * push token of this device is handed to the cloud again. A failure from maintenance ends in a
 * toast and leaves the token alone.
 */
import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AuthenticationService, FirebaseService, NotificationsService } from '@app/cloud';
import {
  ApplicationContext,
  DialogService,
  isMaintenance,
  isOnline,
  Logger,
  MobileUtils,
  StorageService,
  text,
  ToastsService,
} from '@app/core';

/** Lets somebody see whether push messages reach this device, and mends what may keep them away. */
@Injectable({ providedIn: 'root' })
export class PushSelfTest {
  /**
   * These two are public while the rest is private. `isOnline` is handed the whole service, so
   * look there before hiding them.
   */
  readonly ctx = inject(ApplicationContext);
  readonly toast = inject(ToastsService);
  private readonly notifications = inject(NotificationsService);
  private readonly authentication = inject(AuthenticationService);
  private readonly firebase = inject(FirebaseService);
  private readonly dialogs = inject(DialogService);
  private readonly device = inject(MobileUtils);
  private readonly storage = inject(StorageService);
  private readonly logger = inject(Logger);

  async confirmSelfNotificationTest(): Promise<void> {
    const answer = await this.dialogs.ask({
      title: text('notification.confirm.self.test.title', 'Send notification test?'),
      message: text(
        'notification.confirm.self.test.content',
        'Confirm you want to send a push notification for testing purpose?',
      ),
      actions: {
        send: text('global.messages.modal.buttons.send', 'Send'),
        cancel: text('global.messages.modal.buttons.cancel', 'Cancel'),
      },
      cancelable: true,
    });
    // Closing the question is not `send`, so nothing happens then. The connection is looked at
    // after the yes, not before the question.
    if (answer === 'send' && isOnline(this)) await this.onSelfNotificationTest();
  }

  /** The message shows on the home screen, so that is where this leads. */
  async onSelfNotificationTest(): Promise<void> {
    try {
      // A stream that ends without a value rejects here too, and so takes the same way as a failed
      // request.
      await firstValueFrom(this.notifications.NotificationSelfTest());
    } catch (failure) {
      // That says nothing about this device.
      if (isMaintenance(failure)) return this.toast.Failure(failure);
      await this.dialogs.askAnyway({
        title: text('global.messages.title.error', 'Error'),
        message: text(
          'notification.self.test.result.error',
          'Oops! The push notification has probably encountered a problem... Retry or contact support',
        ),
        actions: { ok: text('global.messages.modal.buttons.ok', 'Ok') },
        cancelable: true,
        error: true,
      });
      // Starts once the dialog is closed. The test itself is not repeated; somebody has to send it
      // again.
      return this.ActivateFirebase();
    }
    if (!(await this.device.putAppInBackground()))
      this.toast.InfoTranslated(
        'notification.self.test.sent',
        null,
        'The notification is on its way to this device.',
      );
  }

  /** The cloud may have lost the address of this device. */
  async ActivateFirebase(): Promise<void> {
    const PushNotificationToken = await this.firebase.Activate();
    const DeviceFootprint = this.storage.getSecureString('deviceFootprint');
    // The cloud gets the token together with the footprint, so with one of them missing nothing is
    // sent.
    if (!PushNotificationToken || !DeviceFootprint)
      return this.logger.debug('NS UserProfileComponent: no push token or no footprint');
    const device = { DeviceFootprint, PushNotificationToken };
    // A failure here goes to the log alone: after a failed test, the user has already seen the
    // error dialog.
    await firstValueFrom(this.authentication.AuthenticateFirebase(device)).catch((error: object) =>
      this.logger.debug(error),
    );
  }
}
