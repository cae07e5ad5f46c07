/** One request as the cloud received it, and how it answered. */
export interface LoggedRequest {
  /** When it arrived, in ms since 1970. */
  readonly time: number;
  readonly method: string;
  /** Path and query as sent. */
  readonly url: string;
  readonly headers: Record<string, string | string[] | undefined>;
  body?: unknown;
  /** Missing while the request runs, and for good when its connection was cut. */
  status?: number;
  duration?: number;
}

const LINES_KEPT = 2000;

/** The last requests, oldest first. */
export class RequestLog {
  private entries: LoggedRequest[] = [];

  add(request: LoggedRequest): void {
    this.entries.push(request);
    if (this.entries.length > LINES_KEPT) this.entries.shift();
  }

  /** `wanted` is a part of "METHOD /path?query". */
  list(wanted = ''): LoggedRequest[] {
    return this.entries.filter(({ method, url }) => `${method} ${url}`.includes(wanted));
  }

  clear(): void {
    this.entries = [];
  }
}
