import type { ConfigData, DocumentTree, ParcelSchedule, Schedule } from '@app/model';
import { userParameters } from '../document/nodes';
import { ConfigShadowCopy } from '../document/plain-copy';
import {
  GetDefaultParcelScheduleDayPeriod,
  IsEmptyPeriod,
  periodsPerDay,
  VerifyScheduleContent,
} from './scheduler-shared';

/** As it would be stored from here. Other tools write the same week otherwise, or leave out areas. */
export function repairedWeek(document: DocumentTree): Schedule {
  const { Schedule, Parcels, GpsDefinedZones } = userParameters(document);
  const zones = Array.isArray(GpsDefinedZones) ? GpsDefinedZones : [];
  return VerifyScheduleContent(ConfigShadowCopy(Schedule), Parcels, zones);
}

/** Of the areas that can be worked on: a loop that is only driven along has no week of its own. */
function timetables({ Parcels }: ConfigData, { ParcelSchedules }: Schedule): ParcelSchedule[] {
  const loops = Parcels.filter(
    ({ HasField, Field, Percentage }) => HasField && Field?.IsLoop && Percentage === 0,
  );
  return ParcelSchedules.filter((plan) => !loops.some((loop) => loop.ParcelId === plan.ParcelId));
}

const hasHours = ({ Enabled, Days }: ParcelSchedule): boolean =>
  Enabled && Days.some(({ Periods }) => Periods.some((period) => !IsEmptyPeriod(period)));

/**
 * The last hours have gone from the week that the robot has: it would work day and night. Whoever sends this asks
 * first. An area whose timetable is switched off is meant to be worked on at any hour.
 */
export function isWeekEmptied(config: ConfigData): boolean {
  const now = timetables(config, config.Schedule);
  if (now.some((plan) => !plan.Enabled || hasHours(plan))) return false;
  return timetables(config, repairedWeek(config.InitialData)).some(hasHours);
}

export function emptyWeek(config: ConfigData): void {
  for (const plan of timetables(config, config.Schedule)) {
    plan.Enabled = true;
    for (const day of plan.Days)
      day.Periods = Array.from({ length: periodsPerDay }, () =>
        GetDefaultParcelScheduleDayPeriod(),
      );
  }
}

/** Without timetables the robot works around the clock, and is meant to. */
export function switchTimetablesOff({ Schedule }: ConfigData): void {
  for (const plan of Schedule.ParcelSchedules) plan.Enabled = false;
}
