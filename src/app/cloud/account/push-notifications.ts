/*
 * Posts to one service, where the path segment decides between registering a token and sending a
 * message to a user.
 */
import { Injectable } from '@angular/core';
import { ServiceNames } from '@app/model';
import { BaseService } from '../http/base-service';

export interface PushNotificationModel {
  /** Of the device. */
  Footprint: string;
  /**
   * Goes out together with the footprint, which ties it to one device.
   */
  Token: string;
}

/** Tells the cloud where the device receives its notifications. */
@Injectable({ providedIn: 'root' })
export class PushNotificationService extends BaseService {
  readonly UpdateToken = (model: PushNotificationModel) =>
    this.Post(ServiceNames.PushNotification, ['token'], model);
  readonly SendNotification = (UserId: number, Message: string) =>
    this.Post(ServiceNames.PushNotification, ['send'], { UserId, Message });
}
