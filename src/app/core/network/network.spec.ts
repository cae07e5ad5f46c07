/*
 * Drives `NetworkService` with a simulated platform network, a testing HTTP backend and fake
 * timers. A test reports connections through `changes` or calls the service directly, and
 * `askedDuring` plays the cloud that answers its requests. The outcome is read from the
 * application context, the recorded toasts and the messages on the bus.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { defer, Subject, throwError } from 'rxjs';
import { ConnectivityTypes, Severity, ToastMessage } from '@app/model';
import { type Connection, Network } from '@app/platform';
import { AppBaseService } from '../context/app-base';
import type { BusMessage } from '../messages/bus';
import { ApplicationContext } from '../context/application-context';
import { Logger } from '../logger';
import { ToastsService } from '../messages/toasts';
import { InBackground } from './in-background';
import { NetworkService } from './network';

describe('NetworkService', () => {
  const { none, wifi, ethernet, mobile } = ConnectivityTypes;
  const missing = 'Please activate your network connectivity to use this app!';
  // Every kind but `none` counts as having internet unless told otherwise; `to(wifi, false)` is a
  // Wi-Fi that leads nowhere.
  const to = (kind: ConnectivityTypes, hasInternet = kind !== none) => ({ kind, hasInternet });
  let http: HttpTestingController;
  let context: ApplicationContext;
  let service: NetworkService;
  let changes: Subject<Connection>;
  let network: Pick<Network, 'changes$'> & { current: Connection };
  let failedStarts: number;
  let toasts: string[];
  let bus: BusMessage[];

  beforeEach(() => {
    vi.useFakeTimers();
    changes = new Subject();
    failedStarts = 0;
    // `defer` runs its function for each subscription, so every attempt to start the monitor uses
    // up one failure. With `failedStarts` at 6, six attempts fail and the seventh gets `changes`.
    const changes$ = defer(() =>
      failedStarts-- > 0 ? throwError(() => new Error('busy')) : changes,
    );
    // The network object is also kept in `network`, so a test can replace `current` later and the
    // service reads the new value from the same object.
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        { provide: Network, useValue: (network = { current: to(wifi), changes$ }) },
      ],
    });
    http = TestBed.inject(HttpTestingController);
    context = TestBed.inject(ApplicationContext);
    context.IsMobileForeground = true;
    toasts = [];
    // Records the texts instead of showing them. `push` gives the new length, so the result is
    // true, as for an accepted toast.
    vi.spyOn(TestBed.inject(ToastsService), 'AddMessage').mockImplementation(
      ({ Message }) => toasts.push(Message) > 0,
    );
    bus = [];
    const listening = AppBaseService.message.subscribe((message) => bus.push(message));
    TestBed.inject(Logger).activate(false);
    service = TestBed.inject(NetworkService);
    // Vitest runs a function returned from `beforeEach` as the cleanup after each test.
    return () => {
      listening.unsubscribe();
      service.ngOnDestroy();
      vi.useRealTimers();
    };
  });

  /** The requests of the next so many seconds, each answered at once. */
  function askedDuring(seconds: number, answer: object | null) {
    let asked = 0;
    // Goes in steps of a second so that each request is answered before the clock moves on, and
    // what the service does next falls into the same count. One big step would leave requests
    // unanswered until its end.
    for (let second = 0; second < seconds; second++) {
      vi.advanceTimersByTime(1000);
      // `match` also takes the requests off the list of open ones, so none is counted twice.
      for (const request of http.match(service.Url)) {
        asked++;
        // Whatever is answered here leads nobody away from his page.
        expect(request.request.context.get(InBackground)).toBe(true);
        request.flush(answer);
      }
    }
    return asked;
  }

  it('follows the kind of connection', () => {
    const kinds: unknown[] = [];
    const states: unknown[] = [];
    context.ConnectivityTypeBS.subscribe((kind) => kinds.push(kind));
    context.AppHasConnectivity.subscribe((state) => states.push(state?.type));
    service.ngOnInit();
    // `ConnectivityTypeBS` passes on each change, even the repeated Wi-Fi. `AppHasConnectivity`
    // says nothing new for that repeat, nor for the step from mobile to ethernet.
    for (const kind of [wifi, wifi, mobile, ethernet, none]) changes.next(to(kind));
    expect(kinds).toEqual([null, wifi, wifi, mobile, ethernet, none]);
    expect(states).toEqual([undefined, 'Wi-Fi', 'Mobile', 'None']);
    expect(context.ConnectivityIsEnabled).toBe(false);
    expect(service.getConnectivity()).toBe(none);
  });

  it("tells a robot's own Wi-Fi from the way to the cloud", () => {
    const states: unknown[] = [];
    service.ngOnInit();
    // Subscribed after `ngOnInit`, so the first `true` is the state at the start, before any
    // change has come.
    context.AppHasConnectivity.subscribe((state) => states.push(state?.state));
    changes.next(to(wifi, false));
    expect(context.ConnectivityTypeBS.value).toBe(wifi);
    expect(context.ConnectivityIsEnabled).toBe(false);
    changes.next(to(wifi));
    expect(states).toEqual([true, false, true]);
  });

  it('tries 7 times to start the monitor, then counts as offline', () => {
    failedStarts = 6;
    service.ngOnInit();
    vi.advanceTimersByTime(6000);
    changes.next(to(mobile));
    expect(service.connectionType).toBe('Mobile');

    // Now the seventh attempt fails as well. At 5999 ms the service still reports the Wi-Fi that
    // the platform names as current; only with the last failure, at 6000 ms, does it count as
    // offline.
    failedStarts = 7;
    service.ngOnInit();
    vi.advanceTimersByTime(5999);
    expect(service.connectionType).toBe('Wi-Fi');
    vi.advanceTimersByTime(1);
    expect(service.connectionType).toBe('None');
  });

  it('asks every 5 s while offline, and reminds the user every 300 s', () => {
    service.setConnectivity(none);
    // Neither `{}` nor `[]` passes for an answer of the cloud, so the service stays offline and
    // goes on asking throughout this test.
    expect(askedDuring(4, {})).toBe(0);
    expect(askedDuring(1, {})).toBe(1);
    expect(toasts).toEqual([missing]);
    // Each request of the application that fails asks for a test.
    for (let second = 0; second < 300; second++) {
      service.testConnectivity();
      askedDuring(1, []);
    }
    expect(toasts).toEqual([missing]);
    // The first reminder came with the request at 5 s. At 305 s it is still the only one, and the
    // next request, by 310 s, brings the second.
    expect(askedDuring(5, {})).toBe(1);
    expect(toasts).toEqual([missing, missing]);
  });

  it('reminds nobody who is being told, and tells nobody who has a network again', () => {
    const shown = TestBed.inject(ToastsService);
    const messages = ['Please activate network!', missing, 'Saved'];
    // Goes past the mocked `AddMessage` and sets the list directly. The first two texts both speak
    // of a missing network: they hold back the reminder, and both go once there is Wi-Fi.
    shown.Collection = messages.map((message) => new ToastMessage(message, Severity.Error));
    service.setConnectivity(none);
    askedDuring(5, {});
    expect(toasts).toEqual([]);
    service.setConnectivity(wifi);
    expect(shown.Collection.map(({ Message }) => Message)).toEqual(['Saved']);
  });

  it('welcomes a network that is back, without calling it away, and starts an application that never came up', () => {
    service.setConnectivity(wifi);
    service.testConnectivity();
    // Claims in the answer prove that it was the cloud. The single toast shows that no reminder of
    // a missing network came before the welcome.
    askedDuring(5, [{ Key: 'Tokenized', Roles: [] }]);
    expect(toasts).toEqual(['Network successful!']);
    expect(service.IsTesting).toBe(false);
    vi.advanceTimersByTime(25);
    expect(bus).toEqual([{ target: 'app-component', action: 'RefreshFollowingNetworkIssue' }]);
    expect(askedDuring(20, [])).toBe(0);
  });

  it('stops in the background, and when the direct link switches it off', () => {
    service.testConnectivity();
    // Going to the background ends the test instead of pausing it, so `testConnectivity` has to be
    // called again after the return.
    context.IsMobileForeground = false;
    expect(askedDuring(20, [])).toBe(0);
    expect(service.IsTesting).toBe(false);

    context.IsMobileForeground = true;
    service.testConnectivity();
    vi.advanceTimersByTime(5000);
    const pending = http.expectOne(service.Url);
    // Switched off, the service ignores later calls of `testConnectivity`. The request under way
    // is cancelled too, so no late answer can change the state.
    service.setAutoConnectivityTest(false);
    service.clearTestConnectivity();
    expect(pending.cancelled).toBe(true);
    service.testConnectivity();
    expect(askedDuring(20, [])).toBe(0);
  });

  it('believes the cloud of a Wi-Fi that the phone doubts, and asks again when somebody comes back', () => {
    const claims = [{ Key: 'Tokenized', Roles: [] }];
    // Gives the number of requests within the first second and whether the application counts as
    // online afterwards. Coming back asks at once, without the usual 5 s.
    const comeBack = (answer: object) => {
      service.lookAgain();
      const asked = askedDuring(1, answer);
      return [asked, context.ConnectivityIsEnabled];
    };
    network.current = to(wifi, false);
    context.IsMobileForeground = false;
    service.setConnectivity(wifi, false);
    expect(askedDuring(20, claims)).toBe(0);
    context.IsMobileForeground = true;
    expect(comeBack(claims)).toEqual([1, true]);
    expect(toasts).toEqual(['Network successful!']);
    expect(comeBack(claims)).toEqual([1, true]);
    expect(askedDuring(20, claims)).toBe(0);
    expect(toasts).toHaveLength(1);

    // By now it is a robot's.
    expect(comeBack({})).toEqual([1, false]);
    // While switched off, coming back asks nothing. Switching it on again asks within a second by
    // itself, without another `lookAgain`.
    service.setAutoConnectivityTest(false);
    service.clearTestConnectivity();
    expect(comeBack(claims)).toEqual([0, false]);
    service.setAutoConnectivityTest(true);
    expect(askedDuring(1, claims)).toBe(1);
    expect(context.ConnectivityIsEnabled).toBe(true);

    // Without any connection there is nothing to doubt, so coming back sends no request.
    network.current = to(none);
    service.setConnectivity(none);
    service.clearTestConnectivity();
    expect(comeBack(claims)).toEqual([0, false]);
  });

  it('goes on when the cloud refuses or never answers', () => {
    service.testConnectivity();
    vi.advanceTimersByTime(5000);
    http.expectOne(service.Url).error(new ProgressEvent('error'));
    vi.advanceTimersByTime(5000);
    const hanging = http.expectOne(service.Url);
    // A request without an answer must not block the next ones: within 30 s it is given up, and a
    // new one follows in the 5 s after that.
    vi.advanceTimersByTime(30_000);
    expect(hanging.cancelled).toBe(true);
    expect(askedDuring(5, [])).toBe(1);
  });
});
