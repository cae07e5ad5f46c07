/*
 * Checks the schedule code from repair to screen data. Periods are written as short texts, which
 * one helper turns into records and another turns back, so expected days can be read at a glance.
 * The repair cases run on bare schedules, the Sunday and Monday order on a loaded and saved
 * configuration. The last cases follow the way to the screens: LoadFromRobotData makes the
 * minutes, then ProcessData adds positions and bounds.
 */
import { ConfigData, type Schedule, type SchedulePeriod } from '@app/model';
import { load, save } from '../testing/loaded';
import { userParameters } from '../document/nodes';
import * as SchedulerShared from './scheduler-shared';

/** '08:00-12:00' is on, '-08:00-12:00' off, '' an empty slot. */
const period = (text: string): SchedulePeriod => {
  // An empty text has no matches, so all four numbers fall back to 0 and the slot comes out off.
  const [StartHour = 0, StartMin = 0, EndHour = 0, EndMin = 0] = (text.match(/\d+/g) ?? []).map(
    Number,
  );
  return { Enabled: !!text && !text.startsWith('-'), StartHour, StartMin, EndHour, EndMin };
};

const inWords = ({ Enabled, ...times }: SchedulePeriod): string => {
  const [a, b, c, d] = [times.StartHour, times.StartMin, times.EndHour, times.EndMin].map((part) =>
    String(part).padStart(2, '0'),
  );
  // Four zeros print as an empty text whether the slot is on or off, so these cases cannot tell
  // the two apart.
  return a + b + c + d === '00000000' ? '' : `${Enabled ? '' : '-'}${a}:${b}-${c}:${d}`;
};

const day = (...periods: string[]) => ({ Periods: periods.map(period) });
const schedule = (ParcelId: number, ...days: ReturnType<typeof day>[]): Schedule => ({
  TimerEnabled: true,
  ParcelSchedules: [{ ParcelId, Enabled: true, Days: days }],
});

describe('SchedulerShared', () => {
  it.each([
    [
      ['08:00-12:00', '12:00-14:00', ''],
      ['08:00-14:00', '', ''],
    ],
    [
      ['08:00-12:00', '-12:00-14:00', ''],
      ['08:00-12:00', '-12:00-14:00', ''],
    ],
    [
      ['08:00-10:00', '14:00-16:00', '09:00-14:30'],
      ['08:00-16:00', '', ''],
    ],
    [[], ['-00:00-23:59', '', '']],
    [['22:00-00:00'], ['22:00-23:59', '', '']],
    [['08:00-12:00'], ['08:00-12:00', '', '']],
    // An empty slot in front of real periods must not become a day round the clock.
    [
      ['', '08:00-12:00', '12:00-14:00'],
      ['', '08:00-14:00', ''],
    ],
    [
      ['01:00-02:00', '03:00-04:00', '05:00-06:00', '07:00-08:00'],
      ['01:00-02:00', '03:00-04:00', '05:00-06:00'],
    ],
  ])('repairs the day %j to %j', (before, after) => {
    // Only one day is passed in. The repair adds the other six behind it, so the day under test
    // stays at index 0.
    const repaired = SchedulerShared.VerifyScheduleContent(schedule(1, day(...before)), [
      { ParcelId: 1 },
    ]);
    expect(repaired.ParcelSchedules[0].Days[0].Periods.map(inWords)).toEqual(after);
  });

  it('reads times that came as texts', () => {
    const [period] = [
      { Enabled: true, StartHour: '08', StartMin: '05', EndHour: ' 12', EndMin: 'x' },
    ] as unknown as SchedulePeriod[];
    // Texts that hold a number are converted, even with a space in front; 'x' holds none and
    // becomes 0.
    SchedulerShared.CheckAndFixParcelScheduleDayPeriods([period]);
    expect(inWords(period)).toBe('08:05-12:00');
  });

  it('keeps the entries of all areas, with seven days', () => {
    const node = {
      ParcelSchedules: [8, 9, 2, 1, 2].flatMap((id) => schedule(id, day('')).ParcelSchedules),
    };
    // Areas 8 and 9 are unknown and lose their entries. Area 2 keeps both of its entries, and 100,
    // which has none, gets a default one at the end.
    const repaired = SchedulerShared.VerifyScheduleContent(
      node,
      [{ ParcelId: 1 }, { ParcelId: 2 }],
      [{ ParcelId: 100 }],
    );
    // The repair works on the object it was given, not on a copy.
    expect(repaired).toBe(node);
    expect(repaired.TimerEnabled).toBe(false);
    expect(repaired.ParcelSchedules.map(({ ParcelId }) => ParcelId)).toEqual([2, 1, 2, 100]);
    expect(repaired.ParcelSchedules.every(({ Days }) => Days.length === 7)).toBe(true);
    expect(repaired.ParcelSchedules[3]).toEqual(SchedulerShared.GetDefaultParcelSchedule(100));
  });

  it('edits weeks from Monday on and stores them from Sunday on', () => {
    const { handler, config } = load('Kt500');
    const weekend = (week: Schedule) =>
      week.ParcelSchedules[0].Days.flatMap(({ Periods }, index) =>
        inWords(Periods[0]) === '10:00-11:30' ? [index] : [],
      );
    // Counted from Monday, Saturday and Sunday are 5 and 6; counted from Sunday, they are 6 and 0.
    expect(weekend(config.Schedule)).toEqual([5, 6]);
    expect(weekend(userParameters(save(handler).Data).Schedule)).toEqual([0, 6]);
  });

  it('gives the screens minutes, and each period the room between its neighbours', () => {
    const config = new ConfigData();
    config.Parcels = [{ ParcelId: 1, _name: 'Lawn', Percentage: 40 }];
    config.Schedule = schedule(
      1,
      day('10:00-12:00', '01:00-02:00', '10:00-10:00'),
      day('23:00-23:75'),
    );
    // Hour 25 is cut to 23 and the minutes stay, so the end is 23 * 60 + 10 = 1390. The 23:75
    // above is cut to 23:59, which counts as 1440.
    config.Schedule.ParcelSchedules[0].Days[1].Periods.push({
      ...period('20:00-22:00'),
      EndHour: 25,
      EndMin: 10,
    });
    const list = SchedulerShared.LoadFromRobotData(config);
    SchedulerShared.ProcessData(list);
    expect(list).toMatchObject([{ Id: 1, Label: 'Lawn', HasWorkPercentage: true, Index: 0 }]);
    expect(list[0].Days[0].Periods).toMatchObject([
      { From: 60, To: 120, Index: 0, MinFrom: 0, MaxTo: 600 },
      { From: 600, To: 720, Index: 1, MinFrom: 120, MaxTo: 1440 },
    ]);
    expect(list[0].Days[1].Periods.map(({ To }) => To)).toEqual([1390, 1440]);
  });

  it('leaves loops that are only driven along out of the screens', () => {
    const { handler, config } = load('Vantile');
    const names = () => SchedulerShared.LoadFromRobotData(config).map(({ Label }) => Label);
    expect(names()).toContain('Ring');
    config.Parcels[2].Percentage = 0;
    // The list looks at the loop flags of the field, not at the percentage, so the configuration
    // is processed again before the names are read.
    handler.ProcessData(config);
    expect(names()).toEqual(['North', 'South', 'Goal area', 'Training field', 'Training goal']);
  });
});
