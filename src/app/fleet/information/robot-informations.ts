/*
 * Gathers what the cloud holds about one robot and hands it to the information blocks. Showing the
 * page finds the robot by the serial number in the route and starts Refresh, which makes four
 * reads in turn and puts their results on screen only when all have answered. A counter makes sure
 * that a load overtaken by a newer one, or by leaving the page, changes nothing. A load that
 * lacked a network is marked as due and made up for when the connection returns.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import {
  FleetDashboardService,
  NexilService,
  RobotActionsService,
  RobotsService,
} from '@app/cloud';
import { ModalOpener } from '@app/controls';
import {
  FeaturesProfilesPipe,
  isOnline,
  ModalSharedService,
  NetworkDown,
  NsBaseComponent,
  text,
  zonedDate,
} from '@app/core';
import { AppToolbarComponent, CustomActivityIndicatorComponent } from '@app/frame';
import {
  ClaimKeys,
  Features,
  type FleetRobotItem,
  ToolbarActions,
  type VpnInformation,
} from '@app/model';
import { TapDirective } from '@app/platform';
import { settings } from '@env/settings';
import { FieldTypesComponent } from './field-types';
import { GeneralInformationComponent } from './general-information';
import { InstalldatesInformationComponent } from './installdates-information';
import { NexilInformationComponent } from './nexil-information';
import type { InstallPeriod, RobotRecord, UnitRecord, VersionRecord } from './records';
import { SoftwareInformationComponent } from './software-information';
import { VpnInformationComponent } from './vpn-information';
import { vpnInformation } from './vpn-link';

/** What the cloud's books hold about one robot, beyond how it is doing. */
@Component({
  selector: 'robot-informations',
  imports: [
    AppToolbarComponent,
    CustomActivityIndicatorComponent,
    FieldTypesComponent,
    GeneralInformationComponent,
    InstalldatesInformationComponent,
    NexilInformationComponent,
    SoftwareInformationComponent,
    TapDirective,
    VpnInformationComponent,
  ],
  templateUrl: './robot-informations.html',
  styleUrl: './robot-informations.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RobotInformationsComponent extends NsBaseComponent {
  robot: FleetRobotItem | null = null;
  ShowRetryButton = false;
  VersionInfo: VersionRecord | null = null;
  NexilInfo: UnitRecord | null = null;
  VpnInformation: VpnInformation | null = null;
  InstallDates: InstallPeriod[] = [];
  RobotInfo: RobotRecord | null = null;

  readonly IsVPNInfoVisible = this.verifyClaim(ClaimKeys.CanSeeVPNLink);
  readonly IsNXLInfoVisible = this.verifyClaim(ClaimKeys.CanSeeNexilInformation);
  readonly IsFieldTypesVisible = this.verifyClaim(ClaimKeys.CanManageTypeOfField);

  protected readonly text = text;
  protected isLoading = false;
  private readonly serial = inject(ActivatedRoute).snapshot.paramMap.get('serial');
  private readonly fleet = inject(FleetDashboardService);
  private readonly actions = inject(RobotActionsService);
  private readonly robots = inject(RobotsService);
  private readonly units = inject(NexilService);
  private readonly profileFeatures = inject(FeaturesProfilesPipe);
  private readonly opener = inject(ModalOpener);
  private readonly modals = inject(ModalSharedService);
  /** Only the newest load counts. */
  private loads = 0;
  /** It is read again when there is a network. */
  private isDue = false;

  /**
   * Needs both the user's claim and the feature in the robot's profile.
   */
  protected get hasVpn(): boolean {
    const { IsVPNInfoVisible, profileFeatures, robot } = this;
    return IsVPNInfoVisible && profileFeatures.transform(robot?.DataProfile, Features.RobotVpnLink);
  }

  /** What others command is not followed here: the bar that tells of it lies on another page. */
  override whenShown(): void {
    super.whenShown();
    // Stopped while the page is shown and started again in whenHidden, so the two calls have to
    // stay a pair.
    this.actions.stopActionTimer();
    this.setRobot(this.fleet.getRobotItem(this.serial));
  }

  override whenHidden(): void {
    super.whenHidden();
    // Outdates a load that is still running. If load 1 is open, the counter goes to 2, and when
    // the answers come, 1 no longer equals 2 and they are dropped.
    this.loads++;
    // The outdated load returns without touching this flag, so it has to be cleared here.
    this.isLoading = false;
    // Without a robot, Refresh does nothing, so a returning network starts no load while the page
    // is hidden.
    this.robot = null;
    this.actions.startActionTimer();
  }

  override onConnectivityChange(): void {
    if (this.isDue && this.ctx.ConnectivityIsEnabled) void this.Refresh();
  }

  override onBackPressed(): void {
    // An open modal takes the back button first; only without one does it leave the page.
    if (this.modals.hasModals()) this.modals.closeLastModal();
    else this.rs.backToPreviousPage();
  }

  setIconActions(action: ToolbarActions): void {
    if (action === ToolbarActions.Refresh) this.setRobot(this.robot);
    else this.rs.backToPreviousPage();
  }

  setRobot(robot: FleetRobotItem | null): void {
    // With no robot found, what is on screen stays, and no load starts.
    if (!robot) return;
    this.robot = robot;
    void this.Refresh();
  }

  /** One after the other; the first failure ends it, and leaves what was read before. */
  async Refresh(): Promise<void> {
    const { robot, robots } = this;
    if (!robot) return;
    this.isDue = !isOnline(this);
    if (this.isDue) {
      // Data from an earlier load stays visible offline, so the retry button is offered only when
      // there is none.
      this.ShowRetryButton = !this.RobotInfo;
      return;
    }
    // Taken before the first wait, so each load has its own number to compare afterwards.
    const load = ++this.loads;
    const serial = robot.SerialNumber;
    this.isLoading = true;
    this.ShowRetryButton = false;
    try {
      const version = await firstValueFrom(robots.GetVersionInfo<VersionRecord>(serial));
      const unit = await firstValueFrom(this.units.GetNexilInfoForRobot<UnitRecord | null>(serial));
      const periods = await firstValueFrom(robots.GetInstallDates<InstallPeriod[]>(serial));
      const record = await firstValueFrom(robots.GetRobot<RobotRecord>(serial));
      // Checked after the last read, hence an outdated load still makes its remaining requests,
      // but their answers are not shown.
      if (load !== this.loads) return;
      // Offline, the device itself answers, with nothing.
      this.isDue = !this.ctx.ConnectivityIsEnabled;
      // Goes to the catch below, which logs and tells it. isDue stays set, so the load is repeated
      // once the network is back.
      if (this.isDue) throw new NetworkDown();
      // The fields are filled only from here on, so a failed read leaves the earlier content whole
      // and never mixes it with new parts.
      this.VersionInfo = version;
      this.showUnit(unit, robot);
      this.InstallDates = Array.isArray(periods) ? periods.map((period) => this.shown(period)) : [];
      this.RobotInfo = record;
    } catch (error) {
      // The failure of an outdated load is of no interest any more, so it is neither logged nor
      // shown.
      if (load !== this.loads) return;
      this.logger.error(error as object, 'RobotInformationsComponent');
      this.ShowRetryButton = !this.RobotInfo;
      this.toast.Failure(error);
    }
    // Reached after success and failure of the newest load only; an older one must not end the
    // busy state of its successor.
    this.isLoading = false;
  }

  private showUnit(unit: UnitRecord | null, robot: FleetRobotItem): void {
    // The value of this one property is replaced, in the record itself, by the model from the
    // fleet's data, or by an empty text if that has none.
    for (const property of unit?.Properties ?? [])
      if (property.Name === 'nexil.propertyType.robotType') property.Value = robot.RobotModel ?? '';
    this.NexilInfo = unit;
    // Derived from the same unit, so both fields are set together and cannot belong to different
    // robots.
    this.VpnInformation = vpnInformation(unit, settings.vpnDomain);
  }

  private shown({ Year, Start, End }: InstallPeriod): InstallPeriod {
    const format = this.ctx.sessionInfo.DateFormat || 'DD/MM/YYYY';
    // Makes a new period instead of changing the one received. Where zonedDate gives an empty
    // text, '-' stands in the table.
    return { Year, Start: zonedDate(Start, format) || '-', End: zonedDate(End, format) || '-' };
  }

  OpenUrl(url: string): void {
    // A web page needs the network, so the user is told at once instead of getting a page that
    // cannot load.
    if (!this.ctx.ConnectivityIsEnabled) return this.toast.NoNetwork();
    void this.opener.openWebPage({ url });
  }
}
