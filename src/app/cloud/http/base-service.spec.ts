/*
 * Runs the request and cache code of `BaseService` against Angular's fake HTTP backend and a fake
 * clock. Requests pass through the providers of `provideCloud()`, so offline answers, timeouts and
 * retries take part as they do in the application. Each test subscribes through `follow` or by
 * hand, then answers, fails or delays what the backend holds, and compares what was received.
 * Memory and the device's store are emptied before each test, because cached reads would otherwise
 * be answered by an earlier one.
 */
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Injectable } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ApplicationContext, StorageService, Unanswered } from '@app/core';
import { ApplicationEnvironment, CacheId } from '@app/model';
import type { Observable } from 'rxjs';
import { RobotsService } from '../robots/robots';
import { BaseService } from './base-service';
import { HttpBaseService } from './http-base';
import { provideCloud } from './provide-cloud';

/**
 * `BaseService` is abstract, so an empty subclass is needed before the injector can create it.
 */
@Injectable({ providedIn: 'root' })
class Service extends BaseService {}

const api = `${ApplicationEnvironment.HostApiUrl}/api`;

let service: Service;
let cloud: HttpTestingController;
let context: ApplicationContext;
let storage: StorageService;

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'error').mockReturnValue();
  vi.spyOn(console, 'debug').mockReturnValue();
  TestBed.configureTestingModule({ providers: [provideCloud(), provideHttpClientTesting()] });
  storage = TestBed.inject(StorageService);
  storage.clear();
  // The map of answers is static and outlives the injector of a test, so clearing the store alone
  // would leave it filled.
  HttpBaseService.InvalidateAllCache();
  context = TestBed.inject(ApplicationContext);
  context.ConnectivityIsEnabled = true;
  cloud = TestBed.inject(HttpTestingController);
  service = TestBed.inject(Service);
});

afterEach(() => {
  // Comes before the real clock returns, so that timeouts and retries still waiting are given up
  // on the fake one.
  service.CancelPendingRequests();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/** What a subscriber receives, in order. */
function follow(answers: { subscribe(observer: object): unknown }): unknown[] {
  const received: unknown[] = [];
  answers.subscribe({
    next: (value: unknown) => received.push(value),
    // A failure without a status, such as the timeout of a read, is recorded by its message.
    error: ({ status, message }: Error & { status: number }) => received.push(status ?? message),
  });
  return received;
}

describe('requests', () => {
  it.each([
    ['no segments', [], undefined, '/claim'],
    [
      'each segment encoded once',
      ['a b/c?#', '2024-01-01T00:00', 7, true],
      undefined,
      '/claim/a%20b%2Fc%3F%23/2024-01-01T00%3A00/7/true',
    ],
    ['an empty segment', ['report', '', 5], undefined, '/claim/report//5'],
    [
      'members without a value',
      [],
      { From: 'a:b', To: null, Offset: 0 },
      '/claim?From=a%3Ab&Offset=0',
    ],
    ['no member with a value', [], { From: null }, '/claim?'],
  ])('build the address: %s', (_case, segments, query, address) => {
    service.Get('claim', segments, query).subscribe();
    cloud.expectOne(api + address);
  });

  // `cancelled` is a subject without memory: it ends what is subscribed at that moment, and the
  // second read, subscribed afterwards, gets its answer. The first list stays empty because
  // cancelling completes without a value or an error.
  it('end silently when everything is cancelled, and leave later ones alone', () => {
    const first = follow(service.Get('claim'));
    service.CancelPendingRequests();
    expect(cloud.expectOne(`${api}/claim`).cancelled).toBe(true);
    const second = follow(service.Get('claim'));
    cloud.expectOne(`${api}/claim`).flush([1]);
    expect([first, second]).toEqual([[], [[1]]]);
    expect(context.IsHttpBusy.value).toBe(false);
  });

  it('give up reading after 30 seconds', () => {
    const received = follow(service.Get('claim'));
    vi.advanceTimersByTime(29_999);
    expect(received).toEqual([]);
    vi.advanceTimersByTime(1);
    expect(received).toHaveLength(1);
  });

  // Offline, the interceptor answers with status 0 and an empty body. `write` turns that into
  // `NetworkDown`, recorded as 0, whereas `Get` passes the empty object on.
  it('never call a write that stayed on the device a success', () => {
    context.ConnectivityIsEnabled = false;
    const writes = [
      service.Put('user', ['language'], {}),
      service.Post('user', ['approvegdpr']),
      service.Delete('user', ['self']),
    ].map(follow);
    expect(writes).toEqual([[0], [0], [0]]);
    expect(follow(service.Get('authentication/logout'))).toEqual([{}]);
    cloud.verify();
  });

  // Functions, since `service` and the injector are set up only in `beforeEach`, after this block
  // has been read.
  const robots = () => TestBed.inject(RobotsService);
  const save = () => service.Put('user', ['language'], {});
  const user = `${api}/user/language`;
  const fail = (url: string, status: number) =>
    cloud.expectOne(url).error(new ProgressEvent('error'), { status, statusText: 'failed' });

  // Each row loses the answer in another way, and each must end as `Unanswered`. A status of 200
  // on an error means an unreadable answer, and an error without a status counts as 0. Waking a
  // robot may take longer than other writes, so its row adds 90 seconds to the 29,999 ms already
  // passed.
  it.each<[string, () => Observable<unknown>, () => void]>([
    ['its connection', save, () => context.AppHasConnectivity.next({ type: 'None', state: false })],
    ['its time', save, () => vi.advanceTimersByTime(30_000)],
    ['the gateway that waited for it', save, () => fail(user, 504)],
    ['the cloud behind the gateway', save, () => fail(user, 502)],
    ['the sense of its answer', save, () => fail(user, 200)],
    ['its way', save, () => cloud.expectOne(user).error(new ProgressEvent('error'))],
    ['a robot that is called', () => robots().WakeUp('VL1'), () => vi.advanceTimersByTime(90_000)],
  ])('leave open whether a write has arrived that lost %s', (_case, write, lose) => {
    const failures: unknown[] = [];
    write().subscribe({ error: (failure) => failures.push(failure) });
    vi.advanceTimersByTime(29_999);
    expect(failures).toEqual([]);
    lose();
    expect(failures).toEqual([new Unanswered()]);
  });

  it('know that a refused write has not been done', () => {
    const received = follow(save());
    fail(user, 409);
    expect(received).toEqual([409]);
  });
});

describe('cached reads', () => {
  const read = (force?: boolean) => service.GetCached('country', null, CacheId.COUNTRIES, force);
  const answer = (body: object) => cloud.expectOne(`${api}/country`).flush(body);

  it('ask once, then answer from memory and from the store', () => {
    const first = follow(read());
    const second = follow(read());
    answer([{ Name: 'Chile' }]);
    HttpBaseService.InvalidateAllCache();
    const afterRestart = follow(read());
    cloud.verify();
    expect([first, second, afterRestart]).toEqual(Array(3).fill([[{ Name: 'Chile' }]]));
  });

  // One request and three retries make four. The last failure removes the answer from memory, so
  // the later read starts a new download instead of receiving the old error.
  it('try four times, a second apart', () => {
    const received = follow(read());
    for (let attempt = 1; attempt <= 4; attempt++) {
      cloud.expectOne(`${api}/country`).flush(null, { status: 500, statusText: 'broken' });
      vi.advanceTimersByTime(1000);
    }
    expect(received).toEqual([500]);
    const later = follow(read());
    answer([1]);
    expect(later).toEqual([[1]]);
  });

  // The retry looks at the session only after its second of waiting; without a token it rethrows
  // the 401 instead of asking again.
  it('ask no more when the session has ended', async () => {
    context.sessionInfo.Token = '0f8fad5b-d9cb-469f-a165-70867728950e';
    const received = follow(read());
    cloud.expectOne(`${api}/country`).flush(null, { status: 401, statusText: 'refused' });
    // There is no password for another one.
    await vi.advanceTimersByTimeAsync(1000);
    cloud.expectNone(`${api}/country`);
    expect(received).toEqual([401]);
  });

  // The empty answer given offline counts as a failure here: three retries, 1000 ms apart, put the
  // error at exactly 3000 ms.
  it('fail without a network, for nothing has been read', () => {
    context.ConnectivityIsEnabled = false;
    const received = follow(read());
    vi.advanceTimersByTime(2999);
    expect(received).toEqual([]);
    vi.advanceTimersByTime(1);
    expect(received).toEqual([0]);
  });

  // '102' is the store key of `CacheId.COUNTRIES`, its number as text. In all three cases
  // `readStored` gives undefined while memory still has a value, so a new `CachedAnswer` takes
  // over and the earlier reader never sees 'new'.
  it.each([
    ['the store has been cleared for another user', () => storage.clear()],
    ['the stored list is empty', () => storage.storeString('102', '[]')],
    ['the stored text has another form', () => storage.storeString('102', '{"a":1}')],
  ])('ask again when %s', (_case, change) => {
    const before = follow(read());
    answer(['old']);
    change();
    const after = follow(read());
    expect(after).toEqual([]);
    answer(['new']);
    expect([before, after]).toEqual([[['old']], [['new']]]);
  });

  // The forced read replaces the answer in the map, so the late download finds itself no longer
  // current and stores nothing. `late` must be taken before that, as `expectOne` fails when two
  // open requests match.
  it('do not keep an answer that comes too late', () => {
    read();
    const late = cloud.expectOne(`${api}/country`);
    read(true);
    answer(['new']);
    late.flush(['old']);
    expect(follow(read())).toEqual([['new']]);
  });
});
