/*
 * Plays a phone beside a robot that it talks to directly, with a simulator in the robot's place.
 * `configure` brings the page to the robot's configuration; the tests then edit and send it, or
 * disturb the link through `simulator.link`. Results are checked on both sides, in the page's
 * toasts and questions and in the messages of `linkLog`. `send` ends by opening the configuration
 * anew, so a name checked after it is one that the robot holds. The common thread is that edits
 * are neither lost, nor sent to another robot, nor put over somebody else's without a question.
 */
import type { Page } from '@playwright/test';
import { LONG_PRESS, pointer } from './support/gestures';
import { leaveTheInternet, visit } from './support/on-site';
import { button, press, shown } from './support/screen';
import { signIn } from './support/sign-in';
import type { Simulator } from './support/simulator';
import { expect, test } from './support/test';

test.use({ contextOptions: { reducedMotion: 'reduce' } });
// `test.slow()` triples the time that a test may take, which leaves room for the waits of 15 and
// 30 seconds below.
test.beforeEach(() => test.slow());

const robotName = (page: Page) => shown(page).getByLabel('Robot Name');
const toast = (page: Page, text: string | RegExp) => page.locator('custom-toast').getByText(text);
const question = (page: Page) => page.getByRole('alertdialog');
const answer = (page: Page, label: string) =>
  question(page).getByRole('button', { name: label, exact: true }).click();

/** Beside the robot, where no cloud can be reached, on the page of the robot's configuration. */
async function configure(page: Page, simulator: Simulator): Promise<void> {
  await leaveTheInternet(page, simulator);
  await visit(page);
  await press(page, /connect to robot/i);
  await press(page, 'Configuration');
  // Waits until the configuration has been read, so that a test doesn't type into a form that is
  // still to be filled.
  await expect(robotName(page)).toHaveValue('Cricket Outfield');
}

async function send(page: Page): Promise<void> {
  await press(page, 'Send to the robot');
  // The toast has to come before the next press, or the configuration could be opened with what
  // the robot held before.
  await expect(toast(page, 'Config successfully sent to robot')).toBeVisible({ timeout: 15_000 });
  // The menu reads everything from the robot again.
  await press(page, 'Configuration');
}

const tuesday = (page: Page) =>
  shown(page).getByRole('button', { name: 'South, Tuesday, 12:00–13:00' });

/** In the week that is open. */
async function planTuesday(page: Page): Promise<void> {
  await press(page, 'Locked');
  const finger = await pointer(page, 'touch');
  // The second of six areas on the second day, at noon.
  const day = (await shown(page).locator('area-day').nth(7).boundingBox())!;
  // With six areas a day, index 7 is 6 for the first day and 1 for the second area. Half the
  // height is 12 of 24 hours, and holding the finger there makes the entry from 12:00 to 13:00.
  await finger.down({ x: day.x + day.width / 2, y: day.y + day.height / 2 });
  await page.waitForTimeout(LONG_PRESS);
  await finger.up();
  await expect(tuesday(page)).toBeVisible();
}

test('a name and a week reach the robot without any cloud @tablet', async ({ page, simulator }) => {
  await configure(page, simulator);
  // Typed and not left.
  await robotName(page).fill('Polo field');
  await send(page);
  await expect(robotName(page)).toHaveValue('Polo field');

  await press(page, 'Settings of the robot');
  await page.getByRole('dialog').getByRole('button', { name: 'English' }).waitFor();
  // Going back closes just the dialog. The configuration stays open, as the next press needs it.
  await page.goBack();
  await expect(page.getByRole('dialog')).toHaveCount(0);

  await press(page, 'Global scheduler');
  await planTuesday(page);
  await press(page, 'Back');
  await send(page);
  await press(page, 'Global scheduler');
  await expect(tuesday(page)).toBeVisible();
  await press(page, 'Back');

  // All of it over one connection.
  const { messages, phones } = await simulator.linkLog();
  expect(phones).toBe(1);
  expect(new Set(messages.map(({ client }) => client)).size).toBe(1);
  // Each message carries only what was changed since the last one: first the name, then the
  // schedule without the name again.
  const saved = messages.filter(({ topic }) => topic.includes('setparams'));
  expect(saved.map(({ body }) => Object.keys(body as object))).toEqual([
    ['Navigation/UserParameters/RobotName'],
    ['Navigation/UserParameters/Schedule'],
  ]);
  // An image that is complete but has no width has failed to load, as one that needs the internet
  // would here.
  const broken = await shown(page)
    .locator('img')
    .evaluateAll((images: HTMLImageElement[]) =>
      images.filter((image) => image.complete && !image.naturalWidth).map((image) => image.src),
    );
  expect(broken).toEqual([]);
});

/** By somebody who is back in the internet afterwards. */
async function changeOnSite(page: Page): Promise<void> {
  await signIn(page, 'staff@example.com');
  await visit(page);
  await press(page, /connect to robot/i);
  await press(page, 'Configuration');
  await robotName(page).fill('Polo field');
  await send(page);
  await press(page, 'Back');
  await press(page, 'Back');
  await answer(page, 'Quit');
  await expect(page).toHaveURL('/robots-list');
}

test('what was changed on site is not undone from home unasked', async ({ page }) => {
  await changeOnSite(page);
  await page.goto('/robot-configuration/VL204518');
  await expect(question(page)).toContainText('You have changed this robot on site');
  // The page must not choose by itself between what is stored elsewhere and what the robot holds.
  // After this answer the name has to be the one set on site.
  await answer(page, 'Load from robot');
  await expect(robotName(page)).toHaveValue('Polo field', { timeout: 15_000 });
  await expect(question(page)).toBeHidden();
});

test('what was changed on site is known to other devices once the phone is back', async ({
  page,
  browser,
  baseURL,
}) => {
  await changeOnSite(page);
  await page.reload();
  // A new context has storage of its own, so it acts as another device and can't find the name in
  // what the phone keeps.
  const context = await browser.newContext({ baseURL });
  const other = await context.newPage();
  await signIn(other, 'staff@example.com');
  // The page is opened again in each round, because the change may arrive only after the first
  // visit. Five seconds a round keep an early visit from using up all 30.
  await expect(async () => {
    await other.goto('/robot-configuration/VL204518');
    await expect(robotName(other)).toHaveValue('Polo field', { timeout: 5000 });
  }).toPass({ timeout: 30_000 });
  await context.close();
});

test('what another phone has stored meanwhile is replaced only with the word of the user', async ({
  page,
  simulator,
}) => {
  await configure(page, simulator);
  const path = 'Navigation/UserParameters';
  // Writes as another phone would, while the page still holds the name that it has read before.
  await simulator.ask('setparams', { [`${path}/RobotName`]: 'Pavilion' });
  await robotName(page).fill('Polo field');
  await press(page, 'Send to the robot');
  await expect(question(page)).toContainText('Robot Name: Pavilion');
  await answer(page, 'Cancel');
  await expect(robotName(page)).toHaveValue('Polo field');
  // The single message is the write of Pavilion above, so the page itself has sent nothing before
  // the question was answered.
  expect((await simulator.linkLog('setparams')).messages).toHaveLength(1);
  await press(page, 'Send to the robot');
  await expect(question(page)).toContainText('Robot Name: Pavilion');
  // And once more while the question is open.
  await simulator.ask('setparams', { [`${path}/RobotName`]: 'Boundary' });
  // This consent covers Pavilion, but the robot now holds Boundary. The page has to compare again
  // and ask a second time instead of replacing a name that the user hasn't seen.
  await answer(page, 'Send');
  await expect(question(page)).toContainText('Robot Name: Boundary');
  await answer(page, 'Send');
  await expect(toast(page, 'Config successfully sent to robot')).toBeVisible({ timeout: 15_000 });
  await press(page, 'Configuration');
  await expect(robotName(page)).toHaveValue('Polo field');
});

test('edits outlast a lost connection, and end with the word of the user', async ({
  page,
  simulator,
  context,
}) => {
  await configure(page, simulator);
  await robotName(page).fill('Polo field');
  // `cut` ends the connection and `refuse` keeps a new one from coming about, so the page stays at
  // connecting until `refuse` is taken back.
  await simulator.link({ refuse: true, cut: true });
  await expect(page.getByRole('status')).toHaveText('Connecting to robot...');
  await press(page, 'Read from the robot');
  await expect(toast(page, 'Robot Connection Error!')).toBeVisible();
  // This toast has to vanish first, as the one that follows `Send` has the same text and couldn't
  // be told from it.
  await expect(toast(page, 'Robot Connection Error!')).toBeHidden({ timeout: 15_000 });
  await press(page, 'Send to the robot');
  await expect(toast(page, 'Robot Connection Error!')).toBeVisible();
  await expect(robotName(page)).toHaveValue('Polo field');

  await simulator.link({ refuse: false });
  await expect(page.getByText('Connecting to robot...')).toHaveCount(0);
  await page.goBack();
  await expect(question(page)).toContainText('Robot Name: Polo field');
  // Quitting drops the edit, so the next visit shows the robot's own name again.
  await answer(page, 'Quit');
  await press(page, 'Configuration');
  await expect(robotName(page)).toHaveValue('Cricket Outfield');

  await robotName(page).fill('Polo field');
  await press(page, 'Read from the robot');
  await expect(question(page)).toContainText('Robot Name: Polo field');
  await answer(page, 'Load from robot');
  // The short limit makes sure that the form goes at once and doesn't stay on show while the robot
  // is being read.
  await expect(button(page, 'Settings of the robot')).toHaveCount(0, { timeout: 300 });
  await expect(robotName(page)).toHaveValue('Cricket Outfield');

  // Out of reach of the robot's Wi-Fi, and back.
  await robotName(page).fill('Polo field');
  await context.setOffline(true);
  await simulator.link({ cut: true });
  await expect(button(page, /connect to robot/i)).toBeVisible();
  await context.setOffline(false);
  await press(page, /connect to robot/i);
  await expect(button(page, /connect to robot/i)).toHaveCount(0);
  // The edit was made before the connection was lost and has to be listed after the new one is up.
  await press(page, 'Back');
  await expect(question(page)).toContainText('Robot Name: Polo field');
});

test('edits stay with their robot: reading it can be given up, and another one gets nothing', async ({
  page,
  simulator,
}) => {
  await configure(page, simulator);
  await robotName(page).fill('Polo field');
  await simulator.link({ silent: true });
  // Sending begins with a read of the robot, which is silent now. That is why a download shows up
  // here, and giving it up must leave the edit in the form.
  await press(page, 'Send to the robot');
  await expect(page.getByText("Downloading Robot's Configuration")).toBeVisible();
  await page.getByRole('button', { name: 'Cancel' }).click();
  await expect(page.getByText("Downloading Robot's Configuration")).toHaveCount(0);
  await expect(robotName(page)).toHaveValue('Polo field');

  // Another serial on the same link stands for another robot. The edits stay on screen, but the
  // empty log below shows that none of them has reached it.
  await simulator.link({ silent: false, serial: 'LU310044' });
  await expect(toast(page, 'LU310044 is connected now.')).toBeVisible({ timeout: 15_000 });
  await expect(robotName(page)).toHaveValue('Polo field');
  await press(page, 'Send to the robot');
  await expect(toast(page, 'Nothing has been sent.')).toBeVisible();
  expect((await simulator.linkLog('setparams')).messages).toEqual([]);
  await press(page, 'Back');
  await expect(question(page)).toContainText('Robot Name: Polo field');
  await answer(page, 'Quit');
  await expect(shown(page)).toContainText('LU310044');
});

test('a week that is open when another robot answers stays with the configuration that it belongs to', async ({
  page,
  simulator,
}) => {
  await configure(page, simulator);
  await press(page, 'Global scheduler');
  // The robot changes while the week is open. What is planned afterwards still goes into the
  // configuration read from the first robot, as its name and the question about the schedule show.
  await simulator.link({ serial: 'LU310044' });
  await expect(toast(page, 'LU310044 is connected now.')).toBeVisible({ timeout: 15_000 });
  await planTuesday(page);
  await press(page, 'Back');
  await expect(robotName(page)).toHaveValue('Cricket Outfield');
  await press(page, 'Back');
  await expect(question(page)).toContainText('Schedule');
  await answer(page, 'Quit');
  await expect(shown(page)).toContainText('LU310044');
});

test('nobody has to wait for a robot that does not tell its configuration', async ({
  page,
  simulator,
}) => {
  const downloading = page.getByText("Downloading Robot's Configuration");
  const giveUp = async () => {
    await expect(downloading).toBeVisible({ timeout: 15_000 });
    await page.getByRole('button', { name: 'Cancel' }).click();
  };
  await leaveTheInternet(page, simulator);
  await visit(page);
  // The link stands, but reads of the configuration are lost, so the download goes on until the
  // user gives it up.
  await simulator.link({ match: 'getparams', lose: 100 });
  await press(page, /connect to robot/i);
  await giveUp();
  await expect(button(page, /connect to robot/i)).toBeVisible();

  // The same match without `lose` lets the reads through again.
  await simulator.link({ match: 'getparams' });
  await press(page, /connect to robot/i);
  await press(page, 'Configuration');
  await robotName(page).fill('Polo field');
  await press(page, 'Send to the robot');
  await expect(toast(page, 'Config successfully sent to robot')).toBeVisible({ timeout: 15_000 });
  // Set only after the toast, so that sending succeeds and the loss hits the reading that follows
  // it.
  await simulator.link({ match: 'getparams', lose: 100 });
  await giveUp();
  // The menu, which reads again.
  await expect(robotName(page)).toHaveCount(0);
  await simulator.link({ match: 'getparams' });
  await press(page, 'Configuration');
  // The new name has reached the robot although the reading after it was given up.
  await expect(robotName(page)).toHaveValue('Polo field');
});

test('what the robot refuses comes back to who has left meanwhile, and nobody is asked about it in the menu', async ({
  page,
  simulator,
}) => {
  await configure(page, simulator);
  await robotName(page).fill('Polo field');
  // Within this test the name hides the helper `answer` from above.
  const answer = { Result: false, Error: 'Not now' };
  // Two seconds are enough to leave the page before the refusal arrives.
  await simulator.link({ match: 'setparams', delay: 2000, answer });
  await press(page, 'Send to the robot');
  const leave = page.getByRole('button', { name: 'Leave' });
  await leave.waitFor();
  // Going back must not take the `Leave` button away, since the next step still clicks it.
  await page.goBack();
  await leave.click();
  await expect(page.getByText('still being sent')).toBeVisible();
  await expect(toast(page, 'Not now')).toBeVisible();
  // The refusal brings the configuration back with the edit still in it.
  await expect(robotName(page)).toHaveValue('Polo field');
  await expect(question(page)).toHaveCount(0);
});
