import { ChangeDetectionStrategy, Component, DestroyRef, inject, output } from '@angular/core';
import { ConfigurationHandler } from '@app/config-model';
import type { ConfigData, FleetRobotItem } from '@app/model';
import { ConfiguratorScreen } from '../page/screen';
import { ConfiguratorBase } from './configurator-base';

/**
 * The configuration of the robot beside which the user stands. Whoever is connected to the robot has read the document,
 * owns it, and brings it back to the robot.
 */
@Component({
  selector: 'configurator-local',
  imports: [ConfiguratorScreen],
  template: '<configurator-screen [configurator]="this" />',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ConfiguratorLocalComponent extends ConfiguratorBase {
  /** The checked document, to be sent. */
  readonly OnChangeConfigurator = output<ConfigData>();
  /** The robot is to be asked again, and nobody minds what that replaces. */
  readonly OnReadRobot = output<void>();
  override readonly isInFleet = false;

  private changes?: { unsubscribe(): void };

  constructor() {
    super();
    inject(DestroyRef).onDestroy(() => this.changes?.unsubscribe());
  }

  /** There may be nobody's right to edit: the editors then show what there is. */
  protected readonly mayOpenEditors = true;

  protected start(robot: FleetRobotItem | null): void {
    if (!robot) return;
    const handler = ConfigurationHandler.GetInstance();
    this.hold(handler);
    this.LoadParameters();
    // Read again, the document is another one, also that of the same robot.
    this.changes?.unsubscribe();
    this.changes = handler.ConfigHasChanged().subscribe(() => {
      if (handler.GetConfigData() === this.configData) return;
      this.hold(handler);
      // Whoever has read a broken document says so. Its remains are shown to nobody.
      if (handler.IsPrepared) this.LoadParameters();
      else this.ConfigSet = false;
    });
  }

  /** Nothing is asked of the robot: this shows what has been read. */
  LoadParameters(): void {
    this.ConfigSet = false;
    try {
      this.MapInfosModels();
      this.ReLoadContent();
      this.ConfigSet = true;
    } catch (failure) {
      const login = this.ctx.sessionInfo.Login || 'not logged';
      this.logger.error(failure, `NS ConfiguratorLocalComponent ${login}`);
      this.questions.unreadable(failure);
    }
  }

  override ReloadParameters(): void {
    const { edits } = this;
    if (edits.length) this.questions.dropEdits(edits, () => this.OnReadRobot.emit());
    else this.OnReadRobot.emit();
  }

  protected send(document: ConfigData): void {
    this.OnChangeConfigurator.emit(document);
  }

  protected quit(): void {
    this.OnCloseConfigurator.emit('reload');
  }
}
