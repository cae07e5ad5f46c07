/*
 * Turns an address and a password into a session, ends it again, and tells the application about
 * rights and roles. The login checks the account step by step, and the first check that fails
 * decides the status; only when all have passed is a token given out. The same answer, with the
 * token already in use, goes to a call that has a session and sends no address.
 */
import type { Api } from '../http/api';
import { Refusal } from '../http/refusal';
import { record, text } from '../http/body';
import { languageById } from '../texts/languages';
import type { World } from '../world';
import { claimList } from './claims';
import type { Account } from './people';

/** Signing in and out, and what the application asks right after: rights and roles. */
export function signInRoutes(api: Api, world: World): void {
  api.open('POST', 'authentication/login', ({ body, token }) => {
    const { accounts } = world;
    const request = record(body);
    const footprint = text(request, 'DeviceFootprint');
    if (request['Email'] === undefined) {
      // With a session, the same call registers a new push token.
      const account = accounts.byToken(token);
      if (!account) throw new Refusal(401, 'login.messages.sessionExpired');
      return answer(account, token);
    }
    const account = accounts.byEmail(text(request, 'Email'));
    if (!account) throw new Refusal(404, 'login.messages.unknownUser');
    if (account.state === 'locked') throw new Refusal(423, 'login.messages.accountLocked');
    // The order decides what a caller learns: a locked account says so whatever the password, but
    // an unvalidated one or one of another brand shows itself only after the right password.
    accounts.checkPassword(account, text(request, 'Password'));
    // The body is a footprint instead of a text key; with it the application can ask for a new
    // activation mail.
    if (account.state === 'unvalidated') throw new Refusal(403, accounts.footprint(account));
    if (account.state === 'otherBrand') throw new Refusal(302);
    // Comes before the session is opened, so a refused device leaves none behind.
    if (account.oneDevice && accounts.isSignedInElsewhere(account, footprint))
      throw new Refusal(429, 'login.messages.otherDevice');
    return answer(account, accounts.open(account, footprint));
  });

  api.open('GET', 'authentication/logout', ({ token }) => {
    world.accounts.close(token);
    // Push messages for this token end together with its session.
    if (token) world.push.close(token);
  });

  // Also the application's test of whether the cloud can be reached, so no session is needed.
  api.open('GET', 'claim', () => claimList);

  api.route('GET', 'user/self/roles', ({ account }) => account.roles.map((Name) => ({ Name })));

  const answer = (account: Account, token: string) => ({
    Token: token,
    UserId: account.id,
    Email: account.email,
    FirstName: account.firstName,
    LastName: account.lastName,
    Timezone: account.timeZone,
    Roles: account.roles,
    AmountOfRobots: world.fleet.seenBy(account).length,
    HasAcceptedGDPR: account.acceptedGdpr,
    HasSeenWelcomeStandardUser: account.seenWelcome,
    SimMenu: account.view === 'everything',
    UserEntityPathHash: `entity-${account.entityId}`,
    LanguageId: account.languageId,
    LanguageCode: languageById(account.languageId)!.ISOCode,
    UserSettings: { DateFormat: account.dateFormat, TimeFormat: account.timeFormat },
    DefaultAddressTypeId: 1,
    DefaultCountryId: 1,
    DefaultLanguageId: 1,
    DefaultTimeZone: 'Europe/London',
  });
}
