/*
 * Checks the list of robots as its users meet it: searching, sorting, grouping, scrolling,
 * refreshing and opening a robot, on phones and on tablets. The usual path is to prepare the
 * simulator or a route, sign in, act on the list and compare cards, chips and the total with what
 * was there before. Preparations that concern the first download come before signing in, because
 * that is when the fleet is read. Several tests count requests in the simulator to see when and
 * for which robots the page asks. Positions are worked out from rows of 164 pixels.
 */
import type { Page } from '@playwright/test';
import { drag } from './support/gestures';
import { loseAnswer } from './support/lost-answer';
import { button, shown } from './support/screen';
import { signIn } from './support/sign-in';
import { expect, test } from './support/test';

const HOUR = 3_600_000;

const cards = (page: Page) => page.locator('robot-list-item');
const card = (page: Page, serial: string) => cards(page).filter({ hasText: serial });
/** The serial numbers of the robots that are on screen, even in part, from the top. */
const onScreen = (page: Page) =>
  page.locator('robot-rows .rows').evaluate((list) => {
    // The list can hold cards beyond its visible part, so each one is compared with the edges of
    // the list; a card that shows only a strip still counts. Sorting by position makes the result
    // independent of the order in the document.
    const { top, bottom } = list.getBoundingClientRect();
    return [...list.querySelectorAll('robot-list-item')]
      .map((card) => ({ box: card.getBoundingClientRect(), text: card.textContent }))
      .filter(({ box }) => box.bottom > top && box.top < bottom)
      .sort((a, b) => a.box.top - b.box.top)
      .map(({ text }) => /[A-Z]{2,4}\d{4,}/.exec(text)![0]);
  });
const chips = (page: Page) => page.locator('.chip');
/**
 * A total of 0 doesn't match, so reading this text waits until there are robots to count.
 */
const total = (page: Page) => page.getByText(/[1-9]\d* items?/);
const pull = (page: Page) =>
  drag(page.locator('robot-rows'), 'touch', { x: 200, y: 40 }, { x: 200, y: 460 }, 20);
async function scrollTo(page: Page, top: number): Promise<void> {
  // Scrolling a list that is still empty would have no effect, hence the wait for the first card.
  await cards(page).first().waitFor();
  await page.locator('robot-rows .rows').evaluate((list, top) => list.scrollTo({ top }), top);
}

async function choose(page: Page, menu: string, entry: string): Promise<void> {
  await button(page, menu).click();
  // The exact name keeps an entry from matching another that merely contains it.
  await page.getByRole('menuitem', { name: entry, exact: true }).click();
}

async function search(page: Page, word: string): Promise<void> {
  await page.getByRole('textbox', { name: 'Search' }).fill(word);
  await page.keyboard.press('Enter');
}

test('alarms of one model at one customer, the longest silence first, also after a restart @tablet', async ({
  page,
  simulator,
}) => {
  // Describes a robot in alarm that was last seen the given number of hours ago. With 3 and 30
  // hours the order of the two can't depend on how long the test takes.
  const silent = (hours: number) => ({
    ...{ status: 'Alarm', online: false, seen: Date.now() - hours * HOUR },
  });
  await simulator.robot('TCVR6323', silent(3));
  await simulator.robot('TEVR6202', silent(30));
  await signIn(page, 'dealer@example.com');

  await button(page, /^\d+ Alarms$/).click();
  await choose(page, 'Sort', 'Last Connection');
  // After this the time of the last connection runs upwards, so the robot silent for 30 hours
  // comes before the one silent for 3.
  await button(page, 'Descending').click();
  await button(page, 'Search').click();
  await search(page, 'retrivo');
  await search(page, 'Harrogate');

  // A list of texts checks the number and the order of the chips as well. "retrivo" was entered
  // before "Harrogate" and yet stands after it, and both appear in capitals. The function runs
  // twice because a restart must not change any of this.
  const found = async () => {
    await expect(chips(page)).toHaveText([
      'Alarm / Off After Alarm',
      'HARROGATE',
      'Last Connection',
      'RETRIVO',
    ]);
    await expect(page.getByText('2 items')).toBeVisible();
    await expect(cards(page).nth(0)).toContainText('TEVR6202');
    await expect(cards(page).nth(1)).toContainText('TCVR6323');
  };
  await found();
  await page.reload();
  await found();

  await button(page, 'Remove Last Connection').click();
  await button(page, 'Remove RETRIVO').click();
  // With its chip removed the chosen order gives way to "Score", while the other search word and
  // the filter stay.
  await expect(chips(page)).toHaveText(['Alarm / Off After Alarm', 'HARROGATE', 'Score']);
});

test('whoever taps the number of alarms sees as many robots, also once there is another', async ({
  page,
  simulator,
}) => {
  const serial = 'TCVR6323';
  await simulator.robot(serial, { status: 'Work', online: true });
  await signIn(page, 'dealer@example.com');
  const alarms = button(page, /^\d+ Alarms$/);
  const tap = async () => {
    await alarms.click();
    // The number is read after the tap, from the button itself: "12 Alarms" gives 12 and so "12
    // items". Nothing depends on how many alarms the simulator happens to have.
    await expect(total(page)).toHaveText(`${parseInt(await alarms.innerText())} items`);
  };
  await tap();
  const before = await alarms.innerText();
  await simulator.robot(serial, { status: 'Alarm', online: true });
  // The second tap must wait until the new alarm is counted, or it would only repeat the first
  // one.
  await expect(alarms).not.toHaveText(before);
  await tap();
  await expect(card(page, serial)).toBeVisible();
});

test('the list follows the typing, and says when nothing is left', async ({ page }) => {
  await signIn(page, 'dealer@example.com');
  const all = await total(page).innerText();
  await button(page, 'Search').click();
  const field = page.getByRole('textbox', { name: 'Search' });

  await field.pressSequentially('polo');
  await expect(total(page)).toHaveText('2 items');
  // Three steps back leave "p" of "polo", and with a single letter the whole list is there again.
  await field.press('Backspace');
  await field.press('Backspace');
  await field.press('Backspace');
  await expect(total(page)).toHaveText(all);

  await field.fill('nobody has this');
  await expect(page.getByText('No Results!')).toBeVisible();
  // A word that finds nothing is not kept.
  await field.press('Enter');
  await expect(total(page)).toHaveText(all);
  await expect(field).toHaveValue('');
  await expect(chips(page)).toHaveCount(0);

  await field.fill('polo');
  // Refreshing must neither empty the field nor lift the filter, although the word was only typed
  // and not yet confirmed.
  await button(page, 'Refresh').click();
  await expect(field).toHaveValue('polo');
  await expect(total(page)).toHaveText('2 items');

  // What has emptied the list can be seen and taken away, whatever was hidden before.
  await field.press('Enter');
  // Hides the chips. They have to return by themselves when a search finds nothing, since "POLO"
  // then takes part in the empty result.
  await button(page, 'Filter and order').click();
  await expect(chips(page)).toHaveCount(0);
  await field.fill('nobody has this');
  await expect(button(page, 'Remove POLO')).toBeVisible();
});

/** The next time that the fleet is read. */
const leaveOut = (page: Page, serial: string) =>
  page.route(
    '**/api/fleet2/all',
    async (route) => {
      // The real answer is fetched and passed on with one robot removed; status and headers stay
      // as they were. The route works a single time, so the next download contains the robot
      // again.
      const response = await route.fetch();
      const { RobotItems } = (await response.json()) as { RobotItems: { SerialNumber: string }[] };
      const json = { RobotItems: RobotItems.filter(({ SerialNumber }) => SerialNumber !== serial) };
      await route.fulfill({ response, json });
    },
    { times: 1 },
  );

test('"Refresh" below an empty search finds a robot that has just been added', async ({ page }) => {
  const added = 'TCVR6323';
  // Must be in place before signing in, as it is meant for the first download.
  await leaveOut(page, added);
  await signIn(page, 'dealer@example.com');
  await button(page, 'Search').click();
  await page.getByRole('textbox', { name: 'Search' }).fill(added);
  await expect(page.getByText('No Results!')).toBeVisible();
  await page.locator('.notice').getByRole('button', { name: 'Refresh' }).click();
  await expect(card(page, added)).toBeVisible();
});

test('groups are shown one at a time', async ({ page }) => {
  await signIn(page, 'technician@example.com');
  await choose(page, 'Group', 'Robot Profiles');
  const heading = page.locator('widget-search .header');
  await expect(heading).toContainText('PREMIUM');
  // The size of the group is taken from its heading, such as 12 from "12 Robots", and is used to
  // work out the height of the list.
  const [, size] = /(\d+) Robots/.exec(await heading.innerText())!;
  await scrollTo(page, 1e6);
  // The height shows that the list holds this group and nothing else: 12 robots at 164 pixels make
  // 1968 pixels.
  await expect(page.locator('robot-rows .rows > div')).toHaveCSS('height', `${+size * 164}px`);
  await button(page, 'Premium+').click();
  await expect(heading).toContainText('PREMIUM+');
  await button(page, 'Remove Robot Profiles').click();
  await expect(heading).toHaveCount(0);
});

test('robots without a dealer are a group that can be chosen', async ({ page }) => {
  await page.route('**/api/fleet2/all', async (route) => {
    const response = await route.fetch();
    const { RobotItems } = (await response.json()) as { RobotItems: object[] };
    // Changes the first robot within the downloaded list, which is then sent on. The route stays
    // in force, so a later download doesn't give the robot its dealer back.
    Object.assign(RobotItems[0], { Dealer: '' });
    await route.fulfill({ response, json: { RobotItems } });
  });
  await signIn(page, 'technician@example.com');
  await choose(page, 'Group', 'Dealer');
  const heading = page.locator('widget-search .header');
  await expect(heading).toHaveText(/–\s+1 Robot/);
  // Moves on to the next group, which the button then shows as the second of several. Its menu
  // leads back to the group without a name, listed as a dash.
  await page.locator('toolbar-selector button').last().click();
  await expect(heading).not.toContainText('–');
  await button(page, /^2 \/ \d$/).click();
  await page.getByRole('menuitem', { name: '–' }).click();
  await expect(heading).toContainText('–');
});

test('only robots that somebody looked at are asked for their status, once the list is at rest and now and then', async ({
  page,
  simulator,
}) => {
  // Installed before the page starts its timers, so that they belong to this clock. Time runs as
  // usual until the test moves it forward.
  await page.clock.install();
  await signIn(page, 'dealer@example.com');
  await expect(cards(page).first()).toBeVisible();
  // Single robots are asked for when the cloud says that something has happened to them.
  const asked = async () =>
    (await simulator.requests('POST /api/RobotData/LastStatuses')).filter(
      ({ body }) => (body as string[]).length > 1,
    );
  // The list as it came is at rest, too.
  await expect.poll(asked).toHaveLength(1);
  const before = 1;
  // In the page itself: on a busy machine the way there and back can be longer than a rest.
  const stopped = await page.locator('robot-rows .rows').evaluate(async (list) => {
    // 24 rows at 150 ms make 3.6 seconds of movement, in which no pause is long enough to count as
    // rest. The time of the stop is returned for the comparison below.
    for (let row = 0; row < 24; row++) {
      list.scrollTo({ top: row * 164 });
      await new Promise((resolve) => setTimeout(resolve, 150));
    }
    return Date.now();
  });
  expect(await asked()).toHaveLength(before);
  const seen = await onScreen(page);
  // The status changes only now, after the list was loaded, so the card can't have it from the
  // first answer.
  await simulator.robot(seen[0], { status: 'Border', online: true });

  await expect.poll(asked, { timeout: 10_000 }).toHaveLength(before + 1);
  const request = (await asked())[before];
  // The request has to wait for more than a second and a half after the last movement.
  expect(request.time - stopped).toBeGreaterThan(1500);
  // The robots on screen must all be in the request; a few beyond the edge are allowed, up to
  // eight altogether.
  expect(request.body).toEqual(expect.arrayContaining(seen));
  expect((request.body as string[]).length).toBeLessThanOrEqual(8);
  await expect(card(page, seen[0])).toContainText('Border');

  await page.waitForTimeout(2500);
  expect(await asked()).toHaveLength(before + 1);
  // At rest nothing more is sent for a while, and 45 seconds later the same robots are asked for
  // once more.
  await page.clock.fastForward(45_000);
  await expect.poll(asked).toHaveLength(before + 2);
  expect((await asked())[before + 1].body).toEqual(request.body);
});

test('a list that goes on gliding below the page of a robot asks for no others', async ({
  page,
  simulator,
}) => {
  await signIn(page, 'dealer@example.com');
  const asked = async () =>
    (await simulator.requests('POST /api/RobotData/LastStatuses')).filter(
      ({ body }) => (body as string[]).length > 1,
    );
  await expect.poll(asked).toHaveLength(1);
  await page.locator('robot-rows .rows').evaluate(async (list) => {
    // The robot is opened and the list pushed on within one call, so the trip between test and
    // page can't interrupt the gliding: 20 steps of 40 pixels over a second.
    list.querySelector<HTMLElement>('.name')!.click();
    for (let step = 0; step < 20; step++) {
      list.scrollBy(0, 40);
      await new Promise((resolve) => setTimeout(resolve, 50));
    }
  });
  await expect(page).toHaveURL(/\/robot\//);
  await page.waitForTimeout(2500);
  expect(await asked()).toHaveLength(1);
});

test('a robot opens as a page, and the list is as it was afterwards', async ({ page }) => {
  await signIn(page, 'dealer@example.com');
  const all = await total(page).innerText();
  await button(page, 'Search').click();
  await page.getByRole('textbox', { name: 'Search' }).fill('online');
  await expect(total(page)).not.toHaveText(all);
  // Ten rows of 164 pixels. The same number must come back exactly at the end, together with the
  // word that was typed but never confirmed.
  await scrollTo(page, 1640);
  const [, serial] = await onScreen(page);
  const name = await card(page, serial).locator('.name').innerText();
  await card(page, serial).locator('.name').click();
  await expect(page).toHaveURL(`/robot/${serial}`);
  await expect(shown(page).getByRole('heading', { level: 1 })).toContainText(name);
  await page.evaluate(() => history.back());
  await expect(page).toHaveURL('/robots-list');
  await expect(card(page, serial)).toBeInViewport();
  expect(await page.locator('robot-rows .rows').evaluate((list) => list.scrollTop)).toBe(1640);
});

test('a star shows what the cloud has, and who has tapped it learns that it could not be changed', async ({
  page,
  simulator,
}) => {
  await signIn(page, 'dealer@example.com');
  const star = cards(page).first().getByRole('button', { name: 'Favorites' });
  const before = (await star.getAttribute('aria-pressed'))!;
  const after = String(before !== 'true');

  await simulator.fail('/favorite');
  await star.click();
  await expect(page.getByText('The cloud could not do this')).toBeVisible();
  await expect(star).toHaveAttribute('aria-pressed', before);
  // Sent twice, it would be as before.
  await simulator.answer('/favorite', { delay: 300 });
  await star.dblclick();
  await expect(star).toHaveAttribute('aria-pressed', after);
  await loseAnswer(page, /favorite$/);
  await star.click();
  await expect(star).toHaveAttribute('aria-pressed', before);
});

test('pulling the list down fetches the fleet again; without a network or a cloud it says so', async ({
  context,
  page,
  simulator,
}) => {
  await signIn(page, 'dealer@example.com');
  await expect(cards(page).first()).toBeVisible();
  const downloads = async () => (await simulator.requests('GET /api/fleet2/all')).length;
  const before = await downloads();
  // The list cannot be touched while the fleet is still being fetched.
  await expect(async () => {
    await pull(page);
    await expect.poll(downloads, { timeout: 1000 }).toBeGreaterThan(before);
  }).toPass();

  const online = cards(page).getByRole('img', { name: 'Online' });
  await expect(online.first()).toBeVisible();
  await context.setOffline(true);
  // Nobody knows it any more.
  await expect(online).toHaveCount(0);
  await context.setOffline(false);
  await expect(online.first()).toBeVisible();

  // Four failures use up the attempts the page makes before it shows the message, which is why
  // that may take longer. "Retry" then gets the fleet.
  await simulator.answer('GET /api/fleet2/all', { status: 503, failures: 4 });
  await pull(page);
  await expect(page.getByText('The servers are being updated')).toBeVisible({ timeout: 15_000 });
  await button(page, 'Retry').click();
  await expect(cards(page).first()).toBeVisible();
});

test('who has one robot sees that robot; who has none is shown the way to one', async ({
  page,
}) => {
  await signIn(page, 'owner@example.com');
  await expect(shown(page).getByRole('heading', { level: 1 })).toHaveText(
    /My robot\s+- CRICKET OUTFIELD/,
  );
  await expect(page.locator('robot-details status-chips')).toBeVisible();
  await expect(page.locator('widget-search')).toHaveCount(0);

  await page.goto('/documentation');
  await button(page, 'Menu').click();
  await button(page, 'Logout').click();
  await signIn(page, 'new@example.com');
  await expect(page.getByText('Connect your first robot')).toBeVisible();
  await page.getByRole('button', { name: 'Ok' }).click();
  await expect(page).toHaveURL('/robot-activation');
});

test('a robot that could not be loaded can be asked for again', async ({ page, simulator }) => {
  await simulator.fail('GET /api/fleet2/all', 4);
  await signIn(page, 'owner@example.com');
  await expect(page.getByText('Your robots could not be loaded')).toBeVisible({ timeout: 15_000 });
  await button(page, 'Refresh').click();
  await expect(page.locator('robot-details status-chips')).toBeVisible();
  await button(page, 'Map').click();
  await expect(page).toHaveURL(/robot-map/);
});

test('a tablet that is turned goes on showing the same robots @tablet-only', async ({ page }) => {
  await signIn(page, 'dealer@example.com');
  // 20 rows down, at 3280 pixels, where four robots fit on the lying screen.
  await scrollTo(page, 20 * 164);
  await expect.poll(() => onScreen(page)).toHaveLength(4);
  const lying = await onScreen(page);
  await page.setViewportSize({ width: 800, height: 1280 });
  // Six on screen and three to spare.
  await expect(cards(page)).toHaveCount(9);
  // Standing, the screen has room for more robots, but the first four have to be the same ones in
  // the same order.
  expect((await onScreen(page)).slice(0, 4)).toEqual(lying);

  await card(page, lying[1]).locator('.name').click();
  await expect(page).toHaveURL(`/robot/${lying[1]}`);
  // The tablet is turned back while the robot covers the list, so the list must find its old place
  // without having been visible during the turn.
  await page.setViewportSize({ width: 1280, height: 800 });
  await page.evaluate(() => history.back());
  await expect.poll(() => onScreen(page)).toEqual(lying);
});

test('a tablet that lies shows a robot beside the list @tablet-only', async ({ page }) => {
  await signIn(page, 'dealer@example.com');
  const first = cards(page).first();
  await first.locator('.name').click();
  const title = shown(page).locator('robot-details').getByRole('heading', { level: 1 });
  await expect(title).toContainText(await first.locator('.name').innerText());
  await expect(page).toHaveURL('/robots-list');
  // Pressing the chosen robot again gives up the choice, and the hint for an empty place returns.
  await first.locator('.name').click();
  const none = page.getByText('Select a robot to display its details');
  await expect(none).toBeVisible();

  await first.locator('.name').click();
  await expect(none).toBeHidden();
  const [serial] = await onScreen(page);
  // The next download lacks the chosen robot. It must vanish from the list and from the place
  // beside it, too.
  await leaveOut(page, serial);
  await button(page, 'Refresh').click();
  await expect(card(page, serial)).toHaveCount(0);
  await expect(none).toBeVisible();
});

test('old news looks old: after three refreshes without an answer nobody knows how the robots are', async ({
  page,
  simulator,
}) => {
  await page.clock.install();
  await signIn(page, 'dealer@example.com');
  const robot = card(page, 'TEVL5452');
  const sign = robot.locator('widget-robot-online');
  await expect(sign).toHaveAccessibleName('Online');
  const status = await robot.locator('status-chips').innerText();
  // The list has come to rest, and its robots are followed.
  const first = page.waitForResponse(/LastStatuses/);
  await page.clock.runFor(3000);
  await first;
  await simulator.answer('LastStatuses', { status: 500 });
  // Two refreshes that fail still leave the robot "Online"; the third makes it "No Data". Each
  // jump of 45 seconds brings about one refresh, and its answer is awaited before the sign is
  // read.
  for (const known of ['Online', 'Online', 'No Data']) {
    const answered = page.waitForResponse(/LastStatuses/);
    await page.clock.fastForward(45_000);
    await answered;
    await expect(sign).toHaveAccessibleName(known);
  }
  // Only the sign of the connection gives up; the last known status stays on the card.
  await expect(robot.locator('status-chips')).toHaveText(status);
  await simulator.heal('LastStatuses');
  // A single good answer is enough to undo the three failures.
  await page.clock.fastForward(45_000);
  await expect(sign).toHaveAccessibleName('Online');
});

test('rows follow the letters, and who comes back from a robot finds the focus on it', async ({
  page,
}) => {
  await signIn(page, 'dealer@example.com');
  await cards(page).first().waitFor();
  await page.evaluate(() => (document.documentElement.style.fontSize = '200%'));
  // With letters twice as large a row has to grow from 164 to 388 pixels.
  await expect(cards(page).first()).toHaveCSS('height', `${164 + 230 - 6}px`);
  // Content higher than its box would be cut off at the bottom, which the height of the row alone
  // doesn't reveal.
  const isCut = (card: Element) => card.scrollHeight > card.clientHeight;
  expect(await cards(page).first().locator('.robot').evaluate(isCut)).toBe(false);

  // The second robot is taken, so that a focus that merely falls on the first card doesn't pass.
  // The way there and back uses the keyboard alone.
  const [, second] = await onScreen(page);
  await card(page, second).locator('.robot').focus();
  await page.keyboard.press('Enter');
  await button(page, 'Back').press('Enter');
  await expect(card(page, second).locator('.robot')).toBeFocused();
});
