import { type Observable, type Subscription, tap } from 'rxjs';

/** Of each kind only the latest request counts: an earlier one can neither draw nor complain any more. */
export class LatestRequests<Kind extends string> {
  private readonly requests = new Map<Kind, Subscription>();
  /** What is wanted and hasn't come yet, with the way to ask for it once more. */
  private readonly wanted = new Map<Kind, () => void>();

  constructor(
    private readonly failed: (kind: Kind, error: unknown) => void,
    /** One of them has come to an end, whichever. */
    private readonly ended = () => {},
  ) {}

  /** From now on, until it has come or is dropped. Whoever can't ask now, or fails, may do so later. */
  want(kind: Kind, ask: () => void): void {
    this.wanted.set(kind, ask);
  }

  /** Asks for what is still wanted of these kinds, and isn't on its way. */
  askAgain(...kinds: Kind[]): void {
    for (const kind of kinds) if (this.isMissing(kind)) this.wanted.get(kind)!();
  }

  /** An answer that `done` can't make sense of is a failure, too. */
  ask<T>(
    kind: Kind,
    request: Observable<T>,
    done: (answer: T) => void,
    failed = (error: unknown) => this.failed(kind, error),
  ): void {
    this.requests.get(kind)?.unsubscribe();
    const answered = (answer: T) => {
      done(answer);
      this.wanted.delete(kind);
    };
    const asked = request.pipe(tap(answered)).subscribe({ error: failed });
    this.requests.set(kind, asked);
    asked.add(this.ended);
  }

  /** Nobody wants it any more. */
  drop(kind: Kind): void {
    this.requests.get(kind)?.unsubscribe();
    this.wanted.delete(kind);
  }

  isAsking(...kinds: Kind[]): boolean {
    return kinds.some((kind) => this.requests.get(kind)?.closed === false);
  }

  /** It hasn't come yet. */
  isWanted(kind: Kind): boolean {
    return this.wanted.has(kind);
  }

  /** It has failed, or could not be asked for. */
  isMissing(kind: Kind): boolean {
    return this.isWanted(kind) && !this.isAsking(kind);
  }

  /** Nobody looks at the answers; who comes back may ask again for what is wanted still. */
  end(): void {
    for (const request of this.requests.values()) request.unsubscribe();
  }
}
