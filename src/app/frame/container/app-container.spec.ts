/*
 * Drives the frame of the logged-in area through its menu, logo, panes and back button, and checks
 * what reaches the router, the dialogs, the toasts and the toolbar. Each test prepares the session
 * and the spies, draws the frame with show() and then moves the fake clock over the frame's
 * delays. The toolbar service is shared by all frames drawn within one test, which is how a change
 * of page is played through.
 */
import { TestBed } from '@angular/core/testing';
import { FleetDashboardService } from '@app/cloud';
import {
  AppBaseService,
  ApplicationContext,
  AppToolbarService,
  DialogService,
  Logger,
  PlatformService,
  RouterService,
  ToastsService,
  UnsavedEdits,
} from '@app/core';
import { ClaimKeys, FleetRobotItem, ScreenOrientation, ToolbarIcon } from '@app/model';
import { PageLife, PageLifeSource, Permissions, SystemPages } from '@app/platform';
import { AppContainerComponent } from './app-container';

describe('AppContainerComponent', () => {
  let page: PageLifeSource;
  let context: ApplicationContext;
  let toolbar: AppToolbarService;
  let router: RouterService;
  /** The titles of the open questions, the newest first. */
  let questions: (string | undefined)[];

  beforeEach(() => {
    vi.useFakeTimers();
    page = new PageLifeSource();
    // The tests hold the source themselves and so decide when the page is shown or hidden. This
    // has to come before the first inject, after which TestBed takes no more providers.
    TestBed.configureTestingModule({ providers: [{ provide: PageLife, useValue: page }] });
    context = TestBed.inject(ApplicationContext);
    toolbar = TestBed.inject(AppToolbarService);
    router = TestBed.inject(RouterService);
    // Navigation succeeds without loading a route, so a test can look at the calls alone.
    vi.spyOn(router, 'navigate').mockResolvedValue(true);
    vi.spyOn(router, 'navigateByUrl').mockResolvedValue(true);
    TestBed.inject(DialogService).Stack$.subscribe(
      (stack) => (questions = stack.map(({ title }) => title)),
    );
  });
  afterEach(() => vi.useRealTimers());

  // Roles and other session values have to be set before this runs: the frame reads the role when
  // the page is shown, not at each tap.
  function show() {
    const fixture = TestBed.createComponent(AppContainerComponent);
    page.show();
    fixture.detectChanges();
    const element: HTMLElement = fixture.nativeElement;
    const rows = () => [...element.querySelectorAll<HTMLElement>('nav .row')];
    const labels = () => rows().map((row) => row.textContent.trim());
    // An unknown label gives the index -1 and so no row, and the click throws instead of passing
    // unnoticed.
    const choose = (label: string) => rows()[labels().indexOf(label)].click();
    return { fixture, element, labels, choose, container: fixture.componentInstance };
  }
  // The 100 ms match the delay at the start of askForWifiLocationPermissions, so a second round
  // after the settings is also through when this returns.
  const answer = async (label: string) => {
    TestBed.inject(DialogService).answer(label);
    await vi.advanceTimersByTimeAsync(100);
  };

  it.each([
    [0, 'My robot', 'Add first robot'],
    [1, 'My robot', 'Add another robot'],
    [2, 'My fleet', 'Add another robot'],
  ])('names its entries for %i robots', (robots, home, add) => {
    context.sessionInfo.AmountOfRobots = robots;
    const { fixture, labels } = show();
    const expected = [home, 'Robot Access', 'My profile', add, 'Logout'];
    expect(labels()).toEqual(expected);
    vi.spyOn(context, 'verifyClaim').mockImplementation(
      (claim) => claim === ClaimKeys.CanSeeDocumentation,
    );
    // The entries are kept while the menu is closed. Opening it makes the frame read them again,
    // and only then does the new claim show.
    toolbar.setLeftMenuOpened(true);
    fixture.detectChanges();
    expect(labels()).toEqual([...expected.slice(0, -1), 'Documentation', 'Logout']);
  });

  it('opens offline what needs no cloud', async () => {
    const { choose } = show();
    context.ConnectivityIsEnabled = false;
    // There are unsaved edits, so mayLeave would ask. The missing network is found before that,
    // and the toast comes alone.
    TestBed.inject(UnsavedEdits).watch(() => true, null);
    choose('My profile');
    await vi.advanceTimersByTimeAsync(50);
    expect(router.navigateByUrl).not.toHaveBeenCalled();
    // Nobody leaves, so nothing would be lost.
    expect(questions).toEqual([]);
    const { Collection } = TestBed.inject(ToastsService);
    expect(Collection.map(({ Message }) => Message)).toEqual(['Please activate network!']);
    // Robot Access is handled ahead of both the network check and the edits, so it opens even now.
    choose('Robot Access');
    await vi.advanceTimersByTimeAsync(100);
    expect(router.navigate).toHaveBeenCalledWith(['robot-direct-link'], expect.anything());
  });

  // Each case ends the wait in its own way: the arrival resolves with true or false, the busy
  // display is cancelled while the arrival stays open, or the page is hidden just before a good
  // arrival. Only the first signs out.
  it.each<[string, (arrive: (arrived: boolean) => void) => void, isSignedIn: boolean]>([
    ['has arrived', (arrive) => arrive(true), false],
    ['was refused', (arrive) => arrive(false), true],
    ['is on its way, if he would rather stay', () => context.IsBusy.value!.cancel!(), true],
    ['has arrived, if he was led elsewhere', (arrive) => (page.hide(), arrive(true)), true],
  ])('signs nobody out before what he has sent %s', async (_case, end, isSignedIn) => {
    context.sessionInfo.Token = '0f8fad5b-d9cb-469f-a165-70867728950e';
    const arrival = new Promise<boolean>((arrive) => setTimeout(() => end(arrive), 1000));
    TestBed.inject(UnsavedEdits).followSending(arrival);
    show().choose('Logout');
    // The end comes at 1000 ms. At 900 the sign-out still waits behind the busy display, and at
    // 1100 it is decided.
    await vi.advanceTimersByTimeAsync(900);
    expect([context.sessionInfo.HasToken, !!context.IsBusy.value]).toEqual([true, true]);
    await vi.advanceTimersByTimeAsync(200);
    expect([context.sessionInfo.HasToken, context.IsBusy.value]).toEqual([isSignedIn, null]);
  });

  // The press has to last 500 ms, so 499 is too short. StandardUser holds long enough, but
  // DisplayLogger opens the log only for the RD role.
  it.each([
    ['RD', 499, false],
    ['RD', 500, true],
    ['StandardUser', 500, false],
  ])('opens the session log for %s after %i ms on the logo: %s', (role, time, opens) => {
    context.sessionInfo.Roles = [role];
    const { element } = show();
    const logo = element.querySelector('header img')!;
    logo.dispatchEvent(
      new PointerEvent('pointerdown', { isPrimary: true, button: 0, bubbles: true }),
    );
    vi.advanceTimersByTime(time);
    logo.dispatchEvent(new PointerEvent('pointerup', { bubbles: true }));
    // A browser sends a click after the release as well, so the press is played to its end before
    // the log is checked.
    logo.dispatchEvent(new MouseEvent('click', { detail: 1, bubbles: true }));
    expect(TestBed.inject(Logger).DisplayAppLogger).toBe(opens);
  });

  it('asks for the permissions again after the settings', async () => {
    const ask = vi.spyOn(TestBed.inject(Permissions), 'request').mockResolvedValue(false);
    const settings = vi.spyOn(TestBed.inject(SystemPages), 'openApplication').mockResolvedValue();
    show().choose('Robot Access');
    await vi.advanceTimersByTimeAsync(100);
    expect(questions).toEqual(['Grant permission']);
    // Declining the explanation leaves the permission ungranted, which brings up the second
    // question, about the settings.
    await answer('Cancel');
    expect(questions).toEqual(['Declined permissions']);
    // This must be set before the answer: coming back from the settings asks for the permissions
    // again within the same call.
    ask.mockResolvedValue(true);
    await answer('Settings');
    expect(settings).toHaveBeenCalledOnce();
    expect(router.navigate).toHaveBeenCalledWith(['robot-direct-link'], expect.anything());
    expect(questions).toEqual([]);
  });

  it('asks nothing more when the session ends under a question', async () => {
    vi.spyOn(TestBed.inject(Permissions), 'request').mockResolvedValue(false);
    show().choose('Robot Access');
    await vi.advanceTimersByTimeAsync(100);
    expect(questions).toEqual(['Grant permission']);
    // The page has to be hidden first. Dismissing answers the open question with no, and on a page
    // still shown that would lead to 'Declined permissions'.
    page.hide();
    TestBed.inject(DialogService).dismissAll();
    await vi.advanceTimersByTimeAsync(100);
    expect(questions).toEqual([]);
  });

  it('tells the notification centre when its pane has moved, whatever has moved it', () => {
    const told: unknown[] = [];
    const subscription = AppBaseService.message.subscribe(({ action }) => told.push(action));
    const { element } = show();
    toolbar.setActionIcon(ToolbarIcon.notifications);
    toolbar.openRightDrawer();
    expect(toolbar.actionIcon.value).toBe(ToolbarIcon.notifications_closed);
    // The message goes out 750 ms after the pane was moved, 250 for the pane and 500 more, so at
    // 749 nothing has been told.
    vi.advanceTimersByTime(749);
    expect(told).toEqual([]);
    vi.advanceTimersByTime(1);
    element.querySelector<HTMLElement>('.veil')!.click();
    expect(toolbar.getRightMenuOpened()).toBe(false);
    expect(toolbar.actionIcon.value).toBe(ToolbarIcon.notifications);
    vi.advanceTimersByTime(750);
    expect(told).toEqual(['RefreshData', 'MarkAllAsRed']);
    // The message bus is static and outlives the test, so the subscription has to be given back.
    subscription.unsubscribe();
  });

  it('brings the bell with the menu, and starts closed on the next page', () => {
    show();
    // With no icon beforehand, the bell seen below can only have come from opening the menu.
    toolbar.setActionIcon(null);
    toolbar.openDrawer();
    const icons = () => [toolbar.mainIcon.value, toolbar.actionIcon.value];
    expect(icons()).toEqual([ToolbarIcon.close, ToolbarIcon.notifications]);
    // A second frame on the same toolbar service plays the next page. Its constructor closes the
    // menu that the first one left open.
    show();
    expect(toolbar.getLeftMenuOpened()).toBe(false);
    expect(icons()).toEqual([ToolbarIcon.menu, ToolbarIcon.notifications]);
    // The open right pane turns the bell into notifications_closed, the one icon that the
    // constructor of the next frame changes back.
    toolbar.openRightDrawer();
    show();
    expect(toolbar.getRightMenuOpened()).toBe(false);
    expect(icons()).toEqual([ToolbarIcon.menu, ToolbarIcon.notifications]);
  });

  it('gives up the robot beside the list before it asks whether to quit', () => {
    const platform = TestBed.inject(PlatformService);
    // The frame gives up the robot only on a tablet, in landscape and with a robot selected, so
    // all three are set up here.
    vi.spyOn(platform, 'isTablet').mockReturnValue(true);
    platform.CurrentOrientation.next({ update: true, orientation: ScreenOrientation.landscape });
    const { SelectedRobotBS } = TestBed.inject(FleetDashboardService);
    SelectedRobotBS.next(new FleetRobotItem());
    const { container } = show();
    container.onBackPressed('/robots-list');
    expect(SelectedRobotBS.value).toBeNull();
    expect(questions).toEqual([]);
    // With no robot selected any more, the same press falls through to the question. It is there
    // at once, since ask runs without a pause up to its first await.
    container.onBackPressed('/robots-list');
    expect(questions).toEqual(['Quit App?']);
  });
});
