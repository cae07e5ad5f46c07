/*
 * Checks what a press does to a page that a flick has set rolling. Both tests open a gallery
 * sample with an enlarged control, read the texts of its outputs, flick beside the control and at
 * once rest a pointer on it. The outputs then tell whether that press counted: a finger on a
 * rolling page must only stop it, while a mouse, or a finger on the pad, must work straight away.
 */
import type { Page } from '@playwright/test';
import { flick, LONG_PRESS, type Point, pointer, type Pointer } from './support/gestures';
import { expect, test } from './support/test';

/** Opens a page of the gallery on which a control is so tall that a finger finds it wherever the page has rolled to. */
async function openTall(page: Page, section: string, id: string, control: string) {
  await page.goto(`/gallery/${section}`);
  const sample = page.locator(`app-sample#${id}`);
  await sample.waitFor();
  await page.addStyleTag({ content: `#${id} ${control} { height: 9000px !important }` });
  const element = sample.locator(control).first();
  await element.evaluate((tall) => tall.scrollIntoView());
  const { x, width } = (await element.boundingBox())!;
  // Fixed in the viewport and not in the element: with 9000px of height the control is still under
  // this point after the roll.
  const y = page.viewportSize()!.height * 0.7;
  const told = () => sample.locator('output').allTextContents();
  return { told, on: { x: x + width / 2, y }, beside: { x: 4, y } };
}

async function rest(page: Page, kind: Pointer, at: Point): Promise<void> {
  const finger = await pointer(page, kind);
  await finger.down(at);
  await page.waitForTimeout(LONG_PRESS);
  await finger.up();
}

test('a finger that stops a rolling page does nothing else, and works once it stands', async ({
  page,
}) => {
  for (const [section, id, control] of [
    ['editors/values', 'cycle', '[aria-label=Increase]'],
    ['editors/values', 'time', 'app-wheel'],
    ['touch', 'column', '.column'],
  ] as const) {
    const { told, on, beside } = await openTall(page, section, id, control);
    const before = await told();
    await flick(page, beside);
    await rest(page, 'touch', on);
    expect(await told(), control).toEqual(before);
    // The same press on the page that now stands proves that the control does react at this point.
    await rest(page, 'touch', on);
    await expect.poll(told, control).not.toEqual(before);
  }
});

test('the mouse, and what never scrolls, work on a rolling page', async ({ page }) => {
  for (const [section, id, control, kind] of [
    ['editors/values', 'cycle', '[aria-label=Increase]', 'mouse'],
    ['touch', 'pad', '.pad', 'touch'],
  ] as const) {
    const { told, on, beside } = await openTall(page, section, id, control);
    const before = await told();
    await flick(page, beside);
    await rest(page, kind, on);
    await expect.poll(told, control).not.toEqual(before);
  }
});
