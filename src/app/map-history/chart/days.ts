import type { CustomCycle, CycleEventAlarm, CycleWarnings, DayData, SubCycle } from '@app/cloud';
import { DateTimeUtils, type DateValue, type FleetRobotItem } from '@app/model';

/** A work cycle as the cloud tells it. */
export interface RobotCycle {
  CycleId: number;
  StartT: string;
  EndT: string;
  Type?: string | null;
  ParcelName?: string | null;
  Score?: number | null;
  DeltaScore?: number | null;
  /** The changes of state: which, and when. */
  SubCycles?: { S: string; T: string }[] | null;
  Durations?: CustomCycle['Durations'] | null;
  Alarms?: CycleEventAlarm[] | null;
  Warnings?: { WarningId: number }[] | null;
}

const timeOf = (date: DateValue): number => DateTimeUtils.ToDateTime(date).valueOf();

/**
 * Each day of a cycle is drawn: what seems to last longer has a time that stands for none, such as
 * a clock's first day.
 */
const LONGEST = 1000 * 86_400_000;

interface Bounds {
  start: number;
  end: number;
}

/**
 * Tells the bounds of a time's day. It has 23 or 25 hours when the clocks change, and in some countries no midnight.
 * Cycles come in order, so mostly it is the day that was asked for before: to work it out is slow.
 */
function calendar(): (time: number) => Bounds {
  let day: Bounds = { start: 0, end: 0 };
  return (time) => {
    if (time < day.start || time >= day.end) {
      const start = DateTimeUtils.ToDateTime(time).startOf('day');
      day = { start: start.valueOf(), end: start.add(1, 'day').startOf('day').valueOf() };
    }
    return day;
  };
}

/**
 * The days on which the cycles took place, oldest first, each with its part of them. Cycles that were over before the
 * first day or began after the last one are left out, and so are those that can't be read, which is complained about.
 */
export function daysOf(
  cycles: readonly RobotCycle[],
  robot: FleetRobotItem,
  from: DateValue,
  to: DateValue,
  complain: (reason: string) => void = () => {},
): DayData[] {
  const first = DateTimeUtils.ToDateTime(from).startOf('day').valueOf();
  const last = DateTimeUtils.ToDateTime(to).endOf('day').valueOf();
  const days = new Map<number, DayData>();
  const known = new Set<number>();
  const periodsOf = periodReader();
  const dayAround = calendar();
  const inOrder = cycles
    .filter((cycle) => {
      const isWhole = !!cycle?.CycleId && !!cycle.StartT && !!cycle.EndT;
      if (!isWhole) complain(`a cycle is not complete: ${JSON.stringify(cycle)}`);
      return isWhole;
    })
    .sort((a, b) => a.CycleId - b.CycleId);

  for (const cycle of inOrder) {
    const { CycleId, StartT, EndT } = cycle;
    const [start, end] = [timeOf(StartT), timeOf(EndT)];
    const isReadable = end - start < LONGEST;
    if (!isReadable) complain(`cycle ${CycleId} is from "${StartT}" to "${EndT}"`);
    if (!isReadable || known.has(CycleId) || end <= first || start > last) continue;
    known.add(CycleId);
    const whole = describe(cycle);
    const parts = cutAtMidnight(start, end, periodsOf(cycle), dayAround);
    parts.forEach((part, index) => {
      const midnight = dayAround(part.StartN).start;
      let day = days.get(midnight);
      if (!day) days.set(midnight, (day = emptyDay(robot, midnight)));
      // What happened in a cycle is told on the day on which it began.
      const events = index ? { Alarms: [], Warnings: [] } : eventsOf(cycle);
      day.Cycles.set(CycleId, { ...whole, ...part, ...events });
      day.Alarms.push(...events.Alarms);
      day.Warnings.push(...events.Warnings);
    });
  }
  return [...days.values()].sort((a, b) => a.Start - b.Start);
}

type Part = Pick<CustomCycle, 'StartN' | 'EndN' | 'SubCycles'>;

/**
 * From midnight to midnight; what the robot was doing at midnight goes on. Nobody knows where to draw a cycle without
 * periods that lasts longer than its day.
 */
function cutAtMidnight(
  start: number,
  end: number,
  periods: readonly SubCycle[],
  dayAround: (time: number) => Bounds,
): Part[] {
  const parts: Part[] = [];
  let StartN = start;
  let next = 0;
  for (let isLast = false; !isLast;) {
    const midnight = dayAround(StartN).end;
    if (!periods.length && end >= midnight) return [];
    isLast = end <= midnight;
    const before = periods[next - 1];
    const SubCycles = parts.length && before ? [{ Start: StartN, Type: before.Type }] : [];
    while (next < periods.length && (isLast || periods[next].Start < midnight))
      SubCycles.push(periods[next++]);
    parts.push({ StartN, EndN: isLast ? end : midnight - 1, SubCycles });
    StartN = midnight;
  }
  return parts;
}

/**
 * Reads the periods of one cycle after another: a robot that is switched off in alarm is so until
 * it does something.
 */
function periodReader(): (cycle: RobotCycle) => SubCycle[] {
  let before = '';
  return ({ SubCycles }) =>
    (SubCycles ?? [])
      .map(({ S, T }) => ({ Start: timeOf(T), Type: (S ?? '').toLowerCase() }))
      .filter(({ Start }) => !Number.isNaN(Start))
      .map((period) => {
        const isAfterAlarm = before === 'alarm' || before === 'offafteralarm';
        if (period.Type === 'off' && isAfterAlarm) period.Type = 'offafteralarm';
        before = period.Type;
        return period;
      })
      .sort((a, b) => a.Start - b.Start);
}

const describe = (cycle: RobotCycle) => {
  const Durations = cycle.Durations ?? {};
  return {
    Id: cycle.CycleId,
    Type: cycle.Type ?? '',
    ParcelName: cycle.ParcelName ?? '',
    CycleStartD: DateTimeUtils.ToDateTime(cycle.StartT),
    CycleEndD: DateTimeUtils.ToDateTime(cycle.EndT),
    Score: cycle.Score ?? 0,
    DeltaScore: cycle.DeltaScore ?? 0,
    Durations,
    TotalDuration: Object.values(Durations).reduce((sum, part) => sum + (part?.Duration || 0), 0),
  };
};

function eventsOf({ CycleId, StartT, Alarms, Warnings }: RobotCycle) {
  const warnings = new Map<number, CycleWarnings>();
  for (const { WarningId } of Warnings ?? []) {
    const known = warnings.get(WarningId);
    if (known) known.Count++;
    else warnings.set(WarningId, { WarningId, Count: 1, CycleId, Timestamp: StartT });
  }
  const alarms = (Alarms ?? [])
    .filter(({ Severity }) => Severity === 'Real')
    .map((alarm) => ({
      ...alarm,
      Type: (alarm.Type ?? '').replace(/^TaskFailure/, '').replace(/^Error/, ''),
    }));
  return { Alarms: alarms, Warnings: [...warnings.values()] };
}

function emptyDay(Robot: FleetRobotItem, Start: number): DayData {
  return {
    Robot,
    Index: `${Start}`,
    Start,
    End: Start + 86_399_999,
    Cycles: new Map(),
    Alarms: [],
    Warnings: [],
  };
}
