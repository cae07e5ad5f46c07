import { ChangeDetectionStrategy, Component, EventEmitter, inject, Output } from '@angular/core';
import {
  type AnyGPSObject,
  ConfigurationHandler,
  getGpsType,
  type GPSObject,
  type GPSZoneItem,
} from '@app/config-model';
import { changedThings } from '@app/configurator/document/checks';
import { DialogService, NsBaseComponent, text } from '@app/core';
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
import { ConfigurationSending, MapDiscovery, RobotDirectLinkService } from '@app/robot-link';
import { answers, questions } from './list-questions';
import { deletePicture, editPicture, pictureOf } from './look';
import { WorkShares } from './work-shares';
import { DiscoveryZoneDetailsComponent } from './zone-details';

const { GPSDZ_NO_WIRE, GPSNOGOZ, GPSDEFINEDPATH } = GPSZoneType;

/**
 * The GPS objects of the robot: one is picked to be recorded, and here they are made, edited and deleted. Each change
 * goes to the robot at once, and what is listed then is what the robot has sent back.
 */
@Component({
  selector: 'robot-discovery-zone',
  imports: [AppToolbarComponent, DiscoveryZoneDetailsComponent, TapDirective],
  providers: [WorkShares],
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
  private readonly service = inject(RobotDirectLinkService);
  private readonly sending = inject(ConfigurationSending);
  private readonly dialogs = inject(DialogService);
  private readonly shares = inject(WorkShares);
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
    this.takeBackEdits();
  }

  override ngOnDestroy(): void {
    this.hasEnded = true;
    super.ngOnDestroy();
  }

  /** The configurator leaves its edits behind when the link is lost for good. They must not go with what is sent here. */
  private takeBackEdits(): void {
    const handler = ConfigurationHandler.GetInstance();
    const edited = handler.GetConfig(this.config);
    this.callOff();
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

  parseGpsZoneConfiguration(): void {
    const { GPSDZones, GPSDNoGoZones, DefinedPaths } = this.config;
    const staffOnly = this.isStaff
      ? [...GPSDNoGoZones.map(itemOf), ...(DefinedPaths ?? []).map(itemOfPath)]
      : [];
    this.GPSItems = [...GPSDZones.map(itemOf), ...staffOnly];
    this.SelectedGPSItem = this.discovery.MapData.GpsZone;
  }

  /**
   * Lists what the robot has now. What it has is known when it `hasConfirmed` the last change; otherwise nobody goes on
   * without its answer, since all that is sent next is built on that.
   */
  private async reload(hasConfirmed: boolean): Promise<void> {
    const isReloaded = await new Promise<boolean>((resolve) =>
      this.service.reloadConfiguration((isReloaded) => resolve(isReloaded)),
    );
    if (this.hasEnded) return;
    this.parseGpsZoneConfiguration();
    if (isReloaded || hasConfirmed) return;
    const answer = await this.dialogs.askAnyway(questions.unanswered());
    if (this.hasEnded) return;
    if (answer === answers.retry()) await this.reload(false);
    else this.Close.emit(null);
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
    return (await this.dialogs.ask(questions.overwrite())) === answers.ok();
  }

  // Creating and editing

  // Whole lists are sent, so each change begins with what the robot has now: others may have stored something since.

  async onCreateItem(): Promise<void> {
    await this.reload(true);
    if (this.hasEnded) return;
    const isComplete = await this.shares.verifyPercentage();
    if (!isComplete) this.callOff();
    if (this.hasEnded) return;
    if (!isComplete) return this.Close.emit(null);
    this.CurrentGPSItem = null;
    this.GPSZoneDetailsDialog = true;
  }

  /** Undefined when the robot doesn't have it any more. */
  private async readAgain({ id, type }: GPSZoneItem): Promise<GPSZoneItem | undefined> {
    await this.reload(true);
    if (this.hasEnded) return undefined;
    return this.GPSItems.find((item) => item.id === id && item.type === type);
  }

  async onEditItem(chosen: GPSZoneItem): Promise<void> {
    const item = await this.readAgain(chosen);
    if (!item) return;
    this.CurrentGPSItem = item;
    this.GPSZoneDetailsDialog = true;
  }

  /** The editor stays with all that was typed until the robot has taken it. */
  async onCloseItemDetails(saved: GPSZoneItem | null): Promise<void> {
    const close = () => {
      this.CurrentGPSItem = null;
      this.GPSZoneDetailsDialog = false;
    };
    if (!saved) close();
    // A zone that has become a no-go zone leaves its work to the others.
    if (saved && (await this.shares.verifyPercentage())) await this.onSendToRobot(close);
    else this.callOff();
  }

  /** What was changed for something that does not happen must not reach the robot with something else. */
  private callOff(): void {
    ConfigurationHandler.GetInstance().DropEdits();
    this.parseGpsZoneConfiguration();
  }

  // Sending

  /** Sends what has just been changed. `done` follows when the robot has it. */
  private async onSendToRobot(
    done: () => void,
    mend?: (refusal: string) => Promise<boolean>,
  ): Promise<void> {
    const { OK, KO, TOAST, unconfirmed } = await this.sending.sendChange({
      mend,
      tellBroken: (failure) => this.confirmationDialogOnErrorQuit(failure),
    });
    if (this.hasEnded) return;
    if (OK || TOAST) done();
    this.parseGpsZoneConfiguration();
    if (OK || KO) await this.reload(!!OK && !unconfirmed);
  }

  private async confirmationDialogOnErrorQuit(failure: string): Promise<void> {
    const answer = await this.dialogs.ask(questions.broken(failure, this.CanEdit));
    if (answer === answers.quit() && !this.hasEnded) this.Close.emit(null);
  }

  // Deleting

  async confirmationToDeleteItem(item: GPSZoneItem): Promise<void> {
    const question = questions.remove(item.label, isDiscovered(item), this.childrenOf(item));
    const answer = await this.dialogs.ask(question);
    if (answer !== answers.remove() || this.hasEnded) return;
    const present = await this.readAgain(item);
    if (present) await this.onDeleteItem(present);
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
    if (type === GPSNOGOZ || type === GPSDEFINEDPATH) {
      handler.removeGpsZone(id, type, this.config);
    } else {
      const family = [...this.childrenOf(item), data as GPSDefinedZone];
      if (!(await this.shares.verifyPercentage(family))) return this.callOff();
      for (const { ParcelId } of family) handler.takeOutZone(ParcelId, this.config);
    }
    await this.sendToRobotRemoveParcel(item);
  }

  private sendToRobotRemoveParcel(item: GPSZoneItem): Promise<void> {
    const forget = () => {
      if (this.isSelected(item)) this.discovery.MapData.GpsZone = null;
    };
    return this.onSendToRobot(forget, async (refusal) => {
      const hasWrongShares = refusal.toLowerCase().includes('parcel percentage are invalid');
      if (!hasWrongShares || item.type === GPSDEFINEDPATH) return false;
      return this.shares.openWorkPercentageSettings([Number(item.id)]);
    });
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
