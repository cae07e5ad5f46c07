/*
 * Checks how the error pages tell what went wrong and lead back to a working page. The pages take
 * their messages from the errors in the application context and their target from the last route
 * or the next parameter. Navigation is replaced by one mock, and fake timers stand between a press
 * and the move where a page waits.
 */
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute } from '@angular/router';
import { ApplicationContext, RouterService } from '@app/core';
import { OopsComponent } from './oops';
import { ReloadComponent } from './reload';
import { UnavailableComponent } from './unavailable';

describe('error pages', () => {
  let context: ApplicationContext;
  // One mock serves all tests, so its calls are cleared before each of them.
  const navigate = vi.fn<RouterService['navigateToRoute']>(async () => true);

  beforeEach(() => {
    vi.useFakeTimers();
    // The reload page leads to this parameter, as '/profile'; the other two go by LastRoute.
    TestBed.configureTestingModule({
      providers: [
        { provide: ActivatedRoute, useValue: { snapshot: { queryParams: { next: 'profile' } } } },
      ],
    });
    context = TestBed.inject(ApplicationContext);
    navigate.mockClear();
    vi.spyOn(TestBed.inject(RouterService), 'url', 'get').mockReturnValue('/oops');
    vi.spyOn(TestBed.inject(RouterService), 'navigateToRoute').mockImplementation(navigate);
    context.LastRoute = '/robot-map/VL1';
  });
  afterEach(() => vi.useRealTimers());

  function show(component: Type<unknown>) {
    const fixture = TestBed.createComponent(component);
    const element: HTMLElement = fixture.nativeElement;
    // Reading also draws: the tests that ignore the result call it for that alone. A text is split
    // at its blank lines, so a message and its error come out as two items.
    const seen = () => {
      fixture.detectChanges();
      return [...element.querySelectorAll('h1, .text, button')].flatMap(({ textContent }) =>
        textContent.trim().split('\n\n'),
      );
    };
    return { seen, press: () => element.querySelector('button')!.click(), fixture };
  }

  it('shows the errors one at a time, then tries again', () => {
    const error = { status: 500 };
    context.Errors.push({ message: 'First', error }, { message: 'Second' }, { message: 'Third' });
    const { seen, press } = show(OopsComponent);
    expect(seen()).toEqual(['Oops!', 'Message: First', 'Error: {"status":500}', 'Next']);
    press();
    expect(seen()).toEqual(['Oops!', 'Message: Second', 'Next']);
    press();
    // The button says Retry once no further error is waiting. Pressing it empties the list, and
    // the move follows 250 ms later.
    expect(seen()).toEqual(['Oops!', 'Message: Third', 'Retry']);
    press();
    expect(context.Errors).toEqual([]);
    expect(seen()).toEqual(['Retry']);
    vi.advanceTimersByTime(250);
    expect(navigate).toHaveBeenCalledExactlyOnceWith('/robot-map/VL1', { replaceUrl: true });

    // The page asked for has failed again.
    context.Errors.push({ status: 404, statusText: 'Not Found' });
    // The same page is still there and picks up the new error, with its status and text in place
    // of a message.
    expect(seen()).toEqual(['Oops!', 'Status: 404 Not Found', 'Retry']);
  });

  it('leads on by itself when there is nothing to tell, unless it is gone', () => {
    show(OopsComponent).seen();
    vi.advanceTimersByTime(250);
    expect(navigate).toHaveBeenCalledOnce();
    const { fixture, seen } = show(OopsComponent);
    seen();
    // The page goes before its 250 ms are over, so the count stays at the one call of the first
    // page.
    fixture.destroy();
    vi.advanceTimersByTime(250);
    expect(navigate).toHaveBeenCalledOnce();
  });

  it.each([OopsComponent, UnavailableComponent])(
    'tries again by the back button of a phone, too',
    (component) => {
      // Two errors are waiting, yet a single press of the back button goes straight to the last
      // route.
      context.Errors.push({ message: 'First' }, { message: 'Second' });
      show(component).seen();
      context.AndroidBackButtonPressedSubject.next('/oops');
      vi.advanceTimersByTime(250);
      expect(navigate).toHaveBeenCalledExactlyOnceWith('/robot-map/VL1', { replaceUrl: true });
    },
  );

  // Going back to '/unavailable' would only show this page again, so it becomes the empty route.
  it.each([
    ['/profile', '/profile'],
    ['/unavailable', ''],
    ['', ''],
  ])('tries "%s" again when the cloud was not available', (last, next) => {
    context.LastRoute = last;
    const { seen, press } = show(UnavailableComponent);
    seen();
    press();
    // No time is advanced here: this page moves on at the press itself.
    expect(navigate).toHaveBeenCalledWith(next, { replaceUrl: true });
  });

  it('reloads a page once, by itself or by a tap', () => {
    for (const taps of [0, 1]) {
      navigate.mockClear();
      const { seen, press } = show(ReloadComponent);
      seen();
      if (taps) press();
      // The clock runs on after the tap too, which shows that the page's own timer doesn't
      // navigate a second time.
      vi.advanceTimersByTime(1000);
      expect(navigate).toHaveBeenCalledExactlyOnceWith('/profile', { clearHistory: true });
    }
  });
});
