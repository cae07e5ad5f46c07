/** Ends a request with a status and a JSON body (mostly the key of a text). */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    readonly body?: unknown,
  ) {
    super(`refused with ${status}`);
  }
}
