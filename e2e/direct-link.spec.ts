/*
 * Takes a browser through visits to a robot over its direct link and checks what the user sees
 * when that link is refused, cut, stalled, answered by another robot or left. Each test first puts
 * the page in a starting state, without internet or signed in, then calls visit and presses the
 * connect button. From there simulator.link changes the behaviour of the robot's end while the
 * page is open, and the expectations wait for the page to follow. Where the screen can't tell
 * enough, simulator.linkLog shows what arrived at the robot. The settings of the simulator stay in
 * force within a test until they are changed back, so their order matters.
 */
import type { Page } from '@playwright/test';
import { leaveTheInternet, visit } from './support/on-site';
import { button, press, shown } from './support/screen';
import { fillIn, signIn } from './support/sign-in';
import { expect, test } from './support/test';

// Each is a whole visit to a robot, with connections that come and go.
test.beforeEach(() => test.slow());

const onSite = (page: Page) => page.locator('robot-direct-link');
/** The toolbar of the page that is shown. */
const title = (page: Page) => onSite(page).locator('section:not([inert]) h1');

test('beside a robot, without any internet @tablet', async ({ page, simulator }) => {
  await leaveTheInternet(page, simulator);
  await visit(page);
  await press(page, /connect to robot/i);
  await expect(shown(page)).toContainText('VL204518');
  await expect(button(page, 'Verify GPS Area')).toBeVisible();
  // An image counts as broken when loading has ended but it has no width; one that is still
  // loading is left out. The addresses are returned instead of a count, so that a failure names
  // the pictures that need the internet.
  const broken = () =>
    onSite(page).evaluate((element) =>
      [...element.querySelectorAll('img')]
        .filter((image) => image.complete && !image.naturalWidth)
        .map((image) => image.src),
    );
  expect(await broken()).toEqual([]);

  // What comes to pass on the way to the robot is told, and ends by itself.
  const isLooking = onSite(page).getByRole('status');
  await press(page, 'Configuration');
  // Both are needed: cut ends the connection that exists, and refuse keeps the next attempts from
  // succeeding, so that the message stays long enough to be checked on two pages.
  await simulator.link({ refuse: true, cut: true });
  await expect(isLooking).toHaveText('Connecting to robot...');
  await press(page, 'Back');
  // The message must outlast both the change of page and two more seconds of failed attempts;
  // without the pause a message that vanishes shortly after "Back" would pass.
  await page.waitForTimeout(2000);
  await expect(isLooking).toBeVisible();
  await simulator.link({ refuse: false });
  await expect(isLooking).toBeHidden();

  // Another robot answers at the same address: nothing of the first one stays on screen, and
  // no question about it.
  await press(page, 'Discover GPS Area');
  await press(page, /^Delete Goal area/);
  await expect(page.getByRole('alertdialog')).toBeVisible();
  // The serial number changes while the question about deleting is still open, so confirming it
  // would concern a robot that is no longer there.
  await simulator.link({ serial: 'LU310044' });
  await expect(shown(page)).toContainText('LU310044');
  await expect(page.getByRole('alertdialog')).toBeHidden();
  await press(page, 'Configuration');
  await expect(title(page)).toHaveText('Configuration of Robot');
  // The way back to the first robot is taken from a subpage, too. The second check makes sure that
  // the page has been replaced and not merely extended.
  await simulator.link({ serial: 'VL204518' });
  await expect(shown(page)).toContainText('VL204518');
  await expect(shown(page)).not.toContainText('LU310044');
});

test('a phone that leaves the Wi-Fi of the robot', async ({ page, context }) => {
  await signIn(page, 'owner@example.com');
  await visit(page);
  await press(page, /connect to robot/i);
  await expect(button(page, 'Remote Control')).toBeVisible();
  // This takes the network from the browser itself, whereas simulator.link only changes the
  // robot's end. The page therefore asks for Wi-Fi and locks the button instead of reporting a
  // failed connection.
  await context.setOffline(true);
  await expect(page.getByText('Wifi or GPS Location seems not enabled')).toBeVisible();
  await expect(button(page, /connect to robot/i)).toBeDisabled();
  await context.setOffline(false);
  await press(page, /connect to robot/i);
  await expect(button(page, 'Remote Control')).toBeVisible();
});

test('a robot that lets nobody in, and one that is left', async ({ page, simulator }) => {
  await signIn(page, 'owner@example.com');
  await visit(page);
  await simulator.link({ refuse: true });
  await press(page, /connect to robot/i);
  await expect(page.getByText('Robot Connection Error!')).toBeVisible();
  // A refused attempt must leave the button usable, because the next steps start over from this
  // same page.
  await expect(button(page, /connect to robot/i)).toBeEnabled();

  // With stall the attempt neither succeeds nor fails, which keeps "Cancel" on screen. It is
  // lifted only after the cancelling, so that the second attempt is the one that gets through.
  await simulator.link({ refuse: false, stall: true });
  await press(page, /connect to robot/i);
  await page.getByRole('button', { name: 'Cancel' }).click();
  await simulator.link({ stall: false });
  await press(page, /connect to robot/i);
  await expect(button(page, 'Remote Control')).toBeVisible();
  // An owner drives, the rest is for technicians.
  await expect(button(page, 'Verify GPS Area')).toHaveCount(0);

  await press(page, 'Back');
  await page.getByRole('button', { name: 'Quit' }).click();
  await expect(onSite(page)).toHaveCount(0);
  // The page is gone before the simulator has necessarily noticed the closed connection, hence the
  // polling.
  await expect.poll(async () => (await simulator.linkLog()).phones).toBe(0);
  const { messages } = await simulator.linkLog('remotecontrol');
  // The comparison is with the whole list: one single 0 on this topic. A second one left over from
  // the cancelled attempt would fail here, and so would any other value.
  expect(messages.map(({ body }) => body)).toEqual([0]);
});

test('a restart beside the robot leads back to it', async ({ page, simulator }) => {
  await signIn(page, 'technician@example.com');
  await visit(page);
  await press(page, /connect to robot/i);
  await expect(button(page, 'Configuration')).toBeVisible();
  // From here on calls to the cloud break off, so the reloaded page has to start from what it has
  // stored. The dialog about that is closed with "ok" before the link can be used.
  await simulator.answer('/api', { close: true });
  await page.reload();
  await press(page, /^ok$/i);
  await press(page, /connect to robot/i);
  await expect(button(page, 'Configuration')).toBeVisible();
});

/** The next start finds what another build has stored. */
const update = (page: Page) =>
  page.evaluate(async () => {
    // Turns a request of IndexedDB, which reports by event, into a promise that can be awaited.
    const wait = <T>(request: IDBRequest<T>) =>
      new Promise<T>((resolve) => (request.onsuccess = () => resolve(request.result)));
    const database = await wait(indexedDB.open('plain-store'));
    const entries = database.transaction('entries', 'readwrite').objectStore('entries');
    // Nothing but requests of this same transaction may be awaited in the loop: IndexedDB commits
    // a transaction by itself once no request is pending, and a later put would then throw. The
    // value keeps its inner quotes, as it is the JSON form of a string.
    for (const key of await wait(entries.getAllKeys()))
      if (String(key).endsWith('BuildVersion')) await wait(entries.put('"1"', key));
  });

test('a robot in a field can be reached and read right after signing in and an update', async ({
  page,
  simulator,
}) => {
  // The waiting starts before the page is opened; started afterwards, it could miss a quick answer
  // and hang.
  const texts = page.waitForResponse('**/api/translation/*');
  await page.goto('/');
  await texts;
  // Those that the login page has must do.
  await simulator.answer('GET /api/translation', { close: true });
  await fillIn(page, 'technician@example.com');
  // The menu button is the sign that signing in is complete. Changing the store or cutting the
  // cloud off earlier could hit the sign-in itself.
  await button(page, 'Menu').waitFor();
  await update(page);
  await simulator.answer('/api', { close: true });
  await page.reload();

  await visit(page);
  await press(page, /connect to robot/i);
  await press(page, 'Configuration');
  await expect(shown(page).getByText('Robot Name', { exact: true })).toBeVisible();
  await press(page, 'Back');
  // The first "Back" leads from the configuration to the menu of the robot, the second from there
  // to the question that has "Quit" in it.
  await press(page, 'Back');
  await page.getByRole('button', { name: 'Quit' }).click();
  await expect(page).toHaveURL('/robots-list');
});

test('the way to the robot is told as it is', async ({ page, simulator }) => {
  // What Android says in a Wi-Fi without internet, as long as it has mobile data.
  const connect = (type: string) =>
    page.evaluate((kind) => {
      // The property has to be configurable, because the helper is called twice and the second
      // call defines it again. The "online" event gives the page a reason to read the new value.
      Object.defineProperty(navigator, 'connection', { value: { type: kind }, configurable: true });
      dispatchEvent(new Event('online'));
    }, type);
  await signIn(page, 'technician@example.com');
  await visit(page);
  const start = button(page, /connect to robot/i);
  const advice = page.getByText('switch mobile data off');
  await connect('cellular');
  await expect(advice).toBeVisible();
  await expect(start).toBeDisabled();
  await connect('wifi');
  await expect(advice).toBeHidden();

  const failure = page.getByText('Robot Connection Error!');
  await simulator.link({ refuse: true });
  await start.click();
  await expect(failure).toBeVisible();
  await simulator.link({ refuse: false });
  await start.click();
  await expect(button(page, 'Remote Control')).toBeVisible();
  // The short limit is the point of the check: with the usual waiting time a message that merely
  // fades out after a while would pass as well.
  await expect(failure).toBeHidden({ timeout: 500 });
});
