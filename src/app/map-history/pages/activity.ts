/*
 * Loads a robot's cycles for a range of days and hands them to the chart and to
 * `RobotDetailsService`. Each choice of days goes through `GetCyclesValues`, which remembers it in
 * `chosen` and marks it as wanted before it asks. `days`, `range` and `isKnown` change together,
 * once an answer has been made sense of. Hiding the page cuts a running request off but leaves it
 * wanted, so showing the page or regaining the connection asks again. The alarms of a day, the
 * table of events and the details of a cycle are opened from here.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import {
  BotDataService,
  type DayData,
  FleetDashboardService,
  RobotDetailsService,
} from '@app/cloud';
import { AppToolbarComponent, CustomActivityIndicatorComponent, ModalOpener } from '@app/controls';
import { FeaturesProfilesPipe, isOnline, NsBaseComponent, text, zonedDate } from '@app/core';
import {
  DateTimeUtils,
  Features,
  type FleetRobotItem,
  ModalKey,
  RoleId,
  ToolbarActions,
  ToolbarIcon,
} from '@app/model';
import { TapDirective } from '@app/platform';
import { daysOf, type RobotCycle } from '../chart/days';
import { HistoryGraphComponent } from '../chart/history-graph';
import { DayRange } from '../day-range';
import { LatestRequests } from '../latest-requests';
import { dayFormat } from '../moment-format';
import type { CyclesEventsListContext } from './events';
import { NothingHere } from './nothing-here';

/** What a robot has done in some days, and the ways from there to single cycles, alarms and events. */
@Component({
  selector: 'cycles',
  imports: [
    AppToolbarComponent,
    CustomActivityIndicatorComponent,
    HistoryGraphComponent,
    NothingHere,
    TapDirective,
  ],
  templateUrl: './activity.html',
  styleUrl: './activity.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class CyclesComponent extends NsBaseComponent {
  private readonly robotData = inject(BotDataService);
  private readonly details = inject(RobotDetailsService);
  private readonly profiles = inject(FeaturesProfilesPipe);
  private readonly opener = inject(ModalOpener);

  protected readonly text = text;
  protected readonly zonedDate = zonedDate;
  protected readonly dayFormat = dayFormat;
  protected readonly robot: FleetRobotItem | null = inject(FleetDashboardService).getRobotItem(
    inject(ActivatedRoute).snapshot.paramMap.get('serial'),
  );
  /** Of the days on show. */
  protected range = DayRange.since(7);
  /** Chosen last; its days may not have come yet. */
  private chosen = this.range;
  /**
   * Counted once from the first range, so later choices don't move it. For a page opened on 27
   * March that range starts on the 20th, and the limit is 20 December with the role, 20 February
   * without.
   */
  private readonly minDateFrom = this.range.from.subtract(
    this.ctx.sessionInfo.hasRole(RoleId[RoleId.RD]) ? 3 : 1,
    'month',
  );

  protected days: DayData[] = [];
  /** The cloud has answered: without days there were no cycles. */
  protected isKnown = false;
  private readonly requests = new LatestRequests<'cycles'>((_kind, error) => this.fail(error));

  protected get IsLoading(): boolean {
    return this.requests.isAsking('cycles');
  }
  protected get CanDrawCycle(): boolean {
    return this.profiles.transform(this.robot?.DataProfile, Features.RobotCyclesMap);
  }
  protected readonly refreshIcon = [ToolbarIcon.refresh];

  constructor() {
    super();
    this.ctx.sessionInfo.LastGraphType = 'History';
    // The pages above this one read the days: covered, it keeps them.
    inject(DestroyRef).onDestroy(() => this.details.forget(this));
    // Nothing is asked for yet: `askAgain` makes the first request from `whenShown`, or once there
    // is a connection.
    this.requests.want('cycles', () => this.GetCyclesValues());
  }

  override whenShown(): void {
    super.whenShown();
    // An answer has ended the wish, so coming back from a covering page leaves the loaded days
    // alone. Only what was cut off, has failed or was never asked for is requested here.
    this.requests.askAgain('cycles');
  }

  /** An answer that came now would change the days under the page that covers this one. */
  override whenHidden(): void {
    super.whenHidden();
    this.requests.end();
  }

  override onConnectivityChange(): void {
    if (this.ctx.ConnectivityIsEnabled) this.requests.askAgain('cycles');
  }

  override onBackPressed(): void {
    this.rs.backToPreviousPage();
  }

  protected setIconActions(action: ToolbarActions): void {
    if (action === ToolbarActions.GoBack || action === ToolbarActions.Close)
      this.rs.backToPreviousPage();
    if (action === ToolbarActions.Refresh) this.GetCyclesValues();
    if (action === ToolbarActions.ToggleLeftMenu) void this.openCyclesEventsModal();
  }

  /** Another range is taken over with its days, so what stands above them is always theirs. */
  protected GetCyclesValues(chosen = this.chosen): void {
    const { robot } = this;
    if (!robot) return;
    // Both this and the wish come before the check for a connection: a choice made offline is kept
    // and asked for later. The callback passes no range, so it uses whatever is in `chosen` by
    // then.
    this.chosen = chosen;
    this.requests.want('cycles', () => this.GetCyclesValues());
    if (!isOnline(this)) return;
    const range = chosen.now;
    const { Timezone } = this.ctx.sessionInfo;
    // `range` holds the days to show, `from` and `to` those to ask for. They differ when the
    // session's time zone and the device have different offsets at either end.
    const { from, to } = range.readAt((date) =>
      DateTimeUtils.GetTimezoneOffsetInMinutes(Timezone, date),
    );
    // The cloud leaves the last day out.
    const end = to.add(1, 'day');
    // For 20 to 27 March the request runs from the 20th to the 28th if the clocks agree, otherwise
    // from the 19th to the 29th.
    const request = this.robotData.GetCycles<RobotCycle>(robot.SerialNumber, from, end);
    this.requests.ask('cycles', request, (cycles) => {
      const complain = (reason: string) => this.logger.error(reason, 'NS CyclesComponent');
      // Anything but a list counts as an empty one, not as a failure.
      const known = Array.isArray(cycles) ? cycles : [];
      // The bounds are those of the days on show, not the wider ones asked for. Should this throw,
      // nothing has been assigned yet: the old days stay with their old range, and `fail` is told.
      this.days = daysOf(known, robot, range.from, range.to, complain);
      this.details.show(this.days, this);
      this.range = range;
      this.isKnown = true;
    });
  }

  private fail(error: unknown): void {
    this.logger.error(error, 'NS CyclesComponent GetCycles');
    // Who has been logged out knows it.
    if (this.ctx.sessionInfo.HasToken) this.toast.FailureOf('RobotData/Cycles', error);
  }

  protected async onOpenDateSelectorModal(): Promise<void> {
    // The selector opens with the days on show, even if others have been chosen whose answer
    // hasn't come.
    const { minDateFrom, range: shown } = this;
    const { to: maxDateTo } = DayRange.since(0);
    const range = await this.opener.openDaySelector(
      { minDateFrom, dateFrom: shown.from, dateTo: shown.to, maxDateTo },
      { fullscreen: !this.isTablet },
    );
    // Without both ends nothing changes. The new range notes on creation whether it ends today,
    // and so whether it will move on.
    if (range?.start && range.end) this.GetCyclesValues(new DayRange(range.start, range.end));
  }

  private async openCyclesEventsModal(): Promise<void> {
    const { robot, range } = this;
    if (!robot || !this.CanDrawCycle) return;
    // The range goes over as it is on show; the table takes its `now` itself with each request.
    const context: CyclesEventsListContext = { serial: robot.SerialNumber, range };
    await this.opener.open(
      ModalKey.CyclesEventsListComponent,
      () => import('./events').then((m) => m.CyclesEventsListComponent),
      { context, fullscreen: true },
    );
  }

  protected async onOpenAlarmDetailsModal(day: DayData): Promise<void> {
    const id = await this.opener.open<number>(
      ModalKey.HistoryAlarmsListComponent,
      () => import('./day-alarms').then((m) => m.HistoryAlarmsListComponent),
      { context: { day }, fullscreen: !(this.isTablet && this.isLandscape) },
    );
    // Compared with null, so that a cycle with the id 0 would open as well.
    if (id !== null) this.onOpenCycleDetails(id);
  }

  protected onOpenCycleDetails(id: number): void {
    if (this.robot) void this.rs.navigateToRobotCycleDetails(this.robot.SerialNumber, id);
  }
}
