/*
 * Checks the page from which a robot is commanded: a command goes out after a confirmation, and a
 * bar follows it by asking the cloud again and again how it stands. The page's clock is under
 * control, so a test sets the robot's reply in the simulator, moves the clock to the next
 * question, and reads bar and messages. Delays in the simulator are not moved by that clock.
 * Several tests collect messages from before the critical step, since one that should not appear
 * cannot be waited for.
 */
import type { Page } from '@playwright/test';
import { Client } from '../simulator/testing/client';
import { pointer } from './support/gestures';
import { button, hearToasts, press, shown } from './support/screen';
import { signIn } from './support/sign-in';
import { expect, test } from './support/test';

/** Both are the dealer's own, online, and take commands. */
const [MOWER, OTHER] = ['TEVL5452', 'VL131048'];

const card = (page: Page, serial: string) =>
  page.locator('robot-list-item').filter({ hasText: serial }).locator('.robot');
const panel = (page: Page) => shown(page).locator('commands');
const strip = (page: Page) => panel(page).locator('action-tracker');
const bar = (page: Page) => strip(page).getByRole('progressbar');
const toast = (page: Page, text: string | RegExp) => page.locator('custom-toast').getByText(text);
const answer = (page: Page, label: string) =>
  page.getByRole('alertdialog').getByRole('button', { name: label, exact: true }).click();

/** The cloud is asked every 5 s how a command stands. */
const askAgain = (page: Page) => page.clock.fastForward(5000);
/** The same, until the page has taken the answer in. */
async function hearAgain(page: Page): Promise<void> {
  // Listening comes before the clock moves, as the question goes out in that very step. finished
  // then waits for the body too, not just the headers.
  const answered = page.waitForResponse(/RobotAction\/\w+\/current/);
  await askAgain(page);
  await (await answered).finished();
  // Messages come 50 ms later.
  await page.clock.runFor(100);
}

// Installed before a page loads, so that its timers can be moved by hand. Between the jumps time
// goes on at its normal pace.
test.beforeEach(({ page }) => page.clock.install());

/** Somebody in front of the robot that he wants to command. */
async function open(page: Page): Promise<void> {
  await signIn(page, 'dealer@example.com');
  await card(page, MOWER).click();
}

/**
 * Does not wait for the cloud to take the command; where the robot is to reply next, the tests
 * wait for the bar first.
 */
async function send(page: Page, command: string): Promise<void> {
  await press(page, command);
  await answer(page, 'Ok');
}

test('three taps from the list send a robot home, and the list shows it go @tablet', async ({
  page,
  simulator,
}) => {
  await simulator.robot(MOWER, { status: 'Work' });
  await signIn(page, 'dealer@example.com');
  await expect(card(page, MOWER)).toContainText('Work');
  await card(page, MOWER).click();
  await press(page, 'Charge & stay');
  await expect(page.getByRole('alertdialog')).toContainText('Confirm action CHARGE & STAY ?');
  await answer(page, 'Ok');

  // The bar moves when the cloud is asked: 0 after sending, 33 at the first answer, and 100 once
  // the robot has reported Done.
  await expect(bar(page)).toHaveAttribute('aria-valuenow', '0');
  const [sent] = await simulator.requests('POST /api/RobotAction/SetMode');
  expect(sent.body).toEqual({ RobotId: MOWER, Mode: 'chargeAndStay' });
  await askAgain(page);
  await expect(bar(page)).toHaveAttribute('aria-valuenow', '33');
  await simulator.robot(MOWER, { command: 'Done' });
  await askAgain(page);
  await expect(bar(page)).toHaveAttribute('aria-valuenow', '100');
  await expect(toast(page, 'Command successful')).toBeVisible();

  const back = button(page, 'Back');
  // isVisible answers at once without waiting. Where the list stands beside the robot there may be
  // no way back to press, and the card is looked up directly.
  if (await back.isVisible()) await back.click();
  await expect(card(page, MOWER)).toContainText(/Charge/);
});

test('a command that fails is never called done, and an old one is not taken for it', async ({
  page,
  simulator,
}) => {
  await open(page);
  const told = await hearToasts(page);
  // The one before has ended well, which the cloud goes on reporting.
  await send(page, 'Work');
  await expect(bar(page)).toBeVisible();
  await simulator.robot(MOWER, { command: 'Done' });
  await askAgain(page);
  await expect(toast(page, 'Command successful')).toBeVisible();
  await page.clock.fastForward(10_000);
  await expect(strip(page)).toHaveText(MOWER);

  await simulator.answer('RobotAction/SetMode', { status: 403, failures: 1 });
  await send(page, 'Charge & work');
  await expect(toast(page, 'You do not have the right to do this.')).toBeVisible();
  // The cloud still reports the earlier Work as done. Taken for the refused command, it would add
  // a second success to the list below.
  await hearAgain(page);
  expect(await told()).toEqual(['Command successful', 'You do not have the right to do this.']);
});

test('what the robot refuses, and what finds no network, is told as it is', async ({
  page,
  context,
  simulator,
}) => {
  await open(page);
  await send(page, 'Work');
  await expect(bar(page)).toBeVisible();
  await simulator.robot(MOWER, { command: 'Refused' });
  await askAgain(page);
  await expect(toast(page, 'Command refused by the robot')).toBeVisible();

  await send(page, 'Charge & work');
  await expect(bar(page)).toHaveAccessibleName('Charge & work');
  // The command is still followed after its page was left, and the message then names the robot.
  await press(page, 'Back');
  await simulator.robot(MOWER, { command: 'Refused' });
  await askAgain(page);
  await expect(toast(page, `${MOWER}: Command refused by the robot`)).toBeVisible();

  await card(page, MOWER).click();
  await press(page, 'Charge & stay');
  // The network goes while the dialog is open, so it is the sending that fails. At the next try
  // the page refuses before it asks for confirmation.
  await context.setOffline(true);
  await answer(page, 'Ok');
  await expect(toast(page, 'Please activate network!').first()).toBeVisible();
  await press(page, 'Charge & stay');
  await expect(toast(page, /activate your network/)).toBeVisible();
  await expect(page.getByRole('alertdialog')).toBeHidden();
  expect(await simulator.requests('SetMode')).toHaveLength(2);
});

test('an answer that comes too late is no end, and what it begins is followed', async ({
  page,
  simulator,
}) => {
  await open(page);
  const told = await hearToasts(page);
  // On a busy machine the way to the bar is long, and the time-out has to come before the answer.
  await simulator.answer('RobotAction/SetMode', { delay: 4000, failures: 1 });
  await send(page, 'Work');
  await expect(bar(page)).toBeVisible();
  // This moves the page past its time-out, while the simulator still holds the answer back.
  await page.clock.fastForward(30_000);
  await expect(toast(page, /Nobody knows whether this has arrived/)).toBeVisible();
  // Each round asks once more. The short inner limit of 300 ms lets the next round start soon
  // instead of waiting on a bar that needs another question.
  await expect(async () => {
    await askAgain(page);
    await expect(bar(page)).toHaveAttribute('aria-valuenow', '33', { timeout: 300 });
  }).toPass();
  expect(await told()).not.toContain('Command successful');
});

test('on a slow line the robot ends with the last command, and the end of an old one is none', async ({
  page,
  cloud,
  simulator,
}) => {
  await open(page);
  await simulator.answer('RobotAction/SetMode', { delay: 1500, failures: 1 });
  // Whatever is sent, the cloud now reports on action 7. That is not the one being followed, so
  // the bar must stay at 0 until heal takes this answer away.
  await simulator.answer(`${MOWER}/current`, { body: { ActionId: 7, Status: 5 } });
  await send(page, 'Work');
  await expect(bar(page)).toHaveAccessibleName('Work');
  await send(page, 'Charge & stay');
  await expect(bar(page)).toHaveAccessibleName('Charge & stay');
  const colleague = new Client(cloud);
  await colleague.signIn('technician');
  // The newest action comes first, so the expected order shows that Work arrived before Charge &
  // stay, although the first request was slowed down.
  const obeyed = async () => {
    const { body } = await colleague.get(`RobotAction/GetLastActions/${MOWER}`);
    return [body[0].Configuration, body[1].Configuration];
  };
  await expect.poll(obeyed).toEqual(['{"mode":"chargeAndStay"}', '{"mode":"work"}']);
  const reported = page.waitForResponse(/\/current/);
  await askAgain(page);
  await reported;
  await expect(bar(page)).toHaveAttribute('aria-valuenow', '0');
  await simulator.heal(`${MOWER}/current`);
  await askAgain(page);
  await expect(bar(page)).toHaveAttribute('aria-valuenow', '33');
  await expect(toast(page, 'Command successful')).toBeHidden();
});

test('impatient taps send one command, and a command of somebody else is not taken for it', async ({
  page,
  cloud,
  simulator,
}) => {
  await open(page);
  await button(page, 'Work').dblclick();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Ok' }).dblclick();
  await expect(bar(page)).toBeVisible();
  await askAgain(page);
  await expect(bar(page)).toHaveAttribute('aria-valuenow', '33');
  await expect(page.getByRole('alertdialog')).toBeHidden();
  expect(await simulator.requests('SetMode')).toHaveLength(1);

  const colleague = new Client(cloud);
  await colleague.signIn('technician');
  await colleague.post('RobotAction/SetMode', { RobotId: MOWER, Mode: 'chargeAndStay' });
  await askAgain(page);
  await expect(toast(page, 'This robot has got another command')).toBeVisible();
});

test('a command to a robot that is offline says so, and is followed once it is back', async ({
  page,
  simulator,
}) => {
  await simulator.robot(MOWER, { online: false });
  await open(page);
  await send(page, 'Work');
  await expect(strip(page)).toContainText('No answer: the robot is offline');
  await simulator.robot(MOWER, { online: true });
  // Nobody touches the page: within these 45 s it learns that the robot is online, and the command
  // is shown as queued.
  await page.clock.fastForward(45_000);
  await expect(strip(page)).toContainText('Queued');
  await askAgain(page);
  await expect(bar(page)).toHaveAttribute('aria-valuenow', '33');
});

test('beside the list, the answers for one robot never appear under another @tablet-only', async ({
  page,
  simulator,
}) => {
  await simulator.answer(`Alarms2/${MOWER}`, {
    delay: 2000,
    body: { Alarms: [{ Date: '2026-12-01T10:00:00', Message: 'Only here', FullMessage: '' }] },
  });
  await open(page);
  await send(page, 'Work');
  await expect(bar(page)).toBeVisible();
  await panel(page).locator('widget-alarms button').click();
  await card(page, OTHER).click();
  await expect(strip(page)).toHaveText(OTHER);

  const told = await hearToasts(page);
  await simulator.robot(MOWER, { command: 'Done' });
  await hearAgain(page);
  // Real time, half a second longer than the alarms are held back, so that they have arrived when
  // the text is looked for.
  await page.waitForTimeout(2500);
  await expect(page.getByText('Only here')).toBeHidden();
  await expect(strip(page)).toHaveText(OTHER);
  expect(await told()).not.toContain('Command successful');
});

test('who may not command a robot sees the commands greyed, and a tap does nothing', async ({
  page,
  simulator,
}) => {
  // The real claims are read first and handed back without the ones for sending commands, so that
  // nothing else about the account changes.
  const claims = (await (await page.request.get('/api/claim')).json()) as { Key: string }[];
  await simulator.answer('GET /api/claim', {
    body: claims.filter(({ Key }) => !Key.startsWith('CanSendCommandsTo')),
  });
  await open(page);
  await expect(button(page, 'Work')).toBeDisabled();
  // force leaves out the check that the button is enabled; without it the click would wait until
  // the test ran out of time.
  await button(page, 'Work').click({ force: true });
  await expect(page.getByRole('alertdialog')).toBeHidden();
});

test('the back button closes the alarms first, and a tap on one leads to the map', async ({
  page,
}) => {
  await signIn(page, 'dealer@example.com');
  await card(page, 'VL392127').click();
  await panel(page).locator('widget-alarms button').click();
  const place = button(page, /^Show on the map: /).first();
  await expect(place).toBeVisible();
  await page.goBack();
  await expect(place).toBeHidden();
  await expect(panel(page)).toBeVisible();

  await panel(page).locator('widget-alarms button').click();
  await place.click();
  await expect(page).toHaveURL(/robot-map\/VL392127\?action=centerOnAlarm&payload=/);
});

test('an open list of alarms takes in a new one, but not under a finger @tablet', async ({
  page,
  simulator,
}) => {
  // Days run from 30 down to 11, so these stay two digits long and lie before the December ones.
  const alarms = Array.from({ length: 20 }, (_, index) => ({
    Date: `2026-11-${30 - index}T10:00:00`,
    Message: `Old ${index}`,
    FullMessage: '',
  }));
  // The length of the message is its day: 'Lifted' gets 2026-12-06 and 'Collision' 2026-12-09,
  // which is newer. A message needs one to nine letters for a valid date.
  const tell = (...newer: string[]) =>
    simulator.answer(`Alarms2/${MOWER}`, {
      body: {
        Alarms: [
          ...newer.map((Message) => ({ Date: `2026-12-0${Message.length}T10:00:00`, Message })),
          ...alarms,
        ],
      },
    });
  await tell();
  await open(page);
  await panel(page).locator('widget-alarms button').click();
  const list = panel(page).locator('alarms-list');
  // It has come to rest.
  await list.getByText('Old 0').click({ trial: true });

  const row = (await list.getByText('Old 0').boundingBox())!;
  const finger = await pointer(page, 'touch');
  await finger.down(row);
  await tell('Lifted');
  const asked = async () => (await simulator.requests('Alarms2')).length;
  // The robot may have reported by itself since the list was opened.
  const before = await asked();
  await simulator.robot(MOWER, { status: 'Alarm' });
  await expect.poll(asked).toBeGreaterThan(before);
  await page.clock.runFor(1000);
  // Exactly the old height: the new row has been asked for but is held back as long as the finger
  // is down.
  expect((await list.getByText('Old 0').boundingBox())!.y).toBe(row.y);
  await finger.up();
  await page.clock.runFor(1000);
  await expect(list.getByText('Lifted')).toBeVisible();

  const read = list.getByText('Old 10');
  await read.scrollIntoViewIfNeeded();
  const { y } = (await read.boundingBox())!;
  await tell('Collision', 'Lifted');
  // The status is Alarm already, so what is new in this report is the battery.
  await simulator.robot(MOWER, { status: 'Alarm', battery: 50 });
  // Attached, not visible: the new row comes in above and may lie outside what is scrolled into
  // view. The row being read may shift by less than 2 px.
  await expect(list.getByText('Collision')).toBeAttached();
  expect(Math.abs((await read.boundingBox())!.y - y)).toBeLessThan(2);
});

test('a command that waits can be withdrawn from the history @tablet', async ({ page }) => {
  await open(page);
  await send(page, 'Work');
  const menu = page.locator('app-toolbar#RobotDetails').getByRole('button', { name: 'More' });
  await menu.click();
  await page.getByRole('menuitem', { name: 'Last Commands' }).click();
  const first = page.locator('commands-log li').first();
  // The newest command stands at the top, so the first entry is the one just sent.
  await expect(first).toContainText('Command - Work');
  await first.getByRole('button', { name: 'Withdraw' }).click();
  await expect(first).toContainText('Withdrawn');
  await page.goBack();
  await expect(page.locator('commands-log')).toBeHidden();
  await expect(panel(page)).toBeVisible();
});
