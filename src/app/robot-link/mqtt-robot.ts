import { inject, Injectable, NgZone } from '@angular/core';
import {
  BehaviorSubject,
  filter,
  firstValueFrom,
  type Observable,
  Subject,
  Subscription,
  takeUntil,
  timer,
} from 'rxjs';
import {
  ApplicationEnvironment,
  ConnectivityTypes,
  JsonUtils,
  MqttConnectionStatus,
  MqttPayload,
  MqttUtils,
  Severity,
  ToastMessage,
} from '@app/model';
import { Device, Mqtt, type MqttClient, type MqttListener, type MqttOptions } from '@app/platform';
import {
  ApplicationContext,
  FootprintService,
  FormatUtils,
  Logger,
  NetworkService,
  text,
  type WifiControl,
} from '@app/core';
import { prepareData, readPayload } from './payload';
import { Replies } from './replies';
import { MqttRobotBaseService } from './requests';
import type { MqttRequest } from './topic-cache';
import { RobotMqttTopic } from './topics';

/** Brokers turn away whoever has a longer name. */
const LONGEST_ID = 64;
const CONNECTION_TIMEOUT = 60;
/** More would leave a robot driving too long after its phone is gone. */
const KEEP_ALIVE = 5;
const TIMEOUT = 'Request Timeout';
/** Milliseconds. Screens leave a robot that is away for longer, and then nothing may start to move. */
const RENEWAL = 400;

/** Somebody may just be typing it: without a keep-alive, nobody would miss a phone that is gone. */
const secondsOr = (fallback: number, typed: unknown) => {
  const seconds = Math.ceil(Number(typed));
  return seconds > 0 ? seconds : fallback;
};

export const connectionSucceeded = () =>
  text('robot.direct.link.mqtt.robot.connection.success', 'Robot Connection Successful');

interface Sending extends MqttRequest {
  suffix: string;
  /** Asked again just before the body leaves: nobody may be told that a request failed which is sent afterwards. */
  isWanted(): boolean;
  onSent?(): void;
}

/**
 * The one connection to the robot that the phone stands beside: its address, its client and what is
 * asked through it. Nothing is kept for later. What is asked while the link is down, or on a
 * connection that has ended since, is not sent.
 */
@Injectable({ providedIn: 'root' })
export class MqttRobotService extends MqttRobotBaseService {
  mqttRootPath = '';
  readonly mqttUseSSL = false;
  readonly mqttCleanSession = true;
  readonly mqttAutoReconnect = true;
  /** Seconds. */
  mqttConnectionTimeout = CONNECTION_TIMEOUT;
  /** Seconds, no more than 5: after one and a half times that a phone is missed, and the robot is stopped. */
  mqttkeepAliveInterval = KEEP_ALIVE;
  readonly mqttSubscribeTimeout = 30;
  readonly mqttSubscribeQos = 0;
  /** Why something could not be sent on this connection: the next start then makes a new one. */
  mqttErrorMessage = '';
  mqttClient: MqttClient | null = null;

  readonly mqttConnectionStatusBS = new BehaviorSubject(MqttConnectionStatus.DISCONNECTED);
  readonly mqttStatusMessage = new Subject<ToastMessage>();
  /**
   * Whether the link works. True anew at each connection, also those that the status doesn't tell of; false as soon as
   * it is lost, and before it is ended on purpose, while last words can still leave.
   */
  readonly connected$ = new BehaviorSubject(false);

  wifiEnabled = false;
  GPSEnabled = false;
  currentConnectivity: ConnectivityTypes | null = ConnectivityTypes.none;
  connectivityManager: WifiControl | null = null;

  private readonly replies = new Replies();
  /** Ends each request that waits for its reply. */
  private readonly waiting = new Set<() => void>();
  /** Topics with a reply that came too late for its request, or will never come. */
  private readonly unanswered = new Set<string>();
  private connection = 0;
  /**
   * The prefix since the client connected, under which its last will lies. Another one counts from
   * the next start on.
   */
  private root = '';
  /** Our last speed was not 0. It may still be on its way, whoever drives by now. */
  private hasSpeed = false;
  private timeoutIds: ReturnType<typeof setTimeout>[] = [];
  /** Apart from the others: a Wi-Fi that only finds out whether it has internet must not take it back. */
  private start?: ReturnType<typeof setTimeout>;
  private wifiWatch = Subscription.EMPTY;

  private readonly zone = inject(NgZone);
  private readonly context = inject(ApplicationContext);
  private readonly network = inject(NetworkService);
  private readonly footprint = inject(FootprintService);
  private readonly logger = inject(Logger);
  private readonly device = inject(Device);
  private readonly mqtt = inject(Mqtt);

  constructor() {
    super();
    const stored = JsonUtils.parse(this.context.sessionInfo.MqttInfos ?? '');
    if (JsonUtils.isObject(stored) && typeof stored['path'] === 'string') {
      this.mqttRootPath = stored['path'];
    }
  }

  // The connection

  initService(): void {
    this.prefix = '';
    Object.assign(this, ApplicationEnvironment.RobotAddress);
    this.mqttId = this.clientId();
    this.wifiWatch.unsubscribe();
    this.wifiWatch = this.context.ConnectivityTypeBS.subscribe((type) => {
      this.currentConnectivity = type;
      this.getWifiInfos();
    });
  }

  destroyService(): void {
    this.prefix = '';
    this.wifiWatch.unsubscribe();
    this.clearTimers();
    this.stopMqttConnection();
    this.clearCache();
  }

  setupMqtt(): void {
    this.resetClient();
    const suffix = String(Math.round(Math.random() * 100));
    const isFull = this.mqttId.length + suffix.length > LONGEST_ID;
    this.mqttId = (isFull ? this.clientId() : this.mqttId) + suffix;
    const address = { clientId: this.mqttId, host: this.host, port: Number(this.port) };
    this.context.sessionInfo.MqttInfos = { ...address, path: this.mqttRootPath };
    this.mqttClient = this.mqtt.create({ ...address, path: this.mqttRootPath });
    this.logger.debug(`MQTT setupMqtt Client options ${JSON.stringify(address)}`);
  }

  /** How it ends is told by `mqttConnectionStatusBS` and `mqttStatusMessage`. */
  startMqttConnection(): void {
    const state = this.mqttClient?.connectionState ?? MqttConnectionStatus.DISCONNECTED;
    const isUsed = state !== MqttConnectionStatus.DISCONNECTED;
    if (isUsed && !this.mqttErrorMessage) {
      return this.logger.debug('MQTT startMqttConnection already connected ...');
    }
    if (!this.mqttClient || isUsed) this.setupMqtt();
    this.mqttConnectionStatusBS.next(MqttConnectionStatus.CONNECTING);
    this.clearTimers();
    clearTimeout(this.start);
    this.start = setTimeout(() => this.connect(), 1000);
  }

  stopMqttConnection(): void {
    this.logger.debug('MQTT stopMqttConnection');
    this.mqttErrorMessage = '';
    this.resetClient();
    this.mqttConnectionStatusBS.next(MqttConnectionStatus.DISCONNECTED);
  }

  resetClient(): void {
    clearTimeout(this.start);
    if (!this.mqttClient) return;
    this.goOffline();
    this.mqttClient?.end();
    this.mqttClient = null;
  }

  getConnected(): boolean {
    return !!this.mqttClient?.connected;
  }

  /** Away from any Wi-Fi there is no robot, either: the client is dropped. */
  getWifiInfos(): void {
    this.clearTimers();
    this.later(() => {
      this.connectivityManager ??= this.network.getManager();
      this.takeWifiInfos();
      void this.connectivityManager?.read().then(() => this.takeWifiInfos());
      if (!this.wifiEnabled) this.later(() => this.resetClient(), 0);
    }, 50);
  }

  private takeWifiInfos(): void {
    const { connectivityManager: manager } = this;
    this.wifiEnabled = this.currentConnectivity === ConnectivityTypes.wifi;
    this.wifiSSID = manager?.getSSID() ?? '';
    this.GPSEnabled = manager?.isGpsEnabled() ?? false;
    const kind = ConnectivityTypes[this.currentConnectivity ?? ConnectivityTypes.none];
    this.logger.debug(
      `MQTT Connectivity: ${kind} SSID: ${this.wifiSSID}` +
        ` NetworkId: ${manager?.getWifiNetworkId()} GPS enabled: ${this.GPSEnabled}`,
    );
  }

  clearSubscription(subscription: Subscription | null | undefined): void {
    subscription?.unsubscribe();
  }

  private clientId(): string {
    const footprint = this.footprint.GetOrSetDeviceFootprint() ?? '';
    const kind = ApplicationEnvironment.Production ? '' : 'DEV-';
    const device = FormatUtils.StringToBase64(footprint).slice(0, 25);
    return `${this.device.platform}-${kind}${device}`.toUpperCase();
  }

  private connect(): void {
    this.root = this.prefix;
    this.mqttkeepAliveInterval = Math.min(
      KEEP_ALIVE,
      secondsOr(KEEP_ALIVE, this.mqttkeepAliveInterval),
    );
    const options: MqttOptions = {
      useSSL: this.mqttUseSSL,
      cleanSession: this.mqttCleanSession,
      autoReconnect: this.mqttAutoReconnect,
      connectionTimeout: secondsOr(CONNECTION_TIMEOUT, this.mqttConnectionTimeout),
      keepAliveInterval: this.mqttkeepAliveInterval,
      // A phone that vanishes must not leave the robot driving.
      will: { topic: this.remoteControlTopic, payload: String(MqttPayload.STOP) },
    };
    try {
      if (!this.mqttClient) throw new Error('no client');
      this.mqttClient.connect(options, this.listener());
    } catch (error) {
      this.logger.error(error, 'MqttRobotService connect ');
      this.mqttConnectionStatusBS.next(MqttConnectionStatus.DISCONNECTED);
      this.tell('Connection Error! Try relaunching the app.', Severity.Error, 0);
    }
  }

  private listener(): MqttListener {
    const inZone =
      <T extends unknown[]>(react: (...values: T) => void) =>
      (...values: T) =>
        this.zone.run(() => react(...values));
    return {
      connected: inZone(() => this.onConnected()),
      failed: inZone((reason) => {
        this.logger.error(reason, 'MQTT connection failure ');
        const failed = text(
          'robot.direct.link.mqtt.robot.connection.failed',
          'Robot Connection Error!',
        );
        this.tell([failed, reason].filter(Boolean).join('\n\n'), Severity.Error, 10_000);
        this.stopMqttConnection();
      }),
      lost: inZone((reason) => {
        this.logger.info(`MQTT connection lost: ${reason}`);
        this.goOffline();
        const isExpected = reason.toLowerCase().includes('socket closed');
        if (!isExpected) this.tell(reason, Severity.Error, 8000);
      }),
      arrived: inZone((...message) => this.handleMqttMessage(...message)),
      ...(ApplicationEnvironment.Logger && {
        traced: (line: string) => this.logger.debug(`MQTT ${line}`),
      }),
    };
  }

  private onConnected(): void {
    this.connection++;
    this.mqttErrorMessage = '';
    // The broker has forgotten them, and a topic that is still followed would stay silent.
    for (const { wrapper } of this.mqttCache.values()) {
      if (wrapper.requestBody === undefined) this.follow(wrapper.requestTopic);
    }
    this.connected$.next(true);
    if (this.mqttConnectionStatusBS.value === MqttConnectionStatus.CONNECTED) return;
    this.tell(connectionSucceeded(), Severity.Success, 2000);
    this.mqttConnectionStatusBS.next(MqttConnectionStatus.CONNECTED);
  }

  private goOffline(): void {
    if (this.connected$.value) this.connected$.next(false);
    this.hasSpeed = false;
    this.connection++;
    this.replies.clear();
    this.unanswered.clear();
    for (const giveUp of [...this.waiting]) giveUp();
  }

  private tell(message: string, severity: Severity, duration: number): void {
    this.mqttStatusMessage.next(new ToastMessage(message, severity, duration));
  }

  private later(callback: () => void, ms: number): void {
    this.timeoutIds.push(setTimeout(callback, ms));
  }

  private clearTimers(): void {
    this.timeoutIds.forEach(clearTimeout);
    this.timeoutIds = [];
  }

  // Requests

  override request(request: MqttRequest, refresh = false, suffix = '/resp'): Observable<unknown> {
    if (!request?.requestTopic || request.requestBody == null) {
      throw new Error(
        'MqttRobotService Error request: Missing required wrapper or requestTopic or requestBody!',
      );
    }
    return this.subscribe(request, refresh, suffix);
  }

  override subscribe(request: MqttRequest, refresh = false, suffix = ''): Observable<unknown> {
    if (!request?.requestTopic) {
      throw new Error(
        'MqttRobotService Error subscribe: Missing required wrapper or requestTopic!',
      );
    }
    const name = MqttUtils.FormatTopicCacheName(request.requestTopic);
    const known = this.mqttCache.get(name)?.observable;
    if (known && !refresh) return known;
    const stream = this.mqttCache.open(request);
    this.sendMqttMessageTo({ ...request, suffix, isWanted: () => stream.observed });
    return stream;
  }

  override publish(topic: string, body: unknown, gzip = false): void {
    if (!topic) return this.logger.error('publish without defined topic!');
    if (!this.getConnected()) {
      return this.logger.error(`try to publish topic:${topic} without any connection!`);
    }
    if (body == null) return;
    this.logger.info(`Publish topic:${topic}`);
    try {
      this.mqttClient?.publish(this.root + topic, prepareData(body, gzip));
    } catch (error) {
      this.refused(error, 'publish');
      this.tell(`MqttRobotService publish error:\n\n${this.mqttErrorMessage}`, Severity.Error, 0);
    }
  }

  /** Metres a second, and the turn. Only the gate of the remote control decides what may be sent here. */
  setRobotSpeed(linear: number, angular: number): void {
    this.hasSpeed = linear !== 0 || angular !== 0;
    this.command(RobotMqttTopic.robotLinearSpeedTopic, linear, 'setRobotSpeed');
    this.command(RobotMqttTopic.robotAngularSpeedTopic, angular, 'setRobotSpeed');
  }

  setRobotRemoteControl(value: MqttPayload.START | MqttPayload.STOP): void {
    const topic = `${RobotMqttTopic.robotRemoteControlTopic}/${this.mqttId}`;
    this.command(topic, value, 'setRobotRemoteControl');
  }

  /** Once: each 0 brakes the robot, also for another phone that drives it by now. */
  takeSpeedBack(): void {
    if (this.hasSpeed) this.setRobotSpeed(0, 0);
  }

  /** Lets go of the wheels and ends this phone's remote control. Always allowed, and harmless for whoever else drives. */
  stopRobot(): void {
    if (!this.getConnected()) return;
    this.takeSpeedBack();
    this.setRobotRemoteControl(MqttPayload.STOP);
  }

  unsubscribe(topic: string): void {
    if (!topic) return;
    this.mqttClient?.unsubscribe(this.root + topic);
    if (this.mqttCache.close(topic)) {
      this.logger.debug(`mqtt delete cache for ${this.root}${topic}`);
    }
  }

  clearCache(): void {
    for (const { wrapper } of [...this.mqttCache.values()]) this.unsubscribe(wrapper.requestTopic);
  }

  /** Forgets every topic. Who still holds a stream hears nothing more, not even its end. */
  disposeMqttCache(): void {
    this.mqttCache.clear();
  }

  /**
   * A connection on which a reply is missing takes the next one for it. Where nothing moves, a new connection under a
   * new name ends that: what still comes for the old name reaches nobody.
   */
  protected override async askSafely(request: MqttRequest, timeout: number): Promise<unknown> {
    try {
      return await this.ask(request, timeout);
    } catch (error) {
      if (this.unanswered.has(request.requestTopic)) this.renew();
      throw error;
    }
  }

  protected override async askAnew(request: MqttRequest, timeout: number): Promise<unknown> {
    if (this.unanswered.has(request.requestTopic)) {
      this.renew();
      const isBack = this.connected$.pipe(filter(Boolean), takeUntil(timer(RENEWAL)));
      if (!(await firstValueFrom(isBack, { defaultValue: false }))) throw new Error(TIMEOUT);
    }
    return this.ask(request, timeout);
  }

  /** Whatever still waits for its reply fails. */
  renew(): void {
    this.setupMqtt();
    this.connect();
  }

  protected override ask(request: MqttRequest, timeout: number): Promise<unknown> {
    return new Promise((resolve, reject) => {
      const settle = (finish: () => void) => {
        clearTimeout(late);
        this.waiting.delete(giveUp);
        finish();
      };
      const giveUp = () => settle(() => reject(new Error(TIMEOUT)));
      const late = setTimeout(() => {
        if (this.replies.isWaitingFor(request.requestTopic))
          this.unanswered.add(request.requestTopic);
        giveUp();
      }, timeout);
      this.waiting.add(giveUp);
      this.sendMqttMessageTo({
        ...request,
        suffix: '/resp',
        isWanted: () => this.waiting.has(giveUp),
        onSent: () =>
          this.replies.expect(request.requestTopic, (reply) => settle(() => resolve(reply))),
      });
    });
  }

  private get remoteControlTopic(): string {
    return `${this.root}${RobotMqttTopic.robotRemoteControlTopic}/${this.mqttId}`;
  }

  private command(topic: string, value: number, context: string): void {
    try {
      if (!this.mqttClient) throw new Error('not connected');
      this.mqttClient.publish(this.root + topic, JSON.stringify(value));
    } catch (error) {
      this.refused(error, context);
    }
  }

  private refused(error: unknown, context: string): void {
    this.logger.error(error, `MqttRobotService ${context} `);
    this.mqttErrorMessage = error instanceof Error ? error.message : String(error);
  }

  private sendMqttMessageTo(sending: Sending): void {
    const { requestTopic, requestBody } = sending;
    if (!this.getConnected()) {
      return this.logger.error(
        `try to sendMqttMessageTo topic:${requestTopic} without any connection!`,
      );
    }
    if (requestBody == null) return this.follow(requestTopic);

    const { connection } = this;
    const topic = `${this.root}${requestTopic}/${this.mqttId}`;
    const send = () => {
      if (connection !== this.connection || !sending.isWanted()) return;
      this.logger.info(`sendMqttMessageTo: publish topic:${requestTopic}`);
      try {
        this.mqttClient?.publish(topic, prepareData(requestBody, sending.gzip));
        sending.onSent?.();
      } catch (error) {
        this.refused(error, 'request');
      }
    };
    this.zone.runOutsideAngular(() =>
      this.subscribeAtBroker(topic + sending.suffix, () => setTimeout(send, 25)),
    );
  }

  private follow(topic: string): void {
    this.subscribeAtBroker(this.root + topic);
  }

  private subscribeAtBroker(filter: string, onGranted?: () => void): void {
    this.mqttClient
      ?.subscribe(filter, this.mqttSubscribeQos, this.mqttSubscribeTimeout)
      .then(onGranted, (error: unknown) => this.logger.debug(error, 'MQTT subscription refused'));
  }

  private handleMqttMessage(topic: string, payload: Uint8Array, isKept: boolean): void {
    try {
      const name = MqttUtils.FormatTopicCacheName(
        topic.replace(this.root, '').replace(`/${this.mqttId}`, '').replace('/resp', ''),
      );
      this.logger.info(`MQTT >>> handleMqttMessage: topic : ${name}`);
      const value = readPayload(payload);
      if (!this.replies.receive(name, value)) this.mqttCache.receive(name, value, isKept);
    } catch (error) {
      this.logger.error(error, 'handleMqttMessage caught err: ');
    }
  }
}
