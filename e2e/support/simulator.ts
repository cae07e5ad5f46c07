import type { Mail } from '../../simulator/accounts/mails';
import type { LinkView } from '../../simulator/robot-link/faults';
import type { LoggedRequest } from '../../simulator/switchboard/request-log';

/** What a switched request gets in place of its answer. Without status and body it is only late. */
export interface Instead {
  readonly delay?: number;
  readonly status?: number;
  readonly body?: unknown;
  /** Cuts the connection. */
  readonly close?: boolean;
  /** How often; for ever when missing. */
  readonly failures?: number;
}

/**
 * The simulated cloud and its robots, as tests speak to them. `match` is a part of "METHOD /path?query"; all that can be
 * said is told at the top of `simulator/switchboard/switchboard.ts`.
 */
export class Simulator {
  constructor(private readonly url: string) {}

  /** A request to the switchboard that has no verb here. */
  async tell(path: string, body: object = {}): Promise<void> {
    const response = await fetch(`${this.url}/${path}`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify(body),
    });
    if (!response.ok) throw new Error(`${path} was refused: ${await response.text()}`);
  }

  private async read<T>(path: string): Promise<T> {
    return (await fetch(`${this.url}/${path}`)).json() as Promise<T>;
  }

  /** The requests received, oldest first. */
  requests = (match = '') =>
    this.read<LoggedRequest[]>(`_requests?match=${encodeURIComponent(match)}`);

  mails = () => this.read<Mail[]>('_mails');

  /** The next requests are answered with 500. */
  fail = (match: string, failures = 1) => this.tell('_switch', { match, failures });

  answer = (match: string, instead: Instead) => this.tell('_switch', { match, ...instead });

  /** Ends what `fail` and `answer` have begun. */
  heal = (match: string) => this.tell('_switch', { match });

  /** Holds a robot in a state: `{status, battery, online, seen, position}`. `{}` frees it again. */
  robot = (serial: string, state: object = {}) => this.tell('_robot', { serial, ...state });

  /** Makes the robot beside which one stands misbehave: `{cut: true}`, `{fault: 'Bumper'}`, `{pace: 10}`. */
  link = (switched: object) => this.tell('_link', switched);

  /** What that robot does, and the messages that phones have sent it; `match` is a part of their topics. */
  linkLog = (match = '') => this.read<LinkView>(`_link?match=${encodeURIComponent(match)}`);

  /** Ends the sessions of a person, or of everybody. */
  endSession = (email?: string) => this.tell('_session', { email });

  password = (email: string, password: string) => this.tell('_password', { email, password });
}
