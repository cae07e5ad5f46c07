import type { Locator, Page } from '@playwright/test';
import { drag, pointer } from './support/gestures';
import { expect, test } from './support/test';

const row = 40;

async function open(page: Page, section: string, id: string): Promise<Locator> {
  await page.goto(`/gallery/${section}`);
  const sample = page.locator(`app-sample#${id}`);
  await sample.scrollIntoViewIfNeeded();
  // The wheel has just turned to its entry; whoever taps one that turns only stops it.
  await page.waitForTimeout(250);
  return sample;
}

/** Puts a finger or the mouse on the entry so many rows below the window, and lifts it. */
async function tap(wheel: Locator, kind: 'touch' | 'mouse', rows: number): Promise<void> {
  const box = (await wheel.boundingBox())!;
  const finger = await pointer(wheel.page(), kind);
  await finger.down({ x: box.x + box.width / 2, y: box.y + box.height / 2 + rows * row });
  await finger.up();
}

for (const kind of ['touch', 'mouse'] as const) {
  test(`a wheel turns to the entry that was tapped, and follows a drag, by ${kind}`, async ({
    page,
  }) => {
    const sample = await open(page, 'wheel', 'languages');
    const wheel = sample.getByRole('slider');
    const value = sample.locator('output');
    await tap(wheel, kind, 1);
    await expect(value).toHaveText('4');
    // Two quick taps are two steps, although the wheel is still on its way.
    await tap(wheel, kind, -1);
    await tap(wheel, kind, -1);
    await expect(value).toHaveText('2');
    await expect(wheel.locator('.item').nth(2)).toBeInViewport();
    await drag(wheel, kind, { x: 60, y: 100 }, { x: 60, y: 100 + row + 16 }, 12);
    await expect(value).toHaveText('1');
    // Whoever turns it there and back has not tapped the row below. The browser keeps the first bit of a finger's way
    // to itself, so the wheel may come to rest a row above.
    const finger = await pointer(page, kind);
    const { x, y } = (await wheel.boundingBox())!;
    const at = (rows: number) => ({ x: x + 60, y: y + 100 + rows * row });
    await finger.down(at(1));
    for (const rows of [0.5, 0, 0.5, 1]) await finger.move(at(rows));
    // What is thrown goes on by itself.
    await page.waitForTimeout(100);
    await finger.up();
    await page.waitForTimeout(400);
    await expect(value).toHaveText(kind === 'touch' ? /^[01]$/ : '1');
  });

  test(`a time changes by a tap on a neighbour, by ${kind}`, async ({ page }) => {
    const sample = await open(page, 'time-picker', 'minutes');
    await tap(sample.getByRole('slider', { name: 'hour' }), kind, 1);
    await expect(sample.locator('output')).toHaveText('190');
  });
}

test('a wheel is one stop for the Tab key and turns by keys and by the mouse wheel', async ({
  page,
}) => {
  const sample = await open(page, 'wheel', 'languages');
  const wheel = sample.getByRole('slider');
  const value = sample.locator('output');
  await wheel.click();
  await expect(wheel).toBeFocused();
  await page.keyboard.press('End');
  await expect(value).toHaveText('5');
  await page.keyboard.press('PageUp');
  await expect(value).toHaveText('0');
  await page.waitForTimeout(600);
  await page.mouse.wheel(0, 2 * row);
  await expect(value).toHaveText('2');
  await page.keyboard.press('Tab');
  await expect(page.getByRole('slider', { name: 'Year' })).toBeFocused();
  // Behind it there is only the locked one.
  await page.keyboard.press('Tab');
  await expect(page.locator('app-wheel :focus, app-wheel:focus')).toHaveCount(0);
});

for (const [section, told] of [
  ['wheel', '3'],
  ['time-picker', null],
] as const) {
  test(`a locked ${section} stays as it is, whatever is tried`, async ({ page }) => {
    const sample = await open(page, section, 'locked');
    const wheel = sample.getByRole('slider').first();
    const place = () => wheel.locator('.list').evaluate((list) => list.scrollTop);
    const before = await place();
    for (const kind of ['touch', 'mouse'] as const) {
      await tap(wheel, kind, 1);
      await drag(wheel, kind, { x: 20, y: 60 }, { x: 20, y: 100 });
    }
    await page.mouse.wheel(0, row);
    for (const target of [wheel, wheel.locator('.list')]) {
      await target.evaluate((element: HTMLElement) => element.focus());
      for (const key of ['ArrowDown', 'End', 'PageUp']) await page.keyboard.press(key);
    }
    await page.waitForTimeout(400);
    expect(await place()).toBe(before);
    if (told) await expect(sample.locator('output')).toHaveText(told);
    else await expect(sample.locator('output')).toHaveCount(0);
  });
}
