/*
 * Takes each request through decisions in a fixed order: a foreign address goes on untouched, an
 * offline request is answered without reaching `next`, and the rest go on with content headers,
 * shown as activity unless marked `InBackground`.
 */
import { type HttpInterceptorFn, HttpResponse } from '@angular/common/http';
import { inject } from '@angular/core';
import { finalize, of } from 'rxjs';
import { ApplicationContext, InBackground, SentAnyway, SpinLoaderService } from '@app/core';
import { ApplicationEnvironment, EnvironmentKind, HttpStatusCode } from '@app/model';
import { isCloud } from './is-cloud';

/** Answers in place of the cloud while the device is offline, says what is sent and expected, and drives the activity line. */
export const QMHttpInterceptor: HttpInterceptorFn = (request, next) => {
  if (!isCloud(request.url)) return next(request);

  const { headers, responseType, urlWithParams: url } = request;
  if (!inject(ApplicationContext).ConnectivityIsEnabled && !request.context.get(SentAnyway)) {
    // Arrives as a value, not as an error, so callers must check the status themselves, as `write`
    // does.
    const status = HttpStatusCode.Unknown;
    return of(new HttpResponse({ body: {}, status, statusText: 'No Connectivity', headers, url }));
  }

  const answer = next(request.clone({ setHeaders: contentHeaders(responseType) }));
  if (request.context.get(InBackground)) return answer;
  const activity = inject(SpinLoaderService);
  activity.onRequestStart(url);
  // `finalize` also runs on failure and cancellation, so each start gets its end.
  return answer.pipe(finalize(() => activity.onRequestEnd(url)));
};

/**
 * Blobs and array buffers get no headers from here.
 */
function contentHeaders(expected: string): Record<string, string> {
  if (expected === 'text') return { Accept: 'text/plain' };
  if (expected !== 'json') return {};
  const isBeta = ApplicationEnvironment.Environment === EnvironmentKind.BETA;
  return {
    Accept: 'application/json, text/plain, */*',
    'Content-Type': 'application/json; charset=utf-8',
    ...(isBeta && { 'X-Site-Type': 'beta' }),
  };
}
