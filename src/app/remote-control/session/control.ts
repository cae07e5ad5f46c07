import { MqttPayload } from '@app/model';

const { STOPPED, READY } = MqttPayload;

/** So many milliseconds the robot may take until it says anything to a start. */
const SILENCE = 2000;

/**
 * Whether the robot obeys this phone. It tells everybody that it is "ready", and never whom it
 * means. So control is ours from its first "ready" after our start, until it says "stopped". Where
 * that is its first word after the start, it may be about whoever drove before: we still wait.
 */
export class Control {
  isOurs = false;
  /** We have asked for it, and nobody has ended that since. */
  isClaimed = false;
  /** When the last start was sent, until the robot says something. */
  private startedAt: number | null = null;

  /** A start goes out. */
  claim(now: number): void {
    this.isClaimed = true;
    this.startedAt = now;
  }

  /** The robot has had nothing to say about our last start. */
  isUnanswered(now: number): boolean {
    return this.startedAt !== null && now - this.startedAt >= SILENCE;
  }

  /** Only what the robot has just said: old words may be about anybody. */
  hear(word: string, now: number): void {
    const isFirst = this.startedAt !== null && !this.isUnanswered(now);
    this.startedAt = null;
    if (word === STOPPED) {
      this.isOurs = false;
      this.isClaimed &&= isFirst;
    } else if (word === READY) this.isOurs = this.isClaimed;
  }

  /** The robot prepares for another phone, or obeys it. */
  isOthers(word: string): boolean {
    return word !== STOPPED && !(word === READY ? this.isOurs : this.isClaimed);
  }

  lose(): void {
    this.isOurs = this.isClaimed = false;
    this.startedAt = null;
  }
}
