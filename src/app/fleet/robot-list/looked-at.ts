/** Nobody looks at what flies past. */
const REST = 1500;
const AT_MOST = 8;

/** Hears which robots are on screen and tells, once the list has come to rest, which were seen last. */
export class LookedAt {
  private onScreen: string[] = [];
  private moved = 0;
  private timer?: ReturnType<typeof setTimeout>;

  /** @param seen the robots seen last, the oldest first; it outlives the list */
  constructor(
    private readonly seen: string[],
    private readonly tell: (serials: string[]) => void,
  ) {}

  show(serials: string[]): void {
    const fresh = serials.filter((serial) => !this.onScreen.includes(serial));
    this.onScreen = serials;
    if (!fresh.length) return;
    this.seen.push(...fresh);
    this.seen.splice(0, this.seen.length - AT_MOST);
    this.moved = performance.now();
    this.timer ??= setTimeout(() => this.check(), REST);
  }

  /** What is on screen afterwards is new again. */
  stop(): void {
    clearTimeout(this.timer);
    this.timer = undefined;
    this.onScreen = [];
  }

  /** One timer that looks again is cheaper than a new one for each robot. */
  private check(): void {
    const left = this.moved + REST - performance.now();
    this.timer = left > 0 ? setTimeout(() => this.check(), left) : undefined;
    if (!this.timer) this.tell([...this.seen]);
  }
}
