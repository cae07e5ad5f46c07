/*
 * Checks the rules by which the toolbar service passes on requests: when a drawer is asked to
 * move, and where going back leads. The router is replaced by three mocks, so a test decides
 * whether there is a page to return to and whether a navigation succeeds.
 */
import { TestBed } from '@angular/core/testing';
import { ToolbarIcon } from '@app/model';
import { RouterService } from '../router-service';
import { AppToolbarService } from './toolbar';

describe('AppToolbarService', () => {
  const canGoBack = vi.fn(() => false);
  const backToPreviousPage = vi.fn(() => false);
  const navigate = vi.fn(async () => true);
  let toolbar: AppToolbarService;

  beforeEach(() => {
    // The mocks are shared by the tests. This forgets their calls but keeps the implementations
    // given above.
    vi.clearAllMocks();
    const router = { canGoBack, backToPreviousPage, navigate };
    TestBed.configureTestingModule({ providers: [{ provide: RouterService, useValue: router }] });
    toolbar = TestBed.inject(AppToolbarService);
  });

  it('moves the right drawer only while the toolbar shows the bell', () => {
    const requests: string[] = [];
    toolbar.DrawerState.subscribe((action) => requests.push(`left ${action}`));
    toolbar.rightDrawerState.subscribe((action) => requests.push(`right ${action}`));

    toolbar.setActionIcon(ToolbarIcon.refresh);
    toolbar.toggleRightDrawer();
    toolbar.setActionIcon(ToolbarIcon.notifications);
    toolbar.toggleRightDrawer();
    // Toggling doesn't change the opened state itself; it has to be reported before the next
    // toggle asks for closing.
    toolbar.setRightMenuOpened(true);
    toolbar.toggleRightDrawer();
    toolbar.toggleDrawer();
    toolbar.setLeftMenuOpened(true);
    toolbar.toggleDrawer();
    expect(requests).toEqual(['right open', 'right close', 'left open', 'left close']);
  });

  it('falls back to the stored route until it has led there', async () => {
    await toolbar.navigateBackTo();
    expect(navigate).not.toHaveBeenCalled();

    toolbar.setBackRouteNavigation('robots-list');
    canGoBack.mockReturnValueOnce(true);
    await toolbar.navigateBackTo();
    expect(navigate).not.toHaveBeenCalled();

    // The first press fails and keeps the route, the second succeeds and clears it, and the third
    // goes to the router's own way back: two navigations for three presses.
    navigate.mockResolvedValueOnce(false);
    for (let press = 0; press < 3; press++) await toolbar.navigateBackTo();
    expect(navigate.mock.calls).toEqual([[['robots-list']], [['robots-list']]]);
  });
});
