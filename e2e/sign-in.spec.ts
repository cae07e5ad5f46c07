/*
 * Walks the way into the app through a real browser: the form, the refusals, the terms, the choice
 * of language and signing out. A test fills in the form and then waits for what has to follow,
 * usually the list of robots, which fleet recognises by its path. Where a test needs slow or
 * failing answers, it arranges them with the simulator before the step concerned. Steps within a
 * test build on each other, because the session and the refusals depend on what was done before.
 */
import type { Page } from '@playwright/test';
import { press, shown } from './support/screen';
import { fillIn } from './support/sign-in';
import { expect, test } from './support/test';

const fleet = (page: Page) => expect(page).toHaveURL('/robots-list');

async function signOut(page: Page): Promise<void> {
  // Both spellings are accepted because the language follows the account: the second test comes
  // here once in English and once in German.
  await shown(page)
    .getByRole('button', { name: /^Men[uü]$/ })
    .click();
  await shown(page)
    .getByRole('button', { name: /^(Logout|Abmelden)$/ })
    .click();
}

test('from a fresh installation through the terms to the fleet @tablet', async ({ page }) => {
  await page.goto('/');
  await fillIn(page, 'gdpr@example.com', 'wrong');
  await expect(
    page.getByText('This e-mail address and password do not belong together.'),
  ).toBeVisible();
  await fillIn(page, 'gdpr@example.com');

  await press(page, 'Reject');
  await expect(page.getByRole('heading', { name: 'Without your consent' })).toBeVisible();
  await press(page, 'Close');
  await fillIn(page, 'gdpr@example.com');
  await press(page, 'Reject');
  await press(page, 'Back');
  const approve = shown(page).getByRole('button', { name: 'Approve' });
  // Consent and refusal exclude each other: Approve is locked until the box is ticked, and from
  // then on Reject is.
  await expect(approve).toBeDisabled();
  await page.getByText('I have read and agree').click();
  await expect(shown(page).getByRole('button', { name: 'Reject' })).toBeDisabled();
  await approve.click();
  await fleet(page);
});

test('after the welcome page and the fleet, somebody else signs in in another language @tablet', async ({
  page,
}) => {
  await page.goto('/');
  await fillIn(page, 'welcome@example.com');
  await expect(page.getByRole('heading', { name: 'Your robot is connected' })).toBeVisible();
  await press(page, 'Ok');
  await fleet(page);

  await signOut(page);
  await fillIn(page, 'german@example.com');
  await fleet(page);
  await signOut(page);
  // The form keeps the language of the account that has just signed out.
  await expect(page.getByRole('button', { name: 'Anmelden' })).toBeVisible();
});

test('every refusal says why and leaves the form usable', async ({
  page,
  browser,
  cloud,
  simulator,
}) => {
  // The address doubles as the password, so it is handed to the simulator before it is typed.
  const attempt = async (email: string) => {
    // One of them has no account.
    await simulator.password(email, email).catch(() => undefined);
    await fillIn(page, email, email);
  };
  // The one device that this person may use is another one.
  const elsewhere = await browser.newPage({ baseURL: cloud.url });
  await elsewhere.goto('/');
  await fillIn(elsewhere, 'onedevice@example.com');
  await fleet(elsewhere);
  // Closed without signing out: the refusal for this account further down needs the session to
  // remain.
  await elsewhere.close();

  await page.goto('/');
  await fillIn(page, 'nobody@example', 'abc');
  await expect(page.getByText('You must provide a valid email!')).toBeVisible();
  await expect(page.getByText('You must provide a valid password!')).toBeVisible();
  for (const [email, reason] of [
    ['nobody@example.com', 'There is no account with this e-mail address.'],
    ['locked@example.com', 'This account is locked. Ask for a new password to unlock it.'],
    ['onedevice@example.com', 'is signed in on another device'],
    ['otherbrand@example.com', 'Your credentials should be used with another brand!'],
  ]) {
    await attempt(email);
    await expect(page.getByText(reason)).toBeVisible();
    // What was typed survives the refusal, and the next round types over it.
    await expect(page.locator('#InputLogin')).toHaveValue(email);
  }

  await attempt('unvalidated@example.com');
  await expect(page.getByText('Your account is not active yet')).toBeVisible();
  await page.getByRole('button', { name: 'Generate another activation request' }).click();
  await expect(page.getByText('We have sent you a new activation e-mail.')).toBeVisible();

  // Nothing takes this back before the owner signs in below, so it must hit the technician's
  // attempt alone.
  await simulator.fail('authentication/login');
  await attempt('technician@example.com');
  await expect(page.getByText('The cloud could not do this.')).toBeVisible();

  await attempt('owner@example.com');
  await fleet(page);
});

test('signing in does not wait for the page to have everything, and two taps sign in once', async ({
  page,
  simulator,
}) => {
  await simulator.answer('GET /api/', { delay: 1000 });
  await page.goto('/');
  await page.locator('#InputLogin').fill('owner@example.com');
  await page.locator('#InputPassword').fill('robots');
  await page.locator('#InputPassword').press('Enter');
  // With Enter before it, the form is triggered three times. Force skips the wait for a button
  // that can be clicked, so the taps go out even if the first attempt has disabled or covered it.
  await page.getByRole('button', { name: 'Login' }).dblclick({ force: true });
  await fleet(page);
  await page.reload();
  await fleet(page);
  // Exactly one entry: a second tap that got through, or another sign-in after the reload, would
  // make the list longer.
  expect((await simulator.requests('authentication/login')).map(({ status }) => status)).toEqual([
    200,
  ]);
});

test('one wait and one new page lie between a right password and the fleet', async ({
  page,
  simulator,
}) => {
  await simulator.answer('/api/', { delay: 100 });
  await page.goto('/');
  // The form must be up before the sampling starts, since look throws when there is no page to
  // find.
  await page.locator('#InputLogin').waitFor();
  await page.evaluate(() => {
    const seen: string[] = [];
    // The array hangs on the window because look goes on filling it after this call has returned,
    // and a later call reads it. Loading a new document in between would lose it.
    Object.assign(window, { seen });
    const look = () => {
      const { localName } = document.querySelector('app-pages > :not([inert])')!;
      const waits = !!document.querySelector('custom-activity-indicator.blocking');
      const now = `${localName}${waits ? ' waits' : ''}`;
      // Only changes are noted: sixty equal frames leave one entry.
      if (seen.at(-1) !== now) seen.push(now);
      requestAnimationFrame(look);
    };
    look();
  });
  await fillIn(page, 'owner@example.com');
  await fleet(page);
  await expect(page.locator('.blocking')).toBeHidden();
  const seen = await page.evaluate(() => (window as unknown as { seen: string[] }).seen);
  expect(seen.slice(0, 2)).toEqual(['app-login', 'app-login waits']);
  // Once the wait is over the form may not come back, not even for a frame: 'app-login',
  // 'app-login waits', 'app-login' would leave 'app-login' here and fail.
  expect(seen.slice(2).join()).not.toContain('app-login');
});

test.describe('on a German phone', () => {
  test.use({ locale: 'de-DE' });

  test('the page speaks German; what is chosen there becomes the language of the account', async ({
    page,
    browser,
    cloud,
  }) => {
    await page.goto('/registration');
    await expect(page.getByLabel('Vorname')).toBeVisible();
    await page.goto('/');
    await expect(page.getByRole('button', { name: 'Anmelden' })).toBeVisible();
    await page.getByRole('button', { name: /Deutsch$/ }).click();
    // Home takes the slider to its first value, which is English.
    await page.getByRole('slider').press('Home');
    await expect(page.getByRole('slider')).toHaveAttribute('aria-valuetext', 'English');
    await page.getByRole('button', { name: 'Gewählte Sprache übernehmen' }).click();
    await expect(page.getByRole('button', { name: 'Login' })).toBeVisible();
    await fillIn(page, 'french@example.com');
    await fleet(page);

    // Another device learns it from the account.
    const elsewhere = await browser.newPage({ baseURL: cloud.url, locale: 'de-DE' });
    await elsewhere.goto('/');
    await fillIn(elsewhere, 'french@example.com');
    await fleet(elsewhere);
    // This browser is German and nothing was chosen in it, so English can only have come with the
    // account.
    await expect(elsewhere.locator('html')).toHaveAttribute('lang', 'en');
    await elsewhere.close();
  });
});

test('the documentation leads from article to article and back @tablet', async ({ page }) => {
  await page.goto('/documentation');
  await fillIn(page, 'owner@example.com');
  const title = shown(page).locator('app-toolbar h1');
  await expect(title).toHaveText('Documentation');
  await page.getByText('Blades, wheels and contacts').click();
  // Waits until the article has replaced the start page; otherwise the old title could satisfy the
  // check after Back.
  await expect(title).not.toHaveText('Documentation');
  await press(page, 'Back');
  await expect(title).toHaveText('Documentation');
  await expect(shown(page).getByRole('button', { name: 'Back' })).toBeHidden();
});
