/*
 * Runs the whole gate with its requests and navigations replaced by spies, and checks in which
 * order it asks and where it leads. The spies write into one array, steps: a request by its name,
 * a navigation as "-> path". What a request yields comes from answers. beforeEach sets up a
 * signed-in user who passes every step, so that a test changes only what it is about and then
 * calls enter(). The last test needs no gate and looks at oneForEachPath alone.
 */
import { TestBed } from '@angular/core/testing';
import type { ActivatedRouteSnapshot, RouterStateSnapshot } from '@angular/router';
import { concatMap, firstValueFrom, type Observable, of, throwError, timer } from 'rxjs';
import {
  AuthenticationService,
  ClaimService,
  CommonService,
  FeaturesProfilesService,
  RobotConfigService,
  TranslationService,
  UsersService,
} from '@app/cloud';
import { ApplicationContext, RouterService, TranslationStoreService } from '@app/core';
import { ApplicationEnvironment, type Descriptor } from '@app/model';
import { Pages, PlainStore } from '@app/platform';
import { oneForEachPath } from '@app/cloud';
import { gate } from './gate';

let context: ApplicationContext;
/** What was asked and where it led, in order. */
let steps: string[];
let answers: Record<string, Observable<unknown>>;

beforeEach(() => {
  steps = [];
  answers = {
    texts: of({ 'a.b': 'Hallo' }),
    language: of({ Id: 6, ISOCode: 'ger' }),
    claims: of([{ Key: 'CanSeeDocumentation', Roles: ['Technician'] }]),
    roles: of([{ Name: 'Technician' }]),
    matrix: of({ Work: [0] }),
    descriptors: of([{ Path: 'A' }]),
  };
  // The entry is looked up when the request is made, not when the spy is installed, so a test can
  // still replace it after beforeEach.
  const ask = (name: string) => () => {
    steps.push(name);
    return answers[name] as never;
  };
  vi.spyOn(TestBed.inject(TranslationService), 'GetLanguageData').mockImplementation(ask('texts'));
  vi.spyOn(TestBed.inject(CommonService), 'GetLanguageFromCode').mockImplementation(
    ask('language'),
  );
  vi.spyOn(TestBed.inject(ClaimService), 'GetList').mockImplementation(ask('claims'));
  vi.spyOn(TestBed.inject(UsersService), 'GetCurrentUserRoles').mockImplementation(ask('roles'));
  vi.spyOn(TestBed.inject(FeaturesProfilesService), 'GetFeaturesProfiles').mockImplementation(
    ask('matrix'),
  );
  vi.spyOn(TestBed.inject(RobotConfigService), 'GetParamsDescriptors').mockImplementation(
    ask('descriptors'),
  );
  // Only the first command is noted, and no page changes. Paths appear as the caller wrote them,
  // hence "login" without a slash but "/gdpr" with one.
  vi.spyOn(TestBed.inject(RouterService), 'navigate').mockImplementation(async ([path]) => {
    steps.push(`-> ${path}`);
    return true;
  });
  vi.spyOn(TestBed.inject(RouterService), 'navigateByUrl').mockImplementation(async (path) => {
    steps.push(`-> ${path}`);
    return true;
  });

  // This store is static and outlives the injector. With an id of 6 left by an earlier test, texts
  // that a test installs itself would pass for current, and no request would follow.
  TranslationStoreService.CurrentLanguageId = null;
  // One entry is enough for a page to be on screen, which decides whether stay() leads anywhere.
  TestBed.inject(Pages).history = [{}] as never;
  context = TestBed.inject(ApplicationContext);
  // Language id and code are both set, so the gate asks for "texts" and not for "language".
  Object.assign(context.sessionInfo, {
    Token: '0f8fad5b-d9cb-469f-a165-70867728950e',
    UserId: 7,
    LanguageId: 6,
    LanguageCode: 'ger',
    HasAcceptedGDPR: true,
    HasSeenWelcomeStandardUser: true,
    AmountOfRobots: 1,
    IsRobotAccess: false,
  });
});

afterEach(() => {
  vi.restoreAllMocks();
  // Texts left over would let the next test in although its download fails.
  TranslationStoreService.TranslationValues = null;
  ApplicationEnvironment.Production = false;
});

/**
 * Guards call inject(), which needs this context. The gate emits a single boolean, at the first
 * refusal or after the last step.
 */
const enter = () =>
  TestBed.runInInjectionContext(() =>
    firstValueFrom(
      gate(
        {} as ActivatedRouteSnapshot,
        { url: '/profile' } as RouterStateSnapshot,
      ) as Observable<boolean>,
    ),
  );

it('loads what the area needs, one after another', async () => {
  // The later the question, the quicker its answer.
  Object.keys(answers).forEach((name, index) => {
    // Kept in a constant before the entry is overwritten; otherwise the timer would return itself.
    // The delays fall from 30 ms for the texts to 5 ms for the descriptors, so steps that ran side
    // by side would finish in reverse.
    const answer = answers[name];
    answers[name] = timer(30 - index * 5).pipe(
      concatMap(() => {
        steps.push(`${name}!`);
        return answer;
      }),
    );
  });
  expect(await enter()).toBe(true);
  // Each name has its own "!" right behind it, which proves that no request starts before the
  // previous answer is in.
  expect(steps).toEqual(
    ['texts', 'claims', 'roles', 'matrix', 'descriptors'].flatMap((name) => [name, `${name}!`]),
  );
});

it('puts the answers where the screens look for them', async () => {
  expect(await enter()).toBe(true);
  expect(TranslationStoreService.TranslationValues).toEqual({ 'a.b': 'Hallo' });
  expect(context).toMatchObject({
    Claims: [{ Key: 'CanSeeDocumentation' }],
    RobotDataProfiles: { Work: [0] },
    RobotConfigDescriptors: [{ Path: 'A' }],
  });
  // The answer holds objects with a Name; the session keeps the bare names.
  expect(context.sessionInfo.Roles).toEqual(['Technician']);
});

it('keeps the installed texts when the cloud has none', async () => {
  const installed = (TranslationStoreService.TranslationValues = { 'a.b': 'Hello' });
  answers['texts'] = of(null);
  expect(await enter()).toBe(true);
  // toBe compares identity: the very same object has to remain, not an equal copy.
  expect(TranslationStoreService.TranslationValues).toBe(installed);
});

// Without a token nothing is requested at all. The other rows stop at BeforeContentGuard, so
// matrix and descriptors are missing; the first of them also shows that the terms go before the
// robot's access point.
it.each([
  [{ Token: '' }, ['-> login']],
  [{ HasAcceptedGDPR: false, IsRobotAccess: true }, ['texts', 'claims', 'roles', '-> /gdpr']],
  [{ HasSeenWelcomeStandardUser: false }, ['texts', 'claims', 'roles', '-> /congrats']],
  [{ IsRobotAccess: true }, ['texts', 'claims', 'roles', '-> /robot-direct-link']],
])('leads elsewhere with %o', async (session, expected) => {
  Object.assign(context.sessionInfo, session);
  expect(await enter()).toBe(false);
  expect(steps).toEqual(expected);
});

it('signs in again who is unknown to a phone that could not read its store', async () => {
  // With the store empty, the session has neither a user id nor a language code: that is why
  // "language" is asked here and then the sign-in runs.
  TestBed.inject(PlainStore).clear();
  vi.spyOn(TestBed.inject(AuthenticationService), 'AutoReLogin').mockImplementation(async () => {
    steps.push('sign in');
    // Puts back what BeforeContentGuard reads next. Without the accepted terms the gate would lead
    // to /gdpr. The welcome flag is missing here because KnownUserGuard sets it.
    Object.assign(context.sessionInfo, { UserId: 7, HasAcceptedGDPR: true, AmountOfRobots: 1 });
    return true;
  });
  expect(await enter()).toBe(true);
  expect(steps.slice(0, 3)).toEqual(['language', 'sign in', 'claims']);
});

it('lets a user without robots pass the welcome page', async () => {
  // The welcome page needs at least one robot, so with 0 the unseen flag has no effect.
  Object.assign(context.sessionInfo, { HasSeenWelcomeStandardUser: false, AmountOfRobots: 0 });
  expect(await enter()).toBe(true);
});

/**
 * The address is put into the message too, so that the test below can prove that neither way
 * brings it into the error list.
 */
const url = 'https://cloud.example/api';
const failure = (status: number) => throwError(() => ({ status, message: `refused: ${url}`, url }));

// An undefined message means that nothing may be queued.
it.each([
  ['texts', 500, '-> oops', 'Translations using SessionInfo.LanguageId 6 could not be downloaded!'],
  ['claims', 500, '-> oops', 'Claim list could not be downloaded!'],
  ['roles', 401, '-> oops', 'User roles could not be downloaded!'],
  ['roles', 500, '-> unavailable', undefined],
  ['matrix', 500, '-> login', 'Robots Subscription Profile list could not be downloaded!'],
  ['descriptors', 401, '-> oops', 'Robot Param Descriptors by role could not be downloaded!'],
  ['descriptors', 500, '-> unavailable', undefined],
])('tells that the %s failed with %i', async (name, status, lead, message) => {
  // While developing, a failure of the claims would leave the user on his page, and there would be
  // no lead to check.
  ApplicationEnvironment.Production = true;
  answers[name] = failure(status);
  expect(await enter()).toBe(false);
  // The failed request and the lead come last, so nothing was asked after the refusal.
  expect(steps.slice(-2)).toEqual([name, lead]);
  expect(context.Errors.map((error) => error.message)).toEqual(message ? [message] : []);
  expect(JSON.stringify(context.Errors)).not.toContain(url);
});

it('stays on the page while developing, but never on none', async () => {
  answers['claims'] = failure(500);
  expect(await enter()).toBe(false);
  // The request itself is the last step: no navigation followed.
  expect(steps.at(-1)).toBe('claims');
  // Now there is no page to stay on, and the same failure leads to the error screen.
  TestBed.inject(Pages).history = [];
  expect(await enter()).toBe(false);
  expect(steps.at(-1)).toBe('-> oops');
});

it('keeps one descriptor for each parameter, the decimal one', () => {
  const list = (...entries: [string, string][]): Descriptor[] =>
    entries.map(([Path, Type]) => ({ Path, Type }) as Descriptor);
  // A comes twice: its Float replaces the Integer but takes the earlier place, before B.
  expect(oneForEachPath(list(['A', 'Integer'], ['B', 'Float'], ['A', 'Float']))).toEqual(
    list(['A', 'Float'], ['B', 'Float']),
  );
  // The other way round, a later Integer doesn't push out the Float.
  expect(oneForEachPath(list(['A', 'Float'], ['A', 'Integer']))).toEqual(list(['A', 'Float']));
});
