import { type Observable, type Subscription, tap } from 'rxjs';

/** Of each kind only the latest request counts: an earlier one can neither draw nor complain any more. */
export class LatestRequests<Kind extends string> {
  private readonly requests = new Map<Kind, Subscription>();

  constructor(private readonly failed: (kind: Kind, error: unknown) => void) {}

  /** An answer that `done` can't make sense of is a failure, too. */
  ask<T>(
    kind: Kind,
    request: Observable<T>,
    done: (answer: T) => void,
    failed = (error: unknown) => this.failed(kind, error),
  ): void {
    this.drop(kind);
    this.requests.set(kind, request.pipe(tap(done)).subscribe({ error: failed }));
  }

  /** Nobody wants its answer any more. */
  drop(kind: Kind): void {
    this.requests.get(kind)?.unsubscribe();
  }

  isAsking(...kinds: Kind[]): boolean {
    return kinds.some((kind) => this.requests.get(kind)?.closed === false);
  }

  end(): void {
    for (const request of this.requests.values()) request.unsubscribe();
  }
}
