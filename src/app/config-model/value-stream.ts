/**
 * Hands values from one sender to its listeners, at once and in the order in which they
 * subscribed. A listener is a plain function or an object with next and complete; both are brought
 * into the same form before they are kept. Completion is final: the listeners are told and let go,
 * and who subscribes later hears only that it is over.
 */
export interface Subscription {
  unsubscribe(): void;
}

interface Observer<T> {
  next?(value: T): void;
  complete?(): void;
}

/**
 * Tells whoever listens at the moment. `new Observable((observer) => signal.subscribe(observer))`
 * makes a stream for the screens of it.
 */
export class Signal<T = void> {
  private readonly subscriptions = new Set<{ observer: Observer<T> }>();
  protected isComplete = false;

  subscribe(listener: Observer<T> | ((value: T) => void)): Subscription {
    const subscription = { observer: observerOf(listener) };
    if (this.isComplete) subscription.observer.complete?.();
    else this.subscriptions.add(subscription);
    return { unsubscribe: () => void this.subscriptions.delete(subscription) };
  }

  next(value: T): void {
    // Runs over a copy, so a listener may subscribe or unsubscribe while it is being called.
    for (const { observer } of [...this.subscriptions]) observer.next?.(value);
  }

  complete(): void {
    this.isComplete = true;
    const subscriptions = [...this.subscriptions];
    this.subscriptions.clear();
    for (const { observer } of subscriptions) observer.complete?.();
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

  override subscribe(listener: Observer<T> | ((value: T) => void)): Subscription {
    if (!this.isComplete) observerOf(listener).next?.(this.current);
    return super.subscribe(listener);
  }

  override next(value: T): void {
    // Without this, value would still change after the end, with nobody told.
    if (this.isComplete) return;
    this.current = value;
    super.next(value);
  }
}

const observerOf = <T>(listener: Observer<T> | ((value: T) => void)): Observer<T> =>
  typeof listener === 'function' ? { next: listener } : listener;
