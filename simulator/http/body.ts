/*
 * Narrows untyped request bodies to typed values. A body goes through `record` first, and the
 * readers then take single fields out of it by name, while the two list readers take the value
 * itself. A mismatch throws the same 400 refusal, so callers can use the result as it is.
 */
import { Refusal } from './refusal';

type Bag = Record<string, unknown>;

const malformed = () => new Refusal(400, 'global.messages.badRequest');

/** The body as a record; anything else is malformed. */
export function record(body: unknown): Bag {
  // For `typeof`, null and arrays are objects too.
  if (typeof body !== 'object' || body === null || Array.isArray(body)) throw malformed();
  return body as Bag;
}

export function text(bag: Bag, name: string): string {
  const value = bag[name];
  if (typeof value !== 'string') throw malformed();
  return value;
}

/** A text that may not be blank. */
export function filledText(bag: Bag, name: string): string {
  const value = text(bag, name).trim();
  if (!value) throw malformed();
  return value;
}

export function number(bag: Bag, name: string): number {
  const value = bag[name];
  // JSON can hold 1e999, which parses to Infinity.
  if (typeof value !== 'number' || !Number.isFinite(value)) throw malformed();
  return value;
}

export function numbers(value: unknown): number[] {
  if (!Array.isArray(value) || value.some((entry) => typeof entry !== 'number')) throw malformed();
  return value as number[];
}

export function texts(value: unknown): string[] {
  if (!Array.isArray(value) || value.some((entry) => typeof entry !== 'string')) throw malformed();
  return value as string[];
}
