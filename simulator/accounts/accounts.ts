import { Random } from '../random';
import { rolesHaveClaim } from './claims';
import { createPeople, type Account } from './people';

interface Session {
  readonly account: Account;
  readonly footprint: string;
}

/** Owns the people and their sessions. */
export class Accounts {
  readonly people = createPeople();
  private readonly sessions = new Map<string, Session>();
  private readonly random = new Random('sessions');

  byEmail(email: string): Account | undefined {
    const wanted = email.trim().toLowerCase();
    return this.people.find((account) => account.email === wanted);
  }

  byToken(token: string): Account | undefined {
    return this.sessions.get(token)?.account;
  }

  hasClaim(account: Account, claim: string): boolean {
    return rolesHaveClaim(account.roles, claim);
  }

  isSignedInElsewhere(account: Account, footprint: string): boolean {
    return [...this.sessions.values()].some(
      (session) => session.account === account && session.footprint !== footprint,
    );
  }

  /** A device has one session for each person: a new one takes the place of the old. */
  open(account: Account, footprint: string): string {
    for (const [token, session] of this.sessions)
      if (session.account === account && session.footprint === footprint)
        this.sessions.delete(token);
    const token = this.random.guid();
    this.sessions.set(token, { account, footprint });
    return token;
  }

  close(token: string): void {
    this.sessions.delete(token);
  }
}
