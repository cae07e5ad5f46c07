import { RobotStatus } from '@app/model';
import { alarmKinds } from '../life/alarms';
import type { Phase } from '../life/plan';
import type { Robot } from './robot';

/** So long it takes until somebody comes and switches the robot off. */
const NOTICED = 15 * 60_000;

/** What a robot that rests in alarm has done since it stopped: it stands there, and may have been switched off. */
export function standing({ id, rest }: Robot, now: number): Phase[] {
  if (rest?.status !== RobotStatus.Alarm && rest?.status !== RobotStatus.OffAfterAlarm) return [];
  const { battery, since, status } = rest;
  const phase = { batteryFrom: battery, batteryTo: battery, standsSince: since };
  const off = status === RobotStatus.Alarm ? now : Math.min(since + NOTICED, now);
  const alarm = alarmKinds[id % 4];
  return [
    { ...phase, status: RobotStatus.Alarm, from: since, to: off, alarm },
    { ...phase, status: RobotStatus.Off, from: off, to: now },
  ].filter(({ from, to }) => from < to);
}
