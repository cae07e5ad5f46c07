import type { HttpErrorResponse } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import {
  AppBaseService,
  ApplicationContext,
  Logger,
  NetworkService,
  RouterService,
  ToastsService,
} from '@app/core';
import { HttpStatusCode, ServiceNames } from '@app/model';
import { AuthenticationService } from '../account/authentication';

/** The robot list asks for the fleet again once the page that follows a new session has opened. */
const RELOAD_AFTER = 1250;

/** What the whole application does about a failed request, whatever its caller does. */
@Injectable({ providedIn: 'root' })
export class FailedRequests {
  private readonly context = inject(ApplicationContext);
  private readonly router = inject(RouterService);
  private readonly toasts = inject(ToastsService);
  private readonly network = inject(NetworkService);
  private readonly authentication = inject(AuthenticationService);
  private readonly logger = inject(Logger);

  /** `token` is the one that the request carried. */
  handle(failure: HttpErrorResponse, token: string): void {
    const { status, message, url } = failure;
    // No screen stays blocked, unless by the sign-in that is under way.
    if (!this.authentication.IsRenewing) this.context.IsBusy.next(false);
    this.logger.debug(
      `TokenInterceptor HttpErrorResponse :${JSON.stringify(`Status Code: ${status} -> ${message}`)}`,
    );
    switch (status) {
      case HttpStatusCode.Unknown:
        return this.network.testConnectivity();
      case HttpStatusCode.Unauthorized:
        return this.refused(url ?? '', token);
      case HttpStatusCode.ServiceUnavailable:
        return void this.router.navigateToUnavailable();
      case HttpStatusCode.Redirect:
        return this.toasts.WarningTranslated(
          'global.messages.redirection.login',
          null,
          'Your credentials should be used with another brand!',
        );
      case HttpStatusCode.RequestTimeout:
        return this.toasts.ErrorTranslated('global.messages.error', [url], 'Error {0}!', true);
      case HttpStatusCode.InternalServer:
      case HttpStatusCode.GatewayTimeout:
        return this.report(failure, 'TokenHttpInterceptor -> User: ', 'not logged');
      case HttpStatusCode.BadRequest:
      case HttpStatusCode.Forbidden:
      case HttpStatusCode.NotFound:
      case HttpStatusCode.MethodNotAllowed:
      case HttpStatusCode.NotAcceptable:
      case HttpStatusCode.Conflict:
      case HttpStatusCode.Gone:
      case HttpStatusCode.UnprocessableEntity:
      case HttpStatusCode.Locked:
      case HttpStatusCode.TooManyRequests:
        // The caller knows what they mean.
        return;
      default:
        this.report(failure, 'TokenHttpInterceptor by default - User: ', 'not logged ');
    }
  }

  private report(failure: HttpErrorResponse, context: string, nobody: string): void {
    this.logger.errorReported(failure, context + (this.context.sessionInfo.Login || nobody));
  }

  private refused(url: string, token: string): void {
    const { Authentification, Deauthentification } = ServiceNames;
    if (url.includes(Authentification) || url.includes(Deauthentification)) return;

    this.logger.debug(`TokenHttpInterceptor: Unauthorized Request :${url}`);
    const { sessionInfo } = this.context;
    const current = sessionInfo.HasToken ? sessionInfo.Token : '';
    // Requests fail together when a session ends, some of them late: one renewal serves them all.
    if (token !== current || this.authentication.IsRenewing) return;
    if (current) void this.renewSession();
    else void this.router.navigateToLogin();
  }

  private async renewSession(): Promise<void> {
    const { sessionInfo, LastRoute } = this.context;
    try {
      if (await this.authentication.AutoReLogin()) {
        setTimeout(
          () => AppBaseService.message.next({ target: 'robots-list', action: 'reload' }),
          RELOAD_AFTER,
        );
        void (LastRoute ? this.router.navigateToRoute(LastRoute) : this.router.navigateToHome());
      } else if (!sessionInfo.HasToken) void this.router.navigateToLogin();
    } catch (error) {
      this.logger.debug(`Error while trying autoLogin${JSON.stringify(error)}`);
      void this.router.navigateToLogin();
    }
  }
}
