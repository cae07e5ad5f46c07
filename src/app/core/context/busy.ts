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
