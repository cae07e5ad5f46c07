import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import { Aedes } from 'aedes';
import { WebSocketServer } from 'ws';
import { type Air, PhoneLine } from './phone-line';

const SUB_PROTOCOL = 'mqttv3.1';

/** Whether somebody at the door wants to speak with the robot, not with the cloud. */
export const wantsRobot = ({ headers }: IncomingMessage): boolean =>
  (headers['sec-websocket-protocol'] ?? '').split(/, */).includes(SUB_PROTOCOL);

/** A message from a phone; the last will of one that has vanished is one, too. */
export interface Heard {
  readonly client: string;
  readonly topic: string;
  readonly payload: Buffer;
}

/** The robot's MQTT broker: the phones that are connected, and what they may hear. */
export class Broker {
  /** Closes the door to new phones. */
  refuses = false;
  /** Grants subscriptions so many milliseconds late. */
  grantsAfter = 0;
  /** Whether a phone that subscribes is told the last word of a state topic. */
  remembersStates = true;
  private air: Air = 'open';
  private readonly lines = new Set<PhoneLine>();
  private readonly atTheDoor = new Set<() => void>();
  private readonly sockets = new WebSocketServer({
    noServer: true,
    handleProtocols: () => SUB_PROTOCOL,
  });
  private readonly aedes: Aedes;
  private readonly ready: Promise<void>;
  /** Done when the last message is on its way. */
  private said: Promise<void>;

  constructor(onMessage: (heard: Heard) => void) {
    this.aedes = new Aedes({
      // Phones carry longer names than the 23 letters of the standard.
      maxClientsIdLength: 64,
      authorizePublish: (_client, packet, done) => {
        // Whoever sends a state topic nothing wants it forgotten.
        if (packet.topic.startsWith('state/') && !packet.payload.length) packet.retain = true;
        done(null);
      },
      authorizeSubscribe: (_client, subscription, done) => {
        if (this.grantsAfter) setTimeout(() => done(null, subscription), this.grantsAfter);
        else done(null, subscription);
      },
      // Only what a phone gets on subscribing still has the flag.
      authorizeForward: (_client, packet) =>
        packet.retain && packet.topic.startsWith('state/') && !this.remembersStates ? null : packet,
    });
    this.aedes.on('publish', ({ topic, payload }, client) => {
      if (client) onMessage({ client: client.id, topic, payload: Buffer.from(payload) });
    });
    this.ready = this.said = this.aedes.listen();
  }

  /** How many phones are connected. */
  get phones(): number {
    return this.aedes.connectedClients;
  }

  admit(request: IncomingMessage, socket: Duplex, head: Buffer): void {
    socket.on('error', () => socket.destroy());
    if (this.refuses) {
      socket.end('HTTP/1.1 403 Forbidden\r\nConnection: close\r\n\r\n');
      return;
    }
    const open = () => {
      this.atTheDoor.delete(open);
      if (this.aedes.closed) {
        socket.destroy();
        return;
      }
      this.sockets.handleUpgrade(request, socket, head, (client) => {
        const line = new PhoneLine(client, this.air, () => this.lines.delete(line));
        this.lines.add(line);
        this.aedes.handle(line, request);
      });
    };
    // Who came in between the first words would hear some of them twice.
    if (this.air === 'open') void this.said.then(open);
    else this.atTheDoor.add(open);
  }

  publish(topic: string, payload: string, retain = false): void {
    const packet = { cmd: 'publish', topic, payload, retain, qos: 0, dup: false } as const;
    // A word that is kept takes a moment longer, and the broker drops what a later one has overtaken.
    this.said = this.said.then(() => {
      this.aedes.publish(packet, () => undefined);
      return new Promise((resolve) => setImmediate(resolve));
    });
  }

  /** Ends all connections at once. */
  cut(): void {
    for (const line of this.lines) line.cut();
  }

  setAir(air: Air): void {
    this.air = air;
    for (const line of this.lines) line.set(air);
    if (air === 'open') for (const open of this.atTheDoor) open();
  }

  close(): void {
    this.cut();
    void this.ready.then(() => {
      this.aedes.close();
      for (const open of this.atTheDoor) open();
    });
  }
}
