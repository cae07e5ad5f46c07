/*
 * Drives the page history through the real router, set up by `providePages`, in a host that holds
 * the outlet. Sample pages write to `told` when they are built, shown, hidden and destroyed, and
 * the tests compare this log and the addresses in `pages.history` with what should have happened.
 * Each test starts with 'list' as the only page. Results are read after the navigation has been
 * awaited, since the outlet turns the page in a microtask once the router has chosen it.
 */
import {
  ChangeDetectionStrategy,
  Component,
  ErrorHandler,
  type OnDestroy,
  type OnInit,
  inject,
} from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, Router } from '@angular/router';
import { PageLife } from './page-life';
import type { PageOptions } from './page-options';
import { PagesOutlet } from './pages-outlet';
import { Pages } from './pages';
import { providePages } from './provide-pages';

let told: string[];
/**
 * The guard of 'guarded' reads this at each check, so a test can change the answer halfway.
 */
let allowed: boolean;

@Component({ selector: 'app-sample', template: '' })
class Sample implements OnInit, OnDestroy {
  private readonly route = inject(ActivatedRoute);
  private readonly name = this.route.snapshot.url.join('/');

  /**
   * Subscribes this early because `shown$` repeats nothing for latecomers. The outlet calls
   * `life.show()` after the first change detection, so 'built' from `ngOnInit` comes before
   * 'shown'.
   */
  constructor() {
    const life = inject(PageLife);
    life.shown$.subscribe(() => told.push(`${this.name} shown`));
    life.hidden$.subscribe(() => told.push(`${this.name} hidden`));
  }

  ngOnInit(): void {
    told.push(`${this.name} built`);
  }

  ngOnDestroy(): void {
    told.push(`${this.name} destroyed`);
  }
}

@Component({ selector: 'app-broken', template: '' })
class Broken {
  /**
   * Fails inside `createComponent`, so `activateWith` never reaches `turnTo` and the history is
   * left as it was.
   */
  constructor() {
    throw new Error('broken page');
  }
}

/** Leads on while the router is still busy with it. */
@Component({ selector: 'app-forwarding', template: '' })
class Forwarding {
  constructor() {
    void inject(Pages).open(['b']);
  }
}

@Component({
  imports: [PagesOutlet],
  template: '<app-pages />',
  changeDetection: ChangeDetectionStrategy.Eager,
})
class Host {}

describe('page history', () => {
  const reported = vi.fn();
  let pages: Pages;

  /** The pages from the bottom up. */
  const history = () => pages.history.map(({ route }) => route.snapshot.url.join('/'));
  const open = async (path: string, options?: PageOptions) => {
    const answer = await pages.open([path], options);
    TestBed.tick();
    return answer;
  };

  // 'list' and 'profile' inherit `noReuse` and `startsHistory` from their parent with the empty
  // path, so opening either leaves it as the only page.
  beforeEach(async () => {
    told = [];
    allowed = true;
    reported.mockClear();
    TestBed.configureTestingModule({
      rethrowApplicationErrors: false,
      providers: [
        providePages([
          { path: 'a', component: Sample },
          { path: 'b', component: Sample },
          { path: 'robot/:serial', component: Sample },
          { path: 'guarded', component: Sample, canActivate: [() => allowed] },
          { path: 'broken', component: Broken },
          { path: 'forwarding', component: Forwarding },
          {
            path: '',
            data: { noReuse: true, startsHistory: true },
            children: [
              { path: 'list', component: Sample },
              { path: 'profile', component: Sample },
              { path: '', pathMatch: 'full', redirectTo: 'list' },
            ],
          },
        ]),
        { provide: ErrorHandler, useValue: { handleError: reported } },
      ],
    });
    // The first change detection runs the outlet's `ngOnInit`, which registers it with the router;
    // 'list' needs that to be shown.
    TestBed.createComponent(Host).detectChanges();
    pages = TestBed.inject(Pages);
    await open('list');
  });

  // 'list built' occurs once, because going back attaches the covered page instead of creating
  // one. 'a destroyed' comes last: the outlet destroys dropped pages when the transition finishes,
  // after the page below has been shown.
  it('covers a page and brings the same one back, each told once', async () => {
    const list = pages.onScreen;
    await open('a');
    expect(await pages.back()).toBe(true);
    expect(pages.onScreen).toBe(list);
    expect(told).toEqual([
      'list built',
      'list shown',
      'list hidden',
      'a built',
      'a shown',
      'a hidden',
      'list shown',
      'a destroyed',
    ]);
  });

  // Each row has a title, the paths opened in turn, the options given to each of them, and the
  // history from the bottom up. With `replaceUrl`, 'a' takes the place of 'list' and 'b' that of
  // 'a', which leaves only 'b'.
  it.each<[string, string[], PageOptions | undefined, string[]]>([
    ['puts a page on top', ['a', 'b'], undefined, ['list', 'a', 'b']],
    ['opens the same address twice', ['a', 'b', 'a'], undefined, ['list', 'a', 'b', 'a']],
    ['tells robots apart', ['robot/1', 'robot/2'], undefined, ['list', 'robot/1', 'robot/2']],
    ['replaces the page on screen', ['a', 'b'], { replaceUrl: true }, ['b']],
    ['clears the history', ['a', 'b'], { clearHistory: true }, ['b']],
    ['has one page of the logged-in area', ['a', 'profile'], undefined, ['profile']],
    ['stays when refused', ['a', 'guarded'], undefined, ['list', 'a']],
  ])('%s', async (_, paths, options, expected) => {
    allowed = false;
    for (const path of paths) await open(path, options);
    expect(history()).toEqual(expected);
    // A page that was built is either in the history or destroyed. In the `replaceUrl` row three
    // are built and one remains, so two must be destroyed.
    expect(told.filter((line) => line.endsWith('destroyed'))).toHaveLength(
      told.filter((line) => line.endsWith('built')).length - expected.length,
    );
  });

  // The empty path redirects to 'list', the route already on screen. `noReuse` keeps the router
  // from reusing it.
  it('builds a page of the logged-in area anew, also at the same address', async () => {
    const list = pages.onScreen;
    expect(await open('')).toBe(true);
    expect(history()).toEqual(['list']);
    expect(pages.onScreen).not.toBe(list);
  });

  // Only path parameters count in `shouldReuseRoute`, so the new query updates the route of the
  // same page. `back` builds its address from that route's snapshot, and the '&' must come out
  // encoded or it would start another parameter.
  it('keeps a page whose query alone changes, and goes back to its last address', async () => {
    await open('a');
    await open('a', { queryParams: { q: 'ü&' } });
    expect(history()).toEqual(['list', 'a']);
    await open('b');
    await pages.back();
    expect(TestBed.inject(Router).url).toBe('/a?q=%C3%BC%26');
    expect(pages.onScreen?.route.snapshot.queryParams).toEqual({ q: 'ü&' });
  });

  it('stays when there is nothing to go back to, and when the page below refuses', async () => {
    expect(pages.canGoBack()).toBe(false);
    expect(await pages.back()).toBe(false);
    await open('guarded');
    await open('a');
    // Going back reuses no route, so the guard is asked again although its page is still alive. A
    // refusal comes before `attach`, and the history keeps all three pages.
    allowed = false;
    expect(await pages.back()).toBe(false);
    expect(history()).toEqual(['list', 'guarded', 'a']);
    allowed = true;
    expect(await pages.back()).toBe(true);
    expect(history()).toEqual(['list', 'guarded']);
  });

  it('survives a page that cannot be built', async () => {
    expect(await open('broken')).toBe(false);
    expect(reported).toHaveBeenCalledWith(new Error('broken page'));
    expect(history()).toEqual(['list']);
    // The router had already detached 'list' for the failed page; opening 'a' and coming back
    // shows that 'list' can still be covered and attached.
    expect(await open('a')).toBe(true);
    expect(await pages.back()).toBe(true);
    expect(history()).toEqual(['list']);
  });

  it('lets a page lead on while it is being built', async () => {
    await open('forwarding');
    // Nobody awaits the navigation started in the constructor, so the first one may settle before
    // 'b' is there.
    await vi.waitFor(() => expect(history().at(-1)).toBe('b'));
    expect(told.slice(-2)).toEqual(['b built', 'b shown']);
  });
});
