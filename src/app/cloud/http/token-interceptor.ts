import { HttpErrorResponse, type HttpInterceptorFn } from '@angular/common/http';
import { inject } from '@angular/core';
import { tap } from 'rxjs';
import { ApplicationSessionInfos } from '@app/core';
import { HttpStatusCode } from '@app/model';
import { InBackground } from './content-interceptor';
import { FailedRequests } from './failed-requests';
import { isCloud } from './is-cloud';

/** Carries the session to the cloud, and hands every failure to the one place that reacts to it. */
export const TokenHttpInterceptor: HttpInterceptorFn = (request, next) => {
  if (!isCloud(request.url)) return next(request);

  const failures = inject(FailedRequests);
  const session = inject(ApplicationSessionInfos);
  const token = (session.HasToken && session.Token) || '';
  const headers = request.headers
    .append('UserToken', token)
    .append('Cache-Control', 'no-cache, no-store, must-revalidate, post-check=0, pre-check=0')
    .append('Pragma', 'no-cache')
    .append('Expires', '0');
  // What nobody waits for may fail quietly. That the session is over concerns everybody.
  const concerns = ({ status }: HttpErrorResponse) =>
    status === HttpStatusCode.Unauthorized || !request.context.get(InBackground);
  return next(request.clone({ headers })).pipe(
    tap({
      error: (failure) => {
        if (failure instanceof HttpErrorResponse && concerns(failure))
          failures.handle(failure, token);
      },
    }),
  );
};
