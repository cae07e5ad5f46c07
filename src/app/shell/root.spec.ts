/*
 * Runs the root component with the application's own providers and route table, but with an empty
 * page behind each route that has a component. Before each test a session is admitted that knows
 * one robot, `VL1`, and the root is created. The tests then act from outside, through the router,
 * the session, the back button or the message bus, and read the result from the router's address,
 * the page history and the context. Many go home first, so that the list is already open when the
 * case itself begins.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, type Routes } from '@angular/router';
import { InterfaceLanguage } from '@app/account/interface-language';
import { FleetDashboardService, Session } from '@app/cloud';
import { ConfigurationHandler } from '@app/config-model';
import {
  AppBaseService,
  ApplicationContext,
  ApplicationSessionInfos,
  AppToolbarService,
  DialogService,
  Logger,
  NetworkService,
  RouterService,
} from '@app/core';
import { FleetRobotItem, SpecialValues } from '@app/model';
import { BackButton, MapViews, Modals, OpenLayers, Pages } from '@app/platform';
import { applicationConfig } from './application-config';
import { Root } from './root';
import { routes } from './routes';

/**
 * Renders nothing. It serves as the page of a route and also as the content of a modal.
 */
@Component({ template: '' })
class Page {}

/** The guards and the pages have tests of their own. */
const withPlainPages = (all: Routes): Routes =>
  all.map(({ loadComponent, component, canActivateChild: _guards, children, ...route }) => ({
    ...route,
    ...((loadComponent || component) && { component: Page }),
    ...(children && { children: withPlainPages(children) }),
  }));

describe('Root', () => {
  let context: ApplicationContext;
  let router: RouterService;

  beforeEach(() => {
    TestBed.configureTestingModule({
      // The code of maps comes when nothing else is to be done, and needs a browser.
      providers: [
        applicationConfig.providers,
        { provide: MapViews, useValue: { warmUp: async () => {} } },
      ],
    });
    // Only `canActivateChild` is taken off, so the gate does not run. The `canActivate` guards,
    // redirects and `data` stay as they are, and the tests depend on them. The table has to be
    // exchanged before the root exists and the first navigation begins.
    TestBed.inject(Router).resetConfig(withPlainPages(routes));
    TestBed.inject(Session).admit(true);
    Object.assign(TestBed.inject(ApplicationSessionInfos), {
      Token: '0f8fad5b-d9cb-469f-a165-70867728950e',
      AmountOfRobots: 1,
    });
    // List and map hold the same object, the map under the serial that the tests put into their
    // addresses.
    const fleet = TestBed.inject(FleetDashboardService);
    fleet.Robots = [new FleetRobotItem()];
    fleet.RobotsMap.set('VL1', fleet.Robots[0]);
    // Answers at once, without running the real method.
    vi.spyOn(TestBed.inject(InterfaceLanguage), 'use').mockResolvedValue(true);
    // The constructor of `Root` subscribes to the router, the back button and the bus. A
    // navigation that ended before this would never reach `session.arrive`, and a press or a
    // message would be lost.
    TestBed.createComponent(Root).detectChanges();
    context = TestBed.inject(ApplicationContext);
    router = TestBed.inject(RouterService);
  });

  // The addresses in the history, oldest first. Each is made of the segments that the page's own
  // route has matched, so the query is missing: `/robot-map/VL1?action=show` gives
  // `robot-map/VL1`.
  const addresses = () =>
    TestBed.inject(Pages).history.map(({ route }) => route.snapshot.url.join('/'));

  it('opens a page of a robot through the logged-in area, with its query', async () => {
    // The list is opened first and the page on top of it, by a navigation of its own. That is why
    // the address is waited for afterwards, and not just this call.
    await router.navigateByUrl('/robot-map/VL1?action=show');
    await vi.waitFor(() => expect(router.url).toBe('/robot-map/VL1?action=show'));
    expect(addresses()).toEqual(['robots-list', 'robot-map/VL1']);
  });

  it('opens a page that was asked for with nothing above it', async () => {
    await router.navigateToHome();
    // It cannot be cancelled, so the `null` expected below shows that it was closed from outside,
    // without a result.
    const modal = TestBed.inject(Modals).open(Page, { cancelable: false });
    const session = TestBed.inject(Session);
    session.ask('/robot-map/VL1');
    // Called by hand, because no navigation ends here after which `Root` would do it.
    session.arrive(router.url);
    expect(await modal).toBeNull();
    await vi.waitFor(() => expect(router.url).toBe('/robot-map/VL1'));
  });

  // Each row gives the end of the test's name, the login of the next person and whether the
  // address is opened for that person.
  it.each([
    ['opens for the person who asked for it, when he signs in again', 'anna@example.com', true],
    ['stays closed for whoever signs in next', 'ben@example.com', false],
  ])('an address that waits for the fleet %s', async (_, next, isOpened) => {
    await router.navigateToHome();
    const session = TestBed.inject(Session);
    const { sessionInfo } = context;
    // Read before the session ends, so that the next sign-in gets the same token whatever the end
    // does to `sessionInfo`. The two rows then differ in the login alone.
    const { Token } = sessionInfo;
    sessionInfo.Login = 'anna@example.com';
    // While the fleet is not loaded, the address is kept instead of being opened.
    context.IsFullyLoaded = false;
    session.ask('/robot-map/VL1');
    session.end('expired');
    await vi.waitFor(() => expect(router.url).toBe('/login'));

    // Set only after the login page is reached, so that just the calls of the new sign-in are
    // counted. The spy still runs the real method.
    const open = vi.spyOn(router, 'navigateByUrl');
    Object.assign(sessionInfo, { Login: next, Token });
    session.admit(true);
    await router.navigateToHome();
    session.arrive(router.url);
    // Searches all calls, since others may be made on the way home.
    expect(open.mock.calls.some(([url]) => url === '/robot-map/VL1')).toBe(isOpened);
  });

  it('takes nobody back to where he has started, though the fleet has not come there', async () => {
    const session = TestBed.inject(Session);
    // The fleet never arrives in this test: each request for it fails.
    vi.spyOn(TestBed.inject(FleetDashboardService), 'GetAllFleetMobileData').mockRejectedValue(-1);
    context.sessionInfo.Roles = ['StandardUser'];
    session.ask('/robots-list');
    await router.navigateToHome();
    const open = vi.spyOn(router, 'navigateByUrl');
    session.admit(true);
    await router.navigateToRoute('/profile');
    // Compares the whole list of calls. A late return to `/robots-list`, the address asked for at
    // the start, would be a second entry and fail the test.
    expect(open.mock.calls.map(([url]) => url)).toEqual(['/profile']);
  });

  it('remembers where "Retry" leads to', async () => {
    await router.navigateToHome();
    await router.navigateToRobotMap('VL1', { action: 'show' });
    // None of these four may replace the remembered address, or "Retry" would lead back to the
    // page that offers it.
    for (const deadEnd of ['reload', 'gdpr', 'unavailable', 'oops']) {
      await router.navigateToRoute(deadEnd);
    }
    expect(context.LastRoute).toBe('/robot-map/VL1?action=show');
    context.Errors.push({ message: 'Offline' });
    // `Root` reacts only if both target and action match, and then lets the session catch up.
    AppBaseService.message.next({
      target: 'app-component',
      action: 'RefreshFollowingNetworkIssue',
    });
    await vi.waitFor(() => expect(router.url).toBe('/robot-map/VL1?action=show'));
    expect(context.Errors).toEqual([]);
  });

  it('takes nobody away from the registration who has started there', async () => {
    context.IsFullyLoaded = false;
    await router.navigateByUrl('/registration');
    const leave = vi.spyOn(router, 'navigateToRoute');
    // `Root` makes the same call whenever the application returns to the foreground, so it must
    // not drive anybody off a page that is open without a session.
    TestBed.inject(NetworkService).refresh();
    expect(leave).not.toHaveBeenCalled();
  });

  it('gives the back button to what lies above the page unless somebody waits there, then to the page', async () => {
    const pressed: string[] = [];
    context.AndroidBackButtonPressedSubject.subscribe((url) => pressed.push(url));
    await router.navigateToHome();
    const press = () => TestBed.inject(BackButton).pressed$.next();
    // The callback notes that the layer was asked to close. The returned function takes the layer
    // off the list again.
    const leave = TestBed.inject(OpenLayers).add(() => pressed.push('layer'));
    // Three presses give two entries. The first comes while the context is busy and a layer is
    // open, so it is swallowed. The second goes to the layer. The third finds no layer and reaches
    // the page with its address.
    await context.busy.during('Saving', async () => press());
    press();
    leave();
    press();
    expect(pressed).toEqual(['layer', '/robots-list']);
    expect(router.url).toBe('/robots-list');
  });

  it('leaves nothing of a session that has ended', async () => {
    await router.navigateToHome();
    await router.navigateToRobotMap('VL1');
    const toolbar = TestBed.inject(AppToolbarService);
    toolbar.setLeftMenuOpened(true);
    toolbar.subtitle.next('Palace garden');
    // This reference is kept to check both sides afterwards: `GetInstance` must return another
    // object, and the old one must be emptied too, for whoever still holds it.
    const configuration = ConfigurationHandler.GetInstance();
    configuration.GetConfigData().Infos = { PIN: '1234' } as object;
    // Belongs to the class and not to an injected service, so a new injector would not reset it.
    SpecialValues.ClaimsToVerify.CanEditGPSNoGoZone = true;
    TestBed.inject(Logger).DisplayAppLogger = true;
    const modal = TestBed.inject(Modals).open(Page, { cancelable: false });
    const onAction = vi.fn();
    // A question that cannot be cancelled still has to be answered at the end, once, with
    // `DISMISS` and -1. Otherwise its asker would wait forever.
    const question = { title: 'Update?', actions: ['Yes'], cancelable: false, onAction };
    TestBed.inject(DialogService).CustomOptionsDialog.next(question);

    await router.navigateToLogin();
    expect(await modal).toBeNull();
    expect(onAction).toHaveBeenCalledExactlyOnceWith('DISMISS', -1);
    expect(toolbar.getLeftMenuOpened()).toBe(false);
    expect(toolbar.subtitle.value).toBeNull();
    expect(ConfigurationHandler.GetInstance()).not.toBe(configuration);
    expect(configuration.GetConfigData().Infos).toEqual({});
    expect(SpecialValues.ClaimsToVerify.CanEditGPSNoGoZone).toBe(false);
    expect(TestBed.inject(Logger).DisplayAppLogger).toBe(false);
    expect(addresses()).toEqual(['login']);
    expect([context.LastRoute, TestBed.inject(Session).isInside]).toEqual(['', false]);
    expect(TestBed.inject(FleetDashboardService).RobotsMap.size).toBe(0);
  });
});
