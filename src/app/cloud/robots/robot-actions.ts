import { inject, Injectable } from '@angular/core';
import {
  catchError,
  concat,
  defer,
  EMPTY,
  exhaustMap,
  filter,
  finalize,
  map,
  merge,
  type Observable,
  of,
  ReplaySubject,
  retry,
  startWith,
  Subject,
  Subscription,
  switchMap,
  take,
  takeUntil,
  takeWhile,
  tap,
  throwIfEmpty,
  timeout,
  timer,
} from 'rxjs';
import { FeaturesProfilesPipe, Unanswered } from '@app/core';
import { Check, Features, type FleetRobotItem, HttpStatusCode, ServiceNames } from '@app/model';
import { BaseService } from '../http/base-service';
import { HttpBaseService } from '../http/http-base';
import {
  hasEnded,
  modeOf,
  type RobotActionLogEntry,
  type RobotCommand,
  type RobotCurrentAction,
  type RobotMode,
} from './robot-command';
import { Dropped, RobotCommands } from './robot-commands';

const { RobotAction } = ServiceNames;

/** How long a command waits for the answer to the one before. */
const PATIENCE = 5000;

/** How often it is asked about where no bar tells of it, half an hour in all: a lost robot never answers. */
const QUESTIONS = 360;

export interface SetModeOptions {
  /** Serial number. */
  RobotId: string;
  Mode: RobotMode;
}

/** Sends commands to the robots, in the order in which they are given, to their end, and follows all of one robot. */
@Injectable({ providedIn: 'root' })
export class RobotActionsService extends BaseService {
  readonly REFRESH_INTERVAL = 5000;

  private readonly features = inject(FeaturesProfilesPipe);
  private readonly commands = inject(RobotCommands);
  /** The number of the command before, sent for while somebody is asked whether to give another. */
  private readonly ahead = new Map<string, Observable<number | null>>();
  /** A robot has got another command, or its bar asks from now on: older questions count no more. */
  private readonly anew = new Subject<void>();
  private readonly signedOut = this.context.sessionInfo.TokenChanges.pipe(
    filter((token) => !token),
  );
  private robot: FleetRobotItem | null = null;
  private polling = Subscription.EMPTY;

  /** Somebody is about to command a robot: what has to be known then is there when he has decided. */
  askAhead(serial: string): void {
    const answer = new ReplaySubject<number | null>(1);
    this.lastNumber(serial).subscribe(answer);
    this.ahead.set(serial, answer);
  }

  /** What becomes of it is told here, wherever its sender is by then. */
  SetMode(serial: string, Mode: RobotMode): Observable<unknown> {
    const previous = this.commands.of(serial);
    const command = this.commands.give(serial, Mode);
    this.anew.next();
    const options: SetModeOptions = { RobotId: serial, Mode };
    const givenAt = Date.now();
    return this.turnOf(command, previous).pipe(
      switchMap(() => {
        // The phone has slept meanwhile, perhaps for hours: nobody expects the robot to start now.
        if (Date.now() - givenAt > 2 * PATIENCE) throw new Dropped();
        // Somebody has left for a robot on site: the request is dropped, not what the robot does about it.
        return this.Post(RobotAction, ['SetMode'], options).pipe(
          throwIfEmpty(() => new Unanswered()),
        );
      }),
      catchError((failure: { status?: number }) => {
        // The session has ended for good: otherwise the command would have been sent again.
        throw failure.status === HttpStatusCode.Unauthorized ? new Dropped() : failure;
      }),
      tap({ error: (failure) => this.commands.fail(command, failure) }),
      finalize(() => {
        // The cloud reports another one from now on.
        this.ahead.delete(serial);
        command.answer();
        this.hearEnd(command);
      }),
    );
  }

  /**
   * One after the other. A robot that is to stop doesn't wait for long, though: then the one before may still overtake
   * this one, and the robot's log has to tell which of them it follows.
   */
  private turnOf(command: RobotCommand, previous: RobotCommand | null): Observable<unknown> {
    const { SerialNumber: serial } = command;
    const number = defer(() => this.ahead.get(serial) ?? this.lastNumber(serial));
    return concat(previous?.answered ?? EMPTY, number).pipe(
      tap((before) => {
        command.before = before;
        command.isOvertaking = !!previous?.isInDoubt;
      }),
      timeout({
        first: PATIENCE,
        with: () => {
          command.before = previous?.lastNumber ?? null;
          command.isOvertaking = !!previous;
          return of(null);
        },
      }),
      takeUntil(merge(HttpBaseService.cancelled, this.signedOut)),
      throwIfEmpty(() => new Dropped()),
    );
  }

  /** Null when the cloud doesn't tell. */
  private lastNumber(serial: string): Observable<number | null> {
    return this.current(serial).pipe(
      map((action) => action?.ActionId ?? null),
      catchError(() => of(null)),
    );
  }

  readonly GetLastActions = (serial: string) =>
    this.Get<RobotActionLogEntry[]>(RobotAction, ['GetLastActions', serial]);
  readonly CancelAction = (id: number) => this.Delete(RobotAction, [id]);

  GetCurrentAction(robot: FleetRobotItem): Observable<RobotCurrentAction | null> {
    const { SerialNumber, IsOnline } = robot;
    return SerialNumber && IsOnline ? this.current(SerialNumber) : of(null);
  }

  private current(serial: string): Observable<RobotCurrentAction | null> {
    return this.Get(RobotAction, [serial, 'current']);
  }

  // What becomes of them

  /** Null for none any more. */
  setActionTimerFor(robot: FleetRobotItem | null): void {
    this.stopActionTimer();
    this.robot = robot;
    this.commands.shown = robot?.SerialNumber ?? null;
    this.startActionTimer();
  }

  /**
   * Does nothing for a robot that takes no commands, or when nobody would hear of them. One that is offline is asked
   * about once it is back; but the cloud alone tells the end of a command that it hasn't fetched.
   */
  startActionTimer(): void {
    const { robot } = this;
    if (!this.polling.closed || !robot || !this.commands.changes.observed) return;
    if (!this.features.transform(robot.DataProfile, Features.RobotActions)) return;

    const { SerialNumber: serial } = robot;
    const ask = () =>
      this.follow(
        serial,
        this.commands.isBusy(serial) ? this.current(serial) : this.GetCurrentAction(robot),
      );
    const reports = () =>
      timer(this.REFRESH_INTERVAL, this.REFRESH_INTERVAL).pipe(
        // A slow answer is waited for: on a bad line, asking anew each time would never get one.
        exhaustMap(ask),
        retry(),
      );
    this.anew.next();
    this.polling = this.anew
      .pipe(
        startWith(undefined),
        // Until then the cloud still reports the one before.
        switchMap(() =>
          concat(this.commands.of(serial)?.answered ?? EMPTY, this.eachSession(reports)),
        ),
      )
      .subscribe();
  }

  stopActionTimer(): void {
    this.polling.unsubscribe();
  }

  /** The bar asks only while it is on screen: whoever has gone on hears of a failure where he is. */
  private hearEnd(command: RobotCommand): void {
    const { SerialNumber: serial } = command;
    const { context } = this;
    const isUnderWay = () => this.commands.of(serial) === command && !hasEnded(command);
    const hasBar = () => !this.polling.closed && this.robot?.SerialNumber === serial;
    const hasCloud = () => context.ConnectivityIsEnabled && !context.sessionInfo.IsRobotAccess;
    timer(this.REFRESH_INTERVAL, this.REFRESH_INTERVAL)
      .pipe(
        takeWhile(isUnderWay),
        filter(() => !hasBar() && hasCloud()),
        take(QUESTIONS),
        exhaustMap(() =>
          this.follow(serial, this.current(serial)).pipe(
            takeUntil(this.anew),
            catchError(() => EMPTY),
          ),
        ),
        takeUntil(this.signedOut),
      )
      .subscribe();
  }

  private follow(
    serial: string,
    answer: Observable<RobotCurrentAction | null>,
  ): Observable<unknown> {
    return answer.pipe(
      tap((action) => {
        if (!action && this.context.ConnectivityIsEnabled) this.commands.hearNone(serial);
      }),
      // Offline, the device answers with an empty record.
      filter((action): action is RobotCurrentAction => Check.IsNumber(action?.Status)),
      switchMap((action) => this.hear({ ...action, SerialNumber: serial })),
    );
  }

  private hear(report: RobotCurrentAction): Observable<unknown> {
    const { SerialNumber, ActionId } = report;
    // A question may stay open for long, and a colleague give a command meanwhile.
    if (this.ahead.has(SerialNumber)) this.ahead.set(SerialNumber, of(ActionId));
    if (this.commands.hear(report)) return EMPTY;
    return this.GetLastActions(SerialNumber).pipe(
      map((entries) => entries.find(({ Id }) => Id === ActionId)),
      map((entry) => (entry ? modeOf(entry) : '')),
      catchError(() => of('')),
      tap((mode) => this.commands.hearNew(report, mode)),
    );
  }
}
