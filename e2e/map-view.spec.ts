import type { Page } from '@playwright/test';
import { pointer } from './support/gestures';
import { shown } from './support/screen';
import { expect, test } from './support/test';

// Without a graphics card each frame takes its time, on a busy machine seconds.
test.describe.configure({ timeout: 120_000 });

const marker = (page: Page, place: number) => shown(page).locator('.maplibregl-marker').nth(place);
const heard = (page: Page) => shown(page).locator('output');

/** The colours at some places of the page, each as #rrggbb. */
async function colorsAt(page: Page, places: [x: number, y: number][]): Promise<string[]> {
  const picture = (await page.screenshot({ scale: 'css' })).toString('base64');
  return page.evaluate(
    async ({ data, places }) => {
      const image = await createImageBitmap(await (await fetch(data)).blob());
      const context = new OffscreenCanvas(image.width, image.height).getContext('2d')!;
      context.drawImage(image, 0, 0);
      return places.map(([x, y]) => {
        const [red, green, blue] = context.getImageData(x, y, 1, 1).data;
        return `#${((red << 16) | (green << 8) | blue).toString(16).padStart(6, '0')}`;
      });
    },
    { data: `data:image/png;base64,${picture}`, places },
  );
}

test('a map draws lines and dots in their colours, where they belong', async ({ page }) => {
  await page.goto('/gallery/map');
  await expect(marker(page, 2)).toBeVisible();
  const { width, height } = (await shown(page).locator('canvas').boundingBox())!;
  // The lawn is 40 metres wide, with a margin at both sides.
  const metre = (width - 40) / 40;
  const at = (east: number, north: number, right = 0): [number, number] => [
    width / 2 + east * metre + right,
    height / 2 - north * metre,
  ];
  const isDrawn = () =>
    expect
      .poll(() =>
        colorsAt(page, [
          at(-20, 0),
          at(0, 15),
          // A dash and the gap behind it, each four times as long as the line is wide.
          at(-15, -8, 6),
          at(14, 8),
          at(14, 8, 7),
        ]),
      )
      .toEqual(['#ce6c6c', '#ce6c6c', '#000000', '#198e4e', '#ffffff']);
  await isDrawn();
  const [gap] = await colorsAt(page, [at(-15, -8, 18)]);
  expect(gap).not.toBe('#000000');
  const ground = async () => (await colorsAt(page, [at(0, 18)]))[0];
  const bare = '#dfe5dc';
  await expect.poll(ground).not.toBe(bare);

  const errors: string[] = [];
  page.on('console', (line) => line.type() === 'error' && errors.push(line.text()));
  page.on('pageerror', ({ message }) => errors.push(message));
  // Phones take the graphics card away from an application in the background.
  await shown(page)
    .locator('canvas')
    .evaluate(async (canvas: HTMLCanvasElement) => {
      const card = canvas.getContext('webgl2')!.getExtension('WEBGL_lose_context')!;
      const lost = new Promise((resolve) => canvas.addEventListener('webglcontextlost', resolve));
      card.loseContext();
      await lost;
      // An application that wakes up may hear of its network first.
      dispatchEvent(new Event('online'));
      document.querySelector<HTMLElement>('sample-map > button')!.click();
      await new Promise((resolve) => setTimeout(resolve));
      const back = new Promise((resolve) =>
        canvas.addEventListener('webglcontextrestored', resolve),
      );
      card.restoreContext();
      await back;
    });
  await expect.poll(ground).toBe(bare);
  await page.getByRole('button', { name: 'Ground' }).click();
  await expect.poll(ground).not.toBe(bare);
  await isDrawn();
  expect(errors).toEqual([]);
});

test('a map shows text as text, and tells what is tapped and dragged', async ({ page }) => {
  await page.goto('/gallery/map');
  const window = page.locator('.maplibregl-popup');
  await marker(page, 2).click();
  await expect(heard(page)).toHaveText('tap pin');
  await expect(window).toContainText('Start <b>here</b>');
  await expect(window).toContainText('<img src=x onerror=alert(1)>');
  await expect(window.locator('img, b')).toHaveCount(0);

  const { width, height } = (await shown(page).locator('canvas').boundingBox())!;
  await page.mouse.click(width / 2, height / 2 + 8);
  await expect(heard(page)).toHaveText('tap lawn');
  await expect(window).toHaveCount(0);
  await page.mouse.click(width / 2, 40);
  await expect(heard(page)).toHaveText('map');

  // A dot has no element of its own: the map is 40 metres wide, with a margin at both sides.
  const metre = (width - 40) / 40;
  const dot = { x: width / 2 + 14 * metre, y: height / 2 - 8 * metre };
  await page.mouse.click(dot.x, dot.y);
  await expect(heard(page)).toHaveText('tap dot');
  await page.mouse.move(dot.x, dot.y);
  await page.mouse.down();
  await page.mouse.move(dot.x - 40, dot.y, { steps: 4 });
  await page.mouse.up();
  await expect(heard(page)).toHaveText(/^dragged dot to (9|10)$/);
  await page.mouse.click(width / 2, 40);

  // Let go of beside the map, it doesn't cling to the mouse that comes back.
  await page.mouse.move(dot.x - 40, dot.y);
  await page.mouse.down();
  await page.mouse.move(dot.x, dot.y, { steps: 4 });
  await page.mouse.move(dot.x, height + 10);
  await page.mouse.up();
  await page.mouse.move(width / 2, height / 2, { steps: 4 });
  await expect(heard(page)).toHaveText(/^dragged dot to 1[345]$/);
  await page.mouse.click(width / 2, 40);

  // The captured point may be moved, the arrow of the robot may not.
  for (const place of [0, 1]) {
    const { x, y, width, height } = (await marker(page, place).boundingBox())!;
    await page.mouse.move(x + width / 2, y + height / 2);
    await page.mouse.down();
    await page.mouse.move(x + width / 2 + 30, y + height / 2 + 10, { steps: 4 });
    await page.mouse.up();
    await expect(heard(page)).toHaveText(place ? /^dragged 0 to [1-9]/ : 'map');
  }
});

test('a finger that moves the map takes no dot along, unless it has rested there', async ({
  page,
}) => {
  await page.goto('/gallery/map');
  await marker(page, 2).waitFor();
  const { width, height } = (await shown(page).locator('canvas').boundingBox())!;
  const metre = (width - 40) / 40;
  const finger = await pointer(page, 'touch');
  const pinAt = async () => (await marker(page, 2).boundingBox())!.x;
  /** To the right, from beside the dot; answers how far the map has come along. */
  const push = async (dot: number, rest = 0) => {
    const before = await pinAt();
    const from = { x: width / 2 + dot * metre + 11, y: height / 2 - 8 * metre };
    await finger.down(from);
    if (rest) await page.waitForTimeout(rest);
    for (const way of [20, 30, 40]) await finger.move({ x: from.x + way, y: from.y });
    // What is thrown goes on by itself.
    await page.waitForTimeout(200);
    await finger.up();
    await page.waitForTimeout(200);
    return (await pinAt()) - before;
  };
  expect(await push(-14, 900)).toBe(0);
  await expect(heard(page)).toHaveText(/^dragged held to -[89]$/);
  const told = await heard(page).innerText();
  expect(await push(51 / metre - 14)).toBeGreaterThan(10);
  await expect(heard(page)).toHaveText(told);
});

test('a map without a network shows what is drawn, and the ground when the network is back', async ({
  page,
  simulator,
}) => {
  await simulator.answer('/tiles/', { status: 503 });
  await page.goto('/gallery/map');
  await expect(marker(page, 2)).toBeVisible();
  await simulator.heal('/tiles/');
  const tile = page.waitForResponse((answer) => answer.url().includes('/tiles/') && answer.ok());
  await page.context().setOffline(true);
  await page.context().setOffline(false);
  await tile;
});
