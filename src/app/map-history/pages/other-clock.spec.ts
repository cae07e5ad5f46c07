/*
 * Checks that a range of two days brings exactly 48 hours of cycles and of events when device and
 * account keep different clocks. Each case sets the zone and the date, then a simulated cloud
 * answers with one entry for each hour it was asked for. What the two components keep is compared
 * with the device's own days, and the width of each request with the days expected.
 */
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import {
  BotDataService,
  DBHistoryService,
  FleetDashboardService,
  RobotDetailsService,
} from '@app/cloud';
import { provideRouter } from '@angular/router';
import { provideCloud } from '@app/cloud/http/provide-cloud';
import { ApplicationContext } from '@app/core';
import { DateTimeUtils, DateUtils, type DateValue, FleetRobotItem } from '@app/model';
import { MODAL_CONTEXT } from '@app/platform';
import { of } from 'rxjs';
import { DayRange } from '../day-range';
import { CyclesComponent } from './activity';
import { CyclesEventsListComponent } from './events';

const HOUR = 3_600_000;
/** By a clock that is so many minutes ahead of UTC. */
const read = (date: DateValue, minutes: number) =>
  Date.parse(`${DateUtils.ToDotNet(date)}Z`) - (minutes / 60) * HOUR;
/** The account's, in January. */
const BRUSSELS = 60;
/** Each hour something begins. */
const hoursBetween = (from: number, to: number) =>
  Array.from({ length: (to - from) / HOUR }, (_, index) => new Date(from + index * HOUR));

/**
 * Read before the first case, since the zone belongs to the process and outlives a test.
 */
const ownZone = process.env['TZ'];
afterEach(() => {
  vi.useRealTimers();
  // Assigning undefined would leave the text 'undefined' in the environment, so a zone that wasn't
  // set has to be deleted.
  if (ownZone === undefined) delete process.env['TZ'];
  else process.env['TZ'] = ownZone;
});

// The last column counts the days asked for, cycles first and events second. A 4 means that the
// request is wider than the two days on show, and that the surplus has to be dropped.
it.each([
  ['west of the account', 'Pacific/Honolulu', '2026-01-13T10:00:00.000Z', '2026-01-20', [4, 4]],
  ['east of it', 'Asia/Tokyo', '2026-01-12T15:00:00.000Z', '2026-01-20', [4, 4]],
  ['beside it', 'Europe/Paris', '2026-01-12T23:00:00.000Z', '2026-01-20', [2, 2]],
  // Events are asked for by the account's clock of today.
  ['beside it in summer', 'Europe/Paris', '2026-01-12T23:00:00.000Z', '2026-04-20', [2, 4]],
])('two days are whole on a device %s', (_where, zone, midnight, now, askedDays) => {
  // Comes before the range is made: its limits are texts without a zone, so its midnight depends
  // on this.
  process.env['TZ'] = zone;
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(now) });
  const day = (date: string) => DateTimeUtils.ToDateTime(date);
  const range = new DayRange(day('2026-01-13T00:00'), day('2026-01-14T23:59'));
  TestBed.configureTestingModule({
    providers: [
      provideCloud(),
      provideHttpClientTesting(),
      provideRouter([]),
      { provide: MODAL_CONTEXT, useValue: { serial: 'VL1', range } },
    ],
  });
  const context = TestBed.inject(ApplicationContext);
  context.ConnectivityIsEnabled = true;
  context.sessionInfo.Timezone = 'Europe/Brussels';
  const robot = Object.assign(new FleetRobotItem(), { SerialNumber: 'VL1' });
  vi.spyOn(TestBed.inject(FleetDashboardService), 'getRobotItem').mockReturnValue(robot);
  const expected = hoursBetween(Date.parse(midnight), Date.parse(midnight) + 48 * HOUR);
  const asked: number[] = [];
  const cloud = (from: DateValue, to: DateValue, minutes: number) => {
    const hours = hoursBetween(read(from, minutes), read(to, minutes));
    asked.push(hours.length / 24);
    return hours;
  };

  vi.spyOn(TestBed.inject(BotDataService), 'GetCycles').mockImplementation((_serial, from, to) => {
    // This cloud takes cycles by whole days: the time of both limits is cut off, and the day of
    // the end is left out.
    const [first, end] = [from, to].map((date) => DateTimeUtils.ToDateTime(date).startOf('day'));
    const cycles = cloud(first, end, BRUSSELS).map((start) => ({
      CycleId: start.getTime() / HOUR,
      StartT: start.toISOString(),
      EndT: new Date(start.getTime() + HOUR).toISOString(),
      SubCycles: [{ S: 'Work', T: start.toISOString() }],
    }));
    return of<unknown[]>(cycles);
  });
  const activity = TestBed.createComponent(CyclesComponent).componentInstance;
  activity['GetCyclesValues'](range);
  const cycles = [...TestBed.inject(RobotDetailsService).CyclesByIdMap.keys()];
  // An id is the number of hours since 1970, so the ids alone tell which hours were kept.
  expect(cycles.map((id) => new Date(id * HOUR))).toEqual(expected);

  vi.spyOn(TestBed.inject(DBHistoryService), 'GetHistoryList').mockImplementation(
    (_serial, from, to, offset) => {
      // An end such as 23:59:59.999 is inclusive. Without the extra millisecond 96 hours would be
      // a fraction less, and the array would lose its last hour.
      const end = DateTimeUtils.ToDateTime(to).add(1, 'ms');
      return of<unknown[]>(cloud(from, end, offset!).map((TS) => ({ TS: TS.toISOString() })));
    },
  );
  const events = TestBed.createComponent(CyclesEventsListComponent).componentInstance;
  events.Refresh();
  const times = events['HistoryList'].map(({ TimeStamp }) => new Date(TimeStamp));
  // The list runs from the newest to the oldest, the expected hours the other way.
  expect(times.reverse()).toEqual(expected);
  expect(asked).toEqual(askedDays);
});
