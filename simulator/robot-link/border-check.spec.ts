/*
 * Runs `BorderCheck` on fake timers and compares the words it says with the expected sequence. The
 * surroundings are stubs that read `zones` and `remoteControlled` at each call, so a test can
 * change either in the middle of a check.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { type Border, BorderCheck } from './border-check';
import { Timers } from './timers';

const point = { Latitude: 50, Longitude: 4 };
let zones: Record<string, Border>;
let remoteControlled: boolean;
let said: string[];
let check: BorderCheck;

beforeEach(() => {
  vi.useFakeTimers();
  zones = {
    'GpsDefinedZone/3': { Coordinates: [point, point, point], Validity: false },
    'GpsNoGoZone/4': { Coordinates: [point, point] },
    'GpsDefinedZone/5': { Coordinates: [] },
  };
  remoteControlled = false;
  said = [];
  check = new BorderCheck(
    {
      find: (zone) => zones[zone],
      isRemoteControlled: () => remoteControlled,
      moveTo: () => undefined,
      // Cutting off the common topic leaves state words bare, while other topics keep their
      // ending: progress 3 is recorded as "/progress3".
      say: (topic, word) => said.push(topic.replace('state/brain/bordercheck', '') + word),
    },
    new Timers(),
  );
});
afterEach(() => vi.useRealTimers());

it('follows a border, asks, and calls it valid only when told so', () => {
  expect(check.ask('GpsDefinedZone/3')).toBe('SUCCES');
  expect(check.ask('GpsDefinedZone/3/Validate')).toBe('fail/There is nothing to confirm');
  // The preparations take 2000 + 1000 + 1000 + 1000 = 5000 ms and the first point another 500, so
  // at 5600 one of three points is done.
  vi.advanceTimersByTime(5600);
  // Halting calls off the next point; the minute that follows adds no word.
  check.halt('NoTrust');
  vi.advanceTimersByTime(60_000);
  // The document may have been written meanwhile.
  zones = structuredClone(zones);
  // With two points left, this confirmation resumes the walk. They take 500 ms each, so 1000 ms
  // later the check is at NotifyEnd, with the zone still not valid.
  expect(check.ask('GpsDefinedZone/3/Validate')).toBe('SUCCES');
  vi.advanceTimersByTime(1000);
  expect(zones['GpsDefinedZone/3'].Validity).toBe(false);
  // Only a confirmation at the end sets `Validity`, and it does so on the copied record, because
  // the zone is looked up by name each time.
  check.ask('GpsDefinedZone/3/Validate');
  expect(zones['GpsDefinedZone/3'].Validity).toBe(true);
  expect(said).toEqual([
    '/idGpsDefinedZone/3',
    '/progress3',
    'WaitingForUserAck',
    'WaitingForCover',
    'Starting',
    'GoingToFirstPoint',
    'FollowingBorder',
    '/progress2',
    'NoTrust',
    'FollowingBorder',
    '/progress1',
    '/progress0',
    'NotifyEnd',
    'Done',
  ]);
});

it('refuses what it cannot check, and ends one check for another', () => {
  expect(check.ask('GpsDefinedZone/9')).toBe('fail/Unknown zone');
  expect(check.ask('GpsDefinedZone/5')).toBe('fail/The zone has no coordinates');
  remoteControlled = true;
  expect(check.ask('GpsDefinedZone/3')).toBe('fail/Remote control is on');
  remoteControlled = false;
  expect(said).toEqual([]);
  check.ask('GpsDefinedZone/3');
  check.ask('GpsNoGoZone/4');
  // The first check says three words at once: id, progress and WaitingForUserAck. Its end and the
  // new id therefore stand at positions 3 and 4.
  expect(said.slice(3, 5)).toEqual(['Terminated', '/idGpsNoGoZone/4']);
  check.ask('GpsNoGoZone/4/Stop');
  // A step left pending by the stop would speak within this minute and displace the last word.
  vi.advanceTimersByTime(60_000);
  expect(said.at(-1)).toBe('Terminated');
});
