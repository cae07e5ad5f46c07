type Answer = (reply: unknown) => void;

/**
 * A reply does not say which request it answers. On each topic replies belong to the requests in the order in which
 * these were sent, and a request that nobody waits for any more keeps its turn: its late reply must not pass for that
 * of the next one.
 */
export class Replies {
  private readonly turns = new Map<string, Answer[]>();

  expect(topic: string, answer: Answer): void {
    this.turns.set(topic, [...(this.turns.get(topic) ?? []), answer]);
  }

  /** False when no request waits for its turn on this topic. */
  receive(topic: string, reply: unknown): boolean {
    const [first, ...rest] = this.turns.get(topic) ?? [];
    if (!first) return false;
    if (rest.length) this.turns.set(topic, rest);
    else this.turns.delete(topic);
    first(reply);
    return true;
  }

  isWaitingFor(topic: string): boolean {
    return this.turns.has(topic);
  }

  /** What was asked on a connection is never answered on the next. */
  clear(): void {
    this.turns.clear();
  }
}
