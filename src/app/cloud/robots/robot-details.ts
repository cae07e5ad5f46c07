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
  /** Of this part, in epoch milliseconds. */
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

/** One day of a robot. */
export interface DayData {
  Robot: FleetRobotItem;
  /** The day's key: `Start` as text. */
  Index: string;
  /** Midnight on the device's clock, in epoch milliseconds. */
  Start: number;
  /** 86,399,999 ms later, also on a day on which the clocks change. */
  End: number;
  Cycles: Map<number, CustomCycle>;
  Alarms: CycleEventAlarm[];
  Warnings: CycleWarnings[];
}

/**
 * The cycles of one robot by day. The page with the chart of the days fills it; the pages that are opened on top of it, a
 * cycle's details and the map, read it. A message may lead from there to another robot with such a page of its own: once
 * that is closed, the days of the page below are here again.
 */
@Injectable({ providedIn: 'root' })
export class RobotDetailsService {
  /** By the day's key, the oldest first. */
  readonly CyclesByDayMap = new Map<string, DayData>();
  /** The day on which each cycle began. */
  readonly CyclesByIdMap = new Map<number, DayData>();
  /** The uppermost comes last. */
  private readonly pages = new Map<object, readonly DayData[]>();

  /** In the place of the page's days before; the oldest comes first. */
  show(days: readonly DayData[], page: object): void {
    this.pages.set(page, days);
    this.fill();
  }

  /** The page is closed. */
  forget(page: object): void {
    this.pages.delete(page);
    this.fill();
  }

  private fill(): void {
    const { CyclesByDayMap: byDay, CyclesByIdMap: byId } = this;
    const days = [...this.pages.values()].at(-1) ?? [];
    byDay.clear();
    byId.clear();
    for (const day of days) {
      byDay.set(day.Index, day);
      for (const id of day.Cycles.keys()) if (!byId.has(id)) byId.set(id, day);
    }
  }
}
