/** A message from a phone, as tests want to see it. */
export interface LoggedMessage {
  /** When it arrived, in ms since 1970. */
  readonly time: number;
  readonly client: string;
  readonly topic: string;
  /** Unpacked and decoded. */
  readonly body: unknown;
}

const LINES_KEPT = 5000;

/** The last messages, oldest first. */
export class MessageLog {
  private readonly entries: LoggedMessage[] = [];

  add(message: LoggedMessage): void {
    this.entries.push(message);
    if (this.entries.length > LINES_KEPT) this.entries.shift();
  }

  list(wantedTopic = ''): LoggedMessage[] {
    return this.entries.filter(({ topic }) => topic.includes(wantedTopic));
  }
}
