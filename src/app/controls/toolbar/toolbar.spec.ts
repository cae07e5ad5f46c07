/*
 * Drives the toolbar by clicks, service state and bus messages, and checks its text and what it
 * reports. The service and the outputs of the toolbars all write to one list, `told`, so that a
 * test sees their order too. Time is faked because the outputs, the tap guards and the menu's
 * answer all wait for timers.
 */
import { TestBed } from '@angular/core/testing';
import { NotificationsService } from '@app/cloud';
import { AppBaseService, AppToolbarService } from '@app/core';
import { ToolbarIcon } from '@app/model';
import { PopupMenu } from '@app/platform';
import { AppToolbarComponent } from './toolbar';

describe('AppToolbarComponent', () => {
  let service: AppToolbarService;
  let told: string[];

  beforeEach(() => {
    vi.useFakeTimers();
    told = [];
    service = TestBed.inject(AppToolbarService);
    service.onClickToolbarIcon.subscribe((icon) => told.push(`icon ${icon}`));
  });
  afterEach(() => vi.useRealTimers());

  function show(inputs: Partial<AppToolbarComponent> = {}) {
    const fixture = TestBed.createComponent(AppToolbarComponent);
    // Set before the first `detectChanges`: the toolbar reads `isLocal` when it is shown, to
    // decide whether it follows the service.
    const toolbar = Object.assign(fixture.componentInstance, inputs);
    for (const output of [toolbar.NavigationEmitter, toolbar.ActionEmitter, toolbar.MenuEmitter])
      output.subscribe((value) => told.push(value));
    fixture.detectChanges();
    const element: HTMLElement = fixture.nativeElement;
    const tap = (name: string) => {
      element.querySelector<HTMLElement>(`[aria-label="${name}"]`)!.click();
      // The outputs are asynchronous emitters and deliver by `setTimeout`. One millisecond lets
      // them arrive and leaves the 500 ms guards closed.
      vi.advanceTimersByTime(1);
    };
    const text = () => {
      fixture.detectChanges();
      return element.textContent.replace(/\s+/g, ' ').trim();
    };
    return { element, tap, text, toolbar, fixture };
  }

  it('takes two quick taps on the menu or the bell for one, and on other icons for two', () => {
    const { tap } = show({
      isLocal: true,
      currentMainIcon: ToolbarIcon.close,
      currentActionIcon: ToolbarIcon.notifications,
      currentActionIcons: [ToolbarIcon.refresh, ToolbarIcon.error],
    });
    for (const name of ['Close', 'Notifications', 'Refresh', 'Alarms']) [1, 2].map(() => tap(name));
    // The service's line comes first although the output is emitted before it, since the output
    // waits for its timer. `error` has no action, so only the service hears of it.
    expect(told).toEqual([
      'ToggleLeftMenu',
      'Close',
      'icon notifications',
      'ToggleRightMenu',
      'icon refresh',
      'Refresh',
      'icon refresh',
      'Refresh',
      'icon error',
      'icon error',
    ]);
    told = [];
    vi.advanceTimersByTime(500);
    tap('Close');
    expect(told).toEqual(['ToggleLeftMenu', 'Close']);
  });

  it('shows the state of the application, unless it is a page of its own', () => {
    const { text, toolbar } = show();
    const local = show({ isLocal: true, PageSubTitle: 'no title', BelowTitle: 'Version' });
    service.title.next('Lawn');
    service.subtitle.next('VL-500');
    service.setActionIcon(ToolbarIcon.notifications);
    // The count shows beside the `notifications` icon alone: it is still 3 when
    // `notifications_closed` takes the icon's place below.
    TestBed.inject(NotificationsService).NumberOfUnRead.next(3);
    expect(text()).toBe('Lawn - VL-500 3');
    expect(local.text()).toBe('Version');
    service.setActionIcon(ToolbarIcon.notifications_closed);
    expect(text()).toBe('Lawn - VL-500');

    // Hidden with its page and shown again.
    toolbar.ngOnDestroy();
    service.title.next('Course');
    expect(text()).toBe('Lawn - VL-500');
    toolbar.ngOnInit();
    toolbar.ngOnInit();
    // The title sent in the meantime arrives on subscribing again.
    expect(text()).toBe('Course - VL-500');
    // `whenShown` drops the old subscriptions before it follows anew, so showing it twice does not
    // leave two. The local toolbar has none.
    expect(service.title.observers).toHaveLength(1);
  });

  it('shows the alarms of the fleet when told to, but not beside a list', () => {
    const all = [
      show(),
      show({ isLocal: true }),
      show({ isLocal: true, isMasterDetailMode: true }),
    ];
    const say = (payload: 'show' | 'hide') => {
      AppBaseService.message.next({ target: 'app-toolbar', action: 'alarms', payload });
      return all.map(({ element, fixture }) => {
        // The message only sets a field, which the page shows after the next check.
        fixture.detectChanges();
        return !!element.querySelector('app-late');
      });
    };
    expect(say('show')).toEqual([true, true, false]);
    expect(say('hide')).toEqual([false, false, false]);
  });

  it('opens one menu at a time and tells what was chosen', async () => {
    // First a cancelled menu: `labels[-1]` is undefined and nothing is told. Then entry 1, "Wake
    // up".
    const answers = [-1, 1];
    const choose = vi.spyOn(TestBed.inject(PopupMenu), 'choose').mockImplementation(async () => {
      await new Promise((resolve) => setTimeout(resolve, 100));
      return answers.shift()!;
    });
    service.onClickMenuItem.subscribe((label) => told.push(`menu ${label}`));
    const { tap } = show({ isLocal: true, menuItems: ['Parameters', 'Wake up'] });
    tap('More');
    tap('More');
    // The second tap comes 1 ms later, while the first menu is open for 100 ms.
    expect(choose).toHaveBeenCalledOnce();
    await vi.runAllTimersAsync();
    expect(told).toEqual([]);
    tap('More');
    await vi.runAllTimersAsync();
    expect(told).toEqual(['menu Wake up', 'Wake up']);
  });
});
