/*
 * Runs `play` on a paragraph with fake timers and a stubbed `animate`, so nothing really moves:
 * the tests look at the styles, the cancelled animations and the moment when the promise settles.
 */
import { TestBed } from '@angular/core/testing';
import { Animations } from './animations';

describe('Animations', () => {
  let element: HTMLElement;
  let settled: boolean;

  beforeEach(() => {
    vi.useFakeTimers();
    element = document.body.appendChild(document.createElement('p'));
    settled = false;
  });
  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllGlobals();
  });

  /** A browser that animates, as far as this application can tell. */
  function animate(target: object, timing = { duration: 200, delay: 50 }) {
    // Without an `animate` function, `play` would count the duration as 0 and settle after the
    // delay alone.
    element.animate = vi.fn();
    element.getAnimations = () => [];
    void TestBed.inject(Animations)
      .play(element, target, timing)
      .then(() => (settled = true));
  }

  it('settles in time, also when the element is gone', async () => {
    animate({ opacity: 0, x: 10 });
    element.remove();
    // 200 ms of duration and 50 ms of delay make 250: still pending at 249, settled one later.
    await vi.advanceTimersByTimeAsync(249);
    expect(settled).toBe(false);
    await vi.advanceTimersByTimeAsync(1);
    expect(settled).toBe(true);
    expect(element.style.opacity).toBe('0');
  });

  it('leaves nothing under way to a place that is no longer wanted', () => {
    animate({ x: 10 });
    const cancel = vi.fn();
    // `x` ends up in the style `translate`, hence the id. The old animation is cancelled even
    // though the new move, which takes no time, starts none.
    element.getAnimations = () => [{ id: 'play-translate', cancel }] as never;
    void TestBed.inject(Animations).play(element, { x: 50 }, { duration: 0 });
    expect(cancel).toHaveBeenCalled();
    expect(element.style.translate).toContain('50px');
  });

  it('takes no time for people who want no motion, and still waits for its turn', async () => {
    vi.stubGlobal('matchMedia', () => ({ matches: true }));
    animate({ opacity: 0 });
    await vi.advanceTimersByTimeAsync(50);
    expect(settled).toBe(true);
  });
});
