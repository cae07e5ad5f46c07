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
  let drawn = false;
  afterRenderEffect(() => {
    const next = level();
    // The first move begins with the next frame; nothing may be seen of a bar before.
    if (!drawn) draw(0);
    drawn = true;
    zone.runOutsideAngular(() => levels.next(next));
  });
  inject(DestroyRef).onDestroy(() => moves.unsubscribe());
}
