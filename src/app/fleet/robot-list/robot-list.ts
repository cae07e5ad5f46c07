import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, effect, inject, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FleetDashboardService, FleetWorkerService, Session } from '@app/cloud';
import { ModalOpener } from '@app/controls';
import {
  AppBaseService,
  AppToolbarService,
  type BusMessage,
  ModalSharedService,
  NsBaseComponent,
  text,
  whileShown,
} from '@app/core';
import { AppContainerComponent } from '@app/frame';
import {
  ApplicationEnvironment,
  ClaimKeys,
  type FleetRobotItem,
  ModalKey,
  ToolbarIcon,
} from '@app/model';
import { TapDirective } from '@app/platform';
import { RobotDetailsComponent } from '../robot-details/robot-details';
import { WidgetSearchComponent } from '../search/widget-search';
import { RobotRows } from './robot-rows';

/**
 * The home screen. Who has one robot sees that robot; who has more sees them all and, on a tablet that lies, one of them
 * beside the list.
 */
@Component({
  selector: 'robot-list',
  imports: [
    AppContainerComponent,
    NgTemplateOutlet,
    RobotDetailsComponent,
    RobotRows,
    TapDirective,
    WidgetSearchComponent,
  ],
  templateUrl: './robot-list.html',
  styleUrl: './robot-list.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RobotListComponent extends NsBaseComponent {
  protected readonly fleet = inject(FleetDashboardService);
  private readonly session = inject(Session);
  private readonly toolbar = inject(AppToolbarService);
  private readonly opener = inject(ModalOpener);
  private readonly modals = inject(ModalSharedService);

  protected readonly text = text;
  protected readonly notFetched = 'global.messages.error.fetching.robots';
  protected readonly notLoaded = text(
    'fleet.messages.notLoaded',
    'Your robots have not been loaded.',
  );
  protected readonly view = whileShown(this.fleet.FilteredRobotsBS, FleetWorkerService.initValue);
  protected Loading = false;
  /** Somebody without a robot reads how to add one. */
  private isWelcoming = false;

  constructor() {
    super();
    effect(() => {
      // It comes again when the page does; and the download can bring more robots than there were, or fewer.
      this.view();
      untracked(() => {
        this.leaveLostRobot();
        this.setToolbar();
      });
    });
    // The article hides the page, where no effect runs meanwhile.
    this.fleet.FilteredRobotsBS.pipe(takeUntilDestroyed()).subscribe(() => {
      if (this.isWelcoming && this.AmountOfRobots)
        this.modals.closeModal(ModalKey.ArticleViewerComponent);
    });
  }

  protected get AmountOfRobots(): number {
    return this.ctx.sessionInfo.AmountOfRobots;
  }

  protected get isBesideDetails(): boolean {
    return this.isTablet && this.isLandscape;
  }

  override whenShown(): void {
    super.whenShown();
    if (!this.AmountOfRobots && this.verifyClaim(ClaimKeys.CanSeeAddFirstRobotMenu))
      void this.ShowWelcomeArticle();
  }

  override whenHidden(): void {
    super.whenHidden();
    this.modals.closeModal(ModalKey.ArticleViewerComponent);
  }

  override onBusMessage({ target, action }: BusMessage): void {
    if (target !== 'robots-list' || action !== 'reload') return;
    this.Loading = false;
    void this.onRefreshFleetData();
  }

  /** One that has left the fleet. Only here: who has its pages open goes on there. */
  private leaveLostRobot(): void {
    const { fleet } = this;
    if (fleet.SelectedRobot && !fleet.findInFleet(fleet.SelectedRobot.SerialNumber))
      fleet.setSelectedRobotId(null);
  }

  private setToolbar(): void {
    const { toolbar } = this;
    const hasFleet = this.AmountOfRobots > 1;
    toolbar.title.next(
      hasFleet ? text('menu.myFleet', 'My fleet') : text('menu.myRobot', 'My robot'),
    );
    toolbar.subtitle.next(null);
    toolbar.belowtitle.next(null);
    toolbar.setMainIcon(ToolbarIcon.menu);
    toolbar.setActionIcons([]);
    toolbar.setActionIcon(this.AmountOfRobots ? ToolbarIcon.notifications : null);
    toolbar.setAlarmsIcon(hasFleet ? ToolbarIcon.alarms : null);
  }

  onSelect({ SerialNumber }: FleetRobotItem): void {
    if (this.isBesideDetails) this.fleet.setSelectedRobotId(SerialNumber, true);
    else void this.rs.navigateToRobotDetails(SerialNumber);
  }

  /** A touch on the list puts the keyboard away. */
  protected onTouch(): void {
    AppBaseService.message.next({ target: 'app-container', action: 'dismiss' });
  }

  /** Downloads the fleet only when there is none. */
  async onRefreshFleetData(force = false): Promise<void> {
    if (this.Loading) return;
    this.Loading = true;
    try {
      // The pages of robots stay closed until the session has its fleet.
      if (this.ctx.IsFullyLoaded) await this.fleet.GetAllFleetMobileData(force);
      else await this.session.loadRobots();
    } catch {
      this.logger.error(this.fleet.failure, 'RobotListComponent GetAllFleetMobileData ERROR');
      // A session that ended meanwhile has led to the login page.
      if (this.ctx.sessionInfo.HasToken) this.toast.FailureAs(this.fleet.failure, this.notFetched);
    } finally {
      this.Loading = false;
    }
  }

  AddFirstRobot(): void {
    void this.rs.navigateToRoute('robot-activation');
  }

  async ShowWelcomeArticle(): Promise<void> {
    const ok = text('global.messages.modal.buttons.ok', 'Ok');
    const { Name } = ApplicationEnvironment;
    this.isWelcoming = true;
    const label = await this.opener.openArticle(
      {
        articleId: 'NewUserHelp2',
        title: text('global.messages.user.welcome', 'Welcome to {0}', Name),
        actions: [ok],
      },
      { fullscreen: true },
    );
    this.isWelcoming = false;
    if (label === ok) this.AddFirstRobot();
  }
}
