import { inject, Injectable } from '@angular/core';
import {
  BehaviorSubject,
  defer,
  exhaustMap,
  filter,
  finalize,
  NEVER,
  type Observable,
  of,
  retry,
  Subject,
  Subscription,
  switchMap,
  tap,
  throwIfEmpty,
  timer,
} from 'rxjs';
import { failureText, FeaturesProfilesPipe, Unanswered } from '@app/core';
import { Check, Features, type FleetRobotItem, ServiceNames } from '@app/model';
import { BaseService } from '../http/base';

const { RobotAction } = ServiceNames;

/** How far a command has come. */
export enum ActionStatus {
  None = 0,
  Pending = 1,
  PickupTimeout = 2,
  Cancelled = 3,
  Sending = 4,
  Done = 5,
  Error = 6,
  Refused = 7,
}

export type RobotMode = 'work' | 'chargeAndStay' | 'chargeAndWork' | 'unload';

export interface SetModeOptions {
  /** Serial number. */
  RobotId: string;
  Mode: RobotMode;
}

export interface RobotCurrentAction {
  SerialNumber: string;
  /** -1 while the cloud has not numbered the command yet. */
  ActionId: number;
  Status: ActionStatus;
  /** A translation key or a text. */
  Message?: string | null;
}

/** Sends commands to the robots and follows what becomes of them, one robot at a time. */
@Injectable({ providedIn: 'root' })
export class RobotActionsService extends BaseService {
  readonly REFRESH_INTERVAL = 5000;

  /** A command that has just been sent, or could not be. */
  readonly ActionAdded$ = new Subject<RobotCurrentAction>();
  /** Serial numbers of the robots whose last command could not be sent, for who was away when that was announced. */
  readonly unsent = new Set<string>();
  /** The last command of the followed robot, again and again. It goes on being reported after its end. */
  readonly CurrentRobotAction = new Subject<RobotCurrentAction>();

  private readonly features = inject(FeaturesProfilesPipe);
  /** While a command is on its way the cloud would still report the one before. */
  private readonly sending = new BehaviorSubject(0);
  private robot: FleetRobotItem | null = null;
  private polling = Subscription.EMPTY;

  SetMode(serial: string, Mode: RobotMode): Observable<unknown> {
    const announce = (Status: ActionStatus, Message?: string) =>
      this.ActionAdded$.next({ SerialNumber: serial, ActionId: -1, Status, Message });
    this.unsent.delete(serial);
    announce(ActionStatus.None);
    const options: SetModeOptions = { RobotId: serial, Mode };
    return defer(() => {
      this.sending.next(this.sending.value + 1);
      return this.Post(RobotAction, ['SetMode'], options);
    }).pipe(
      // Somebody has left for a robot on site: the request is dropped, not what the robot does about it.
      throwIfEmpty(() => new Unanswered()),
      tap({
        error: (failure) => {
          this.unsent.add(serial);
          announce(ActionStatus.Error, failureText(failure));
        },
      }),
      finalize(() => this.sending.next(this.sending.value - 1)),
    );
  }

  readonly GetLastActions = <T>(serial: string) =>
    this.Get<T[]>(RobotAction, ['GetLastActions', serial]);
  readonly CancelAction = (id: number) => this.Delete(RobotAction, [id]);

  GetCurrentAction(robot: FleetRobotItem): Observable<RobotCurrentAction | null> {
    const { SerialNumber, IsOnline } = robot;
    return SerialNumber && IsOnline
      ? this.Get<RobotCurrentAction>(RobotAction, [SerialNumber, 'current'])
      : of(null);
  }

  /** Null for none any more. */
  setActionTimerFor(robot: FleetRobotItem | null): void {
    this.stopActionTimer();
    this.robot = robot;
    this.startActionTimer();
  }

  /**
   * Does nothing for a robot that takes no commands, or when nobody would hear of them. One that is offline is asked
   * about once it is back.
   */
  startActionTimer(): void {
    const { robot } = this;
    if (!this.polling.closed || !robot || !this.CurrentRobotAction.observed) return;
    if (!this.features.transform(robot.DataProfile, Features.RobotActions)) return;

    const answers = () =>
      timer(this.REFRESH_INTERVAL, this.REFRESH_INTERVAL).pipe(
        // A slow answer is waited for: on a bad line, asking anew each time would never get one.
        exhaustMap(() => this.GetCurrentAction(robot)),
        retry(),
      );
    this.polling = this.sending
      .pipe(
        switchMap((onTheirWay) => (onTheirWay ? NEVER : this.eachSession(answers))),
        // Offline, the device answers with an empty record.
        filter((action): action is RobotCurrentAction => Check.IsNumber(action?.Status)),
      )
      .subscribe((action) =>
        this.CurrentRobotAction.next({ ...action, SerialNumber: robot.SerialNumber }),
      );
  }

  stopActionTimer(): void {
    this.polling.unsubscribe();
  }
}
