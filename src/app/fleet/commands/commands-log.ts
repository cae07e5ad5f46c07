/*
 * Shows a robot's latest commands in a modal and lets a waiting one be withdrawn. Opening,
 * refreshing and withdrawing all end in load, which allows one request at a time and keeps
 * isLoading, failure and LastActions in step. The entries become rows through toShownAction.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { catchError, finalize, type Observable, of, switchMap } from 'rxjs';
import { type RobotActionLogEntry, RobotActionsService } from '@app/cloud';
import { AppToolbarComponent, DateTimeComponent, ModalComponent } from '@app/controls';
import { canReachRobot, NetworkDown, noticeText, text } from '@app/core';
import { ClaimKeys, type FleetRobotItem, ModalKey, ToolbarActions } from '@app/model';
import { pictureUrl, TapDirective } from '@app/platform';
import { IonContent, IonRefresher, IonRefresherContent } from '@app/platform/ionic';
import { type ShownAction, toShownAction } from './last-actions';

/** The last commands of a robot: by whom, when, and what became of them. One that still waits can be withdrawn. */
@Component({
  selector: 'commands-log',
  imports: [
    AppToolbarComponent,
    DateTimeComponent,
    IonContent,
    IonRefresher,
    IonRefresherContent,
    TapDirective,
  ],
  templateUrl: './commands-log.html',
  styleUrls: ['../../controls/pane.scss', './commands-log.scss'],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class CommandsLogComponent extends ModalComponent<{ selected: FleetRobotItem }> {
  protected readonly key = ModalKey.CommandsLogComponent;

  readonly Robot = this.context!.selected;
  LastActions: ShownAction[] = [];

  protected isLoading = false;
  /** Why there is nothing to see. */
  protected failure: unknown = null;
  protected readonly text = text;
  protected readonly noticeText = noticeText;
  protected readonly picture = pictureUrl;
  private readonly actions = inject(RobotActionsService);

  /**
   * Withdrawing is open to users of the robot's own entity and, for other robots, to those who
   * hold the admin menu claim.
   */
  protected get canWithdraw(): boolean {
    return this.Robot.IsInCurrentUserEntity || this.verifyClaim(ClaimKeys.CanSeeAdminMenu);
  }

  override whenShown(): void {
    super.whenShown();
    this.GetLastActions();
  }

  GetLastActions(): void {
    this.load(this.readActions());
  }

  /** Fails when the robot has just picked the command up. Either way the list then tells how it stands. */
  CancelAction({ Id }: ShownAction): void {
    // An error is logged, shown and turned into null, so the stream goes on and the list is still
    // read afterwards.
    const withdraw = this.actions.CancelAction(Id).pipe(
      catchError((error: object) => {
        this.logger.error(error, 'CommandsLogComponent CancelAction');
        this.toast.Failure(error);
        return of(null);
      }),
    );
    // The list is requested inside switchMap, thus only after the withdrawal has been answered.
    // Asked for earlier, it could still show the command as waiting.
    this.load(withdraw.pipe(switchMap(() => this.readActions())));
  }

  override setIconActions(action: ToolbarActions): void {
    if (action === ToolbarActions.Refresh) this.GetLastActions();
    else super.setIconActions(action);
  }

  private readActions() {
    return this.actions.GetLastActions(this.Robot.SerialNumber);
  }

  private load(answer: Observable<RobotActionLogEntry[]>): void {
    // While a request runs, a further one is dropped, not queued. This goes for a refresh and for
    // a withdrawal alike, as the stream passed in is then not subscribed to.
    if (this.isLoading) return;
    // Also clears the failure of the last attempt. Without a connection the rows already loaded
    // are left alone.
    this.failure = canReachRobot(this) ? null : new NetworkDown();
    if (this.failure) return;
    this.isLoading = true;
    // finalize runs after success and after an error, so isLoading cannot stay set once the
    // request has ended.
    answer.pipe(finalize(() => (this.isLoading = false))).subscribe({
      next: (entries) => {
        // An answer that is no list counts as a lost network, and unlike an error it empties the
        // rows.
        if (!Array.isArray(entries)) this.failure = new NetworkDown();
        this.LastActions = this.failure ? [] : entries.map(toShownAction);
      },
      error: (error: object) => {
        this.logger.error(error, 'CommandsLogComponent GetLastActions');
        this.failure = error;
        // The rows stay, and would pass for how the commands stand now.
        if (this.LastActions.length) this.toast.Failure(error);
      },
    });
  }
}
