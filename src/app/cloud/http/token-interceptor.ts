import { HttpErrorResponse, type HttpEvent, type HttpInterceptorFn } from '@angular/common/http';
import { inject } from '@angular/core';
import { catchError, from, type Observable, switchMap } from 'rxjs';
import { ApplicationSessionInfos, InBackground } from '@app/core';
import { FailedRequests } from './failed-requests';
import { isCloud } from './is-cloud';

/**
 * Carries the session to the cloud, and hands every failure to the one place that reacts to it. A request that met the
 * end of a session is sent once more with the next one: its caller only waits a little longer.
 */
export const TokenHttpInterceptor: HttpInterceptorFn = (request, next) => {
  if (!isCloud(request.url)) return next(request);

  const failures = inject(FailedRequests);
  const session = inject(ApplicationSessionInfos);

  const send = (isRepeated = false): Observable<HttpEvent<unknown>> => {
    const token = (session.HasToken && session.Token) || '';
    const headers = request.headers
      .append('UserToken', token)
      .append('Cache-Control', 'no-cache, no-store, must-revalidate, post-check=0, pre-check=0')
      .append('Pragma', 'no-cache')
      .append('Expires', '0');
    return next(request.clone({ headers })).pipe(
      catchError((failure: unknown) => {
        if (!(failure instanceof HttpErrorResponse)) throw failure;
        const fail = (shown = failure) => {
          // What nobody waits for may fail quietly.
          if (!request.context.get(InBackground)) failures.handle(shown);
          throw shown;
        };
        if (isRepeated || !failures.isEndOfSession(failure)) return fail();
        return from(failures.hasNewSession(request.urlWithParams, token)).pipe(
          switchMap((isNew) => {
            if (isNew) return send(true);
            // The cloud says that he has to sign in, but he still has his page.
            const { status, statusText, url } = failure;
            return fail(
              session.HasToken ? new HttpErrorResponse({ status, statusText, url: url! }) : failure,
            );
          }),
        );
      }),
    );
  };
  return send();
};
