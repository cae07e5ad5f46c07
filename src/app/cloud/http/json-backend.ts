import {
  FetchBackend,
  HttpContextToken,
  HttpErrorResponse,
  type HttpEvent,
  HttpHeaders,
  type HttpRequest,
  HttpResponse,
} from '@angular/common/http';
import { inject, Injectable, NgZone } from '@angular/core';
import { Observable } from 'rxjs';

// eslint-disable-next-line @typescript-eslint/no-explicit-any -- what comes from outside is checked by who takes it
export type TakeMembers = (members: any[]) => void;

/** Gets the members of the answer's list while the rest is still arriving. The answer holds those that are left. */
export const OnMembers = new HttpContextToken<TakeMembers | undefined>(() => undefined);

/** In bytes. */
const BUFFER = 1 << 17;
/** In letters. */
const PORTION = 1 << 16;

/**
 * Reads long lists while they arrive, through one small buffer. The megabytes of a large fleet would hold a phone up for
 * half a second if it put them together first.
 */
@Injectable()
export class JsonBackend extends FetchBackend {
  private readonly zone = inject(NgZone);

  override handle(request: HttpRequest<unknown>): Observable<HttpEvent<unknown>> {
    if (request.responseType !== 'json') return super.handle(request);
    return new Observable((caller) => {
      const aborter = new AbortController();
      const answer = this.zone.runOutsideAngular(() => load(request, aborter.signal));
      answer.then(
        (response) => {
          caller.next(response);
          caller.complete();
        },
        (failure) => caller.error(failure),
      );
      return () => aborter.abort();
    });
  }
}

async function load(
  request: HttpRequest<unknown>,
  signal: AbortSignal,
): Promise<HttpResponse<unknown>> {
  const { headers, method, urlWithParams: url } = request;
  const sent = headers.keys().map((name) => [name, headers.getAll(name)!.join(',')]);
  const init = { method, headers: Object.fromEntries(sent), body: request.serializeBody(), signal };
  let answer: Response;
  let text: string;
  try {
    answer = await fetch(url, init);
    const take = request.context.get(OnMembers);
    text = await (take ? read(answer, take) : answer.text());
  } catch (error) {
    throw new HttpErrorResponse({ error, url });
  }
  const { ok, status, statusText } = answer;
  const about = { status, statusText, headers: new HttpHeaders(answer.headers), url };
  let body: unknown;
  try {
    body = text ? JSON.parse(text) : null;
  } catch (error) {
    // A gateway refuses with a page of its own.
    throw new HttpErrorResponse({ ...about, error: ok ? error : text });
  }
  if (!ok) throw new HttpErrorResponse({ ...about, error: body });
  return new HttpResponse({ ...about, body });
}

/** Gives the text without the members that have been taken. */
async function read({ body, ok }: Response, take: TakeMembers): Promise<string> {
  if (!body) return '';
  const reader = readerOf(body);
  const decoder = new TextDecoder();
  let buffer = new ArrayBuffer(BUFFER);
  let text = '';
  for (;;) {
    const { done, value } = await reader.read(new Uint8Array(buffer));
    if (done) return text + decoder.decode();
    text += decoder.decode(value, { stream: true });
    buffer = value.buffer;
    if (ok && text.length > PORTION) text = handOn(text, take);
  }
}

/** Safari can't fill a buffer again: it gives a new one each time, whatever it is asked. */
function readerOf(stream: ReadableStream<Uint8Array<ArrayBuffer>>): ReadableStreamBYOBReader {
  try {
    return stream.getReader({ mode: 'byob' });
  } catch {
    return stream.getReader() as unknown as ReadableStreamBYOBReader;
  }
}

/** What can be parsed as a list that ends here, ends here: then all these members are whole. */
function handOn(text: string, take: TakeMembers): string {
  const start = text.indexOf('[') + 1;
  const end = text.lastIndexOf('},{') + 1;
  if (!start || end <= start) return text;
  let members: unknown[];
  try {
    members = JSON.parse(`[${text.slice(start, end)}]`) as unknown[];
  } catch {
    return text;
  }
  take(members);
  return text.slice(0, start) + text.slice(end + 1);
}
