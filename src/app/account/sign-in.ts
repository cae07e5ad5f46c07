/*
 * Sends the credentials to the cloud and, once they are accepted, replaces the session on the
 * device, settles the language and goes to the home page. A failed request goes through refused
 * instead, which turns it into a toast, a footprint for the caller or silence. The steps share the
 * session in ApplicationContext and its IsBusy, which carries a caption while something runs and
 * false afterwards. startSession has to come before settleLanguage, which reads the user and the
 * language from the session.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { firstValueFrom, timeout } from 'rxjs';
import {
  AuthenticationService,
  ClaimService,
  FeaturesProfilesService,
  FleetDashboardService,
  HttpBaseService,
  type LoginRequest,
  type LoginResponse,
  RobotConfigService,
  TranslationService,
  UsersService,
  withoutSecrets,
} from '@app/cloud';
import {
  AppBaseService,
  ApplicationContext,
  FootprintService,
  Logger,
  PlatformService,
  RouterService,
  StorageService,
  ToastsService,
  TranslationDirective,
} from '@app/core';
import { HttpStatusCode, type LanguageInfo, LanguageUtils } from '@app/model';

/**
 * In milliseconds, for the answer to the credentials only; the language steps afterwards have no
 * such limit here.
 */
const PATIENCE = 30_000;

/** From the credentials to the open gate. */
@Injectable({ providedIn: 'root' })
export class SignInService {
  private readonly context = inject(ApplicationContext);
  private readonly authentication = inject(AuthenticationService);
  private readonly translations = inject(TranslationService);
  private readonly users = inject(UsersService);
  private readonly claims = inject(ClaimService);
  private readonly features = inject(FeaturesProfilesService);
  private readonly configurations = inject(RobotConfigService);
  private readonly fleet = inject(FleetDashboardService);
  private readonly storage = inject(StorageService);
  private readonly platform = inject(PlatformService);
  private readonly footprint = inject(FootprintService);
  private readonly toasts = inject(ToastsService);
  private readonly router = inject(RouterService);
  private readonly logger = inject(Logger);

  /**
   * Opens the logged-in area, or tells the user why not. Gives the footprint of an account that still waits for its
   * activation: the screen offers to send the link again.
   *
   * @param picked the language that the user has chosen on the page; the account then takes it over
   */
  async signIn(
    email: string,
    password: string,
    picked?: LanguageInfo,
  ): Promise<{ unvalidated: string } | null> {
    // Built once and used to the end: startSession stores its email, password and footprint, and
    // refused logs a masked copy.
    const request: LoginRequest = {
      Email: email,
      Password: password,
      DeviceFootprint: this.footprint.GetOrSetDeviceFootprint() ?? null,
      PushNotificationToken: this.storage.getSecureString('pushToken'),
    };
    this.context.IsBusy.next(text('login.messages.authentication', 'Authentication'));
    let answer: LoginResponse | null;
    try {
      // The timeout sits outside Authenticate, so it also covers the wait for another network and
      // the second sending. If the first request fails after 10 seconds and the new network is
      // there at 12, the second has 18 seconds left.
      answer = await firstValueFrom(
        this.authentication.Authenticate(request).pipe(timeout(PATIENCE)),
      );
    } catch (failure) {
      return this.refused(request, failure);
    }
    try {
      // An empty answer starts no session and leaves the user on the page, without a message.
      if (answer) {
        this.startSession(request, answer);
        // Without the texts settleLanguage gives false, and the page stays although the session
        // has already started.
        if (await this.settleLanguage(answer, picked)) await this.router.navigateToHome();
      }
    } catch (error) {
      this.logger.error(error as object);
    } finally {
      this.context.IsBusy.next(false);
    }
    // Null stands for success as well as for a failure dealt with here; only a footprint asks the
    // caller to act.
    return null;
  }

  /** The language of the session, before the first one that of the device. */
  getCurrentLanguageInfos(): LanguageInfo {
    // An empty code counts as none, hence || and not ??.
    const code = this.context.sessionInfo.LanguageCode || this.platform.languageISOCode();
    return LanguageUtils.GetLanguageInfosByIso(code);
  }

  /** Shows the interface in the language, with texts fresh from the cloud when forced. False when they can't be had. */
  async setCurrentLanguageCode(language: LanguageInfo, force = false): Promise<boolean> {
    const { sessionInfo: session, IsBusy } = this.context;
    const { Id, ISOCode, Name } = language;
    if (session.LanguageId === Id && session.LanguageCode === ISOCode && !force) return true;
    session.LanguageId = Id;
    session.LanguageCode = ISOCode;
    IsBusy.next(`${text('global.messages.downloading', 'Downloading')} ${Name}`);
    try {
      await firstValueFrom(this.translations.ChangeLanguageData(Id, true));
      // Sent only after the download has finished, so that whoever reloads finds the new texts.
      AppBaseService.message.next({ target: 'translations', action: 'reload' });
      return true;
    } catch (error) {
      this.logger.error(error as object);
      return false;
    } finally {
      IsBusy.next(false);
    }
  }

  /** Nothing of the user before is left, neither on the device nor in memory. */
  private startSession(request: LoginRequest, answer: LoginResponse): void {
    const { sessionInfo: session, defaultValues } = this.context;
    // Read before the clearing and written back after it, so these three outlast the change of
    // user.
    const { LanguageId, LanguageCode, BuildVersion } = session;
    // Has to come before askAhead, whose requests would otherwise be among the pending ones.
    this.authentication.CancelPendingRequests();
    // Angular destroys a root service only together with its injector, so the hook is called by
    // hand when the user changes.
    this.fleet.ngOnDestroy();
    HttpBaseService.InvalidateAllCache();
    this.storage.clear();
    // Emptied in place: whoever holds this array sees it empty, too.
    this.context.Errors.length = 0;
    this.toasts.Collection = [];
    Object.assign(this.context, { Claims: [], RobotDataProfiles: {}, RobotConfigDescriptors: [] });

    Object.assign(session, { LanguageId, LanguageCode, BuildVersion });
    this.authentication.KeepSession(answer);
    session.HasSeenWelcomeStandardUser = answer.HasSeenWelcomeStandardUser;

    // The silent sign-in in AuthenticationService reads these back, and ends the session as
    // expired when email or password is missing. They are written after the storage was cleared,
    // and nobody waits for the writing.
    void this.storage.setSecureString('email', request.Email);
    void this.storage.setSecureString('password', request.Password);
    void this.storage.setSecureString('deviceFootprint', request.DeviceFootprint ?? '');

    // Without settings the session keeps the formats it has; with settings, a missing format
    // becomes an empty string.
    if (answer.UserSettings) {
      session.DateFormat = answer.UserSettings.DateFormat ?? '';
      session.TimeFormat = answer.UserSettings.TimeFormat ?? '';
    }
    const { DefaultAddressTypeId, DefaultCountryId, DefaultLanguageId, DefaultTimeZone } = answer;
    Object.assign(defaultValues, {
      ...{ DefaultAddressTypeId, DefaultCountryId, DefaultLanguageId, DefaultTimeZone },
    });
    this.askAhead();
  }

  /** The guards of the area wait for these answers one after another: they are all on their way by then. */
  private askAhead(): void {
    // Nobody subscribes to what these calls return, so the head start depends on their sending the
    // requests by themselves. They come last in startSession, when the cache is empty and the new
    // session is kept.
    this.claims.GetList();
    this.users.GetCurrentUserRoles();
    this.features.GetFeaturesProfiles();
    this.configurations.GetParamsDescriptors();
  }

  private async settleLanguage(answer: LoginResponse, picked?: LanguageInfo): Promise<boolean> {
    const { sessionInfo: session } = this.context;
    // The choice on the page wins over the profile: it is saved there, and no texts are loaded. If
    // saving fails, the error ends up in the catch of signIn and the home page doesn't open.
    if (picked) {
      this.logger.debug(
        `UPDATE USER PROFILE LANGUAGE WITH NEW SELECTED LANGUAGE ${session.LanguageCode}`,
      );
      await firstValueFrom(this.users.ChangeLanguage(session.UserId, picked));
      return true;
    }
    if (session.LanguageId !== answer.LanguageId && session.LanguageCode !== answer.LanguageCode) {
      session.LanguageId = answer.LanguageId;
      session.LanguageCode = answer.LanguageCode;
      this.logger.debug(`RESTORE USER LANGUAGE FROM ITS PROFILE: ${session.LanguageCode}`);
    } else this.logger.debug(`REFRESH USER PROFILE LANGUAGE: ${session.LanguageCode}`);
    // Forced, because the session may hold this very language already, and setCurrentLanguageCode
    // would then return without loading anything.
    return this.setCurrentLanguageCode(this.getCurrentLanguageInfos(), true);
  }

  private refused(request: LoginRequest, failure: unknown): { unvalidated: string } | null {
    // signIn returns from its first catch, before the block whose finally clears the caption, so
    // it is cleared here.
    this.context.IsBusy.next(false);
    this.logger.debug(failure as object);
    // Whatever isn't an HTTP answer counts as Unknown. A TimeoutError after 30 seconds thus leads
    // to the message about the network.
    const { status, error } =
      failure instanceof HttpErrorResponse
        ? failure
        : { status: HttpStatusCode.Unknown, error: '' };
    switch (status) {
      case HttpStatusCode.Forbidden:
        // The body of the answer is the footprint: 'abc' gives { unvalidated: 'abc' }, and no body
        // gives an empty string, which is still an object and not null for the caller.
        return { unvalidated: error ?? '' };
      case HttpStatusCode.Unauthorized:
      case HttpStatusCode.NotFound:
      case HttpStatusCode.Locked:
      case HttpStatusCode.TooManyRequests:
        // The body serves as the key of the message; the fallback keeps a missing one from
        // becoming the word "null".
        this.toasts.ErrorTranslated(`${error ?? ''}`);
        break;
      case HttpStatusCode.Redirect:
        // Told already, like after any other request.
        break;
      case HttpStatusCode.Unknown:
        this.toasts.ErrorTranslated(
          'global.messages.no.connectivity',
          null,
          'Please activate network!',
        );
        break;
      default:
        this.toasts.InternalServerError();
        this.logger.error(
          `User: ${this.context.sessionInfo.Login || 'not logged'} -> LoginComponent dto: ${JSON.stringify(withoutSecrets(request))}`,
        );
    }
    return null;
  }
}

function text(key: string, english: string): string {
  return TranslationDirective.Translate(key, null, english);
}
