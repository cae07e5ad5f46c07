import {
  afterRenderEffect,
  DestroyRef,
  inject,
  NgZone,
  type Signal,
  untracked,
} from '@angular/core';
import { Subject } from 'rxjs';
import { tween } from '@app/core';

/**
 * Draws each new level by moving there in half a second. The steps come with every frame and Angular hears of none:
 * `draw` writes to the elements.
 */
export function drawSmoothly(level: Signal<number>, draw: (level: number) => void): void {
  const zone = inject(NgZone);
  const levels = new Subject<number>();
  let drawn = 0;
  const moves = tween(levels).subscribe((next) => draw((drawn = next)));
  // Also what has changed beside the level: another unit, another length, elements that are new.
  afterRenderEffect(() => draw(drawn));
  afterRenderEffect(() => {
    const next = level();
    zone.runOutsideAngular(() => untracked(() => levels.next(next)));
  });
  inject(DestroyRef).onDestroy(() => moves.unsubscribe());
}
