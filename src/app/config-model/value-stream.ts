export interface Subscription {
  unsubscribe(): void;
}

type Listener<T> = (value: T) => void;

/** Tells whoever listens at the moment. Subscribing works as with the streams of the screens. */
export class Signal<T = void> {
  private readonly observers = new Set<{ next?: Listener<T>; complete?: () => void }>();
  protected isComplete = false;

  subscribe(observer: Listener<T> | { next?: Listener<T>; complete?: () => void }): Subscription {
    const entry = typeof observer === 'function' ? { next: observer } : { ...observer };
    if (this.isComplete) entry.complete?.();
    else this.observers.add(entry);
    return { unsubscribe: () => void this.observers.delete(entry) };
  }

  next(value: T): void {
    for (const { next } of [...this.observers]) next?.(value);
  }

  complete(): void {
    this.isComplete = true;
    const observers = [...this.observers];
    this.observers.clear();
    for (const { complete } of observers) complete?.();
  }
}

/** A signal that remembers its last value and hands it to each new listener. */
export class ValueStream<T> extends Signal<T> {
  constructor(private current: T) {
    super();
  }

  get value(): T {
    return this.current;
  }

  override subscribe(observer: Parameters<Signal<T>['subscribe']>[0]): Subscription {
    if (!this.isComplete)
      (typeof observer === 'function' ? observer : observer.next)?.(this.current);
    return super.subscribe(observer);
  }

  override next(value: T): void {
    if (this.isComplete) return;
    this.current = value;
    super.next(value);
  }
}
