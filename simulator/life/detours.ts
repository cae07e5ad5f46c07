import { RobotStatus } from '@app/model';
import { cycleAt, type Nature, type Phase } from './plan';

const MINUTE = 60_000;

export type Mode = 'work' | 'chargeAndStay' | 'chargeAndWork' | 'unload';

const docked: readonly RobotStatus[] = [RobotStatus.Charge, RobotStatus.WaitStation];

/**
 * What a robot does once it obeys a command. Afterwards it lives on as planned, from the start of a
 * cycle, when it would be at its station with a full battery; only `chargeAndStay` lasts for ever.
 */
export function detour(robot: Nature, mode: Mode, now: Phase, time: number): Phase[] {
  const phases: Phase[] = [];
  let at = time;
  let battery = batteryIn(now, time);
  const add = (status: RobotStatus, minutes: number, batteryTo: number) => {
    const to = at + minutes * MINUTE;
    phases.push({ status, from: at, to, batteryFrom: battery, batteryTo });
    at = to;
    battery = batteryTo;
  };
  const charge = () => {
    if (!docked.includes(now.status) || phases.length)
      add(RobotStatus.GoChargeStation, 3, battery - 1);
    add(RobotStatus.Charge, Math.max(1, (100 - battery) * 0.9), 100);
  };
  const work = () => {
    if (docked.includes(now.status)) add(RobotStatus.LeaveStation, 1.5, battery);
    add(RobotStatus.Work, Math.max(1, (battery - 20) * 2), Math.min(battery, 20));
    charge();
  };

  if (mode === 'unload') {
    add(RobotStatus.GoUnloadStation, 2, battery);
    add(RobotStatus.Unloading, 3, battery);
    work();
  } else if (mode === 'work') work();
  else charge();

  const end = mode === 'chargeAndStay' ? Infinity : cycleAt(robot, at).to;
  add(RobotStatus.WaitStation, (end - at) / MINUTE, 100);
  return phases;
}

export function batteryIn({ from, to, batteryFrom, batteryTo }: Phase, time: number): number {
  if (!Number.isFinite(to)) return batteryTo;
  const share = Math.min(1, Math.max(0, (time - from) / (to - from)));
  return Math.round(batteryFrom + share * (batteryTo - batteryFrom));
}
