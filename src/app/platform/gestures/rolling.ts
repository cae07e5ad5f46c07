import { DOCUMENT, inject, Injectable, NgZone } from '@angular/core';
import { distance, slop } from './press';

/** A list that has scrolled so recently still rolls, in milliseconds. */
const still = 120;
/** A throw goes on after it, however late a busy phone draws the next frame. */
const patience = 500;

interface Roll {
  /** When a finger has scrolled the list last, or its throw. */
  last: number;
  /** What scrolls the list later is the page. */
  until: number;
}

/**
 * Knows the lists that roll because a finger has thrown them. Whoever touches one stops it, and means nothing else:
 * neither a tap nor a drag.
 */
@Injectable({ providedIn: 'root' })
export class RollingLists {
  private readonly rolls = new WeakMap<EventTarget, Roll>();

  constructor() {
    const document = inject(DOCUMENT);
    inject(NgZone).runOutsideAngular(() =>
      document.addEventListener('touchstart', (event) => this.follow(event), {
        capture: true,
        passive: true,
      }),
    );
  }

  /** Whether the touch only stops a list around the element; by default around what was touched. */
  isStoppedBy(touch: PointerEvent | TouchEvent, element?: Element): boolean {
    if ('pointerType' in touch && touch.pointerType === 'mouse') return false;
    const path = touch.composedPath();
    return path
      .slice(element ? path.indexOf(element) : 0)
      .some((list) => touch.timeStamp - (this.rolls.get(list)?.last ?? -Infinity) < still);
  }

  /** Touch events tell of the finger to its end: pointer events end where the browser begins to scroll. */
  private follow(touch: TouchEvent): void {
    const [start] = touch.changedTouches;
    const path = touch.composedPath();
    const rolls = path.map((element) => this.rollOf(element));
    for (const roll of rolls) roll.until = Infinity;

    let hasMoved = false;
    const move = ({ changedTouches: [finger] }: TouchEvent) =>
      (hasMoved ||= distance(start, finger) > slop);
    const lift = (event: TouchEvent) => {
      end.abort();
      move(event);
      // Who hasn't moved has scrolled nothing: that was the page.
      const left = hasMoved ? { until: event.timeStamp + patience } : { last: -Infinity, until: 0 };
      for (const roll of rolls) Object.assign(roll, left);
    };
    const end = new AbortController();
    const options = { signal: end.signal, passive: true };
    // The touched element hears of it even when the list has replaced it meanwhile.
    const [element] = path as HTMLElement[];
    element.addEventListener('touchmove', move, options);
    element.addEventListener('touchend', lift, options);
    element.addEventListener('touchcancel', lift, options);
  }

  /** Each element is listened to: what scrolls inside a shadow root is heard only there. */
  private rollOf(list: EventTarget): Roll {
    const known = this.rolls.get(list);
    if (known) return known;
    const roll: Roll = { last: -Infinity, until: 0 };
    const scroll = ({ timeStamp }: Event) => {
      if (timeStamp > roll.until) return;
      roll.last = timeStamp;
      roll.until = Math.max(roll.until, timeStamp + patience);
    };
    list.addEventListener('scroll', scroll, { passive: true });
    this.rolls.set(list, roll);
    return roll;
  }
}
