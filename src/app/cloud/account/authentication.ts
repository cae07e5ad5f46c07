import { inject, Injectable } from '@angular/core';
import { firstValueFrom, timeout } from 'rxjs';
import { TranslationDirective } from '@app/core';
import { ServiceNames } from '@app/model';
import { PushMessages } from '@app/platform';
import { BaseService } from '../http/base';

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

export interface PasswordChange {
  OldPassword: string;
  NewPassword: string;
  NewPasswordVerification: string;
}

/** How long the caption of a silent sign-in stays after the answer. */
const CAPTION_STAYS = 500;

/** The form in which a sign-in may be logged. */
export function withoutSecrets(request: LoginRequest): LoginRequest {
  return {
    ...request,
    Password: '******',
    DeviceFootprint: request.DeviceFootprint?.slice(0, 16) || null,
    PushNotificationToken: request.PushNotificationToken?.slice(0, 16) || null,
  };
}

/** Opens and closes sessions, and changes passwords. */
@Injectable({ providedIn: 'root' })
export class AuthenticationService extends BaseService {
  private readonly push = inject(PushMessages);
  private renewal: Promise<boolean> | undefined;

  get IsRenewing(): boolean {
    return !!this.renewal;
  }

  readonly Authenticate = (request: LoginRequest) =>
    this.Post<LoginResponse | null>(ServiceNames.Authentification, null, request);

  /** Registers a new push token for the user who is signed in. */
  readonly AuthenticateFirebase = (device: Omit<LoginRequest, 'Email' | 'Password'>) =>
    this.Post(ServiceNames.Authentification, null, device);

  readonly Deauthenticate = () => this.Get(ServiceNames.Deauthentification);

  readonly AskForNewPassword = (request: { Email: string }, lang?: string | null) =>
    this.Post(ServiceNames.AskForNewPassword, null, { ...request, Password: '' }, { lang });

  readonly ChangePassword = (change: PasswordChange) =>
    this.Post(ServiceNames.ChangePassword, null, change);

  readonly ResetPassword = (record: object) => this.Post(ServiceNames.ResetPassword, null, record);

  readonly IsAuthenticated = () => this.Get(ServiceNames.Authentification);

  /**
   * The session is over at once. The cloud is told, but not waited for: its answer might come when somebody has signed
   * in again.
   */
  EndSession(): void {
    this.Deauthenticate().subscribe({ error: () => undefined });
    this.context.sessionInfo.Token = '';
  }

  /** What the cloud would send to this device arrives no more, whether or not it hears of the end. */
  ForgetDevice(): void {
    void this.storage.setSecureString('pushToken', '');
    void this.storage.setSecureString('deviceFootprint', '');
    this.push.forget();
  }

  /**
   * Signs in again with the credentials of the last sign-in, once for everybody who asks meanwhile. False when the
   * session is over, or when the attempt was cancelled.
   */
  AutoReLogin(): Promise<boolean> {
    this.renewal ??= this.renewSession().finally(() => (this.renewal = undefined));
    return this.renewal;
  }

  /** Writes who is signed in into the session. */
  KeepSession(answer: LoginResponse): void {
    const { Token, AmountOfRobots, FirstName, UserId, Timezone, Roles } = answer;
    const { HasAcceptedGDPR, SimMenu, UserEntityPathHash, LastName: Name, Email: Login } = answer;
    Object.assign(this.context.sessionInfo, {
      ...{ Token, AmountOfRobots, Name, FirstName, UserId, Login, Timezone, Roles },
      ...{ HasAcceptedGDPR, SimMenu, UserEntityPathHash },
    });
  }

  private async renewSession(): Promise<boolean> {
    const { IsBusy, sessionInfo } = this.context;
    const Email = this.storage.getSecureString('email');
    const Password = this.storage.getSecureString('password');
    if (!Email || !Password) {
      this.logger.error(
        `AuthenticationService: AutoReLogin without credentials ??? Email:${Email} : ${Password ? '******' : 'no password found!'}`,
      );
      sessionInfo.Token = '';
      return false;
    }
    this.logger.debug(`AuthenticationService: AutoReLogin :${Email}:************`);
    IsBusy.next(
      TranslationDirective.Translate('login.messages.authentication', null, 'Authentication'),
    );
    const request: LoginRequest = {
      Email,
      Password,
      DeviceFootprint: this.storage.getSecureString('deviceFootprint'),
      PushNotificationToken: this.storage.getSecureString('pushToken'),
    };
    try {
      const answer = await firstValueFrom(this.Authenticate(request).pipe(timeout(30_000)), {
        defaultValue: undefined,
      });
      if (answer === undefined) {
        IsBusy.next(false);
        return false;
      }
      this.KeepSession(answer!);
      await new Promise((resolve) => setTimeout(resolve, CAPTION_STAYS));
      IsBusy.next(false);
      return true;
    } catch (error) {
      this.logger.debug(
        error as object,
        `User: ${sessionInfo.Login || 'not logged'} -> AuthenticationService: AutoReLogin dto: ${JSON.stringify(withoutSecrets(request))}`,
      );
      sessionInfo.Token = '';
      IsBusy.next(false);
      return false;
    }
  }
}
