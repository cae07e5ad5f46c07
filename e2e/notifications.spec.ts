/*
 * Checks in a browser how notifications reach the dealer: the count on the bell, the list under
 * it, popups, and the choice of channels. A test changes the simulated cloud while the page is
 * open and then waits for the page to show it. The locators at the top look the page up anew on
 * each use, so the same one serves before and after a change. A second device is played by a
 * Client signed in to the same cloud.
 */
import type { Page } from '@playwright/test';
import { Client } from '../simulator/testing/client';
import { press, shown } from './support/screen';
import { signIn } from './support/sign-in';
import type { Simulator } from './support/simulator';
import { expect, test } from './support/test';

const DEALER = 'dealer@example.com';
/** The dealer wants to hear of its alarms. */
const WATCHED = 'TCVL6848';

const badge = (page: Page) => shown(page).locator('app-toolbar .badge');
const rows = (page: Page) => shown(page).locator('notifications-center li');
const popup = (page: Page) => page.locator('notification-popup');

/**
 * Requests are matched by the end of their address, so one with a query behind it would pass by.
 * The third test must hand this same pattern to unroute to lift the filter again.
 */
const fleetAddress = /fleet2\/all$/;

/** Signs the dealer in, and then the robot gets into alarm. */
async function signInToAlarm(page: Page, simulator: Simulator): Promise<void> {
  await signIn(page, DEALER);
  // The count has to stand at 2 first; otherwise the 3 below could not be put down to the new
  // alarm.
  await expect(badge(page)).toHaveText('2');
  await simulator.robot(WATCHED, { status: 'Alarm' });
  await expect(badge(page)).toHaveText('3');
}

const takeOutOfFleet = (page: Page) =>
  page.route(fleetAddress, async (route) => {
    // The cloud's own answer is fetched and keeps its status and headers, but its body is rebuilt
    // with the shortened list alone. The handler stays in force for later loads too, until it is
    // unrouted.
    const response = await route.fetch();
    const { RobotItems } = await response.json();
    const others = RobotItems.filter(
      (robot: { SerialNumber: string }) => robot.SerialNumber !== WATCHED,
    );
    await route.fulfill({ response, json: { RobotItems: others } });
  });

test('an alarm rings the bell and leads to its robot, and is read on every device @tablet', async ({
  page,
  cloud,
  simulator,
}) => {
  await signInToAlarm(page, simulator);

  await press(page, 'Notifications, Unread: 3');
  const alarm = rows(page).first();
  await expect(alarm).toContainText('Unread');
  await alarm.getByText(WATCHED).click();
  await expect(shown(page).locator('commands')).toContainText(WATCHED);
  const elsewhere = new Client(cloud);
  await elsewhere.signIn('dealer');
  const newest = async () => (await elsewhere.get('NotificationMobile/last/50')).body[0];
  await expect.poll(newest).toMatchObject({ Sender: WATCHED, IsRead: true });
});

test('the old alarms of a robot that has left the fleet open it no more @tablet', async ({
  page,
  simulator,
}) => {
  await signInToAlarm(page, simulator);
  await takeOutOfFleet(page);
  // Listening starts before the press, since an answer that came earlier would be missed.
  const renewed = page.waitForResponse(fleetAddress);
  await press(page, 'Refresh');
  await renewed;
  await press(page, 'Notifications, Unread: 3');
  await rows(page).first().getByText(WATCHED).click();
  await expect(page.getByText(`The robot ${WATCHED} is not in your fleet.`)).toBeVisible();
  await expect(page).toHaveURL('/robots-list');
});

test('an alarm opens a robot that was added on another device since the sign-in @tablet', async ({
  page,
  simulator,
}) => {
  // Set before the sign-in, so that the first fleet the page loads lacks the robot.
  await takeOutOfFleet(page);
  await signIn(page, DEALER);
  await expect(badge(page)).toHaveText('2');
  await page.unroute(fleetAddress);
  await simulator.robot(WATCHED, { status: 'Alarm' });
  await expect(badge(page)).toHaveText('3');
  const openAlarm = async () => {
    await press(page, /^Notifications/);
    await rows(page).first().getByText(WATCHED).click();
  };
  // These failures have to be used up by the first opening, which ends in the toast; the second
  // one expects the robot's commands.
  await simulator.fail('fleet2/all', 4);
  await openAlarm();
  await expect(page.locator('custom-toast')).toHaveText(
    'The cloud could not do this. Please try again in a moment.',
  );
  await openAlarm();
  await expect(shown(page).locator('commands')).toContainText(WATCHED);
});

test('what was seen under the bell is read, also when somebody goes on to a robot at once', async ({
  page,
}) => {
  await signIn(page, DEALER);
  await press(page, 'Notifications, Unread: 2');
  await expect(rows(page).first()).toContainText('Unread');
  await page.keyboard.press('Escape');
  await shown(page).locator('robot-list-item').first().click();
  await expect(shown(page).locator('commands')).toBeVisible();
  await press(page, 'Back');
  await expect(badge(page)).toHaveCount(0);
});

test('popups come one after the other, and never again once they were closed', async ({
  page,
  simulator,
}) => {
  await signIn(page, DEALER);
  await expect(badge(page)).toHaveText('2');
  for (const title of ['First', 'Second', 'Third'])
    await simulator.tell('_notify', {
      ...{ email: DEALER, title, text: `${title} text`, display: 'Popup' },
      ...(title === 'Second' && { rich: 'Some **bold** words' }),
    });
  const texts = ['First text', 'Some bold words', 'Third text'];
  const seen = new Set<string>();
  // Each round looks for the texts not seen yet: after 'First text' the pattern is 'Some bold
  // words|Third text'. The count of 1 fails if two new popups stand open together.
  while (seen.size < texts.length) {
    // One that is closing is still there for a moment.
    const open = popup(page).filter({
      hasText: new RegExp(texts.filter((text) => !seen.has(text)).join('|')),
    });
    await expect(open).toHaveCount(1);
    seen.add((await open.locator('.content').innerText()).trim());
    await open.getByRole('button', { name: 'Close' }).click();
  }
  await expect(badge(page)).toHaveText('2');
  await expect(popup(page)).toHaveCount(0);
});

test('a failed save keeps the chosen channels and says so', async ({ page, simulator }) => {
  await signIn(page, DEALER);
  await shown(page).locator('app-container').waitFor();
  await page.goto(`/robot/${WATCHED}`);
  await press(page, 'More');
  await page.getByRole('menuitem', { name: 'Notification Config' }).click();
  const settings = page.locator('notification-config');
  const email = settings.getByRole('switch', { name: 'E-mail' });
  const update = settings.getByRole('button', { name: 'Update' });
  await expect(email).toHaveAttribute('aria-checked', 'false');
  await expect(update).toBeDisabled();
  await email.click();
  await simulator.fail('PUT /api/UserNotificationConfiguration');
  await update.click();
  await expect(page.locator('custom-toast')).toContainText('The cloud could not do this');
  await expect(email).toHaveAttribute('aria-checked', 'true');
  await update.click();
  await expect(settings).toHaveCount(0);
  await expect(page.locator('custom-toast').last()).toContainText('have been saved');
  // Both saves were recorded, the failed one first, so the second entry is the one that went
  // through. The order of the ids counts in this comparison.
  const [, saved] = await simulator.requests('PUT /api/UserNotificationConfiguration');
  expect(saved.body).toMatchObject({ RobotSerial: WATCHED, ChannelIds: [2, 4, 1] });
});

test('what was deleted on another device is gone here too, and the empty list says so', async ({
  page,
  cloud,
}) => {
  await signIn(page, DEALER);
  await press(page, /^Notifications/);
  await expect(rows(page)).toHaveCount(6);
  const elsewhere = new Client(cloud);
  await elsewhere.signIn('dealer');
  const all = (await elsewhere.get('NotificationMobile/last/50')).body as { Id: number }[];
  await elsewhere.post(
    'Notification/delete/all',
    all.map(({ Id }) => Id),
  );
  await expect(rows(page)).toHaveCount(0);
  // Nothing covers it.
  await shown(page).getByText('No Data').click({ trial: true });
});

test('impatient taps on a cross delete one notification and open none', async ({
  page,
  simulator,
}) => {
  await page.clock.install();
  await signIn(page, DEALER);
  await press(page, /^Notifications/);
  await expect(rows(page)).toHaveCount(6);
  // The list that comes with the pane has settled.
  await page.clock.runFor(1000);
  // From here the page's timers stand still until runFor moves them. The target lies a minute
  // ahead because the page's clock was already pushed forward by a second and must not be paused
  // at a time it has passed.
  await page.clock.pauseAt(Date.now() + 60_000);
  const cross = rows(page).first().getByRole('button', { name: 'Delete' });
  // The pane has come to rest.
  await cross.click({ trial: true });
  // The spot is measured once and tapped with the bare mouse, which does not wait for a button to
  // be ready and hits whatever row has moved there.
  const place = (await cross.boundingBox())!;
  const tap = () => page.mouse.click(place.x + 20, place.y + 20);
  const deleted = async () => (await simulator.requests('DELETE /api/Notification/')).length;
  await simulator.answer('DELETE /api/Notification/', { delay: 300, failures: 1 });
  await tap();
  await tap();
  const remaining = async () => {
    // The page draws in its own time.
    await page.clock.runFor(20);
    return rows(page).count();
  };
  await expect.poll(remaining).toBe(5);
  await tap();
  // Beside the cross, where another row has just come to stand.
  await page.mouse.click(place.x - 40, place.y + 20);
  await page.clock.runFor(500);
  // Neither the second tap during the pending request nor the two after the row had gone sent a
  // DELETE.
  expect(await deleted()).toBe(1);
  // The device's clock was ahead.
  await page.clock.setSystemTime(Date.now() - 3_600_000);
  // Date now reads an hour earlier. A pause between taps that was measured by it would last that
  // hour, and this tap would be lost.
  await tap();
  await expect.poll(remaining).toBe(4);
  expect(await deleted()).toBe(2);
});
