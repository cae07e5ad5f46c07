import type { Page } from '@playwright/test';
import { shown } from './support/screen';
import { expect, test } from './support/test';

// Without a graphics card each frame takes its time, on a busy machine seconds.
test.describe.configure({ timeout: 120_000 });

const marker = (page: Page, place: number) => shown(page).locator('.maplibregl-marker').nth(place);
const heard = (page: Page) => shown(page).locator('output');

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
