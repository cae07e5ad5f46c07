/*
 * Checks that a robot's information page tells the truth when loading or saving goes wrong.
 * Failures are ordered from the simulator before the request they are meant for; the page then has
 * to keep what it last knew, say that something failed, and succeed when the same step is
 * repeated. The tests sign in first and open the robot by its address afterwards, which loads the
 * app afresh.
 */
import type { Page } from '@playwright/test';
import { press, shown } from './support/screen';
import { signIn } from './support/sign-in';
import { loseAnswer } from './support/lost-answer';
import { expect, test } from './support/test';

const ROBOT = 'TCVL6848';

/**
 * Returns as soon as the choice is confirmed and does not wait for the save, so callers check the
 * outcome themselves.
 */
async function wish(page: Page, version: string): Promise<void> {
  await press(page, 'Edit Robot Version');
  const picker = page.locator('list-item-picker');
  await picker.getByRole('option', { name: version }).click();
  await picker.getByRole('button', { name: 'Select' }).click();
}

test('a failed load can be tried again, and what staff change is saved or said to have failed @tablet', async ({
  page,
  simulator,
}) => {
  await simulator.fail(`GET /api/Robot/${ROBOT}/version`);
  await signIn(page, 'staff@example.com');
  await shown(page).locator('app-container').waitFor();
  await page.goto(`/robot-informations/${ROBOT}`);
  const screen = shown(page);
  await screen.locator('.notice').getByRole('button', { name: 'Refresh' }).click();
  await expect(screen.locator('general-information')).toContainText(ROBOT);
  await expect(screen.locator('vpn-information')).toContainText('tcvl6848.vpn.example.com');

  // The choice stays on screen until the cloud has it.
  await press(page, 'Select FieldTypes configuration');
  const editor = page.locator('field-types-edit');
  const type = editor.getByRole('checkbox', { checked: false }).first();
  // The locator means the first unchecked box at the moment of use. After the click that is
  // another one, so the name is kept to find this one again.
  const name = (await type.innerText()).trim();
  await type.click();
  await simulator.fail(`PUT /api/fieldtype/${ROBOT}`);
  await editor.getByRole('button', { name: 'Save' }).click();
  await expect(page.locator('custom-toast')).toContainText('The cloud could not do this');
  await expect(editor.getByRole('checkbox', { name, checked: true })).toBeVisible();
  // The failure was for one request, so the same choice goes through now.
  await editor.getByRole('button', { name: 'Save' }).click();
  await expect(editor).toHaveCount(0);
  await expect(screen.locator('field-types')).toContainText(name);
});

test('what could not be read is never saved back, and the version in force stays in sight', async ({
  page,
  simulator,
}) => {
  // Two failures: one for the load of the page, one for the first Retry. The second Retry gets
  // through.
  await simulator.fail(`GET /api/fieldtype/${ROBOT}`, 2);
  await signIn(page, 'technician@example.com');
  await shown(page).locator('app-container').waitFor();
  await page.goto(`/robot-informations/${ROBOT}`);
  const failure = page.locator('custom-toast').getByText('The cloud could not do this');
  await shown(page).locator('field-types').getByRole('button', { name: 'Retry' }).click();
  await expect(failure).toBeVisible();
  await expect(page.locator('field-types-edit')).toHaveCount(0);
  await press(page, 'Retry');
  // At least one box is ticked, so the editor opened on the choice that was read, not on an empty
  // one.
  await expect(
    page.locator('field-types-edit').getByRole('checkbox', { checked: true }),
  ).not.toHaveCount(0);
  await page.locator('field-types-edit').getByRole('button', { name: 'Close' }).click();
  // The old message has to be gone, or it would pass for the one expected after the next failure.
  await expect(failure).toBeHidden();

  const software = shown(page).locator('software-information');
  await simulator.fail(`PUT /api/Robot/${ROBOT}/version`);
  await wish(page, '5.2.0');
  await expect(failure).toBeVisible();
  await expect(software).toContainText('5.1.4 (set for this robot)');
  await wish(page, '5.2.0');
  await expect(software).toContainText('5.2.0 (set for this robot)');

  // The page falls back on what it knows.
  await expect(failure).toBeHidden();
  await simulator.fail(`GET /api/Robot/${ROBOT}/version`);
  await press(page, 'Refresh');
  await expect(failure).toBeVisible();
  await expect(software).toContainText('5.2.0 (set for this robot)');
});

test('a choice whose answer was lost is there all the same', async ({ page }) => {
  // Triples the time allowed for this test.
  test.slow();
  await signIn(page, 'technician@example.com');
  await shown(page).locator('app-container').waitFor();
  await page.goto(`/robot-informations/${ROBOT}`);
  // In place before the choice is made, so that the answer to this save is the one lost.
  await loseAnswer(page, /Robot\/\w+\/version/);
  await wish(page, '5.2.0');
  await expect(page.getByText('Robot version updated!')).toBeVisible();
  await expect(shown(page).locator('software-information')).toContainText('5.2.0 (set for');

  const editor = page.locator('field-types-edit');
  await press(page, 'Select FieldTypes configuration');
  const free = editor.getByRole('checkbox', { checked: false }).first();
  const name = (await free.innerText()).trim();
  await free.click();
  await loseAnswer(page, /fieldtype\/\w+$/);
  await editor.getByRole('button', { name: 'Save' }).click();
  await expect(shown(page).locator('field-types')).toContainText(name);
  await expect(editor).toHaveCount(0);
});

test('without a network the page stays as it was, and reads by itself afterwards', async ({
  page,
  context,
  simulator,
}) => {
  await signIn(page, 'staff@example.com');
  await shown(page).locator('app-container').waitFor();
  await page.goto(`/robot-informations/${ROBOT}`);
  const general = shown(page).locator('general-information');
  await expect(general).toContainText(ROBOT);
  await context.setOffline(true);
  await press(page, 'Refresh');
  await expect(page.locator('custom-toast')).toContainText('Please activate network!');
  await expect(general).toContainText(ROBOT);
  const read = async () => (await simulator.requests(`GET /api/Robot/${ROBOT}/version`)).length;
  // Still the one read from the opening: the press on Refresh did not reach the cloud.
  expect(await read()).toBe(1);
  await context.setOffline(false);
  // The second read comes without another press, once the network is back.
  await expect.poll(read).toBe(2);
  await expect(general).toContainText(ROBOT);
});
