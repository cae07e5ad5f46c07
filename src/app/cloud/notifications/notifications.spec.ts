import {
  HttpTestingController,
  provideHttpClientTesting,
  type TestRequest,
} from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { ApplicationContext, ToastsService } from '@app/core';
import {
  ApplicationEnvironment,
  NotificationCategoryType as Category,
  NotificationDisplayType as Display,
  Severity,
} from '@app/model';
import { provideCloud } from '../http/provide-cloud';
import { NotificationsService } from './notifications';

const token = '0f8fad5b-d9cb-469f-a165-70867728950e';
const api = `${ApplicationEnvironment.HostApiUrl}/api`;

let notifications: NotificationsService;
let cloud: HttpTestingController;
let context: ApplicationContext;

beforeEach(() => {
  vi.useFakeTimers();
  TestBed.configureTestingModule({ providers: [provideCloud(), provideHttpClientTesting()] });
  cloud = TestBed.inject(HttpTestingController);
  context = TestBed.inject(ApplicationContext);
  context.ConnectivityIsEnabled = true;
  context.sessionInfo.Token = token;
  notifications = TestBed.inject(NotificationsService);
});

afterEach(() => {
  notifications.stopNotificationCountTimer();
  vi.useRealTimers();
});

const count = () => cloud.match(`${api}/NotificationMobile/unread`);
const list = () => cloud.match(`${api}/NotificationMobile/last/50`);
const read = () =>
  cloud.match(`${api}/Notification/read`).map(({ request }) => JSON.parse(request.body as string));

it('counts after 3 s, every 120 s and when asked, and fetches the list when the count changes', async () => {
  notifications.startNotificationCountTimer();
  await vi.advanceTimersByTimeAsync(2999);
  expect(count()).toEqual([]);
  await vi.advanceTimersByTimeAsync(1);
  const answer = (unread: unknown) => {
    const [request] = count();
    request.flush(unread as number);
    return [notifications.NumberOfUnRead.value, list().length];
  };
  expect(answer(4)).toEqual([4, 1]);
  notifications.RefreshUnreadCount.next();
  expect(answer(4)).toEqual([4, 0]);
  notifications.MarkNotificationAsDeleted(7).subscribe();
  cloud.expectOne(`${api}/Notification/7`).flush(null);
  expect(answer(4)).toEqual([4, 1]);
  notifications.ResetNotifications();
  notifications.RefreshUnreadCount.next();
  expect(answer(4)).toEqual([4, 1]);
  notifications.RefreshUnreadCount.next();
  expect(answer({})).toEqual([4, 0]);
  await vi.advanceTimersByTimeAsync(120_000);
  expect(answer(3)).toEqual([3, 1]);
});

it('goes on counting after a failure, counts nothing without a session and anew for the next one', async () => {
  notifications.startNotificationCountTimer();
  await vi.advanceTimersByTimeAsync(3000);
  count()[0].flush(null, { status: 404, statusText: 'none' });
  await vi.advanceTimersByTimeAsync(3000);
  expect(count()).toHaveLength(1);
  context.sessionInfo.Token = '';
  await vi.advanceTimersByTimeAsync(240_000);
  expect(count()).toEqual([]);
  context.sessionInfo.Token = token;
  await vi.advanceTimersByTimeAsync(3000);
  expect(count()).toHaveLength(1);
});

it.each<[string, (request: TestRequest) => void]>([
  ['has failed', (request) => request.flush(null, { status: 404, statusText: 'none' })],
  ['found no network', (request) => request.flush({})],
  ['was cancelled', () => notifications.CancelPendingRequests()],
])('fetches a list that %s with the next count', async (_, end) => {
  const popups = vi.fn();
  notifications.ShowPopup.subscribe(popups);
  notifications.startNotificationCountTimer();
  await vi.advanceTimersByTimeAsync(3000);
  count()[0].flush(1);
  end(list()[0]);
  await vi.advanceTimersByTimeAsync(120_000);
  count()[0].flush(1);
  list()[0].flush([{ Id: 1, IsRead: false, DisplayType: Display.Popup, Content: 'Lifted' }]);
  expect(popups).toHaveBeenCalledOnce();
});

it('shows what is unread as its kind wants it, and marks toasts as read when they go', async () => {
  const toasts = TestBed.inject(ToastsService);
  const popups: number[] = [];
  notifications.ShowPopup.subscribe(({ Id }) => popups.push(Id));
  const item = (Id: number, DisplayType: Display, CategoryType: Category, more = {}) => ({
    ...{ Id, DisplayType, CategoryType, IsRead: false },
    Content: JSON.stringify({ TextContent: `text ${Id}` }),
    ...more,
  });
  notifications.GetLastNotifications().subscribe();
  list()[0].flush([
    item(1, Display.Popup, Category.Info),
    item(2, Display.Popup, Category.Info, { IsRead: true }),
    item(3, Display.Toast, Category.Issue),
    item(4, Display.Toast, Category.SimRenew),
    item(5, Display.Notification, Category.Info, { Content: 'Mind the dog' }),
    item(6, Display.Notification, Category.Info, { Content: 'null' }),
  ]);
  const { Items } = notifications.Notifications.value;
  expect(Items.map(({ Content }) => Content).slice(3)).toEqual([
    { TextContent: 'text 4' },
    'Mind the dog',
    'null',
  ]);
  expect(popups).toEqual([1]);
  await vi.advanceTimersByTimeAsync(50);
  expect(toasts.Collection.map(({ Message, Severity }) => [Message, Severity])).toEqual([
    ['text 3', Severity.Error],
    ['text 4', Severity.Info],
  ]);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(read()).toEqual([[3]]);
  expect(Items.map(({ IsRead }) => IsRead)).toEqual([false, true, true, false, false, false]);

  notifications.GetLastNotifications().subscribe();
  list()[0].flush({});
  expect(notifications.Notifications.value.Items).toBe(Items);
  // Deleted on another device.
  notifications.GetLastNotifications().subscribe();
  list()[0].flush([]);
  expect(notifications.Notifications.value.Items).toEqual([]);

  notifications.GetLastNotifications().subscribe();
  list()[0].flush([item(7, Display.Toast, Category.Info)]);
  context.sessionInfo.Token = '';
  await vi.advanceTimersByTimeAsync(10_050);
  expect([toasts.Collection, read()]).toEqual([[], []]);
});
