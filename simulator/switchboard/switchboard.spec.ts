/*
 * Tests the switchboard over HTTP, against a cloud that is started afresh for each test and closed
 * after it. The tests change something through a `/_` path and then look at it as the application
 * would, through `/api/`. The steps within a test build on each other, so their order matters.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { type Cloud, startCloud } from '../cloud';
import { Client } from '../testing/client';

let cloud: Cloud;
let client: Client;

beforeEach(async () => {
  cloud = await startCloud({ fleet: 4 });
  client = new Client(cloud);
});
afterEach(() => cloud.close());

const control = (path: string, body?: unknown) => client.ask('POST', path, body);

it('answers as switched, as often as asked, then as usual', async () => {
  // The first two requests use up `failures`, from 2 to 1 to 0; at 0 the switch is passed over and
  // the third gets the usual answer.
  await control('/_switch', { match: 'GET /api/claim', failures: 2, status: 503, body: 'later' });
  expect(await client.get('claim')).toEqual({ status: 503, body: 'later' });
  expect((await client.get('claim')).status).toBe(503);
  expect((await client.get('claim')).status).toBe(200);

  await control('/_switch', { match: '/api/language', delay: 60 });
  const started = Date.now();
  expect((await client.get('language')).body).toHaveLength(11);
  // One ms less than the delay, as timer and clock need not round alike.
  expect(Date.now() - started).toBeGreaterThanOrEqual(59);

  // Has the same `match` as the switch before and so replaces it, delay included.
  await control('/_switch', { match: '/api/language', close: true });
  await expect(client.get('language')).rejects.toThrow();
  await control('/_switch', { match: '/api/language' });
  expect((await client.get('language')).status).toBe(200);
  // The misspelt name has no known kind, so the switch is refused instead of silently doing
  // nothing.
  expect((await control('/_switch', { match: 'x', dealy: 5 })).status).toBe(400);
});

it('logs requests with headers, body and answer, and forgets all with a reset', async () => {
  await client.signIn('owner');
  await client.put('user/self/settings', { DateFormat: 'MM/DD/YYYY', TimeFormat: 'HH:mm:ss' });
  // "PUT" leaves out the sign-in, which is a POST.
  const { body: log } = await client.ask('GET', '/_requests?match=PUT');
  expect(log).toHaveLength(1);
  expect(log[0]).toMatchObject({
    url: '/api/user/self/settings',
    headers: { usertoken: client.token },
    body: { DateFormat: 'MM/DD/YYYY' },
    status: 200,
  });
  await control('/_reset');
  // Empty although the reset and this very request came in: paths that start with `/_` are not
  // logged.
  expect((await client.ask('GET', '/_requests')).body).toEqual([]);
  expect((await client.signIn('owner')).body.UserSettings.DateFormat).toBe('DD/MM/YYYY');
});

it('drops with a reset what it holds back, before that can end the session of somebody else', async () => {
  await client.signIn('owner');
  // Kept aside, because the next `signIn` overwrites the token of the client.
  const { token } = client;
  await control('/_switch', { match: 'logout', delay: 60_000 });
  // Not awaited yet, as the request hangs until the reset. The expectation is attached at once, so
  // that the rejection finds somebody to handle it.
  const late = expect(client.get('authentication/logout')).rejects.toThrow();
  // The reset must not overtake the logout: it would take the switch away first, and the logout
  // would then go through.
  await vi.waitUntil(async () => (await client.ask('GET', '/_requests?match=logout')).body.length);
  await control('/_reset');
  await late;
  await client.signIn('owner');
  expect(client.token).not.toBe(token);
});

it('ends sessions, changes passwords and tells people things', async () => {
  await client.signIn('owner');
  await control('/_notify', {
    email: 'owner@example.com',
    title: 'A',
    text: 'B',
    display: 'Popup',
  });
  const [first] = (await client.get('NotificationMobile/last/50')).body;
  expect(first).toMatchObject({ IsRead: false, DisplayType: 2 });
  // The content arrives as JSON text. The exact comparison also shows that no `RichContent` is
  // sent along when none was given.
  expect(JSON.parse(first.Content)).toEqual({ Title: 'A', TextContent: 'B' });
  await control('/_password', { email: 'owner@example.com', password: 'changed' });
  await control('/_session', {});
  // This path answers without a session too; the next one shows that the session has ended.
  expect((await client.get('claim')).status).toBe(200);
  expect((await client.get('fleet2/all')).status).toBe(401);
  // `signIn` sends the common password, which no longer fits.
  expect((await client.signIn('owner')).status).toBe(401);
});
