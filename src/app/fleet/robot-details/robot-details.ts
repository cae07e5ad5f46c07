import { ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { Subscription } from 'rxjs';
import { FleetDashboardService } from '@app/cloud';
import { BatteryComponent, StatusChipsComponent } from '@app/controls';
import { AppToolbarService, FeaturesProfilesPipe, NsBaseComponent, text } from '@app/core';
import { AppToolbarComponent } from '@app/frame';
import { type FleetRobotItem, ToolbarActions, ToolbarIcon, UpdateMode } from '@app/model';
import { pictureUrl } from '@app/platform';
import { CutOff } from '../widgets/cut-off';
import { WidgetRobotOnlineComponent } from '../widgets/widget-robot-online';

const ASK_AFTER = 500;

/** One robot: as a page, beside the list, or as the home screen of who has no other. */
@Component({
  selector: 'robot-details',
  imports: [
    AppToolbarComponent,
    BatteryComponent,
    CutOff,
    FeaturesProfilesPipe,
    StatusChipsComponent,
    WidgetRobotOnlineComponent,
  ],
  templateUrl: './robot-details.html',
  styleUrl: './robot-details.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RobotDetailsComponent extends NsBaseComponent {
  /** The robot that is selected in the list beside it. */
  @Input() IsMasterDetailMode = false;

  protected robot: FleetRobotItem | null = null;
  protected readonly picture = pictureUrl;
  protected readonly text = text;
  protected readonly fleet = inject(FleetDashboardService);
  private readonly toolbar = inject(AppToolbarService);
  private readonly serial = inject(ActivatedRoute).snapshot.paramMap.get('serial');
  private robots = Subscription.EMPTY;
  private question?: ReturnType<typeof setTimeout>;

  protected get isAlone(): boolean {
    return this.ctx.sessionInfo.AmountOfRobots === 1;
  }

  override ngOnInit(): void {
    super.ngOnInit();
    const { fleet } = this;
    this.robots.unsubscribe();
    if (this.isAlone) {
      this.toolbar.setActionIcon(ToolbarIcon.notifications);
      this.robots = fleet.FilteredRobotsBS.subscribe(() => {
        // A second robot has come: the list takes over.
        if (this.isAlone) this.show(fleet.getMyFirstRobot());
      });
    } else {
      if (this.serial) fleet.setSelectedRobotId(this.serial);
      this.robots = fleet.SelectedRobotBS.subscribe((robot) => this.show(robot));
    }
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    this.robots.unsubscribe();
    clearTimeout(this.question);
  }

  override onBackPressed(url: string): void {
    if (url.includes('/robot/')) void this.rs.backToPreviousPage();
  }

  protected onToolbar(action: ToolbarActions): void {
    if (action === ToolbarActions.GoBack) void this.rs.backToPreviousPage();
  }

  private show(robot: FleetRobotItem | null): void {
    const { fleet } = this;
    this.robot = robot;
    clearTimeout(this.question);
    fleet.startRobotStatusTimer();
    fleet.currentUpdateMode = this.IsMasterDetailMode ? UpdateMode.VISIBLE : UpdateMode.SELECTED;
    if (!robot) return;
    if (this.isAlone) {
      if (fleet.SelectedRobot !== robot) fleet.setSelectedRobotId(robot.SerialNumber);
      this.toolbar.subtitle.next(robot.CleanedName);
    }
    const ask = () => fleet.GetRobotsLastStatuses([robot.SerialNumber]);
    this.question = setTimeout(ask, ASK_AFTER);
  }
}
