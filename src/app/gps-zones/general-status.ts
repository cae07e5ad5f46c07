/*
 * Asks the robot for its general status every half second while shown to a user with the RD role,
 * and shows its tasks as text. The timer sends the requests and a separate subscription takes the
 * answers; a flag shared by both keeps a second request from going out before the first is
 * answered. Each status with a Stack renews the text and is passed on to the host.
 */
import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  inject,
  Input,
  Output,
} from '@angular/core';
import { Subscription, timer } from 'rxjs';
import { NsBaseComponent } from '@app/core';
import { type GeneralStatus, MqttRobotService, type RobotTask } from '@app/robot-link';
import { linesOf, matchesIn } from './tasks';

/** What the robot is busy with, for those who look for faults. Its host hears of the tasks that it has named. */
@Component({
  selector: 'robot-general-status',
  template: '{{ CurrentLine }}',
  styles: `
    :host(:not(:empty)) {
      flex: none;
      padding: 12px;
      font-size: var(--text-s);
      color: var(--text-soft);
      white-space: pre-wrap;
      overflow-wrap: anywhere;
      pointer-events: none;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RobotGeneralStatusComponent extends NsBaseComponent {
  @Input() EmitEventBasedOn: string[] = [];
  /** Whether a task has to hold one of the texts in its name, or all of them. */
  @Input() MatchMode = 'OR';
  /**
   * The argument true makes this and Requesting deliver asynchronously. StatusEvent delivers at
   * once, so its listeners run first although it is emitted last.
   */
  @Output() readonly StatusChange = new EventEmitter<GeneralStatus>(true);
  @Output() readonly Requesting = new EventEmitter<boolean>(true);
  @Output() readonly StatusEvent = new EventEmitter<string[]>();

  GeneralStatus: GeneralStatus | null = null;
  Stack: RobotTask | null = null;
  CurrentLine = '';
  readonly RefreshStatusDelay = 500;

  private requestingGeneralStatus = false;
  private polling = Subscription.EMPTY;
  private readonly link = inject(MqttRobotService);

  override whenShown(): void {
    super.whenShown();
    if (this.ctx.sessionInfo.hasRole('RD')) this.setSubscriptions();
  }

  override whenHidden(): void {
    this.polling.unsubscribe();
    super.whenHidden();
  }

  private setSubscriptions(): void {
    // Showing the component again must not leave two timers running.
    this.polling.unsubscribe();
    // With an answer that takes 1200 ms, the request goes out at 500, the ticks at 1000 and 1500
    // are skipped, and the next request follows at 2000.
    this.polling = timer(this.RefreshStatusDelay, this.RefreshStatusDelay).subscribe(() => {
      // Without a link the flag stays down, so asking goes on at the first tick after the link is
      // back.
      if (this.requestingGeneralStatus || !this.link.getConnected()) return;
      this.requestingGeneralStatus = true;
      this.link.robotStatusInfos();
      this.Requesting.emit(true);
    });
    // Added to the timer's subscription, so that one unsubscribe ends both.
    this.polling.add(
      this.link.robotStatusInfos().subscribe((status) => this.onGeneralStatusChange(status)),
    );
  }

  private onGeneralStatusChange(status: GeneralStatus | null): void {
    if (!status) return;
    this.GeneralStatus = status;
    // Without a Stack the former text stays and no output is emitted.
    if (!status.Stack) return;
    this.Stack = status.Stack;
    this.StatusChange.emit(status);
    this.requestingGeneralStatus = false;
    this.Requesting.emit(false);
    this.CurrentLine = linesOf(status.Stack);
    this.StatusEvent.emit(matchesIn(status.Stack, this.EmitEventBasedOn, this.MatchMode));
  }
}
