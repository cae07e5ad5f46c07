/*
 * Opens sample windows from the app's gallery pages and checks how they behave: what they show,
 * how they may be closed, where the focus goes and what they hand back. The helper open brings up
 * a window by the name of its button, press works inside it, and result reads what the opener
 * received. The password test also talks to the cloud directly, to learn which password really
 * holds there.
 */
import type { Page } from '@playwright/test';
import { expect, test } from './support/test';

const modal = (page: Page) => page.getByRole('dialog');
const title = (page: Page) => modal(page).getByRole('heading', { level: 1 });
const press = (page: Page, name: string) =>
  modal(page).getByRole('button', { name, exact: true }).click();

/** What the modal gave to its opener. */
const result = (page: Page, sample: string) =>
  page.locator('app-sample', { hasText: sample }).getByRole('status');

async function open(page: Page, name: string): Promise<void> {
  // The gallery is loaded just when the page isn't there yet. A second window in the same test
  // thus opens on the same page, with its state and earlier results kept.
  if (!page.url().includes('/gallery/')) await page.goto('/gallery/modals');
  await page.getByRole('button', { name, exact: true }).click();
  await expect(modal(page)).toBeVisible();
}

test('text from the cloud runs nothing and leads nowhere by itself', async ({ page }) => {
  const requests: string[] = [];
  // Has to listen before the page is loaded, since requests made while the article is drawn are
  // the ones in question.
  page.on('request', (request) => requests.push(request.url()));
  await page.goto('/gallery/article');
  const hostile = page.locator('MarkdownView').last();
  await expect(hostile).toContainText(`<script>document.title = 'script ran'</script>`);
  await expect(hostile).toContainText(`[a link](javascript:document.title='link-ran')`);
  await expect(hostile.locator('a, img, script, [onerror]')).toHaveCount(0);
  await hostile.click();
  // The pattern fits both "script ran" and "link-ran", so it catches the script as well as the
  // link.
  await expect(page).not.toHaveTitle(/ran/);
  expect(requests.filter((url) => url.endsWith('/x'))).toEqual([]);

  const link = page.getByRole('link', { name: 'all alarms' });
  // With this key held a browser would open a link in a new tab. The app must handle the click
  // itself, which the single page at the end confirms.
  await link.click({ modifiers: ['ControlOrMeta'] });
  await expect(page.locator('output')).toHaveText('{"type":"ARTICLE","address":"Docs-Alarms"}');
  await page.getByRole('link', { name: 'write to us' }).focus();
  await page.keyboard.press('Enter');
  await expect(page.locator('output')).toContainText('mailto:help@example.com');
  expect(page.context().pages()).toHaveLength(1);
});

test('the documentation is a tree to walk in, there and back @tablet', async ({ page }) => {
  await open(page, 'Article');
  await expect(page.getByRole('dialog', { name: 'Documentation' })).toBeFocused();
  await page.getByRole('link', { name: 'All alarms' }).click();
  await expect(title(page)).not.toHaveText('Documentation');
  await press(page, 'Back');
  await expect(title(page)).toHaveText('Documentation');
  // At the root of the tree there is nothing to go back to.
  await expect(modal(page).getByRole('button', { name: 'Back' })).toBeHidden();
  await press(page, 'Close');
  await expect(modal(page)).toBeHidden();
  // The focus returns to the button that opened the window, so keyboard users don't lose their
  // place.
  await expect(page.getByRole('button', { name: 'Article', exact: true })).toBeFocused();
});

test('what may not be dismissed waits for its button', async ({ page }) => {
  await open(page, 'Article with actions');
  await page.keyboard.press('Escape');
  await page.evaluate(() => history.back());
  // Checked after both attempts: neither Escape nor going back may have closed the window or
  // changed its page.
  await expect(title(page)).toHaveText('Your robot is connected');
  await press(page, 'Ok');
  await expect(result(page, 'Article viewer')).toHaveText('"Ok"');

  await open(page, 'Text');
  await page.evaluate(() => history.back());
  // A window that may be dismissed gives null, in contrast to the quoted label above. The step
  // back is used up by closing it, so the address stays the same.
  await expect(result(page, 'Article viewer')).toHaveText('null');
  await expect(page).toHaveURL('/gallery/modals');
});

test('a time zone is found among hundreds by touch and by keyboard', async ({ page }) => {
  await open(page, 'Time zone');
  // The chosen entry has to be scrolled to, or it would be lost among the hundreds.
  await expect(page.getByRole('option', { selected: true })).toBeInViewport();
  await modal(page).getByRole('textbox').fill('tok');
  await page.getByRole('option', { name: 'Asia/Tokyo' }).tap();
  await press(page, 'Select');
  await expect(result(page, 'List picker')).toHaveText(/^\d+$/);

  await open(page, 'Long texts');
  await modal(page).getByRole('textbox').focus();
  // From the search field Tab leads to the list, the arrow and Enter choose there, and the second
  // Tab and Enter confirm.
  for (const key of ['Tab', 'ArrowDown', 'Enter', 'Tab', 'Enter']) await page.keyboard.press(key);
  await expect(result(page, 'List picker')).toHaveText('2');
});

test('a new password is taken over when the cloud has taken it', async ({ page, cloud }) => {
  // The exact match matters: "New password" is also the beginning of the label of the
  // verification.
  const field = (name: string) => modal(page).getByLabel(name, { exact: true });
  const [current, wanted, verification] = [
    'Current password',
    'New password',
    'New password (verification)',
  ].map(field);
  // The order is fixed: the new password can't be entered until the current one is accepted, which
  // shows in the focus moving on and the first field being locked. Leaving the last field brings
  // up the comparison.
  const fill = async (again = 'twelve letters') => {
    await current.fill('robots');
    await expect(wanted).toBeFocused();
    await expect(current).toBeDisabled();
    await wanted.fill('twelve letters');
    await verification.fill(again);
    await verification.blur();
  };
  // Signs in past the app, so the answer depends on what the cloud has stored and not on what the
  // window claims.
  const signIn = (Password: string) =>
    page.request.post(`${cloud.url}/api/authentication/login`, {
      data: { Email: 'owner@example.com', Password, DeviceFootprint: 'test' },
    });

  await open(page, 'Change');
  await expect(wanted).toBeDisabled();
  await fill('something else');
  await expect(modal(page)).toContainText('The new password and its verification do not match');
  await expect(modal(page).getByRole('button', { name: 'Apply' })).toBeDisabled();
  // Spaces don't count: "twelve letters" with its 14 characters equals "twelveletters" with 13.
  // That is also the form in which the password holds later.
  await verification.fill('twelveletters');
  await expect(modal(page)).not.toContainText('do not match');

  // Offline nothing changes: neither here nor there.
  await page.context().setOffline(true);
  await press(page, 'Apply');
  await expect(page.getByText('Please activate network!')).toBeVisible();
  await page.context().setOffline(false);
  await page.keyboard.press('Escape');
  // With a new password typed in, Escape asks before it discards. Further down, with just the
  // current one entered, it closes at once.
  await page.getByRole('alertdialog').getByRole('button', { name: 'Quit' }).click();
  await expect(modal(page)).toBeHidden();
  await expect(await signIn('robots')).toBeOK();

  await open(page, 'Change');
  await fill();
  await press(page, 'Apply');
  await expect(page.getByText('Your password has been changed.')).toBeVisible();
  await expect(modal(page)).toBeHidden();
  // Stands for a second device: its token is used below to change the password behind the app's
  // back.
  const elsewhere = await signIn('twelveletters');
  await open(page, 'Change');
  await current.fill('twelveletters');
  await expect(current).toBeDisabled();
  await page.keyboard.press('Escape');
  await expect(modal(page)).toBeHidden();

  const [OldPassword, NewPassword] = ['twelveletters', 'changed-elsewhere'];
  const changed = await page.request.post(`${cloud.url}/api/authentication/ChangePassword`, {
    headers: { UserToken: (await elsewhere.json()).Token },
    data: { OldPassword, NewPassword, NewPasswordVerification: NewPassword },
  });
  await expect(changed).toBeOK();
  await open(page, 'Change');
  // The app last saw "twelveletters", yet it has to accept the password set elsewhere, so its own
  // memory can't be what decides.
  await current.fill(NewPassword);
  for (const entry of [wanted, verification]) await entry.fill('twelve letters');
  await press(page, 'Apply');
  await expect(modal(page)).toBeHidden();
  await expect(await signIn('twelveletters')).toBeOK();
});

test("a page of another host opens in the system's browser, and nothing else does", async ({
  page,
}) => {
  await page.goto('/gallery/modals');
  // The wait starts before the click, because a popup that opens at once would otherwise be
  // missed.
  const outside = page.waitForEvent('popup');
  await page.getByRole('button', { name: 'Page', exact: true }).click();
  await expect(await outside).toHaveURL(/^http:\/\/127\.0\.0\.1/);
  await page.getByRole('button', { name: 'No page' }).click();
  await expect(page.getByText('Something went wrong.')).toBeVisible();
  // The first page and the one popup: the button without a page has opened nothing more.
  expect(page.context().pages()).toHaveLength(2);
  await expect(modal(page)).toBeHidden();
});

test('buttons stand in the given order @tablet', async ({ page }) => {
  await open(page, 'Article with actions');
  const boxes = await modal(page)
    .locator('.actions button')
    .evaluateAll((all) => all.map((button) => button.getBoundingClientRect().toJSON() as DOMRect));
  expect(boxes).toHaveLength(2);
  // The second button may stand to the right or, where the row wraps, below. Just a reversed order
  // fails.
  expect(boxes[1].x > boxes[0].x || boxes[1].y > boxes[0].y).toBe(true);
});

test("windows keep clear of the phone's own bars", async ({ page }) => {
  await page.goto('/gallery/modals');
  // Added after the page has loaded, as a new load would drop it. The helper open doesn't load
  // again here.
  await page.addStyleTag({
    content: 'html { --safe-area-inset-top: 40px; --safe-area-inset-bottom: 34px }',
  });
  const edges = async () => {
    const { height } = page.viewportSize()!;
    const heading = (await title(page).boundingBox())!;
    const last = (await modal(page).getByRole('button').last().boundingBox())!;
    // In a viewport 800 pixels high, the last button has to end at 766 or above.
    return [heading.y >= 40, last.y + last.height <= height - 34];
  };
  await open(page, 'Time zone');
  // Polled, because the window may still be moving into place when it first becomes visible.
  await expect.poll(edges).toEqual([true, true]);
});
