import { ColorService } from '../colors';
import { BrandType } from '../enums/brands';
import { DataProfile } from '../enums/rights';
import {
  type MetaStatus,
  RobotColorType,
  RobotModel,
  type RobotStatus,
  RobotType,
} from '../enums/robots';
import type { NotificationConfiguration } from '../messages/notification-configuration';

export class FleetPosition {
  Longitude = 0;
  Latitude = 0;
  /** The cloud's date text of the fix. */
  DateTime = '';
}

/**
 * A robot of the fleet. There is one record for each robot; every screen reads the same object and
 * sees it change in place. Filters and sort keys name its fields.
 */
export class FleetRobotItem {
  Color = RobotColorType.Black;
  /** Always agrees with `Color`. */
  hexColor: string = ColorService.STATUS.Off;
  /** Upper case; the record's key. */
  SerialNumber = '';
  Name = '';
  /** The name that people see. */
  CleanedName = '';
  CurrentVersion = '';
  MacAddress = '';
  Date = '';
  /** The cloud's text for the time since the last connection. */
  Delta = '';
  RobotBrandType = BrandType.Unknown;
  RobotType = RobotType.Unknown;
  RobotModel = RobotModel.Unknown;
  DataProfile = DataProfile.Offline;
  TranslatedStatus = '';
  LastConnection = '';
  HasGpsRtk = false;
  HasVsb = false;
  /** The robot takes compressed requests over its own link. */
  HasGzip = false;
  IsOnline = false;
  IsFavorite = false;
  IsInCurrentUserEntity = false;
  IsNotification = false;
  /** The robot can be woken up by phone. */
  HasPhoneNumber = false;
  ListenForFleetAction = false;
  /** Until the first status has arrived. */
  loading = true;
  EstimatedBatteryLevel = 0;
  /** Null when the robot has no valid position. */
  Position: FleetPosition | null = new FleetPosition();
  /** Scores go up to 20. */
  LastScore = 0;
  MinScoreLast5Days = 0;
  AmountCyclesMowLast5Days = 0;
  WorkTimeLast5Days = 0;
  WorkTimeLast5DaysDisplay = '';
  /** Unix seconds; null when the robot is not installed. */
  FirstInstallDate: number | null = 0;
  CurrentPeriodStartDate: number | null = 0;
  /** Metres. */
  TotalDistance = 0;
  /** Hours. */
  TotalTime = 0;
  RealAlarmsCount = 0;
  ActiveDurationTotal = 0;
  WaitingDurationTotal = 0;
  Entity = '';
  Footprint = '';
  Dealer = '';
  ImagePath = '';
  AltImagePath = '';
  GetBetaSWFromGroup = false;

  // A record has these once the cloud's data have been filled in.
  /** -1 when the cloud gives none. */
  declare Id?: number;
  declare EntityUnitId?: number;
  declare Status?: RobotStatus;
  declare MetaStatus?: MetaStatus;
  declare MappedValue?: number;
  declare Notifications?: NotificationConfiguration | null;
}
