/*
 * Checks the planned cycles and the detours that commands cause against the same rule: each phase
 * starts at the time and charge where the one before it ended. The robots are built from fixed
 * values, and plans are seeded by serial and cycle number, so every run sees the same lives.
 */
import { RobotStatus } from '@app/model';
import { expect, it } from 'vitest';
import { batteryIn, detour } from './detours';
import { cycle, cycleAt, type Nature, type Phase } from './plan';

const HOUR = 3_600_000;
const robot = (collectsBalls: boolean): Nature => ({
  serial: 'VL000001',
  collectsBalls,
  diligence: collectsBalls ? 0.48 : 0.58,
  clumsiness: 0.5,
  rhythm: 5 * HOUR,
  offset: 1234,
});

/**
 * After `slice(1)` the index points at the predecessor: phase 1 is compared with `phases[0]`.
 */
const expectSteady = (phases: readonly Phase[]) =>
  phases.slice(1).forEach((phase, index) => {
    expect(phase.from).toBe(phases[index].to);
    expect(phase.batteryFrom).toBe(phases[index].batteryTo);
  });

it.each([false, true])('never leaps in time or charge (collects balls: %s)', (collectsBalls) => {
  const phases = Array.from({ length: 40 }, (_unused, number) =>
    cycle(robot(collectsBalls), number),
  );
  // Flattened first, so the seams between cycles are checked as well as those inside them.
  expectSteady(phases.flatMap((each) => each.phases));
  expect(phases.some((each) => each.phases.some(({ alarm }) => alarm))).toBe(true);
});

// Both charging modes give the same phases here; they differ only in when the last one ends.
it.each([
  ['work', [RobotStatus.Work, RobotStatus.GoChargeStation, RobotStatus.Charge]],
  ['chargeAndWork', [RobotStatus.GoChargeStation, RobotStatus.Charge]],
  ['chargeAndStay', [RobotStatus.GoChargeStation, RobotStatus.Charge]],
  [
    'unload',
    [
      RobotStatus.GoUnloadStation,
      RobotStatus.Unloading,
      RobotStatus.Work,
      RobotStatus.GoChargeStation,
      RobotStatus.Charge,
    ],
  ],
] as const)(
  'obeys "%s" from the middle of its work, then returns to its plan',
  (mode, expected) => {
    const own = robot(true);
    const work = cycle(own, 7).phases.find(({ status }) => status === RobotStatus.Work)!;
    // Halfway through, some charge is left, so the detour has to start from an interpolated level.
    const now = (work.from + work.to) / 2;
    const phases = detour(own, mode, work, now);
    expect(phases.map(({ status }) => status)).toEqual([...expected, RobotStatus.WaitStation]);
    expectSteady(phases);
    expect(phases[0].batteryFrom).toBe(batteryIn(work, now));
    const end = phases[phases.length - 1].to;
    if (mode === 'chargeAndStay') expect(end).toBe(Infinity);
    else expect(cycleAt(own, end).from).toBeCloseTo(end, 0);
  },
);
