/*
 * Checks how pages are stacked, left and restored, on gallery pages that write down when they are
 * shown, hidden or asked to go back. The tests compare that log with the address and the heading,
 * so a page that is told twice, or an address that runs ahead of its page, is noticed.
 */
import { press, shown } from './support/screen';
import { expect, test } from './support/test';

test('a covered page comes back as it was, told once of each', async ({ page }) => {
  await page.goto('/gallery/pages/A');
  await shown(page).getByLabel('Text').fill('half filled in');
  const scroller = shown(page).locator('ion-content .inner-scroll');
  // Focusing can scroll the button into view, so it comes before the scroll position is set. Enter
  // then opens B without the scrolling that a click may do.
  await shown(page).getByRole('button', { name: 'B', exact: true }).focus();
  await scroller.evaluate((element) => (element.scrollTop = 321));
  await page.keyboard.press('Enter');
  await expect(shown(page).getByRole('heading')).toHaveText('B 2');
  await expect(page.getByRole('heading', { name: 'A 1' })).toBeHidden();

  await press(page, 'Back');
  await expect(shown(page).getByRole('heading')).toHaveText('A 1');
  await expect(shown(page).getByLabel('Text')).toHaveValue('half filled in');
  expect(await scroller.evaluate((element) => element.scrollTop)).toBe(321);
  await expect(shown(page).getByRole('log')).toHaveText(
    'A shown, A hidden, B shown, B hidden, A shown',
  );
});

test("the browser's back button asks the page, as often as it is pressed", async ({ page }) => {
  await page.goto('/gallery/pages/A');
  await press(page, 'B');
  await shown(page).getByLabel('Stay').check();
  for (const times of [1, 2]) {
    await page.evaluate(() => history.back());
    // In the second round the log must end in 'B asked to go back, B asked to go back', one entry
    // for each press.
    const asked = Array<string>(times).fill('B asked to go back').join(', ');
    await expect(shown(page).getByRole('log')).toHaveText(`A shown, A hidden, B shown, ${asked}`);
    await expect(page).toHaveURL('/gallery/pages/B');
  }
  await shown(page).getByLabel('Stay').uncheck();
  await page.evaluate(() => history.back());
  await expect(shown(page).getByRole('heading')).toHaveText('A 1');
  await expect(page).toHaveURL('/gallery/pages/A');
});

test('the address is right when a page opens while the back button is being answered', async ({
  page,
}) => {
  await page.goto('/gallery/pages/A');
  const open = await shown(page).getByRole('button', { name: 'B', exact: true }).elementHandle();
  await open!.evaluate((button: HTMLElement) => {
    // The click opens B in the middle of the back event. The log shows that B is then the page
    // that is asked and leaves; once keeps a later event from opening it again.
    addEventListener('popstate', () => button.click(), { once: true });
    history.back();
  });
  await expect(shown(page).getByRole('log')).toContainText('B asked to go back, B hidden, A shown');
  await expect(page).toHaveURL('/gallery/pages/A');
});

test('a reload shows the same page, where back still works and the last value is kept', async ({
  page,
}) => {
  await page.goto('/gallery/pages/A');
  await press(page, 'B');
  await shown(page).getByLabel('Text').fill('written last');
  await press(page, 'Keep and reload');
  await expect(shown(page).getByText('Kept: written last')).toBeVisible();
  await expect(shown(page).getByRole('heading')).toHaveText('B 1');
  await page.evaluate(() => history.back());
  // The log began anew with the reload: A is missing from it, and B is asked but stays.
  await expect(shown(page).getByRole('log')).toHaveText('B shown, B asked to go back');
  await expect(page).toHaveURL('/gallery/pages/B');
});

test('a phone stays upright and a tablet turns @tablet', async ({ page, viewport }) => {
  const { width, height } = viewport!;
  // The shorter side decides, so turning does not change the answer: 390 by 844 is a phone either
  // way.
  const isTablet = Math.min(width, height) >= 600;
  await page.goto('/gallery/pages/A');
  for (const [held, size] of [
    ['landscape', { width: Math.max(width, height), height: Math.min(width, height) }],
    ['portrait', { width: Math.min(width, height), height: Math.max(width, height) }],
  ] as const) {
    await page.setViewportSize(size);
    await expect(shown(page).getByText('held:')).toContainText(isTablet ? held : 'portrait');
  }
});
