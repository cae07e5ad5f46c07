import { afterRenderEffect, DestroyRef, inject, NgZone, type Signal } from '@angular/core';
import { Subject } from 'rxjs';
import { tween } from '@app/core';

/**
 * Draws each new level by moving there in half a second. The steps come with every frame and Angular hears of none:
 * `draw` writes to the elements.
 */
export function drawSmoothly(level: Signal<number>, draw: (level: number) => void): void {
  const zone = inject(NgZone);
  const levels = new Subject<number>();
  const moves = tween(levels).subscribe(draw);
  afterRenderEffect(() => {
    const next = level();
    zone.runOutsideAngular(() => levels.next(next));
  });
  inject(DestroyRef).onDestroy(() => moves.unsubscribe());
}
