/*
 * Checks daysOf: how it cuts cycles at local midnight, which records it drops, and how states and
 * events are spread over the days. Records come from the cycle helper, and summary turns the
 * resulting days into short lines that can be compared as text. Times are written without an
 * offset, so the whole suite runs in one fixed time zone.
 */
import type { DayData } from '@app/cloud';
import type { FleetRobotItem } from '@app/model';
import { daysOf, type RobotCycle } from './days';

/**
 * An empty object will do, as daysOf merely stores the robot in each day.
 */
const robot = {} as FleetRobotItem;
/**
 * Each state is written as time, space, name, such as "2026-05-04T22:00 Work". Without states
 * SubCycles is an empty list, not null.
 */
const cycle = (CycleId: number, StartT: string, EndT: string, ...states: string[]): RobotCycle => ({
  CycleId,
  StartT,
  EndT,
  SubCycles: states.map((state) => {
    const [T, S] = state.split(' ');
    return { S, T };
  }),
});
/**
 * Gives local time without milliseconds, so a part that ends one millisecond before midnight reads
 * 23:59:59.
 */
const clock = (time: number) => new Date(time).toTimeString().slice(0, 8);

/** A line for each cycle of each day: "05-04 #7 22:00:00-23:59:59 22:00:00 work". */
const summary = (days: readonly DayData[]) =>
  days.flatMap(({ Start, Cycles }) =>
    [...Cycles.values()].map(({ Id, StartN, EndN, SubCycles }) =>
      [
        new Date(Start + 43_200_000).toISOString().slice(5, 10),
        `#${Id}`,
        `${clock(StartN)}-${clock(EndN)}`,
        ...SubCycles.map((period) => `${clock(period.Start)} ${period.Type}`),
      ].join(' '),
    ),
  );

const ownZone = process.env['TZ'];
beforeAll(() => (process.env['TZ'] = 'Europe/Brussels'));
// Assigning undefined would store the text "undefined" as the zone, so a variable that was not set
// has to be deleted.
afterAll(() => {
  if (ownZone === undefined) delete process.env['TZ'];
  else process.env['TZ'] = ownZone;
});

describe('cuts cycles into days', () => {
  // Each row holds a title, one record and the expected lines. The three-day row gives its states
  // out of order on purpose: they must be sorted before the one that holds at midnight can be
  // carried over.
  it.each([
    [
      'over midnight, with the state that goes on',
      cycle(7, '2026-05-04T22:00', '2026-05-05T02:00', '2026-05-04T22:00 Work'),
      ['05-04 #7 22:00:00-23:59:59 22:00:00 work', '05-05 #7 00:00:00-02:00:00 00:00:00 work'],
    ],
    [
      'over three days',
      cycle(
        7,
        '2026-05-04T22:00',
        '2026-05-06T02:00',
        '2026-05-05T12:00 Charge',
        '2026-05-04T22:00 Work',
      ),
      [
        '05-04 #7 22:00:00-23:59:59 22:00:00 work',
        '05-05 #7 00:00:00-23:59:59 00:00:00 work 12:00:00 charge',
        '05-06 #7 00:00:00-02:00:00 00:00:00 charge',
      ],
    ],
    [
      'not when they end at midnight',
      cycle(7, '2026-05-04T22:00', '2026-05-05T00:00', '2026-05-04T22:00 Work'),
      ['05-04 #7 22:00:00-00:00:00 22:00:00 work'],
    ],
    [
      'with nothing before the first state',
      cycle(7, '2026-05-04T22:00', '2026-05-05T02:00', '2026-05-05T01:00 Work'),
      ['05-04 #7 22:00:00-23:59:59', '05-05 #7 00:00:00-02:00:00 01:00:00 work'],
    ],
    [
      'without the states whose time nobody can read',
      cycle(
        7,
        '2026-05-04T22:00',
        '2026-05-05T02:00',
        'soon Alarm',
        '2026-05-04T22:00 Work',
        '0001-01-01T00:00:00 Charge',
      ),
      ['05-04 #7 22:00:00-23:59:59 22:00:00 work', '05-05 #7 00:00:00-02:00:00 00:00:00 work'],
    ],
    [
      'and drops those over midnight without a state',
      cycle(7, '2026-05-04T22:00', '2026-05-05T02:00'),
      [],
    ],
    [
      'but keeps those of one day',
      { CycleId: 7, StartT: '2026-05-04T08:00', EndT: '2026-05-04T09:00', SubCycles: null },
      ['05-04 #7 08:00:00-09:00:00'],
    ],
    ['from the first day on', cycle(7, '2026-04-30T20:00', '2026-05-01T00:00'), []],
  ] as [string, RobotCycle, string[]][])('%s', (_what, record, expected) => {
    // The range starts at 10:00, yet counts from the midnight before. The last row ends exactly on
    // that midnight and so falls outside.
    expect(summary(daysOf([record], robot, '2026-05-01T10:00', '2026-05-31'))).toEqual(expected);
  });

  // One day has 23 hours, the other 25.
  it.each([
    ['2026-03-28', '2026-03-30', ['2026-03-27T23', '2026-03-28T23', '2026-03-29T22']],
    ['2026-10-24', '2026-10-26', ['2026-10-23T22', '2026-10-24T22', '2026-10-25T23']],
  ])('at midnight, also when the clocks change after %s', (date, last, midnights) => {
    const record = cycle(7, `${date}T20:00`, `${last}T04:00`, `${date}T20:00 Work`);
    const days = daysOf([record], robot, date, last);
    // Brussels midnight is 23:00 UTC in winter and 22:00 UTC in summer. From 2026-03-28T23 to
    // 2026-03-29T22 are 23 hours, so adding a fixed 24 would miss the next midnight.
    expect(days.map(({ Start }) => new Date(Start).toISOString().slice(0, 13))).toEqual(midnights);
    const ends = days.map(({ Cycles }) => clock(Cycles.get(7)!.EndN));
    expect(ends).toEqual(['23:59:59', '23:59:59', '04:00:00']);
  });
});

it('leaves out what is not complete or told twice, and says so', () => {
  const complain = vi.fn();
  const whole = cycle(9, '2026-05-04T08:00', '2026-05-04T09:00', '2026-05-04T08:00 Work');
  const days = daysOf(
    [
      whole,
      cycle(0, whole.StartT, whole.EndT),
      cycle(3, '', whole.EndT),
      cycle(4, whole.StartT, 'later'),
      cycle(6, whole.StartT, '9999-12-31T23:59:59', `${whole.StartT} Work`),
      null as unknown as RobotCycle,
      cycle(9, whole.StartT, whole.EndT),
      cycle(5, '2026-05-04T06:00', '2026-05-04T07:00'),
    ],
    robot,
    '2026-05-01',
    '2026-05-31',
    complain,
  );
  // Ids come out ascending although 9 was given first. Cycle 5 has no states but stays, because it
  // does not reach midnight.
  expect([...days[0].Cycles.keys()]).toEqual([5, 9]);
  // Id 0, the empty start and the null record are incomplete; "later" can't be read and the year
  // 9999 lasts too long. The second cycle 9 is dropped without a complaint.
  expect(complain).toHaveBeenCalledTimes(5);
});

it('takes a robot that is switched off in alarm for that, until it does something', () => {
  // The later cycle is given first: only after sorting by id does the alarm at the end of cycle 1
  // reach the "Off" that opens cycle 2.
  const [day] = daysOf(
    [
      cycle(
        2,
        '2026-05-04T10:00',
        '2026-05-04T12:00',
        '2026-05-04T10:00 Off',
        '2026-05-04T11:00 Work',
        '2026-05-04T11:30 Off',
      ),
      cycle(
        1,
        '2026-05-04T08:00',
        '2026-05-04T10:00',
        '2026-05-04T08:00 Work',
        '2026-05-04T09:00 Alarm',
      ),
    ],
    robot,
    '2026-05-04',
    '2026-05-04',
  );
  const states = [...day.Cycles.values()].flatMap((part) => part.SubCycles.map(({ Type }) => Type));
  // Work at 11:00 ends the memory of the alarm, so the "Off" at 11:30 stays a plain one.
  expect(states).toEqual(['work', 'alarm', 'offafteralarm', 'work', 'off']);
});

it('tells alarms and warnings on the day on which their cycle began', () => {
  const record: RobotCycle = {
    ...cycle(7, '2026-05-04T22:00', '2026-05-05T02:00', '2026-05-04T22:00 Work'),
    Alarms: [
      { Severity: 'Real', Type: 'TaskFailureErrorBlocked', Timestamp: '', CycleId: 7 },
      { Severity: 'Test', Type: 'Blocked', Timestamp: '', CycleId: 7 },
      { Severity: 'Real', Type: 'ErrorLifted', Timestamp: '', CycleId: 7 },
    ],
    Warnings: [{ WarningId: 12 }, { WarningId: 31 }, { WarningId: 12 }],
  };
  // The range ends on the first day, but a cycle that begins within it keeps its later parts,
  // hence a second day.
  const [first, second] = daysOf([record], robot, '2026-05-04', '2026-05-04');
  // The "Test" alarm is filtered out. Of the others the prefixes go one after the other:
  // "TaskFailureErrorBlocked" loses "TaskFailure", then "Error".
  expect(first.Alarms.map(({ Type }) => Type)).toEqual(['Blocked', 'Lifted']);
  // Equal ids are counted together in the order in which they first appear.
  expect(first.Warnings.map(({ WarningId, Count }) => [WarningId, Count])).toEqual([
    [12, 2],
    [31, 1],
  ]);
  // Both the lists of the day and those of the cycle's second part must be empty, or events would
  // be told twice.
  expect([...second.Alarms, ...second.Warnings, ...second.Cycles.get(7)!.Alarms]).toEqual([]);
});
