/*
 * Puts the toolbar above the week editor and gives the editor its context. When the page is shown,
 * the right to edit is read first, then `init` derives the titles and the menu from the context;
 * without one, no editor is drawn. 'Remove All' goes out over the subject on `RobotConfigService`,
 * not through an input. The toolbar's arrow and the back key both end in `goBack`.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { RobotConfigService, type SchedulerContext } from '@app/cloud';
import { AppToolbarComponent } from '@app/controls';
import { NsBaseComponent, text } from '@app/core';
import { ClaimKeys, SchedulerMenuAction, ToolbarActions, ToolbarIcon } from '@app/model';
import { SchedulerComponent } from './scheduler';

/** The page of the week schedule. The configurator says which robot and which area, and holds the document. */
@Component({
  selector: 'robot-scheduler',
  imports: [AppToolbarComponent, SchedulerComponent],
  template: `
    <app-toolbar
      id="Scheduler"
      [isLocal]="true"
      [PageTitle]="PageTitle"
      [BelowTitle]="BelowTitle"
      [currentMainIcon]="ToolbarIcon.arrow_back"
      [currentActionIcon]="lock"
      [menuItems]="OverflowMenuItems"
      (NavigationIconEvent)="setIconActions($event)"
      (OverflowMenuEvent)="onOverflowMenuSelected($event)"
    />
    @if (scheduleCtx; as context) {
      <scheduler [Context]="context" />
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      background: var(--card);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RobotSchedulerComponent extends NsBaseComponent {
  /** Bound once: the editor changes the toolbar's own. */
  protected readonly lock = ToolbarIcon.lock;
  protected PageTitle = '';
  protected BelowTitle = '';
  protected OverflowMenuItems: string[] = [];
  /**
   * Null keeps the editor out of the template.
   */
  protected scheduleCtx: SchedulerContext | null = null;
  protected EditMode = false;

  private isLeaving = false;

  override whenShown(): void {
    super.whenShown();
    // Before `init`, which builds the menu from it.
    this.EditMode = this.verifyClaim(ClaimKeys.CanEditMobileConfigurator);
    this.init();
  }

  private init(): void {
    // Once: when the page is shown again, it may be another robot's.
    this.scheduleCtx ??= RobotConfigService.CurrentSchedulerContext;
    // Titles and menu stay empty then, for there is no robot to name.
    if (!this.scheduleCtx) {
      this.logger.error('ConfiguratorSchedulerComponent scheduleCtx is null!');
      return;
    }
    // An id of null means the schedule of the whole robot.
    const { ConfigData, Robot, SelectedParcelId: id } = this.scheduleCtx;
    // The id may belong to a parcel or to a zone, so both are searched.
    const areas = [...ConfigData.Parcels, ...ConfigData.GPSDZones];
    const area = id === null ? undefined : areas.find(({ ParcelId }) => ParcelId === id);
    this.PageTitle =
      id === null
        ? text('configurator.windowtitles.globalScheduler', 'Global scheduler')
        : text('configurator.windowtitles.scheduler', 'Scheduler');
    // The robot's name stands in when there is no such area or the area has no name.
    this.BelowTitle = area?._name?.toUpperCase() ?? Robot.CleanedName;
    // The choice is recognised by its place in this list, so a further entry has to come after
    // this one.
    this.OverflowMenuItems = this.EditMode
      ? [text('configurator.scheduler.actions.remove.all.periods', 'Remove All')]
      : [];
  }

  protected setIconActions(action: ToolbarActions): void {
    if (action === ToolbarActions.GoBack) this.goBack();
  }

  protected onOverflowMenuSelected(label: string): void {
    // Without the right to edit, the list is empty and `indexOf` gives -1, so no label can clear
    // anything.
    if (this.OverflowMenuItems.indexOf(label) === 0)
      RobotConfigService.SchedulerOverflowMenuAction.next(SchedulerMenuAction.CLEAR);
  }

  override onBackPressed(): void {
    this.goBack();
  }

  /** Once: a second time would take the page below along. */
  protected goBack(): void {
    if (this.isLeaving) return;
    // Set before the wait, so a second press within the 100 ms is dropped. It stays set once the
    // page has been left, and is taken back only if the page turns out to be covered.
    this.isLeaving = true;
    setTimeout(() => {
      // Asked after the wait, as another page may have come on top by then, and going back would
      // close that one. Without a `page`, this one counts as shown.
      if (this.page?.shown ?? true) this.rs.backToPreviousPage();
      else this.isLeaving = false; // Something has covered it meanwhile, and will uncover it again.
    }, 100);
  }
}
