/*
 * Opens the samples and modals of the gallery and judges from screenshots whether they draw
 * anything. Both tests measure areas in the page and hand them to `blankOnes`, which returns the
 * names of the blank ones. The names are gathered over the whole run and compared with an empty
 * list at the end, so one failure reports all blank samples together.
 */
import type { Page } from '@playwright/test';
import { expect, test } from './support/test';

/**
 * Position and size are relative to the viewport, as is the screenshot. They are used as picture
 * pixels, so one CSS pixel has to be one pixel of the picture.
 */
interface Area {
  name: string;
  x: number;
  y: number;
  width: number;
  height: number;
}

/** The areas of the screen in which nothing is to be seen. What is drawn counts, not what the elements say that they are. */
async function blankOnes(page: Page, areas: Area[]): Promise<string[]> {
  // Arguments for the page have to be serialisable, so the picture travels as text and is turned
  // back into bytes there.
  const picture = (await page.screenshot()).toString('base64');
  return page.evaluate(
    async ([data, all]) => {
      const bytes = Uint8Array.from(atob(data), (letter) => letter.charCodeAt(0));
      const bitmap = await createImageBitmap(new Blob([bytes], { type: 'image/png' }));
      const canvas = new OffscreenCanvas(bitmap.width, bitmap.height);
      const context = canvas.getContext('2d')!;
      context.drawImage(bitmap, 0, 0);
      const isBlank = ({ x, y, width, height }: Area) => {
        // `getImageData` throws for a size of zero, so such areas are settled first.
        if (width < 1 || height < 1) return true;
        const { data: pixels } = context.getImageData(x, y, width, height);
        // Each pixel is read as one number, colour and opacity together. A plain area has one
        // colour and a plain box on a background two, both blank; the smoothed edges of text bring
        // more.
        return new Set(new Uint32Array(pixels.buffer)).size < 3;
      };
      return all.filter(isBlank).map(({ name }) => name);
    },
    [picture, areas] as const,
  );
}

test('every sample of the gallery shows something', async ({ page }) => {
  test.slow();
  await page.goto('/gallery');
  const links = page.locator('nav a[href^="/gallery/"]');
  await links.first().waitFor();
  const sections = await links.evaluateAll((all) => all.map((link) => link.getAttribute('href')!));
  // Without links the loop would check nothing and the test would pass.
  expect(sections.length).toBeGreaterThan(10);
  const blank: string[] = [];
  for (const section of sections) {
    // `scrollHeight` is never less than the visible height, so the tall viewport of the section
    // before has to go first. A column of 3000 then gives a viewport of 3100, and its samples fit
    // into one screenshot.
    await page.setViewportSize({ width: 412, height: 915 });
    await page.goto(section);
    await page.locator('app-sample').first().waitFor();
    const height = await page.locator('ion-content > .column').evaluate((all) => all.scrollHeight);
    await page.setViewportSize({ width: 412, height: height + 100 });
    // Gauges and bars move to their values.
    await page.waitForTimeout(700);
    const areas = await page.locator('app-sample').evaluateAll((samples) =>
      samples.flatMap((sample) => {
        // The caption and what was told are there in any case.
        const parts = sample.querySelectorAll(':scope > :not(.caption, output)');
        const caption = sample.querySelector('.caption')?.textContent;
        // A sample without parts gets an area of size zero, so it is reported as blank instead of
        // being skipped.
        if (!parts.length) return [{ name: `${caption}`, x: 0, y: 0, width: 0, height: 0 }];
        return [...parts].map((part) => {
          const { x, y, width, height } = part.getBoundingClientRect();
          return { name: `${caption}: ${part.localName}`, x, y, width, height };
        });
      }),
    );
    blank.push(...(await blankOnes(page, areas)));
  }
  expect(blank).toEqual([]);
});

test('every modal of the gallery shows something', async ({ page }) => {
  test.slow();
  await page.goto('/gallery/modals');
  const buttons = page.locator('app-sample:not(#outside) button');
  await buttons.first().waitFor();
  const window = page.locator('app-modal-frame .modal-window');
  const blank: string[] = [];
  for (let place = 0; place < (await buttons.count()); place++) {
    const button = buttons.nth(place);
    const name = (await button.textContent())!.trim();
    await button.click();
    await expect(window, name).toBeVisible();
    await expect(window.locator('[aria-busy=true]'), name).toHaveCount(0);
    // The box and the picture are taken one after the other, so the window should have come to
    // rest.
    await page.waitForTimeout(400);
    const { x, y, width, height } = (await window.boundingBox())!;
    const toolbar = 60;
    // The toolbar would count as content. A window at 100 with a height of 500 is examined from
    // 160 on, over 440 pixels.
    const area = { name, x, y: y + toolbar, width, height: height - toolbar };
    blank.push(...(await blankOnes(page, [area])));
    await page.reload();
    await buttons.first().waitFor();
  }
  expect(blank).toEqual([]);
});
