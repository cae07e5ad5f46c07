/*
 * Answers the requests about a person's own account from the accounts and mails that `world`
 * holds. Handlers added with `api.open` work without an account, as registration and a forgotten
 * password need; those added with `api.route` are handed the `account` that asks and change it in
 * place. Bodies are read field by field through the helpers of `body`, and a `Refusal` ends a
 * handler with a status and, in places, the key of a text. What a registration stores, later
 * requests read and change.
 */
import type { Api } from '../http/api';
import { Refusal } from '../http/refusal';
import { filledText, number, record, text } from '../http/body';
import { languageById } from '../texts/languages';
import type { World } from '../world';
import { countries } from './countries';
import { type Account, usualAccount } from './people';
import { titles } from './titles';

/**
 * Holds for registration and for a change of password; accounts that exist already may have a
 * shorter one.
 */
const SHORTEST_PASSWORD = 12;

/**
 * The account as clients see it, without password or roles. Title and language go out as whole
 * records, found by the ids that the account keeps, and `PUT user/:id` takes their `Id` back from
 * the same places.
 */
const user = (account: Account) => ({
  Id: account.id,
  FirstName: account.firstName,
  LastName: account.lastName,
  Email: account.email,
  Title: titles.find(({ Id }) => Id === account.titleId),
  Language: languageById(account.languageId),
  TimeZone: account.timeZone,
});

const settings = (account: Account) => ({
  DateFormat: account.dateFormat,
  TimeFormat: account.timeFormat,
  LengthUnit: null,
});

/** Registration, profile, password and consent. */
export function accountRoutes(api: Api, world: World): void {
  // Open, because a person who registers chooses from these lists before having an account.
  api.open('GET', 'usertitle', () => titles);
  api.open('GET', 'country', () => countries);

  api.open('POST', 'user/createuser', ({ body }) => {
    const request = record(body);
    const email = filledText(request, 'Email').toLowerCase();
    const password = text(request, 'Password');
    if (world.accounts.byEmail(email))
      throw new Refusal(409, 'registration.labels.email.already.exists');
    // One refusal for two cases: 11 characters typed twice get the same 422 as 12 characters with
    // a different confirmation.
    if (password.length < SHORTEST_PASSWORD || password !== text(request, 'PasswordConfirmation'))
      throw new Refusal(422, 'registration.messages.passwordsMustMatch');
    // Read for the check alone: the results are dropped, and the new account keeps no address.
    for (const name of ['Street', 'Number', 'City', 'ZipCode', 'PhoneNumber'])
      filledText(request, name);
    number(request, 'CountryId');
    // The usual account comes first, so the fields after it win and those not named keep their
    // usual values. `entityId` is worked out before the account is added: with five accounts it is
    // 2005. The state `unvalidated` is what a renewed activation mail asks for.
    const account = world.accounts.add({
      ...usualAccount,
      email,
      password,
      firstName: filledText(request, 'FirstName'),
      lastName: filledText(request, 'LastName'),
      titleId: number(request, 'TitleId'),
      languageId: number(request, 'LanguageId'),
      timeZone: filledText(request, 'TimeZone'),
      roles: ['NewUser'],
      view: 'own',
      entityId: 2000 + world.accounts.all.length,
      entityName: filledText(request, 'EntityUnitName'),
      acceptedGdpr: false,
      seenWelcome: false,
      state: 'unvalidated',
    });
    // Sent after the account has been added. The footprint it carries is what leads
    // `RegenerateActivationRequest` back to this account.
    world.mails.send('activate', account, world.accounts.footprint(account));
    return { Id: account.id, Email: account.email };
  });

  api.open('POST', 'user/RegenerateActivationRequest', ({ body }) => {
    const footprint = text(record(body), 'UserFootprint');
    const account = world.accounts.byFootprint(footprint);
    if (!account) throw new Refusal(404);
    // An account that is past this state needs no further mail and gets 422; an unknown footprint
    // has got 404 before.
    if (account.state !== 'unvalidated') throw new Refusal(422);
    // The footprint that came in goes out again; no new one is made.
    world.mails.send('activate', account, footprint);
  });

  // Answers the same for an unknown address, so that nobody can find out who has an account.
  api.open('POST', 'authentication/askresetpassword', ({ body }) => {
    const account = world.accounts.byEmail(filledText(record(body), 'Email'));
    if (account) world.mails.send('new-password', account, world.accounts.footprint(account));
  });

  api.route('POST', 'authentication/ChangePassword', ({ account, body }) => {
    const request = record(body);
    const wanted = text(request, 'NewPassword');
    // An ended session is answered with 401 as well, so a client needs the text key to tell the
    // two apart. This check comes first: a wrong old password gets 401 even when the new one is
    // too short.
    if (text(request, 'OldPassword') !== account.password)
      throw new Refusal(401, 'profile.messages.passwordIncorrect');
    // The new password may equal the old one; length and verification are all that is asked of it.
    if (wanted.length < SHORTEST_PASSWORD || wanted !== text(request, 'NewPasswordVerification'))
      throw new Refusal(422, 'profile.messages.newPasswordMismatch');
    account.password = wanted;
  });

  api.route('GET', 'user/self/info', ({ account }) => user(account));

  api.route('PUT', 'user/:id', ({ account, params, body }) => {
    // The id in the path is text and has to be converted. What is no number becomes `NaN`, which
    // equals no id, and is refused like somebody else's.
    if (Number(params['id']) !== account.id) throw new Refusal(403, 'global.messages.forbidden');
    const request = record(body);
    const title = number(record(request['Title']), 'Id');
    const language = number(record(request['Language']), 'Id');
    // Checked before anything is stored, so `user` finds a record for both ids afterwards.
    if (!titles.some(({ Id }) => Id === title) || !languageById(language)) throw new Refusal(422);
    account.titleId = title;
    account.languageId = language;
    account.firstName = filledText(request, 'FirstName');
    account.lastName = filledText(request, 'LastName');
    account.timeZone = filledText(request, 'TimeZone');
    // Built after the changes, so the client gets back what is now stored.
    return user(account);
  });

  api.route('DELETE', 'user/self', ({ account }) => world.accounts.remove(account));

  api.route('GET', 'user/self/settings', ({ account }) => settings(account));

  // `LengthUnit` is not read; the answer gives it as `null` whatever was sent.
  api.route('PUT', 'user/self/settings', ({ account, body }) => {
    const request = record(body);
    account.dateFormat = filledText(request, 'DateFormat');
    account.timeFormat = filledText(request, 'TimeFormat');
    return settings(account);
  });

  api.route('PUT', 'user/language', ({ account, body }) => {
    const request = record(body);
    // The id comes in the body here, but the rule is that of `PUT user/:id`: people change their
    // own account alone.
    if (number(request, 'UserId') !== account.id)
      throw new Refusal(403, 'global.messages.forbidden');
    const language = number(request, 'LanguageId');
    if (!languageById(language)) throw new Refusal(422);
    account.languageId = language;
  });

  // Asking twice changes nothing more, and no route here takes the consent back. Registered
  // accounts start without it.
  api.route('POST', 'user/approvegdpr', ({ account }) => {
    account.acceptedGdpr = true;
  });

  api.route('POST', 'user/hasseenstandarduserhelp', ({ account }) => {
    account.seenWelcome = true;
  });
}
