import type { Page } from '@playwright/test';
import type { LoggedRequest } from '../simulator/switchboard/request-log';
import { fillIn } from './support/sign-in';
import { expect, test } from './support/test';

const PASSWORD = 'Evergreen-4711';

let control: (path: string, body: object) => Promise<unknown>;
let received: (match: string) => Promise<LoggedRequest[]>;
let logLines: string[];

test.beforeEach(async ({ cloud, page }) => {
  control = (path, body) =>
    fetch(`${cloud.url}/${path}`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify(body),
    });
  received = async (match) =>
    (await fetch(`${cloud.url}/_requests?match=${encodeURIComponent(match)}`)).json();
  logLines = [];
  page.on('console', (message) => logLines.push(message.text()));
  await control('_password', { email: 'german@example.com', password: PASSWORD });
});

test.afterEach('no secret stands in a log line', async () => {
  const requests = await received('/');
  const secrets = requests.flatMap(({ url, headers }) => [
    headers['usertoken'],
    new URL(url, 'http://cloud').searchParams.get('connectionToken'),
  ]);
  for (const secret of new Set([PASSWORD, ...secrets]))
    if (secret) expect(logLines.filter((line) => line.includes(String(secret)))).toEqual([]);
});

/** Everything in the plain store, as one text. */
const stored = (page: Page) =>
  page.evaluate(async () => {
    const wait = <T>(request: IDBRequest<T>) =>
      new Promise<T>((resolve) => (request.onsuccess = () => resolve(request.result)));
    const databases = await indexedDB.databases();
    const texts = databases.map(async ({ name }) => {
      const database = await wait(indexedDB.open(name!));
      const tables = [...database.objectStoreNames];
      const read = (table: string) => database.transaction(table).objectStore(table).getAll();
      return Promise.all(tables.map((table) => wait(read(table))));
    });
    return JSON.stringify(await Promise.all(texts));
  });

const signIns = async () => (await received('authentication/login')).map(({ status }) => status);

test('the address asked for opens after signing in', async ({ page }) => {
  await page.goto('/robot-map/VLVL0001?action=show');
  await fillIn(page, 'owner@example.com');
  await expect(page).toHaveURL('/robot-map/VLVL0001?action=show');
});

test('a session that the cloud has dropped is renewed once for five requests', async ({ page }) => {
  await page.goto('/');
  await expect(page.getByRole('button', { name: 'Login' })).toBeVisible();
  await control('_switch', { match: 'GET /api/', status: 401, failures: 5 });
  await fillIn(page, 'owner@example.com');
  await expect(page).toHaveURL('/robots-list');
  expect((await received('GET /api/')).filter(({ status }) => status === 401)).toHaveLength(5);
  expect(await signIns()).toEqual([200, 200]);
});

test('a changed password is tried once; the next user finds nothing of the one before', async ({
  page,
}) => {
  const email = 'german@example.com';
  // The session ends while the first requests after signing in are on their way.
  await page.goto('/');
  await expect(page.getByRole('button', { name: 'Login' })).toBeVisible();
  await control('_switch', { match: 'GET /api/', delay: 1000 });
  const answered = page.waitForResponse('**/authentication/login');
  await fillIn(page, email, PASSWORD);
  await answered;
  await control('_password', { email, password: 'another one' });
  await control('_session', { email });
  await expect(page.getByRole('button', { name: 'Anmelden' })).toBeVisible();
  await expect.poll(signIns).toEqual([200, 401]);

  await control('_switch', { match: 'GET /api/' });
  const before = await received('GET /api/');
  await fillIn(page, 'technician@example.com');
  await expect(page).toHaveURL('/robots-list');
  const asked = (await received('GET /api/')).slice(before.length).map(({ url }) => url);
  expect(asked).toEqual(
    expect.arrayContaining([
      '/api/claim',
      '/api/user/self/roles',
      '/api/featuresprofiles',
      '/api/RobotConfig/GetParamDescriptorsByRole',
    ]),
  );
  const kept = await stored(page);
  expect(kept).toContain('technician@example.com');
  expect(kept).not.toMatch(/german@example.com|Vogel/);
});

test('a network that goes while signing in is told, and so is its return', async ({
  page,
  context,
}) => {
  await page.goto('/');
  await expect(page.getByRole('button', { name: 'Login' })).toBeVisible();
  await control('_switch', { match: 'authentication/login', delay: 2000 });
  const sent = page.waitForRequest('**/authentication/login');
  await fillIn(page, 'owner@example.com');
  await sent;
  await context.setOffline(true);
  await expect(page.getByText('Please activate network!').first()).toBeVisible();
  await expect(page.locator('#InputLogin')).toHaveValue('owner@example.com');
  await expect(page.locator('#InputPassword')).toHaveValue('robots');
  await context.setOffline(false);
  await expect(page.getByText('Network successful!').first()).toBeVisible();
  await page.getByRole('button', { name: 'Login' }).click();
  await expect(page).toHaveURL('/robots-list');
});
