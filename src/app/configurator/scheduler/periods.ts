import type { TimeRequest } from '@app/controls';
import type { ParcelPeriodInfo } from '@app/config-model';

/** All times are minutes after midnight. */
export const STEP_TIME_RESOLUTION = 15;
export const PERIOD_SIZE_CREATION = 60;
export const MAX_CHILDREN = 3;
export const endOfDay = 24 * 60;
const shortest = 2 * STEP_TIME_RESOLUTION;
/** How much of each end stretches the period; what lies between moves it. */
const grabZone = 3 * STEP_TIME_RESOLUTION;

export type Span = readonly [from: number, to: number];
export type PeriodPart = 'TOP' | 'MIDDLE' | 'BOTTOM';

/** On the quarter hours; by default the nearest one, and the later of two that are as near. */
export const snap = (time: number, round = Math.round) =>
  round(time / STEP_TIME_RESOLUTION) * STEP_TIME_RESOLUTION;

export function timeText(time: number): string {
  const minutes = Math.min(Math.max(Math.round(time), 0), endOfDay);
  return `${Math.floor(minutes / 60)}:${String(minutes % 60).padStart(2, '0')}`;
}

/** Robots have periods that end at midnight or before they start: both mean the end of the day. */
export const endOf = ({ From, To }: ParcelPeriodInfo) => (To > From ? To : endOfDay);

/** How far it may reach. Periods that other tools have laid over one another stay where they are. */
export function roomOf(period: ParcelPeriodInfo): Span {
  const { From, MinFrom = 0, MaxTo = endOfDay } = period;
  return [Math.min(MinFrom, From), Math.max(MaxTo, endOf(period))];
}

/** Where it is drawn: on the grid, and high enough to be seen and touched. */
export function drawnSpan(period: ParcelPeriodInfo): Span {
  const length = Math.max(snap(endOf(period) - period.From), STEP_TIME_RESOLUTION);
  const from = Math.min(snap(period.From), endOfDay - length);
  return [from, from + length];
}

/** The newest one, where two touch. */
export const periodAt = (periods: readonly ParcelPeriodInfo[], time: number) =>
  periods.findLast((period) => {
    const [from, to] = drawnSpan(period);
    return from <= time && time <= to;
  });

export function partAt([from, to]: Span, time: number): PeriodPart {
  if (time <= from + grabZone) return 'TOP';
  return time < to - grabZone ? 'MIDDLE' : 'BOTTOM';
}

/**
 * Where the dragged part may go, on the grid: its start, or its end for the lower part. Empty when
 * the first is later.
 */
export function dragLimits(period: ParcelPeriodInfo, part: PeriodPart): Span {
  const [from, to] = drawnSpan(period);
  const [earliest, latest] = roomOf(period);
  const first = snap(earliest, Math.ceil);
  const last = snap(latest, Math.floor);
  if (part === 'TOP') return [first, to - shortest];
  return part === 'MIDDLE' ? [first, last - (to - from)] : [from + shortest, last];
}

export const canMove = (period: ParcelPeriodInfo) => {
  const [first, last] = dragLimits(period, 'MIDDLE');
  return last > first;
};

/** An hour around the touched time, or why there can't be one. */
export function newPeriod(
  periods: readonly ParcelPeriodInfo[],
  touched: number,
): Pick<ParcelPeriodInfo, 'From' | 'To'> | 'full' | 'narrow' {
  if (periods.length >= MAX_CHILDREN) return 'full';
  const time = snap(touched);
  const sorted = periods.toSorted((a, b) => a.From - b.From);
  const rank = sorted.filter(({ From }) => From < time).length;
  const gapStart = rank > 0 ? endOf(sorted[rank - 1]) : 0;
  const latest = (sorted[rank]?.From ?? endOfDay) - PERIOD_SIZE_CREATION;
  if (latest < gapStart) return 'narrow';
  const From = Math.min(Math.max(time, snap(gapStart, Math.ceil)), latest);
  return { From, To: From + PERIOD_SIZE_CREATION };
}

/** What the arrow keys lead to in a day: its periods, and the free time that has room for another. */
export interface Stop {
  from: number;
  to: number;
  period?: ParcelPeriodInfo;
}

export function stopsOf(periods: readonly ParcelPeriodInfo[]): Stop[] {
  const stops: Stop[] = [];
  let free = 0;
  const addFree = (to: number) => {
    const hasRoom = periods.length < MAX_CHILDREN && to - free >= PERIOD_SIZE_CREATION;
    if (hasRoom) stops.push({ from: free, to });
  };
  for (const period of periods.toSorted((a, b) => a.From - b.From)) {
    addFree(period.From);
    free = endOf(period);
    stops.push({ from: period.From, to: free, period });
  }
  addFree(endOfDay);
  return stops;
}

export const stopAt = (stops: readonly Stop[], time: number): Stop =>
  stops.find(({ to }) => time < to) ?? stops[stops.length - 1];

// The wheels: each end keeps half an hour from the other, as long as the period is that long. They have quarter hours
// only, and an hour that begins too late for its last one would offer its beginning.

export function startChoice(period: ParcelPeriodInfo): TimeRequest {
  const { From } = period;
  const min = Math.min(From, snap(roomOf(period)[0], Math.ceil));
  return { time: From, min, max: Math.max(From, endOf(period) - shortest) };
}

export function endChoice(period: ParcelPeriodInfo): TimeRequest {
  const time = endOf(period);
  const min = Math.min(time, snap(period.From + shortest, Math.ceil));
  return { time, min, max: roomOf(period)[1] };
}

export function pickStart(period: ParcelPeriodInfo, picked: number): void {
  const [earliest, latest] = roomOf(period);
  const From = Math.max(picked, earliest);
  const To = Math.max(endOf(period), Math.min(From + shortest, latest));
  Object.assign(period, { From, To });
}

export function pickEnd(period: ParcelPeriodInfo, picked: number): void {
  const [earliest, latest] = roomOf(period);
  const To = Math.min(Math.max(picked, earliest + STEP_TIME_RESOLUTION), latest);
  const From = Math.min(period.From, Math.max(To - shortest, earliest));
  Object.assign(period, { From, To });
}
