/*
 * Stands in for the MQTT connection in tests. Code under test obtains clients from
 * `FakeMqtt.create` and uses them as usual, while the test plays the broker on the same object.
 * What the client sends is recorded in arrays, and what the broker does reaches the listener
 * handed over in `connect`. So `connect` has to come before `open`, `lose` or `say`, which
 * otherwise tell nobody.
 */
import { MqttConnectionStatus } from '@app/model';
import type { Mqtt, MqttAddress, MqttClient, MqttListener, MqttOptions } from '../mqtt';

export interface Published {
  topic: string;
  payload: string | Uint8Array;
}

/** A client whose broker is the test: it connects, grants and answers when it is told to. */
export class FakeMqttClient implements MqttClient {
  readonly clientId: string;
  readonly host: string;
  readonly port: number;
  readonly path: string;
  connected = false;
  options?: MqttOptions;
  hasEnded = false;
  /** False: the broker keeps everybody waiting until `grant` is called. */
  grantsAtOnce = true;
  readonly subscribed: string[] = [];
  readonly unsubscribed: string[] = [];
  readonly published: Published[] = [];
  private listener?: MqttListener;
  private waiting: { resolve: () => void; reject: (error: Error) => void }[] = [];

  constructor({ clientId, host, port, path }: MqttAddress) {
    this.clientId = clientId;
    this.host = host;
    this.port = port;
    this.path = path;
  }

  get connectionState(): MqttConnectionStatus {
    if (this.connected) return MqttConnectionStatus.CONNECTED;
    // A listener without a link counts as connecting, so this is also the state after `lose`,
    // until `open` or `end` is called.
    return this.listener ? MqttConnectionStatus.CONNECTING : MqttConnectionStatus.DISCONNECTED;
  }

  connect(options: MqttOptions, listener: MqttListener): void {
    this.options = options;
    this.listener = listener;
  }

  subscribe(filter: string): Promise<void> {
    // Throws at once instead of returning a rejected promise, and the filter isn't recorded then.
    this.mustBeConnected();
    this.subscribed.push(filter);
    if (this.grantsAtOnce) return Promise.resolve();
    return new Promise((resolve, reject) => this.waiting.push({ resolve, reject }));
  }

  unsubscribe(filter: string): void {
    this.unsubscribed.push(filter);
  }

  publish(topic: string, payload: string | Uint8Array): void {
    this.mustBeConnected();
    this.published.push({ topic, payload });
  }

  end(): void {
    this.connected = false;
    this.hasEnded = true;
    this.listener = undefined;
  }

  // What the broker and the link do

  open(): void {
    this.connected = true;
    this.listener?.connected();
  }

  fail(reason = 'connack timeout'): void {
    // Taken out first, because `end` drops the listener and the failure would reach nobody.
    const { listener } = this;
    this.end();
    listener?.failed(reason);
  }

  lose(reason = 'Socket closed'): void {
    this.connected = false;
    // `splice(0)` empties the list while handing it over, so no subscription is settled twice. The
    // listener stays, and `open` can bring the same client back.
    for (const { reject } of this.waiting.splice(0)) reject(new Error('Connection closed'));
    this.listener?.lost(reason);
  }

  grant(): void {
    for (const { resolve } of this.waiting.splice(0)) resolve();
  }

  say(topic: string, payload: unknown, isKept = false): void {
    // A string goes out as it is, so a test can also send text that isn't JSON.
    const text = typeof payload === 'string' ? payload : JSON.stringify(payload);
    this.listener?.arrived(topic, new TextEncoder().encode(text), isKept);
  }

  /** Answers the client's newest request on that topic, or any. */
  answer(topic: string, payload: unknown): void {
    this.say(`${topic}/${this.clientId}/resp`, payload);
  }

  private mustBeConnected(): void {
    if (!this.connected) throw new Error('not connected');
  }
}

/** Provide it for `Mqtt`. */
export class FakeMqtt implements Pick<Mqtt, 'create'> {
  readonly clients: FakeMqttClient[] = [];

  get client(): FakeMqttClient {
    // The one created last: after a second `create`, the first client is found only in `clients`.
    return this.clients[this.clients.length - 1];
  }

  create(address: MqttAddress): FakeMqttClient {
    const client = new FakeMqttClient(address);
    this.clients.push(client);
    return client;
  }
}
