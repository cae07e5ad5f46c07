import { DestroyRef, Directive, inject, Input, output } from '@angular/core';
import { RobotConfigService } from '@app/cloud';
import {
  type ConfigurationHandler,
  ConfigurationShared,
  isWeekEmptied,
  type SchemaHandler,
  switchTimetablesOff,
  type VisualElement,
} from '@app/config-model';
import { keepEdits, NsBaseComponent, ownDialogs } from '@app/core';
import {
  ClaimKeys,
  type ConfigData,
  FieldType,
  type FleetRobotItem,
  FleetSortKey,
  RobotType,
  RobotUtils,
  RoleId,
  UnitSystem,
  VisualElementType,
} from '@app/model';
import { Keyboard } from '@app/platform';
import { changedThings, checkBeforeSave, settleLoops } from './checks';
import { Questions } from './questions';
import type { EditorRequest } from './requests';
import { RobotNameField } from './robot-name';

/**
 * A robot's configuration on the screen: what is shown, the rules before a save, the questions, the
 * ways to the editors. Where the document comes from and where it goes is told by who extends this.
 */
@Directive()
export abstract class ConfiguratorBase extends NsBaseComponent {
  /** "reload" when edits are to be dropped by reading the document again. */
  readonly OnCloseConfigurator = output<'reload' | void>();
  readonly OnOpenEditor = output<EditorRequest>();

  configurationHandler: ConfigurationHandler | null = null;
  configData: ConfigData | null = null;
  schemaHandler: SchemaHandler | null = null;
  /** The boxes in their order. It stays while the handler's own list is being made anew. */
  elements: readonly VisualElement[] = [];

  ConfigLoading = false;
  ConfigSet = false;
  noDataFound = false;
  EditMode = false;
  RDRole = false;
  TechnicianRole = false;
  RobotTotalDistance = 0;
  /** Only the cloud knows whether a robot is online and how far it has driven. */
  readonly isInFleet: boolean = true;
  readonly RobotName = new RobotNameField();
  readonly Utils = ConfigurationShared;
  readonly VisualElementType = VisualElementType;

  protected readonly dialogs = ownDialogs();
  protected readonly questions = new Questions(this.dialogs, {
    quit: () => this.quit(),
    loadFromRobot: () => this.LoadParameters(true),
    save: (toSave) => this.SendParameters(toSave),
    modifyShares: () => this.OpenWorkPercentages(),
    maySave: () => this.verifyClaim(ClaimKeys.CanSaveConfiguration),
    isGone: () => this.isGone,
  });
  private readonly keyboard = inject(Keyboard);
  /** What was waited for no longer concerns anybody. */
  protected isGone = false;
  #robot: FleetRobotItem | null = null;

  constructor() {
    super();
    keepEdits(() => this.hasUnsent);
    inject(DestroyRef).onDestroy(() => {
      this.isGone = true;
      if (RobotConfigService.CurrentSchedulerContext?.ConfigData === this.configData)
        RobotConfigService.CurrentSchedulerContext = null;
    });
  }

  get Robot(): FleetRobotItem | null {
    return this.#robot;
  }
  @Input() set Robot(robot: FleetRobotItem | null) {
    this.#robot = robot;
    if (robot) {
      const distance = RobotUtils.GetMappedValue(FleetSortKey.TotalDistance, robot);
      this.RobotTotalDistance = Number(distance);
    }
    this.start(robot);
  }

  override whenShown(): void {
    super.whenShown();
    this.RDRole = this.ctx.sessionInfo.hasRole(RoleId[RoleId.RD]);
    this.TechnicianRole = this.ctx.sessionInfo.hasRole(RoleId[RoleId.Technician]);
    this.EditMode = this.verifyClaim(ClaimKeys.CanEditMobileConfigurator);
  }

  /** Takes the handler for this robot and shows what it holds, or will hold. */
  protected abstract start(robot: FleetRobotItem | null): void;
  abstract LoadParameters(reload?: boolean): void;
  /** Brings a checked document to the robot. */
  protected abstract send(document: ConfigData): void;
  /** Leaves without the edits. */
  protected abstract quit(): void;
  protected abstract get mayOpenEditors(): boolean;

  protected hold(handler: ConfigurationHandler): void {
    this.configurationHandler = handler;
    this.configData = handler.GetConfigData();
    this.schemaHandler = handler.GetSchemaHandler();
  }

  /** Without a question: `Close` asks about edits. */
  protected leave(): void {
    if (!this.isGone) this.OnCloseConfigurator.emit();
  }

  protected later(delay: number, act: () => void): void {
    setTimeout(() => {
      if (!this.isGone) act();
    }, delay);
  }

  // The document on the screen

  protected MapInfosModels(): void {
    const { configData, Robot } = this;
    if (configData?.Infos && Robot) this.RobotName.follow(configData.Infos, Robot.SerialNumber);
  }

  /** After each edit that can make another kind of a loop, or links elements anew. */
  ReLoadContent(redraw = true): void {
    const { configData } = this;
    if (!configData) return;
    // First: what follows settles the loops as well, but says nothing.
    const { mowed, plain } = settleLoops(configData);
    if (plain.length) this.toast.WarningTranslated('configurator.messages.mowedLoopChangedToLoop');
    if (mowed.length) this.toast.WarningTranslated('configurator.messages.loopChangedToMowedLoop');
    if (!redraw) return;
    this.configurationHandler?.ProcessData(configData);
    this.DrawSchema();
  }

  protected DrawSchema(): void {
    const { configData, schemaHandler } = this;
    if (!configData || !schemaHandler) return;
    const done = () => {
      if (this.isGone || schemaHandler !== this.schemaHandler) return;
      this.elements = [...schemaHandler.visualElementsSorted];
    };
    schemaHandler.PrepareSchema(configData, done, true);
  }

  /** A finger put down anywhere beside the field that is being typed in closes the keyboard. */
  onTouch({ target }: Event): void {
    if (target !== document.activeElement) this.tap();
  }

  override tap(): void {
    this.keyboard.dismiss();
  }

  /** The field is left, or its return key is pressed. */
  onCheckInput(event: Event | null, field: FieldType): void {
    if (field !== FieldType.RobotName || !this.configData?.Infos) return;
    this.RobotName.takeOver(this.configData.Infos);
    if (event?.target instanceof HTMLElement) event.target.blur();
  }

  // Saving and leaving

  SendParameters(toSave: ConfigData | null = null): void {
    if (!this.ConfigSet) return;
    if (!this.verifyClaim(ClaimKeys.CanSaveConfiguration)) {
      this.toast.Error('You cannot modify the current configuration!');
      return;
    }
    const document = toSave ?? this.CheckBeforeSaveConfig(this.configData!);
    if (document?.CurrentUnitSystem !== UnitSystem.Metric) return;
    if (isWeekEmptied(this.configData!)) this.questions.emptiedWeek(() => this.sendDayAndNight());
    else this.send(document);
  }

  private sendDayAndNight(): void {
    switchTimetablesOff(this.configData!);
    this.SendParameters();
  }

  /** With changes that have not been sent it asks first. */
  Close(_options?: { Cancel?: boolean }): void {
    const { ConfigSet, configData } = this;
    if (!ConfigSet || !configData) return this.leave();
    const toSave = this.CheckBeforeSaveConfig(configData);
    if (!toSave) return;
    const changes = this.changesOf(toSave);
    if (changes.length) this.questions.unsavedChanges(changes, toSave);
    else this.leave();
  }

  /** What leaving would lose, in words. */
  protected changesOf(toSave: Pick<ConfigData, 'InitialData' | 'Data'>): string[] {
    const logger = this.RDRole ? this.logger : undefined;
    return changedThings(toSave, this.configData!, this.configurationHandler!, logger);
  }

  /** What reading the document anew would lose, in words. Nobody is about to save: no rule is applied. */
  protected get edits(): string[] {
    const { ConfigSet, configData, configurationHandler, RobotName } = this;
    if (!ConfigSet || !configData) return [];
    let failure = '';
    const document = configurationHandler!.GetConfig(configData, ({ msg }) => (failure = msg));
    return [
      ...(RobotName.isEdited ? [`RobotName: ${RobotName.Data}`] : []),
      ...(document ? this.changesOf(document) : [failure]),
    ];
  }

  protected get hasUnsent(): boolean {
    return this.edits.length > 0;
  }

  /** The document to send, or null when the user has been told what is wrong. */
  protected CheckBeforeSaveConfig(config: ConfigData): ConfigData | null {
    const result = checkBeforeSave(config, this.RobotName, this.configurationHandler!);
    if (!('because' in result)) return result;
    switch (result.because) {
      case 'name':
        this.questions.invalidField(this.RobotName);
        break;
      case 'shares':
        this.questions.wrongShares(result.sum);
        break;
      case 'borders':
        this.toast.ErrorTranslated(
          'configurator.parameter.fieldsParametersEditor.messages.error.gpsdz.empty',
          [result.zones],
          '{0} GPS Defined Zone found without any coordinates. Work percentage is set to 0. Verify your configuration.',
        );
        break;
      case 'document':
        this.logger.error(result.failure, 'NS Configurator GetConfig');
        this.questions.brokenDocument(result.failure);
    }
    return null;
  }

  // The ways to the editors

  OpenEditor(type: VisualElementType, data: object): void {
    const { configData: config } = this;
    if (this.mayOpenEditors && config)
      this.OnOpenEditor.emit({ page: 'settings', payload: { type, data, config } });
  }

  OpenWorkPercentages(): void {
    if (this.mayOpenEditors) this.OnOpenEditor.emit({ page: 'work-percentages' });
  }

  OpenCuttingHeights(): void {
    if (this.mayOpenEditors && this.configData?.Infos?.Type !== RobotType.Retrivo)
      this.OnOpenEditor.emit({ page: 'cutting-heights' });
  }

  OpenJsonConfigViewer(): void {
    this.OnOpenEditor.emit({ page: 'json-model' });
  }

  /** The week of one area, or of all. It edits this very document, and would outlive a page that is being left. */
  setSchedulerFor(area?: { ParcelId: number }): void {
    const { Robot, configData } = this;
    if (!this.mayOpenEditors || !Robot || !configData) return;
    this.later(50, () => {
      if (this.page?.shown === false) return;
      RobotConfigService.CurrentSchedulerContext = {
        Robot,
        SelectedParcelId: area?.ParcelId ?? null,
        ConfigData: configData,
      };
      void this.rs.navigateToRobotConfigurationScheduler(Robot.SerialNumber);
    });
  }

  ReloadParameters(): void {
    this.questions.reload(this.edits);
  }
}
