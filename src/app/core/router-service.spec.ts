import { TestBed } from '@angular/core/testing';
import { Pages } from '@app/platform';
import { RouterService } from './router-service';

describe('RouterService', () => {
  const open = vi.fn(() => Promise.resolve(true));
  const back = vi.fn(() => Promise.resolve(true));
  const canGoBack = vi.fn();
  let router: RouterService;

  beforeEach(() => {
    // The spies outlive a single test, so the calls of `open` are forgotten before each one.
    open.mockClear();
    TestBed.configureTestingModule({
      providers: [{ provide: Pages, useValue: { open, back, canGoBack } }],
    });
    router = TestBed.inject(RouterService);
  });

  it("takes a caller's transition whole, without the default's duration and curve", async () => {
    // Options are merged one level deep: the given transition replaces the default object with its
    // 250 ms, while `clearHistory` and `animated` remain from the defaults.
    await router.navigateToHome({ transition: { name: 'slideRight' } });
    expect(open).toHaveBeenCalledWith([''], {
      clearHistory: true,
      animated: true,
      transition: { name: 'slideRight' },
    });
  });

  it('tells at once whether there is a page to go back to', () => {
    canGoBack.mockReturnValue(false);
    expect(router.backToPreviousPage()).toBe(false);
    // With nothing behind, the service opens the home page instead.
    expect(back).not.toHaveBeenCalled();
    canGoBack.mockReturnValue(true);
    expect(router.backToPreviousPage()).toBe(true);
    expect(back).toHaveBeenCalledOnce();
  });

  it("leaves out the map's parameters when the caller gives options", async () => {
    await router.navigateToRobotMap('VL1', { action: 'show' }, { animated: false });
    expect(open).toHaveBeenCalledWith(['robot-map', 'VL1'], { animated: false });
  });
});
