/*
 * Runs Busy behind a real page outlet and reads what covers the screen through `shown`. Before
 * each test the outlet opens `list`, so a wait begun afterwards belongs to that page unless a
 * navigation is under way. Work made by `forever` never settles, so what it shows can only go by a
 * cancel, a change of page or an emptied token.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Pages, PagesOutlet, providePages } from '@app/platform';
import { Busy, type Wait } from './busy';
import { ApplicationSessionInfos } from './session-infos';

@Component({ template: '' })
class Page {}

@Component({
  imports: [PagesOutlet],
  template: '<app-pages />',
  changeDetection: ChangeDetectionStrategy.Eager,
})
class Host {}

const forever = () => new Promise<never>(() => {});

let busy: Busy;
let pages: Pages;
const shown = () => busy.shown$.value?.caption;

beforeEach(async () => {
  const opening = () => {
    // Not awaited, or the navigation would never finish. Begun while the page is still turning,
    // the wait gets its page, `robot`, only at NavigationEnd.
    void inject(Busy).during('Opening', forever());
    return true;
  };
  TestBed.configureTestingModule({
    providers: [
      providePages([
        { path: 'list', component: Page },
        { path: 'robot', component: Page, canActivate: [opening] },
      ]),
    ],
  });
  busy = TestBed.inject(Busy);
  pages = TestBed.inject(Pages);
  TestBed.createComponent(Host).detectChanges();
  await pages.open(['list']);
});

it('shows the newest of several until its work has ended, however it ends', async () => {
  const saving = busy.during('Saving', async () => {
    // Throws before there is a promise. `during` calls the work inside its `try`, so the wait
    // still ends and the caller sees a rejection.
    const broken = () => {
      expect(shown()).toBe('Reading');
      throw new Error('broken');
    };
    await expect(busy.during('Reading', broken)).rejects.toThrow('broken');
    expect(shown()).toBe('Saving');
    return 'saved';
  });
  expect(await saving).toBe('saved');
  expect(shown()).toBeUndefined();
});

it('ends when the user has had enough, by the newest way out that it was given', () => {
  const calls: string[] = [];
  let wait!: Wait;
  void busy.during('Saving', forever());
  const work = (given: Wait) => {
    wait = given;
    return forever();
  };
  void busy.during('Reading', work, { cancel: () => calls.push('cancel') });
  wait.say('Writing');
  // Replaces the way out given at the start. The wait ends before this `cancel` runs, so `shown()`
  // already gives "Saving" in here.
  wait.offer({ label: 'Leave', cancel: () => calls.push(`leave ${shown()}`) });
  expect(busy.shown$.value).toMatchObject({ caption: 'Writing', label: 'Leave' });
  busy.shown$.value!.cancel!();
  expect(calls).toEqual(['leave Saving']);
  wait.say('Too late');
  expect(shown()).toBe('Saving');
});

it('covers the page that has to wait and no other, and nothing when the session has ended', async () => {
  void busy.during('Downloading', forever());
  await pages.open(['robot']);
  expect(shown()).toBe('Opening');
  await pages.back();
  expect(shown()).toBe('Downloading');
  const session = TestBed.inject(ApplicationSessionInfos);
  session.Token = 'a token';
  expect(shown()).toBe('Downloading');
  session.Token = '';
  expect(shown()).toBeUndefined();
});
