import { connectAsync, type MqttClient } from 'mqtt';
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

  /** Asks the robot beside which one stands, as a phone would: `ask('getparams', { Paths: ['BrainVersion'] })`. */
  ask<T>(request: string, body: unknown): Promise<T> {
    return this.withPhone(async (phone) => {
      const topic = `brain/api/v1/${request}/TEST`;
      await phone.subscribeAsync(`${topic}/resp`);
      const answer = new Promise<string>((resolve) =>
        phone.once('message', (_, payload) => resolve(payload.toString())),
      );
      await phone.publishAsync(topic, JSON.stringify(body));
      return JSON.parse(await answer) as T;
    });
  }

  /** Drives that robot while a phone has its remote control: metres a second, the turn, and for how long. */
  drive(linear: number, angular: number, milliseconds: number): Promise<void> {
    return this.withPhone(async (phone) => {
      const command = async (...speeds: [number, number]) => {
        for (const [index, axis] of ['linear', 'angular'].entries()) {
          await phone.publishAsync(`io/drive/0/manual${axis}speed/set`, `${speeds[index]}`);
        }
      };
      await command(linear, angular);
      await new Promise((resolve) => setTimeout(resolve, milliseconds));
      await command(0, 0);
    });
  }

  private async withPhone<T>(act: (phone: MqttClient) => Promise<T>): Promise<T> {
    const options = { protocolId: 'MQIsdp', protocolVersion: 3, clientId: 'TEST' } as const;
    const phone = await connectAsync(this.url.replace('http', 'ws'), options);
    try {
      return await act(phone);
    } finally {
      await phone.endAsync();
    }
  }

  /** Ends the sessions of a person, or of everybody. */
  endSession = (email?: string) => this.tell('_session', { email });

  password = (email: string, password: string) => this.tell('_password', { email, password });
}
