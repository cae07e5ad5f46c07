/*
 * Repairs stored timetables and turns them into minutes for the scheduler. VerifyScheduleContent
 * matches the entries to the known areas, then each entry has its days completed, its times made
 * numeric, its touching periods merged and its slots brought to three, in that order. The two
 * rotation functions switch a week between its stored and edited order. For the screens,
 * LoadFromRobotData builds new records and ProcessData then numbers them and sets the bounds of
 * each period. Repair, rotation and ProcessData change the objects they are given.
 */
import {
  ArrayUtils,
  Check,
  type ConfigData,
  GPSZoneUtils,
  JsonUtils,
  type ParcelSchedule,
  type Schedule,
  type ScheduleDay,
  type SchedulePeriod,
} from '@app/model';
import { finiteNumber } from '../document/value-types';
import { type ParcelInfo, type ParcelPeriodInfo } from './week-records';

const daysPerWeek = 7;
export const periodsPerDay = 3;
const endOfDay = 24 * 60;
const times = ['StartHour', 'StartMin', 'EndHour', 'EndMin'] as const;

interface Area {
  ParcelId: number;
}

// Only good for comparing: the hour counts before the minute, even when a robot sends minute 75.
const startOf = (period: SchedulePeriod) => period.StartHour * 1000 + period.StartMin;
/**
 * 12:00 gives 12000 and 11:59 gives 11059, so the order is right but a difference between two
 * values is no number of minutes.
 */
const endOf = (period: SchedulePeriod) => period.EndHour * 1000 + period.EndMin;

// What a new area gets: it may be mowed all week.

export function GetDefaultParcelScheduleDayPeriod(full = false): SchedulePeriod {
  return {
    Enabled: full,
    StartHour: 0,
    StartMin: 0,
    EndHour: full ? 23 : 0,
    EndMin: full ? 59 : 0,
  };
}

export function GetDefaultParcelScheduleDay(): ScheduleDay {
  return {
    Periods: [
      GetDefaultParcelScheduleDayPeriod(true),
      GetDefaultParcelScheduleDayPeriod(),
      GetDefaultParcelScheduleDayPeriod(),
    ],
  };
}

export function GetDefaultParcelSchedule(id: number): ParcelSchedule {
  // The factory runs once for each day, so no two days share their period objects and one can be
  // edited alone.
  return {
    ParcelId: id,
    Days: Array.from({ length: daysPerWeek }, GetDefaultParcelScheduleDay),
    Enabled: true,
  };
}

// Repair: one entry for each area, seven days, three periods.

export function IsEmptyPeriod(period: SchedulePeriod): boolean {
  return startOf(period) === 0 && endOf(period) === 0;
}

export function AreOverlappingOrContiguousPeriods(a: SchedulePeriod, b: SchedulePeriod): boolean {
  // Equal times count as touching: 08:00-12:00 and 12:00-14:00 belong together.
  return endOf(a) >= startOf(b) && endOf(b) >= startOf(a);
}

export function VerifyScheduleObject(node: unknown): Schedule {
  // An existing object is changed in place, but anything else is replaced by a new one, so callers
  // must keep the returned value.
  const schedule = (JsonUtils.isObject(node) ? node : {}) as unknown as Schedule;
  if (!Check.IsBoolean(schedule.TimerEnabled)) schedule.TimerEnabled = false;
  if (!Array.isArray(schedule.ParcelSchedules)) schedule.ParcelSchedules = [];
  return schedule;
}

export function VerifyScheduleContent(
  node: unknown,
  parcels: readonly Area[] = [],
  zones: readonly Area[] = [],
): Schedule {
  const schedule = VerifyScheduleObject(node);
  // Ends up holding the areas that still lack an entry: the set drops repeated ids, and the loop
  // below takes out each id it meets.
  const areas = new Set([...parcels, ...zones].map((area) => area?.ParcelId).filter(Check.ifValue));
  schedule.ParcelSchedules = schedule.ParcelSchedules.filter((entry) => areas.has(entry?.ParcelId));
  for (const entry of schedule.ParcelSchedules) {
    fixEntry(entry);
    // Deleting an id a second time does nothing, so two entries for the same area both stay.
    areas.delete(entry.ParcelId);
  }
  schedule.ParcelSchedules.push(...[...areas].map(GetDefaultParcelSchedule));
  return schedule;
}

/**
 * Touches the first entry with this id alone, and leaves entries of other areas as they are.
 */
export function CheckAndFixParcelSchedule(id: number, schedule: Schedule): void {
  const entry = schedule.ParcelSchedules.find(({ ParcelId }) => ParcelId === id);
  if (entry) fixEntry(entry);
  else schedule.ParcelSchedules.push(GetDefaultParcelSchedule(id));
}

function fixEntry(entry: ParcelSchedule): void {
  if (!Check.IsBoolean(entry.Enabled)) entry.Enabled = false;
  if (!Array.isArray(entry.Days)) entry.Days = [];
  // Added days are open around the clock. Days beyond the seventh are not cut off.
  while (entry.Days.length < daysPerWeek) entry.Days.push(GetDefaultParcelScheduleDay());
  entry.Days.forEach((day, index) => {
    const error = (what: string) =>
      new Error(`Schedule of area ${entry.ParcelId}: day ${index} ${what}`);
    // A null day stops the repair instead of being filled in; during a save this text reaches the
    // error callback.
    if (Check.ifNull(day)) throw error('is missing!');
    if (Array.isArray(day.Periods)) {
      CheckAndFixParcelScheduleDayPeriods(day.Periods);
      // The step before skips what is no record, so this check has to come before the merge, which
      // reads times from every slot.
      if (!day.Periods.every(JsonUtils.isObject)) throw error('has a period that is no record!');
      mergePeriods(day.Periods);
    } else {
      entry.Days[index] = { Periods: [] };
    }
    // Read from the entry again, because the branch above may have put a new object in place of
    // `day`.
    fillUp(entry.Days[index].Periods);
  });
}

export function CheckAndFixParcelScheduleDayPeriods(periods: SchedulePeriod[] = []): void {
  for (const period of periods) {
    if (!JsonUtils.isObject(period)) continue;
    if (!Check.IsBoolean(period.Enabled)) period.Enabled = false;
    for (const time of times) {
      // Only makes the times finite numbers. Their range is not checked, so hour 25 passes through
      // here.
      if (!Number.isFinite(period[time])) period[time] = finiteNumber(period[time]) ?? 0;
    }
  }
}

/** Periods of one day that overlap or touch become one, as long as they are all on or all off. */
function mergePeriods(periods: SchedulePeriod[]): void {
  // After a merge the index stays, as the longer period may now reach another one. With
  // 08:00-10:00, 14:00-16:00 and 09:00-14:30, the first takes in the last and becomes 08:00-14:30,
  // then reaches the second and becomes 08:00-16:00. Slot 0 is never removed; it was compared with
  // all the others on its own turn.
  let index = 0;
  while (index < periods.length) {
    const period = periods[index];
    const other = IsEmptyPeriod(period)
      ? -1
      : periods.findLastIndex(
          (candidate, position) =>
            position > 0 &&
            candidate !== period &&
            !IsEmptyPeriod(candidate) &&
            candidate.Enabled === period.Enabled &&
            AreOverlappingOrContiguousPeriods(period, candidate),
        );
    if (other < 0) {
      index++;
      continue;
    }
    const [removed] = periods.splice(other, 1);
    const { StartHour, StartMin } = startOf(removed) < startOf(period) ? removed : period;
    const { EndHour, EndMin } = endOf(removed) > endOf(period) ? removed : period;
    Object.assign(period, { StartHour, StartMin, EndHour, EndMin });
  }
}

function fillUp(periods: SchedulePeriod[]): void {
  // A day without periods becomes 00:00-23:59, switched off, and a lone 22:00-00:00 becomes
  // 22:00-23:59. A day that already has three slots or more skips this step.
  if (periods.length < periodsPerDay) {
    while (periods.length < periodsPerDay) periods.push(GetDefaultParcelScheduleDayPeriod());
    // Midnight as an end means the end of the day. An empty slot beside real periods means nothing.
    const [first] = periods;
    if (endOf(first) === 0 && (!IsEmptyPeriod(first) || periods.every(IsEmptyPeriod))) {
      Object.assign(first, { EndHour: 23, EndMin: 59 });
    }
  }
  // Cuts a fourth period and those after it. Merging has to come first, or a period that could
  // have joined an earlier one would be lost here.
  periods.length = periodsPerDay;
}

export function parcelHasParcelSchedule(
  id: number | null | undefined,
  schedule: Schedule | null | undefined,
): ParcelSchedule | null | undefined {
  if (Check.ifNull(id) || Number.isNaN(Number(id))) return null;
  if (ArrayUtils.isEmpty(schedule?.ParcelSchedules)) return null;
  // The comparison is strict: an id given as the text '1' passes the check above but does not
  // match the number 1.
  return (schedule as Schedule).ParcelSchedules.find((entry) => entry?.ParcelId === id);
}

export function removeParcelScheduleId(
  id: number | null | undefined,
  config: ConfigData | null | undefined,
): ParcelSchedule | null {
  const entry = parcelHasParcelSchedule(id, config?.Schedule);
  if (!entry) return null;
  ArrayUtils.RemoveItem((config as ConfigData).Schedule.ParcelSchedules, entry);
  return entry;
}

// Stored weeks start on Sunday, edited ones on Monday.

export function SetScheduleStartsOnMonday(schedule: Schedule): Schedule {
  // Moves the first day to the end. A second call would shift the week again, so each call needs
  // its counterpart before the next.
  for (const { Days } of schedule.ParcelSchedules) Days.push(...Days.splice(0, 1));
  return schedule;
}

export function SetScheduleStartsOnSunday(schedule: Schedule): Schedule {
  // Undoes the Monday order by moving the last day to the front. It relies on complete weeks,
  // which is why a save repairs the schedule first.
  for (const { Days } of schedule.ParcelSchedules) Days.unshift(...Days.splice(-1));
  return schedule;
}

// The same week in minutes, for the scheduler screens.

export function LoadFromRobotData(config: ConfigData): ParcelInfo[] {
  const scheduled = config.Parcels.filter(
    ({ HasField, Field }) => !(HasField && Field?.IsLoop && !Field.IsMowedLoop),
  );
  return [...scheduled, ...config.GPSDZones]
    .map((area) => CreateParcelInfo(area.ParcelId, area._name ?? '', config))
    .filter(Check.ifValue);
}

/** Null when the area has no entry, or one that cannot be read. */
export function CreateParcelInfo(id: number, label: string, config: ConfigData): ParcelInfo | null {
  try {
    const entry = config.Schedule.ParcelSchedules.find(({ ParcelId }) => ParcelId === id);
    if (!entry) return null;
    const area = GPSZoneUtils.GetParcelOrGPSZoneById(config, id);
    return {
      Id: id,
      Label: label,
      Enabled: entry.Enabled !== false,
      Display: true,
      HasWorkPercentage: Number(area?.Percentage) > 0,
      Days: entry.Days.map((day) => ({ Periods: PeriodsInMinutes(day) })),
    };
  } catch {
    return null;
  }
}

/** In the order of their slots, and without the empty ones. */
export function PeriodsInMinutes({ Periods }: ScheduleDay): ParcelPeriodInfo[] {
  return Periods.map(inMinutes).filter(({ From, To }) => From !== To);
}

function inMinutes(period: SchedulePeriod): ParcelPeriodInfo {
  // The end is held at 23:59 at most, and exactly that minute is shown as 1440, so a full day runs
  // from 0 to 1440.
  const to = Math.min(period.EndHour, 23) * 60 + Math.min(period.EndMin, 59);
  return {
    From: Math.max(period.StartHour, 0) * 60 + Math.max(period.StartMin, 0),
    To: to === endOfDay - 1 ? endOfDay : to,
    IsEnabled: period.Enabled === true,
  };
}

/**
 * Needed again after areas or days are added, removed or moved, since the indexes are plain
 * positions in the lists.
 */
export function ProcessData(list: ParcelInfo[]): void {
  list.forEach((parcel, parcelIndex) => {
    parcel.Index = parcelIndex;
    parcel.Days.forEach((day, dayIndex) => {
      day.Index = dayIndex;
      for (const period of day.Periods) {
        period.DayIndex = dayIndex;
        period.ParcelIndex = parcelIndex;
      }
      ProcessPeriods(day.Periods);
    });
  });
}

export function SortPeriods(a: ParcelPeriodInfo, b: ParcelPeriodInfo): number {
  return Math.sign(a.From - b.From);
}

/**
 * Sorts first, because the bounds come from the neighbours in the list. The first period may start
 * at 0 and the last may end at 1440. The bounds are not updated when a period changes later.
 */
export function ProcessPeriods(periods: ParcelPeriodInfo[]): void {
  periods.sort(SortPeriods);
  periods.forEach((period, index) => {
    period.Index = index;
    period.MinFrom = periods[index - 1]?.To ?? 0;
    period.MaxTo = periods[index + 1]?.From ?? endOfDay;
  });
}
