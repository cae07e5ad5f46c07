import { ChangeDetectionStrategy, Component, inject, InjectionToken } from '@angular/core';
import { Subscription } from 'rxjs';
import { FleetDashboardService, Session } from '@app/cloud';
// The file itself: its folder's index would bring the whole configuration model into the first page.
import { transferTexts } from '@app/config-model/transfer-texts';
import { AppToolbarComponent, Late, type LateComponent } from '@app/controls';
import {
  AppBaseService,
  AppToolbarService,
  type BusMessage,
  MobileUtils,
  ModalSharedService,
  NsBaseComponent,
  StatusBarUtils,
  text,
  UnsavedEdits,
} from '@app/core';
import {
  ClaimKeys,
  DrawerAction,
  DrawerSide,
  RoleId,
  ToolbarActions,
  ToolbarIcon,
} from '@app/model';
import { Orientation, pictureUrl, SwipeDirective, TapDirective } from '@app/platform';
import { Covered } from '../layers/covered';
import { Pane } from './pane';
import { Questions } from './questions';

/** The list of notifications in the right pane. */
export const NOTIFICATION_CENTRE = new InjectionToken<LateComponent>('NOTIFICATION_CENTRE');

/** A pane has opened or closed by then, and half a second has gone. */
const AFTER_PANE = 250 + 500;

interface Entry {
  route: string;
  label: string;
  /** Of the icon font, or a picture that takes the colour of the text. */
  icon?: string;
  picture?: string;
  /** It leads to the page on screen. */
  isCurrent?: boolean;
}

const pictogram = (name: string) =>
  `url(${pictureUrl(`~/assets/images/robots/menu_icons/${name}.png`)})`;

/**
 * The frame of the logged-in area: toolbar, menu and notifications. Each page of the area stands in one of its own.
 *
 * Whether a pane is open is told by `AppToolbarService` alone. The panes of a new page start closed; those of a page
 * that was covered are as they were.
 */
@Component({
  selector: 'app-container',
  imports: [AppToolbarComponent, Covered, Late, Pane, SwipeDirective, TapDirective],
  providers: [Questions],
  templateUrl: './app-container.html',
  styleUrl: './app-container.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
  host: { '[class.wide]': 'isTablet && isLandscape', '(click)': 'onFrameClick($event)' },
})
export class AppContainerComponent extends NsBaseComponent {
  RDRole = false;
  version = '';

  protected readonly toolbar = inject(AppToolbarService);
  protected readonly notificationCentre = inject(NOTIFICATION_CENTRE, { optional: true });
  protected readonly logo = pictureUrl('res://logo_branding');
  protected readonly text = text;

  private readonly modals = inject(ModalSharedService);
  private readonly questions = inject(Questions);
  private readonly device = inject(MobileUtils);
  private readonly statusBar = inject(StatusBarUtils);
  private readonly orientation = inject(Orientation);
  private readonly fleet = inject(FleetDashboardService);
  private readonly session = inject(Session);
  private readonly edits = inject(UnsavedEdits);
  private requests = Subscription.EMPTY;
  private lastEntries: Entry[] = [];

  constructor() {
    super();
    const { toolbar } = this;
    this.markClosed();
    toolbar.setRightMenuOpened(false);
    if (toolbar.actionIcon.value === ToolbarIcon.notifications_closed)
      toolbar.setActionIcon(ToolbarIcon.notifications);
  }

  get CurrentRoute(): string {
    return this.rs.url.split('?')[0];
  }

  get AmountOfRobots(): number {
    return this.ctx.sessionInfo.AmountOfRobots;
  }

  get Email(): string {
    return this.ctx.sessionInfo.Login ?? '';
  }

  /** Nobody sees them while the menu is closed. */
  protected get entries(): Entry[] {
    if (this.toolbar.getLeftMenuOpened() || !this.lastEntries.length)
      this.lastEntries = this.readEntries();
    return this.lastEntries;
  }

  private readEntries(): Entry[] {
    const robots = this.AmountOfRobots;
    const entries: Entry[] = [
      {
        route: '/',
        picture: pictogram('robot_icon_white'),
        label: robots > 1 ? text('menu.myFleet', 'My fleet') : text('menu.myRobot', 'My robot'),
      },
      {
        route: '/robot-direct-link',
        picture: pictogram('robot_icon_wifi_white'),
        label: text('menu.direct-link', 'Robot Access'),
      },
      { route: '/profile', icon: 'fa-user', label: text('menu.myProfile', 'My profile') },
      {
        route: '/robot-activation',
        icon: 'fa-plus-circle',
        label: robots
          ? text('menu.addOtherRobot', 'Add another robot')
          : text('menu.addFirstRobot', 'Add first robot'),
      },
    ];
    if (this.verifyClaim(ClaimKeys.CanSeeDocumentation)) {
      const label = text('menu.documentation', 'Documentation');
      entries.push({ route: '/documentation', icon: 'fa-book', label });
    }
    const current = this.CurrentRoute;
    for (const entry of entries) {
      const addresses = entry.route === '/' ? ['', '/', '/robots-list'] : [entry.route];
      entry.isCurrent = addresses.includes(current);
    }
    return entries;
  }

  override whenShown(): void {
    super.whenShown();
    this.logger.debug('NS * AppContainerComponent * whenShown');
    const { sessionInfo } = this.ctx;
    this.RDRole = sessionInfo.hasRole(RoleId[RoleId.RD]);
    const { release, build, description } = AppBaseService.appInfos;
    this.version = `${release} (${build}${description && ` ${description}`})`;

    this.requests.unsubscribe();
    this.requests = this.toolbar.DrawerState.subscribe((action) =>
      this.onDrawer(action, DrawerSide.left),
    );
    this.requests.add(
      this.toolbar.rightDrawerState.subscribe((action) => this.onDrawer(action, DrawerSide.right)),
    );
    this.statusBar.hideStatusBar();
    this.statusBar.setStatusBarBackground();
    // The remote control holds phones sideways.
    if (!this.isTablet && this.isLandscape && !this.storage.getBoolean('isRemoteControl'))
      void this.orientation.lockPortrait();
    sessionInfo.IsRobotAccess = false;
  }

  override whenHidden(): void {
    super.whenHidden();
    this.logger.debug('NS * AppContainerComponent * whenHidden');
    this.requests.unsubscribe();
    // The fleet may be on its way for the page that follows: its download goes on.
    this.fleet.CancelStatusCallIfAny();
  }

  override onBusMessage({ target, action }: BusMessage): void {
    if (target === 'app-container' && action === 'dismiss') this.tap();
  }

  /** Puts the keyboard of the screen away. */
  override tap(): void {
    this.device.dismissSoftKeyboard();
  }

  protected onFrameClick(event: Event): void {
    const controls = 'a, button, input, select, textarea, label, [tabindex="0"]';
    if (!(event.target as Element).closest(controls)) this.tap();
  }

  // The panes

  setIconActions(action: ToolbarActions): void {
    if (action === ToolbarActions.ToggleLeftMenu) this.toolbar.toggleDrawer();
    if (action === ToolbarActions.ToggleRightMenu) this.toolbar.toggleRightDrawer();
  }

  /** Closing the menu with a route chooses the entry of that route. */
  onDrawer(action: DrawerAction, side: DrawerSide, route?: string): void {
    const { toolbar } = this;
    const opens = action === DrawerAction.open;
    if (side === DrawerSide.right) {
      toolbar.setActionIcon(opens ? ToolbarIcon.notifications_closed : ToolbarIcon.notifications);
      toolbar.setRightMenuOpened(opens);
      if (opens) this.markClosed();
      this.tellNotificationCentre(opens ? 'RefreshData' : 'MarkAllAsRed');
    } else if (opens) {
      if (toolbar.getRightMenuOpened()) this.onDrawer(DrawerAction.close, DrawerSide.right);
      toolbar.setMainIcon(ToolbarIcon.close);
      toolbar.setLeftMenuOpened(true);
      toolbar.setActionIcon(ToolbarIcon.notifications);
    } else if (route) void this.onRouteHandler(route);
    else this.markClosed();
  }

  /** By a tap beside the pane, or a stroke. */
  protected closePanes(): void {
    if (this.toolbar.getLeftMenuOpened()) this.onDrawer(DrawerAction.close, DrawerSide.left);
    if (this.toolbar.getRightMenuOpened()) this.onDrawer(DrawerAction.close, DrawerSide.right);
  }

  private markClosed(): void {
    this.toolbar.setMainIcon(ToolbarIcon.menu);
    this.toolbar.setLeftMenuOpened(false);
  }

  private tellNotificationCentre(action: 'RefreshData' | 'MarkAllAsRed'): void {
    const tell = () => AppBaseService.message.next({ target: 'notifications-center', action });
    setTimeout(tell, AFTER_PANE);
  }

  // The menu

  onDrawerItemTap(route: string): void {
    this.onDrawer(DrawerAction.close, DrawerSide.left, route);
  }

  async onRouteHandler(route: string): Promise<void> {
    this.markClosed();
    // The robot on site lies above the page, which stays as it is.
    if (route === '/robot-direct-link') return this.askForWifiLocationPermissions();
    const needsCloud = route !== '/' && route !== '/login';
    if (needsCloud && !this.ctx.ConnectivityIsEnabled) return this.toast.NoNetwork();
    if (!(await this.edits.mayLeave())) return;
    if (route === '/login') {
      if (await this.hasArrived()) this.Logout();
      return;
    }
    this.fleet.setSelectedRobotId();
    void this.rs.navigateToRoute(route);
  }

  /** Whoever signs out waits for what he has sent. He stays when he would rather, or has to read that it was refused. */
  private async hasArrived(): Promise<boolean> {
    const { arrival } = this.edits;
    if (!arrival) return true;
    const hasArrived = await new Promise<boolean>((resolve) => {
      const cancel = () => resolve(false);
      void this.ctx.busy.during(transferTexts.stillSending(), arrival, { cancel }).then(resolve);
    });
    // A message may have led him elsewhere meanwhile.
    return hasArrived && this.page?.shown !== false;
  }

  /** For support staff. */
  DisplayLogger(): void {
    if (this.RDRole) this.logger.DisplayAppLogger = true;
  }

  /** The page of the direct link works on the robot's own Wi-Fi, which Android shows only to who may know the place. */
  async askForWifiLocationPermissions(): Promise<void> {
    if (!this.isIOS) {
      await this.delay(100);
      const granted = await this.requestPermissions(
        ['ACCESS_NETWORK_STATE', 'ACCESS_WIFI_STATE', 'ACCESS_FINE_LOCATION'],
        null,
        () => this.askForPermissionsExplanationDialog(),
      );
      // The end of the session answers all questions.
      if (this.page?.shown === false) return;
      if (!granted) return this.askForAppSettingsDialog();
    }
    void this.rs.navigateToRobotDirectLink();
  }

  askForPermissionsExplanationDialog(): Promise<boolean> {
    return this.questions.ask(
      ['feature.need.permission.title', 'Grant permission'],
      [
        'permission.wifi.location.explanation',
        'Robot access features require Wi-Fi and location permissions. Please activate your Wi-Fi and GPS location services.',
      ],
      ['modal.buttons.ok', 'Ok'],
    );
  }

  async askForAppSettingsDialog(): Promise<void> {
    const open = await this.questions.ask(
      ['about.needed.permission.title', 'Declined permissions'],
      [
        'permission.wifi.location.refused.explanation',
        'Permissions regarding the use of Wi-Fi and GPS location are declined. Please go to application settings to activate them.',
      ],
      ['modal.buttons.settings', 'Settings'],
    );
    if (!open) return;
    await this.showAppSettings();
    await this.askForWifiLocationPermissions();
  }

  /** The e-mail address and the password stay on the device, for the next time. */
  Logout(): void {
    this.session.signOut();
  }

  // The back button

  /** One press does one thing, the nearest. */
  override onBackPressed(url: string): void {
    const { fleet, modals, toolbar } = this;
    const isAt = (...places: string[]) => places.some((place) => url.includes(place));

    if (toolbar.getLeftMenuOpened() || toolbar.getRightMenuOpened()) return this.closePanes();
    // Those pages, and an open list of alarms, see to it themselves.
    if (isAt('/robot/', '/robot-configuration/', '/robot-configuration-scheduler/')) return;
    if (modals.AlarmListIsOpened) return;
    if (modals.hasModals()) return modals.closeLastModal();
    const besideList = this.isTablet && this.isLandscape && fleet.SelectedRobot;
    if (isAt('/robots-list') && besideList) return fleet.setSelectedRobotId();
    if (isAt('/robots-list', '/robot-activation', '/documentation', '/profile'))
      this.confirmationDialogBeforeQuit();
  }

  confirmationDialogBeforeQuit(): void {
    void this.questions.askToQuit();
  }
}
