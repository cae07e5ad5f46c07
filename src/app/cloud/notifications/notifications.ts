import { inject, Injectable } from '@angular/core';
import {
  BehaviorSubject,
  EMPTY,
  filter,
  merge,
  type Observable,
  retry,
  Subject,
  Subscription,
  switchMap,
  tap,
  throwIfEmpty,
  timer,
} from 'rxjs';
import { FootprintService, ToastsService } from '@app/core';
import {
  CacheId,
  Check,
  NotificationCategoryType as Category,
  type NotificationConfiguration,
  NotificationDisplayType,
  type NotificationType,
  Severity,
  ToastMessage,
} from '@app/model';
import { BaseService } from '../http/base-service';
import { withKey } from '../http/with-key';

const MOBILE = 'NotificationMobile';
const NOTIFICATION = 'Notification';
const CONFIGURATION = 'UserNotificationConfiguration';
const RECIPE = 'NotificationRecipe';

const FIRST_COUNT_AFTER = 3000;

export interface NotificationContent {
  Title?: string;
  TextContent?: string;
  /** Markdown. */
  RichContent?: string;
}

export interface NotificationItem {
  Id: number;
  IsRead: boolean;
  /** A serial number when a robot has sent it. */
  Sender: string | null;
  NotificationTypeId: NotificationType;
  CategoryType: Category;
  DisplayType: NotificationDisplayType;
  /** How long ago, in words. */
  DeltaTime: string;
  /** Some come as a mere text. */
  Content: NotificationContent | string;
}

export interface NotificationGroups {
  Items: NotificationItem[];
}

const severities: Partial<Record<Category, Severity>> = {
  [Category.Alarm]: Severity.Warning,
  [Category.Issue]: Severity.Error,
  [Category.Update]: Severity.Success,
};

/** The notifications of the signed-in user: counts the unread ones regularly, fetches the list when the count changes. */
@Injectable({ providedIn: 'root' })
export class NotificationsService extends BaseService {
  readonly TimerEvery = 120_000;

  readonly NumberOfUnRead = new BehaviorSubject(0);
  readonly Notifications = new BehaviorSubject<NotificationGroups>({ Items: [] });
  /** Unread notifications that want to be seen at once. They come again with each list until they are read. */
  readonly ShowPopup = new Subject<NotificationItem>();
  /** Asks for a count at once. */
  readonly RefreshUnreadCount = new Subject<void>();
  /** The robot that the last push message was about. */
  readonly SelectedRobotFromPushNotification = new BehaviorSubject<string | null>(null);

  private readonly toasts = inject(ToastsService);
  private readonly footprint = inject(FootprintService);
  private counting = Subscription.EMPTY;
  /** The count at which the list was fetched; -1 has the next count fetch it in any case. */
  private prevCount = -1;

  get IsCounting(): boolean {
    return !this.counting.closed;
  }

  startNotificationCountTimer(): void {
    this.stopNotificationCountTimer();
    const counts = () =>
      merge(
        timer(FIRST_COUNT_AFTER, this.TimerEvery),
        this.comesBack(),
        this.RefreshUnreadCount,
      ).pipe(
        switchMap(() => this.GetUnread()),
        retry(),
      );
    this.counting = this.eachSession(counts).subscribe((count) => {
      // Offline, the device answers with an empty record.
      if (!Check.IsNumber(count)) return;
      this.NumberOfUnRead.next(count);
      if (count === this.prevCount) return;
      this.prevCount = count;
      // A list that has not come is fetched with the next count: nobody would see its popups otherwise.
      this.GetLastNotifications()
        .pipe(filter(Array.isArray), throwIfEmpty())
        .subscribe({ error: () => (this.prevCount = -1) });
    });
  }

  stopNotificationCountTimer(): void {
    this.counting.unsubscribe();
  }

  readonly GetUnread = () => this.Get<number>(MOBILE, ['unread']);

  /** The list comes out on `Notifications` too. */
  GetLastNotifications(): Observable<NotificationItem[]> {
    return this.Get<NotificationItem[]>(MOBILE, ['last', 50]).pipe(
      tap((items) => {
        // Offline, the device answers with an empty record.
        if (Array.isArray(items)) this.publish(items);
      }),
    );
  }

  MarkNotificationsAsRead(ids?: number[] | null): Observable<unknown> {
    return ids?.length ? this.changing(this.Put(NOTIFICATION, ['read'], ids)) : EMPTY;
  }
  readonly MarkNotificationAsDeleted = (id: number) =>
    this.changing(this.Delete(NOTIFICATION, [id]));
  readonly MarkNotificationsAsDeleted = (ids: number[]) =>
    this.changing(this.Post(NOTIFICATION, ['delete', 'all'], ids));

  ResetNotifications(): void {
    this.Notifications.next({ Items: [] });
    this.SelectedRobotFromPushNotification.next(null);
    this.NumberOfUnRead.next(0);
    this.prevCount = -1;
  }

  readonly GetChannels = <T>() =>
    this.GetCached<T[]>('NotificationChannel', null, CacheId.CHANNELS);
  readonly GetUserNotificationConfigurations = () =>
    this.Get<Partial<NotificationConfiguration>[]>(CONFIGURATION);
  readonly AddConfiguration = <T>(record: object) => this.Post<T>(CONFIGURATION, null, record);
  readonly UpdateConfiguration = <T>(record: object) => this.Put<T>(CONFIGURATION, null, record);
  readonly DeleteConfigurations = (ids: number[]) => this.Post(CONFIGURATION, ['delete'], ids);

  /** Has the cloud send a notification to this device. */
  readonly NotificationSelfTest = () =>
    this.Post(NOTIFICATION, ['test', 'self'], {
      Token: this.storage.getSecureString('pushToken') ?? '',
      Footprint: this.footprint.GetOrSetDeviceFootprint(),
    });

  readonly GetSenderTypes = () =>
    this.GetCached('NotificationSenderType', null, CacheId.SENDERTYPES);
  readonly GetNotificationTypes = () =>
    this.GetCached('NotificationType', null, CacheId.NOTIFICATIONTYPES);
  readonly AddNotification = (Sender: string, Content: string) =>
    this.Post(NOTIFICATION, null, { Content, NotificationTypeId: 1, Sender, SenderTypeId: 1 });
  readonly GetRobotNotifications = (serial: string) => this.Get(CONFIGURATION, ['robot', serial]);
  readonly PostRobotNotifications = (serial: string, record: object) =>
    this.Post(CONFIGURATION, ['robot', serial], record);
  readonly FetchDataSource = (query: object) => this.Get(RECIPE, null, query);
  readonly GetRecipeTargetInfos = (value: string, record: object) =>
    this.Post(RECIPE, ['targets', value], record);
  readonly GetRecipeStatistics = (record: object) => this.Post(RECIPE, ['statistics'], record);
  readonly TestNotificationRecipe = (record: object) => this.Post(RECIPE, ['test'], record);
  readonly SaveNotificationRecipe = (record: object) => this.Post(RECIPE, null, record);
  readonly UpdateNotificationRecipe = (recipe?: { Id?: number }) =>
    withKey(recipe?.Id, 'Update NotificationRecipe Error: missing object', (id) =>
      this.Put(RECIPE, [id], recipe),
    );
  readonly DeleteNotificationRecipe = (recipe?: { Id?: number }) =>
    withKey(recipe?.Id, 'Delete NotificationRecipe Error: missing object or Id parameter', (id) =>
      this.Delete(RECIPE, [id]),
    );

  /** The bell and the list follow at once. */
  private changing(request: Observable<unknown>): Observable<unknown> {
    return request.pipe(
      tap(() => {
        this.prevCount = -1;
        this.RefreshUnreadCount.next();
      }),
    );
  }

  private publish(items: NotificationItem[]): void {
    for (const item of items) {
      item.Content = readContent(item.Content);
      if (item.IsRead) continue;
      if (item.DisplayType === NotificationDisplayType.Popup) this.ShowPopup.next(item);
      if (item.DisplayType === NotificationDisplayType.Toast) this.showToast(item);
    }
    this.Notifications.next({ Items: items });
  }

  private showToast(item: NotificationItem): void {
    const { CategoryType, Content, Id } = item;
    const text = typeof Content === 'string' ? Content : (Content.TextContent ?? '');
    const severity = severities[CategoryType] ?? Severity.Info;
    const toast = new ToastMessage(text, severity, ToastMessage.LONG_DURATION);
    // The reminder of a SIM card that runs out is repeated until somebody has read it.
    if (CategoryType !== Category.SimRenew) {
      toast.onRemove = () => {
        // It may outlive the session.
        if (!this.context.sessionInfo.HasToken) return;
        item.IsRead = true;
        this.MarkNotificationsAsRead([Id]).subscribe({ error: () => undefined });
      };
    }
    this.toasts.AddMessage(toast);
  }
}

/** The cloud writes a record as JSON text; a text that is none, or a bare number, is meant as it stands. */
function readContent(content: NotificationContent | string): NotificationContent | string {
  try {
    const value: unknown = JSON.parse(content as string);
    return value && (typeof value === 'object' || typeof value === 'string') ? value : content;
  } catch {
    return content;
  }
}
