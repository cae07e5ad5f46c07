import { Injectable } from '@angular/core';

/** Where the element shall get to; what is left out stays as it is. Lengths in pixels, angles in degrees. */
export interface AnimationTarget {
  x?: number;
  y?: number;
  scale?: number;
  rotate?: number;
  opacity?: number;
  height?: number;
}

/** Milliseconds; the curve as style sheets write it. */
export interface AnimationTiming {
  duration: number;
  delay?: number;
  curve?: string;
}

/** Moves elements. The new state is theirs from the first moment on, so nothing can leave them half-way. */
@Injectable({ providedIn: 'root' })
export class Animations {
  /** Settles when the time is over, also for an element that is gone, a hidden window and reduced motion. */
  play(
    element: HTMLElement,
    target: AnimationTarget,
    { duration, delay = 0, curve = 'ease-in-out' }: AnimationTiming,
  ): Promise<void> {
    const still = !element.animate || matchMedia('(prefers-reduced-motion: reduce)').matches;
    const time = still ? 0 : duration;
    for (const [property, value] of Object.entries(stylesOf(element, target))) {
      const id = `play-${property}`;
      const before = getComputedStyle(element).getPropertyValue(property);
      element.style.setProperty(property, value);
      if (!element.animate) continue;
      for (const running of element.getAnimations()) if (running.id === id) running.cancel();
      if (time + delay === 0) continue;
      element.animate(
        { [property]: [before, value] },
        { id, duration: time, delay, easing: curve, fill: 'backwards' },
      );
    }
    if (time + delay === 0) return Promise.resolve();
    return new Promise((resolve) => setTimeout(resolve, time + delay));
  }
}

function stylesOf(element: HTMLElement, target: AnimationTarget): Record<string, string> {
  const { x, y, scale, rotate, opacity, height } = target;
  const styles: Record<string, string> = {};
  if (x !== undefined || y !== undefined) {
    const [left = '0px', top = '0px'] = element.style.translate.split(' ').filter(Boolean);
    styles['translate'] =
      `${x === undefined ? left : `${x}px`} ${y === undefined ? top : `${y}px`}`;
  }
  if (scale !== undefined) styles['scale'] = `${scale}`;
  if (rotate !== undefined) styles['rotate'] = `${rotate}deg`;
  if (opacity !== undefined) styles['opacity'] = `${opacity}`;
  if (height !== undefined) styles['height'] = `${height}px`;
  return styles;
}
