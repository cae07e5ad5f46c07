/** The robot families. Two letters in the serial number tell them (`families`); a "VL-500" is an LU. */
export enum RobotType {
  Unknown = 0,
  Vantile = 1,
  Lumbra = 2,
  Retrivo = 3,
  Kt500 = 4,
}

/** Values are the names people see. */
export enum RobotModel {
  Unknown = 'Unknown',
  Kx980 = 'KX-980',
  Kx580 = 'KX-580',
  Vl900 = 'VL-900',
  Vl950 = 'VL-950',
  Vl500 = 'VL-500',
  Vl550 = 'VL-550',
  Vl300 = 'VL-300',
  Vl350 = 'VL-350',
  Vr600 = 'VR-600',
  Vr650 = 'VR-650',
  Gh900 = 'GH-900',
  Gh950 = 'GH-950',
  Gh500 = 'GH-500',
  Gh550 = 'GH-550',
  Gh300 = 'GH-300',
  Gh350 = 'GH-350',
  Gw600 = 'GW-600',
  Gw650 = 'GW-650',
  Ferrel = 'Ferrel',
  Ferrel2 = 'Ferrel-2',
}

/** The words of the cloud, in the order in which charts list them. */
export enum RobotStatus {
  LeaveStation = 'LeaveStation',
  Work = 'Work',
  Border = 'Border',
  BorderCheck = 'BorderCheck',
  BorderDiscovery = 'BorderDiscovery',
  GoStation = 'GoStation',
  GoChargeStation = 'GoChargeStation',
  GoUnloadStation = 'GoUnloadStation',
  Unloading = 'Unloading',
  Charge = 'Charge',
  WaitStation = 'WaitStation',
  Idle = 'Idle',
  Warning = 'Warning',
  Alarm = 'Alarm',
  OffAfterAlarm = 'OffAfterAlarm',
  Offline = 'Offline',
  Off = 'Off',
  NoData = 'NoData',
  Unknown = 'Unknown',
}

/** The coarse status that the fleet is filtered and grouped by. */
export enum MetaStatus {
  Active = 'Active',
  Waiting = 'Waiting',
  Off = 'Off',
}

/** How well a robot has worked lately; see `ColorService.getBehaviorColor`. */
export enum RobotColorType {
  Green = 1,
  Orange = 2,
  Red = 3,
  Black = 4,
  Gray = 5,
}

/** Which robots a refresh of the last statuses covers. */
export enum UpdateMode {
  ALL = 'ALL',
  VISIBLE = 'VISIBLE',
  SELECTED = 'SELECTED',
}

/** Each value names a field of `FleetRobotItem`, except `EstimatedArea`, which is computed from the distance. */
export enum FleetSortKey {
  SerialNumber = 'SerialNumber',
  IsFavorite = 'IsFavorite',
  Name = 'Name',
  LastScore = 'LastScore',
  EstimatedArea = 'EstimatedArea',
  TotalDistance = 'TotalDistance',
  TotalTime = 'TotalTime',
  EstimatedBatteryLevel = 'EstimatedBatteryLevel',
  FirstInstallDate = 'FirstInstallDate',
  LastConnection = 'LastConnection',
  RealAlarmsCount = 'RealAlarmsCount',
}

/** Sort orders of the fleet request; they travel as numbers. */
export enum FleetSortOrder {
  FirstInstallDateASC = 0,
  FirstInstallDateDESC = 1,
  LastScoreASC = 2,
  LastScoreDESC = 3,
  MinScoreASC = 4,
  MinScoreDESC = 5,
  MowCyclesASC = 6,
  MowCyclesDESC = 7,
  SerialNumberASC = 8,
  SerialNumberDESC = 9,
  WorkTimeASC = 10,
  WorkTimeDESC = 11,
}

/** Entries of the robot page's overflow menu. */
export enum RobotDetailsMenuItem {
  SERVICE = 0,
  WARRANTY = 1,
  COMMANDS_LOG = 2,
  ROBOT_CONFIGURATION = 3,
  NOTIFICATION_CONFIGURATION = 4,
  WAKE_UP_CALL = 5,
}
