import { setTimeout as wait } from 'node:timers/promises';
import { Refusal } from '../http/refusal';
import { record } from '../http/body';

export interface Switch {
  /** A part of "METHOD /path?query", such as "GET /api/fleet2/all". */
  readonly match: string;
  readonly delay?: number;
  readonly status?: number;
  readonly body?: unknown;
  readonly close?: boolean;
  /** How many more requests it acts on; no limit when missing. */
  failures?: number;
}

const kinds = {
  match: 'string',
  delay: 'number',
  status: 'number',
  close: 'boolean',
  failures: 'number',
};

/** What tests have switched: the newest matching switch acts. */
export class Switches {
  private switches: Switch[] = [];
  private life = new AbortController();

  add(body: unknown): void {
    const wanted = record(body);
    if (!wanted['match']) throw new Refusal(400, 'A switch needs "match".');
    for (const [name, value] of Object.entries(wanted))
      if (name !== 'body' && typeof value !== kinds[name as keyof typeof kinds])
        throw new Refusal(400, `A switch has no "${name}" of this kind.`);
    this.switches = this.switches.filter(({ match }) => match !== wanted['match']);
    if (Object.keys(wanted).length > 1) this.switches.unshift(wanted as unknown as Switch);
  }

  take(method: string, url: string): Switch | undefined {
    const found = this.switches.find(
      ({ match, failures }) => failures !== 0 && `${method} ${url}`.includes(match),
    );
    if (found?.failures) found.failures--;
    return found;
  }

  /** False when everything has been cleared before the time was over. */
  async hold(delay: number): Promise<boolean> {
    return wait(delay, true, { signal: this.life.signal }).catch(() => false);
  }

  clear(): void {
    this.switches = [];
    this.life.abort();
    this.life = new AbortController();
  }
}
