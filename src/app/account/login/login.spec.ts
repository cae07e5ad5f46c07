/*
 * Tests the login page, the sign-in service and the interface language against a simulated HTTP
 * backend. `cloud` and `context` are set anew before each test, and a test plays the cloud by
 * picking out pending requests by the end of their URL and flushing an answer. The order matters:
 * the action starts first, then its request is answered, and only then is the promise awaited,
 * since it could not settle earlier.
 */
import {
  HttpTestingController,
  provideHttpClientTesting,
  type TestRequest,
} from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { FirebaseService, HttpBaseService, type LoginResponse, provideCloud } from '@app/cloud';
import {
  ApplicationContext,
  RouterService,
  ToastsService,
  TranslationDirective,
  TranslationStoreService,
} from '@app/core';
import { ConnectivityTypes, type LanguageInfo, LanguageUtils } from '@app/model';
import { InterfaceLanguage } from '../interface-language';
import { LoginComponent } from './login';
import { SignInService } from './sign-in';

let cloud: HttpTestingController;
let context: ApplicationContext;

beforeEach(() => {
  TestBed.configureTestingModule({ providers: [provideCloud(), provideHttpClientTesting()] });
  // This cache hangs on the class, so a new injector alone would not replace it between tests.
  HttpBaseService.InvalidateAllCache();
  context = TestBed.inject(ApplicationContext);
  context.ConnectivityIsEnabled = true;
  cloud = TestBed.inject(HttpTestingController);
});

const refused = (status: number) => ({ status, statusText: 'refused' });
/**
 * `match` also takes the requests that it finds off the pending list. A second call with the same
 * path therefore sees only those sent since, which the tests for repeated taps rely on.
 */
const at = (path: string) => cloud.match(({ url }) => url.endsWith(path));

describe('LoginComponent', () => {
  let login: LoginComponent;
  let attempt: Promise<void>;

  /** The request that a tap on the button sends, if it does. */
  const tap = () => {
    // `onLogin` runs synchronously up to its first `await`, by which time the request is already
    // pending. The promise is kept so that a test can wait until the page has dealt with the
    // answer.
    attempt = login.onLogin();
    return at('/authentication/login')[0];
  };

  beforeEach(() => {
    vi.spyOn(console, 'error').mockReturnValue();
    login = TestBed.createComponent(LoginComponent).componentInstance;
    login.Email = ' Anna @Example.com';
    login.Password = ' ro bots';
  });

  // A 401 makes `signIn` return true, so the page remembers address and password. The next tap
  // finds both unchanged, forgets the password and sends nothing; the one after finds no match and
  // sends, hence false, then true.
  it('sends no blanks, and a refused password again only at the second tap after', async () => {
    const first = tap();
    const { Email, Password } = JSON.parse(first.request.body as string);
    expect([Email, Password]).toEqual(['anna@example.com', 'robots']);
    first.flush('"login.messages.wrongPassword"', refused(401));
    // The password is remembered only after `signIn` has resolved. Tapping before that would run
    // into the busy check instead.
    await attempt;
    expect([tap(), tap()].map(Boolean)).toEqual([false, true]);
  });

  // The first request stays unanswered, so nothing has been remembered yet and the comparison with
  // the previous attempt can't stop the second tap. What stops it is `IsBusy`.
  it('signs in once', () => {
    expect(tap()).toBeDefined();
    expect(tap()).toBeUndefined();
  });

  // Address and password must both be unchanged for a tap to be swallowed. Here the password is
  // the same, but 'anne' differs from 'anna'.
  it('sends the same password at once with a corrected address', async () => {
    tap().flush('"login.messages.wrongPassword"', refused(401));
    await attempt;
    login.Email = 'anne@example.com';
    expect(tap()).toBeDefined();
  });

  // The page keeps the promise of `Activate` itself, so the change from wifi to mobile finds it
  // set and doesn't ask again, even though it resolves to null.
  it('starts the push messages once there is a network, and asks only once', () => {
    const activate = vi.spyOn(TestBed.inject(FirebaseService), 'Activate').mockResolvedValue(null);
    context.ConnectivityIsEnabled = false;
    login.ngOnInit();
    expect(activate).not.toHaveBeenCalled();
    context.ConnectivityIsEnabled = true;
    context.ConnectivityTypeBS.next(ConnectivityTypes.wifi);
    context.ConnectivityTypeBS.next(ConnectivityTypes.mobile);
    expect(activate).toHaveBeenCalledTimes(1);
    login.ngOnDestroy();
  });

  // None of these answers is a 401 or 404, so `signIn` returns false and the page remembers
  // nothing. The next tap with the same fields must therefore send.
  it.each<[string, (request: TestRequest) => void]>([
    ['could not be asked', (request) => request.error(new ProgressEvent('error'))],
    ['has nothing to say', (request) => request.flush(null)],
    ['waits for the activation', (request) => request.flush(null, refused(403))],
    ['wants a minute of patience', (request) => request.flush(null, refused(429))],
    ['is out of order', (request) => request.flush(null, refused(500))],
  ])('sends at once again when the cloud %s, and does not blame the network', async (_, answer) => {
    const complaints = vi.spyOn(TestBed.inject(ToastsService), 'ErrorTranslated');
    answer(tap());
    await attempt;
    expect(complaints.mock.calls.flat()).not.toContain('global.messages.no.connectivity');
    expect(tap()).toBeDefined();
  });

  // Each change breaks one condition of `isFormValid`; 'r ob' becomes 'rob' before it is checked.
  // The page has to return before `signIn`, or the wait for the user would have begun.
  it.each<[string, Partial<LoginComponent>]>([
    ['an address that is none', { Email: 'anna' }],
    ['a password of three letters', { Password: 'r ob' }],
    ['a device without a footprint', { DeviceFootprint: undefined }],
  ])('sends nothing with %s', (_case, change) => {
    Object.assign(login, change);
    expect(tap()).toBeUndefined();
    expect(context.IsBusy.value).toBeFalsy();
  });
});

const german = LanguageUtils.GetLanguageInfosByIso('ger');

describe('SignInService', () => {
  const french = LanguageUtils.GetLanguageInfosByIso('fra');
  const account = { LanguageId: french.Id, LanguageCode: french.ISOCode };

  it.each<[string, Partial<LoginResponse>, LanguageInfo | null, LanguageInfo]>([
    ['the account', account, null, french],
    ['the page when the account has none', {}, null, german],
    ['the page when it was chosen there and has no texts yet', account, german, german],
  ])('fetches the language of %s', async (_, answer, picked, expected) => {
    // Null stands for no texts loaded. With the German ones in place, the second and third case
    // would find nothing to fetch and no translation request would come.
    TranslationStoreService.CurrentLanguageId = null;
    const { Id: LanguageId, ISOCode: LanguageCode } = german;
    Object.assign(context.sessionInfo, { LanguageId, LanguageCode });
    void TestBed.inject(SignInService).signIn('anna@example.com', 'robots', picked);
    at('/authentication/login')[0].flush({ UserId: 7, ...answer });
    // Sign-in goes on asynchronously after the flush, so this polls. The account's language is
    // changed only in the case with a picked language, which is why that request is optional here.
    await vi.waitFor(() => {
      at('/user/language')[0]?.flush(null);
      expect(at(`/translation/${expected.Id}`)).toHaveLength(1);
    });
    expect(context.sessionInfo.LanguageCode).toBe(expected.ISOCode);
  });
});

// The request to `/user/language` is left open until home has been asked for, which shows that
// entering doesn't wait for it. Its later failure may be logged but must not raise a toast.
it('lets somebody in whose account does not take the chosen language', async () => {
  const enter = vi.spyOn(TestBed.inject(RouterService), 'navigateToHome').mockResolvedValue(true);
  void TestBed.inject(SignInService).signIn('anna@example.com', 'robots', german);
  at('/authentication/login')[0].flush({ UserId: 7 });
  await vi.waitFor(() => expect(enter).toHaveBeenCalled());
  at('/user/language')[0].flush(null, { status: 500, statusText: 'broken' });
  expect(TestBed.inject(ToastsService).Collection).toEqual([]);
});

describe('InterfaceLanguage', () => {
  // Both changes start before either is answered. The second one ends the first through
  // `replaced`, so the first resolves to false although its texts arrive last.
  it('speaks the language that was chosen last, in whatever order the texts arrive', async () => {
    const [english, french] = LanguageUtils.languagesInfos;
    const language = TestBed.inject(InterfaceLanguage);
    const changes = [language.use(french, true), language.use(english, true)];
    at(`/translation/${english.Id}`)[0].flush({ hello: 'Hello' });
    at(`/translation/${french.Id}`)[0].flush({ hello: 'Bonjour' });
    expect(await Promise.all(changes)).toEqual([false, true]);
    expect(TranslationDirective.Translate('hello')).toBe('Hello');
    expect(TranslationStoreService.CurrentLanguageId).toBe(english.Id);
    expect(language.current).toBe(english);
  });

  it('tells only who has chosen a language that its texts can not be had', async () => {
    vi.useFakeTimers();
    const tell = vi.spyOn(TestBed.inject(ToastsService), 'Failure').mockReturnValue();
    const language = TestBed.inject(InterfaceLanguage);
    // The spy is not reset between the rounds, so the counts add up: none after `use`, which has
    // no `tell` here, and one after `choose`.
    for (const [speak, told] of [
      [() => language.use(german, true), 0],
      [() => language.choose(german), 1],
    ] as const) {
      const end = speak();
      // Each round needs a pending request, so the first one and three repeats are refused, each
      // repeat coming within the second that the fake clock advances. A fifth request would leave
      // `end` unsettled.
      for (let attempt = 0; attempt < 4; attempt++) {
        at(`/translation/${german.Id}`)[0].flush(null, { status: 503, statusText: 'closed' });
        await vi.advanceTimersByTimeAsync(1000);
      }
      await end;
      expect(tell).toHaveBeenCalledTimes(told);
    }
    vi.useRealTimers();
  });
});
