import type { HttpErrorResponse } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import {
  type Event,
  NavigationCancel,
  NavigationCancellationCode,
  NavigationEnd,
  NavigationError,
  NavigationSkipped,
} from '@angular/router';
import { filter, firstValueFrom } from 'rxjs';
import {
  AreaAnswers,
  AuthenticationService,
  type LoginRequest,
  type LoginResponse,
  Session,
  UsersService,
  withoutSecrets,
} from '@app/cloud';
import {
  ApplicationContext,
  DialogService,
  FootprintService,
  Logger,
  RouterService,
  type Sentence,
  serverIsSilent,
  StorageService,
  text,
  ToastsService,
  TranslationStoreService,
} from '@app/core';
import { HttpStatusCode, type LanguageInfo, LanguageUtils } from '@app/model';
import { InterfaceLanguage } from '../interface-language';

/** What the refusals mean here, when the cloud doesn't say it itself. */
const reasons: Partial<Record<HttpStatusCode, Sentence>> = {
  [HttpStatusCode.Unknown]: serverIsSilent,
  [HttpStatusCode.Unauthorized]: [
    'login.messages.wrongPassword',
    'This e-mail address and password do not belong together.',
  ],
  [HttpStatusCode.NotFound]: [
    'login.messages.unknownUser',
    'There is no account with this e-mail address.',
  ],
  [HttpStatusCode.Locked]: [
    'login.messages.accountLocked',
    'This account is locked. Ask for a new password to unlock it.',
  ],
  [HttpStatusCode.TooManyRequests]: [
    'login.messages.tooManyAttempts',
    'Too many wrong passwords. Wait a minute, then try again.',
  ],
};

/** From the credentials to the first page inside. */
@Injectable({ providedIn: 'root' })
export class SignInService {
  private readonly context = inject(ApplicationContext);
  private readonly authentication = inject(AuthenticationService);
  private readonly users = inject(UsersService);
  private readonly answers = inject(AreaAnswers);
  private readonly session = inject(Session);
  private readonly storage = inject(StorageService);
  private readonly footprint = inject(FootprintService);
  private readonly language = inject(InterfaceLanguage);
  private readonly toasts = inject(ToastsService);
  private readonly dialogs = inject(DialogService);
  private readonly router = inject(RouterService);
  private readonly logger = inject(Logger);

  /**
   * One wait for the user, from here to the page that the guards of the logged-in area choose, or to the reason why not.
   * False when the same may succeed the next time: only a wrong address or password stays wrong.
   *
   * @param picked the language that the user has chosen before; the account takes it over
   */
  signIn(Email: string, Password: string, picked?: LanguageInfo | null): Promise<boolean> {
    const caption = text('login.messages.authentication', 'Authentication');
    return this.context.busy.during(caption, this.begin(Email, Password, picked));
  }

  private async begin(
    Email: string,
    Password: string,
    picked?: LanguageInfo | null,
  ): Promise<boolean> {
    const request: LoginRequest = {
      Email,
      Password,
      DeviceFootprint: this.footprint.GetOrSetDeviceFootprint() ?? null,
      PushNotificationToken: this.storage.getSecureString('pushToken'),
    };
    try {
      const answer = await firstValueFrom(this.authentication.Authenticate(request));
      if (!answer) {
        this.toasts.Failure(null);
        return false;
      }
      this.session.begin(request, answer);
      this.answers.fetchAhead();
      this.session.sendForFleet();
      this.settleLanguage(answer, picked);
      await this.enter();
      return this.context.sessionInfo.HasToken;
    } catch (failure) {
      this.logger.debug(
        failure as object,
        `User: ${this.context.sessionInfo.Login || 'not logged'} -> LoginComponent dto: ${JSON.stringify(withoutSecrets(request))}`,
      );
      this.explain(failure as Partial<HttpErrorResponse>);
      const { status } = failure as Partial<HttpErrorResponse>;
      return status === HttpStatusCode.Unauthorized || status === HttpStatusCode.NotFound;
    }
  }

  /** Nobody waits for it at the door: the area opens with the texts that there are. */
  private settleLanguage(
    { UserId, LanguageId, LanguageCode }: LoginResponse,
    picked?: LanguageInfo | null,
  ): void {
    const { sessionInfo: session } = this.context;
    if (picked) {
      this.logger.debug(
        `UPDATE USER PROFILE LANGUAGE WITH NEW SELECTED LANGUAGE ${session.LanguageCode}`,
      );
      this.users.ChangeLanguage(UserId, picked).subscribe({
        error: (failure: object) => this.logger.debug(failure, 'The account keeps its language: '),
      });
      // Its texts are there, unless they could not be had when it was chosen.
      void this.language.use(picked);
      return;
    }
    const isAnother = session.LanguageId !== LanguageId && session.LanguageCode !== LanguageCode;
    this.logger.debug(
      `${isAnother ? 'RESTORE USER LANGUAGE FROM ITS PROFILE' : 'REFRESH USER PROFILE LANGUAGE'}: ${LanguageCode}`,
    );
    // An account may have none, or one that is not spoken here.
    const account = isAnother && LanguageUtils.GetLanguageInfosById(LanguageId);
    const { current } = this.language;
    // The right ones are renewed when the robots are there.
    if (!account && TranslationStoreService.CurrentLanguageId === current.Id) return;
    void this.language.use(account || current, true);
  }

  /** Ends when a page is there. The guards may lead to another one than the one that was asked for. */
  private async enter(): Promise<void> {
    const arrival = firstValueFrom(this.router.engine.events.pipe(filter(endsWaiting)));
    await this.router.navigateToHome();
    await arrival;
  }

  private explain(failure: Partial<HttpErrorResponse>): void {
    const { status, error } = failure;
    // A gateway refuses with the same status, and a page of its own.
    if (status === HttpStatusCode.Forbidden && (error == null || /^[\w-]*$/.test(error)))
      this.ShowLoginUnvalidateDialog(error);
    else if (!this.context.ConnectivityIsEnabled) this.toasts.NoNetwork();
    else this.toasts.Failure(failure, reasons);
  }

  /** The account waits for its activation. The footprint names it when the cloud can send the link again. */
  private ShowLoginUnvalidateDialog(footprint: string | null): void {
    const regenerate = text(
      'userActivation.labels.regenerate',
      'Generate another activation request',
    );
    this.dialogs.CustomOptionsDialog.next({
      article: { key: 'LoginUserUnvalidated', public: true },
      actions: [
        ...(footprint ? [regenerate] : []),
        text('global.messages.modal.buttons.cancel', 'Cancel'),
      ],
      cancelable: true,
      onAction: (label) => {
        if (footprint && label === regenerate) void this.RegenerateActivationLink(footprint);
      },
    });
  }

  private async RegenerateActivationLink(UserFootprint: string): Promise<void> {
    const sent = firstValueFrom(this.users.RegenerateActivationRequest({ UserFootprint }));
    try {
      await this.context.busy.during(true, sent);
      this.toasts.SuccessTranslated('userActivation.messages.regenerateSuccess');
    } catch (failure) {
      const { status } = failure as Partial<HttpErrorResponse>;
      if (status === HttpStatusCode.UnprocessableEntity)
        this.toasts.ErrorTranslated('userActivation.messages.regenerateUnprocessable');
      else if (status === HttpStatusCode.NotFound)
        this.toasts.ErrorTranslated('userActivation.messages.regenerateNotFound');
      else this.toasts.Failure(failure);
    }
  }
}

function endsWaiting(event: Event): boolean {
  return (
    event instanceof NavigationEnd ||
    event instanceof NavigationError ||
    // Back at the login page, which never left the screen.
    event instanceof NavigationSkipped ||
    (event instanceof NavigationCancel &&
      event.code !== NavigationCancellationCode.SupersededByNewNavigation &&
      event.code !== NavigationCancellationCode.Redirect)
  );
}
