import type { PageTransition } from './page-options';

/** Where a page comes from, and where it leaves to when the user goes back. */
const outside = {
  fade: { opacity: 0 },
  slideLeft: { transform: 'translateX(100%)' },
  slideRight: { transform: 'translateX(-100%)' },
} satisfies Record<PageTransition['name'], Keyframe>;

const curves = { easeIn: 'ease-in', easeOut: 'ease-out', linear: 'linear' };

/** Runs until it is over or finished early; nothing of it stays on the element. */
export function playTransition(
  element: HTMLElement,
  transition: PageTransition | null,
  direction: 'in' | 'out',
): Animation | null {
  const still = matchMedia('(prefers-reduced-motion: reduce)').matches || document.hidden;
  if (!transition || still || !element.animate) return null;
  const { name, duration = 250, curve = 'easeIn' } = transition;
  const frames = [outside[name], { opacity: 1, transform: 'none' }];
  if (direction === 'out') frames.reverse();
  return element.animate(frames, { duration, easing: curves[curve] });
}
