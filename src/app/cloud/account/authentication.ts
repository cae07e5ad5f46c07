import type { HttpErrorResponse } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import {
  catchError,
  defer,
  first,
  firstValueFrom,
  type Observable,
  switchMap,
  takeUntil,
  throwError,
  timeout,
} from 'rxjs';
import { TranslationDirective, UnsavedEdits } from '@app/core';
import { HttpStatusCode, ServiceNames } from '@app/model';
import { BaseService } from '../http/base-service';
import { Session } from '../session';
import { type LoginRequest, type LoginResponse, withoutSecrets } from './sign-in-records';

export interface PasswordChange {
  OldPassword: string;
  NewPassword: string;
  NewPasswordVerification: string;
}

/** How long the caption of a silent sign-in stays after the answer. */
const CAPTION_STAYS = 500;

/** How long a phone may take from one network to the next. */
const HANDOVER = 3000;

/** Between two silent sign-ins of somebody who has edits, when the cloud doesn't answer. */
const PAUSE = 5000;

/** Asks the cloud for sessions and passwords. What a session is on this device, `Session` knows. */
@Injectable({ providedIn: 'root' })
export class AuthenticationService extends BaseService {
  private readonly session = inject(Session);
  private readonly edits = inject(UnsavedEdits);
  private renewal: Promise<boolean> | undefined;
  /** When the cloud has last been silent, and its user was left with his edits. */
  private unansweredAt: number | null = null;

  readonly Authenticate = (request: LoginRequest) =>
    this.overHandover(
      this.Post<LoginResponse | null>(ServiceNames.Authentification, null, request),
    );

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
   * Signs in again with the credentials of the last sign-in, once for everybody who asks meanwhile. False when the
   * session is over, or when the attempt was cancelled. Who has edits keeps them while the cloud can't be reached: a later
   * request tries again.
   */
  AutoReLogin(): Promise<boolean> {
    this.renewal ??= this.renewSession().finally(() => (this.renewal = undefined));
    return this.renewal;
  }

  /**
   * A phone that goes from Wi-Fi to mobile data loses what is on its way. Signing in twice does no harm, so the request
   * is sent again when another network is there soon.
   */
  private overHandover<T>(request: Observable<T>): Observable<T> {
    const { AppHasConnectivity } = this.context;
    return defer(() => {
      const before = AppHasConnectivity.value;
      return request.pipe(
        catchError((failure: { status?: number }) => {
          const fail = () => throwError(() => failure);
          if (failure.status !== HttpStatusCode.Unknown) return fail();
          return AppHasConnectivity.pipe(
            first((now) => now !== before && !!now?.state),
            timeout({ first: HANDOVER, with: fail }),
            switchMap(() => request),
          );
        }),
        takeUntil(BaseService.cancelled),
      );
    });
  }

  private async renewSession(): Promise<boolean> {
    const { unansweredAt } = this;
    const isUnanswered = unansweredAt !== null;
    if (isUnanswered && performance.now() - unansweredAt < PAUSE) return false;
    const Email = this.storage.getSecureString('email');
    const Password = this.storage.getSecureString('password');
    if (!Email || !Password) {
      this.logger.error(
        `AuthenticationService: AutoReLogin without credentials ??? Email:${Email} : ${Password ? '******' : 'no password found!'}`,
      );
      this.session.end('expired');
      return false;
    }
    this.logger.debug(`AuthenticationService: AutoReLogin :${Email}:************`);
    const caption = TranslationDirective.Translate(
      'login.messages.authentication',
      null,
      'Authentication',
    );
    // The overlay would take the keyboard from who is typing, or come again and again.
    if (isTyping() || isUnanswered) return this.signInAgain(Email, Password);
    return this.context.busy.during(caption, async () => {
      const isRenewed = await this.signInAgain(Email, Password);
      if (isRenewed) await new Promise((resolve) => setTimeout(resolve, CAPTION_STAYS));
      return isRenewed;
    });
  }

  private async signInAgain(Email: string, Password: string): Promise<boolean> {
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
      if (answer === undefined) return false;
      this.unansweredAt = null;
      this.session.renew(answer!);
      return true;
    } catch (error) {
      this.logger.debug(
        error as object,
        `User: ${this.context.sessionInfo.Login || 'not logged'} -> AuthenticationService: AutoReLogin dto: ${JSON.stringify(withoutSecrets(request))}`,
      );
      const { status } = error as Partial<HttpErrorResponse>;
      if (status === HttpStatusCode.NotFound) this.session.forgetCredentials();
      const isRefused = !!status && status < HttpStatusCode.InternalServer;
      const isLeft = !isRefused && this.edits.any;
      this.unansweredAt = isLeft ? performance.now() : null;
      if (isLeft) return false;
      this.session.end(isRefused ? 'expired' : 'unreachable');
      return false;
    }
  }
}

const isTyping = () => !!document.activeElement?.matches('input, textarea, [contenteditable]');
