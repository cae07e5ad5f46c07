import {
  FetchBackend,
  HttpErrorResponse,
  type HttpEvent,
  type HttpRequest,
  HttpResponse,
  type HttpResponseBase,
} from '@angular/common/http';
import { Injectable } from '@angular/core';
import { catchError, map, type Observable } from 'rxjs';

/** In bytes. */
const PORTION = 1 << 16;

/**
 * Reads JSON in portions. For the megabytes of a large fleet, a browser takes several times as long when it has to make
 * one text of them at once.
 */
@Injectable()
export class JsonBackend extends FetchBackend {
  override handle(request: HttpRequest<unknown>): Observable<HttpEvent<unknown>> {
    if (request.responseType !== 'json') return super.handle(request);
    return super.handle(request.clone({ responseType: 'arraybuffer' })).pipe(
      map((event) => {
        if (!(event instanceof HttpResponse)) return event;
        const text = textOf(event.body);
        try {
          return event.clone({ body: text ? JSON.parse(text) : null });
        } catch (error) {
          throw failureOf(event, error);
        }
      }),
      catchError((failure: HttpErrorResponse) => {
        if (!(failure.error instanceof ArrayBuffer)) throw failure;
        // A gateway refuses with a page of its own.
        const text = textOf(failure.error);
        let error: unknown = text || null;
        try {
          error = JSON.parse(text);
        } catch {}
        throw failureOf(failure, error);
      }),
    );
  }
}

const failureOf = (answer: HttpResponseBase, error: unknown) =>
  new HttpErrorResponse({ ...answer, url: answer.url ?? undefined, error });

function textOf(bytes: ArrayBuffer | null): string {
  const decoder = new TextDecoder();
  let text = '';
  for (let at = 0; at < (bytes?.byteLength ?? 0); at += PORTION)
    text += decoder.decode(bytes!.slice(at, at + PORTION), { stream: true });
  return text;
}
