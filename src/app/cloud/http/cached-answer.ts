import { ReplaySubject, Subscription } from 'rxjs';

/** The answers of one cached read; a new reader gets the last one at once. */
export class CachedAnswer extends ReplaySubject<unknown> {
  hasValue = false;
  download = Subscription.EMPTY;

  constructor() {
    super(1);
  }

  override next(value: unknown): void {
    this.hasValue = true;
    super.next(value);
  }
}
