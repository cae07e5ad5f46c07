/*
 * Runs the two base classes of screens through small subclasses, with the clock under the test's
 * control. The first group starts, polls and validates directly on an instance. The second works
 * through a shared log, `heard`: the overridden callbacks write a line when they are called, and a
 * test compares the lines after it has moved the page life, the bus, the back button or the
 * device. Since the log collects everything, a test empties it before the step that it wants to
 * judge.
 */
import { Component, type OnInit } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { type ConnectivityTypes, FormFieldType, ScreenOrientation } from '@app/model';
import {
  PageLife,
  PageLifeSource,
  Pages,
  PagesOutlet,
  Permissions,
  providePages,
} from '@app/platform';
import { AppBaseService } from '../context/app-base';
import type { BusMessage } from '../messages/bus';
import { ApplicationContext } from '../context/application-context';
import { Logger } from '../logger';
import { type OrientationChange, PlatformService } from '../platform-service';
import { BaseComponent } from './base-component';
import { NsBaseComponent } from './ns-base';

// These hooks stand outside both groups and hold for all tests of the file. The fake clock has to
// be there before a screen is created, or a timer started by the screen would run in real time and
// `advanceTimersByTime` would not reach it.
beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

describe('BaseComponent', () => {
  @Component({ template: '' })
  class Screen extends BaseComponent {}

  let screen: Screen;
  beforeEach(() => (screen = TestBed.createComponent(Screen).componentInstance));

  it('mirrors whether something keeps the user waiting', async () => {
    const { busy, IsBusy } = TestBed.inject(ApplicationContext);
    screen.ngOnInit();
    // The second start is deliberate: one `ngOnDestroy` must still leave `IsBusy` without an
    // observer, so starting twice may not leave a subscription behind.
    screen.ngOnInit();
    const states = [screen.IsBusy];
    await busy.during('Saving', async () => states.push(screen.IsBusy));
    expect([...states, screen.IsBusy]).toEqual([false, true, false]);
    screen.ngOnDestroy();
    expect(IsBusy.observed).toBe(false);
  });

  // The columns after the name are the failing tests before the condition holds, the tries
  // allowed, the expected log and the milliseconds that pass. With 2 failures the tests at 0 and
  // 50 ms fail and the one at 100 ms holds, hence two `waiting true` before the end. With a single
  // try the wait still lasts one interval of 50 ms before it times out.
  it.each([
    ['holds at once', 0, 100, 'waiting false, done', 0],
    ['holds at the third test', 2, 100, 'waiting true, waiting true, waiting false, done', 100],
    ['has one try', 9, 1, 'waiting true, waiting false, timeOut', 50],
  ])('waits for a condition that %s', (_case, failures, tries, expected, ms) => {
    const log: string[] = [];
    // The comparison comes before the decrement: starting from 2, the tests see 2, 1 and 0, and
    // the third one holds.
    const test = vi.fn(() => failures-- <= 0);
    screen.busyWaiting(
      test,
      () => log.push('done'),
      (busy) => log.push(`waiting ${busy}`),
      () => log.push('timeOut'),
      50,
      tries,
    );
    vi.advanceTimersByTime(ms);
    expect(log.join(', ')).toBe(expected);
    // However the wait ends, it must leave no timer that would go on testing.
    expect(vi.getTimerCount()).toBe(0);
  });

  it('gives up after 100 tests, and forgets a wait that another replaces', async () => {
    const replaced = vi.fn();
    // The same mock stands for success and for time-out, so one check at the end shows that the
    // replaced wait came to neither.
    screen.busyWaiting(() => false, replaced, null, replaced);
    const test = vi.fn(() => false);
    const outcome = vi.fn();
    screen.waitForCondition(test).catch(outcome);
    // Without an interval or a number of tries, 100 tests at 50 ms make 5000 ms, so the promise is
    // still open at 4999. The asynchronous advance is needed because a rejection reaches `catch`
    // in a microtask, which the synchronous one would not wait for.
    await vi.advanceTimersByTimeAsync(4999);
    expect(outcome).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(1);
    expect(outcome).toHaveBeenCalledOnce();
    expect(test).toHaveBeenCalledTimes(100);
    expect(replaced).not.toHaveBeenCalled();
  });

  // Null and the empty string both count as missing. `sixsix` has 6 characters where 4 are
  // allowed. The number 12 passes both validators, and its empty result shows that a valid value
  // clears the old error.
  it.each([
    [null, 'missing'],
    ['', 'missing'],
    ['sixsix', 'too long'],
    [12, ''],
  ])('checks the field value %s', (Data, error) => {
    const Validators = [
      { type: FormFieldType.NonEmpty, errorMsg: 'missing' },
      { type: FormFieldType.MaximumLength, params: { maxLength: 4 }, errorMsg: 'too long' },
    ];
    const field = { Data, Error: 'old', Validators };
    screen.validateField(field);
    expect(field.Error).toBe(error);
  });
});

describe('NsBaseComponent', () => {
  let heard: string[];
  let life: PageLifeSource;

  @Component({ selector: 'test-control', template: '' })
  class Control extends NsBaseComponent {
    override whenShown() {
      // The base method runs before the line is logged, so a line in `heard` means that the base
      // class has done its part of starting or ending.
      super.whenShown();
      heard.push('starts');
    }
    override whenHidden() {
      super.whenHidden();
      heard.push('ends');
    }
    override onBusMessage({ target }: BusMessage) {
      heard.push(`hears ${target}`);
    }
    override onBackPressed(url: string) {
      heard.push(`hears ${url}`);
    }
    override onConnectivityChange(type: ConnectivityTypes | null) {
      heard.push(`is connected by ${type}`);
    }
    override onScreenOrientationChanges({ update, orientation }: OrientationChange) {
      // `isLandscape` is read inside the callback, so the log also proves that it is up to date by
      // the time the screen is told of the turn.
      heard.push(`turns ${update} ${orientation}, isLandscape ${this.isLandscape}`);
    }
  }

  /** Goes on while its page is covered. */
  @Component({ selector: 'test-recorder', template: '' })
  class Recorder extends NsBaseComponent {
    override onBusMessage({ target }: BusMessage) {
      heard.push(`recorder hears ${target}`);
    }
    /**
     * Leaving both hooks empty takes away the usual reaction to being covered, so this screen
     * keeps hearing the bus while `Control` beside it is silent.
     */
    protected override onPageCovered() {}
    protected override onPageShownAgain() {}
  }

  @Component({ imports: [Control, Recorder], template: '<test-control /><test-recorder />' })
  class Page {}

  // Empties the log, sends one bus message and one press of the back button, and returns what was
  // heard synchronously. `Recorder` doesn't log the back button, so a `/profile` line comes from a
  // `Control`.
  const say = (target: 'robots-list' | 'translations') => {
    heard = [];
    AppBaseService.message.next({ target, action: 'reload' });
    TestBed.inject(ApplicationContext).AndroidBackButtonPressedSubject.next('/profile');
    return heard;
  };

  beforeEach(() => {
    heard = [];
    life = new PageLifeSource();
    TestBed.configureTestingModule({ providers: [{ provide: PageLife, useValue: life }] });
  });

  it('tells a screen of the device, the network, the bus and the back button', () => {
    const { CurrentOrientation } = TestBed.inject(PlatformService);
    // The orientation is set before the screen exists, so the first turn that it hears is the
    // state it was opened in.
    CurrentOrientation.next({ update: false, orientation: ScreenOrientation.landscape });
    TestBed.createComponent(Control).detectChanges();
    // The first change detection starts the screen without a call of `life.show()`. The
    // orientation is missing here because it arrives through a timer, which the steps of 5 ms
    // below let run.
    expect(heard).toEqual(['is connected by null', 'starts']);

    vi.advanceTimersByTime(5);
    CurrentOrientation.next({ update: true, orientation: ScreenOrientation.portrait });
    vi.advanceTimersByTime(5);
    expect(heard.slice(2)).toEqual([
      'turns false landscape, isLandscape true',
      'turns true portrait, isLandscape false',
    ]);
    expect(say('robots-list')).toEqual(['hears robots-list', 'hears /profile']);
  });

  it('costs no time-out where nobody asks how the device is held', () => {
    const page = TestBed.createComponent(Recorder);
    // Clears whatever creating the component may have scheduled, so that the count below concerns
    // the first change detection alone. `Recorder` doesn't override `onScreenOrientationChanges`.
    vi.runAllTimers();
    page.detectChanges();
    expect(vi.getTimerCount()).toBe(0);
  });

  it('ends with its page being covered and starts again with it, as often as that happens', () => {
    const page = TestBed.createComponent(Page);
    page.detectChanges();
    life.show();
    // The screen has started with change detection, and the page being shown afterwards must not
    // start it again.
    expect(heard.filter((line) => line === 'starts')).toHaveLength(1);

    // The second round would reveal a subscription that is added on return but not dropped on
    // leaving: a line would then appear twice.
    for (const target of ['robots-list', 'translations'] as const) {
      heard = [];
      life.hide();
      expect(heard).toEqual(['ends']);
      // Neither a late turn of the device nor a message reaches a covered screen.
      vi.runAllTimers();
      expect(heard).toEqual(['ends']);
      expect(say(target)).toEqual([`recorder hears ${target}`]);
      life.show();
      expect(heard.filter((line) => line === 'starts')).toHaveLength(1);
      // Sorting takes the order in which the two screens hear the message out of the comparison.
      expect(say(target).sort()).toEqual([
        'hears /profile',
        `hears ${target}`,
        `recorder hears ${target}`,
      ]);
    }

    // A page that is closed leaves the screen first and is destroyed later.
    life.hide();
    page.destroy();
    // Hiding has ended the screen already, so destroying it adds no second `ends`.
    expect(heard.filter((line) => line === 'ends')).toHaveLength(1);
    expect(say('robots-list')).toEqual([]);
    expect(life.shown$.observed || life.hidden$.observed).toBe(false);
    // This subject is static and outlives the test bed, so a subscription left on it would reach
    // into later tests. `Recorder`, which ignored being covered, must have let go too.
    expect(AppBaseService.message.observed).toBe(false);
  });

  it('ends before the next page starts, in the real page history too', async () => {
    @Component({ template: '' })
    class Next implements OnInit {
      ngOnInit() {
        heard.push('next starts');
      }
    }
    @Component({ imports: [PagesOutlet], template: '<app-pages />' })
    class Root {}
    const routes = [
      { path: 'page', component: Page },
      { path: 'next', component: Next },
    ];
    // The reset drops the hand-driven `PageLife` of `beforeEach`, so that the pages get theirs
    // from the real history.
    TestBed.resetTestingModule().configureTestingModule({ providers: [providePages(routes)] });
    TestBed.createComponent(Root).detectChanges();
    const pages = TestBed.inject(Pages);
    // The navigation is called before this function empties the log, since it is an argument; the
    // lines compared are those that follow until it settles. Connectivity lines are left out
    // because they say nothing about the order of the pages.
    const happened = async (navigation: Promise<boolean>) => {
      heard = [];
      await navigation;
      return heard.filter((line) => !line.startsWith('is connected'));
    };
    expect(await happened(pages.open(['page']))).toEqual(['starts']);
    expect(await happened(pages.open(['next']))).toEqual(['ends', 'next starts']);
    expect(await happened(pages.back())).toEqual(['starts']);
    expect(await happened(pages.open(['next'], { clearHistory: true }))).toEqual([
      'ends',
      'next starts',
    ]);
  });

  it('ends a screen together with the one that it extends, each once', () => {
    @Component({ template: '' })
    class Details extends Control {
      override whenHidden() {
        super.whenHidden();
        heard.push('details end');
      }
    }
    // Destroys a screen that has never been through change detection, which must not throw. Its
    // lines are dropped by the reset below.
    TestBed.createComponent(Control).destroy();
    const details = TestBed.createComponent(Details);
    heard = [];
    life.show();
    life.hide();
    details.destroy();
    // Hiding and destroying together give one `ends`, followed by the line of the subclass. There
    // is no `starts`, as change detection has not run here.
    expect(heard).toEqual(['ends', 'details end']);
  });

  // The answers are used up one per request. With false and then true, a rationale that returns
  // true leads to a second request, which is granted; one that returns false leaves the result at
  // false. An empty list makes the request throw, which must come out as false and not as a
  // rejection.
  it.each([
    ['nothing asked for', [], [false], undefined, false],
    ['granted', ['WIFI'], [true], undefined, true],
    ['refused', ['WIFI'], [false], undefined, false],
    ['convinced by the reasons', ['WIFI'], [false, true], () => true, true],
    ['not convinced', ['WIFI'], [false, true], () => false, false],
    ['the question itself fails', ['WIFI'], [], undefined, false],
  ])('asks for permissions: %s', async (_case, names, answers, rationale, granted) => {
    const request = vi.fn(async () => {
      if (!answers.length) throw new Error('busy');
      return answers.shift();
    });
    TestBed.configureTestingModule({
      providers: [{ provide: Permissions, useValue: { request } }],
    });
    TestBed.inject(Logger).activate(false);
    const screen = TestBed.createComponent(Control).componentInstance;
    expect(await screen.requestPermissions(names, null, rationale)).toBe(granted);
  });
});
