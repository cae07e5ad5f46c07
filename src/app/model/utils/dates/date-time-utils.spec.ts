/*
 * Runs the date helpers as if on devices in several time zones, by setting the `TZ` variable
 * before each test of the first group. The chosen dates lie around clock changes and half-hour
 * offsets, where sums with fixed 24-hour days or whole-hour zones go wrong. Tests that depend on
 * the present moment freeze it with fake timers. After each test the real clock and the machine's
 * own zone come back, so no test leaks into the next.
 */
import { DateTimeUtils } from './date-time-utils';
import { DateUtils } from './date-utils';

// Clocks change on 31 March 2024 in Brussels and on 10 March in New York and St. John's, which is half an hour off.
const machineZones = ['Europe/Brussels', 'America/New_York', 'America/St_Johns', 'Asia/Kolkata'];
const ownZone = process.env['TZ'];

afterEach(() => {
  vi.useRealTimers();
  // Assigning undefined would store the text 'undefined', so the variable has to be deleted.
  if (ownZone === undefined) delete process.env['TZ'];
  else process.env['TZ'] = ownZone;
});

describe.each(machineZones)('dates on a device in %s', (zone) => {
  beforeEach(() => (process.env['TZ'] = zone));

  // Guards the rest of the group: if the runtime ignored `TZ`, the other tests would all run in
  // one zone and still pass. Some runtimes report Kolkata under its older name.
  it('runs in that zone', () => {
    expect(Intl.DateTimeFormat().resolvedOptions().timeZone.replace('Calcutta', 'Kolkata')).toBe(
      zone,
    );
  });

  it('reads texts without a zone as local time or as UTC, and shows both so', () => {
    const text = '2024-05-01T09:05:07';
    expect(DateTimeUtils.ToString(DateTimeUtils.ToDateTime(text))).toBe('01/05/2024 09:05:07');
    // Months count from 0 in the constructor of `Date`, so 4 is May.
    expect(DateTimeUtils.ToDateTime(text).valueOf()).toBe(new Date(2024, 4, 1, 9, 5, 7).getTime());

    const utc = DateTimeUtils.ToDateTimeUTC(text);
    expect(utc.format('hh:mm:ss A')).toBe('09:05:07 AM');
    expect(utc.toISOString()).toBe('2024-05-01T09:05:07.000Z');
    // An offset in the text wins over the device's zone: 11:05 at +02:00 is 09:05 in UTC.
    expect(DateTimeUtils.ToDateTime('2024-05-01T11:05:07+02:00').valueOf()).toBe(utc.valueOf());
    expect(DateTimeUtils.ToDateTime(utc).hour()).toBe(new Date(utc.valueOf()).getHours());
  });

  it('sends local time to the cloud and reads it back', () => {
    const date = new Date(2024, 4, 1, 9, 5, 7);
    expect(DateUtils.ToDotNet(date)).toBe('2024-05-01T09:05:07');
    // The cloud's seven decimals of a second have to be readable, too.
    expect(DateUtils.FromDotNet('2024-05-01T09:05:07.0000000').toDate()).toEqual(date);
  });

  // 21:00 UTC is 02:30 the next day in Kolkata, a reading that doesn't exist on a device in
  // Brussels or New York that night. Going through the device's local time would therefore show
  // another hour.
  it.each([
    ['2024-07-01T12:00:00Z', 'Asia/Kolkata', '01/07/2024 17:30'],
    ['2024-07-01T12:00:00Z', 'America/St_Johns', '01/07/2024 09:30'],
    ['2024-01-01T00:15:00Z', 'America/New_York', '31/12/2023 19:15'],
    ['2024-07-01T12:00:00Z', 'UTC', '01/07/2024 12:00'],
    // Readings that the clocks of Brussels and New York skip.
    ['2024-03-30T21:00:00Z', 'Asia/Kolkata', '31/03/2024 02:30'],
    ['2024-03-09T21:00:00Z', 'Asia/Kolkata', '10/03/2024 02:30'],
    // The hour that Brussels has twice.
    ['2024-10-27T00:30:00Z', 'Europe/Brussels', '27/10/2024 02:30'],
    ['2024-10-27T01:30:00Z', 'Europe/Brussels', '27/10/2024 02:30'],
  ])('lets the same object show %s on the clock of %s', (text, target, expected) => {
    const dateTime = DateTimeUtils.ToDateTime(text);
    // The given object itself changes, so whoever holds it sees the new zone.
    expect(DateTimeUtils.ToTimeZone(dateTime, target)).toBe(dateTime);
    expect(DateTimeUtils.ToString(dateTime, 'DD/MM/YYYY HH:mm')).toBe(expected);
    expect(dateTime.minute()).toBe(Number(expected.slice(-2)));
    // Only the reading moves, never the moment. This also tells the two 02:30 rows of Brussels
    // apart, which are an hour from each other.
    expect(dateTime.toISOString()).toBe(new Date(text).toISOString());
  });

  it('leaves a date as it is without a zone or with an unknown one', () => {
    for (const target of [undefined, '', 'Nowhere/Land']) {
      const dateTime = DateTimeUtils.ToDateTime('2024-05-01T09:05:07');
      expect(DateTimeUtils.ToTimeZone(dateTime, target).hour()).toBe(9);
    }
  });

  // Whole units only, cut towards zero: a minute short of a month is 0 months, and 1:59 is 1 hour.
  // The sign is negative when the second date is the earlier one, and a missing date gives 0.
  it.each([
    ['2024-05-01', '2024-05-04', 'days', 3],
    ['2024-05-04', '2024-05-01', 'days', -3],
    // 23 hours in one of the zones, but a day on the calendar.
    ['2024-03-31', '2024-04-01', 'days', 1],
    ['2024-04-01', '2024-03-31', 'days', -1],
    ['2024-03-10', '2024-03-11', 'days', 1],
    ['2024-03-08T12:00', '2024-04-05T12:00', 'weeks', 4],
    ['2024-03-05T12:00', '2024-04-05T11:59', 'months', 0],
    ['2024-03-05T12:00', '2024-04-05T12:00', 'months', 1],
    ['2024-05-01T10:00', '2024-05-01T11:59', 'hours', 1],
    ['2024-05-01T10:00', null, 'days', 0],
  ] as const)('counts whole units from %s to %s in %s', (a, b, unit, expected) => {
    expect(DateTimeUtils.Difference(a, b, unit)).toBe(expected);
  });

  it('takes less than a whole unit for equal', () => {
    const [morning, evening] = ['2024-05-01T10:00', '2024-05-01T18:00'];
    expect(DateTimeUtils.IsEqual(morning, evening, 'days')).toBe(true);
    // Two hours apart but on different dates: what counts is the time between them, not the
    // calendar day.
    expect(DateTimeUtils.IsEqual('2024-05-01T23:00', '2024-05-02T01:00', 'days')).toBe(true);
    expect(DateTimeUtils.IsEqual(morning, evening, 'hours')).toBe(false);
    // Eight hours later is not yet a whole day later, so in days neither is after the other.
    expect(DateTimeUtils.IsAfter(evening, morning, 'days')).toBe(false);
    expect(DateTimeUtils.IsAfter(evening, morning, 'hours')).toBe(true);
    expect(DateTimeUtils.IsAfter(morning, evening, 'hours')).toBe(false);
    // `Difference` gives 0 for a missing date, which must not pass for equal here.
    expect(DateTimeUtils.IsEqual(undefined, evening, 'days')).toBe(false);
    expect(DateTimeUtils.IsAfter(evening, null, 'days')).toBe(false);
    expect(DateTimeUtils.IsEqual('nonsense', evening, 'days')).toBe(false);
  });

  it('knows today, also when it is an hour shorter', () => {
    // 10 March is the short day in New York and St. John's, 31 March the one in Brussels.
    for (const day of [10, 31]) {
      vi.useFakeTimers({ now: new Date(2024, 2, day, 23, 30) });
      expect(DateTimeUtils.IsToday(new Date(2024, 2, day))).toBe(true);
      expect(DateTimeUtils.IsToday(new Date(2024, 2, day - 1))).toBe(false);
      // On a day of 23 hours this is only 23.5 hours before 23:30, so a test by elapsed time would
      // take it for today.
      expect(DateTimeUtils.IsToday(new Date(2024, 2, day - 1, 23))).toBe(false);
      expect(DateTimeUtils.IsToday(new Date(2024, 2, day + 1))).toBe(false);
    }
  });

  it('offers the zones from west to east, with the one of the device', () => {
    // Offsets depend on the season, so the moment is fixed.
    vi.useFakeTimers({ now: new Date('2024-01-15T12:00:00Z') });
    const zones = DateTimeUtils.TimeZones;
    const offsets = zones.map(({ Offset }) => Offset);
    // A lower limit, since the number of zones depends on the runtime.
    expect(zones.length).toBeGreaterThan(275);
    // Sorts a copy; sorting `offsets` itself would compare the list with itself.
    expect(offsets).toEqual([...offsets].sort((a, b) => a - b));
    const device = Intl.DateTimeFormat().resolvedOptions().timeZone;
    // The device may use a name that the list has or one that it lacks; either way it must be
    // there exactly once.
    expect(zones.filter(({ Timezone }) => Timezone === device)).toHaveLength(1);
    expect(zones.find(({ Timezone }) => Timezone === 'Asia/Kolkata')).toEqual({
      DisplayName: '+05:30  Asia/Kolkata',
      Offset: 330,
      Timezone: 'Asia/Kolkata',
    });
  });
});

it('gives the offset of a zone at this moment', () => {
  vi.useFakeTimers({ now: new Date('2024-01-15T12:00:00Z') });
  expect(DateTimeUtils.GetTZFullName('America/St_Johns')).toBe('-03:30  America/St_Johns');
  expect(DateTimeUtils.GetTZFullName('America/New_York')).toBe('-05:00  America/New_York');
  expect(DateTimeUtils.GetTZFullName('UTC')).toBe('+00:00  UTC');
  // In summer St. John's is at -02:30, which is -150 minutes, and New York at -04:00, which is
  // -240.
  vi.setSystemTime(new Date('2024-07-15T12:00:00Z'));
  expect(DateTimeUtils.GetTimezoneOffsetInMinutes('America/St_Johns')).toBe(-150);
  const newYork = DateTimeUtils.TimeZones.find(({ Timezone }) => Timezone === 'America/New_York');
  // The list was read in January before, so offsets kept from then would give -300 here.
  expect(newYork?.Offset).toBe(-240);
  expect(DateTimeUtils.GetTimezoneOffsetInMinutes('')).toBe(0);
  expect(DateTimeUtils.GetTimezoneOffsetInMinutes('Nowhere/Land')).toBe(0);
});

// The last text is the default value of a .NET date, which stands for a date that was never set.
it.each([null, undefined, '', 'nonsense', '0001-01-01T00:00:00'])(
  'takes %j for no date, and neither for now nor for one that can be shown',
  (missing) => {
    expect(DateTimeUtils.IsValid(missing)).toBe(false);
    expect(DateTimeUtils.ToString(DateTimeUtils.ToDateTime(missing))).toBe('');
    expect(DateTimeUtils.ToString(DateTimeUtils.ToDateTimeUTC(missing))).toBe('');
    expect(DateUtils.ToDotNet(missing)).toBe('');
  },
);

// 3725 seconds are 3600 + 2 × 60 + 5. Number texts are read with the fraction dropped, so '90.9'
// is 1 minute and 30 seconds, and a word gives zeros.
it('splits seconds and minutes', () => {
  expect(DateUtils.secondsToHMS(3725)).toEqual({ hours: 1, minutes: 2, seconds: 5 });
  expect(DateUtils.secondsToHMS('90.9')).toEqual({ hours: 0, minutes: 1, seconds: 30 });
  expect(DateUtils.secondsToHMS('soon')).toEqual({ hours: 0, minutes: 0, seconds: 0 });
  expect(DateUtils.minutesToHMS(135)).toEqual({ hours: 2, minutes: 15, seconds: 0 });
});
