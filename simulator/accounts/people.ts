/** One person who can sign in. The fields marked "state" change while the cloud runs. */
export interface Account {
  readonly id: number;
  email: string;
  password: string;
  firstName: string;
  lastName: string;
  titleId: number;
  languageId: number;
  timeZone: string;
  dateFormat: string;
  timeFormat: string;
  roles: string[];
  entityId: number;
  /** Which part of the robots this person sees: none, one, the dealer's fleet, everything. */
  robots: 'none' | 'one' | 'fleet';
  acceptedGdpr: boolean;
  seenWelcome: boolean;
  state: 'active' | 'unvalidated' | 'locked';
  oneDevice: boolean;
  simMenu: boolean;
}

/** Everybody's password at the start. */
export const COMMON_PASSWORD = 'robots';

const usual: Omit<Account, 'id' | 'email' | 'firstName' | 'lastName' | 'roles' | 'robots'> = {
  password: COMMON_PASSWORD,
  titleId: 1,
  languageId: 1,
  timeZone: 'Europe/London',
  dateFormat: 'DD/MM/YYYY',
  timeFormat: 'HH:mm:ss',
  entityId: 20,
  acceptedGdpr: true,
  seenWelcome: true,
  state: 'active',
  oneDevice: false,
  simMenu: false,
};

type Person = Partial<Account> &
  Pick<Account, 'email' | 'firstName' | 'lastName' | 'roles' | 'robots'>;

/** Who can sign in, and what each account is there to show. `--help` prints this table. */
export const PEOPLE: readonly (Person & { readonly about: string })[] = [
  {
    email: 'owner@example.com',
    firstName: 'Helen',
    lastName: 'Marsh',
    roles: ['StandardUser'],
    robots: 'one',
    entityId: 101,
    titleId: 2,
    about: 'an owner with one robot',
  },
  {
    email: 'dealer@example.com',
    firstName: 'Marc',
    lastName: 'Delvaux',
    roles: ['StandardUser', 'EntityAdministrator'],
    robots: 'fleet',
    timeZone: 'Europe/Brussels',
    about: 'a dealer with a fleet (--fleet sets its size)',
  },
  {
    email: 'technician@example.com',
    firstName: 'Priya',
    lastName: 'Raman',
    roles: ['StandardUser', 'Technician'],
    robots: 'fleet',
    titleId: 2,
    about: "the dealer's technician",
  },
  {
    email: 'staff@example.com',
    firstName: 'Jonas',
    lastName: 'Lind',
    roles: ['RD'],
    robots: 'fleet',
    entityId: 1,
    timeZone: 'Europe/Stockholm',
    simMenu: true,
    about: "the maker's staff (role RD)",
  },
  {
    email: 'new@example.com',
    firstName: 'Tom',
    lastName: 'Whitaker',
    roles: ['NewUser'],
    robots: 'none',
    entityId: 102,
    seenWelcome: false,
    about: 'somebody without a robot yet',
  },
  {
    email: 'gdpr@example.com',
    firstName: 'Ines',
    lastName: 'Moreau',
    roles: ['StandardUser'],
    robots: 'one',
    entityId: 103,
    acceptedGdpr: false,
    about: 'has not accepted the GDPR terms',
  },
  {
    email: 'welcome@example.com',
    firstName: 'Oscar',
    lastName: 'Nyberg',
    roles: ['StandardUser'],
    robots: 'one',
    entityId: 104,
    seenWelcome: false,
    about: 'has not seen the welcome page',
  },
  {
    email: 'unvalidated@example.com',
    firstName: 'Grace',
    lastName: 'Obi',
    roles: ['NewUser'],
    robots: 'none',
    entityId: 105,
    state: 'unvalidated',
    about: 'registered, but never validated the e-mail (403)',
  },
  {
    email: 'locked@example.com',
    firstName: 'Victor',
    lastName: 'Hale',
    roles: ['StandardUser'],
    robots: 'one',
    entityId: 106,
    state: 'locked',
    about: 'locked after too many wrong passwords (423)',
  },
  {
    email: 'onedevice@example.com',
    firstName: 'Sofia',
    lastName: 'Rinaldi',
    roles: ['StandardUser'],
    robots: 'one',
    entityId: 107,
    oneDevice: true,
    about: 'may be signed in on one device at a time (429 on a second)',
  },
  {
    email: 'german@example.com',
    firstName: 'Katrin',
    lastName: 'Vogel',
    roles: ['StandardUser', 'EntityAdministrator'],
    robots: 'fleet',
    entityId: 20,
    languageId: 6,
    timeZone: 'Europe/Berlin',
    dateFormat: 'DD.MM.YYYY',
    about: 'a colleague of the dealer, in German',
  },
  {
    email: 'french@example.com',
    firstName: 'Luc',
    lastName: 'Fournier',
    roles: ['StandardUser', 'EntityAdministrator'],
    robots: 'fleet',
    entityId: 20,
    languageId: 2,
    timeZone: 'Europe/Paris',
    about: 'a colleague of the dealer, in French',
  },
];

export const createPeople = (): Account[] =>
  PEOPLE.map(({ about: _about, ...person }, index) => ({
    ...usual,
    id: 1001 + index,
    ...person,
    roles: [...person.roles],
  }));
