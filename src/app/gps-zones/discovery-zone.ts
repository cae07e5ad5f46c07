import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  inject,
  Output,
  type ViewContainerRef,
} from '@angular/core';
import {
  type AnyGPSObject,
  ConfigurationHandler,
  ConfigurationShared,
  getGpsType,
  type GPSObject,
  type GPSZoneItem,
} from '@app/config-model';
import { WorkPercentagesComponent } from '@app/configurator/shares/work-percentages';
import { ModalOpener } from '@app/controls';
import { DialogService, NsBaseComponent, text } from '@app/core';
import { AppToolbarComponent } from '@app/frame';
import {
  ArrayUtils,
  type ConfigData,
  type GPSDefinedZone,
  GPSZoneType,
  ToolbarActions,
  ToolbarIcon,
} from '@app/model';
import { TapDirective } from '@app/platform';
import { ConfigurationSending, RobotDirectLinkService } from '@app/robot-link';
import { deletePicture, editPicture, pictureOf } from './look';
import { DiscoveryZoneDetailsComponent } from './zone-details';

const { GPSDZ_NO_WIRE, GPSNOGOZ, GPSDEFINEDPATH } = GPSZoneType;

/**
 * The GPS objects of the robot: one is picked to be recorded, and here they are made, edited and deleted. Each change
 * goes to the robot at once, and what is listed then is what the robot has sent back.
 */
@Component({
  selector: 'robot-discovery-zone',
  imports: [AppToolbarComponent, DiscoveryZoneDetailsComponent, TapDirective],
  templateUrl: './discovery-zone.html',
  styleUrls: ['./list.scss', './discovery-zone.scss'],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RobotDiscoveryZoneComponent extends NsBaseComponent {
  /** The object to record, or null when the page is left. */
  @Output() readonly Close = new EventEmitter<GPSZoneItem | null>();

  GPSItems: GPSZoneItem[] = [];
  SelectedGPSItem: GPSZoneItem | null = null;
  /** Open in the editor; null for a new one. */
  CurrentGPSItem: GPSZoneItem | null = null;
  GPSZoneDetailsDialog = false;
  RDRole = false;
  TechnicianRole = false;
  CanEdit = false;

  protected readonly text = text;
  protected readonly pictureOf = pictureOf;
  protected readonly editPicture = editPicture;
  protected readonly deletePicture = deletePicture;
  protected readonly plus = [ToolbarIcon.plus];
  private readonly service = inject(RobotDirectLinkService);
  private readonly sending = inject(ConfigurationSending);
  private readonly dialogs = inject(DialogService);
  private readonly opener = inject(ModalOpener);
  /** Whoever has left the page is asked nothing more. */
  private hasEnded = false;

  protected get isStaff(): boolean {
    return this.RDRole || this.TechnicianRole;
  }

  /** Each time anew: every reading from the robot brings another one. */
  private get config(): ConfigData {
    return ConfigurationHandler.GetInstance().GetConfigData();
  }

  override ngOnInit(): void {
    super.ngOnInit();
    this.hasEnded = false;
    this.RDRole = this.ctx.sessionInfo.hasRole('RD');
    this.TechnicianRole = this.ctx.sessionInfo.hasRole('Technician');
    this.CanEdit = this.verifyClaim(this.ClaimKeys.CanSaveConfiguration);
    this.parseGpsZoneConfiguration();
  }

  override ngOnDestroy(): void {
    this.hasEnded = true;
    super.ngOnDestroy();
  }

  parseGpsZoneConfiguration(): void {
    const { GPSDZones, GPSDNoGoZones, DefinedPaths } = this.config;
    const staffOnly = this.isStaff
      ? [...GPSDNoGoZones.map(itemOf), ...(DefinedPaths ?? []).map(itemOfPath)]
      : [];
    this.GPSItems = [...GPSDZones.map(itemOf), ...staffOnly];
    this.SelectedGPSItem = this.service.MapData.GpsZone;
  }

  /** Without an answer only what the robot `hasTaken` before is listed. */
  private reload(hasTaken = false): Promise<void> {
    return new Promise((resolve) =>
      this.service.reloadConfiguration((isReloaded) => {
        if (!this.hasEnded && (isReloaded || hasTaken)) this.parseGpsZoneConfiguration();
        resolve();
      }),
    );
  }

  // Rows

  protected labelOf({ id, label }: GPSZoneItem): string {
    return this.RDRole ? `${label} (${id})` : label;
  }

  protected mayChange({ type }: GPSZoneItem): boolean {
    return this.isStaff || (type !== GPSDZ_NO_WIRE && type !== GPSNOGOZ);
  }

  protected isSelected({ id, type }: GPSZoneItem): boolean {
    return this.SelectedGPSItem?.id === id && this.SelectedGPSItem.type === type;
  }

  async onSelectItemToDiscover(item: GPSZoneItem): Promise<void> {
    if (isDiscovered(item) && !(await this.confirmationBeforeNewDiscovery())) return;
    this.SelectedGPSItem = item;
    if (!this.hasEnded) this.Close.emit(item);
  }

  private async confirmationBeforeNewDiscovery(): Promise<boolean> {
    const ok = text('global.messages.modal.buttons.ok', 'Ok');
    const answer = await this.dialogs.ask({
      cancelable: true,
      title: text(
        'robot.direct.link.overwrite.old.zone.coordinates.title',
        'The selected GPS object has already been discovered',
      ),
      message: text(
        'robot.direct.link.overwrite.old.zone.coordinates.msg',
        'Overwrite existing coordinates?',
      ),
      actions: [ok],
    });
    return answer === ok;
  }

  // Creating and editing

  async onCreateItem(): Promise<void> {
    await this.reload();
    if (this.hasEnded) return;
    const isComplete = await this.verifyPercentage();
    if (this.hasEnded) return;
    if (!isComplete) return this.Close.emit(null);
    this.CurrentGPSItem = null;
    this.GPSZoneDetailsDialog = true;
  }

  onEditItem(item: GPSZoneItem): void {
    this.CurrentGPSItem = item;
    this.GPSZoneDetailsDialog = true;
  }

  async onCloseItemDetails(saved: GPSZoneItem | null): Promise<void> {
    this.CurrentGPSItem = null;
    this.GPSZoneDetailsDialog = false;
    if (!saved) return;
    // A zone that has become a no-go zone leaves its work to the others.
    if (!(await this.verifyPercentage())) return this.reload();
    const { OK } = await this.onSendToRobot();
    if (OK) await this.reload(true);
  }

  // The shares of the work

  /** Whether the areas that stay share the whole work, perhaps after the user has seen to it. */
  async verifyPercentage(leaving: GPSDefinedZone[] = []): Promise<boolean> {
    const excluded = leaving
      .filter((zone) => Object.hasOwn(zone, 'Percentage'))
      .map(({ ParcelId }) => ParcelId);
    const sum = ConfigurationShared.EvaluateWorkPercentageList(this.config, excluded);
    return sum === 100 || this.showDialogWrongPercentage(sum, excluded);
  }

  private async showDialogWrongPercentage(sum: number, excluded: number[]): Promise<boolean> {
    const modify = text('global.messages.modal.buttons.modify', 'Modify');
    const answer = await this.dialogs.ask({
      cancelable: true,
      error: true,
      title: text('configurator.messages.verificationError', 'Configuration error'),
      message: text(
        'configurator.parameter.fieldsParametersEditor.messages.percents',
        'The sum of work percentages must be equal to 100%! Current value is {0}%.',
        String(sum),
      ),
      actions: [text('global.messages.modal.buttons.cancel', 'Cancel'), modify],
    });
    if (answer !== modify || this.hasEnded) return false;
    const { Parcels, GPSDZones } = this.config;
    const before = [...Parcels, ...GPSDZones].map((area) => [area, area.Percentage] as const);
    if ((await this.openWorkPercentageSettings(excluded)) === 100) return true;
    // What was to be done is called off, and these changes with it.
    for (const [area, share] of before) if (share !== undefined) area.Percentage = share;
    return false;
  }

  /** The total with which it was closed. The shares travel with the next sending. */
  private async openWorkPercentageSettings(excluded: number[]): Promise<number | null> {
    const { config } = this;
    const schema = ConfigurationHandler.GetInstance().GetSchemaHandler();
    await new Promise((resolve) => schema.PrepareSchema(config, resolve, true));
    const setRoot = (container: ViewContainerRef) => {
      const { instance } = container.createComponent(WorkPercentagesComponent);
      instance.ExcludedId = excluded;
      return instance;
    };
    const fullscreen = !(this.isTablet && this.isLandscape);
    return this.opener.openContent<number>(setRoot, { fullscreen, cancelable: 'back' });
  }

  // Sending

  /** Everything that differs from what the robot has. */
  private async onSendToRobot(
    dealsWith?: (refusal: string) => boolean,
  ): Promise<{ OK: string | null }> {
    let failure = '';
    const config = ConfigurationHandler.GetInstance().GetConfig(
      this.config,
      ({ msg }) => (failure = msg),
    );
    if (config) return this.sending.send(config, dealsWith);
    await this.confirmationDialogOnErrorQuit(failure);
    return { OK: null };
  }

  private async confirmationDialogOnErrorQuit(message: string): Promise<void> {
    const quit = text('global.messages.modal.buttons.quit', 'Quit');
    const cancel = text('global.messages.modal.buttons.cancel', 'Cancel');
    const answer = await this.dialogs.ask({
      cancelable: true,
      title: text('global.messages.error.title', 'Oops something went wrong...'),
      message,
      actions: this.CanEdit ? [cancel, quit] : [quit],
    });
    if (answer === quit && !this.hasEnded) this.Close.emit(null);
  }

  // Deleting

  async confirmationToDeleteItem(item: GPSZoneItem): Promise<void> {
    const remove = text('global.messages.modal.buttons.delete', 'Delete');
    const question = isDiscovered(item)
      ? text(
          'robot.direct.link.delete.gps.zone.with.coordinates.msg',
          'Are you sure to delete the GPS object: {0} with defined coordinates?',
          item.label,
        )
      : text(
          'robot.direct.link.delete.gps.zone.msg',
          'Are you sure to delete the GPS object: {0}?',
          item.label,
        );
    const children = this.childrenOf(item);
    const names = children.map(({ ParcelId, _name }) => `\n- ${ParcelId}: ${_name}`).join(',');
    const alsoGone = text(
      'robot.direct.link.delete.gps.zone.child.msg',
      'The below no wire childen will also be removed: {0}?',
      names,
    );
    const answer = await this.dialogs.ask({
      cancelable: true,
      title: text('robot.direct.link.delete.gps.zone.title', 'Delete current GPS Object?'),
      message: children.length ? `${question}\n${alsoGone}` : question,
      actions: [remove, text('global.messages.modal.buttons.cancel', 'Cancel')],
    });
    if (answer === remove && !this.hasEnded) await this.onDeleteItem(item);
  }

  private childrenOf({ type, id }: GPSZoneItem): GPSDefinedZone[] {
    if (type !== GPSDZ_NO_WIRE) return [];
    return this.config.GPSDZones.filter(({ ParentParcelId }) => ParentParcelId === id);
  }

  async onDeleteItem(item: GPSZoneItem): Promise<void> {
    const { data, type } = item;
    const id = Number(item.id);
    if (!data || !type) return;
    const handler = ConfigurationHandler.GetInstance();
    const { config } = this;
    if (type === GPSNOGOZ || type === GPSDEFINEDPATH) {
      handler.removeGpsZone(id, type, config);
    } else {
      const family = [...this.childrenOf(item), data as GPSDefinedZone];
      if (!(await this.verifyPercentage(family))) return;
      for (const { ParcelId } of family) handler.takeOutZone(ParcelId, config);
    }
    await this.sendToRobotRemoveParcel(item);
  }

  private async sendToRobotRemoveParcel(item: GPSZoneItem): Promise<void> {
    let hasWrongShares = false;
    const { OK } = await this.onSendToRobot((refusal) => {
      hasWrongShares =
        item.type !== GPSDZ_NO_WIRE &&
        refusal.toLowerCase().includes('parcel percentage are invalid');
      return hasWrongShares;
    });
    if (this.hasEnded) return;
    if (OK) {
      if (this.isSelected(item)) this.service.MapData.GpsZone = this.SelectedGPSItem = null;
      ArrayUtils.RemoveItem(this.GPSItems, item);
    } else if (hasWrongShares && item.type !== GPSDEFINEDPATH) {
      // They travel with the deletion when it is tried again.
      await this.openWorkPercentageSettings([Number(item.id)]);
    }
    // What could not be deleted must not go with the next change of something else: the robot would mow there.
    if (!hasWrongShares) await this.reload(!!OK);
  }

  setIconActions(action: ToolbarActions): void {
    if (action === ToolbarActions.Plus) void this.onCreateItem();
    if (action === ToolbarActions.GoBack || action === ToolbarActions.Close) this.Close.emit(null);
  }
}

function itemOf(data: GPSObject): GPSZoneItem {
  const { ParcelId, Id, _name }: AnyGPSObject = data;
  const id = ParcelId ?? Id ?? -1;
  return { id, label: _name ?? '', data, editable: false, type: getGpsType(data) };
}

const itemOfPath = (data: GPSObject): GPSZoneItem => {
  const { Id, Name }: AnyGPSObject = data;
  return { id: Id ?? -1, label: Name ?? '', data, editable: false, type: GPSDEFINEDPATH };
};

function isDiscovered({ data, type }: GPSZoneItem): boolean {
  const { Points, Coordinates }: AnyGPSObject = data ?? {};
  return ArrayUtils.isNotEmpty(type === GPSDEFINEDPATH ? Points : Coordinates);
}
