/**
 * Describes what a sign-in sends and what comes back, and makes a masked copy of the request for
 * the log.
 */
export interface LoginRequest {
  Email: string;
  Password: string;
  DeviceFootprint: string | null;
  PushNotificationToken: string | null;
}

export interface LoginResponse {
  Token: string;
  UserId: number;
  Email: string;
  FirstName: string;
  LastName: string;
  Timezone: string;
  Roles: string[];
  AmountOfRobots: number;
  HasAcceptedGDPR: boolean;
  HasSeenWelcomeStandardUser: boolean;
  SimMenu: boolean;
  UserEntityPathHash: string;
  LanguageId: number;
  LanguageCode: string;
  UserSettings?: { DateFormat?: string; TimeFormat?: string };
  DefaultAddressTypeId: number;
  DefaultCountryId: number;
  DefaultLanguageId: number;
  DefaultTimeZone: string;
}

/** The form in which a sign-in may be logged. */
export function withoutSecrets(request: LoginRequest): LoginRequest {
  // The spread comes first so that the masked fields override it; the request itself stays
  // unchanged. Of 40 characters 16 remain, 10 stay whole, and an empty string becomes null.
  return {
    ...request,
    Password: '******',
    DeviceFootprint: request.DeviceFootprint?.slice(0, 16) || null,
    PushNotificationToken: request.PushNotificationToken?.slice(0, 16) || null,
  };
}
