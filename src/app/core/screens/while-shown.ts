import { inject, type Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { map, merge, NEVER, type Observable, of, startWith, switchMap } from 'rxjs';
import { PageLife } from '@app/platform';

/**
 * The newest value of a stream, heard only while the page is on screen. It is for what is shown; what happens, where
 * every word counts (commands, messages, choices), is subscribed to.
 */
export function whileShown<T>(stream: Observable<T>, initialValue: T): Signal<T> {
  const page = inject(PageLife, { optional: true });
  const shown = page
    ? merge(page.shown$.pipe(map(() => true)), page.hidden$.pipe(map(() => false))).pipe(
        startWith(page.shown),
      )
    : of(true);
  const heard = shown.pipe(switchMap((on) => (on ? stream : NEVER)));
  // Records change in place, so each word is news, also about the same record.
  return toSignal(heard, { initialValue, equal: () => false });
}
