/** Nobody looks at what flies past. */
const REST = 1500;
const AT_MOST = 8;

/** The robots seen last, the oldest first, over all visits to the list. */
const seen: string[] = [];

/** Hears which robots are on screen and tells, once the list has come to rest, which were seen last. */
export class LookedAt {
  private onScreen: string[] = [];
  private rest?: ReturnType<typeof setTimeout>;

  constructor(private readonly tell: (serials: string[]) => void) {}

  show(serials: string[]): void {
    const fresh = serials.filter((serial) => !this.onScreen.includes(serial));
    this.onScreen = serials;
    if (!fresh.length) return;
    seen.push(...fresh);
    seen.splice(0, seen.length - AT_MOST);
    clearTimeout(this.rest);
    this.rest = setTimeout(() => this.tell([...seen]), REST);
  }

  /** What is on screen afterwards is new again. */
  stop(): void {
    clearTimeout(this.rest);
    this.onScreen = [];
  }
}
