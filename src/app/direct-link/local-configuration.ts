/*
 * Hosts the configurator for the robot on the direct link and turns toolbar taps, the device's
 * back key and the configurator's own events into either calls on that child or outputs for the
 * parent. Toolbar actions go down through the view child; what the configurator makes of them
 * comes back as events and is passed on through Close, Save and Refresh. Nothing is saved or read
 * here. Leaving takes the same round trip, so Close is emitted only when the configurator reports
 * that it closes.
 */
import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  inject,
  Input,
  Output,
  viewChild,
} from '@angular/core';
import { ConfiguratorLocalComponent } from '@app/configurator/document/local';
import type { EditorRequest } from '@app/configurator/document/requests';
import { OpenEditors } from '@app/configurator/page/open-editors';
import { ModalSharedService, NsBaseComponent, text } from '@app/core';
import { AppToolbarComponent } from '@app/frame';
import { type ConfigData, type FleetRobotItem, ToolbarActions, ToolbarIcon } from '@app/model';
import { ConfigurationSending, MqttRobotService } from '@app/robot-link';

/** The configuration as the robot on site has it. All that concerns the robot itself is left to the direct link. */
@Component({
  selector: 'robot-configuration-local',
  imports: [AppToolbarComponent, ConfiguratorLocalComponent],
  template: `
    <app-toolbar
      id="RobotConfiguratorLocal"
      [isLocal]="true"
      [PageTitle]="PageTitle"
      [BelowTitle]="Robot?.CleanedName ?? null"
      [currentMainIcon]="ToolbarIcon.arrow_back"
      [currentActionIcons]="currentActionIcons"
      (NavigationIconEvent)="setIconActions($event)"
      (ActionIconEvent)="setIconActions($event)"
    />
    <configurator-local
      [Robot]="Robot"
      (OnCloseConfigurator)="onClose($event)"
      (OnChangeConfigurator)="saveConfig($event)"
      (OnOpenEditor)="openEditor($event)"
      (OnReadRobot)="Refresh.emit()"
    />
  `,
  styles: `
    :host,
    configurator-local {
      display: flex;
      flex: 1;
      flex-direction: column;
      min-height: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RobotConfigurationLocalComponent extends NsBaseComponent {
  @Input() Robot: FleetRobotItem | null = null;
  /** "reload" when edits are to be dropped by reading the document again. */
  @Output() readonly Close = new EventEmitter<'reload' | void>();
  @Output() readonly Refresh = new EventEmitter<void>();
  @Output() readonly Save = new EventEmitter<ConfigData>();

  protected readonly PageTitle = text(
    'component.robot.configurator.title',
    'Configuration of Robot',
  );
  protected readonly currentActionIcons = [ToolbarIcon.robot_upload, ToolbarIcon.robot_download];

  /**
   * A required query throws when read before the view exists, so it is read inside the handlers
   * and not while the component is constructed.
   */
  private readonly configurator = viewChild.required(ConfiguratorLocalComponent);
  private readonly editors = inject(OpenEditors);
  private readonly modals = inject(ModalSharedService);
  private readonly sending = inject(ConfigurationSending);
  private readonly link = inject(MqttRobotService);

  protected setIconActions(action: ToolbarActions): void {
    const configurator = this.configurator();
    if (action === ToolbarActions.GoBack) void this.goBack();
    if (action === ToolbarActions.Upload) configurator.SendParameters();
    if (action === ToolbarActions.Download || action === ToolbarActions.Refresh) {
      // Without a link, nothing is lost that would have to be asked about.
      if (this.link.getConnected()) configurator.ReloadParameters();
      else this.Refresh.emit();
    }
  }

  /** What is on its way to the robot is asked about only if the robot doesn't take it. */
  private async goBack(): Promise<void> {
    // Read once: the wait covers the sending under way at this moment, and with none under way
    // closing follows at once. The configurator is then asked to close, and onClose hears the
    // outcome.
    const { running } = this.sending;
    if (running) await running;
    this.configurator().Close({ Cancel: true });
  }

  override onBackPressed(): void {
    // An open modal takes the press and the page stays; only with none open does the key count as
    // the toolbar's arrow.
    if (this.modals.hasModals()) this.modals.closeLastModal();
    else this.setIconActions(ToolbarActions.GoBack);
  }

  onClose(value: 'reload' | void): void {
    this.Close.emit(value);
  }

  protected saveConfig(config: ConfigData): void {
    this.Save.emit(config);
  }

  protected openEditor(request: EditorRequest): void {
    // OpenEditors is injected and gets the configurator with the call, so this must not run before
    // the view exists.
    void this.editors.open(request, this.configurator());
  }
}
