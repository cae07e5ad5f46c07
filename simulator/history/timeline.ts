import { RobotStatus } from '@app/model';
import type { Fleet } from '../fleet/fleet';
import type { Robot } from '../fleet/robot';
import { standing } from '../fleet/standing';
import { type Cycle, cycle, cycleAt, type Phase } from '../life/plan';

/** Until when a robot has followed its plan: now, or when it went to rest. */
const endOfPlan = (fleet: Fleet, robot: Robot): number => robot.rest?.since ?? fleet.time.now;

/** Until when a robot has something to tell. */
export const lastMoment = (fleet: Fleet, robot: Robot): number =>
  standing(robot, fleet.time.now).at(-1)?.to ?? endOfPlan(fleet, robot);

/**
 * A cycle as far as it has come; nothing when it lies outside the robot's life. An alarm that lasts
 * belongs to the last.
 */
export function cycleSoFar(fleet: Fleet, robot: Robot, number: number): Cycle | undefined {
  const end = endOfPlan(fleet, robot);
  const whole = cycle(robot, number);
  if (whole.from >= end || robot.installed === null || whole.to <= robot.installed)
    return undefined;
  const planned = whole.phases
    .filter(({ from }) => from < end)
    .map((phase) => ({ ...phase, to: Math.min(phase.to, end) }));
  const stop = whole.to < end ? [] : standing(robot, fleet.time.now);
  // Robots get stuck at work, whatever the plan was by then.
  const work = stop.length
    ? planned.findLastIndex(({ status }) => status === RobotStatus.Work)
    : -1;
  if (work >= 0) planned.splice(work, Infinity, { ...planned[work], to: end });
  const phases = [...planned, ...stop];
  return { ...whole, to: phases.at(-1)!.to, phases };
}

/** The cycles that touch a stretch of robots' time, oldest first. */
export function cyclesDuring(fleet: Fleet, robot: Robot, from: number, to: number): Cycle[] {
  const start = Math.max(from, robot.installed ?? Infinity);
  const end = Math.min(to, lastMoment(fleet, robot));
  if (start >= end) return [];
  const numberAt = (time: number) =>
    cycleAt(robot, Math.min(time, endOfPlan(fleet, robot) - 1)).number;
  const first = numberAt(start);
  return Array.from({ length: numberAt(end - 1) - first + 1 }, (_unused, index) =>
    cycleSoFar(fleet, robot, first + index),
  ).filter((found) => found !== undefined);
}

/** Every stretch in alarm, oldest first. */
export const alarmsDuring = (fleet: Fleet, robot: Robot, from: number, to: number): Phase[] =>
  cyclesDuring(fleet, robot, from, to)
    .flatMap(({ phases }) => phases)
    .filter(({ alarm }) => alarm);
