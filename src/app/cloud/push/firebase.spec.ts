/*
 * Checks how FirebaseService starts listening, reacts to messages and tells the cloud the device's
 * token. A fake phone replaces PushMessages and Angular's testing backend replaces the network, so
 * a test can play both sides: it emits tokens or messages, then answers or refuses the request.
 * The stored pushToken is the main evidence, since the service compares it with the phone's token
 * to decide whether to register again. All of it is rebuilt before each test, so a test may change
 * the phone freely.
 */
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { NEVER, Subject } from 'rxjs';
import { FleetDashboardService, NotificationsService, provideCloud } from '@app/cloud';
import { ApplicationContext, StorageService } from '@app/core';
import { type PushData, PushMessages } from '@app/platform';
import { FirebaseService } from './firebase';

const session = '0b9f5d0e-6c1c-4f7c-8a39-0d4f0c7a1b22';
const allowed = () => Promise.resolve(true);

let phone: Record<keyof PushMessages, unknown> & {
  tokens$: Subject<string>;
  received$: Subject<PushData>;
};
let firebase: FirebaseService;
let cloud: HttpTestingController;
let context: ApplicationContext;
let storage: StorageService;

beforeEach(() => {
  phone = {
    isAvailable: true,
    tokens$: new Subject(),
    received$: new Subject(),
    requestPermission: allowed,
    hasPermission: allowed,
    opened$: NEVER,
    token: () => Promise.resolve('phone 1'),
    forget: () => undefined,
  };
  TestBed.configureTestingModule({
    providers: [
      provideCloud(),
      provideHttpClientTesting(),
      { provide: PushMessages, useValue: phone },
    ],
  });
  context = TestBed.inject(ApplicationContext);
  context.ConnectivityIsEnabled = true;
  context.sessionInfo.Token = session;
  storage = TestBed.inject(StorageService);
  // A marker: while it is still 'before', the service has written no other token to the storage.
  void storage.setSecureString('pushToken', 'before');
  cloud = TestBed.inject(HttpTestingController);
  firebase = TestBed.inject(FirebaseService);
});

/**
 * Fails unless exactly one request matches, and takes that one out of the open requests that
 * verify complains about.
 */
const registration = () => cloud.expectOne(({ url }) => url.endsWith('/pushnotification/token'));
const kept = () => storage.getSecureString('pushToken');

it('fails at once on a device without push messages', async () => {
  phone.isAvailable = false;
  await expect(firebase.onInit()).rejects.toContain('missing firebase!');
  await expect(firebase.FirebaseToken).rejects.toContain('missing firebase!');
});

it('leaves a user alone who refuses', async () => {
  phone.hasPermission = () => Promise.resolve(false);
  expect(await firebase.onInit()).toBeNull();
  expect(phone.received$.observed || phone.tokens$.observed).toBe(false);
});

// senderType comes as text or number, so '1' has to count as a robot too. Without a senderName the
// message is dropped before the unread count is refreshed, which gives the 0.
it.each<[string, PushData, string[], number]>([
  ['a robot', { senderName: 'VL000102', senderType: '1' }, ['VL000102'], 1],
  ['a user', { senderName: 'Anna', senderType: 2 }, [], 1],
  ['nobody', { senderType: 1 }, [], 0],
])('reacts once to a message of %s', async (_sender, data, refreshed, counts) => {
  const statuses = vi
    .spyOn(TestBed.inject(FleetDashboardService), 'GetRobotsLastStatuses')
    .mockResolvedValue(true);
  const counted = vi.fn();
  TestBed.inject(NotificationsService).RefreshUnreadCount.subscribe(counted);
  await firebase.onInit();
  // The second start must not subscribe again, or the one message below would be counted twice.
  await firebase.onInit();
  phone.received$.next(data);
  // Each call holds a list of serials inside its argument list: [[['VL000102']]] flattened by 2 is
  // ['VL000102'].
  expect(statuses.mock.calls.flat(2)).toEqual(refreshed);
  expect(counted).toHaveBeenCalledTimes(counts);
});

it('tells the cloud each new token, and once more later when it has refused one', async () => {
  expect(await firebase.onInit()).toBe('phone 1');
  phone.tokens$.next('');
  cloud.verify();
  expect(kept()).toBe('before');

  phone.tokens$.next('phone 2');
  const request = registration();
  expect(request.request.body).toContain('"Token":"phone 2"');
  vi.spyOn(console, 'error').mockReturnValue();
  // A refusal empties the stored token. That makes 'phone 2' differ from it at the next
  // listenAgain, which therefore registers it again; after success both are equal and the last
  // call stays silent.
  request.flush(null, { status: 500, statusText: 'broken' });
  await vi.waitFor(() => expect(kept()).toBe(''));

  phone.token = () => Promise.resolve('phone 2');
  await firebase.listenAgain();
  registration().flush(null);
  await vi.waitFor(() => expect(kept()).toBe('phone 2'));
  await firebase.listenAgain();
  cloud.verify();
});

it('listens after an ordinary restart too, and tells a token that has changed meanwhile', async () => {
  void storage.setSecureString('pushToken', 'phone 1');
  await firebase.listenAgain();
  expect(phone.received$.observed).toBe(true);
  cloud.verify();

  // A second instance plays the restart, as its listening state starts afresh. It needs the
  // injection context because its fields call inject.
  firebase = TestBed.runInInjectionContext(() => new FirebaseService());
  phone.token = () => Promise.resolve('phone 2');
  await firebase.listenAgain();
  registration().flush(null);
  await vi.waitFor(() => expect(kept()).toBe('phone 2'));
});

it('tells the token that comes after the one that the phone was giving up at the login page', async () => {
  await firebase.Activate();
  expect(kept()).toBe('phone 1');
  phone.token = () => Promise.resolve('phone 2');
  await firebase.listenAgain();
  registration().flush(null);
  await vi.waitFor(() => expect(kept()).toBe('phone 2'));
});

it('keeps no token whose registration was cut off by the end of the session', async () => {
  const registered = firebase.APIUpdatePushToken('phone 2');
  // The cancelled request completes without a value, which the service takes as the end of the
  // session: it gives null and leaves the storage alone.
  firebase.CancelPendingRequests();
  expect(await registered).toBeNull();
  expect(kept()).toBe('before');
});

it('keeps a token that comes before the sign-in until there is a session', async () => {
  context.sessionInfo.Token = '';
  await firebase.onInit();
  // With no session the token is held in memory; setting Token below announces a session, and the
  // subscription made in the constructor then registers it.
  phone.tokens$.next('phone 1');
  cloud.verify();
  context.sessionInfo.Token = session;
  registration().flush(null);
  await vi.waitFor(() => expect(kept()).toBe('phone 1'));
});
