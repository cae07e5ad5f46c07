/*
 * Names the MQTT topics of a robot and turns values of unknown shape into typed ones. Each reader
 * looks at the type before it passes a value on; one that doesn't fit is left out, or becomes an
 * empty string, an empty list or null, depending on the reader. The readers keep no state. The two
 * replies stay `unknown` inside, so whoever reads them has to check each member.
 */
import { JsonUtils } from '@app/model';

/** Everything that a robot talks about. A request is answered on its own topic, with the name of the client in it. */
export enum RobotMqttTopic {
  /**
   * In MQTT a closing `#` stands for all levels below, so such an entry can be subscribed to but
   * not published to, and messages arrive under longer names than the one here.
   */
  robotGetBrainInfo = 'brain/info/#',
  robotGetSimulatorPrefix = 'simwin/#',
  robotBrainStatusTopic = 'brain/api/v1/general_status',
  robotGetConfigurationTopic = 'brain/api/v1/getparams',
  robotSetConfigurationTopic = 'brain/api/v1/setparams',
  robotCoordinatesFilterTopic = 'brain/api/v1/segments-filter',
  robotCoordinatesValidationTopic = 'brain/api/v1/ispolygonvalid',
  robotBorderCheckTopic = 'brain/api/v1/bordercheck',
  robotBorderCheckStateTopic = 'state/brain/bordercheck',
  robotBorderCheckingIdTopic = 'state/brain/bordercheck/id',
  robotBorderCheckingProgressTopic = 'state/brain/bordercheck/progress',
  robotDoActionTopic = 'brain/api/v1/action',
  robotDoReConfigureTopic = 'brain/api/v1/reconfigure',
  robotRemoteControlTopic = 'brain/api/v1/remotecontrol',
  robotRemoteControlStateTopic = 'state/brain/remotecontrol',
  robotRemoteControlStateFaultTopic = 'state/brain/remotecontrol/fault',
  robotBatteryChargeStatus = 'io/power/0/bat/soc',
  robotBatteryHeathStatus = 'io/power/0/bat/health',
  robotBatteryTempStatus = 'io/power/0/bat/temp',
  robotBatteryVoltageStatus = 'io/power/0/bat/v',
  robotBatteryCurrentStatus = 'io/power/0/curr/instantaneous',
  robotPoseLatTopic = 'pose/lat',
  robotPoseLonTopic = 'pose/lon',
  robotPoseTrustTopic = 'pose/trust',
  robotPoseHeadingTopic = 'pose/heading',
  robotPoseHeadingTrustTopic = 'pose/trust_heading',
  robotDicoveryTopic = 'border/discovery/#',
  robotSpeedLeftTopic = 'io/drive/0/speed/left',
  robotSpeedRightTopic = 'io/drive/0/speed/right',
  /**
   * Not the same as the pair above: MQTT compares topics level by level, so `speed/left` and
   * `left/speed` are two topics.
   */
  robotLeftSpeedTopic = 'io/drive/0/left/speed',
  robotRightSpeedTopic = 'io/drive/0/right/speed',
  robotLinearSpeedTopic = 'io/drive/0/manuallinearspeed/set',
  robotAngularSpeedTopic = 'io/drive/0/manualangularspeed/set',
}

/** What a robot says about itself at the moment. Each member may be missing, none is of another type. */
export interface GeneralStatus {
  Pose: { Lat?: number; Lng?: number; Trust?: number; Head?: number; TrustHeading?: number };
  Traction: {
    LeftSpeed?: number;
    RightSpeed?: number;
    LeftCurrent?: number;
    RightCurrent?: number;
  };
  Power: { SoC?: number; Voltage?: number; Current?: number };
  Stack: RobotTask | null;
}

export interface RobotTask {
  name: string;
  state: string;
  subtasks: RobotTask[];
}

/** The answer to written parameters; a robot may also say plain true or false. */
export interface UpdateReply {
  /**
   * `resultOf` compares it strictly with true and false; anything else, such as the text "true",
   * counts as no result.
   */
  Result?: unknown;
  Error?: unknown;
  /**
   * Used only if it is a list; with none, or an empty one, the keys that were sent are shown
   * instead.
   */
  Operations?: unknown;
}

/** The answer to recorded coordinates. */
export interface CoordinatesReply {
  isValid?: unknown;
  filteredArray?: unknown;
  msg?: unknown;
}

/**
 * Checks by `typeof`, not by truth, so 0 is kept. With the names Lat and Lng, `{ Lat: 0, Lng: '11'
 * }` gives `{ Lat: 0 }`.
 */
const numbers = <Name extends string>(value: unknown, names: readonly Name[]) => {
  const found: Partial<Record<Name, number>> = {};
  if (!JsonUtils.isObject(value)) return found;
  for (const name of names) {
    const number = value[name];
    if (typeof number === 'number') found[name] = number;
  }
  return found;
};

const word = (value: unknown): string => (typeof value === 'string' ? value : '');

/**
 * Calls itself for the subtasks and drops those that are no objects: `{ name: 'a', subtasks: [5, {
 * name: 'b' }] }` gives a task with an empty state and one subtask. `map` also passes an index,
 * which a second parameter here would receive.
 */
function task(value: unknown): RobotTask | null {
  if (!JsonUtils.isObject(value)) return null;
  const subtasks = Array.isArray(value['subtasks']) ? value['subtasks'] : [];
  return {
    name: word(value['name']),
    state: word(value['state']),
    subtasks: subtasks.map(task).filter((inner) => inner !== null),
  };
}

/**
 * Null only if the whole is no object. A missing `Pose`, `Traction` or `Power` becomes an empty
 * object, so their members can be read without a check; `Stack` may still be null.
 */
export function generalStatus(value: unknown): GeneralStatus | null {
  if (!JsonUtils.isObject(value)) return null;
  return {
    Pose: numbers(value['Pose'], ['Lat', 'Lng', 'Trust', 'Head', 'TrustHeading']),
    Traction: numbers(value['Traction'], [
      'LeftSpeed',
      'RightSpeed',
      'LeftCurrent',
      'RightCurrent',
    ]),
    Power: numbers(value['Power'], ['SoC', 'Voltage', 'Current']),
    Stack: task(value['Stack']),
  };
}

export const textOrNull = (value: unknown): string | null =>
  typeof value === 'string' ? value : null;

export const numberOrNull = (value: unknown): number | null =>
  typeof value === 'number' ? value : null;

export const recordOrNull = (value: unknown): Record<string, unknown> | null =>
  JsonUtils.isObject(value) ? value : null;
