/*
 * Edits the configuration of one robot in the browser and checks what is sent, what the page says
 * when that fails, and that edits are kept until somebody gives them up. Most tests open the page
 * by its address, change the robot's name and then disturb one stage through the simulator: the
 * request to the cloud, the state of the operation on the robot, or the robot itself. Disturbances
 * are set after the page has loaded, so that loading isn't hit by them. Sending goes through the
 * cloud first and is settled only when the robot's operation has ended.
 */
import type { Page } from '@playwright/test';
import { button, press, shown } from './support/screen';
import { fillIn, signIn } from './support/sign-in';
import { expect, test } from './support/test';

const MOWER = 'TEVL5452';
// Robots take their time.
test.describe.configure({ timeout: 90_000 });

/**
 * These requests ask how far the robot has got. Failing one leaves the outcome unknown, whereas
 * failing SaveConfig means that the cloud has refused.
 */
const operations = { read: 'GetCurrentReadOperation', write: 'GetCurrentWriteOperation' };

const toast = (page: Page, text: string | RegExp) => page.locator('custom-toast').getByText(text);
/**
 * Questions have the role alertdialog and editors the role dialog; neither locator finds the
 * other, so a test can tell which of them is open.
 */
const question = (page: Page) => page.getByRole('alertdialog');
const answer = (page: Page, label: string) =>
  question(page).getByRole('button', { name: label, exact: true }).click();
const editor = (page: Page) => page.getByRole('dialog');
const closeEditor = async (page: Page) => {
  await editor(page).getByRole('button', { name: 'Close', exact: true }).click();
  // Waits until the editor has gone, because the next press is meant for the page behind it.
  await expect(editor(page)).toHaveCount(0);
};
const robotName = (page: Page) => shown(page).getByLabel('Robot Name');
const box = (page: Page, title: string) =>
  shown(page)
    .locator('configurator-boxes section')
    .filter({ has: page.getByRole('heading', { name: title, exact: true }) });
/**
 * The state is shown as a picture, so tests read its accessible name instead of a text.
 */
const status = (page: Page) => shown(page).locator('.status [role=img]').first();

/** By its address, which leads there through the sign-in. */
async function configure(page: Page, email = 'technician@example.com'): Promise<void> {
  await page.goto(`/robot-configuration/${MOWER}`);
  await fillIn(page, email);
  // The field appears when the configuration has been loaded; tests that break requests do so only
  // after this.
  await expect(robotName(page)).toBeVisible({ timeout: 15_000 });
}

test('three changes reach the robot, and nothing else @tablet', async ({ page }) => {
  await signIn(page, 'technician@example.com');
  await page.locator('robot-list-item').filter({ hasText: MOWER }).locator('.robot').click();
  await press(page, 'Parameters');

  await press(page, 'Settings of SOUTH');
  await editor(page).getByRole('slider', { name: 'Cutting height' }).press('ArrowRight');
  await closeEditor(page);
  await press(page, 'Distribution of work');
  const areas = editor(page).getByRole('listitem');
  // What one area gains the other gives up: NORTH ends at 31% and SOUTH at 29%, and the total
  // stays at 100%.
  await areas.filter({ hasText: 'NORTH' }).getByRole('button', { name: 'Increase' }).click();
  await areas.filter({ hasText: 'SOUTH' }).getByRole('button', { name: 'Decrease' }).click();
  await expect(editor(page).getByRole('status')).toHaveText('Total: 100%');
  await closeEditor(page);
  // The last letter of the pattern is a flag, not a unit: it lets the dot run across line breaks
  // between the share and the height.
  await expect(box(page, 'SOUTH')).toContainText(/29%.*60 mm/s);

  // Typed and not left: the back button takes the focus from nobody.
  await robotName(page).fill('Polo field');
  await press(page, 'Back');
  // Only the lines with a bullet name changes. Comparing the whole list shows that nothing but the
  // name and the two areas is about to be sent.
  const lines = (await question(page).innerText()).split('\n').filter((line) => /^•/.test(line));
  expect(lines).toEqual(['• Robot Name: Polo field', '• Areas: North, South']);
  await answer(page, 'Save');
  await expect(toast(page, 'Config successfully sent to robot')).toBeVisible({ timeout: 15_000 });

  // From the robot itself.
  await press(page, 'Parameters');
  await press(page, 'Read from the robot');
  await answer(page, 'Load from robot');
  // The field has to vanish first. Otherwise the next line could be content with the value that
  // was typed before, without anything having been read.
  await expect(robotName(page)).toHaveCount(0);
  await expect(robotName(page)).toHaveValue('Polo field', { timeout: 15_000 });
  await expect(box(page, 'NORTH')).toContainText('31%');
  await expect(box(page, 'SOUTH')).toContainText(/29%.*60 mm/s);
  await press(page, 'Back');
  // That no question is open means something only after the page has been left, so its
  // disappearance is awaited first.
  await expect(shown(page).locator('configurator')).toHaveCount(0);
  await expect(question(page)).toHaveCount(0);
});

test('two people configure one robot: nobody undoes the other unasked', async ({
  page,
  browser,
  baseURL,
  simulator,
}) => {
  // A context has its own cookies and storage, so a second person can be signed in beside the
  // first. The base address is handed on because configure uses a relative one.
  const context = await browser.newContext({ baseURL });
  const other = await context.newPage();
  await configure(page);
  // Both have loaded before either sends: from here on the first page holds a state that the other
  // is about to change.
  await configure(other, 'dealer@example.com');

  await press(other, 'Settings of SOUTH');
  await editor(other).getByRole('slider', { name: 'Cutting height' }).press('ArrowRight');
  await closeEditor(other);
  await press(other, 'Send to the robot');
  await expect(toast(other, 'Config successfully sent to robot')).toBeVisible({ timeout: 15_000 });

  await robotName(page).fill('Polo field');
  await press(page, 'Send to the robot');
  // The question names the area that the other person changed, not the name that is typed here.
  await expect(question(page)).toContainText('Areas: South');
  await answer(page, 'Cancel');
  // The one request is the other person's: a cancelled question has sent nothing.
  expect(await simulator.requests('SaveConfig')).toHaveLength(1);
  await expect(robotName(page)).toHaveValue('Polo field');
  await press(page, 'Send to the robot');
  await answer(page, 'Send');
  await expect(toast(page, 'Config successfully sent to robot')).toBeVisible({ timeout: 15_000 });
  await context.close();
});

test('without a network nothing that was edited is lost', async ({ page, context }) => {
  await configure(page);
  await robotName(page).fill('Polo field');
  await context.setOffline(true);
  await press(page, 'Read from the robot');
  // Loading would replace the edits, so it must not clear them before it is known that there is a
  // network.
  await answer(page, 'Load from robot');
  await expect(toast(page, 'Please activate network!')).toBeVisible();
  await expect(robotName(page)).toHaveValue('Polo field');

  await press(page, 'Send to the robot');
  await expect(toast(page, 'Nothing has been sent.')).toBeVisible();
  await press(page, 'Back');
  await expect(question(page)).toContainText('Robot Name: Polo field');
  // Close stays on the page with the edits, unlike Quit, which leaves without them.
  await answer(page, 'Close');
  await expect(robotName(page)).toHaveValue('Polo field');
});

// One test for each row: the request that fails and the message it leads to. The first failure is
// a certain one, the second leaves open what the robot has, but neither may pass for confirmed.
for (const [what, during, message] of [
  ['is refused', 'SaveConfig', 'The configuration could not be saved.'],
  ['gets lost on its way', operations.write, 'It is not known whether the robot has taken'],
] as const)
  test(`a save that ${what} is not called one, and leaving asks`, async ({ page, simulator }) => {
    await configure(page);
    await robotName(page).fill('Polo field');
    await simulator.fail(during);
    await press(page, 'Send to the robot');
    await expect(toast(page, message)).toBeVisible();
    await expect(status(page)).toHaveAccessibleName('Not confirmed by the robot');
    await press(page, 'Back');
    await expect(question(page)).toContainText('Robot Name: Polo field');
    await answer(page, 'Quit');
    await expect(page).toHaveURL(/robots-list/);
  });

test('a cloud that is being updated says so to who reads or sends, and takes no edits', async ({
  page,
  simulator,
}) => {
  await configure(page);
  await robotName(page).fill('Polo field');
  const updated = page.getByText('The servers are being updated');
  // Sending reads the configuration before it saves, so the same button meets the failure once in
  // each of the two requests. One failure each lets the next attempt through.
  for (const during of ['GetConfig', 'SaveConfig']) {
    await simulator.answer(during, { status: 503, failures: 1 });
    await press(page, 'Send to the robot');
    await expect(updated).toBeVisible();
    // Told once on a page of its own, from then on above this one.
    if (during === 'GetConfig') await press(page, 'Retry');
    await expect(robotName(page)).toHaveValue('Polo field');
    // The message must be gone before the next round, or that round would find the old one.
    await expect(updated).toBeHidden();
  }
  await simulator.answer(operations.read, { status: 503, failures: 1 });
  await press(page, 'Read from the robot');
  await answer(page, 'Load from robot');
  await expect(updated).toBeVisible();
});

test('a robot that is offline has not taken anything, also after a restart and for who leaves', async ({
  page,
  simulator,
}) => {
  await configure(page);
  await simulator.robot(MOWER, { online: false });
  await robotName(page).fill('Polo field');
  await press(page, 'Send to the robot');
  await expect(toast(page, 'The robot is offline.')).toBeVisible({ timeout: 15_000 });
  // The edits and the failed sending outlive the reload below, which is why the question comes up
  // without anything being typed again.
  await expect(status(page)).toHaveAccessibleName('Not confirmed by the robot');
  await page.reload();
  await expect(question(page)).toContainText('have not been sent successfully');
  await answer(page, 'Push');
  await expect(page.getByText("Uploading robots's configuration")).toBeVisible();
  await page.getByRole('button', { name: 'Leave' }).click();
  // The message now appears away from the robot's page, so it starts with the robot's number.
  await expect(toast(page, `${MOWER}: The robot is offline.`)).toBeVisible({ timeout: 15_000 });
});

test('who leaves while the robot takes a configuration finds it on its way, not lost', async ({
  page,
  simulator,
}) => {
  await configure(page);
  await robotName(page).fill('Polo field');
  // One that takes its time.
  await simulator.robot(MOWER, { online: false });
  // Says that the operation is still running, however often it is asked, until the answer is
  // healed below.
  await simulator.answer(operations.write, { body: { HasOperation: true, IsSuccess: false } });
  await press(page, 'Send to the robot');
  await expect(page.getByText("Uploading robots's configuration")).toBeVisible();
  await page.getByRole('button', { name: 'Leave' }).click();
  await expect(shown(page).locator('configurator')).toHaveCount(0);
  await expect(question(page)).toHaveCount(0);

  // A full load of the page: what it knows about the running operation can't come from memory.
  await page.goto(`/robot-configuration/${MOWER}`);
  await expect(page.getByText('is still being sent to the robot')).toBeVisible();
  await expect(question(page)).toHaveCount(0);
  // With the true state back, the robot is still offline, so the sending ends as failed and the
  // question is asked.
  await simulator.heal(operations.write);
  await expect(question(page)).toContainText('have not been sent successfully');
  await answer(page, 'Close');
  await expect(robotName(page)).toHaveValue('Polo field');
  // Coming back has followed the first request and not sent a second.
  expect(await simulator.requests('SaveConfig')).toHaveLength(1);

  await simulator.robot(MOWER);
  await robotName(page).fill('Rugby field');
  await press(page, 'Send to the robot');
  await expect(page.getByRole('button', { name: 'Leave' })).toBeVisible();
  // In a hurry.
  for (let presses = 0; presses < 2; presses++) await page.evaluate(() => history.back());
  // Going back twice in a row must end on the list and not beyond it, and without a question,
  // since the configuration is on its way.
  await expect(page).toHaveURL(/robots-list/);
  await expect(question(page)).toHaveCount(0);
});

test('signing out waits for what is on its way to the cloud', async ({ page, simulator }) => {
  await configure(page);
  await robotName(page).fill('Polo field');
  // Only the first request is slow: six seconds, well within the fifteen that the sign-in page is
  // given to appear.
  await simulator.answer('SaveConfig', { delay: 6000, failures: 1 });
  await press(page, 'Send to the robot');
  await page.getByRole('button', { name: 'Leave' }).click();
  await press(page, 'Menu');
  await press(page, 'Logout');
  await expect(page.locator('#InputLogin')).toBeVisible({ timeout: 15_000 });
  const saved = async () => (await simulator.requests('SaveConfig')).map(({ status }) => status);
  // A single request that ended with 200: signing out has neither cut it off nor caused another.
  await expect.poll(saved).toEqual([200]);
});

test('who loses sight of the reading can ask again', async ({ page, simulator }) => {
  await configure(page);
  await robotName(page).fill('Polo field');
  await simulator.fail(operations.read);
  await press(page, 'Read from the robot');
  await answer(page, 'Load from robot');
  await expect(toast(page, 'It is not known whether the robot has sent')).toBeVisible();
  await expect(robotName(page)).toHaveValue('Polo field');

  // No operation is running and the last one succeeded, so the page takes the reading as finished
  // and replaces the typed name.
  await simulator.answer(operations.read, { body: { HasOperation: false, IsSuccess: true } });
  await press(page, 'Read from the robot');
  await answer(page, 'Load from robot');
  await expect(robotName(page)).not.toHaveValue('Polo field');
  await expect(button(page, 'Settings of NORTH')).toBeVisible();
});

test('who may only look finds nothing to push @tablet', async ({ page }) => {
  await configure(page, 'keeper@example.com');
  await expect(robotName(page)).toBeDisabled();
  await expect(box(page, 'NORTH')).toBeVisible();
  // Counts the buttons of the whole configurator, so one for sending or reading would make it two;
  // the one left is labelled with a time.
  await expect(shown(page).locator('configurator').getByRole('button')).toHaveCount(1);
  await expect(button(page, /\d\d:\d\d/)).toBeVisible();
});

test('who may edit but not save is told so, and asked before the edits go', async ({ page }) => {
  await configure(page, 'warranty@example.com');
  await robotName(page).fill('Polo field');
  await press(page, 'Send to the robot');
  await expect(toast(page, 'You cannot modify the current configuration!')).toBeVisible();
  await press(page, 'Back');
  await expect(question(page)).toContainText('Robot Name: Polo field');
  // Without exact the name is matched as a part and in either case, so a longer label with "save"
  // in it would be found too.
  await expect(question(page).getByRole('button', { name: 'Save' })).toHaveCount(0);
});
