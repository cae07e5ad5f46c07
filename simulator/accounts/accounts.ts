/*
 * Keeps the people, their sessions and their wrong passwords in memory, and answers who somebody
 * is and what they may do. A sign-in finds the account by its address, has the password checked
 * and then opens a session, whose token leads later requests back to the account. Sessions and
 * counts refer to the account objects themselves, so callers must hand back the objects they got
 * from here, not copies.
 */
import { randomUUID } from 'node:crypto';
import type { ClaimKeys } from '@app/model';
import { Refusal } from '../http/refusal';
import { Random } from '../random';
import { rolesHaveClaim } from './claims';
import { people, usualAccount, type Account } from './people';

interface Session {
  readonly account: Account;
  /**
   * Names the device that signed in, unlike the footprint of a person, which is derived from the
   * id.
   */
  readonly footprint: string;
}

const WRONG_PASSWORDS_ALLOWED = 5;
const PAUSE_AFTER_WRONG_PASSWORDS = 60_000;

/** Owns the people and their sessions. */
export class Accounts {
  /**
   * The person's own values override the usual ones. Roles are copied because all worlds share the
   * table. Inserting somebody in the middle of it shifts the ids, and so the footprints, of
   * everybody after.
   */
  readonly all: Account[] = people.map(({ about: _about, ...person }, index) => ({
    ...usualAccount,
    ...person,
    id: 1001 + index,
    roles: [...person.roles],
  }));
  private readonly sessions = new Map<string, Session>();
  private readonly wrongPasswords = new Map<Account, { count: number; last: number }>();

  byEmail(email: string): Account | undefined {
    // Only the wanted address is normalised, so the stored ones must be trimmed and in lower case
    // already.
    const wanted = email.trim().toLowerCase();
    return this.all.find((account) => account.email === wanted);
  }

  /** The footprint under which the cloud's mails and refusals name a person. */
  footprint(account: Account): string {
    return new Random(`person ${account.id}`).guid();
  }

  byFootprint(footprint: string): Account | undefined {
    return this.all.find((account) => this.footprint(account) === footprint);
  }

  add(account: Omit<Account, 'id'>): Account {
    const added = { ...account, id: Math.max(...this.all.map(({ id }) => id)) + 1 };
    this.all.push(added);
    return added;
  }

  remove(account: Account): void {
    this.closeAll(account);
    // Needs an account from the list: for a stranger indexOf gives -1, and splice would take out
    // the last person.
    this.all.splice(this.all.indexOf(account), 1);
  }

  has(account: Account, claim: ClaimKeys): boolean {
    return rolesHaveClaim(account.roles, claim);
  }

  /** Refuses unless the person has one of the rights. */
  demand(account: Account, ...claims: ClaimKeys[]): void {
    if (!claims.some((claim) => this.has(account, claim)))
      throw new Refusal(403, 'global.messages.forbidden');
  }

  /** Compares, counts what is wrong, and makes a guesser wait. */
  checkPassword(account: Account, password: string): void {
    // After five wrong passwords even the right one gets 429 for 60 seconds. Attempts during the
    // pause do not prolong it, but the count stays, so one more wrong password after it (count 6)
    // starts the next pause at once.
    const wrong = this.wrongPasswords.get(account);
    if (
      wrong &&
      wrong.count >= WRONG_PASSWORDS_ALLOWED &&
      Date.now() - wrong.last < PAUSE_AFTER_WRONG_PASSWORDS
    )
      throw new Refusal(429, 'login.messages.tooManyAttempts');
    if (password === account.password) {
      this.wrongPasswords.delete(account);
      return;
    }
    this.wrongPasswords.set(account, { count: (wrong?.count ?? 0) + 1, last: Date.now() });
    throw new Refusal(401, 'login.messages.wrongPassword');
  }

  byToken(token: string): Account | undefined {
    return this.sessions.get(token)?.account;
  }

  isSignedInElsewhere(account: Account, footprint: string): boolean {
    return [...this.sessions.values()].some(
      (session) => session.account === account && session.footprint !== footprint,
    );
  }

  open(account: Account, footprint: string): string {
    // Never given twice, in the next world neither: somebody's late sign-out would end the session of another.
    const token = randomUUID();
    this.sessions.set(token, { account, footprint });
    return token;
  }

  close(token: string): void {
    this.sessions.delete(token);
  }

  /** Ends every session of a person, or everybody's. */
  closeAll(account?: Account): void {
    for (const [token, session] of this.sessions)
      if (!account || session.account === account) this.sessions.delete(token);
  }
}
