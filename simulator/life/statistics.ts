/*
 * Sums up a robot's recent life from its planned cycles. `statistics` takes the cycles that
 * `cyclesBetween` finds for the last 120 hours, adds up the hours of their phases by status and
 * turns the sums into percentages. Nothing is stored: the plan yields the same cycles each time.
 */
import { RobotStatus } from '@app/model';
import { type Cycle, cycle, cycleAt, type Nature } from './plan';

const HOUR = 3_600_000;

export interface Statistics {
  readonly lastScore: number;
  readonly lowestScore: number;
  /** Percentages of the five days. */
  readonly active: number;
  readonly working: number;
  readonly alarms: number;
  readonly activeHours: number;
  readonly waitingHours: number;
}

/**
 * Any other status counts as active, charging and being switched off included.
 */
const waiting: readonly RobotStatus[] = [RobotStatus.WaitStation, RobotStatus.Alarm];

export const noStatistics: Statistics = {
  lastScore: 0,
  lowestScore: 0,
  active: 0,
  working: 0,
  alarms: 0,
  activeHours: 0,
  waitingHours: 0,
};

/** The cycles that ended between two moments, oldest first. */
export function cyclesBetween(robot: Nature, from: number, to: number): Cycle[] {
  const first = cycleAt(robot, from).number;
  const last = cycleAt(robot, to).number;
  // The cycle running at `to` is left out, the one running at `from` is taken whole. With a rhythm
  // of 5 hours, 120 hours give 24 cycles.
  return Array.from({ length: last - first }, (_unused, index) => cycle(robot, first + index));
}

/** What the last five days look like. */
export function statistics(robot: Nature, now: number): Statistics {
  const cycles = cyclesBetween(robot, now - 120 * HOUR, now);
  const hours = { active: 0, working: 0, waiting: 0 };
  let alarms = 0;
  for (const phase of cycles.flatMap(({ phases }) => phases)) {
    const duration = (phase.to - phase.from) / HOUR;
    if (waiting.includes(phase.status)) hours.waiting += duration;
    else hours.active += duration;
    if (phase.status === RobotStatus.Work) hours.working += duration;
    if (phase.alarm) alarms++;
  }
  // Whole cycles rarely fill exactly 120 hours: a rhythm of 7 hours gives 17 or 18 of them, so 119
  // or 126 hours. Shares are therefore taken of the hours counted.
  const total = hours.active + hours.waiting;
  return {
    lastScore: cycles[cycles.length - 1].score,
    lowestScore: Math.min(...cycles.map(({ score }) => score)),
    active: Math.round((hours.active / total) * 100),
    working: Math.round((hours.working / total) * 100),
    alarms,
    activeHours: Math.round(hours.active),
    waitingHours: Math.round(hours.waiting),
  };
}
