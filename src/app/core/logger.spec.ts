/*
 * Checks what Logger keeps in AppLogs: the wording of a line, its masking, the limit on lines and
 * the moment they appear. Fake timers stand in for the 5 ms delay, so a test has to advance them
 * before it reads the list.
 */
import { NgZone } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Logger } from './logger';

const circular: Record<string, unknown> = {};
// JSON.stringify throws on this, which sends the logger to String(value).
circular['self'] = circular;

describe('Logger', () => {
  let logger: Logger;

  beforeEach(() => {
    vi.useFakeTimers();
    vi.spyOn(console, 'error').mockReturnValue();
    logger = TestBed.inject(Logger);
  });

  afterEach(() => {
    vi.useRealTimers();
    vi.restoreAllMocks();
  });

  // The context of an error is put in as it is, so 'Ctx ' brings its own space. A TypeError goes
  // through String, since JSON would show it as {}.
  it.each<[string, () => void, string, string]>([
    ['a record', () => logger.info({ a: 1 }), 'Info', '{"a":1}'],
    ['a context', () => logger.info('text', 'Place'), 'Info', '### Place ### text'],
    ['a warning', () => logger.warn('text'), 'Warn', 'text'],
    ['an error', () => logger.error('failed'), 'Error', 'NS Error : failed'],
    ['its context', () => logger.error('failed', 'Ctx '), 'Error', 'NS Error with: Ctx failed'],
    [
      'what an error says',
      () => logger.error(new TypeError('no list')),
      'Error',
      'NS Error : TypeError: no list',
    ],
    ['nothing', () => logger.warn(undefined), 'Warn', 'undefined'],
    ['an object inside itself', () => logger.warn(circular), 'Warn', '[object Object]'],
  ])('keeps %s 5 ms later', (_, write, prefix, line) => {
    write();
    vi.advanceTimersByTime(4);
    expect(logger.AppLogs).toEqual([]);
    vi.advanceTimersByTime(1);
    expect(logger.AppLogs).toEqual([{ prefix, line }]);
  });

  it('keeps the last 501 lines', () => {
    for (let line = 1; line <= 600; line++) {
      logger.info(`${line}`);
      // The oldest line is dropped at the next write, once more than 500 are kept, so each line
      // has to arrive before the next is written. After 600 lines, 100 to 600 remain, which makes
      // 501.
      vi.advanceTimersByTime(5);
    }
    expect(logger.AppLogs).toHaveLength(501);
    expect(logger.AppLogs[0].line).toBe('100');
  });

  it('has the page looked at again only while the lines are on it', () => {
    const looks = vi.fn();
    // This emits when work inside Angular's zone is done; a line kept outside the zone doesn't set
    // it off.
    TestBed.inject(NgZone).onMicrotaskEmpty.subscribe(looks);
    const looksFor = (line: string) => {
      looks.mockClear();
      logger.info(line);
      vi.advanceTimersByTime(5);
      return looks.mock.calls.length;
    };
    expect(looksFor('one')).toBe(0);
    logger.DisplayAppLogger = true;
    expect(looksFor('two')).toBe(1);
    expect(logger.AppLogs).toHaveLength(2);
  });

  // The samples cover a path, a query string and JSON, with a number as a value too. Where a value
  // contains an escaped quote, the mask must not stop there: 'green' would be left of grass"green.
  it.each([
    ['NS GET https://c/api/Robot/Find/VLVL0001/ABC123', 'ABC123'],
    ['connect?transport=webSockets&connectionToken=a%2Fb&tid=4', 'a%2Fb'],
    [JSON.stringify({ ConnectionToken: 'a"b', Url: '/signalr' }), 'a\\"b'],
    [JSON.stringify({ OldPassword: 'grass"green', NewPassword: 'x' }), 'green'],
    [JSON.stringify({ RobotSerial: 'VLVL0001', ActivationCode: 'ABC123' }), 'ABC123'],
    [JSON.stringify({ RtkBaseSsid: 'Base', RtkBasePwd: 'lawn,"8' }), 'lawn'],
    [JSON.stringify({ PINCode: '0815' }), '0815'],
    [JSON.stringify({ PINCode: 4711, UserMaxTrack: -1 }), '4711'],
  ])('keeps secrets out of %s', (line, secret) => {
    logger.info(line);
    vi.advanceTimersByTime(5);
    expect(logger.AppLogs[0].line).toContain('******');
    expect(logger.AppLogs[0].line).not.toContain(secret);
  });
});
