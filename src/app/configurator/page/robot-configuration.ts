import { ChangeDetectionStrategy, Component, inject, viewChild } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { FleetDashboardService } from '@app/cloud';
import { AppToolbarComponent } from '@app/controls';
import { ModalSharedService, NsBaseComponent, text } from '@app/core';
import { ToolbarActions, ToolbarIcon } from '@app/model';
import { ConfiguratorComponent } from '../document/configurator';
import type { EditorRequest } from '../document/requests';
import { OpenEditors } from './open-editors';

/** The page of a robot's configuration: its toolbar, its editors and the way back. */
@Component({
  selector: 'robot-configuration',
  imports: [AppToolbarComponent, ConfiguratorComponent],
  template: `
    <app-toolbar
      id="RobotConfigurator"
      [isLocal]="true"
      [PageTitle]="PageTitle"
      [BelowTitle]="Robot?.CleanedName ?? null"
      [currentMainIcon]="ToolbarIcon.arrow_back"
      [currentActionIcons]="currentActionIcons"
      (NavigationIconEvent)="setIconActions($event)"
      (ActionIconEvent)="setIconActions($event)"
    />
    <configurator
      [Robot]="Robot"
      (OnCloseConfigurator)="goBack()"
      (OnOpenEditor)="openEditor($event)"
    />
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
    }

    configurator {
      display: flex;
      flex: 1;
      flex-direction: column;
      min-height: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RobotConfigurationComponent extends NsBaseComponent {
  protected readonly PageTitle = text(
    'component.robot.configurator.title',
    'Configuration of Robot',
  );
  private readonly fleet = inject(FleetDashboardService);
  /** Looked up once: another record would throw the document away, with what has been edited. */
  protected readonly Robot = this.fleet.getRobotItem(
    inject(ActivatedRoute).snapshot.paramMap.get('serial'),
  );
  protected readonly currentActionIcons = [ToolbarIcon.robot_upload, ToolbarIcon.robot_download];

  private readonly configurator = viewChild.required(ConfiguratorComponent);
  private readonly editors = inject(OpenEditors);
  private readonly modals = inject(ModalSharedService);
  private isLeaving = false;
  private unfollow = () => {};

  override whenShown(): void {
    super.whenShown();
    if (this.Robot) this.unfollow = this.fleet.follow([this.Robot.SerialNumber], false);
  }

  override whenHidden(): void {
    super.whenHidden();
    this.unfollow();
  }

  protected setIconActions(action: ToolbarActions): void {
    // Nobody is asked about anything on a page that is going.
    if (this.isLeaving) return;
    const configurator = this.configurator();
    if (action === ToolbarActions.GoBack) configurator.Close({ Cancel: true });
    if (action === ToolbarActions.Upload) configurator.SendParameters();
    if (action === ToolbarActions.Download) configurator.ReloadParameters();
  }

  override onBackPressed(): void {
    if (this.modals.hasModals()) this.modals.closeLastModal();
    else this.setIconActions(ToolbarActions.GoBack);
  }

  protected openEditor(request: EditorRequest): void {
    void this.editors.open(request, this.configurator());
  }

  /** Once: a second time would take the page below along. */
  protected goBack(): void {
    if (this.isLeaving) return;
    this.isLeaving = true;
    setTimeout(() => {
      // Something may have covered it meanwhile, and will uncover it again. An editor would be left without a document.
      if ((this.page?.shown ?? true) && !this.modals.hasModals()) this.rs.backToPreviousPage();
      else this.isLeaving = false;
    }, 250);
  }
}
