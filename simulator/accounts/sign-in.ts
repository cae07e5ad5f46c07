import { type Api, Refusal } from '../http/api';
import { record, text } from '../http/body';
import { languageById } from '../texts/languages';
import type { World } from '../world';
import { claimList } from './claims';
import type { Account } from './people';

/** Signing in and out, and what the application asks right after: rights and roles. */
export function signInRoutes(api: Api, { accounts, fleet }: World): void {
  api.open('POST', 'authentication/login', ({ body, token }) => {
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
    if (account.password !== text(request, 'Password'))
      throw new Refusal(401, 'login.messages.wrongPassword');
    if (account.state === 'unvalidated') throw new Refusal(403, `user-${account.id}`);
    if (account.oneDevice && accounts.isSignedInElsewhere(account, footprint))
      throw new Refusal(429, 'login.messages.otherDevice');
    return answer(account, accounts.open(account, footprint));
  });

  api.open('GET', 'authentication/logout', ({ token }) => accounts.close(token));

  // Also the application's test of whether the cloud can be reached, so no session is needed.
  api.open('GET', 'claim', () => claimList);

  api.route('GET', 'user/self/roles', ({ account }) =>
    account.roles.map((Name, index) => ({ Id: index + 1, Name })),
  );

  const answer = (account: Account, token: string) => ({
    Token: token,
    UserId: account.id,
    Email: account.email,
    FirstName: account.firstName,
    LastName: account.lastName,
    Timezone: account.timeZone,
    Roles: account.roles,
    AmountOfRobots: fleet.of(account).length,
    HasAcceptedGDPR: account.acceptedGdpr,
    HasSeenWelcomeStandardUser: account.seenWelcome,
    SimMenu: account.simMenu,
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
