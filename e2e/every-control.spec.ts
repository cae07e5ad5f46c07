/*
 * Operates the controls in the gallery pages, once per way of input, and checks that locked ones
 * can't be changed. The first test walks through a table: it opens the page of a section, presses
 * the targets of a sample in order and looks for the expected text in that sample. The second
 * takes a snapshot of the locked samples, tries touch, mouse and keys on what is in them, and
 * compares.
 */
import type { Locator, Page } from '@playwright/test';
import { expect, test } from './support/test';

type Way = 'finger' | 'mouse' | 'keyboard';
/**
 * The type of the role is taken from Playwright's own method, so a misspelt role in the table is a
 * compile error.
 */
type Target = [role: Parameters<Page['getByRole']>[0], name: string | RegExp];

/**
 * The three ways go through Playwright's locator, which waits for the target; for the keyboard it
 * focuses the element first and then sends Enter.
 */
async function use(target: Locator, way: Way): Promise<void> {
  if (way === 'finger') await target.tap();
  else if (way === 'mouse') await target.click();
  else await target.press('Enter');
}

/** What has to be pressed in the samples of a section of the gallery, and what each says afterwards. */
const controls: Record<string, [sample: string, after: string, ...Target[]][]> = {
  bars: [['press-button', 'true', ['switch', 'Lights']]],
  'text-field': [['texts', '""', ['button', 'Clear']]],
  dates: [
    ['range', '"end":null', ['button', /^\w+ \d{4}$/], ['gridcell', /^15 /]],
    ['moments', '(utc)', ['button', /12:00/]],
  ],
  choices: [
    ['dropdown', '"id":2', ['button', 'Area ...'], ['option', 'Area 3']],
    ['on-off', 'true', ['switch', 'Frost protection']],
    ['toolbar', '3 / 4', ['button', 'Wiesenmeister']],
    ['toolbar', '4 / 4', ['button', '3 / 4'], ['menuitem', 'Zander']],
    ['check-box', 'true', ['checkbox', 'Terms']],
    ['switch', '0', ['radio', 'Low']],
  ],
  toolbar: [
    ['toolbar', '"Refresh"', ['button', 'Refresh']],
    ['toolbar', '"Group"', ['button', 'More'], ['menuitem', 'Group']],
  ],
  touch: [['cell', '"tap"', ['button', 'Tap or hold']]],
  'editors/values': [
    ['cycle', '50', ['button', 'Increase']],
    ['german', 'removed', ['button', 'Delete']],
    ['default', '10', ['switch', 'Default']],
    ['choice', '"CounterClockWise"', ['button', /Way back/], ['menuitem', /^Counter/]],
    ['switch', 'false', ['switch', 'Solar charging']],
    ['head', 'false', ['switch', '']],
  ],
};

// Both go through many pages, and a busy machine needs its time for each.
test.describe.configure({ timeout: 90_000 });

for (const way of ['finger', 'mouse', 'keyboard'] as const) {
  test(`every control can be used by ${way}`, async ({ page }) => {
    for (const [section, samples] of Object.entries(controls)) {
      await page.goto(`/gallery/${section}`);
      // The samples of a section share one page load, so their order counts: the toolbar has to
      // reach "3 / 4" before a button of that name can be pressed to choose "Zander".
      for (const [id, after, ...targets] of samples) {
        const sample = page.locator(`app-sample#${id}`);
        for (const [role, name] of targets) {
          // Menu items are looked for in the whole page, as a menu opens outside its sample;
          // options and grid cells are found within it. Disabled elements are passed over.
          const within = role === 'menuitem' ? page : sample;
          await use(within.getByRole(role, { name, disabled: false }).first(), way);
        }
        // A soft expectation lets the loop go on, so that one run names all the samples that don't
        // work.
        await expect.soft(sample, `${section} ${id}`).toContainText(after);
      }
    }
  });
}

test('nothing that is locked can be changed in any way', async ({ page }) => {
  for (const address of ['bars', 'text-field', 'slider', 'choices', 'editors/values']) {
    await page.goto(`/gallery/${address}`);
    await page.locator('app-sample').first().waitFor();
    const locked = page.locator('app-sample[id*=locked]');
    // The values of inputs are read separately, because textContent doesn't contain them. For
    // elements with a role the ARIA state is added: a switch that is on gives "true null".
    const state = () =>
      locked.evaluateAll((samples) =>
        samples.map((sample) => [
          sample.id,
          sample.textContent,
          ...[...sample.querySelectorAll('input')].map(({ value }) => value),
          ...[...sample.querySelectorAll('[role]')].map(
            (e) => `${e.ariaChecked} ${e.ariaValueNow}`,
          ),
        ]),
      );
    await page.waitForTimeout(300);
    const before = await state();
    // Without a locked sample two empty lists would be equal, and the test would pass without
    // having tried anything.
    expect(before.length, address).toBeGreaterThan(0);
    for (const control of await locked.locator('input, button, [role]').all()) {
      await control.scrollIntoViewIfNeeded();
      const { x, y, width, height } = (await control.boundingBox())!;
      // Not the middle but four fifths across, where a tap on a slider would move a thumb that
      // stands elsewhere.
      const [across, down] = [x + width * 0.8, y + height / 2];
      // Touch and mouse are sent to coordinates, since the tap and click of a locator wait for an
      // enabled element and would hang on a locked one.
      await page.touchscreen.tap(across, down);
      await page.mouse.click(across, down);
      await control.evaluate((element: HTMLElement) => element.focus());
      for (const key of ['Enter', ' ', 'ArrowRight', '7']) await page.keyboard.press(key);
    }
    await page.waitForTimeout(300);
    expect(await state()).toEqual(before);
    // A menu or list that opens changes no value and would escape the comparison, so it is checked
    // separately.
    await expect(page.getByRole('menu').or(page.getByRole('listbox'))).toHaveCount(0);
  }
});
