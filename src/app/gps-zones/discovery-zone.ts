import { ChangeDetectionStrategy, Component, EventEmitter, inject, Output } from '@angular/core';
import {
  type AnyGPSObject,
  ConfigurationHandler,
  getGpsType,
  type GPSObject,
  type GPSZoneItem,
} from '@app/config-model';
import { changedThings } from '@app/configurator/document/checks';
import { NsBaseComponent, ownDialogs, text } from '@app/core';
import { AppToolbarComponent } from '@app/frame';
import {
  ArrayUtils,
  type ConfigData,
  type GPSDefinedZone,
  GPSZoneType,
  Severity,
  ToastMessage,
  ToolbarActions,
  ToolbarIcon,
} from '@app/model';
import { TapDirective } from '@app/platform';
import {
  ConnectedRobot,
  MapDiscovery,
  RecordedObjects,
  RobotDirectLinkService,
} from '@app/robot-link';
import { GpsObjects, gpsObjects, isStored } from './gps-objects';
import { questions } from './list-questions';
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
  providers: gpsObjects,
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
  private readonly discovery = inject(MapDiscovery);
  private readonly recorded = inject(RecordedObjects);
  private readonly service = inject(RobotDirectLinkService);
  private readonly robot = inject(ConnectedRobot);
  private readonly objects = inject(GpsObjects);
  private readonly dialogs = ownDialogs();
  /** Whoever has left the page is asked nothing more. */
  private hasEnded = false;

  protected get isStaff(): boolean {
    return this.RDRole || this.TechnicianRole;
  }

  /** Each time anew: every reading from the robot brings another one. */
  private get config(): ConfigData {
    return ConfigurationHandler.GetInstance().GetConfigData();
  }

  override whenShown(): void {
    super.whenShown();
    this.hasEnded = false;
    this.RDRole = this.ctx.sessionInfo.hasRole('RD');
    this.TechnicianRole = this.ctx.sessionInfo.hasRole('Technician');
    this.CanEdit = this.verifyClaim(this.ClaimKeys.CanSaveConfiguration);
    this.takeBackEdits();
    void this.tellMissing();
  }

  override whenHidden(): void {
    this.hasEnded = true;
    super.whenHidden();
  }

  /**
   * The configurator leaves its edits behind when the link is lost for good. They must not go with
   * what is sent here.
   */
  private takeBackEdits(): void {
    const handler = ConfigurationHandler.GetInstance();
    const edited = handler.GetConfig(this.config);
    handler.DropEdits();
    this.parseGpsZoneConfiguration();
    const read = handler.GetConfig(this.config);
    if (!edited || !read) return;
    // Heights in inches are made whole with each saving, which nobody has edited.
    edited.InitialData = read.Data;
    const edits = changedThings(edited, edited, handler);
    if (!edits.length) return;
    const message = text(
      'robot.direct.link.unsent.changes',
      'The robot has never received these changes, and they have been taken back:',
    );
    const lines = edits.map((edit) => `\n • ${edit}`).join('');
    this.toast.AddMessage(new ToastMessage(message + lines, Severity.Warning, 0));
  }

  /** Nobody looks for what was recorded of an object that isn't listed any more. */
  private async tellMissing(): Promise<void> {
    for (const name of await this.recorded.missing()) {
      const message = text(
        'robot.direct.link.discovery.object.gone',
        'The robot no longer has "{0}". Its recorded border is kept: create an object with this name to go on.',
        name,
      );
      this.toast.AddMessage(new ToastMessage(message, Severity.Info, 0));
    }
  }

  parseGpsZoneConfiguration(): void {
    const { GPSDZones, GPSDNoGoZones, DefinedPaths } = this.config;
    const staffOnly = this.isStaff
      ? [...GPSDNoGoZones.map(itemOf), ...(DefinedPaths ?? []).map(itemOfPath)]
      : [];
    this.GPSItems = [...GPSDZones.map(itemOf), ...staffOnly];
    this.SelectedGPSItem = this.discovery.MapData.GpsZone;
  }

  /** Lists what the robot has now, if it says so. */
  private async reload(): Promise<void> {
    await new Promise((resolve) => this.service.reloadConfiguration(resolve));
    if (!this.hasEnded) this.parseGpsZoneConfiguration();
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
    return (await this.dialogs.ask(questions.overwrite())) === 'ok';
  }

  // Creating and editing

  async onCreateItem(): Promise<void> {
    await this.reload();
    this.openEditor(null);
  }

  async onEditItem({ id, type }: GPSZoneItem): Promise<void> {
    await this.reload();
    const item = this.GPSItems.find((item) => item.id === id && item.type === type);
    // Another phone may have deleted it.
    if (item) this.openEditor(item);
  }

  private openEditor(item: GPSZoneItem | null): void {
    if (this.hasEnded) return;
    this.CurrentGPSItem = item;
    this.GPSZoneDetailsDialog = true;
  }

  onCloseItemDetails(): void {
    this.CurrentGPSItem = null;
    this.GPSZoneDetailsDialog = false;
    this.parseGpsZoneConfiguration();
    // Its edits alone have kept the page open: these are the objects of a robot that is away.
    const { SerialNumber } = ConfigurationHandler.GetInstance().GetRobot() ?? {};
    if (this.robot.isOther(SerialNumber)) this.Close.emit(null);
  }

  // Deleting

  async confirmationToDeleteItem(item: GPSZoneItem): Promise<void> {
    const children = this.childrenOf(item);
    const question = questions.remove(item.label, isDiscovered(item), children);
    if ((await this.dialogs.ask(question)) !== 'remove' || this.hasEnded) return;
    const isDone = await this.onDeleteItem(item, children);
    // Another phone has put one more into it, of which nobody has been asked.
    if (!isDone) await this.confirmationToDeleteItem(item);
  }

  private childrenOf({ type, id }: GPSZoneItem): GPSDefinedZone[] {
    if (type !== GPSDZ_NO_WIRE) return [];
    return this.config.GPSDZones.filter(({ ParentParcelId }) => ParentParcelId === id);
  }

  /** False when others would go with it that are not among these. */
  async onDeleteItem(item: GPSZoneItem, named = this.childrenOf(item)): Promise<boolean> {
    const id = Number(item.id);
    let isNamed = true;
    const result = await this.objects.change({
      known: item,
      isDeletion: true,
      write: () => {
        const children = this.childrenOf(item).map(({ ParcelId }) => ParcelId);
        isNamed = children.every((child) => named.some(({ ParcelId }) => ParcelId === child));
        if (!isNamed) return false;
        const handler = ConfigurationHandler.GetInstance();
        if (item.type === GPSNOGOZ || item.type === GPSDEFINEDPATH) {
          handler.removeGpsZone(id, item.type, this.config);
        } else {
          for (const zone of [...children, id]) handler.takeOutZone(zone, this.config);
        }
        return true;
      },
    });
    if (this.hasEnded) return true;
    if (isStored(result) && this.isSelected(item)) this.discovery.MapData.GpsZone = null;
    this.parseGpsZoneConfiguration();
    return isNamed;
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
