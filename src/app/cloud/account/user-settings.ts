/*
 * Reads and writes the settings of the signed-in user on the same path, which is why neither call
 * takes a user id.
 */
import { Injectable } from '@angular/core';
import { ServiceNames } from '@app/model';
import { BaseService } from '../http/base-service';

export interface UserSettingsDTO {
  DateFormat?: string;
  TimeFormat?: string;
  /**
   * The type admits no unit, only null or nothing.
   */
  LengthUnit?: null;
}

/** How the user reads dates and times. */
@Injectable({ providedIn: 'root' })
export class UserSettingsService extends BaseService {
  readonly GetCurrentUserSettings = () =>
    this.Get<UserSettingsDTO>(ServiceNames.User, ['self', 'settings']);
  readonly UpdateCurrentUserSettings = (settings: UserSettingsDTO) =>
    this.Put(ServiceNames.User, ['self', 'settings'], settings);
}
