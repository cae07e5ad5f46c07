/** Words on the state topics of the robot. 1 both starts and confirms: its name is `OK`. */
export enum MqttPayload {
  STOP = 0,
  START = 1,
  // eslint-disable-next-line @typescript-eslint/no-duplicate-enum-values
  OK = 1,
  /** Clears a state topic. */
  EMPTY = '',
  CONFIGURING = 'configuring',
  WAIT = 'waitpress',
  SETUP = 'setup',
  READY = 'ready',
  STOPPED = 'stopped',
  NOFAULTS = 'nofaults',
  MANUALSTOP = 'manualstop',
  SHUTTINGDOWN = 'shuttingdown',
  LONGCOLLISION = 'longcollision',
  COLLISION = 'collision',
  BUMPER = 'bumper',
  WAITING_FOR_USER_ACK = 'WaitingForUserAck',
  WAITING_FOR_USER_ACK_AFTER_SMALL_LOOP = 'WaitingForUserAckAfterSmallLoop',
  WAITING_FOR_COVER = 'WaitingForCover',
  WAITING_RTK_BASE_VALIDATED = 'WaitingRtkBaseValidated',
  STARTING = 'Starting',
  GOING_TO_FIRST_POINT = 'GoingToFirstPoint',
  FOLLOWING_BORDER = 'FollowingBorder',
  NOTIFY_END = 'NotifyEnd',
  NO_TRUST = 'NoTrust',
  USER_INTERRUPTION = 'UserInterruption',
  TERMINATED = 'Terminated',
  DONE = 'Done',
  /** The robot spells it so. */
  SUCCESS = 'SUCCES',
}

export enum MqttConnectionStatus {
  CONNECTED = 0,
  CONNECTING = 1,
  DISCONNECTED = 2,
}

/** Suffix of the request topic of a border check; starting one adds nothing. */
export enum BorderCheckAction {
  START = '',
  STOP = 'Stop',
  VALIDATE = 'Validate',
}
