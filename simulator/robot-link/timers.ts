/** The delays of one robot: a test may hurry them, and all of them end with the robot. */
export class Timers {
  /** How many times faster than a real robot this one goes about its business. */
  pace = 1;
  private readonly pending = new Set<NodeJS.Timeout>();

  /** Gives back how to call it off. */
  after(milliseconds: number, act: () => void): () => void {
    const timer = setTimeout(() => {
      this.pending.delete(timer);
      act();
    }, milliseconds / this.pace);
    this.pending.add(timer);
    return () => {
      clearTimeout(timer);
      this.pending.delete(timer);
    };
  }

  stop(): void {
    for (const timer of this.pending) clearTimeout(timer);
    this.pending.clear();
  }
}
