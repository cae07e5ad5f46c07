import type { Locator, Page } from '@playwright/test';
import { expect, test } from './support/test';

type Way = 'finger' | 'mouse' | 'keyboard';
type Target = [role: Parameters<Page['getByRole']>[0], name: string | RegExp];

async function use(target: Locator, way: Way): Promise<void> {
  if (way === 'finger') await target.tap();
  else if (way === 'mouse') await target.click();
  else await target.press('Enter');
}

/** What has to be pressed in a sample of the gallery, and what the sample says afterwards. */
const controls: [address: string, sample: string, targets: Target[], after: string | RegExp][] = [
  ['bars', 'press-button', [['switch', 'Lights']], 'true'],
  ['text-field', 'texts', [['button', 'Clear']], '""'],
  [
    'dates',
    'range',
    [
      ['button', /^\w+ \d{4}$/],
      ['gridcell', /^15 /],
    ],
    '"end":null',
  ],
  ['dates', 'moments', [['button', /12:00/]], '(utc)'],
  [
    'choices',
    'dropdown',
    [
      ['button', 'Area ...'],
      ['option', 'Area 3'],
    ],
    '"id":2',
  ],
  ['choices', 'on-off', [['switch', 'Frost protection']], 'true'],
  ['choices', 'switch', [['radio', 'Low']], '0'],
  ['choices', 'toolbar', [['button', 'Wiesenmeister']], '3 / 4'],
  [
    'choices',
    'toolbar',
    [
      ['button', '2 / 4'],
      ['menuitem', 'Zander'],
    ],
    '4 / 4',
  ],
  ['choices', 'check-box', [['checkbox', 'Terms']], 'true'],
  ['toolbar', 'toolbar', [['button', 'Refresh']], '"Refresh"'],
  [
    'toolbar',
    'toolbar',
    [
      ['button', 'More'],
      ['menuitem', 'Group'],
    ],
    '1',
  ],
  ['touch', 'cell', [['button', 'Tap or hold']], '"tap"'],
  ['editors/values', 'cycle', [['button', 'Increase']], '50'],
  ['editors/values', 'german', [['button', 'Delete']], 'removed"'],
  ['editors/values', 'default', [['switch', 'Default']], '10'],
  [
    'editors/values',
    'choice',
    [
      ['button', /Way back/],
      ['menuitem', /^Counter/],
    ],
    '"CounterClockWise"',
  ],
  ['editors/values', 'switch', [['switch', 'Solar charging']], 'false'],
  ['editors/values', 'head', [['switch', '']], 'false'],
];

for (const way of ['finger', 'mouse', 'keyboard'] as const) {
  test(`every control can be used by ${way}`, async ({ page }) => {
    test.slow();
    for (const [address, id, targets, after] of controls) {
      await page.goto(`/gallery/${address}`);
      const sample = page.locator(`app-sample#${id}`);
      const name = `${address} ${id} ${targets[0][1]}`;
      await expect.soft(sample, name).not.toContainText(after);
      // It slides to its third text by itself, and taps wait for it.
      if (id === 'switch') await page.waitForTimeout(600);
      for (const [role, name] of targets) {
        const within = role === 'menuitem' ? page : sample;
        await use(within.getByRole(role, { name }).first(), way);
      }
      await expect.soft(sample, name).toContainText(after);
    }
  });
}

test('nothing that is locked can be changed in any way', async ({ page }) => {
  test.slow();
  for (const address of ['bars', 'text-field', 'slider', 'choices', 'editors/values']) {
    await page.goto(`/gallery/${address}`);
    await page.locator('app-sample').first().waitFor();
    const locked = page.locator('app-sample[id*=locked]');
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
    expect(before.length, address).toBeGreaterThan(0);
    for (const control of await locked.locator('input, button, [role]').all()) {
      await control.scrollIntoViewIfNeeded();
      const { x, y, width, height } = (await control.boundingBox())!;
      const [across, down] = [x + width * 0.8, y + height / 2];
      await page.touchscreen.tap(across, down);
      await page.mouse.click(across, down);
      await control.evaluate((element: HTMLElement) => element.focus());
      for (const key of ['Enter', ' ', 'ArrowRight', '7']) await page.keyboard.press(key);
    }
    await page.waitForTimeout(300);
    expect(await state()).toEqual(before);
    await expect(page.getByRole('menu').or(page.getByRole('listbox'))).toHaveCount(0);
  }
});
