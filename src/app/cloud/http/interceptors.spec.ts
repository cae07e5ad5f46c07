import { HttpClient, HttpContext } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import {
  ApplicationContext,
  failureText,
  InBackground,
  Logger,
  NetworkService,
  RouterService,
  StorageService,
  ToastsService,
  UnsavedEdits,
} from '@app/core';
import { ApplicationEnvironment, ConnectivityTypes } from '@app/model';
import { Network } from '@app/platform';
import { HttpService } from './http-service';
import { provideCloud } from './provide-cloud';

const api = `${ApplicationEnvironment.HostApiUrl}/api`;
const login = `${api}/authentication/login`;
const oldToken = '0f8fad5b-d9cb-469f-a165-70867728950e';
const newToken = '7c9e6679-7425-40de-944b-e07fc1f90ae7';

let http: HttpClient;
let cloud: HttpTestingController;
let context: ApplicationContext;
/** What the application did, in order. */
let done: string[];

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'error').mockReturnValue();
  vi.spyOn(console, 'debug').mockReturnValue();
  TestBed.configureTestingModule({ providers: [provideCloud(), provideHttpClientTesting()] });
  http = TestBed.inject(HttpClient);
  cloud = TestBed.inject(HttpTestingController);
  context = TestBed.inject(ApplicationContext);
  context.ConnectivityIsEnabled = true;
  context.sessionInfo.Token = oldToken;
  const storage = TestBed.inject(StorageService);
  storage.setSecureString('email', 'ann@lawn.example');
  storage.setSecureString('password', 'evergreen');

  done = [];
  const note =
    (name: string, answer?: unknown) =>
    (...details: unknown[]) => {
      done.push([name, ...details.filter((detail) => typeof detail === 'string')].join(' '));
      return answer as never;
    };
  const router = TestBed.inject(RouterService);
  vi.spyOn(router, 'navigateToLogin').mockImplementation(note('login'));
  vi.spyOn(router, 'navigateToUnavailable').mockImplementation(note('unavailable'));
  vi.spyOn(router, 'navigateToRoute').mockImplementation(note('route'));
  const toasts = TestBed.inject(ToastsService);
  vi.spyOn(toasts, 'WarningTranslated').mockImplementation(note('warn'));
  vi.spyOn(toasts, 'ErrorTranslated').mockImplementation(note('tell'));
  vi.spyOn(TestBed.inject(NetworkService), 'testConnectivity').mockImplementation(note('test'));
  vi.spyOn(TestBed.inject(Logger), 'errorReported').mockImplementation(note('report'));
});

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const ask = (...paths: string[]) => {
  for (const path of paths) http.get(`${api}/${path}`).subscribe({ error: () => undefined });
};
const refuse = (status: number, url: string) =>
  cloud
    .match(url)
    .forEach((request) => request.flush('Not for you.', { status, statusText: 'refused' }));

it('carries the session to the cloud and nowhere else', () => {
  const sent = (url: string) => {
    http.get(url).subscribe();
    return cloud.expectOne(url).request.headers.get('UserToken');
  };
  const { HostApiUrl } = ApplicationEnvironment;
  expect([sent(`${api}/claim`), sent(`${HostApiUrl}/push/start`)]).toEqual([oldToken, oldToken]);
  for (const url of ['https://pictures.example/a.png', `${HostApiUrl}.example/api`, 'assets/a.svg'])
    expect(sent(url)).toBeNull();

  context.sessionInfo.Token = oldToken.toUpperCase();
  expect(sent(`${api}/claim`)).toBe('');
});

it.each([
  [0, ['test']],
  [
    302,
    ['warn global.messages.redirection.login Your credentials should be used with another brand!'],
  ],
  [404, []],
  [418, ['report TokenHttpInterceptor by default - User: not logged ']],
  [423, []],
  [500, ['report TokenHttpInterceptor -> User: not logged']],
  // It may be a poll: whoever has asked for something is told by his screen.
  [408, []],
  [503, []],
])('reacts to status %i', (status, reaction) => {
  ask('user');
  if (status) refuse(status, `${api}/user`);
  else cloud.expectOne(`${api}/user`).error(new ProgressEvent('error'));
  expect(done).toEqual(reaction);
});

it('lets a request in the background fail quietly', () => {
  const background = { context: new HttpContext().set(InBackground, true) };
  http.get(`${api}/news`, background).subscribe({ error: () => undefined });
  refuse(500, `${api}/news`);
  expect(done).toEqual([]);
});

it('finds the cloud in a Wi-Fi of which the phone says that it leads nowhere', () => {
  const { none, wifi } = ConnectivityTypes;
  const network = TestBed.inject(NetworkService);
  vi.mocked(network.testConnectivity).mockRestore();
  const current = vi.spyOn(TestBed.inject(Network), 'current', 'get');
  context.IsMobileForeground = true;
  const connect = (kind: ConnectivityTypes) => {
    current.mockReturnValue({ kind, hasInternet: false });
    network.setConnectivity(kind, false);
    vi.advanceTimersByTime(5000);
  };
  connect(none);
  cloud.expectNone(network.Url);
  connect(wifi);
  vi.advanceTimersByTime(5000);
  ask('user');
  cloud.expectNone(`${api}/user`);
  cloud.expectOne(network.Url).flush([{ Key: 'Tokenized', Roles: [] }]);
  ask('user');
  cloud.expectOne(`${api}/user`);
});

describe('when the cloud has dropped the session', () => {
  it('signs in once for all the requests that it refused, and sends them again', async () => {
    void context.busy.during('Downloading', new Promise(() => {}));
    ask('a', 'b', 'c', 'd', 'late');
    for (const path of ['a', 'b', 'c', 'd']) refuse(401, `${api}/${path}`);
    const signIn = cloud.expectOne(login);
    expect(JSON.parse(signIn.request.body)).toMatchObject({
      Email: 'ann@lawn.example',
      Password: 'evergreen',
    });
    signIn.flush({ Token: newToken, Roles: ['StandardUser'] });
    await vi.advanceTimersByTimeAsync(499);
    expect([context.IsBusy.value?.caption, done]).toEqual(['Authentication', []]);
    await vi.advanceTimersByTimeAsync(1);
    expect(context.IsBusy.value?.caption).toBe('Downloading');
    refuse(401, `${api}/late`);
    await vi.advanceTimersByTimeAsync(0);

    for (const path of ['a', 'b', 'c', 'd', 'late']) {
      const { request } = cloud.expectOne(`${api}/${path}`);
      expect(request.headers.get('UserToken')).toBe(newToken);
    }
    cloud.verify();
    expect(done).toEqual([]);
    expect(context.sessionInfo).toMatchObject({ Token: newToken, Roles: ['StandardUser'] });
    // The next start reads them there.
    expect(TestBed.inject(StorageService).getString('109')).toBe('[{"Name":"StandardUser"}]');
  });

  it('gives up a request that it refuses again, and takes no wrong password for a lost session', async () => {
    ask('a', 'authentication/ChangePassword');
    refuse(401, `${api}/authentication/ChangePassword`);
    refuse(401, `${api}/a`);
    await vi.advanceTimersByTimeAsync(0);
    cloud.expectOne(login).flush({ Token: newToken });
    await vi.advanceTimersByTimeAsync(500);
    refuse(401, `${api}/a`);
    await vi.advanceTimersByTimeAsync(500);
    cloud.verify();
    expect(done).toEqual([]);
  });

  it.each([
    ['a changed password', 401, 'evergreen'],
    ['an account that is gone', 404, ''],
  ])('tries %s once and leads to the login page', async (_case, status, left) => {
    ask('a', 'b', 'late');
    for (const path of ['a', 'b']) refuse(401, `${api}/${path}`);
    refuse(status, login);
    await vi.advanceTimersByTimeAsync(0);
    refuse(401, `${api}/late`);
    cloud.verify();
    expect(done).toEqual(['login']);
    expect(context.sessionInfo.Token).toBe('');
    expect(TestBed.inject(StorageService).getSecureString('password')).toBe(left);
  });

  it('has nothing to try without a password, as after a reload in a browser', async () => {
    TestBed.inject(StorageService).setSecureString('password', '');
    ask('a');
    refuse(401, `${api}/a`);
    await vi.advanceTimersByTimeAsync(0);
    cloud.verify();
    expect(done).toEqual(['login']);
  });

  it('writes no password and no whole token when the attempt fails', async () => {
    const debug = vi.spyOn(TestBed.inject(Logger), 'debug');
    TestBed.inject(StorageService).setSecureString('pushToken', 'push-token-of-16-and-more');
    ask('a');
    refuse(401, `${api}/a`);
    refuse(423, login);
    await vi.advanceTimersByTimeAsync(0);
    const lines = JSON.stringify(debug.mock.calls);
    expect(lines).toContain('push-token-of-16');
    expect(lines).not.toMatch(/evergreen|push-token-of-16-/);
  });

  it('stays out of the way when the attempt is cancelled, and can try again', async () => {
    ask('a');
    refuse(401, `${api}/a`);
    cloud.expectOne(login);
    TestBed.inject(HttpService).CancelPendingRequests();
    await vi.advanceTimersByTimeAsync(0);
    expect([done, context.IsBusy.value]).toEqual([[], null]);
    ask('b');
    refuse(401, `${api}/b`);
    cloud.expectOne(login);
  });

  it('leaves who has edits with them until the cloud answers', async () => {
    const release = TestBed.inject(UnsavedEdits).watch(() => true, null);
    let told: unknown;
    const askFor = async (path: string) => {
      http.get(`${api}/${path}`).subscribe({ error: (failure) => (told = failureText(failure)) });
      refuse(401, `${api}/${path}`);
      await vi.advanceTimersByTimeAsync(0);
    };
    await askFor('a');
    refuse(503, login);
    await vi.advanceTimersByTimeAsync(0);
    expect([done, context.sessionInfo.Token]).toEqual([[], oldToken]);
    expect(told).toContain('the cloud could not be reached');
    // Screens ask all the time.
    await askFor('b');
    cloud.expectNone(login);
    // A phone without a network had the wrong time.
    vi.setSystemTime(Date.now() - 3_600_000);
    await vi.advanceTimersByTimeAsync(5000);
    await askFor('c');
    expect(context.IsBusy.value).toBeNull();
    cloud.expectOne(login).flush({ Token: newToken });
    await vi.advanceTimersByTimeAsync(500);
    expect(cloud.expectOne(`${api}/c`).request.headers.get('UserToken')).toBe(newToken);

    release();
    context.sessionInfo.Token = oldToken;
    await askFor('d');
    refuse(503, login);
    await vi.advanceTimersByTimeAsync(0);
    expect(done).toEqual(['login']);
  });

  it('leads to the login page at once when nobody is signed in', () => {
    context.sessionInfo.Token = '';
    ask('a', 'authentication/logout');
    refuse(401, `${api}/authentication/logout`);
    expect(done).toEqual([]);
    refuse(401, `${api}/a`);
    expect(done).toEqual(['login']);
  });
});
