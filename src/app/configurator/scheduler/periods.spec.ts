/*
 * Checks the arithmetic of periods without drawing anything: new periods, drags, the stops of the
 * arrow keys and the limits of the wheels. The tables are written in clock times; `period` turns
 * them into minutes and `inWords` turns results back. Drags and picks change the period they are
 * given, so each row builds its own.
 */
import type { ParcelPeriodInfo } from '@app/config-model';
import { PeriodDrag } from './period-drag';
import {
  endChoice,
  newPeriod,
  pickEnd,
  pickStart,
  startChoice,
  stopAt,
  stopsOf,
  timeText,
} from './periods';

/**
 * '8:05' becomes 485, and '24:00' becomes 1440.
 */
const minutes = (text: string) => {
  const [hours, rest] = text.split(':');
  return +hours * 60 + +rest;
};
/**
 * `To` is kept as written: '22:00-0:00' has a `To` of 0, the form in which an end before the start
 * means the end of the day. `bounds` is how far the neighbours let it reach, by default the whole
 * day.
 */
const period = (text: string, bounds = '0:00-24:00'): ParcelPeriodInfo => {
  const [From, To] = text.split('-').map(minutes);
  const [MinFrom, MaxTo] = bounds.split('-').map(minutes);
  return { From, To, IsEnabled: true, MinFrom, MaxTo };
};
/**
 * Writes the stored `To` without `endOf`, so 0:00 and 24:00 stay apart: a result of '20:00-24:00'
 * proves that 1440 has been stored.
 */
const inWords = ({ From, To }: Pick<ParcelPeriodInfo, 'From' | 'To'>) =>
  `${timeText(From)}-${timeText(To)}`;

// 494.6 is rounded to 495, which is 8:15; 1500 and -3 are brought back to the ends of the day.
it('writes times, within the day', () => {
  expect([0, 9 * 60 + 5, 494.6, 1440, 1500, -3].map(timeText)).toEqual([
    '0:00',
    '9:05',
    '8:15',
    '24:00',
    '24:00',
    '0:00',
  ]);
});

// 7:08 is 428 and snaps to 435, which is 7:15. 23:40 snaps to 23:45, but an hour must fit before
// midnight, so it starts at 23:00. Between 10:05 and 11:05 the grid would give 10:15; the latest
// possible start, 10:05, wins, and the hour just fits. The neighbours in some rows are out of
// order, as a day needn't be sorted.
it.each([
  ['7:07', [], '7:00-8:00'],
  ['7:08', [], '7:15-8:15'],
  ['23:40', [], '23:00-24:00'],
  ['7:40', ['8:00-9:00'], '7:00-8:00'],
  ['12:30', ['14:00-16:00', '8:00-12:00'], '12:30-13:30'],
  ['13:30', ['14:00-16:00', '8:00-12:00'], '13:00-14:00'],
  ['12:20', ['8:00-12:00', '12:45-16:00'], 'narrow'],
  ['0:20', ['0:45-2:00'], 'narrow'],
  ['12:20', ['1:00-2:00', '3:00-4:00', '5:00-6:00'], 'full'],
  // Not into the one before, which ends off the grid.
  ['10:07', ['8:00-10:05'], '10:15-11:15'],
  ['10:10', ['8:00-10:05', '11:05-12:00'], '10:05-11:05'],
  // Until midnight.
  ['23:50', ['22:00-0:00'], 'narrow'],
])('a long press at %s beside %j gives %s', (at, others, expected) => {
  const made = newPeriod(
    others.map((text) => period(text)),
    minutes(at),
  );
  expect(typeof made === 'string' ? made : inWords(made)).toBe(expected);
});

// The first row: taken at 8:30 and dragged to 9:40, the start goes 70 minutes on to 9:10, which
// snaps to 9:15. The two short periods show where the parts meet: in 8:00-9:30, 8:45 still takes
// the start and 8:46 the end, with no middle between them.
it.each([
  // [period, its room, taken at, dragged to, result]
  ['its start', '8:00-12:00', '0:00-24:00', '8:30', '9:40', '9:15-12:00'],
  ['its start to the last half hour', '8:00-12:00', '0:00-24:00', '8:00', '20:00', '11:30-12:00'],
  ['its start to the neighbour', '8:00-12:00', '6:00-24:00', '8:45', '1:00', '6:00-12:00'],
  ['its end', '8:00-12:00', '0:00-24:00', '11:30', '13:37', '8:00-14:00'],
  ['its end to the first half hour', '8:00-12:00', '0:00-24:00', '12:00', '3:00', '8:00-8:30'],
  ['its end to the neighbour', '8:00-12:00', '0:00-14:00', '12:00', '23:00', '8:00-14:00'],
  ['its end to midnight', '8:00-12:00', '0:00-24:00', '12:00', '26:00', '8:00-24:00'],
  ['all of it', '8:00-12:00', '0:00-24:00', '10:00', '11:08', '9:15-13:15'],
  ['all of it to both neighbours', '8:00-12:00', '6:00-13:00', '10:00', '23:00', '9:00-13:00'],
  ['a short one near its start', '8:00-9:30', '0:00-24:00', '8:45', '8:30', '7:45-9:30'],
  ['a short one near its end', '8:00-9:30', '0:00-24:00', '8:46', '10:01', '8:00-10:45'],
  ['one beside a neighbour off the grid', '8:00-9:00', '7:05-24:00', '8:00', '5:00', '7:15-9:00'],
  ['its end, beside a neighbour', '8:05-12:00', '8:03-24:00', '12:00', '13:00', '8:03-13:00'],
  ['its start, beside a neighbour', '8:00-10:08', '0:00-10:10', '8:00', '9:00', '9:00-10:10'],
  ['one that ends at midnight', '22:00-0:00', '0:00-24:00', '23:00', '21:00', '20:00-22:00'],
  ['one that fills its room', '8:00-12:00', '8:00-12:00', '10:00', '15:00', '8:00-12:00'],
])('drags %s', (_what, before, room, taken, to, after) => {
  const dragged = period(before, room);
  const drag = new PeriodDrag(dragged, minutes(taken));
  // Five minutes are less than half a step, so the part snaps back to where it is drawn, also
  // where the stored minutes are off the grid.
  expect(drag.move(minutes(taken) + 5)).toBe(false);
  drag.move(minutes(to));
  expect(inWords(dragged)).toBe(after);
  // The one that fills its room can't go anywhere, so there is nothing to save.
  expect(drag.done()).toBe(before !== after);
  drag.giveUp();
  // Giving up brings back the stored minutes, not the drawn ones: 8:05 is 8:05 again, and an end
  // of 0 isn't left as 1440.
  expect(dragged).toEqual(period(before, room));
});

it('counts a drag that ends where it began as a change, for the period has been elsewhere', () => {
  const drag = new PeriodDrag(period('8:00-12:00'), 600);
  // Taken at 10:00, in the middle part. 11:00 moves it by an hour, 11:03 snaps to the same place,
  // and 10:00 brings it back, which is a move too.
  expect([660, 663, 600].map((time) => drag.move(time))).toEqual([true, false, true]);
  expect(inWords(drag.period)).toBe('8:00-12:00');
});

// Brackets mark free time. The gaps of the third row, 0:00-0:30 and 12:00-12:30, are shorter than
// an hour and are left out; in the last row the day has its three periods, so no gap counts,
// however long.
it.each([
  [[], '[0:00-24:00]'],
  [['14:00-16:00', '8:00-12:00'], '[0:00-8:00] 8:00-12:00 [12:00-14:00] 14:00-16:00 [16:00-24:00]'],
  [['0:30-12:00', '12:30-0:00'], '0:30-12:00 12:30-24:00'],
  [['1:00-2:00', '3:00-4:00', '5:00-6:00'], '1:00-2:00 3:00-4:00 5:00-6:00'],
])('lead the arrow keys through %j and the room for another: %s', (times, expected) => {
  const stops = stopsOf(times.map((text) => period(text)));
  const words = stops.map(({ from, to, period }) => {
    const span = inWords({ From: from, To: to });
    return period ? span : `[${span}]`;
  });
  expect(words.join(' ')).toBe(expected);
  // No stop ends after 1440, so `stopAt` finds none there and falls back to the last one.
  expect([0, 1440].map((time) => stopAt(stops, time))).toEqual([stops[0], stops.at(-1)]);
});

describe('the wheels', () => {
  const choices = (shown: ParcelPeriodInfo) =>
    [startChoice(shown), endChoice(shown)].map(({ time, min, max }) =>
      [min, time, max].map((minute) => timeText(minute!)).join(' '),
    );

  // In 8:00-8:20 the two ends are nearer than half an hour, so each wheel stops at its own present
  // time: the start can't go later, nor the end earlier.
  it.each([
    ['8:00-12:00', '6:00-14:00', '6:00 8:00 11:30', '8:30 12:00 14:00'],
    ['8:00-8:20', '6:00-14:00', '6:00 8:00 8:00', '8:20 8:20 14:00'],
    ['22:00-0:00', '6:00-24:00', '6:00 22:00 23:30', '22:30 24:00 24:00'],
    // 7:59 would offer 7:00, and 8:50 would offer 8:00.
    ['8:20-12:00', '7:59-24:00', '8:00 8:20 11:30', '9:00 12:00 24:00'],
  ])('offer for %s within %s the start %s and the end %s', (times, room, ...expected) => {
    expect(choices(period(times, room))).toEqual(expected);
  });

  // When the ends come too near, the other one gives way as far as its room allows: a start of
  // 8:00 pushes 8:20 to 8:30, but not past a neighbour at 8:20. In the last row 8:00 lies before
  // the room, so the end becomes 8:05 + 15 = 8:20 and the start 8:05.
  it.each([
    ['8:00-12:00', '0:00-24:00', pickStart, '9:00', '9:00-12:00'],
    ['8:00-12:00', '0:00-24:00', pickEnd, '9:00', '8:00-9:00'],
    ['8:00-8:20', '0:00-24:00', pickStart, '8:00', '8:00-8:30'],
    ['8:00-8:20', '0:00-8:20', pickStart, '8:00', '8:00-8:20'],
    ['8:00-8:20', '7:55-24:00', pickEnd, '8:15', '7:55-8:15'],
    ['22:00-0:00', '0:00-24:00', pickStart, '20:00', '20:00-24:00'],
    // The only quarter hour that the wheels have for 7:59 and for 8:50.
    ['7:59-12:00', '7:59-24:00', pickStart, '7:00', '7:59-12:00'],
    ['8:30-8:50', '8:05-24:00', pickEnd, '8:00', '8:05-8:20'],
  ])('turn %s within %s: %o to %s gives %s', (times, room, pick, to, expected) => {
    const picked = period(times, room);
    pick(picked, minutes(to));
    expect(inWords(picked)).toBe(expected);
  });
});
