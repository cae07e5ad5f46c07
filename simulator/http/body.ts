import { Refusal } from './api';

type Bag = Record<string, unknown>;

/** The body as a record; anything else is malformed. */
export function record(body: unknown): Bag {
  if (typeof body !== 'object' || body === null || Array.isArray(body))
    throw new Refusal(400, 'global.messages.badRequest');
  return body as Bag;
}

/** A member that must be a text. */
export function text(bag: Bag, name: string): string {
  const value = bag[name];
  if (typeof value !== 'string') throw new Refusal(400, 'global.messages.badRequest');
  return value;
}
