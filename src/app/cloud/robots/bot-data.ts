/*
 * Describes what robots have reported and offers the requests that fetch or change it, all made to
 * one service of the cloud through the Get and Post of the base class. Most arguments become path
 * segments, while lists and records are handed to Post separately. The type parameters only state
 * what a caller expects; nothing in this class checks an answer against them.
 */
import { Injectable } from '@angular/core';
import { DateTimeUtils, type DateValue, ServiceNames } from '@app/model';
import { BaseService } from '../http/base-service';

const { RobotData } = ServiceNames;

export interface ServerPosition {
  Latitude: number;
  Longitude: number;
  DateTime: string;
}

/** What a robot has reported last. */
export interface LastStatus {
  /** Serial number. */
  Robot: string;
  Status?: string;
  EstimatedBatteryLevel?: number;
  Date?: string;
  /** How long ago, in words. */
  Delta?: string;
  IsOnline?: boolean;
  /**
   * May be missing as well as null, so both have to be ruled out before a coordinate is read.
   */
  Position?: ServerPosition | null;
}

export interface ServerAlarm {
  Date: string;
  FullMessage: string;
  Key: string;
  AlarmKind: unknown;
  Latitude: number;
  Longitude: number;
  Message: string;
}

/** A day as the cloud reads it: that of the device's clock. */
export const dayText = (date: DateValue): string =>
  DateTimeUtils.ToDateTime(date).format('YYYYMMDD');

/** What the robots report: statuses, positions, alarms, cycles. */
@Injectable({ providedIn: 'root' })
export class BotDataService extends BaseService {
  /**
   * Asks about many robots in one request, which is what lets live updates gather the changed ones
   * first. The list in the answer may be missing.
   */
  readonly GetLastStatuses = (serials: string[]) =>
    this.Post<{ StatusesInfo?: LastStatus[] }>(RobotData, ['LastStatuses'], serials);
  /** Both moments in UTC as "YYYYMMDDHHmmss". */
  readonly GetPositions = <T>(serial: string, from: string, to: string) =>
    this.Get<{ Positions: T[] }>(RobotData, ['Positions', serial, from, to]);
  readonly GetAlarms2 = (serial: string) =>
    this.Get<{ Alarms?: ServerAlarm[] }>(RobotData, ['Alarms2', serial]);
  /**
   * Only the days count: from 08:00 to 20:00 on one day gives the same segment twice.
   */
  readonly GetCycles = <T>(serial: string, from: DateValue, to: DateValue) =>
    this.Get<T[]>(RobotData, ['Cycles', serial, dayText(from), dayText(to)]);
  readonly GetCyclePath = <T>(serial: string, cycleId: number) =>
    this.Get<T>(RobotData, ['cycles', 'path', serial, cycleId]);

  readonly GetLastConnectionTimes = (record: object) =>
    this.Post(RobotData, ['LastConnectionTimes'], record);
  readonly GetStatusesHistory = (...segments: [string, string, string, string]) =>
    this.Get(RobotData, ['StatusesHistory', ...segments]);
  readonly GetAlarms = (serial: string) => this.Get(RobotData, ['Alarms', serial]);
  readonly GetAllPositions = () => this.Get(RobotData, ['Positions']);
  readonly ClearCycles = (record: object) => this.Post(RobotData, ['cycles', 'clear'], record);
  readonly GenerateCycles = (record: object) =>
    this.Post(RobotData, ['cycles', 'generate'], record);
}
