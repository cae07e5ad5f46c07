/*
 * Follows users through sign-in, the loss and silent renewal of a session, missing networks and
 * push messages, and checks on which page they end. The simulator plays the server: it ends
 * sessions, gives prepared answers until healed, and lists the requests it has got. For push
 * messages, phoneWithMessages stands in for the native side of the phone and has to be installed
 * before the application loads; receive and tapMessage then deliver events to the listeners it has
 * collected.
 */
import type { Page } from '@playwright/test';
import { hearToasts, button, press, shown } from './support/screen';
import { visit } from './support/on-site';
import { RemoteControl } from './support/remote-control';
import { fillIn, signIn } from './support/sign-in';
import { expect, test } from './support/test';

/** Of the owner, who has no other. */
const ROBOT = 'VL204518';
/** Of the technician. */
const MOWER = 'TEVL5452';

const inside = (page: Page) => expect(page).toHaveURL('/robots-list');
/**
 * A login page that is inert lies beneath another one and does not count.
 */
const atLogin = (page: Page) => expect(page.locator('app-login:not([inert])')).toBeVisible();

test('whoever signs in next meets the terms, and nothing of the user before', async ({
  page,
  simulator,
}) => {
  await signIn(page, 'owner@example.com');
  await inside(page);
  // A reloaded browser has no password for a silent sign-in.
  await page.goto(`/robot-map/${ROBOT}`);
  await expect(page).toHaveURL(`/robot-map/${ROBOT}`);
  await simulator.endSession();
  await atLogin(page);
  const reason = page.getByText('Your session has ended. Please sign in again.');
  await expect(reason).toBeVisible();
  await page.reload();
  await expect(reason).toBeVisible();

  const body = '<html><body>Bad gateway</body></html>';
  // An HTML page in place of JSON, as a gateway sends it. Its markup must not reach the user.
  await simulator.answer('GET /api/claim', { status: 502, body });
  await fillIn(page, 'gdpr@example.com');
  const retry = button(page, 'Retry');
  await expect(retry).toBeVisible();
  await expect(shown(page)).not.toContainText('<html>');
  const refused = async () =>
    (await simulator.requests('GET /api/claim')).filter(({ status }) => status === 502);
  // More than three refusals prove that the application repeats the request by itself, without a
  // press on "Retry".
  await expect.poll(async () => (await refused()).length).toBeGreaterThan(3);
  await simulator.heal('GET /api/claim');
  // The sign-in may still be on its way there by itself.
  await expect(async () => {
    // The button may vanish between the look and the click. The short timeout lets that attempt
    // fail quickly, and toPass starts the next one.
    if (await retry.isVisible()) await retry.click({ timeout: 1000 });
    await expect(page).toHaveURL('/gdpr', { timeout: 2000 });
  }).toPass();
  await expect(button(page, 'Approve')).toBeVisible();
});

test('two tabs belong to two people', async ({ page, context }) => {
  test.slow();
  // Reads address and kind of fleet from the menu and closes it again, so that the tab can be used
  // further.
  const who = async (tab: Page) => {
    await press(tab, 'Menu');
    const menu = shown(tab).locator('nav');
    const seen = [
      await menu.getByText('@example.com').innerText(),
      await menu.getByText(/^My (robot|fleet)$/).innerText(),
    ];
    await tab.keyboard.press('Escape');
    return seen;
  };
  await signIn(page, 'owner@example.com');
  await inside(page);
  // Tabs of one context share localStorage but not sessionStorage. The second one must ask for its
  // own sign-in, and a reload of either must bring back its own user.
  const other = await context.newPage();
  await other.goto('/');
  await atLogin(other);
  await page.reload();
  await inside(page);

  await fillIn(other, 'dealer@example.com');
  await inside(other);
  await page.reload();
  await inside(page);
  expect(await who(page)).toEqual(['owner@example.com', 'My robot']);
  await other.reload();
  await inside(other);
  expect(await who(other)).toEqual(['dealer@example.com', 'My fleet']);
});

test('who has no robot learns that the one he has asked for is not his', async ({ page }) => {
  await page.goto('/robot/VLVL0001');
  await fillIn(page, 'new@example.com');
  await expect(page.getByText('The robot VLVL0001 is not in your fleet.')).toBeVisible();
});

test('every page has a way out @tablet', async ({ page }) => {
  await page.goto('/robot/VLVL0001');
  await fillIn(page, 'dealer@example.com');
  await inside(page);
  // Said also to a user who has robots of his own, after he has been led to their list.
  await expect(page.getByText('The robot VLVL0001 is not in your fleet.')).toBeVisible();

  await page.goto('/registration');
  await press(page, 'Close');
  await inside(page);
  // The second visit is left by the history and not by the button, and has to end in the same
  // place.
  await page.goto('/registration');
  await expect(button(page, 'Close')).toBeVisible();
  await page.evaluate(() => history.back());
  await inside(page);
});

test('a lost session costs neither a tap nor a letter', async ({ page, context, simulator }) => {
  await signIn(page, 'dealer@example.com');
  await inside(page);
  await press(page, 'Search');
  const search = page.getByRole('textbox', { name: 'Search' });
  await search.pressSequentially('VL');
  // Holds on to this very element. Had the page been built anew, the handle would still point to
  // the old field, and the letters typed later would be missing there.
  const field = await search.elementHandle();

  const statuses = async () =>
    (await simulator.requests('LastStatuses')).map(({ status }) => status);
  // One answer must have succeeded before the session ends, so that the refusal below belongs to
  // the lost session.
  await expect.poll(statuses).toContain(200);
  await simulator.endSession();
  // The list refreshes its robots when the network is back.
  await context.setOffline(true);
  await context.setOffline(false);
  // The refused request is followed by the same one with success: the session was renewed in
  // between without the user.
  await expect.poll(async () => (await statuses()).slice(-2)).toEqual([401, 200]);
  // Types into whatever has the focus. Filling the field instead would hide that the focus was
  // lost.
  await page.keyboard.type('39');
  expect(await field!.evaluate((input: HTMLInputElement) => input.value)).toBe('VL39');
  await inside(page);
});

test('terms that are new since the last sign-in are asked for before the next page, which opens then', async ({
  page,
  context,
  simulator,
}) => {
  await signIn(page, 'dealer@example.com');
  const robot = page.locator('robot-list-item').first().locator('.name');
  await expect(robot).toBeVisible();
  // Set up after the first sign-in, so that only the renewal reports open terms. The rest of the
  // server's answer is passed on as it is.
  await page.route('**/authentication/login', async (route) => {
    const response = await route.fetch();
    await route.fulfill({
      response,
      json: { ...(await response.json()), HasAcceptedGDPR: false },
    });
  });
  // Waits from before the session ends, as the answer might otherwise be gone before anybody looks
  // for it. It has to be complete before the tap, which is the first step that can meet the new
  // terms.
  const renewed = page.waitForResponse('**/authentication/login');
  await simulator.endSession();
  // The list refreshes its robots when the network is back.
  await context.setOffline(true);
  await context.setOffline(false);
  await (await renewed).finished();
  await robot.click();
  await expect(page).toHaveURL('/gdpr');
  await page.getByRole('checkbox').click();
  await press(page, 'Approve');
  // The page that was tapped opens after the approval, without a second tap.
  await expect(page).toHaveURL(/\/robot\/\w+$/);
});

test('the fleet comes by itself when the network does, also while nobody looks', async ({
  page,
}) => {
  // Has to come before the page sets its timers, which runFor can then let run out without real
  // waiting.
  await page.clock.install();
  await signIn(page, 'dealer@example.com');
  await expect(page.locator('robot-list-item').first()).toBeVisible();
  await page.addInitScript(() => {
    // The two getters below read these flags on each access, so a test can change them later. They
    // apply from the reload on, and start as offline and visible.
    Object.assign(window, { online: false, hidden: false });
    const state = window as unknown as { online: boolean; hidden: boolean };
    Object.defineProperty(navigator, 'onLine', { get: () => state.online });
    Object.defineProperty(document, 'hidden', { get: () => state.hidden });
  });
  await page.reload();
  await inside(page);
  await page.clock.runFor(5000);
  await expect(page.locator('robot-list-item')).toHaveCount(0);

  // Changes the flags before it sends the event, since listeners look at them when called.
  // "online" goes to the window, "visibilitychange" to the document.
  const turn = (state: object, event: 'online' | 'visibilitychange') =>
    page.evaluate(
      ([state, event]) => {
        Object.assign(window, state);
        (event === 'online' ? window : document).dispatchEvent(new Event(event));
      },
      [state, event] as const,
    );
  await turn({ hidden: true }, 'visibilitychange');
  await page.clock.runFor(10_000);
  // The network returns while the page is hidden. Once it is visible again, the list has to come
  // within one second of the page's clock.
  await turn({ online: true }, 'online');
  await turn({ hidden: false }, 'visibilitychange');
  await page.clock.runFor(1000);
  await expect(page.locator('robot-list-item').first()).toBeVisible();
});

/** The phone's half of push messages: gives an address and keeps who listens. */
const phoneWithMessages = () => {
  // Runs inside the page, so it can use nothing from this module.
  const listeners: Record<string, (event: object) => void> = {};
  // The return type decides how Capacitor calls a method: "promise" leads to nativePromise,
  // "callback" to nativeCallback.
  const method = (name: string) => ({ name, rtype: 'promise' });
  const methods = ['requestPermissions', 'checkPermissions', 'getToken'].map(method);
  Object.assign(window, {
    listeners,
    Capacitor: {
      PluginHeaders: [
        {
          name: 'FirebaseMessaging',
          methods: [...methods, { name: 'addListener', rtype: 'callback' }],
        },
      ],
      // One answer for the three methods, permission and token together: each caller takes the
      // part it needs.
      nativePromise: async () => ({ receive: 'granted', token: 'first' }),
      nativeCallback: async (
        _plugin: string,
        _method: string,
        { eventName }: { eventName: string },
        listener: (event: object) => void,
      ) => {
        // One listener for each event name. A later one replaces the earlier.
        listeners[eventName] = listener;
        return eventName;
      },
    },
  });
};

/** As soon as somebody listens. */
const receive = (page: Page, name: string, event: object) =>
  page.waitForFunction(
    ([name, event]) => {
      const { listeners } = window as unknown as {
        listeners: Record<string, ((event: object) => void) | undefined>;
      };
      // Polled until the name is known. Before that nothing is called, and the first call also
      // ends the polling, so the event is delivered once.
      listeners[name]?.(event);
      return name in listeners;
    },
    [name, event] as const,
    { timeout: 7000 },
  );

/**
 * The sender is the serial number of the robot whose page should open.
 */
const tapMessage = (page: Page, senderName: string) =>
  receive(page, 'notificationActionPerformed', {
    notification: { data: { senderName, senderType: '1' } },
  });

test('a message that is tapped leads to its robot: past the sign-in, from another page, and after a restart', async ({
  page,
}) => {
  const tap = (senderName: string) => tapMessage(page, senderName);
  await page.addInitScript(phoneWithMessages);
  await page.goto('/');
  // Comes while the login page is open. The message has to wait for the sign-in and then decide
  // the first page.
  await tap('TCVL6848');
  await fillIn(page, 'dealer@example.com');
  await expect(page).toHaveURL('/robot/TCVL6848');
  await expect(shown(page).locator('commands')).toBeVisible();
  await tap('LU419556');
  await expect(page).toHaveURL('/robot/LU419556');
  // Loading the application anew stands for the restart. The signed-in user stays, the listeners
  // are registered again.
  await page.goto('/');
  await tap('TCVL6848');
  await expect(page).toHaveURL('/robot/TCVL6848');
  await press(page, 'Back');
  await inside(page);
});

test('a message that is tapped takes no edits along unasked', async ({ page }) => {
  const question = page.getByRole('alertdialog');
  const answer = (label: string) => question.getByRole('button', { name: label }).click();
  await page.addInitScript(phoneWithMessages);
  await signIn(page, 'technician@example.com');
  await inside(page);
  await page.goto(`/robot-configuration/${MOWER}`);
  const settings = page.getByRole('dialog');
  await press(page, 'Settings of SOUTH');
  await settings.getByRole('slider', { name: 'Cutting height' }).press('ArrowRight');
  // The change to the slider is not saved yet, so the message may only ask. "Cancel" keeps the
  // dialog and its edit, and a second message asks once more.
  await tapMessage(page, MOWER);
  await answer('Cancel');
  await expect(settings).toBeVisible();
  await tapMessage(page, MOWER);
  await answer('Quit');
  await expect(page).toHaveURL(`/robot/${MOWER}`);
  await expect(settings).toHaveCount(0);
  // Back leads to the list and not into the configuration that was given up.
  await press(page, 'Back');
  await inside(page);
});

test('a message that is tapped while a robot takes its configuration: no word of that is taken for the other', async ({
  page,
  simulator,
}) => {
  const operation = 'GetCurrentWriteOperation';
  const offline = 'The robot is offline. Its configuration could not be exchanged.';
  await page.addInitScript(phoneWithMessages);
  await signIn(page, 'technician@example.com');
  await inside(page);
  await page.goto(`/robot-configuration/${MOWER}`);
  await shown(page).getByLabel('Robot Name').fill('Polo field');
  // With the robot offline and the write operation held as unfinished, the cloud has the
  // configuration while its way to the robot stays open until the answer is healed.
  await simulator.robot(MOWER, { online: false });
  await simulator.answer(operation, { body: { HasOperation: true, IsSuccess: false } });
  await press(page, 'Send to the robot');
  // The cloud has it, and the robot gets it now.
  await expect(page.getByText('The configuration is saved in the cloud.')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Leave' })).toBeVisible();
  // Starts after the message about the cloud, so that only what is said from here on is counted.
  const toasts = await hearToasts(page);
  await tapMessage(page, 'LU419556');
  await expect(page).toHaveURL('/robot/LU419556');
  await simulator.heal(operation);
  // On the page of another robot the message has to name the one it is about.
  await expect.poll(toasts, { timeout: 15_000 }).toEqual([`${MOWER}: ${offline}`]);
  await press(page, 'Back');
  // Back on the page of the robot concerned, the same words come without its number.
  await expect.poll(async () => (await toasts()).at(-1)).toBe(offline);
  await expect(shown(page).getByLabel('Robot Name')).toHaveValue('Polo field');
});

test('a week that a message has covered is found again after a look at that of its robot', async ({
  page,
}) => {
  const at = (name: string) => expect(page).toHaveURL(`/${name}`);
  await page.addInitScript(phoneWithMessages);
  await signIn(page, 'staff@example.com');
  await inside(page);
  await page.goto(`/robot-configuration/${MOWER}`);
  await press(page, 'Global scheduler');
  await at(`robot-configuration-scheduler/${MOWER}`);
  await tapMessage(page, ROBOT);
  await at(`robot/${ROBOT}`);
  await press(page, 'Parameters');
  await press(page, 'Global scheduler');
  // The way back goes through the three pages of the second robot and then to the week and the
  // configurator of the first, which lay beneath. Each place is checked before the next step back.
  for (const place of [
    `robot-configuration-scheduler/${ROBOT}`,
    `robot-configuration/${ROBOT}`,
    `robot/${ROBOT}`,
    `robot-configuration-scheduler/${MOWER}`,
    `robot-configuration/${MOWER}`,
  ]) {
    await at(place);
    await press(page, 'Back');
  }
  await inside(page);
});

test('a message that is tapped beside a robot waits until its driver has left, and costs no point of a border', async ({
  page,
  simulator,
}) => {
  test.slow();
  await page.addInitScript(phoneWithMessages);
  const bed = 'Flower bed';
  const points = shown(page).locator('.pose', { hasText: 'Nr. Points' });
  const remote = await RemoteControl.open(page, simulator, 'technician@example.com', bed);
  await press(page, 'Store this point');
  await remote.drive();
  await tapMessage(page, MOWER);
  // Leaves time for the change of page that must not happen while the robot is being driven.
  await page.waitForTimeout(700);
  await remote.expectStop(() => remote.lift());
  // A second point after the message shows that the border is still being recorded and the first
  // point is not lost.
  await press(page, 'Store this point');
  await expect(points).toContainText('Nr. Points 2');
  await expect(page).toHaveURL('/robot-direct-link');
  await press(page, 'Back');
  await press(page, 'Back');
  // Only leaving the remote control lets the waiting message through, which then opens its robot.
  await page.getByRole('button', { name: 'Quit' }).click();
  await expect(page).toHaveURL(`/robot/${MOWER}`);

  await RemoteControl.enter(page, simulator, bed);
  await page.getByText('Do you want to recover last unsaved').waitFor();
  await page.getByRole('button', { name: /^ok$/i }).click();
  // The recovered border has both points, so giving way to the message has cost none.
  await expect(points).toContainText('Nr. Points 2');
});

test('a message that is tapped after a visit on site leads to its robot, though the application ended there', async ({
  page,
}) => {
  await page.addInitScript(phoneWithMessages);
  await signIn(page, 'technician@example.com');
  await visit(page);
  await expect(page).toHaveURL('/robot-direct-link');
  // A restart leads back to the page on site. A message has to win against that.
  await page.goto('/');
  await expect(page).toHaveURL('/robot-direct-link');
  await tapMessage(page, MOWER);
  await expect(page).toHaveURL(`/robot/${MOWER}`);
  // The message that starts the application comes before its first page.
  await page.goto('/robot-direct-link');
  // Waits for the question to be sure that the page on site was reached before the application
  // starts again.
  await page.getByText('Is the Robot set to WiFi Access Point mode?').waitFor();
  await page.goto('/');
  await tapMessage(page, 'LU419556');
  await expect(page).toHaveURL('/robot/LU419556');
});

test('a message whose robot has to wait keeps nobody from the one he stands beside', async ({
  page,
}) => {
  await page.addInitScript(phoneWithMessages);
  await signIn(page, 'technician@example.com');
  await inside(page);
  await press(page, 'Menu');
  await press(page, 'Logout');
  await atLogin(page);
  // Nobody is signed in, so this message has to wait. It must not pull the user away from the
  // connection on site that he makes next.
  await tapMessage(page, MOWER);
  await press(page, 'Robot Access');
  await press(page, /^ok$/i);
  await press(page, /connect to robot/i);
  await expect(button(page, 'Remote Control')).toBeVisible();
});

test('push messages are heard after a restart, and a renewed address is told', async ({
  page,
  simulator,
}) => {
  await page.addInitScript(phoneWithMessages);
  const counts = async () => (await simulator.requests('NotificationMobile/unread')).length;
  await signIn(page, 'owner@example.com');
  await inside(page);
  // Counted before the reload, so that a higher number later proves that the application asks
  // again after its restart.
  const atStart = await counts();
  await page.reload();
  await inside(page);
  // The phone first gave the token "first". The last one told to the server has to be the new one.
  await receive(page, 'tokenReceived', { token: 'second' });
  const told = async () =>
    (await simulator.requests('pushnotification/token')).map(({ body }) => JSON.stringify(body));
  await expect.poll(async () => (await told()).at(-1)).toContain('second');

  // The next regular one comes much later.
  await expect.poll(counts).toBeGreaterThan(atStart);
  // Taken after the regular request has come. The next increase, within three seconds, can then be
  // put down to the message.
  const before = await counts();
  const data = { senderName: ROBOT, senderType: '1' };
  await receive(page, 'notificationReceived', { notification: { title: 'Lift', data } });
  await expect.poll(counts, { timeout: 3000 }).toBeGreaterThan(before);
});
