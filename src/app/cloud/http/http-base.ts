import { HttpBackend, HttpClient, HttpContext, HttpErrorResponse } from '@angular/common/http';
import { inject } from '@angular/core';
import {
  catchError,
  filter,
  finalize,
  ignoreElements,
  map,
  merge,
  type Observable,
  Subject,
  take,
  takeUntil,
  throwError,
  timeout,
  TimeoutError,
} from 'rxjs';
import { ApplicationContext, NetworkDown, Unanswered } from '@app/core';
import { ApplicationEnvironment, HttpStatusCode } from '@app/model';
import type { CachedAnswer } from './cached-answer';
import { OnMembers, type TakeMembers } from './json-backend';

/** Raw values; they are encoded when the address is built. A path of several levels is given as several segments. */
export type Segments = readonly (string | number | boolean)[] | null;

/** Members without a value are left out. */
export type Query = object | null;

export interface RequestOptions {
  headers?: Record<string, string>;
  responseType?: 'json' | 'text' | 'blob' | 'arraybuffer';
  /** Gets the members of a long list while the rest of them is still arriving. The answer holds those that are left. */
  onMembers?: TakeMembers;
}

/** In milliseconds. A write that takes longer fails as `Unanswered`. */
const PATIENCE = 30_000;

/**
 * Builds the addresses of the cloud and sends requests there. Nothing is sent before the caller subscribes, and each
 * subscription sends again. A cancelled request neither answers nor fails.
 */
export abstract class HttpBaseService {
  /** Written as null in every body that `Put` sends and in every copy. */
  static readonly keysToRemove = ['IsOnlineCallback'];

  protected static readonly cancelled = new Subject<void>();
  protected static readonly cachedResponses = new Map<number, CachedAnswer>();

  protected readonly http = inject(HttpClient);
  protected readonly context = inject(ApplicationContext);
  private readonly backend = inject(HttpBackend);
  private readonly base = ApplicationEnvironment.HostApiUrl + ApplicationEnvironment.WebServiceUrl;

  static replacer(this: void, name: string, value: unknown): unknown {
    return HttpBaseService.keysToRemove.includes(name) ? null : value;
  }

  /** Forgets the answers in memory; the device's store keeps its own. */
  static InvalidateAllCache(): void {
    HttpBaseService.cachedResponses.clear();
  }

  abstract HandleError(error: unknown): Observable<never>;
  abstract HandleMsg(text: string): void;
  abstract HandleHttpActivity(active?: boolean): void;

  Get<T = unknown>(
    controller: string,
    segments?: Segments,
    query?: Query,
    { headers, responseType = 'json', onMembers }: RequestOptions = {},
  ): Observable<T> {
    const url = this.address(controller, segments, query);
    const context = new HttpContext().set(OnMembers, onMembers);
    const options = { context, headers, responseType: responseType as 'json' };
    return this.track('GET', url, this.http.get<T>(url, options).pipe(timeout(PATIENCE)));
  }

  Put<T = unknown>(controller: string, segments?: Segments, body?: unknown): Observable<T> {
    const json = JSON.stringify(body, HttpBaseService.replacer);
    return this.write('PUT', this.address(controller, segments), json);
  }

  Post<T = unknown>(
    controller: string,
    segments?: Segments,
    body?: unknown,
    query?: Query,
    patience = PATIENCE,
  ): Observable<T> {
    const json = body == null ? '' : JSON.stringify(body);
    return this.write('POST', this.address(controller, segments, query), json, patience);
  }

  Delete<T = unknown>(controller: string, segments?: Segments): Observable<T> {
    return this.write('DELETE', this.address(controller, segments));
  }

  /** Completes when the files have arrived. */
  Upload(controller: string, segments: Segments, files: readonly File[]): Observable<never> {
    const form = new FormData();
    for (const file of files) form.append('uploads[]', file, file.name);
    return new HttpClient(this.backend)
      .post(this.address(controller, segments), form, { responseType: 'text' })
      .pipe(
        ignoreElements(),
        catchError(({ error }) => throwError(() => error)),
        finalize(() => this.HandleHttpActivity(false)),
      );
  }

  FormatUrl(controller: string, segments?: Segments): string {
    const path = (segments ?? []).map((segment) => encodeURIComponent(segment));
    return [`${this.base}/${controller}`, ...path].join('/');
  }

  FormatUrlParameters(query?: Query): string {
    return Object.entries(query ?? {})
      .filter(([, value]) => value != null)
      .map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(value)}`)
      .join('&');
  }

  /** Ends what waits for an answer, in every service. */
  CancelPendingRequests(): void {
    HttpBaseService.cancelled.next();
  }

  /** A copy as the cloud would read it: dates become texts, functions vanish. */
  DeepClone<T>(value: T): T {
    return JSON.parse(JSON.stringify(value, HttpBaseService.replacer)) as T;
  }

  protected address(controller: string, segments?: Segments, query?: Query): string {
    const url = this.FormatUrl(controller, segments);
    return query ? `${url}?${this.FormatUrlParameters(query)}` : url;
  }

  /** Without an answer nobody knows whether the cloud has done it: then it fails as `Unanswered`. */
  private write<T>(
    method: 'PUT' | 'POST' | 'DELETE',
    url: string,
    body?: string,
    patience = PATIENCE,
  ): Observable<T> {
    const request = this.http.request<T>(method, url, { body, observe: 'response' }).pipe(
      map((answer) => {
        // Offline, every request is answered with an empty success. Nothing was saved, so a write has failed.
        if (answer.status === HttpStatusCode.Unknown) throw new NetworkDown();
        return answer.body as T;
      }),
    );
    const answer = merge(request, this.disconnected()).pipe(
      take(1),
      timeout(patience),
      catchError((failure: unknown) =>
        throwError(() => (hasNoAnswer(failure) ? new Unanswered() : failure)),
      ),
    );
    return this.track(method, url, answer);
  }

  /** Who saves hears at once that the network has gone. */
  private disconnected(): Observable<never> {
    return this.context.AppHasConnectivity.pipe(
      filter((connectivity) => connectivity?.state === false),
      map(() => {
        throw new Unanswered();
      }),
    );
  }

  private track<T>(method: string, url: string, request: Observable<T>): Observable<T> {
    this.HandleMsg(`NS ${method} ${url}`);
    this.HandleHttpActivity(true);
    return request.pipe(
      takeUntil(HttpBaseService.cancelled),
      catchError((error: unknown) => this.HandleError(error)),
      finalize(() => this.HandleHttpActivity(false)),
    );
  }
}

function hasNoAnswer(failure: unknown): boolean {
  if (failure instanceof TimeoutError) return true;
  if (!(failure instanceof HttpErrorResponse)) return false;
  // A gateway that has heard nothing from the cloud, or nothing that makes sense, knows no more than the device.
  const { Unknown, BadGateway, GatewayTimeout } = HttpStatusCode;
  const { status } = failure;
  const isUnreadable = status >= 200 && status < 300;
  return isUnreadable || [Unknown, BadGateway, GatewayTimeout].includes(status);
}
