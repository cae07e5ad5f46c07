/*
 * Checks signing in against a simulated cloud: renewed sessions, changed passwords, lost networks
 * and accounts that cannot be loaded. The tests first tell the simulator how to answer and then
 * fill in the form, since a rule set later could miss the requests. Around each test, hooks
 * collect the console output and search it for passwords and tokens.
 */
import type { Page } from '@playwright/test';
import { fillIn } from './support/sign-in';
import type { Simulator } from './support/simulator';
import { expect, test } from './support/test';

const PASSWORD = 'Evergreen-4711';

let logLines: string[];

// Listening starts before a test opens its first page, so early log lines are included. The list
// is emptied so that lines of one test do not count for the next.
test.beforeEach(async ({ simulator, page }) => {
  logLines = [];
  page.on('console', (message) => logLines.push(message.text()));
  await simulator.password('german@example.com', PASSWORD);
});

test.afterEach('no secret stands in a log line', async ({ simulator }) => {
  const requests = await simulator.requests('/');
  // The base address merely makes relative addresses readable for `URL`: `/x?connectionToken=abc`
  // gives `abc`. Requests without a token give nothing, and the loop below skips them.
  const secrets = requests.flatMap(({ url, headers }) => [
    headers['usertoken'],
    new URL(url, 'http://cloud').searchParams.get('connectionToken'),
  ]);
  for (const secret of new Set([PASSWORD, ...secrets]))
    if (secret) expect(logLines.filter((line) => line.includes(String(secret)))).toEqual([]);
});

/** Everything that the browser keeps, as one text. */
const stored = (page: Page) =>
  page.evaluate(async () => {
    // Turns the event of an IndexedDB request into a promise, for opening a database as well as
    // for reading a table.
    const wait = <T>(request: IDBRequest<T>) =>
      new Promise<T>((resolve) => (request.onsuccess = () => resolve(request.result)));
    const databases = await indexedDB.databases();
    const texts = databases.map(async ({ name }) => {
      const database = await wait(indexedDB.open(name!));
      const tables = [...database.objectStoreNames];
      const read = (table: string) => database.transaction(table).objectStore(table).getAll();
      return Promise.all(tables.map((table) => wait(read(table))));
    });
    // Spreading the two storages copies their entries into plain objects, which can be written as
    // JSON.
    return JSON.stringify([await Promise.all(texts), { ...sessionStorage }, { ...localStorage }]);
  });

/**
 * The statuses in the order of the requests, so both the number of attempts and their outcome can
 * be compared.
 */
const signIns = async (simulator: Simulator) =>
  (await simulator.requests('authentication/login')).map(({ status }) => status);

test('the address asked for opens after signing in', async ({ page }) => {
  await page.goto('/robot-map/VL204518?action=show');
  await fillIn(page, 'owner@example.com');
  await expect(page).toHaveURL('/robot-map/VL204518?action=show');
});

test('a session that the cloud has dropped is renewed once for five requests', async ({
  page,
  simulator,
}) => {
  await page.goto('/');
  await expect(page.getByRole('button', { name: 'Login' })).toBeVisible();
  // Set after the login form is there, so that the five refusals fall on the requests that follow
  // signing in.
  await simulator.answer('GET /api/', { status: 401, failures: 5 });
  await fillIn(page, 'owner@example.com');
  await expect(page).toHaveURL('/robots-list');
  expect(
    (await simulator.requests('GET /api/')).filter(({ status }) => status === 401),
  ).toHaveLength(5);
  // The first is the sign-in by the user, the second the renewal shared by the five requests. One
  // renewal for each request would make six.
  expect(await signIns(simulator)).toEqual([200, 200]);
});

test('a changed password is tried once; the next user finds nothing of the one before', async ({
  page,
  simulator,
}) => {
  const email = 'german@example.com';
  // The session ends while the first requests after signing in are on their way.
  await page.goto('/');
  await expect(page.getByRole('button', { name: 'Login' })).toBeVisible();
  // The delay holds the first requests open long enough for the password to change and the session
  // to end before they are answered.
  await simulator.answer('GET /api/', { delay: 1000 });
  // Waiting has to begin before the form is sent, or the answer might already have passed.
  const answered = page.waitForResponse('**/authentication/login');
  await fillIn(page, email, PASSWORD);
  await answered;
  await simulator.password(email, 'another one');
  await simulator.endSession(email);
  // The same button now carries its German name, because the form comes back in the language of
  // the account.
  await expect(page.getByRole('button', { name: 'Anmelden' })).toBeVisible();
  // The old password is refused once and not sent again.
  await expect.poll(() => signIns(simulator)).toEqual([200, 401]);

  await simulator.heal('GET /api/');
  const before = await simulator.requests('GET /api/');
  await fillIn(page, 'technician@example.com');
  await expect(page).toHaveURL('/robots-list');
  // Cuts off the requests made before the second sign-in. What remains shows that this user's data
  // was asked for anew and not taken from what was kept.
  const asked = (await simulator.requests('GET /api/')).slice(before.length).map(({ url }) => url);
  expect(asked).toEqual(
    expect.arrayContaining([
      '/api/claim',
      '/api/user/self/roles',
      '/api/featuresprofiles',
      '/api/RobotConfig/GetParamDescriptorsByRole',
    ]),
  );
  const kept = await stored(page);
  // Finding the new user proves that the storage was really read; otherwise the check for traces
  // of the former one could pass on nothing.
  expect(kept).toContain('technician@example.com');
  expect(kept).not.toMatch(/german@example.com|Vogel/);
});

/** The cloud answers after `delay` milliseconds, too late for the network that it was asked on. */
async function loseNetworkWhileSigningIn(page: Page, simulator: Simulator, delay: number) {
  await page.goto('/');
  await expect(page.getByRole('button', { name: 'Login' })).toBeVisible();
  await simulator.answer('authentication/login', { delay });
  // Going offline has to wait until the request is on its way, so the network is lost during the
  // sign-in and not before it.
  const sent = page.waitForRequest('**/authentication/login');
  await fillIn(page, 'owner@example.com');
  await sent;
  await page.context().setOffline(true);
}

test('a network that goes while signing in is told, and so is its return', async ({
  page,
  context,
  simulator,
}) => {
  await loseNetworkWhileSigningIn(page, simulator, 2000);
  await expect(page.getByText('Please activate network!').first()).toBeVisible();
  // The form keeps what was entered, so one tap on Login is enough once the network is back.
  await expect(page.locator('#InputLogin')).toHaveValue('owner@example.com');
  await expect(page.locator('#InputPassword')).toHaveValue('robots');
  await context.setOffline(false);
  await expect(page.getByText('Network successful!').first()).toBeVisible();
  await page.getByRole('button', { name: 'Login' }).click();
  await expect(page).toHaveURL('/robots-list');
});

test('a sign-in survives the change from one network to another', async ({
  page,
  context,
  simulator,
}) => {
  await loseNetworkWhileSigningIn(page, simulator, 1000);
  // The network returns at once, and nothing is tapped again: the app has to finish the sign-in by
  // itself.
  await context.setOffline(false);
  await expect(page).toHaveURL('/robots-list');
});

test('who is sent back while signing in needs one tap to try again', async ({
  page,
  simulator,
}) => {
  await page.goto('/');
  await expect(page.getByRole('button', { name: 'Login' })).toBeVisible();
  // The login itself is still accepted; what fails is a request for the account after it.
  await simulator.answer('GET /api/featuresprofiles', { status: 500 });
  await fillIn(page, 'owner@example.com');
  await expect(page.getByText('Your account could not be loaded.')).toBeVisible();
  await simulator.heal('GET /api/featuresprofiles');
  // The fields are not filled in again, so what is needed for another attempt has to be there
  // still.
  await page.getByRole('button', { name: 'Login' }).click();
  await expect(page).toHaveURL('/robots-list');
});
