import type { HttpErrorResponse } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import {
  ApplicationContext,
  Logger,
  NetworkService,
  RouterService,
  ToastsService,
} from '@app/core';
import { HttpStatusCode, ServiceNames } from '@app/model';
import { AuthenticationService } from '../account/authentication';

/** There a 401 means the password, or comes too late. */
const notAboutTheSession = [
  ServiceNames.Authentification,
  ServiceNames.Deauthentification,
  ServiceNames.ChangePassword,
];

/**
 * What the whole application does about a failed request, whatever its caller does. It leads nobody
 * elsewhere: only who has asked for something is told of a cloud that is being updated, by
 * `ToastsService.Failure`.
 */
@Injectable({ providedIn: 'root' })
export class FailedRequests {
  private readonly context = inject(ApplicationContext);
  private readonly router = inject(RouterService);
  private readonly toasts = inject(ToastsService);
  private readonly network = inject(NetworkService);
  private readonly authentication = inject(AuthenticationService);
  private readonly logger = inject(Logger);

  /** The cloud has refused a request because of the session, and so done nothing about it. */
  isEndOfSession({ status, url }: HttpErrorResponse): boolean {
    return (
      status === HttpStatusCode.Unauthorized &&
      !notAboutTheSession.some((path) => url?.includes(path))
    );
  }

  /** True when there is another session, with which the request may be sent again. `token` is the one that it carried. */
  async hasNewSession(url: string, token: string): Promise<boolean> {
    this.logger.debug(`TokenHttpInterceptor: Unauthorized Request :${url}`);
    const { sessionInfo } = this.context;
    const current = sessionInfo.HasToken ? sessionInfo.Token : '';
    // Requests fail together when a session ends, some of them late: one renewal serves them all.
    if (token !== current) return !!current;
    if (current) return this.authentication.AutoReLogin();
    void this.router.navigateToLogin();
    return false;
  }

  handle(failure: HttpErrorResponse): void {
    const { status, message } = failure;
    this.logger.debug(
      `TokenInterceptor HttpErrorResponse :${JSON.stringify(`Status Code: ${status} -> ${message}`)}`,
    );
    switch (status) {
      case HttpStatusCode.Unknown:
        return this.network.testConnectivity();
      case HttpStatusCode.Redirect:
        return this.toasts.WarningTranslated(
          'global.messages.redirection.login',
          null,
          'Your credentials should be used with another brand!',
        );
      case HttpStatusCode.InternalServer:
      case HttpStatusCode.GatewayTimeout:
        return this.report(failure, 'TokenHttpInterceptor -> User: ', 'not logged');
      case HttpStatusCode.BadRequest:
      case HttpStatusCode.Unauthorized:
      case HttpStatusCode.Forbidden:
      case HttpStatusCode.NotFound:
      case HttpStatusCode.MethodNotAllowed:
      case HttpStatusCode.NotAcceptable:
      case HttpStatusCode.RequestTimeout:
      case HttpStatusCode.Conflict:
      case HttpStatusCode.Gone:
      case HttpStatusCode.UnprocessableEntity:
      case HttpStatusCode.Locked:
      case HttpStatusCode.TooManyRequests:
      case HttpStatusCode.ServiceUnavailable:
        // The caller knows what they mean.
        return;
      default:
        this.report(failure, 'TokenHttpInterceptor by default - User: ', 'not logged ');
    }
  }

  private report(failure: HttpErrorResponse, context: string, nobody: string): void {
    this.logger.errorReported(failure, context + (this.context.sessionInfo.Login || nobody));
  }
}
