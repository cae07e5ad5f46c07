/*
 * Drives a running cloud over HTTP and checks who gets in, who is refused with which status, and
 * what a signed-in person may do. A fresh cloud and client come before each test, so a changed
 * password or an open session stays within its test. The client acts as one device: a successful
 * sign-in serves the requests that follow it, until the logout. Inside a test the order of the
 * calls matters, since later steps build on the state that earlier ones left.
 */
import { afterEach, beforeEach, expect, it } from 'vitest';
import { type Cloud, startCloud } from '../cloud';
import { Client } from '../testing/client';

let cloud: Cloud;
let client: Client;

beforeEach(async () => {
  // Eight robots replace the usual 60 of the dealer, and without a port the cloud takes any free
  // one.
  cloud = await startCloud({ fleet: 8 });
  client = new Client(cloud);
});
// Returns the promise of close, so the runner waits for it before the next test starts.
afterEach(() => cloud.close());

it('signs in with all that the session needs, and ends the session with the logout', async () => {
  const { body } = await client.signIn('owner');
  expect(body.Token).toMatch(/^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/);
  expect(body).toMatchObject({
    Email: 'owner@example.com',
    Roles: ['StandardUser'],
    AmountOfRobots: 1,
    HasAcceptedGDPR: true,
    HasSeenWelcomeStandardUser: true,
    LanguageId: 1,
    LanguageCode: 'eng',
    UserSettings: { DateFormat: 'DD/MM/YYYY', TimeFormat: 'HH:mm:ss' },
  });
  expect((await client.get('user/self/roles')).body).toEqual([{ Name: 'StandardUser' }]);
  await client.get('authentication/logout');
  expect((await client.get('user/self/roles')).status).toBe(401);
});

it.each([
  ['a wrong password', 'owner', { Password: 'wrong' }, 401, 'login.messages.wrongPassword'],
  ['an unknown address', 'nobody', {}, 404, 'login.messages.unknownUser'],
  ['a locked account', 'locked', {}, 423, 'login.messages.accountLocked'],
  [
    'a missing footprint',
    'owner',
    { DeviceFootprint: undefined },
    400,
    'global.messages.badRequest',
  ],
])('refuses %s with a text', async (_what, name, more, status, key) => {
  // The key in the body must also have a text in language 1, so a refusal that nobody could read
  // fails here.
  expect(await client.signIn(name, more)).toEqual({ status, body: key });
  expect((await client.get('translation/1')).body[key]).toBeTruthy();
});

it('refuses a second device where one is allowed, and a guesser after five attempts', async () => {
  await client.signIn('onedevice');
  expect((await client.signIn('onedevice', { DeviceFootprint: 'IOS_2' })).status).toBe(429);
  await client.get('authentication/logout');
  // The logout ended the only session of this account, so the other device is no longer a second
  // one.
  expect((await client.signIn('onedevice', { DeviceFootprint: 'IOS_2' })).status).toBe(200);

  for (let attempt = 0; attempt < 5; attempt++) await client.signIn('dealer', { Password: 'x' });
  // The password is right this time, but after five failures within the minute it is not even
  // compared.
  expect((await client.signIn('dealer')).status).toBe(429);
});

it('lets somebody register, activate the account by mail, and enrol a first robot', async () => {
  const request = {
    TitleId: 1,
    FirstName: 'Ada',
    LastName: 'Berg',
    Email: 'ada@example.com',
    Password: 'long enough 1',
    PasswordConfirmation: 'long enough 1',
    LanguageId: 6,
    TimeZone: 'Europe/Berlin',
    EntityUnitName: 'Hof Berg',
    Street: 'Weg',
    Number: '1',
    City: 'Celle',
    ZipCode: '29221',
    CountryId: 1,
    PhoneNumber: '1',
  };
  expect((await client.post('user/createuser', request)).status).toBe(200);
  expect((await client.post('user/createuser', request)).status).toBe(409);

  const refused = await client.signIn('ada', { Password: 'long enough 1' });
  expect(refused.status).toBe(403);
  // The body of the 403 is the person's footprint, which is how this request names somebody who
  // has no session.
  await client.post('user/RegenerateActivationRequest', { UserFootprint: refused.body });
  const [, mail] = (await client.ask('GET', '/_mails')).body;
  await fetch(cloud.url + mail.link);
  expect((await client.signIn('ada', { Password: 'long enough 1' })).body).toMatchObject({
    AmountOfRobots: 0,
    LanguageCode: 'ger',
    HasAcceptedGDPR: false,
  });

  expect((await client.get('Robot/Find/VL204733/XXXX')).status).toBe(404);
  expect((await client.get('Robot/Find/VL204518/H7K2')).status).toBe(403);
  const { body: found } = await client.get('Robot/Find/VL204733/K7P2');
  const robot = { RobotSerial: 'vl204733', ActivationCode: 'K7P2', StationId: 'S1' };
  await client.post('Robot/AddFirst', { ...robot, RobotName: found.Name });
  expect((await client.get('user/self/roles')).body).toEqual([{ Name: 'StandardUser' }]);
  expect((await client.get('fleet2/all')).body.Total).toBe(1);
});

it('keeps people to their own account and rights', async () => {
  await client.signIn('owner');
  // Ids count from 1001 in the order of the table of people: the owner is 1001, and 1002 is the
  // dealer.
  expect((await client.put('user/1002', {})).status).toBe(403);
  expect((await client.put('Robot/VL204518/version', '5.2.1')).status).toBe(403);
  expect((await client.get('Robot/LU310044')).status).toBe(404);
  const change = { OldPassword: 'robots', NewPassword: 'a longer one 2' };
  const answer = (verification: string) =>
    client.post('authentication/ChangePassword', {
      ...change,
      NewPasswordVerification: verification,
    });
  // A refused change must leave the old password in force, or the next call with the same
  // OldPassword would fail.
  expect((await answer('another one 2')).status).toBe(422);
  expect((await answer('a longer one 2')).status).toBe(200);
  // The same call as at the start of the test, now refused because its password has been replaced.
  expect((await client.signIn('owner')).status).toBe(401);
});
