/*
 * Checks where the states of a day are drawn and which cycle is found at a height, above all on
 * days when the clock changes. Short texts are turned into cycles, `daysOf` makes a day of them,
 * and the drawn paths are translated back into hours.
 */
import type { FleetRobotItem } from '@app/model';
import { bandsOf, cycleAt } from './bands';
import { daysOf, type RobotCycle } from './days';
import { heightOfHour } from './time-of-day';

const ownZone = process.env['TZ'];
afterEach(() => {
  // Assigning undefined would store the text "undefined", so the variable is deleted instead.
  if (ownZone === undefined) delete process.env['TZ'];
  else process.env['TZ'] = ownZone;
});

/** Each state begins where the one before it ends: "00:30 Work 05:00". Without a zone the times are the device's. */
const cycle = (CycleId: number, date: string, states: string, zone = ''): RobotCycle => {
  const parts = states.split(' ');
  const times = parts.filter((_, index) => index % 2 === 0).map((time) => `${date}T${time}${zone}`);
  // States stand at the odd places, each with the time before it. "23:00 Charge 23:15 Alarm 23:45"
  // gives Charge at 23:00 and Alarm at 23:15; the last time only ends the cycle.
  const SubCycles = parts
    .filter((_, index) => index % 2)
    .map((S, index) => ({ S, T: times[index] }));
  return { CycleId, StartT: times[0], EndT: times.at(-1)!, SubCycles };
};
const dayOf = (date: string, cycles: RobotCycle[]) =>
  daysOf(cycles, {} as FleetRobotItem, date, date)[0];
/** "0.5-2" for what is drawn from half past midnight to two. */
const hours = (path: string) =>
  [...path.matchAll(/M0 (\d+)H1V(\d+)H0z/g)]
    .map(([, ...ends]) => ends.map((end) => 24 - Number(end) / 3600))
    .map(([top, bottom]) => `${bottom}-${top}`)
    .join(' ');

it.each([
  // An hour that doesn't exist stays empty.
  ['Europe/Brussels', '2026-03-29', '0.5-2 3-5'],
  ['America/New_York', '2026-03-08', '0.5-2 3-5'],
  // One that comes twice is drawn twice.
  ['Europe/Brussels', '2026-10-25', '0.5-3 2-5'],
  ['America/New_York', '2026-11-01', '0.5-2 1-5'],
  ['America/New_York', '2026-10-25', '0.5-5'],
])('in %s, the bands of %s lie at the hours of its clock', (zone, date, work) => {
  // Has to be set before the day is built, because times without a zone are read in it.
  process.env['TZ'] = zone;
  const day = dayOf(date, [
    cycle(1, date, '00:30 Work 05:00'),
    cycle(2, date, '23:00 Charge 23:15 Alarm 23:45'),
  ]);
  expect(bandsOf(day).map(({ path }) => hours(path))).toEqual([work, '23-23.25', '23.25-23.75']);
  const opened = [1, 4, 23.5].map((hour) => cycleAt(day, heightOfHour(hour))?.Id);
  expect(opened).toEqual([1, 1, 2]);
});

it('opens what lies on top in an hour that comes twice', () => {
  process.env['TZ'] = 'Europe/Brussels';
  const date = '2026-10-25';
  const opened = (first: string, second: string) => {
    const cycles = [
      cycle(1, date, `00:15 ${first} 00:45`, 'Z'),
      cycle(2, date, `01:15 ${second} 01:45`, 'Z'),
    ];
    // 00:30 and 01:30 in UTC are both half past two here, so both cycles lie at this height.
    return cycleAt(dayOf(date, cycles), heightOfHour(2.5))?.Id;
  };
  // Within one state the later cycle is on top. An alarm is drawn after work, so there the earlier
  // cycle wins.
  expect([opened('Work', 'Work'), opened('Alarm', 'Work')]).toEqual([2, 1]);
});

it('finds the cycle of a moment, and in a gap the last one of the day', () => {
  const day = dayOf('2026-05-04', [
    cycle(1, '2026-05-04', '08:00 Work 09:00'),
    // Until its first state, it has no colour.
    { ...cycle(2, '2026-05-04', '12:00 Work 13:00'), SubCycles: [] },
    cycle(3, '2026-05-04', '15:00 Work 16:00'),
  ]);
  const at = (hour: number) => cycleAt(day, heightOfHour(hour))?.Id;
  // At 12.5 nothing is drawn, but the second cycle is found by its start and end. 10 and 3 lie in
  // gaps and give the last cycle.
  expect([8.5, 12.5, 10, 3].map(at)).toEqual([1, 2, 3, 3]);
});
