/*
 * Checks how a number of hours becomes a duration and how dates and unix times become text.
 * Durations need no time zone, so their table runs once. The date tests run for three device zones
 * in turn, with the TZ variable set before each test, so their expected texts must hold wherever
 * the device is.
 */
import { duration, zonedDate, zonedUnixDate, UnixDatePipe } from './dates';

// 1439.5 and 1440 lie on either side of the limit from which days are counted.
it.each([
  [0, '', {}],
  [null, '', {}],
  [-1, '', {}],
  [0.25, '15m', { minutes: 15 }],
  [1.5, '01h 30m', { hours: 1, minutes: 30 }],
  // 1.2 hours are not quite 72 minutes in binary.
  [1.2, '01h 12m', { hours: 1, minutes: 12 }],
  [26, '26h', { hours: 26 }],
  [1439.5, '1439h 30m', { hours: 1439, minutes: 30 }],
  [1440, '60d', { days: 60 }],
  [1500, '62d 12h', { days: 62, hours: 12 }],
])('%j hours are %j', (hours, toText, parts) => {
  const nothing = { days: 0, hours: 0, minutes: 0, seconds: 0, millis: 0 };
  expect(duration(hours)).toEqual({ ...nothing, ...parts, toText });
});

it('shows milliseconds only when asked', () => {
  const hours = 1.8 / 3_600_000;
  expect(duration(hours).toText).toBe('');
  expect(duration(hours, true)).toMatchObject({ millis: 1, toText: '001ms' });
});

describe.each(['Europe/Brussels', 'America/New_York', 'Asia/Kolkata'])(
  'on a device in %s',
  (own) => {
    const ownZone = process.env['TZ'];
    beforeEach(() => (process.env['TZ'] = own));
    // A variable that was not set has to be deleted: assigned undefined, process.env would hold
    // the text 'undefined'.
    afterEach(() => {
      if (ownZone === undefined) delete process.env['TZ'];
      else process.env['TZ'] = ownZone;
    });

    it('reads a text without a zone as local time, or as UTC when a zone is asked for', () => {
      const text = '2024-05-01T09:05:07';
      expect(zonedDate(text)).toBe('01/05/2024 09:05:07');
      // Newfoundland is two and a half hours behind UTC in May, so 09:05 becomes 06:35.
      expect(zonedDate(text, 'HH:mm', 'America/St_Johns')).toBe('06:35');
      expect(zonedDate(`${text}Z`, 'HH:mm', 'America/St_Johns')).toBe('06:35');
      expect(zonedDate(`${text}+02:00`, 'HH:mm', 'UTC')).toBe('07:05');
    });

    it('reads unix times in seconds and in milliseconds', () => {
      // Month 4 is May, as months count from 0. Built from local parts, the instant differs by
      // zone while its local text stays the same.
      const local = new Date(2024, 4, 1, 9, 5, 7).getTime();
      expect(new UnixDatePipe().transform(local / 1000)).toBe('01/05/2024 09:05:07');
      expect(zonedUnixDate(local, 'DD/MM', true)).toBe('01/05');
      // The number is 09:05:07 UTC, and India is five and a half hours ahead.
      expect(zonedUnixDate(1_714_554_307, 'HH:mm', false, 'Asia/Kolkata')).toBe('14:35');
    });
  },
);

it('shows nothing for what is no date', () => {
  expect([
    zonedDate(null),
    zonedDate(''),
    zonedDate('soon'),
    zonedDate('soon', null, 'UTC'),
  ]).toEqual(Array(4).fill(''));
  expect([zonedUnixDate(0), zonedUnixDate(undefined), zonedUnixDate(NaN)]).toEqual(['', '', '']);
});
