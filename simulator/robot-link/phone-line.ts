import { Duplex } from 'node:stream';
import { WebSocket } from 'ws';

/**
 * What the air between phone and robot does: lets everything through, holds it back until later, or loses it while both
 * still believe in the connection.
 */
export type Air = 'open' | 'held' | 'lost';

/** One phone's socket, as the stream that the broker reads and writes. */
export class PhoneLine extends Duplex {
  private waiting: (() => void)[] = [];
  private hasLostSomething = false;

  /** `onEnd` is told when neither side holds on to it any more. */
  constructor(
    private readonly socket: WebSocket,
    private air: Air,
    onEnd: () => void,
  ) {
    super();
    const checkEnd = () => this.destroyed && socket.readyState === WebSocket.CLOSED && onEnd();
    this.on('close', checkEnd);
    socket.on('message', (data) => this.pass(() => this.readable && this.push(data as Buffer)));
    socket.on('error', () => socket.terminate());
    socket.on('close', () => {
      this.pass(() => this.destroy());
      checkEnd();
    });
  }

  set(air: Air): void {
    this.air = air;
    if (air !== 'open') return;
    // With a gap in it the conversation makes no sense any more.
    if (this.hasLostSomething) return this.cut();
    for (const act of this.waiting.splice(0)) act();
  }

  /** Ends it at once, without a word. */
  cut(): void {
    this.socket.terminate();
    this.destroy();
  }

  private pass(act: () => void): void {
    if (this.air === 'open') act();
    else if (this.air === 'held') this.waiting.push(act);
    else this.hasLostSomething = true;
  }

  override _read(): void {}

  override _writev(chunks: { chunk: Buffer }[], done: (error?: Error | null) => void): void {
    const all = Buffer.concat(chunks.map(({ chunk }) => chunk));
    this.pass(() => this.socket.readyState === WebSocket.OPEN && this.socket.send(all));
    done();
  }

  override _destroy(error: Error | null, done: (error?: Error | null) => void): void {
    this.pass(() => this.socket.close());
    done(error);
  }
}
