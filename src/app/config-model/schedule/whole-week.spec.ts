/*
 * Checks when isWeekEmptied reports that an edit took all hours out of a week. Each case loads the
 * same sample, edits it and compares the answer. The last test changes the document before it is
 * loaded, so the starting point itself differs.
 */
import type { ConfigData, ParcelSchedule } from '@app/model';
import { configurationDocuments } from '@fixtures/configuration';
import { load } from '../testing/loaded';
import { emptyWeek, isWeekEmptied, switchTimetablesOff } from './whole-week';

/**
 * Even a period that is switched off counts as hours left, here 8 to 9 on the last day.
 */
const lastHours = ({ Days }: ParcelSchedule) =>
  Object.assign(Days[6].Periods[0], { Enabled: false, StartHour: 8, EndHour: 9 });

describe('a week without hours', () => {
  it.each<[string, (config: ConfigData) => void, boolean]>([
    ['as it was read', () => undefined, false],
    ['emptied', emptyWeek, true],
    [
      'emptied, with hours of a loop that is only driven along',
      (config) => {
        // With no share the loop is only driven along, and its hours must not keep the week from
        // counting as emptied.
        config.Parcels[2].Percentage = 0;
        emptyWeek(config);
      },
      true,
    ],
    [
      'emptied down to one period',
      (config) => {
        emptyWeek(config);
        lastHours(config.Schedule.ParcelSchedules[1]);
      },
      false,
    ],
    [
      'emptied, and one area works at any hour',
      (config) => {
        emptyWeek(config);
        // An area without its own timetable may work at any time, so the week is not without
        // hours.
        config.Schedule.ParcelSchedules[1].Enabled = false;
      },
      false,
    ],
    ['switched off', switchTimetablesOff, false],
  ])('is asked about when the robot has one with hours: %s', (_, edit, expected) => {
    const { config } = load('Vantile');
    edit(config);
    expect(isWeekEmptied(config)).toBe(expected);
  });

  it('is no news to a robot that works day and night already', () => {
    const document = configurationDocuments.Vantile();
    for (const plan of document.NavigationProfileInstance.UserParameters.Schedule.ParcelSchedules)
      plan.Enabled = false;
    // The plans are switched off before loading, so emptying the week takes no hours from this
    // robot.
    const { config } = load('Vantile', document);
    emptyWeek(config);
    expect(isWeekEmptied(config)).toBe(false);
  });
});
