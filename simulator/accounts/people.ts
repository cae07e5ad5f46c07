/*
 * Describes an account and lists the people with whom a cloud starts. A line of the table gives
 * what is particular to a person, usualAccount supplies the rest, and Accounts merges the two and
 * adds the id. From then on the account objects are changed in place, while the table stays as it
 * is. Roles, view, unit and state are set independently: roles give rights, the view says which
 * robots are in sight, the unit which of them count as one's own, and the state whether a sign-in
 * succeeds.
 */
import type { RoleId } from '@app/model';

/** Which robots a person sees. */
export type View = 'none' | 'own' | 'fleet' | 'everything';

/** One person who can sign in. */
export interface Account {
  /**
   * The person's footprint is derived from it, so another id would make the links in earlier mails
   * lead nowhere.
   */
  readonly id: number;
  /**
   * Has to be in lower case, because the search by address lowers only what was typed.
   */
  email: string;
  password: string;
  firstName: string;
  lastName: string;
  /**
   * An Id from the list of titles, for example 2 for Ms.
   */
  titleId: number;
  /**
   * Must belong to a known language, since the sign-in answer takes its LanguageCode from there: 1
   * gives eng, 6 gives ger.
   */
  languageId: number;
  timeZone: string;
  dateFormat: string;
  timeFormat: string;
  /**
   * Rights add up over the roles; a single role that holds a claim is enough.
   */
  roles: (keyof typeof RoleId)[];
  /**
   * Limits what is seen, not what may be done. At the sign-in, 'everything' also switches SimMenu
   * on.
   */
  view: View;
  /** The unit (a household, a club, a dealer) that owns the robots. */
  entityId: number;
  entityName: string;
  /**
   * Reported at the sign-in but no reason to refuse it; the same goes for seenWelcome.
   */
  acceptedGdpr: boolean;
  seenWelcome: boolean;
  /**
   * Only 'active' passes the sign-in. 'locked' is refused before the password is compared, the
   * other two after it. The link of a mail makes an account active unless it is 'otherBrand'.
   */
  state: 'active' | 'unvalidated' | 'locked' | 'otherBrand';
  /**
   * Refuses a sign-in as long as a session from another device is open. The same device may sign
   * in again.
   */
  oneDevice: boolean;
}

/** Everybody's password at the start. */
export const COMMON_PASSWORD = 'robots';

/** What an account is like unless its line below says otherwise. */
export const usualAccount = {
  password: COMMON_PASSWORD,
  titleId: 1,
  languageId: 1,
  timeZone: 'Europe/London',
  dateFormat: 'DD/MM/YYYY',
  timeFormat: 'HH:mm:ss',
  acceptedGdpr: true,
  seenWelcome: true,
  state: 'active',
  oneDevice: false,
} as const satisfies Partial<Account>;

/**
 * Fields with a usual value may be left out, while the others, such as the names, roles, view and
 * unit, must be given. An id would pass the type here, but Accounts overwrites it.
 */
type Person = Omit<Account, 'id' | keyof typeof usualAccount> &
  Partial<Account> & { readonly about: string };

const maker = { entityId: 1, entityName: 'Head office' };
/**
 * Shared by the dealer and all colleagues. The common entityId makes the robots of unit 20 their
 * own when they send commands, whatever their roles are.
 */
const dealer = { entityId: 20, entityName: 'Delvaux Green Care' };

/** Who can sign in, and what each account is there to show. `--help` prints this table. */
export const people: readonly Person[] = [
  {
    email: 'owner@example.com',
    about: 'an owner with one robot',
    firstName: 'Helen',
    lastName: 'Marsh',
    titleId: 2,
    roles: ['StandardUser'],
    view: 'own',
    entityId: 101,
    entityName: 'Marsh Lane Cricket Club',
  },
  {
    email: 'dealer@example.com',
    about: 'a dealer with a fleet (--fleet sets its size)',
    firstName: 'Marc',
    lastName: 'Delvaux',
    roles: ['StandardUser', 'EntityAdministrator'],
    view: 'fleet',
    ...dealer,
    timeZone: 'Europe/Brussels',
  },
  {
    email: 'technician@example.com',
    about: "the dealer's technician",
    firstName: 'Priya',
    lastName: 'Raman',
    titleId: 2,
    roles: ['StandardUser', 'Technician'],
    view: 'fleet',
    ...dealer,
    timeZone: 'Europe/Brussels',
  },
  {
    email: 'staff@example.com',
    about: "the maker's staff (role RD), who see every robot",
    firstName: 'Jonas',
    lastName: 'Lind',
    roles: ['RD'],
    view: 'everything',
    ...maker,
    timeZone: 'Europe/Stockholm',
  },
  {
    email: 'new@example.com',
    about: 'somebody without a robot yet',
    firstName: 'Tom',
    lastName: 'Whitaker',
    roles: ['NewUser'],
    view: 'own',
    entityId: 102,
    entityName: 'Whitaker Farm',
    seenWelcome: false,
  },
  {
    email: 'gdpr@example.com',
    about: 'has not accepted the GDPR terms',
    firstName: 'Ines',
    lastName: 'Moreau',
    titleId: 2,
    roles: ['StandardUser'],
    view: 'own',
    entityId: 103,
    entityName: 'Domaine Moreau',
    acceptedGdpr: false,
  },
  {
    email: 'welcome@example.com',
    about: 'has not seen the welcome page',
    firstName: 'Oscar',
    lastName: 'Nyberg',
    roles: ['StandardUser'],
    view: 'own',
    entityId: 104,
    entityName: 'Nyberg Trädgård',
    seenWelcome: false,
  },
  {
    email: 'unvalidated@example.com',
    about: 'registered, but the e-mail was never validated (403)',
    firstName: 'Grace',
    lastName: 'Obi',
    titleId: 2,
    roles: ['NewUser'],
    view: 'own',
    entityId: 105,
    entityName: 'Obi Gardens',
    state: 'unvalidated',
  },
  {
    email: 'locked@example.com',
    about: 'locked (423)',
    firstName: 'Victor',
    lastName: 'Hale',
    roles: ['StandardUser'],
    view: 'own',
    entityId: 106,
    entityName: 'Hale & Sons',
    state: 'locked',
  },
  {
    email: 'otherbrand@example.com',
    about: "has another brand's robots (302)",
    firstName: 'Ruth',
    lastName: 'Keller',
    titleId: 2,
    roles: ['StandardUser'],
    view: 'own',
    entityId: 108,
    entityName: 'Keller Park',
    state: 'otherBrand',
  },
  {
    email: 'onedevice@example.com',
    about: 'may be signed in on one device at a time (429 on a second)',
    firstName: 'Sofia',
    lastName: 'Rinaldi',
    titleId: 2,
    roles: ['StandardUser'],
    view: 'own',
    entityId: 107,
    entityName: 'Villa Rinaldi',
    oneDevice: true,
  },
  {
    email: 'german@example.com',
    about: 'a colleague of the dealer, in German',
    firstName: 'Katrin',
    lastName: 'Vogel',
    titleId: 2,
    roles: ['StandardUser', 'EntityAdministrator'],
    view: 'fleet',
    ...dealer,
    languageId: 6,
    timeZone: 'Europe/Berlin',
  },
  {
    email: 'french@example.com',
    about: 'a colleague of the dealer, in French',
    firstName: 'Luc',
    lastName: 'Fournier',
    roles: ['StandardUser', 'EntityAdministrator'],
    view: 'fleet',
    ...dealer,
    languageId: 2,
    timeZone: 'Europe/Paris',
  },
  {
    email: 'keeper@example.com',
    about: 'a greenkeeper of the dealer, who may look at configurations but not edit them',
    firstName: 'Bram',
    lastName: 'De Smet',
    // Without the second role the application loads no fleet.
    roles: ['RobotControl', 'BetaTester'],
    view: 'fleet',
    ...dealer,
  },
  {
    email: 'warranty@example.com',
    about:
      'a colleague of the dealer for warranty matters, who may edit configurations but not save them',
    firstName: 'Lotte',
    lastName: 'Claes',
    titleId: 2,
    roles: ['RobotControl', 'BetaTester', 'WarrantyRequester'],
    view: 'fleet',
    ...dealer,
  },
];
