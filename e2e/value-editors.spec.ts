/*
 * Tries the value editors of the gallery with fingers, mouse and keys. `open` loads a section and
 * returns a lookup by id, which gives a sample, its text field and the output that shows what its
 * host has heard. Comparing the last two tells what is merely displayed from what was passed on:
 * no output means that the host has heard nothing. Several checks pass as soon as they hold, so
 * fixed pauses come before those that something has stayed as it was.
 */
import type { Locator, Page } from '@playwright/test';
import { drag, pointer, stillness } from './support/gestures';
import { expect, test } from './support/test';

/** Opens a section of the gallery; gives its samples by id, and what their hosts have heard. */
async function open(page: Page, section = 'values') {
  await page.goto(`/gallery/editors/${section}`);
  await page.locator('app-sample').first().waitFor();
  return (id: string) => {
    const sample = page.locator(`app-sample#${id}`);
    return { sample, field: sample.getByRole('textbox'), told: sample.locator('output') };
  };
}

/**
 * Raw pointers do not scroll by themselves, and the box is measured from the viewport, so
 * scrolling comes first. A box at 100, 200 of 40 by 40 gives 120, 220.
 */
const middle = async (button: Locator) => {
  await button.scrollIntoViewIfNeeded();
  const { x, y, width, height } = (await button.boundingBox())!;
  return { x: x + width / 2, y: y + height / 2 };
};

for (const kind of ['touch', 'mouse'] as const) {
  test(`a held button steps faster and faster until the ${kind} goes`, async ({ page }) => {
    const { sample, field } = (await open(page))('cycle');
    const finger = await pointer(page, kind);
    const plus = await middle(sample.getByRole('button', { name: 'Increase' }));
    await finger.down(plus);
    // The sample starts at 45, so steps of 5 need eight to pass 80, at 85. A button that stepped
    // once for each press would stay at 50.
    await expect.poll(async () => Number(await field.inputValue())).toBeGreaterThan(80);
    await finger.up();
    const value = await field.inputValue();
    // Time for a step that is still due; without the pause the comparison would pass at once.
    await page.waitForTimeout(700);
    await expect(field).toHaveValue(value);

    await finger.down(plus);
    await page.waitForTimeout(700);
    // The window loses the focus while the finger is still down, and that alone has to end the
    // stepping. The finger is lifted after the check.
    await page.evaluate(() => window.dispatchEvent(new Event('blur')));
    const left = await field.inputValue();
    await page.waitForTimeout(700);
    await expect(field).toHaveValue(left);
    await finger.up();
  });
}

test('a thumb on plus scrolls the page, and steps only where it rests', async ({ page }) => {
  const { sample, field, told } = (await open(page))('cycle');
  const finger = await pointer(page, 'touch');
  const plus = sample.getByRole('button', { name: 'Increase' });
  const top = async () => (await plus.boundingBox())!.y;
  // Rests for `pause`, then moves up 200 pixels in ten moves. Gives the button's place after the
  // rest, from which any scrolling is measured. Within this test it hides the imported `drag`.
  const drag = async (pause: number) => {
    const { x, y } = await middle(plus);
    await finger.down({ x, y });
    await page.waitForTimeout(pause);
    const from = await top();
    for (let way = 20; way <= 200; way += 20) await finger.move({ x, y: y - way });
    // What is thrown goes on by itself.
    await page.waitForTimeout(100);
    await finger.up();
    return from;
  };
  // Without a rest the finger belongs to the page: the button moves up with it by more than 100
  // pixels, and no step is told.
  const before = await drag(0);
  await expect.poll(top).toBeLessThan(before - 100);
  await expect(told).toHaveCount(0);

  // After a rest the finger belongs to the button: the value changes and the page stays exactly
  // where it was.
  const held = await drag(700);
  expect(await top()).toBe(held);
  await expect(field).not.toHaveValue('45');
  // Read after the finger has gone, so the tap must add exactly one step: 60 would become 65.
  const stepped = Number(await field.inputValue());
  await plus.tap();
  await expect(field).toHaveValue(`${stepped + 5}`);
});

test('a thumb on a time scrolls the page, and turns the wheel that a tap has chosen', async ({
  page,
}) => {
  const { sample, told } = (await open(page))('time');
  const hour = sample.getByRole('slider', { name: 'hour' });
  // Called for its scrolling alone; the point is not needed.
  await middle(hour);
  const top = async () => (await hour.boundingBox())!.y;
  const before = await top();
  // The same 80 pixels downwards are used twice: before the tap they move the page, after it the
  // wheel.
  const turn = () => drag(hour, 'touch', { x: 20, y: 15 }, { x: 20, y: 95 });
  await turn();
  expect(await top()).toBeGreaterThan(before + 40);
  await expect(told).toHaveCount(0);
  await expect(sample.locator('.cover')).toHaveCount(0);
  await stillness(hour);
  // Not only a tap on the middle chooses it.
  await hour.tap({ position: { x: 20, y: 100 } });
  await expect(told).toHaveText('185');
  await expect(sample.locator('.cover')).toHaveCount(0);
  await turn();
  // 80 pixels are two rows of 40, and the value counts minutes: two hours back from 185 is 65.
  await expect(told).toHaveText('65');
});

test('numbers are typed in peace, by the keyboard alone', async ({ page }) => {
  const editor = await open(page);
  const speed = editor('speed');
  await speed.field.focus();
  await page.keyboard.press('ControlOrMeta+A');
  await page.keyboard.type('0,6', { delay: 60 });
  // A pause in typing must not make the editor rewrite what is half typed.
  await page.waitForTimeout(1100);
  await expect(speed.field).toHaveValue('0,6');
  await page.keyboard.type('3');
  await page.keyboard.press('Tab');
  // Leaving the field reads the comma as a decimal point and rounds to steps of 0.05: 0.63 becomes
  // 0.65.
  await expect(speed.field).toHaveValue('0.65');
  await page.keyboard.down('Enter');
  // A second press without a release counts as a repeat of the held key. It must not step again,
  // so the value is 0.7 and not 0.75.
  await page.keyboard.down('Enter');
  await page.keyboard.up('Enter');
  await expect(speed.field).toHaveValue('0.7');
  await expect(speed.told).toHaveText('0.7');

  const { field, sample, told } = editor('limit');
  await field.fill('many');
  await expect(sample.getByRole('alert')).toHaveText('Invalid format!');
  // An emptied field falls back to its last value when it is left, and the host hears of neither
  // attempt.
  await field.fill('');
  await page.keyboard.press('Tab');
  await expect(field).toHaveValue('600');
  await expect(told).toHaveCount(0);
});

test('an option is chosen from a menu, and what is locked stays', async ({ page }) => {
  const editor = await open(page);
  const choice = editor('choice');
  await choice.sample.getByRole('button').tap();
  await page.getByRole('menuitem', { name: 'Counter-clockwise' }).tap();
  // The output shows the value as JSON, hence the quotation marks.
  await expect(choice.told).toHaveText('"CounterClockWise"');
  await expect(choice.sample.getByRole('button')).toContainText('Counter-clockwise');

  for (const id of ['locked-switch', 'locked-button']) {
    const { sample, told } = editor(id);
    // Without `force` the tap would wait for the locked switch to become enabled, until time runs
    // out.
    await sample.getByRole('switch').tap({ force: true });
    await expect(told).toHaveCount(0);
  }
});
