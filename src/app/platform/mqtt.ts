import { inject, Injectable, NgZone } from '@angular/core';
import { MqttConnectionStatus } from '@app/model';
import { connect, type MqttClient as Client } from 'mqtt';

export interface MqttAddress {
  clientId: string;
  host: string;
  port: number;
  /** Of the WebSocket. */
  path: string;
}

export interface MqttOptions {
  useSSL: boolean;
  cleanSession: boolean;
  autoReconnect: boolean;
  /** Seconds. */
  connectionTimeout: number;
  /** Seconds. */
  keepAliveInterval: number;
  /** What the broker publishes when this client vanishes without a word. */
  will: { topic: string; payload: string };
}

/** Called outside Angular's zone. Nothing is called any more once the client has been ended. */
export interface MqttListener {
  /** At each connection, also those that the client makes by itself. */
  connected(): void;
  /** There never was a connection, and the client has given up. */
  failed(reason: string): void;
  /** The client tries again by itself. */
  lost(reason: string): void;
  /** `isKept`: said at some time before, and kept by the broker for whoever subscribes. */
  arrived(topic: string, payload: Uint8Array, isKept: boolean): void;
  /** One line for each packet, without its content. */
  traced?(line: string): void;
}

/** One client of one broker. It keeps nothing for later: what can't be sent now is refused. */
export interface MqttClient extends Readonly<MqttAddress> {
  readonly connected: boolean;
  readonly connectionState: MqttConnectionStatus;
  connect(options: MqttOptions, listener: MqttListener): void;
  /** Settles when the broker has granted or refused it, or after so many seconds. */
  subscribe(filter: string, qos: 0 | 1 | 2, timeout: number): Promise<void>;
  unsubscribe(filter: string): void;
  /** Throws when there is no connection. */
  publish(topic: string, payload: string | Uint8Array): void;
  /** What was published before still leaves, if the link works. */
  end(): void;
}

@Injectable({ providedIn: 'root' })
export class Mqtt {
  private readonly zone = inject(NgZone);

  create(address: MqttAddress): MqttClient {
    return new WebSocketClient(address, this.zone);
  }
}

/** Whoever walks away knows it, and sees that the client looks for the robot. */
const isSilence = (reason: string) => !reason || reason === 'Keepalive timeout';

class WebSocketClient implements MqttClient {
  readonly clientId: string;
  readonly host: string;
  readonly port: number;
  readonly path: string;
  private client?: Client;
  private hasEnded = false;

  constructor(
    { clientId, host, port, path }: MqttAddress,
    private readonly zone: NgZone,
  ) {
    this.clientId = clientId;
    this.host = host;
    this.port = port;
    this.path = path;
  }

  get connected(): boolean {
    return !this.hasEnded && !!this.client?.connected;
  }

  get connectionState(): MqttConnectionStatus {
    if (this.connected) return MqttConnectionStatus.CONNECTED;
    return this.client && !this.hasEnded
      ? MqttConnectionStatus.CONNECTING
      : MqttConnectionStatus.DISCONNECTED;
  }

  connect(options: MqttOptions, listener: MqttListener): void {
    if (this.client) throw new Error('invalid state: this client has already been connected');
    this.zone.runOutsideAngular(() => this.open(options, listener));
  }

  private open(options: MqttOptions, listener: MqttListener): void {
    const client = connect({
      protocol: options.useSSL ? 'wss' : 'ws',
      host: this.host,
      port: this.port,
      path: `/${this.path.replace(/^\//, '')}`,
      clientId: this.clientId,
      // MQTT 3.1, which also decides the sub-protocol of the WebSocket.
      protocolId: 'MQIsdp',
      protocolVersion: 3,
      clean: options.cleanSession,
      keepalive: options.keepAliveInterval,
      connectTimeout: options.connectionTimeout * 1000,
      reconnectPeriod: options.autoReconnect ? 1000 : 0,
      will: { ...options.will, payload: options.will.payload as never, qos: 0, retain: false },
      // By default a command given offline is sent on reconnecting, and the robot starts by itself.
      queueQoSZero: false,
      // On, a second subscription of a filter is not sent, and what the broker retains never comes again.
      resubscribe: false,
      // Its other clock keeps a hidden page alive. The robot shall miss it.
      timerVariant: 'native',
      manualConnect: true,
    });
    this.client = client;

    let wasEverUp = false;
    let isUp = false;
    let reason = '';
    const fail = () => {
      if (this.hasEnded) return;
      this.end();
      listener.failed(reason || 'The robot does not answer.');
    };
    client.on('connect', () => {
      if (this.hasEnded) return;
      [wasEverUp, isUp, reason] = [true, true, ''];
      listener.connected();
    });
    client.on('error', (error) => {
      reason = error.message;
      if (!wasEverUp) fail();
    });
    // A socket that never opened closes without any error.
    client.on('close', () => {
      if (!wasEverUp) return fail();
      if (isUp && !this.hasEnded) listener.lost(isSilence(reason) ? 'Socket closed' : reason);
      isUp = false;
    });
    client.on('message', (topic, payload, { retain }) => {
      if (!this.hasEnded) listener.arrived(topic, payload, retain);
    });
    if (listener.traced) {
      const trace = (way: string) => (packet: { cmd: string; topic?: string; length?: number }) =>
        listener.traced?.([way, packet.cmd, packet.topic, packet.length].filter(Boolean).join(' '));
      client.on('packetsend', trace('>'));
      client.on('packetreceive', trace('<'));
    }
    client.connect();
  }

  subscribe(filter: string, qos: 0 | 1 | 2, timeout: number): Promise<void> {
    return this.zone.runOutsideAngular(
      () =>
        new Promise((resolve, reject) => {
          const client = this.live();
          const late = setTimeout(() => reject(new Error('timed out')), timeout * 1000);
          client.subscribe(filter, { qos }, (error) => {
            clearTimeout(late);
            if (error) reject(error);
            else resolve();
          });
        }),
    );
  }

  unsubscribe(filter: string): void {
    if (this.connected) this.live().unsubscribe(filter, () => undefined);
  }

  publish(topic: string, payload: string | Uint8Array): void {
    const client = this.live();
    client.publish(topic, payload as string, { qos: 0 }, () => undefined);
    // The library holds it back until the present event has been dealt with. A stop can't wait for what is drawn.
    while (client.stream.writableCorked) client.stream.uncork();
  }

  end(): void {
    if (this.hasEnded) return;
    const wasConnected = this.connected;
    this.hasEnded = true;
    const { client } = this;
    if (!client) return;
    // Otherwise the end waits for the answer to each request, which may never come.
    for (const id of Object.keys(client.outgoing)) client.removeOutgoingMessage(Number(id));
    client.end(!wasConnected);
  }

  private live(): Client {
    if (!this.client || !this.connected) throw new Error('not connected');
    return this.client;
  }
}
