/*
 * Lists the user's notifications, opens what a tapped row is about and deletes rows one by one or
 * all together. The rows live in the `Notifications` subject of `NotificationsService`; the
 * getters here read it through a signal, and refreshing, marking and deleting go through that
 * service, so this component keeps no list of its own. Messages on the bus about the pane start a
 * refresh or mark the rows as read. Popups are announced between `whenShown` and `whenHidden`,
 * while the bus is heard until the component is destroyed.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { finalize, from, merge, type Observable, Subscription } from 'rxjs';
import { FleetDashboardService, type NotificationItem, NotificationsService } from '@app/cloud';
import { ModalOpener } from '@app/controls';
import {
  AppToolbarService,
  bus,
  type BusMessage,
  isOnline,
  ModalSharedService,
  noticeText,
  NsBaseComponent,
  ownDialogs,
  text,
  Unanswered,
  whileShown,
} from '@app/core';
import {
  NotificationCategoryType as Category,
  ModalKey,
  NotificationDisplayType,
  NotificationType,
} from '@app/model';
import { pictureUrl, TapDirective } from '@app/platform';
import { IonContent, IonRefresher, IonRefresherContent } from '@app/platform/ionic';
import { contentOf } from './content';
import { NotificationPopups } from './popups';

/**
 * A category without an entry gets no icon: `iconOf` then returns an empty string.
 */
const icons: Partial<Record<Category, string>> = {
  [Category.Info]: 'ic_info_blue',
  [Category.Issue]: 'ic_bug_report_red',
  [Category.Update]: 'ic_system_update_alt_green',
  [Category.Action]: 'ic_check_circle_green',
  [Category.Test]: 'ic_notifications_orange',
  [Category.SimRenew]: 'ic_autorenew_blue',
};

/** The pane has gone by then. */
const AFTER_PANE = 250;
/** A tap in this time after the rows have moved was meant for the one that stood there before. */
const SETTLING = 400;

/**
 * An item without a category counts as an alarm as well.
 */
const isAboutAlarm = ({ CategoryType }: NotificationItem) =>
  !CategoryType || CategoryType === Category.Alarm;

/**
 * The sender is required in both cases, and `onItemTap` relies on that when it passes `Sender` on
 * as present. An item of type `ROBOT_ALARM` qualifies whatever its category.
 */
const isFromRobot = (item: NotificationItem) =>
  !!item.Sender && (item.NotificationTypeId === NotificationType.ROBOT_ALARM || isAboutAlarm(item));

const wantsPopup = ({ DisplayType }: NotificationItem) =>
  DisplayType === NotificationDisplayType.Popup;

/** The user's notifications, in the pane under the bell. While it is there, closed or open, popups are shown. */
@Component({
  selector: 'notifications-center',
  imports: [IonContent, IonRefresher, IonRefresherContent, TapDirective],
  templateUrl: './center.html',
  styleUrls: ['../../controls/pane.scss', './center.scss'],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class NotificationsCenterComponent extends NsBaseComponent {
  IsRefreshing = false;
  RenewalPopupIsOpened = false;

  protected readonly text = text;
  protected readonly picture = pictureUrl;
  protected readonly contentOf = contentOf;
  protected readonly robot = pictureUrl('~/assets/images/robots/menu_icons/robot_icon_gray.png');
  protected readonly isAboutAlarm = isAboutAlarm;
  /**
   * Set by a failed refresh and cleared by the next one that succeeds. It decides what an empty
   * list says.
   */
  private failure: unknown = null;
  /** Nobody sees the rows before. */
  private wasOpened = false;

  private readonly notifications = inject(NotificationsService);
  private readonly popups = inject(NotificationPopups);
  private readonly toolbar = inject(AppToolbarService);
  private readonly fleet = inject(FleetDashboardService);
  private readonly dialogs = ownDialogs();
  private readonly modals = inject(ModalSharedService);
  private readonly opener = inject(ModalOpener);
  private readonly groups = whileShown(this.notifications.Notifications, { Items: [] });
  /**
   * `EMPTY` is a closed subscription, so the first `unsubscribe` on any of these three needs no
   * check.
   */
  private announced = Subscription.EMPTY;
  private refreshing = Subscription.EMPTY;
  private marking = Subscription.EMPTY;
  /**
   * Joined into a string so that lists are compared by value. A new array with the same ids in the
   * same order, as after marking rows read, doesn't count as a move; '3,1' becoming '4,3,1' does.
   */
  private readonly order = computed(() => this.NotificationItems.map(({ Id }) => Id).join());
  private moved = 0;
  /** Those that the cloud is deleting. */
  private readonly leaving = new Set<number>();

  get NotificationItems(): NotificationItem[] {
    return this.groups().Items ?? [];
  }

  private get isSettling(): boolean {
    // With rows moved at 10000 ms, a tap at 10400 is still ignored and one at 10401 counts.
    return performance.now() - this.moved <= SETTLING;
  }

  protected get isMade(): boolean {
    // Reading this also stores it: once the pane has been seen open, it stays true after closing.
    return (this.wasOpened ||= this.toolbar.getRightMenuOpened());
  }

  protected get nothingText(): string {
    if (!this.ctx.ConnectivityIsEnabled)
      return text('global.messages.no.connectivity', 'Please activate network!');
    return this.failure ? noticeText(this.failure) : text('global.messages.noDataFound', 'No Data');
  }

  constructor() {
    super();
    // Both this and the effect need the injection context of the constructor. The subscription
    // outlasts `whenHidden`, so a message about the pane that arrives after leaving the page is
    // still handled.
    bus.pipe(takeUntilDestroyed()).subscribe((message) => this.onPane(message));
    effect(() => {
      // Called only to make the effect depend on the order; its value isn't used.
      this.order();
      // Nobody reaches for rows that he doesn't see.
      if (this.toolbar.getRightMenuOpened()) this.moved = performance.now();
    });
  }

  override whenShown(): void {
    super.whenShown();
    const { Notifications, ShowPopup } = this.notifications;
    // Some have come while a page without notifications was on screen.
    const waiting = (Notifications.value.Items ?? []).filter(
      (item) => !item.IsRead && wantsPopup(item),
    );
    // `from` emits its items on subscription, so those already waiting are announced in list order
    // before new ones from `ShowPopup`.
    this.announced = merge(from(waiting), ShowPopup).subscribe((item) =>
      this.popups.announce(item),
    );
  }

  override whenHidden(): void {
    super.whenHidden();
    this.announced.unsubscribe();
    // Ending the refresh also runs its teardown, which resets `IsRefreshing`. `marking` is left
    // alone on purpose, so that what was seen still gets marked as read.
    this.refreshing.unsubscribe();
    if (this.RenewalPopupIsOpened) this.modals.closeModal(ModalKey.ArticleViewerComponent);
  }

  /** Comes when the pane has moved. By then somebody may have gone on to a robot: what he has seen is read all the same. */
  private onPane({ target, action }: BusMessage): void {
    // For this target, every action other than 'RefreshData' marks the rows as read. Without a
    // network neither happens.
    if (target !== 'notifications-center' || !this.ctx.ConnectivityIsEnabled) return;
    if (action === 'RefreshData') this.RefreshData();
    else this.MarkAllAsRed();
  }

  RefreshData(): void {
    // Must come before the flag is set: the teardown of the previous refresh sets `IsRefreshing`
    // to false and would otherwise switch off the sign of the new one.
    this.refreshing.unsubscribe();
    this.IsRefreshing = true;
    this.refreshing = this.notifications.GetLastNotifications().subscribe({
      next: () => (this.failure = null),
      error: (error: unknown) => {
        this.failure = error;
        // The rows stay, and would pass for all that there is.
        if (this.NotificationItems.length) this.toast.Failure(error);
      },
    });
    // Runs on success, on failure and on `unsubscribe`. If the request has already ended by this
    // line, `add` runs it at once, so the flag can't stay on.
    this.refreshing.add(() => (this.IsRefreshing = false));
  }

  onRefresh(): void {
    if (isOnline(this)) this.RefreshData();
  }

  /** The list that follows brings the rows up to date. */
  MarkAllAsRed(): void {
    // The call is made even when nothing is unread, with an empty list.
    const unread = this.NotificationItems.filter(({ IsRead }) => !IsRead);
    this.marking.unsubscribe();
    this.marking = this.notifications
      .MarkNotificationsAsRead(unread.map(({ Id }) => Id))
      .subscribe({ error: () => this.logger.debug('NS MarkAllAsRed has failed') });
  }

  onClose(): void {
    if (this.toolbar.getRightMenuOpened()) this.toolbar.closeRightDrawer();
  }

  protected iconOf({ CategoryType }: NotificationItem): string {
    const icon = icons[CategoryType];
    return icon ? pictureUrl(`res://${icon}`) : '';
  }

  /**
   * The first matching case wins, so a renewal that qualifies as a robot's message leads to the
   * robot. A renewal returns early and leaves the pane open. The other cases close it right away,
   * while their popup or page follows after `AFTER_PANE`. A plain item is just marked as read.
   */
  onItemTap(item: NotificationItem): void {
    if (this.isSettling) return;
    this.popups.markAsRead(item);
    if (isFromRobot(item)) this.showRobot(item.Sender!);
    else if (item.CategoryType === Category.SimRenew) return void this.DisplayRenewalPopup(item);
    else if (contentOf(item).RichContent || wantsPopup(item))
      setTimeout(() => this.popups.DisplayPopup(item), AFTER_PANE);
    this.onClose();
  }

  private showRobot(serial: string): void {
    const { fleet, rs } = this;
    const isBesideList = this.isTablet && this.isLandscape && rs.url.startsWith('/robots-list');
    // With the list beside it on a tablet in landscape, a robot of the fleet is selected in place
    // and at once. A serial that the fleet doesn't have goes to the details page like all other
    // cases.
    if (isBesideList && fleet.findInFleet(serial)) fleet.setSelectedRobotId(serial);
    else setTimeout(() => void rs.navigateToRobotDetails(serial), AFTER_PANE);
  }

  async DisplayRenewalPopup(item: NotificationItem): Promise<void> {
    const { Title, TextContent } = contentOf(item);
    // True until `openArticle` has settled, so that `whenHidden` closes the article viewer only
    // when it was opened from here.
    this.RenewalPopupIsOpened = true;
    await this.opener.openArticle({ articleId: null, title: Title, textContent: TextContent });
    this.RenewalPopupIsOpened = false;
  }

  DeleteNotification({ Id }: NotificationItem): void {
    // `leaving` keeps a second tap from sending the same deletion again. `finalize` releases the
    // id on failure too, so the row can then be tried once more.
    if (this.isSettling || this.leaving.has(Id) || !isOnline(this)) return;
    const { leaving, notifications } = this;
    leaving.add(Id);
    const request = notifications
      .MarkNotificationAsDeleted(Id)
      .pipe(finalize(() => leaving.delete(Id)));
    this.delete(request, () => {
      // Filters the list as it is when the answer comes, not as it was at the tap, so items that
      // arrived in between are kept.
      const Items = this.NotificationItems.filter((item) => item.Id !== Id);
      notifications.Notifications.next({ Items });
    });
  }

  async ConfirmDeleteAll(): Promise<void> {
    // An alarm that comes while the question is open was not asked about.
    const ids = this.NotificationItems.map(({ Id }) => Id);
    if (!ids.length) return;
    const answer = await this.dialogs.ask({
      title: text('notification.list.delete.all.title', 'Delete all notifications?'),
      message: text(
        'notification.list.delete.all.content',
        'Are you sure to delete all your notification items?',
      ),
      actions: {
        delete: text('global.messages.modal.buttons.delete', 'Delete'),
        cancel: text('global.messages.modal.buttons.cancel', 'Cancel'),
      },
      destroys: ['delete'],
      cancelable: true,
    });
    // Any other answer, including a dismissed question, deletes nothing.
    if (answer === 'delete') this.DeleteAll(ids);
  }

  DeleteAll(ids: number[]): void {
    const { notifications } = this;
    this.delete(notifications.MarkNotificationsAsDeleted(ids), () =>
      notifications.ResetNotifications(),
    );
  }

  /** What could not be deleted stays in the list. */
  private delete(request: Observable<unknown>, forget: () => void): void {
    // `forget` runs only once the cloud has answered, so rows don't vanish before. The
    // subscription isn't kept, so leaving the page doesn't cancel a deletion.
    request.subscribe({
      next: forget,
      error: (error: object) => {
        this.logger.error(error, 'NotificationsCenterComponent delete');
        this.toast.Failure(error);
        // Nobody knows what is left.
        if (error instanceof Unanswered) this.RefreshData();
      },
    });
  }
}
