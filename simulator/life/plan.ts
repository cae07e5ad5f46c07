import { RobotStatus } from '@app/model';
import { Random } from '../random';
import { type AlarmKind, alarmKinds } from './alarms';

const MINUTE = 60_000;

/** A stretch of a robot's time in one state; the battery goes evenly from one level to the other. */
export interface Phase {
  readonly status: RobotStatus;
  readonly from: number;
  readonly to: number;
  readonly batteryFrom: number;
  readonly batteryTo: number;
  readonly alarm?: AlarmKind;
  /** When a robot that can't go on has stopped. */
  readonly standsSince?: number;
}

/** From leaving the station with a full battery to leaving it the next time. */
export interface Cycle {
  readonly number: number;
  readonly from: number;
  readonly to: number;
  readonly phases: readonly Phase[];
  /** Out of 20. */
  readonly score: number;
}

/** What of a robot decides how it lives. */
export interface Nature {
  readonly serial: string;
  readonly collectsBalls: boolean;
  /** The share of its time that it works. */
  readonly diligence: number;
  /** How likely an alarm is in one cycle. */
  readonly clumsiness: number;
  /** Length of a cycle, and where in it the robot's time began. */
  readonly rhythm: number;
  readonly offset: number;
}

const cycleNumber = ({ rhythm, offset }: Nature, time: number) =>
  Math.floor((time + offset) / rhythm);

/** The cycle in which a robot is at a time; past and coming ones are always the same. */
export const cycleAt = (robot: Nature, time: number): Cycle =>
  cycle(robot, cycleNumber(robot, time));

export function cycle(robot: Nature, number: number): Cycle {
  const random = new Random(`${robot.serial} ${number}`);
  const from = number * robot.rhythm - robot.offset;
  const to = from + robot.rhythm;
  const phases: Phase[] = [];
  let time = from;
  let battery = 100;
  let standsSince: number | undefined;
  const add = (status: RobotStatus, minutes: number, batteryTo: number, alarm?: AlarmKind) => {
    const isStuck = alarm || (standsSince !== undefined && status === RobotStatus.Off);
    standsSince = isStuck ? (standsSince ?? time) : undefined;
    const end = Math.min(time + minutes * MINUTE, to);
    if (end <= time) return;
    phases.push({
      status,
      from: time,
      to: end,
      batteryFrom: battery,
      batteryTo,
      alarm,
      standsSince,
    });
    time = end;
    battery = batteryTo;
  };

  const trips = robot.collectsBalls ? 4 : 1;
  const lowest = random.whole(14, 30);
  const workTime = (robot.rhythm / MINUTE) * robot.diligence * random.between(0.9, 1);
  const troubleIn = random.chance(robot.clumsiness) ? random.whole(0, trips - 1) : -1;
  let alarms = 0;
  for (let trip = 0; trip < trips; trip++) {
    const batteryAfter = Math.round(100 - ((100 - lowest) * (trip + 1)) / trips);
    const minutes = workTime / trips;
    add(RobotStatus.LeaveStation, 1.5, battery);
    if (random.chance(0.15)) add(RobotStatus.Border, 6, battery - 2);
    if (trip === troubleIn) {
      const others = robot.collectsBalls ? 'mowers' : 'collectors';
      const kinds = alarmKinds.filter(({ only }) => only !== others);
      const before = random.between(0.2, 0.7);
      add(RobotStatus.Work, minutes * before, Math.round((battery + batteryAfter) / 2));
      add(RobotStatus.Alarm, random.whole(8, 28), battery, random.pick(kinds));
      // Some people switch it off to see what is wrong.
      if (number % 3 === 0) add(RobotStatus.Off, 12, battery);
      add(RobotStatus.Work, minutes * (1 - before), batteryAfter);
      alarms++;
    } else add(RobotStatus.Work, minutes, batteryAfter);
    if (robot.collectsBalls) {
      add(RobotStatus.GoUnloadStation, 2, battery);
      add(RobotStatus.Unloading, 3, battery);
    }
  }
  add(RobotStatus.GoChargeStation, random.whole(2, 6), battery - 1);
  add(RobotStatus.Charge, workTime * 0.45, 100);
  add(RobotStatus.WaitStation, Infinity, 100);
  return { number, from, to, phases, score: Math.max(4, random.whole(13, 20) - 5 * alarms) };
}
