import { Injectable } from '@angular/core';
import type { DateTime, FleetRobotItem } from '@app/model';

/** What a robot was doing from a moment on. */
export interface SubCycle {
  /** Epoch milliseconds. */
  Start: number;
  /** A robot status in lower case. */
  Type: string;
}

export interface CycleEventAlarm {
  Severity: string;
  Type: string;
  SubType?: string;
  StateBefore?: string;
  Timestamp: string;
  CycleId: number;
}

/** All warnings of one kind in a cycle. */
export interface CycleWarnings {
  WarningId: number;
  Count: number;
  CycleId: number;
  /** The start of the cycle. */
  Timestamp: string;
}

/** The part of a work cycle that lies within one day. */
export interface CustomCycle {
  /** That of the whole cycle. */
  Id: number;
  Type: string;
  ParcelName: string;
  /** Of the whole cycle. */
  CycleStartD: DateTime;
  CycleEndD: DateTime;
  StartD: DateTime;
  EndD: DateTime;
  /** The same two moments in epoch milliseconds. */
  StartN: number;
  EndN: number;
  Score: number;
  DeltaScore: number;
  /** By their start. A cycle that goes on from the day before begins with the last state of that day. */
  SubCycles: SubCycle[];
  /** Alarms and warnings belong to the first part of a cycle. */
  Alarms: CycleEventAlarm[];
  Warnings: CycleWarnings[];
  /** Hours spent in each status. */
  Durations: Record<string, { Duration: number; Display: string }>;
  TotalDuration: number;
}

/** One day of a robot, with the column that the chart draws for it. */
export interface DayData {
  Robot: FleetRobotItem;
  /** The day's key: `Start` as text. */
  Index: string;
  /** Midnight on the user's clock, in epoch milliseconds. */
  Start: number;
  StartDate: DateTime;
  /** 86,399,999 ms later, also on a day on which the clocks change. */
  End: number;
  EndDate: DateTime;
  Cycles: Map<number, CustomCycle>;
  Alarms: CycleEventAlarm[];
  Warnings: CycleWarnings[];
  /** The drawn column from the top: PNG pictures, each with its height in percent. */
  ImgRessources?: { base64: string; height: number }[];
  Layout?: HTMLElement;
}

/**
 * The cycles of one robot by day. The chart of the days fills it, and empties it when it is closed; the pages that are
 * opened on top of the chart, a cycle's details and the map, read it.
 */
@Injectable({ providedIn: 'root' })
export class RobotDetailsService {
  readonly CyclesByDayMap = new Map<string, DayData>();
  /** The day on which each cycle began. */
  readonly CyclesByIdMap = new Map<number, DayData>();
}
