import { ChangeDetectionStrategy, Component, inject, ViewChild } from '@angular/core';
import { filter, skipUntil, Subscription, timer } from 'rxjs';
import {
  askFromBus,
  type BusDialog,
  type BusMessage,
  MobileUtils,
  NsBaseComponent,
  ownDialogs,
  text,
  UnsavedEdits,
} from '@app/core';
import { Session } from '@app/cloud';
import { ConfigurationHandler, type GPSZoneItem } from '@app/config-model';
import { AppToolbarComponent } from '@app/frame';
import { RobotBorderCheckComponent, RobotDiscoveryZoneComponent } from '@app/gps-zones';
import {
  ClaimKeys,
  type ConfigData,
  DialogActionType,
  Severity,
  ToastMessage,
  ToolbarActions,
  ToolbarIcon,
} from '@app/model';
import { Foreground, Orientation, Pages, pictureUrl, TapDirective } from '@app/platform';
import {
  ConfigurationSending,
  connectionSucceeded,
  MqttRobotService,
  MapDiscovery,
  RobotDirectLinkService,
} from '@app/robot-link';
import { RobotRemoteControlComponent } from '@app/remote-control';
import { CloudRest } from './cloud-rest';
import { Connecting } from './connecting';
import { RobotConnectionComponent } from './connection';
import { RobotDebugComponent } from './debug';
import { LinkWatch } from './link-watch';
import { type DirectLinkMenuItem, directLinkMenu, menuIcons, PageFeature } from './menu';
import { RobotConfigurationLocalComponent } from './local-configuration';
import { Slides } from './slides';
import { MqttSubscriptionsListComponent } from './subscriptions';

/**
 * One robot on site. The phone is in the robot's own Wi-Fi, so the cloud rests while this page is open. It connects,
 * finds out who the robot is, and holds the pages for everything that can be done with it: each exists only while it is
 * the one that is shown.
 */
@Component({
  selector: 'robot-direct-link',
  imports: [
    AppToolbarComponent,
    MqttSubscriptionsListComponent,
    RobotBorderCheckComponent,
    RobotConfigurationLocalComponent,
    RobotConnectionComponent,
    RobotDebugComponent,
    RobotDiscoveryZoneComponent,
    RobotRemoteControlComponent,
    TapDirective,
  ],
  providers: [CloudRest, Connecting, LinkWatch, Slides],
  templateUrl: './direct-link.html',
  styleUrl: './direct-link.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RobotDirectLinkComponent extends NsBaseComponent {
  menuItems: DirectLinkMenuItem[] | null = null;
  currentActionIcons: ToolbarIcon[] | null = null;
  DebugView = false;
  RDRole = false;
  TechnicianRole = false;

  protected readonly PageFeature = PageFeature;
  protected readonly ToolbarActions = ToolbarActions;
  protected readonly icons = menuIcons;
  protected readonly text = text;
  protected readonly picture = pictureUrl;
  protected readonly slides = inject(Slides);
  protected readonly connecting = inject(Connecting);
  protected readonly watch = inject(LinkWatch);
  protected readonly link = inject(MqttRobotService);
  private readonly session = inject(Session);
  private readonly discovery = inject(MapDiscovery);
  protected readonly service = inject(RobotDirectLinkService);
  private readonly sending = inject(ConfigurationSending);
  private readonly dialogs = ownDialogs();
  private readonly edits = inject(UnsavedEdits);
  private readonly cloudRest = inject(CloudRest);
  private readonly foreground = inject(Foreground);
  private readonly orientation = inject(Orientation);
  private readonly device = inject(MobileUtils);
  private readonly pages = inject(Pages);
  @ViewChild(RobotRemoteControlComponent)
  private readonly remoteControl?: RobotRemoteControlComponent;
  /** Everything that goes on while the page lives, its delays included. */
  private life = new Subscription();
  private hasEnded = false;

  protected isShown(page: PageFeature): boolean {
    return page === this.slides.currentPage;
  }

  /** It tells by itself how the link is. */
  protected get isRemoteControl(): boolean {
    return [PageFeature.DrivingRobot, PageFeature.BorderDiscovery].includes(
      this.slides.currentPage,
    );
  }

  /** Whose configuration all pages share. While it is being read again, somebody else may be connected already. */
  protected get configuredRobot() {
    return ConfigurationHandler.GetInstance().GetRobot();
  }

  /** Borders wait for their verification. */
  protected mustVerify({ id }: DirectLinkMenuItem): boolean {
    return id === PageFeature.BorderCheck && this.connecting.GPSNeedsborderCheck;
  }

  override whenShown(): void {
    super.whenShown();
    const { sessionInfo } = this.ctx;
    this.RDRole = sessionInfo.hasRole('RD');
    this.TechnicianRole = sessionInfo.hasRole('Technician');
    this.currentActionIcons = this.RDRole
      ? [ToolbarIcon.debug, ToolbarIcon.refresh]
      : [ToolbarIcon.refresh];
    // Whoever starts the application again before leaving comes back here.
    sessionInfo.IsRobotAccess = true;

    this.cloudRest.begin();
    this.link.initService();
    this.connecting.acceptsMore = () => this.slides.currentPage === PageFeature.MenuList;
    this.connecting.onPrepared = () => this.configureMenuList();
    this.follow();
  }

  /** The page of the week schedule covers this one and comes back to it. Only what moves has to end. */
  protected override onPageCovered(): void {
    if (this.pages.history.some(({ life }) => life === this.page)) this.link.stopRobot();
    else this.ngOnDestroy();
  }

  protected override onPageShownAgain(): void {}

  override whenHidden(): void {
    if (!this.hasEnded) this.end();
    super.whenHidden();
  }

  private end(): void {
    this.hasEnded = true;
    // First of all: nobody is left to hold it back.
    this.link.stopRobot();
    this.life.unsubscribe();
    this.watch.end();
    this.link.destroyService();
    this.service.destroyService();
    this.discovery.endGlobalTopicsListener();
    this.cloudRest.end();
    this.connecting.robot = null;
    ConfigurationHandler.GetInstance().ClearAll();
    if (this.isTablet) void this.orientation.unlock();
    this.device.dismissSoftKeyboard();
  }

  private follow(): void {
    const { life } = this;
    life.add(this.watch.quit$.subscribe(() => this.leaveConnecting()));
    // Who taps a message before there is a robot isn't beside one any more: the way home opens it.
    const isElsewhere = () => !this.connecting.robot && this.ctx.ConnectivityIsEnabled;
    // Who has opened this page by hand has passed by a message that was waiting already.
    const taps$ = this.pages.canGoBack()
      ? this.session.messageWaits$.pipe(skipUntil(timer(0)))
      : this.session.messageWaits$;
    life.add(taps$.pipe(filter(isElsewhere)).subscribe(() => this.leaveConnecting()));
    life.add(this.discovery.BorderChecking.subscribe((zone) => this.onCurrentBorderCheck(zone)));
    life.add(
      this.foreground.changes$.pipe(filter(Boolean)).subscribe(() => {
        if (this.storage.getBoolean('isBorderCheck')) this.service.reloadUncovered();
      }),
    );
    this.watch.begin();
  }

  private later(ms: number, work: () => void): void {
    this.life.add(timer(ms).subscribe(work));
  }

  // The menu and its pages

  configureMenuList(): void {
    const { robot } = this.connecting;
    const { RDRole, TechnicianRole } = this;
    const canSave = this.verifyClaim(ClaimKeys.CanSaveConfiguration);
    this.menuItems = robot && directLinkMenu(robot, { RDRole, TechnicianRole, canSave });
    // The menu says so itself, with the name of the robot where the message lies.
    this.toast.forget(connectionSucceeded());
  }

  onMenuItemTap({ enabled, id, toast }: DirectLinkMenuItem): void {
    if (!enabled) {
      if (toast) this.toast.AddMessage(toast);
      return;
    }
    if (!this.connecting.ConfigIsPrepared || !this.link.getConnected()) return;
    const page = id === PageFeature.BorderDiscovery ? PageFeature.SelectBorderDiscovery : id;
    this.slides.slideTo('left', page);
  }

  /** Each arrival at the menu reads everything again. */
  getMenuList(): void {
    const mustTurn = this.isIOS && (this.isTablet || (this.isLandscape && !this.isRemoteControl));
    if (mustTurn) {
      this.storage.storeBoolean('isRemoteControl', false);
      void this.orientation.lockPortrait();
    }
    this.later(mustTurn ? 350 : 0, () => {
      if (!this.slides.slideTo('right', PageFeature.MenuList)) return;
      this.later(350, () => {
        // Whoever has gone on works with what is there: it must not be exchanged under their hands.
        if (this.slides.currentPage === PageFeature.MenuList) void this.watch.readAgain();
      });
    });
  }

  setToolbarActions(action: ToolbarActions): void {
    switch (action) {
      case ToolbarActions.GoBack:
      case ToolbarActions.Close:
        void this.confirmationDialogBeforeQuit();
        break;
      case ToolbarActions.Refresh:
        this.watch.refresh();
        break;
      case ToolbarActions.Debug:
        this.DebugView = true;
    }
  }

  onCloseSelectBorderDiscovery(zone: GPSZoneItem | null | undefined): void {
    if (!zone) return this.getMenuList();
    this.discovery.MapData.GpsZone = zone;
    this.slides.slideTo('left', PageFeature.BorderDiscovery);
  }

  /** A recorded zone that the robot has to verify leads on to the verification. */
  onCloseBorderDiscovery(zone: GPSZoneItem | null | undefined): void {
    if (!zone) return this.getMenuList();
    this.discovery.MapData.GpsZoneChecking = zone;
    this.slides.slideTo('right', PageFeature.BorderCheck);
  }

  onCloseBorderCheck(): void {
    this.discovery.setGpsZoneCheckingNull();
    this.getMenuList();
  }

  /** What the robot says on its fault topic beside its faults. */
  onHandleControlEvents(state: string): void {
    if (state !== 'manualstop' && state !== 'shuttingdown') return;
    const message = text(
      'robot.direct.link.stop.connection.state.msg',
      'Do you want to stop connection following {0}?',
      state,
    );
    void this.confirmationDialogBeforeQuit(message);
  }

  onCurrentBorderCheck(zone: GPSZoneItem | null): void {
    if (!zone) return;
    this.later(250, () => {
      if (this.slides.currentPage === PageFeature.MenuList) this.service.reloadConfiguration();
    });
  }

  // The configuration

  onCloseConfigurator(value?: 'reload' | void): void {
    if (value === 'reload') {
      // What is held has edits that nobody wants: without a robot to read it from, there is no configuration.
      this.connecting.ConfigIsPrepared = false;
      this.service.reloadConfiguration((isReloaded) => {
        if (isReloaded) return;
        const message = text(
          'robot.direct.link.configuration.error.after.reload',
          'The robot has not sent back its last updated configuration. The data may not have been correctly refreshed! You should retry manually...',
        );
        void this.watch.showErrorDialog(message, { message }, true);
      });
    }
    this.getMenuList();
  }

  /** Where no robot answers, nobody has to wait for that, and what has been edited stays. */
  private isLinked(): boolean {
    const isLinked = this.link.getConnected();
    if (!isLinked)
      this.toast.ErrorTranslated(
        'robot.direct.link.mqtt.robot.connection.failed',
        null,
        'Robot Connection Error!',
      );
    return isLinked;
  }

  onRefreshConfiguration(): void {
    if (!this.isLinked()) return;
    this.watch.setMqttRequiredSubscriptions();
    // At once: an editor opened now would edit what is replaced a moment later.
    this.connecting.keepWaiting(true);
  }

  /** Without a document, the one that all screens share is sent. */
  async onSendToRobot(config?: ConfigData | null, closeAfter = true): Promise<void> {
    if (!this.isLinked()) return;
    const configuration = ConfigurationHandler.GetInstance();
    const sent =
      config ??
      configuration.GetConfig(configuration.GetConfigData(), ({ msg }) =>
        this.toast.AddMessage(new ToastMessage(msg, Severity.Error, 0)),
      );
    if (!sent) return;
    const { OK, TOAST } = await this.sending.send(sent, () => this.getMenuList());
    if (TOAST) this.toast.AddMessage(TOAST);
    if (!OK || this.slides.currentPage === PageFeature.MenuList) return;
    this.service.reloadConfiguration(() => {
      if (closeAfter && this.slides.currentPage === PageFeature.Configuration) this.getMenuList();
    });
  }

  // Questions, and the way out

  async confirmationDialogBeforeQuit(message?: string): Promise<void> {
    const answer = await this.dialogs.ask({
      cancelable: true,
      title: text('robot.direct.link.stop.connection.title', 'Stop Connection?'),
      message:
        message ?? text('robot.direct.link.stop.connection.msg', 'Do you want to stop connection?'),
      actions: {
        quit: text('global.messages.modal.buttons.quit', 'Quit'),
        cancel: text('global.messages.modal.buttons.cancel', 'Cancel'),
      },
      main: 'cancel',
    });
    if (answer === 'quit' && (await this.remoteControl?.mayLeave()) !== false) this.onBack();
  }

  /** Below what is told about the connection, something may still be edited. */
  async leaveConnecting(): Promise<void> {
    if (await this.edits.mayLeave(this.page)) this.onBack();
  }

  onBack(): void {
    this.watch.ShowConnection = false;
    this.DebugView = false;
    this.ctx.sessionInfo.IsRobotAccess = false;
    if (this.rs.backToPreviousPage()) return;
    // The home page starts before this one has left.
    this.end();
    const transition = { name: 'slideRight', duration: 250, curve: 'easeIn' } as const;
    void this.rs.navigateToHome({ transition });
  }

  override onBusMessage(message: BusMessage): void {
    if (message.target !== 'Configurator') return;
    if (message.toast) this.toast.AddMessage(message.toast);
    if (message.dialog) void this.answerBus(message.dialog);
  }

  private async answerBus(dialog: BusDialog): Promise<void> {
    const type = await askFromBus(this.dialogs, dialog);
    if (type === DialogActionType.RELOAD) this.service.reloadConfiguration();
    if (type === DialogActionType.QUIT) this.onBack();
    if (type === DialogActionType.SAVE) void this.onSendToRobot(null, false);
  }
}
