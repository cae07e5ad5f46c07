/*
 * Checks what people are told when the cloud refuses, delays or cuts off what they asked for. The
 * tests bend the answers of the simulated cloud through `simulator`, act on the page as a person
 * would, and then read the toasts or the page. A switch with `failures: 1` is used up by one
 * request, so the next attempt goes through; one without it holds until `heal` or the reset before
 * the next test. An answer has to be bent before the action that asks for it.
 */
import type { Page } from '@playwright/test';
import { button, press, shown } from './support/screen';
import { fillIn, signIn } from './support/sign-in';
import { expect, test } from './support/test';

/**
 * Waits for the address of the robot list, by which these tests know that somebody has got in.
 */
const inside = (page: Page) => expect(page).toHaveURL('/robots-list');
const toasts = (page: Page) => page.locator('custom-toast .toast');

test('only the cloud calls a password incorrect @tablet', async ({ page, simulator }) => {
  const modal = page.getByRole('dialog');
  const incorrect = toasts(page).filter({ hasText: 'The current password is incorrect!' });
  // `null` leaves the field of the current password untouched. The new password has 13 characters,
  // one more than the cloud asks for.
  const change = async (current: string | null) => {
    if (current) await modal.getByLabel('Current password', { exact: true }).fill(current);
    for (const name of ['New password', 'New password (verification)'])
      await modal.getByLabel(name, { exact: true }).fill('twelveletters');
    await modal.getByRole('button', { name: 'Apply' }).click();
  };
  // Oldest first, so an attempt that the application repeats by itself shows up, too.
  const changes = async () =>
    (await simulator.requests('ChangePassword')).map(({ status }) => status);

  // Triples the time limit, from 60 seconds to 180.
  test.slow();
  await page.goto('/gallery/modals');
  await press(page, 'Change');
  await expect(modal).toBeVisible();
  // The session has ended meanwhile: another one takes its place, and the change goes through.
  await simulator.endSession();
  await change('robots');
  await expect(toasts(page)).toHaveText('Your password has been changed.');
  // Both requests carried the same password: the 401 came from the ended session, and the repeat
  // succeeded. From here on the password is `twelveletters`.
  expect(await changes()).toEqual([401, 200]);

  // A browser that was reloaded keeps no password.
  await page.reload();
  await press(page, 'Change');
  // `robots` is the old password by now, so this time the refusal does concern the password.
  await change('robots');
  await expect(incorrect).toBeVisible();
  // This toast has to go first: the next check expects a single toast, and the last one must not
  // find this one still there.
  await expect(incorrect).toBeHidden();
  await simulator.answer('ChangePassword', { close: true });
  await change('twelveletters');
  await expect(toasts(page)).toContainText('Nobody knows which password holds now');
  await simulator.heal('ChangePassword');
  await simulator.endSession();
  await change(null);
  await expect(page.getByText('Your session has ended. Please sign in again.')).toBeVisible();
  // Passes at once when nothing is there, so it has to follow the message about the session, which
  // shows that the refusal has been dealt with.
  await expect(incorrect).toBeHidden();
});

test('a refused sign-in says why, in words for people', async ({ page, simulator }) => {
  await page.goto('/');
  await expect(button(page, 'Login')).toBeVisible();
  const source = '<html><body>Blocked by the proxy</body></html>';
  // The bodies are HTML, nothing and a record; none of them may reach people as it is.
  for (const [status, body, words] of [
    [403, source, 'You do not have the right to do this.'],
    [401, null, 'This e-mail address and password do not belong together.'],
    [423, { reason: 4 }, 'This account is locked.'],
  ] as const) {
    await simulator.answer('authentication/login', { status, body, failures: 1 });
    await fillIn(page, 'owner@example.com', `robots${status}`);
    // Toasts of earlier rounds may still be on screen, so the newest is read.
    await expect(toasts(page).last()).toContainText(words);
  }
  await simulator.answer('authentication/login', { close: true });
  await fillIn(page, 'owner@example.com');
  await expect(toasts(page).last()).toHaveText('Server did not respond correctly!');
  // `proxy` would come from the HTML body, and `object` from a record turned into text as `[object
  // Object]`.
  await expect(page.getByText(/activate|proxy|object|not active/i)).toHaveCount(0);
});

test('a cloud that is being updated says so, and what was typed stays', async ({
  page,
  simulator,
}) => {
  const updated = page.getByText('The servers are being updated');
  await page.goto('/');
  await expect(button(page, 'Login')).toBeVisible();
  await simulator.answer('authentication/login', { status: 503, failures: 1 });
  await fillIn(page, 'owner@example.com');
  await expect(updated).toBeVisible();
  await expect(page.locator('#InputLogin')).toHaveValue('owner@example.com');
  // Nothing is typed again, so this succeeds only if the password has stayed in its field as well.
  await press(page, 'Login');
  await inside(page);

  await press(page, 'Menu');
  await press(page, 'Add another robot');
  // Locators are looked up anew at each use, so the checks after Retry read the fields that are on
  // screen then.
  const serial = shown(page).getByLabel('Serial number', { exact: true });
  const code = shown(page).getByLabel('Validation code', { exact: true });
  await serial.fill('TEVL0000');
  await code.fill('ABCD');
  await simulator.answer('Robot/Find', { status: 503, failures: 1 });
  await code.press('Enter');
  await press(page, 'Retry');
  await expect(code).toHaveValue('ABCD');
  await expect(serial).toHaveValue('TEVL0000');
});

test('who is right is let in, whether or not the texts come', async ({ page, simulator }) => {
  await page.goto('/');
  await expect(button(page, 'Login')).toBeVisible();
  const texts = async () => (await simulator.requests('GET /api/translation')).at(-1)?.status;
  // The login page must have its own texts first, or the delay below could hold them up. Until a
  // request is answered there is no 200, and the poll goes on.
  await expect.poll(texts).toBe(200);
  // A minute is far more than the 7 seconds `inside` waits, so the test fails if the sign-in waits
  // for the texts.
  await simulator.answer('GET /api/translation', { delay: 60_000 });
  await fillIn(page, 'german@example.com');
  await inside(page);
});

test('the terms show that they are being approved, and that they could not be read', async ({
  page,
  simulator,
}) => {
  test.slow();
  // Set up before signing in, so that the chunk cannot slip through earlier. The pattern fits
  // other chunks too, so the formatter is known by a word in its code; the rest are passed on.
  await page.route(/chunk-/, async (route) => {
    const answer = await route.fetch();
    const isFormatter = /blockquote_open/.test(await answer.text());
    return isFormatter ? route.abort() : route.fulfill({ response: answer });
  });
  await signIn(page, 'gdpr@example.com');
  await expect(button(page, 'Retry')).toBeVisible();
  await page.unroute(/chunk-/);
  await press(page, 'Retry');
  await expect(page.locator('MarkdownView')).toContainText(/\w/);

  // The delay keeps `Saving` on screen long enough to be seen. The failure is used up by the first
  // attempt, so the second Approve goes through.
  await simulator.answer('approvegdpr', { delay: 1500, status: 500, body: null, failures: 1 });
  await page.getByText('I have read and agree').click();
  await press(page, 'Approve');
  await expect(page.getByText('Saving')).toBeVisible();
  await expect(toasts(page)).toContainText('The cloud could not do this.');
  await press(page, 'Approve');
  await inside(page);
});

test('a command without an answer leaves open whether the robot has it', async ({
  page,
  simulator,
}) => {
  await signIn(page, 'owner@example.com');
  // Without `failures` a repeated attempt is cut off as well, so no later answer can settle the
  // matter.
  await simulator.answer('SetMode', { close: true });
  await shown(page)
    .getByRole('button', { name: /^work$/i })
    .click();
  await page.getByRole('alertdialog').getByRole('button').nth(1).click();
  await expect(toasts(page)).toContainText('Nobody knows whether this has arrived');
});

test('a cancelled download is no failure', async ({ page, simulator }) => {
  await page.goto('/');
  await expect(button(page, 'Login')).toBeVisible();
  // Keeps the list on its way while Cancel is looked for and pressed.
  await simulator.answer('GET /api/fleet2/all', { delay: 20_000 });
  await fillIn(page, 'dealer@example.com');
  await page.getByRole('button', { name: 'Cancel' }).click();
  await expect(page.getByText('Your robots have not been loaded.')).toBeVisible();
  // A count of 0 would also pass before anything has happened, so this waits for the text above.
  await expect(toasts(page)).toHaveCount(0);
});
