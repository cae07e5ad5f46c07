import { map, type Observable, of } from 'rxjs';
import {
  BorderCheckAction,
  type FleetRobotItem,
  GPSZoneType,
  JsonUtils,
  MapShapeType,
  MqttPayload,
  RobotType,
  RobotUtils,
} from '@app/model';
import { type MqttRequest, TopicCache } from './topic-cache';
import {
  type CoordinatesReply,
  type GeneralStatus,
  generalStatus,
  numberOrNull,
  recordOrNull,
  RobotMqttTopic,
  textOrNull,
  type UpdateReply,
} from './topics';

type Optional<T> = T | null | undefined;

/** The robot has answered, and has not done what it was asked. */
export class Refusal extends Error {}

/** How strictly the robot thins out recorded coordinates, in metres. */
export interface CoordinatesFilter {
  DistanceMaxToBorder: number;
  DistanceMinBetweenPoints: number;
  LengthMinSegment: number;
  Margin: number;
}

/** What the robot has just said, or has said at some time before. */
export interface Word {
  word: string | null;
  isNews: boolean;
}

const defaultFilter: CoordinatesFilter = {
  DistanceMaxToBorder: 0.05,
  DistanceMinBetweenPoints: 0.01,
  LengthMinSegment: 0.05,
  Margin: 0.1,
};

/**
 * What can be asked of a robot, each by its name. A stream hands over the last value at once, null before the first.
 * A promise is settled by the robot's answer or by a failure whose message can be shown.
 */
export abstract class MqttRobotBaseService {
  host = '192.168.105.1';
  /** A text while somebody types it. */
  port: number | string = 1885;
  prefix = '';
  mqttId = '';
  wifiSSID = '';
  robotHasAccessPoint = false;
  readonly mqttCache = new TopicCache();

  abstract request(request: MqttRequest, refresh?: boolean, suffix?: string): Observable<unknown>;
  abstract subscribe(request: MqttRequest, refresh?: boolean, suffix?: string): Observable<unknown>;
  abstract publish(topic: string, body: unknown, gzip?: boolean): void;
  /** One request, one answer: fails with "Request Timeout" after so many milliseconds. */
  protected abstract ask(request: MqttRequest, timeout: number): Promise<unknown>;
  /** The same for requests that may be followed by a new connection, when the robot didn't answer. */
  protected abstract askSafely(request: MqttRequest, timeout: number): Promise<unknown>;
  /** For a first question: replies that are still missing on its topic are left behind with their connection. */
  protected abstract askAnew(request: MqttRequest, timeout: number): Promise<unknown>;

  robotPrefix(refresh = true): Observable<Record<string, unknown> | null> {
    const requestTopic = RobotMqttTopic.robotGetSimulatorPrefix;
    return this.subscribe({ requestTopic }, refresh).pipe(map(recordOrNull));
  }

  /** Who the robot is: one record, which grows with each value that arrives. */
  robotInfos(
    requiredCacheItems: string[] = [],
    refresh = true,
  ): Observable<Record<string, unknown> | null> {
    const requestTopic = RobotMqttTopic.robotGetBrainInfo;
    return this.subscribe({ requestTopic, requiredCacheItems }, refresh).pipe(map(recordOrNull));
  }

  /** Each call asks the robot once more. */
  robotStatusInfos(refresh = true): Observable<GeneralStatus | null> {
    const requestTopic = RobotMqttTopic.robotBrainStatusTopic;
    return this.request({ requestTopic, requestBody: {} }, refresh).pipe(map(generalStatus));
  }

  /** The values under the paths that were asked for, as in "Navigation/UserParameters". */
  robotConfiguration(
    robot: Optional<FleetRobotItem>,
    refresh = true,
  ): Observable<Record<string, unknown> | null> {
    const request = configurationRequest(robot);
    return request ? this.request(request, refresh).pipe(map(recordOrNull)) : of(null);
  }

  /** The same, for who asks alone: nobody else hears of it. */
  async robotConfigurationNow(
    robot: Optional<FleetRobotItem>,
  ): Promise<Record<string, unknown> | null> {
    const request = configurationRequest(robot);
    return request && recordOrNull(await this.askSafely(request, 15_000));
  }

  async robotUpdateConfiguration(
    robot: Optional<FleetRobotItem>,
    changes: Record<string, unknown>,
  ): Promise<UpdateReply | boolean> {
    if (!robot) throw new Error('Robot update configuration missing robot!');
    if (JsonUtils.isEmptyObject(changes)) {
      throw new Error('Robot update configuration aborted: no paths to update!');
    }
    const request = {
      requestTopic: RobotMqttTopic.robotSetConfigurationTopic,
      requestBody: changes,
      gzip: robot.HasGzip,
    };
    const reply = await this.askSafely(request, 30_000);
    const error = JsonUtils.isObject(reply) && reply['Error'];
    if (error && typeof error === 'string') throw new Refusal(error);
    return reply as UpdateReply | boolean;
  }

  /** `samples` are latitude, longitude, latitude, longitude and so on. */
  async robotCoordinatesValidation(
    robot: Optional<FleetRobotItem>,
    samples: number[],
    type: MapShapeType,
    overrides: Partial<CoordinatesFilter> = {},
  ): Promise<CoordinatesReply> {
    const aborted = 'Robot coordinates validation';
    if (!robot) throw new Error(`${aborted} aborted: missing robot!`);
    if (!samples?.length)
      throw new Error(`${aborted} ${type} aborted: no coordinates to validate!`);
    if (!type) {
      throw new Error(
        `${aborted} aborted: no type is provided -> should be trajectory or polygon!`,
      );
    }
    const isPolygon = type === MapShapeType.POLYGON;
    const request = {
      requestTopic: isPolygon
        ? RobotMqttTopic.robotCoordinatesValidationTopic
        : RobotMqttTopic.robotCoordinatesFilterTopic,
      requestBody: {
        isPolygon,
        config: { ...defaultFilter, ...overrides },
        samplesArray: samples,
      },
      gzip: robot.HasGzip,
    };
    return (recordOrNull(await this.askSafely(request, 300_000)) ?? {}) as CoordinatesReply;
  }

  /** Starts the verification of a border, or ends or confirms the one that runs. */
  async robotBorderCheckAction(
    zoneType: Optional<GPSZoneType>,
    id: Optional<number | string>,
    action: Optional<BorderCheckAction> = BorderCheckAction.START,
  ): Promise<unknown> {
    const aborted = 'Robot Border check aborted: missing';
    if (zoneType === null || zoneType === undefined) throw new Error(`${aborted} zone type!`);
    if (id === null || id === undefined) throw new Error(`${aborted} zone id!`);
    if (action === null || action === undefined) {
      throw new Error(`${aborted} action! Should be Validate or Stop`);
    }
    const requestBody = [checkedZone(zoneType, id), ...(action ? [action] : [])].join('/');
    const request = { requestTopic: RobotMqttTopic.robotBorderCheckTopic, requestBody };
    // What ends or confirms a check has no time for a new connection.
    const reply = await (action ? this.ask(request, 10_000) : this.askAnew(request, 10_000));
    const [verdict, reason] = typeof reply === 'string' ? reply.split('/') : [];
    if (verdict?.toLowerCase() === 'fail' && reason !== undefined) throw new Error(reason);
    return reply;
  }

  readonly robotBorderCheckState = () => this.text(RobotMqttTopic.robotBorderCheckStateTopic);
  /** The kind of zone, a slash and its id. */
  readonly robotBorderCheckingId = () => this.text(RobotMqttTopic.robotBorderCheckingIdTopic);
  /** How many points of the border are still to be checked. */
  readonly robotBorderCheckingProgress = () =>
    this.number(RobotMqttTopic.robotBorderCheckingProgressTopic);

  robotBorderResetState(): void {
    this.publish(RobotMqttTopic.robotBorderCheckingProgressTopic, MqttPayload.EMPTY);
    this.publish(RobotMqttTopic.robotBorderCheckingIdTopic, MqttPayload.EMPTY);
    this.publish(RobotMqttTopic.robotBorderCheckStateTopic, MqttPayload.EMPTY);
  }

  readonly robotRemoteControlState = () => this.words(RobotMqttTopic.robotRemoteControlStateTopic);
  /** Names of faults with commas between them. */
  readonly robotRemoteControlStateFault = () =>
    this.words(RobotMqttTopic.robotRemoteControlStateFaultTopic);

  readonly robotLinearSpeedState = () => this.number(RobotMqttTopic.robotLinearSpeedTopic);
  readonly robotAngularSpeedState = () => this.number(RobotMqttTopic.robotAngularSpeedTopic);
  readonly robotLeftSpeedState = () => this.number(RobotMqttTopic.robotLeftSpeedTopic);
  readonly robotRightSpeedState = () => this.number(RobotMqttTopic.robotRightSpeedTopic);
  readonly robotSpeedLeftState = () => this.number(RobotMqttTopic.robotSpeedLeftTopic);
  readonly robotSpeedRightState = () => this.number(RobotMqttTopic.robotSpeedRightTopic);
  readonly robotBatteryChargeStatus = () => this.number(RobotMqttTopic.robotBatteryChargeStatus);
  readonly robotBatteryVoltageStatus = () => this.number(RobotMqttTopic.robotBatteryVoltageStatus);
  readonly robotBatteryCurrentStatus = () => this.number(RobotMqttTopic.robotBatteryCurrentStatus);
  readonly robotPositionLatitude = () => this.number(RobotMqttTopic.robotPoseLatTopic);
  readonly robotPositionLongitude = () => this.number(RobotMqttTopic.robotPoseLonTopic);
  readonly robotPositionTrust = () => this.number(RobotMqttTopic.robotPoseTrustTopic);
  readonly robotPositionHeading = () => this.number(RobotMqttTopic.robotPoseHeadingTopic);
  readonly robotPositionTrustHeading = () => this.number(RobotMqttTopic.robotPoseHeadingTrustTopic);

  private text(requestTopic: RobotMqttTopic): Observable<string | null> {
    return this.subscribe({ requestTopic }).pipe(map(textOrNull));
  }

  private words(requestTopic: RobotMqttTopic): Observable<Word> {
    return this.text(requestTopic).pipe(map((word) => ({ word, isNews: this.mqttCache.isNews })));
  }

  private number(requestTopic: RobotMqttTopic): Observable<number | null> {
    return this.subscribe({ requestTopic }).pipe(map(numberOrNull));
  }
}

/** A zone as the check of borders calls it. */
export const checkedZone = (type: Optional<GPSZoneType>, id: Optional<number | string>): string =>
  `${type === GPSZoneType.GPSNOGOZ ? 'GpsNoGoZone' : 'GpsDefinedZone'}/${id}`;

function configurationRequest(robot: Optional<FleetRobotItem>): MqttRequest | null {
  const isKnown = robot && robot.RobotType !== RobotType.Unknown;
  const Paths = isKnown ? RobotUtils.GetConfigurationPaths(robot.RobotType) : null;
  if (!robot || !Paths?.length) return null;
  const requestTopic = RobotMqttTopic.robotGetConfigurationTopic;
  return { requestTopic, requestBody: { Paths }, gzip: robot.HasGzip };
}
