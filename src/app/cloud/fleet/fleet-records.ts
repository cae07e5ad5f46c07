/*
 * Turns the loosely typed answers of the cloud into fields of a robot's record. Each value passes
 * a small reader that replaces what is missing or of the wrong type, so that a bad field costs its
 * own value and not the whole fleet. `fillRobot` writes the full description from a download,
 * `refreshRobot` the few fields that a status report carries, and both share the rules for status
 * and position. They change the record in place and keep nothing themselves, so whoever holds the
 * record sees the new values, but has to be told of them by the caller.
 */
import {
  Check,
  ColorService,
  DataProfile,
  FleetPosition,
  type FleetRobotItem,
  MetaStatus,
  RobotStatus,
  RobotUtils,
} from '@app/model';
import type { LastStatus, ServerPosition } from '../robots/bot-data';

/** A robot as the download of the fleet describes it. Nothing in it can be relied on. */
export interface ServerRobot {
  /**
   * Being unknown, a field can't be used before one of the readers below has checked it.
   */
  [field: string]: unknown;
  SerialNumber?: string;
  Position?: ServerPosition | null;
  Statistics?: Record<string, unknown> | null;
  CyclesStatistics?: Record<string, unknown> | null;
}

const { Active, Waiting, Off } = MetaStatus;

/** Other statuses say nothing about what a robot does: it keeps the meta status that it had. */
const metaStatuses = new Map<string, MetaStatus>([
  [RobotStatus.Work, Active],
  [RobotStatus.LeaveStation, Active],
  [RobotStatus.Border, Active],
  [RobotStatus.BorderCheck, Active],
  [RobotStatus.BorderDiscovery, Active],
  [RobotStatus.GoStation, Active],
  [RobotStatus.GoChargeStation, Active],
  [RobotStatus.GoUnloadStation, Active],
  [RobotStatus.Unloading, Active],
  [RobotStatus.Charge, Active],
  [RobotStatus.WaitStation, Waiting],
  [RobotStatus.Idle, Waiting],
  [RobotStatus.Alarm, Waiting],
  [RobotStatus.OffAfterAlarm, Off],
  [RobotStatus.Off, Off],
  [RobotStatus.NoData, Off],
]);

const text = (value: unknown): string => Check.string(value);
/**
 * Cuts where `rounded` rounds: 7.9 hours of work become 7, while a score of 16.5 becomes 17.
 */
const whole = (value: unknown): number => Math.trunc(Check.number(value));
const rounded = (value: unknown): number => Math.round(Check.number(value));
/** A flag that the cloud doesn't tell stays unknown, which is not the same as false in every filter. */
const flag = (value: unknown): boolean => Check.boolean(value) as boolean;

/** Unix seconds. The cloud writes "never" as the first day of the year 1. */
function secondsOf(date: unknown): number | null {
  // An unreadable or missing date gives NaN, which fails the comparison below just as the negative
  // seconds of the year 1 do. For example, 2024-05-01T00:00:00Z gives 1_714_521_600.
  const seconds = Math.floor(Date.parse(text(date)) / 1000);
  return seconds > 0 ? seconds : null;
}

/** Profiles travel as numbers; a name is understood as well. */
function profileOf(value: unknown): DataProfile {
  const profile = Check.IsString(value) ? Reflect.get(DataProfile, value) : value;
  // The enum has its numbers as keys, too, so `in` refuses one that it doesn't define, such as 12.
  // An unknown name gives undefined and ends as `Offline` as well.
  return typeof profile === 'number' && profile in DataProfile ? profile : DataProfile.Offline;
}

/** In metres. No robot drives so far: such a number is a counter that has run over. */
const LONGEST_DISTANCE = 1_000_000_000;

function setPosition(robot: FleetRobotItem, position: ServerPosition | null | undefined): void {
  // A position counts only with a date. `text` comes before `includes`, as the date may be missing
  // or no string at all.
  const isKnown =
    RobotUtils.RobotHasValidPosition({ Position: position }) &&
    !!text(position?.DateTime) &&
    !position!.DateTime.includes('0001-01-01T00:00:00');
  if (!isKnown) {
    robot.Position = null;
    return;
  }
  const { Latitude, Longitude, DateTime } = position!;
  // The position object is reused while there is one, so who holds it sees the robot move. After a
  // null a new one is made.
  robot.Position = Object.assign(robot.Position ?? new FleetPosition(), {
    Latitude,
    Longitude,
    DateTime,
  });
}

function setStatus(robot: FleetRobotItem, status: unknown): void {
  // A missing status counts as `NoData` and thus switches the meta status to `Off`, whereas an
  // unknown one is kept as it came and leaves the meta status alone.
  const known = text(status) || RobotStatus.NoData;
  robot.Status = known as RobotStatus;
  robot.MetaStatus = metaStatuses.get(known) ?? robot.MetaStatus;
}

/** Writes what the download says about a robot into its record. */
export function fillRobot(robot: FleetRobotItem, item: ServerRobot): void {
  robot.Id = Check.number(item['RobotId'], -1);
  // Upper case, because the dashboard looks records up by it. Without a serial number it is empty,
  // and the dashboard leaves such a robot out.
  robot.SerialNumber = text(item.SerialNumber).toUpperCase();
  robot.EntityUnitId = Check.number(item['EntityUnitId']);
  robot.Name = text(item['Name']).replace(/\s+/g, ' ').trim();
  // Reads the record itself, so serial number and name have to be there already: with an empty
  // name, the result is the serial number.
  robot.CleanedName = RobotUtils.CleanFleetRobotName(robot);
  robot.CurrentVersion = text(item['CurrentVersion']) || 'No Current Version';
  setStatus(robot, item['Status']);
  robot.MacAddress = text(item['MacAddress']) || 'No MacAddress';
  robot.Date = text(item['Date']);
  robot.Delta = text(item['Delta']);
  robot.LastConnection = text(item['LastConnection']);
  robot.IsFavorite = flag(item['IsFavorite']);
  robot.IsInCurrentUserEntity = flag(item['IsInCurrentUserEntity']);
  robot.IsOnline = flag(item['IsOnline']);
  robot.HasPhoneNumber = flag(item['HasPhoneNumber']);
  robot.GetBetaSWFromGroup = flag(item['GetBetaSWFromGroup']);
  // Unlike the flags above, these two become false when the cloud doesn't tell.
  robot.HasGpsRtk = Check.boolean(item['HasGpsRtk'], false);
  robot.HasVsb = Check.boolean(item['HasVsb'], false);
  robot.ListenForFleetAction = false;
  robot.EstimatedBatteryLevel = rounded(item['EstimatedBatteryLevel']);
  robot.Footprint = text(item['Footprint']);
  robot.Dealer = text(item['Dealer']);
  robot.DataProfile = profileOf(item['DataProfileType']);
  robot.RobotType = RobotUtils.RobotTypeToEnum(text(item['RobotType']));
  robot.RobotBrandType = RobotUtils.SerialToBrand(robot.SerialNumber);
  // Gets the whole record, so it stays below the fields that identify the robot and above the
  // image paths, which are made from the model.
  robot.RobotModel = RobotUtils.RobotToModel(robot);
  robot.CurrentPeriodStartDate = secondsOf(item['CurrentPeriodStartDate']);
  robot.ImagePath = `~/${RobotUtils.getRobotImageUri(robot.RobotModel)}`;
  robot.AltImagePath = `~/${RobotUtils.getRobotImageUri(robot.RobotModel, true)}`;
  setPosition(robot, item.Position);

  const { Statistics: statistics, CyclesStatistics: cycles } = item;
  // Without this block the earlier figures stay. When it comes, a figure that is missing in it is
  // written as 0.
  if (statistics) {
    const distance = whole(statistics['TotalDistance']);
    robot.LastScore = rounded(statistics['LastScore']);
    robot.MinScoreLast5Days = rounded(statistics['MinScoreLast5Days']);
    robot.MappedValue = robot.LastScore;
    robot.AmountCyclesMowLast5Days = whole(statistics['AmountCyclesMowLast5Days']);
    robot.WorkTimeLast5Days = whole(statistics['WorkTimeLast5Days']);
    robot.TotalDistance = distance < LONGEST_DISTANCE ? distance : 0;
    robot.TotalTime = whole(statistics['TotalDuration']);
    robot.FirstInstallDate = secondsOf(statistics['FirstInstallDate']);
  }
  if (cycles) {
    robot.RealAlarmsCount = Check.number(cycles['RealAlarmsCount']);
    robot.ActiveDurationTotal = Check.number(cycles['ActiveDurationTotal']);
    robot.WaitingDurationTotal = Check.number(cycles['WaitingDurationTotal']);
    // Comes last, since it works on the record and needs the new figures there. The colour stays
    // as it was when no cycles are sent.
    ColorService.ComputeRobotColor(robot);
  }
}

/** Writes what a robot has reported last into its record. */
export function refreshRobot(robot: FleetRobotItem, status: LastStatus): void {
  // A report replaces all of these fields, even with nothing: without a battery level it writes 0,
  // and without a position it clears the known one. The dashboard also calls this after
  // `fillRobot`, to put a status heard during the download back over the older answer.
  setStatus(robot, status.Status);
  robot.EstimatedBatteryLevel = rounded(status.EstimatedBatteryLevel);
  robot.LastConnection = text(status.Date);
  robot.Delta = text(status.Delta);
  robot.IsOnline = flag(status.IsOnline);
  robot.loading = false;
  setPosition(robot, status.Position);
}
