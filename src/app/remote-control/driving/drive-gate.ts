/** The robot counts as gone when it has not answered for so many milliseconds. */
export const PATIENCE = 2000;

/** What has to be true beside somebody's wish to drive. Asked anew for each speed, never remembered. */
export interface Surroundings {
  /** The robot has said "ready", on this connection, and nothing else since. */
  readonly isReady: boolean;
  readonly EnableUIControls: boolean;
  /** A question is open, or the robot checks or stores something. */
  readonly AwaitingUserAction: boolean;
  readonly isConnected: boolean;
  /** The application is in front, and nothing lies above the controls. */
  readonly isInReach: boolean;
}

/** A finger on the stick or on the presence button, or the way out of a collision that somebody has chosen. */
export type Driver = 'stick' | 'presence' | 'manoeuvre';

/**
 * Decides which speeds may reach the wheels. A machine with blades moves here, and nothing says that it stops by itself
 * when commands cease: without somebody who holds it now, it gets no speed but 0. Everything that drives asks here.
 */
export class DriveGate {
  driver: Driver | null = null;
  /** The robot does not answer any more. Its next answer ends that. */
  isSilent = false;
  /** When the robot has answered last, or when it was taken for the first time since. */
  private lastSign = 0;
  /** Since it was taken last. */
  private hasAnswered = true;
  private turn = 0;

  constructor(private readonly surroundings: Surroundings) {}

  /** A new touch. Whoever drove before has lost the wheel; what is given back tells whether this one still has it. */
  take(driver: Driver, now: number): () => boolean {
    const turn = ++this.turn;
    this.driver = driver;
    // On a link that stands still, short touches pile up speeds as well as a long one.
    if (this.hasAnswered) this.lastSign = now;
    this.hasAnswered = false;
    return () => turn === this.turn;
  }

  /** Whatever the reason, only a new touch drives again. */
  letGo(): void {
    this.turn++;
    this.driver = null;
  }

  hearAnswer(now: number): void {
    this.lastSign = now;
    this.hasAnswered = true;
    this.isSilent = false;
  }

  /** True when the robot has stopped answering whoever drives. */
  notice(now: number): boolean {
    if (this.driver && now - this.lastSign >= PATIENCE) this.isSilent = true;
    return this.isSilent;
  }

  lets(linear: number, angular: number, now: number): boolean {
    if (linear === 0 && angular === 0) return true;
    const { isReady, isConnected, isInReach, EnableUIControls, AwaitingUserAction } =
      this.surroundings;
    if (!this.driver || !isReady || !isConnected || !isInReach || this.notice(now)) return false;
    return this.driver === 'manoeuvre' || (EnableUIControls && !AwaitingUserAction);
  }
}
