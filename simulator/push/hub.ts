import type { WebSocket } from 'ws';
import type { Account } from '../accounts/people';
import { Random } from '../random';

const HUB = 'MainHub';

/** One client: its messages go out at once on a socket, else they wait for its next poll. */
export interface Connection {
  readonly id: string;
  readonly account: Account;
  /** The session that opened it; the channel ends with it. */
  readonly session: string;
  socket?: WebSocket;
  waiting: object[];
  /** Ends the poll that is open, if any. */
  answerPoll?: () => void;
}

/**
 * The live channel. Its texts name what has changed: "notifications", or "robot" and a serial number.
 */
export class Hub {
  /** Off: clients are told to poll. */
  webSockets = true;
  private readonly connections = new Map<string, Connection>();
  private readonly random = new Random('push');

  /** Gives the token under which the client connects. */
  negotiate(account: Account, session: string): { token: string; id: string } {
    const id = this.random.guid();
    const token = this.random.hex(48);
    this.connections.set(token, { id, account, session, waiting: [] });
    return { token, id };
  }

  find(token: string | undefined): Connection | undefined {
    return this.connections.get(token ?? '');
  }

  drop(connection: Connection): void {
    for (const [token, other] of this.connections)
      if (other === connection) this.connections.delete(token);
    connection.socket?.terminate();
    connection.answerPoll?.();
  }

  /** The channels of one session, or all of them. */
  close(session?: string): void {
    for (const connection of [...this.connections.values()])
      if (!session || connection.session === session) this.drop(connection);
  }

  register(connection: Connection): void {
    this.deliver(connection, 'Registered', connection.id);
  }

  send(text: string, isMeant: (account: Account) => boolean): void {
    for (const connection of this.connections.values())
      if (isMeant(connection.account))
        this.deliver(connection, 'Message', {
          Status: 'Ok',
          Date: new Date().toISOString(),
          Text: text,
        });
  }

  private deliver(connection: Connection, method: string, argument: unknown): void {
    connection.waiting.push({ H: HUB, M: method, A: [argument] });
    if (connection.socket) connection.socket.send(JSON.stringify(this.take(connection)));
    else connection.answerPoll?.();
  }

  /** A frame with all that waits. */
  take(connection: Connection): { C: string; M: object[] } {
    return { C: this.random.hex(8), M: connection.waiting.splice(0) };
  }
}
