/*
 * Checks that `CycleAlarm.FilterAlarm` accepts only positions with two finite, non-zero numbers.
 */
import { CycleAlarm } from './alarms';

it.each([
  [{ Latitude: 12.5, Longitude: 34.5 }, true],
  [{ Latitude: 12.5, Longitude: 0 }, false],
  [{ Latitude: '12.5', Longitude: 34.5 }, false],
  [{ Latitude: NaN, Longitude: 34.5 }, false],
  [null, false],
  [undefined, false],
])('shows an alarm at %o on the map: %s', (position, shown) => {
  // The cast lets the text coordinate and `undefined` past the compiler to reach the run-time
  // checks.
  const GPSPosition = position as CycleAlarm['GPSPosition'];
  expect(CycleAlarm.FilterAlarm({ GPSPosition })).toBe(shown);
});
