import { RobotStatus } from '@app/model';
import type { Fleet } from '../fleet/fleet';
import type { Robot } from '../fleet/robot';
import { alarmKinds } from '../life/alarms';
import { type Cycle, cycle, cycleAt, type Phase } from '../life/plan';

/** Until when a robot has something to tell: now, or when it went to rest. */
export const lastMoment = (fleet: Fleet, robot: Robot): number =>
  robot.rest?.since ?? fleet.time.now;

/** A cycle as far as it has come; nothing when it lies outside the robot's life. */
export function cycleSoFar(fleet: Fleet, robot: Robot, number: number): Cycle | undefined {
  const end = lastMoment(fleet, robot);
  const whole = cycle(robot, number);
  if (whole.from >= end || robot.installed === null || whole.to <= robot.installed)
    return undefined;
  return {
    ...whole,
    to: Math.min(whole.to, end),
    phases: whole.phases
      .filter(({ from }) => from < end)
      .map((phase) => ({ ...phase, to: Math.min(phase.to, end) })),
  };
}

/** The cycles that touch a stretch of robots' time, oldest first. */
export function cyclesDuring(fleet: Fleet, robot: Robot, from: number, to: number): Cycle[] {
  const start = Math.max(from, robot.installed ?? Infinity);
  const end = Math.min(to, lastMoment(fleet, robot));
  if (start >= end) return [];
  const first = cycleAt(robot, start).number;
  const last = cycleAt(robot, end - 1).number;
  return Array.from({ length: last - first + 1 }, (_unused, index) =>
    cycleSoFar(fleet, robot, first + index),
  ).filter((found) => found !== undefined);
}

const inAlarm: readonly (RobotStatus | null)[] = [RobotStatus.Alarm, RobotStatus.OffAfterAlarm];

/** Every stretch in alarm, oldest first, with the one that has put a robot to rest. */
export function alarmsDuring(fleet: Fleet, robot: Robot, from: number, to: number): Phase[] {
  const alarms = cyclesDuring(fleet, robot, from, to)
    .flatMap(({ phases }) => phases)
    .filter(({ alarm }) => alarm);
  const { rest } = robot;
  if (rest && inAlarm.includes(rest.status))
    alarms.push({
      status: RobotStatus.Alarm,
      from: rest.since,
      to,
      batteryFrom: rest.battery,
      batteryTo: rest.battery,
      alarm: alarmKinds[robot.id % 4],
    });
  return alarms;
}
