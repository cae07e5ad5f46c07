import { Refusal } from '../http/refusal';
import { record, texts } from '../http/body';
import type { Timers } from './timers';

const API = 'brain/api/v1/';

/** What the robot does with a body and what it then says; `Refusal` when it makes no sense of it. */
export interface Request {
  /** How long the robot thinks about it, in ms. */
  readonly takes: number;
  readonly answer: (body: unknown) => unknown;
}

/** What becomes of replies on topics that contain `match`. */
export interface Instead {
  readonly match: string;
  readonly delay?: number;
  /** How many are still to be lost. */
  lose?: number;
  readonly answer?: unknown;
}

/** Questions on "brain/api/v1/NAME/CLIENT", answered on the same topic followed by "/resp". */
export class Requests {
  /** The newest comes first. */
  instead: Instead[] = [];

  constructor(
    private readonly known: Readonly<Record<string, Request>>,
    private readonly timers: Timers,
    private readonly publish: (topic: string, answer: unknown) => void,
  ) {}

  take(topic: string, body: unknown): void {
    if (!topic.startsWith(API)) return;
    const [name, client, ...more] = topic.slice(API.length).split('/');
    const request = Object.hasOwn(this.known, name) ? this.known[name] : undefined;
    if (!request || !client || more.length) return;
    this.timers.after(request.takes, () => {
      try {
        this.reply(`${topic}/resp`, this.refuses(topic) ? undefined : request.answer(body));
      } catch (error) {
        if (!(error instanceof Refusal)) throw error;
        this.reply(`${topic}/error`, 'The request cannot be read.');
      }
    });
  }

  /** Who is told that something was refused must find it undone. */
  private refuses(topic: string): boolean {
    const said = this.insteadOn(topic)?.answer;
    return said instanceof Object && 'Result' in said && said.Result === false;
  }

  private insteadOn(topic: string): Instead | undefined {
    return this.instead.find(({ match }) => topic.includes(match));
  }

  private reply(topic: string, answer: unknown): void {
    const found = this.insteadOn(topic);
    if (found?.lose) {
      found.lose--;
      return;
    }
    const said = found && 'answer' in found ? found.answer : answer;
    if (found?.delay) this.timers.after(found.delay, () => this.publish(topic, said));
    else this.publish(topic, said);
  }
}

/** The keys that a question for parameters names. */
export const wantedPaths = (body: unknown): string[] => texts(record(body)['Paths']);
