import { slop, type TouchPoint } from '@app/platform';
import type { AreaDay } from './area-day';
import { endOfDay } from './periods';

/** What the finger does that is followed on the week. "tap" is one that is lifted without having moved. */
export interface DayTouch {
  phase: 'down' | 'move' | 'hold' | 'tap' | 'up' | 'cancel';
  /** Where it was put down. */
  day: AreaDay;
  /** Where it is, in minutes after midnight; beyond the day while a drag goes on outside. */
  time: number;
  mouse?: boolean;
  /** From the left edge of the screen. */
  x: number;
  column: Pick<DOMRect, 'left' | 'top' | 'width' | 'height'>;
}

/**
 * Follows one finger on the week, from where it was put down. Others do nothing; one that comes before the first has
 * moved makes a pinch of both, which is meant for no period.
 */
export class WeekTouch {
  private held: { column: number; x: number; y: number; moved: boolean } | null = null;

  /** Null when it concerns nobody. The columns stand side by side from the left edge of the box. */
  follow(
    { phase, fingers, mouse, x, y }: TouchPoint,
    columns: readonly AreaDay[],
    box: DOMRect,
  ): DayTouch | null {
    if (phase === 'down') {
      const column = Math.floor((x / box.width) * columns.length);
      const isAlone = fingers === 1 && column in columns;
      this.held = isAlone ? { column, x, y, moved: false } : null;
    }
    const { held } = this;
    if (!held) return null;
    if (phase === 'move') held.moved ||= Math.hypot(x - held.x, y - held.y) >= slop;
    if ((phase === 'move' && !held.moved) || (phase === 'fingers' && held.moved)) return null;
    if (phase === 'fingers' || phase === 'up' || phase === 'cancel') this.held = null;
    const width = box.width / columns.length;
    const left = box.left + held.column * width;
    return {
      phase: phase === 'fingers' ? 'cancel' : phase === 'up' && !held.moved ? 'tap' : phase,
      day: columns[held.column],
      time: (endOfDay * y) / box.height,
      mouse,
      x: box.left + x,
      column: { left, top: box.top, width, height: box.height },
    };
  }
}
