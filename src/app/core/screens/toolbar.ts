import { inject, Injectable, type OnInit, type ViewContainerRef } from '@angular/core';
import { BehaviorSubject, type Observable, Subject } from 'rxjs';
import { DrawerAction, type ToolbarActions, ToolbarIcon } from '@app/model';
import { RouterService } from '../router-service';

/** What a screen may want of a toolbar that it hasn't placed itself. */
export interface PageToolbar {
  readonly ActionEmitter: Observable<ToolbarActions>;
  currentActionIcon: ToolbarIcon | null;
}

/**
 * What the application's toolbar and its two drawers show. Screens set the lines and icons that they need when they
 * open, and listen to the clicks; the frame draws this state and moves the drawers.
 */
@Injectable({ providedIn: 'root' })
export class AppToolbarService implements OnInit {
  readonly title = new BehaviorSubject<string | null>(null);
  readonly subtitle = new BehaviorSubject<string | null>(null);
  readonly belowtitle = new BehaviorSubject<string | null>(null);

  readonly mainIcon = new BehaviorSubject<ToolbarIcon | null>(null);
  readonly actionIcon = new BehaviorSubject<ToolbarIcon | null>(null);
  readonly alarmsIcon = new BehaviorSubject<ToolbarIcon | null>(null);
  readonly actionIcons = new BehaviorSubject<ToolbarIcon[]>([]);
  readonly overflowMenuItems = new BehaviorSubject<string[]>([]);
  readonly menuVisibility = new BehaviorSubject(true);

  readonly onClickToolbarIcon = new Subject<ToolbarIcon>();
  /** Screens also send null, to forget the last choice. */
  readonly onClickMenuItem = new Subject<string | null>();

  /** Requests to move the left drawer, the menu. Nobody hears them while no frame is shown. */
  readonly DrawerState = new Subject<DrawerAction>();
  /** The same for the right drawer, the notification centre. */
  readonly rightDrawerState = new Subject<DrawerAction>();
  /** The right drawer opens only while the toolbar shows the bell. */
  IsRightDrawerActive = false;

  /** The page toolbar that was created last. */
  Toolbar: PageToolbar | null = null;

  private leftMenuOpened = false;
  private rightMenuOpened = false;
  private backRoute = '';
  private rootVCRef: ViewContainerRef | null = null;
  private dynamicContainer: ViewContainerRef | null = null;
  private actionTracker: unknown = null;

  private readonly router = inject(RouterService);

  ngOnInit(): void {
    this.leftMenuOpened = false;
    this.rightMenuOpened = false;
    this.backRoute = '';
  }

  /** A page with the menu, a title and nothing that it doesn't name. */
  showPage(title: string, actionIcon: ToolbarIcon | null, ...actionIcons: ToolbarIcon[]): void {
    this.title.next(title);
    this.subtitle.next(null);
    this.belowtitle.next(null);
    this.setMainIcon(ToolbarIcon.menu);
    this.setActionIcon(actionIcon);
    this.setActionIcons(actionIcons);
    this.setAlarmsIcon(null);
    this.setOverflowMenuItems([]);
  }

  setMainIcon(icon: ToolbarIcon | null): void {
    this.mainIcon.next(icon);
  }

  setActionIcon(icon: ToolbarIcon | null): void {
    this.IsRightDrawerActive =
      icon === ToolbarIcon.notifications || icon === ToolbarIcon.notifications_closed;
    this.actionIcon.next(icon);
  }

  setActionIcons(icons: ToolbarIcon[]): void {
    this.actionIcons.next(icons);
  }

  setAlarmsIcon(icon: ToolbarIcon | null): void {
    this.alarmsIcon.next(icon);
  }

  setOverflowMenuItems(labels: string[]): void {
    this.overflowMenuItems.next(labels);
  }

  setLeftMenuOpened(opened: boolean): void {
    this.leftMenuOpened = opened;
  }
  getLeftMenuOpened(): boolean {
    return this.leftMenuOpened;
  }

  setRightMenuOpened(opened: boolean): void {
    this.rightMenuOpened = opened;
  }
  getRightMenuOpened(): boolean {
    return this.rightMenuOpened;
  }

  openDrawer(): void {
    this.DrawerState.next(DrawerAction.open);
  }
  closeDrawer(): void {
    this.DrawerState.next(DrawerAction.close);
  }
  toggleDrawer(): void {
    if (this.leftMenuOpened) this.closeDrawer();
    else this.openDrawer();
  }

  openRightDrawer(): void {
    if (this.IsRightDrawerActive) this.rightDrawerState.next(DrawerAction.open);
  }
  closeRightDrawer(): void {
    if (this.IsRightDrawerActive) this.rightDrawerState.next(DrawerAction.close);
  }
  toggleRightDrawer(): void {
    if (this.rightMenuOpened) this.closeRightDrawer();
    else this.openRightDrawer();
  }

  setRightDrawerActive(active: boolean): void {
    this.IsRightDrawerActive = active;
  }
  getRightDrawerActive(): boolean {
    return this.IsRightDrawerActive;
  }

  /** Where `navigateBackTo` leads when there is no page to go back to. */
  setBackRouteNavigation(route: string): void {
    this.backRoute = route;
  }

  async navigateBackTo(): Promise<void> {
    if (this.router.canGoBack() || !this.backRoute) return void this.router.backToPreviousPage();
    if (await this.router.navigate([this.backRoute])) this.backRoute = '';
  }

  /** The view container in which modals open. */
  setRootVCRef(ref: ViewContainerRef | null): void {
    this.rootVCRef = ref;
  }
  getRootVCRef(): ViewContainerRef | null {
    return this.rootVCRef;
  }

  /** The toolbar's place for content that a screen puts there. */
  setDynamicContainerRef(ref: ViewContainerRef | null): void {
    this.dynamicContainer = ref;
  }
  getDynamicContainerRef(): ViewContainerRef | null {
    return this.dynamicContainer;
  }

  setActionTracker(tracker: unknown): void {
    this.actionTracker = tracker;
  }
  getActionTracker(): unknown {
    return this.actionTracker;
  }
}
