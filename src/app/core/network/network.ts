import { HttpClient, HttpContext, HttpErrorResponse } from '@angular/common/http';
import {
  inject,
  Injectable,
  InjectionToken,
  NgZone,
  type OnDestroy,
  type OnInit,
} from '@angular/core';
import {
  catchError,
  concatMap,
  defaultIfEmpty,
  EMPTY,
  expand,
  finalize,
  firstValueFrom,
  map,
  type Observable,
  of,
  retry,
  Subject,
  Subscription,
  takeUntil,
  tap,
  timeout,
  timer,
} from 'rxjs';
import { ApplicationEnvironment, ConnectivityTypes, ServiceNames, TimeTrackerId } from '@app/model';
import { type Connection, Network } from '@app/platform';
import { AppBaseService } from '../context/app-base';
import { ApplicationContext } from '../context/application-context';
import { Logger } from '../logger';
import { noNetwork, type Sentence, serverIsSilent } from '../messages/failures';
import { ToastsService } from '../messages/toasts';
import { MultiTimeTrackerService } from '../timers/time-tracker';
import { text } from '../translation/translate';
import { InBackground } from './in-background';
import { SentAnyway } from './sent-anyway';

/** What the direct link asks of the phone's Wi-Fi. */
export interface WifiControl {
  /** The phone answers late: the others say what was read last. */
  read(): Promise<void>;
  getSSID(): string;
  getWifiNetworkId(): number;
  isGpsEnabled(): boolean;
}

/** Makes the Wi-Fi control object when the monitor starts. The direct link, to which it belongs, binds it. */
export const WifiControlToken = new InjectionToken<() => WifiControl>('WifiControlToken');

/** Every other kind of connection counts as none. */
const NAMES = new Map([
  [ConnectivityTypes.wifi, 'Wi-Fi'],
  [ConnectivityTypes.mobile, 'Mobile'],
  [ConnectivityTypes.bluetooth, 'Bluetooth'],
  [ConnectivityTypes.vpn, 'VPN'],
]);

const networkIsMissing: Sentence = [
  'global.messages.connectivity.missing',
  'Please activate your network connectivity to use this app!',
];

/** Seconds between two reminders that the cloud can't be reached. */
const REMIND_EVERY = 300;

/**
 * Knows how the application is connected. While it isn't, or after a request that found no network, it asks the cloud
 * every 5 seconds for a sign of life and tells the user when it is back.
 */
@Injectable({ providedIn: 'root' })
export class NetworkService implements OnInit, OnDestroy {
  /** The claim list: short, and served to everybody. */
  readonly Url = this.FormatUrl(ServiceNames.Claim);
  TimerEvery = 5000;
  IsTesting = false;
  AutoConnectivityTest = true;
  connectionType = 'None';

  private monitored: Connection | null = null;
  private monitor = Subscription.EMPTY;
  private cycle = Subscription.EMPTY;
  private readonly cancelled = new Subject<void>();
  private manager: WifiControl | null = null;

  private readonly http = inject(HttpClient);
  private readonly network = inject(Network);
  private readonly context = inject(ApplicationContext);
  private readonly toasts = inject(ToastsService);
  private readonly counters = inject(MultiTimeTrackerService);
  private readonly logger = inject(Logger);
  private readonly zone = inject(NgZone);
  private readonly makeManager = inject(WifiControlToken, { optional: true });

  ngOnInit(): void {
    this.cancelPendingRequests();
    this.monitor.unsubscribe();
    const follow = (connection: Connection) => {
      const { kind, hasInternet } = connection;
      if (kind === this.monitored?.kind && hasInternet === this.monitored.hasInternet) return;
      this.monitored = connection;
      this.setConnectivity(kind, hasInternet);
    };
    const offline = { kind: ConnectivityTypes.none, hasInternet: false };
    this.monitor = this.network.changes$
      .pipe(retry({ count: 6, delay: 1000 }))
      .subscribe({ next: follow, error: () => follow(offline) });
    this.setConnectivity(this.network.current.kind, this.network.current.hasInternet);
    this.manager = this.makeManager?.() ?? null;
  }

  ngOnDestroy(): void {
    this.monitor.unsubscribe();
    this.clearTestConnectivity();
    this.manager = null;
  }

  /** The Wi-Fi of a robot is a connection without internet: the direct link asks for the one, the cloud for the other. */
  setConnectivity(type: ConnectivityTypes, hasInternet = true): void {
    const name = NAMES.get(type);
    const state = { type: name ?? 'None', state: !!name && hasInternet };
    this.connectionType = state.type;
    this.context.ConnectivityIsEnabled = state.state;
    this.context.ConnectivityTypeBS.next(type);
    this.logger.debug(`NS NetworkService has connectivity of ${state.type}`);

    const last = this.context.AppHasConnectivity.value;
    if (last?.type !== state.type || last.state !== state.state) {
      this.context.AppHasConnectivity.next(state);
    }
    if (!state.state) this.testConnectivity();
    else if (last?.state === false) {
      // They wait for whoever has switched it on in the device's settings.
      for (const trouble of [noNetwork, networkIsMissing]) this.toasts.forget(text(...trouble));
      setTimeout(() => this.refresh(), 25);
    }
  }

  getConnectivity(): ConnectivityTypes {
    const known = [...NAMES].find(([, name]) => name === this.connectionType);
    return known?.[0] ?? ConnectivityTypes.none;
  }

  /**
   * Starts asking the cloud, until it answers or the application leaves the foreground. Every request that fails calls
   * this, so a cycle that runs is left alone: put off each time, it would never ask.
   */
  testConnectivity(first = this.TimerEvery): void {
    if (!this.AutoConnectivityTest) return this.clearTestConnectivity();
    if (this.IsTesting) return;

    this.IsTesting = true;
    this.zone.run(() => {
      const next = (wait = this.TimerEvery) => timer(wait).pipe(concatMap(() => this.askCloud()));
      this.cycle = next(first)
        .pipe(
          expand((reached) => (!reached && this.AutoConnectivityTest ? next() : EMPTY)),
          finalize(() => (this.IsTesting = false)),
        )
        .subscribe({
          next: (reached) => reached && this.welcomeBack(),
          error: (error) => this.report(error),
        });
    });
  }

  /**
   * Somebody looks again, perhaps from another network: a phone doesn't tell of the way from one Wi-Fi that it doubts to
   * the next, which may be a robot's.
   */
  lookAgain(): void {
    if (!this.isDoubted || !this.AutoConnectivityTest) return;
    this.clearTestConnectivity();
    if (this.context.ConnectivityIsEnabled) this.cycle = this.askCloud().subscribe();
    else this.testConnectivity(0);
  }

  clearTestConnectivity(): void {
    this.cycle.unsubscribe();
  }

  /** Ends a test request that waits for its answer. */
  cancelPendingRequests(): void {
    this.cancelled.next();
  }

  /** Off, a test that is due still runs, but none follows it. */
  setAutoConnectivityTest(on = true): void {
    this.AutoConnectivityTest = on;
    if (on) this.lookAgain();
  }

  /** The phone's Wi-Fi control, while the monitor runs. */
  getManager(): WifiControl | null {
    return this.manager;
  }

  /** What an application that was started offline could not load is fetched now: the root screen sees to it. */
  refresh(): void {
    if (this.context.IsFullyLoaded) return;
    this.logger.debug('--> NS NetworkService asks for *** App Refresh ***');
    AppBaseService.message.next({
      target: 'app-component',
      action: 'RefreshFollowingNetworkIssue',
    });
  }

  /** Asks the cloud once, while the application shows that it is busy. Rejects with false. */
  async hasInternet(): Promise<true> {
    const answer = firstValueFrom(this.http.get(this.Url).pipe(timeout(5000)));
    // A failure is the same as a wrong answer.
    if (isAlive(await this.context.busy.during(true, answer).catch(() => null))) return true;
    throw false;
  }

  checkReachability(address: string): Promise<boolean> {
    return fetch(address, { method: 'HEAD' }).then(
      ({ ok }) => ok,
      () => false,
    );
  }

  FormatUrl(controller: string, segments: unknown[] = []): string {
    const { HostApiUrl, WebServiceUrl } = ApplicationEnvironment;
    return [HostApiUrl + WebServiceUrl, controller, ...segments].join('/');
  }

  /** Nothing comes out when the application has left the foreground, which ends the cycle. */
  private askCloud(): Observable<boolean> {
    const { IsMobileForeground, IsFullyLoaded } = this.context;
    if (!IsMobileForeground) return EMPTY;

    this.logger.debug(
      `NS NetworkService is testing connectivity -> ${this.Url}` +
        `  foreground: ${IsMobileForeground} fullyLoaded: ${IsFullyLoaded}`,
    );
    // A cloud that is being updated fails it again and again: that must not take anybody away from his work.
    const context = new HttpContext().set(InBackground, true).set(SentAnyway, this.isDoubted);
    return this.http.get(this.Url, { context }).pipe(
      timeout(30_000),
      takeUntil(this.cancelled),
      map(isAlive),
      catchError((error) => {
        this.report(error);
        return of(false);
      }),
      // Only now: a network that is back by itself needs nobody.
      tap((reached) => reached || this.miss()),
      defaultIfEmpty(false),
    );
  }

  /**
   * There is a network, and the device says that it leads nowhere. That is so in a robot's Wi-Fi; but where something keeps
   * the device's own question from the internet, the cloud may answer all the same.
   */
  private get isDoubted(): boolean {
    const { kind, hasInternet } = this.network.current;
    return !hasInternet && kind !== ConnectivityTypes.none;
  }

  private miss(): void {
    if (this.isDoubted && this.context.ConnectivityIsEnabled) {
      this.setConnectivity(this.network.current.kind, false);
    }
    this.remind();
  }

  private report(error: unknown): void {
    const reason =
      error instanceof Error || error instanceof HttpErrorResponse ? error.message : '';
    this.logger.debug(`NS NetworkService test failed: ${reason}`);
  }

  private remind(): void {
    const counter = TimeTrackerId.GETCONNECTIVITY;
    if (this.counters.getTimer(counter) === null) this.counters.addTimer(counter);
    const seconds = this.counters.getTimer(counter) ?? 0;
    if (seconds > 0 && seconds <= REMIND_EVERY) return;

    // The device may well have a network while the cloud is down.
    const [key, english] = this.context.ConnectivityIsEnabled ? serverIsSilent : networkIsMissing;
    if (!this.toasts.TellsNoNetwork) this.toasts.ErrorTranslated(key, null, english);
    this.counters.resetTimer(counter);
    this.counters.startTimer(counter);
  }

  private welcomeBack(): void {
    this.toasts.SuccessTranslated('global.messages.connectivity.ok', null, 'Network successful!');
    if (this.context.ConnectivityIsEnabled) setTimeout(() => this.refresh(), 25);
    else this.setConnectivity(this.network.current.kind);
  }
}

/** The device itself answers for the cloud while it is offline, but never with a list. */
function isAlive(answer: unknown): boolean {
  return Array.isArray(answer) && answer.length > 0;
}
