import type { Locator, Page } from '@playwright/test';

export type Pointer = 'touch' | 'mouse';
export interface Point {
  x: number;
  y: number;
}

/** Milliseconds after which a finger that rests has been noticed, also on a busy machine. */
export const LONG_PRESS = 1000;

/** One finger or the mouse, put down, moved and lifted as a person does. */
export async function pointer(page: Page, kind: Pointer) {
  const { mouse } = page;
  if (kind === 'mouse') {
    return {
      down: ({ x, y }: Point) => Promise.all([mouse.move(x, y), mouse.down()]),
      move: ({ x, y }: Point) => mouse.move(x, y),
      up: () => mouse.up(),
    };
  }
  const browser = await page.context().newCDPSession(page);
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', touchPoints: Point[]) =>
    browser.send('Input.dispatchTouchEvent', { type, touchPoints });
  return {
    down: (point: Point) => send('touchStart', [point]),
    move: (point: Point) => send('touchMove', [point]),
    up: () => send('touchEnd', []),
  };
}

/** Throws a list up by a quick stroke. It rolls on for a second or so, and whoever waits for that comes too late. */
export async function flick(page: Page, { x, y }: Point): Promise<void> {
  const browser = await page.context().newCDPSession(page);
  const start = Date.now() / 1000;
  // Its speed is that of these times, however busy the machine is.
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', step: number) =>
    browser.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: type === 'touchEnd' ? [] : [{ x, y: y - 40 * step }],
      timestamp: start + 0.01 * step,
    });
  await Promise.all([
    send('touchStart', 0),
    ...[1, 2, 3, 4, 5].map((step) => send('touchMove', step)),
    send('touchEnd', 6),
  ]);
}

/** Whoever taps a page that still rolls only stops it. */
export async function stillness(element: Locator): Promise<void> {
  await element.evaluate(
    (node) =>
      new Promise<void>((done) => {
        let place = NaN;
        let since = 0;
        requestAnimationFrame(function look(now) {
          const { top } = node.getBoundingClientRect();
          if (top !== place) [place, since] = [top, now];
          if (now - since > 200) done();
          else requestAnimationFrame(look);
        });
      }),
  );
}

/** Drags over an element, from one point inside it to another. */
export async function drag(
  element: Locator,
  kind: Pointer,
  from: Point,
  to: Point,
  steps = 8,
): Promise<void> {
  await element.scrollIntoViewIfNeeded();
  const box = (await element.boundingBox())!;
  const at = (part: number) => ({
    x: box.x + from.x + (to.x - from.x) * part,
    y: box.y + from.y + (to.y - from.y) * part,
  });
  const finger = await pointer(element.page(), kind);
  await finger.down(at(0));
  for (let step = 1; step <= steps; step++) {
    await finger.move(at(step / steps));
    await element.page().waitForTimeout(16);
  }
  // Held still for a moment: what is thrown goes on by itself.
  if (kind === 'touch') await element.page().waitForTimeout(100);
  await finger.up();
}
