import { inject, Injectable, NgZone, type OnDestroy } from '@angular/core';
import { firstValueFrom, fromEvent, merge, Subject, Subscription } from 'rxjs';
import { text } from '@app/core';
import { Severity, TimeTrackerId } from '@app/model';
import { type CapturedPoint, MapDiscovery, type MapDiscoveryModel } from '@app/robot-link';
import { RemoteControlSession } from '../session/remote-control-session';
import * as history from './history';
import { RobotPosition } from './position';
import { CaptureQuestions } from './questions';
import { questions } from './texts';
import { Warnings } from './warnings';

/** All of the capture is stored each time: so soon after a change, but only so often. In milliseconds. */
const STORE_AFTER = 100;
const STORE_EVERY = 1000;
/** Nobody waits longer in the field until the phone finds out what was recorded there last. */
const PATIENCE = 5000;
/** So soon the phone is asked again to keep what it has refused. */
const TRY_AGAIN = 10_000;

/**
 * Keeps the capture for the next start of the application, and offers what was recorded here last. Until that is decided
 * about, nothing takes its place.
 */
@Injectable()
export class Keeping implements OnDestroy {
  /** New points may come. */
  isBegun = false;
  /** Somebody is back who may have gone on in another tab. */
  readonly back$ = new Subject<void>();
  private isOffered = false;
  /** Its owner has said what becomes of what was recorded here last. */
  private isSettled = false;
  /** What was recorded here last. */
  private recorded!: Promise<MapDiscoveryModel['Discovery']>;
  /** What its owner has already been asked about. */
  private known: CapturedPoint[] = [];
  private storing?: ReturnType<typeof setTimeout>;
  private storedAt = -STORE_EVERY;
  private trying?: ReturnType<typeof setTimeout>;
  /** Ends when other tabs may record this object. */
  private turn = new AbortController();
  private readonly life = new Subscription();

  private readonly session = inject(RemoteControlSession);
  private readonly discovery = inject(MapDiscovery);
  private readonly dialogs = inject(CaptureQuestions);
  private readonly position = inject(RobotPosition);
  private readonly warnings = inject(Warnings);
  private readonly zone = inject(NgZone);

  open(): void {
    const { life } = this;
    this.discovery.resetDiscovery();
    this.look();
    // Nobody knows whether there will be a later, and without a connection there soon is no robot to store it for.
    life.add(this.session.taken$.subscribe(() => this.store()));
    // The browser may keep the page for the way back, and with it whatever it holds.
    life.add(fromEvent(window, 'pagehide').subscribe(() => this.leave()));
    // A tab that somebody has forgotten keeps nobody from recording in another one.
    life.add(this.discovery.wantedElsewhere$.subscribe(() => document.hidden && this.leave()));
    const returns = merge(fromEvent(window, 'pageshow'), fromEvent(document, 'visibilitychange'));
    life.add(returns.subscribe(() => this.comeBack()));
  }

  private comeBack(): void {
    if (document.hidden || !this.turn.signal.aborted) return;
    this.look();
    this.back$.next();
  }

  ngOnDestroy(): void {
    this.leave();
    clearTimeout(this.trying);
    this.life.unsubscribe();
  }

  /** Looks for what was recorded here last, and keeps other tabs from recording it. */
  private look(): void {
    this.turn = new AbortController();
    this.isOffered = false;
    this.recorded = this.discovery.recorded(this.turn.signal);
  }

  /** Others may record it now. What is done here until somebody is back is stored then. */
  private leave(): void {
    this.store();
    this.isSettled = false;
    this.turn.abort();
  }

  /** Offers the points that were recorded here last. True when they are taken up. `name` is that of the object now. */
  async offer(name: string): Promise<boolean> {
    if (this.isOffered) return false;
    this.isOffered = true;
    const { signal } = this.turn;
    const { MapData } = this.discovery;
    const late = setTimeout(() => (this.isBegun = true), PATIENCE);
    const last = await this.recorded;
    clearTimeout(late);
    const own = MapData.Discovery.captureHistory.flatMap(({ data }) => data);
    const isNews = history.newsIn(last, [...own, ...this.known]).length > 0;
    const isWanted = isNews && (await this.isWanted(last.zoneName, name));
    if (signal.aborted) return false;
    this.isBegun = this.isSettled = true;
    this.known = history.pointsOf(last);
    if (isWanted) {
      history.goOn(last, MapData.Discovery);
      MapData.Discovery = last;
    }
    if (history.canUndo(MapData.Discovery)) this.keep();
    return isWanted;
  }

  private async isWanted(recordedAs: string, name: string): Promise<boolean> {
    // The number of an object that was deleted goes to the next one.
    const question = questions.recover(recordedAs === name ? '' : recordedAs);
    const answer = await this.dialogs.ask({ ...question, main: 'ok' }, ['cancel', 'ok']);
    if (answer !== null || this.life.closed) return answer === 'ok';
    // Another question was open: the next position asks again.
    await firstValueFrom(this.position.readings$);
    return this.isWanted(recordedAs, name);
  }

  keep(): void {
    const wait = this.storedAt + STORE_EVERY - performance.now();
    // Nothing on the screen changes with it.
    this.storing ??= this.zone.runOutsideAngular(() =>
      setTimeout(() => this.store(), Math.max(wait, STORE_AFTER)),
    );
  }

  /** Their owner has deleted all points. What was recorded here before, and not yet found, isn't meant. */
  forget(): void {
    if (this.isSettled) this.discovery.forgetRecorded();
  }

  /** At once, when anything has changed since the last time. */
  private store(): void {
    if (!this.storing) return;
    clearTimeout(this.storing);
    this.storing = undefined;
    this.storedAt = performance.now();
    if (this.isSettled) void this.discovery.MapModelSerialize();
    void this.warnIfLost();
  }

  private async warnIfLost(): Promise<void> {
    const { discovery, warnings, zone } = this;
    const { signal } = this.turn;
    const isKept = this.isSettled && (await discovery.isKept());
    // Nobody is there to read it, and who comes back stores it.
    if (signal.aborted && !this.life.closed) return;
    clearTimeout(this.trying);
    // An earlier visit may have told it.
    if (isKept) return warnings.end(TimeTrackerId.FAULTMESSAGEAPI, notKept(true), notKept(false));
    if (!this.life.closed) this.trying = setTimeout(() => this.warnIfLost(), TRY_AGAIN);
    if (!warnings.isDue(TimeTrackerId.FAULTMESSAGEAPI)) return;
    const message = notKept(discovery.isRecordedElsewhere);
    zone.run(() => warnings.tell(message, Severity.Error, 0));
  }
}

const notKept = (isRecordedElsewhere: boolean): string =>
  isRecordedElsewhere
    ? text(
        'robot.direct.link.discovery.elsewhere',
        'This object is being recorded in another window, too. Close it there: until then the points of this one are not kept.',
      )
    : text(
        'robot.direct.link.discovery.not.kept',
        "The points can't be kept on this phone: save before you leave",
      );
