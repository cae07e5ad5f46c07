import type { BehaviorSubject } from 'rxjs';

/**
 * What `ApplicationContext.IsBusy` carries: a text is a caption; `cancelable` is called when the user cancels;
 * `showSimpleLoader` only changes the look of the overlay.
 */
export type BusyState =
  | boolean
  | string
  | null
  | undefined
  | { showSimpleLoader: boolean }
  | { text: string; cancelable: () => void };

/** Whether the state keeps the user waiting; a mere change of look does not. */
export function isBlocking(state: BusyState): boolean {
  return !!state && !(typeof state === 'object' && 'showSimpleLoader' in state);
}

/**
 * Keeps the user waiting until the function that it gives back is called. Any other request that fails, and the network
 * when it is back, uncover the screen: a second tap would then send the same thing again.
 */
export function keepWaiting(busy: BehaviorSubject<BusyState>, state: BusyState): () => void {
  busy.next(state);
  const wait = busy.subscribe((now) => {
    if (!isBlocking(now)) busy.next(state);
  });
  return () => {
    wait.unsubscribe();
    // The download of the fleet may still be on, with a caption of its own.
    if (busy.value === state) busy.next(false);
  };
}
