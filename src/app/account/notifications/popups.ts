import { inject, Injectable } from '@angular/core';
import { type NotificationItem, NotificationsService } from '@app/cloud';
import { ModalOpener } from '@app/controls';
import { ApplicationContext } from '@app/core';
import { ModalKey } from '@app/model';
import { NotificationPopupComponent } from './popup';

/** The notifications that have a window of their own: one at a time, in the order in which they came. */
@Injectable({ providedIn: 'root' })
export class NotificationPopups {
  /** The first one is on screen. */
  PopupItems: NotificationItem[] = [];
  CurrentPopupItem: NotificationItem | null = null;

  private readonly notifications = inject(NotificationsService);
  private readonly opener = inject(ModalOpener);
  private readonly context = inject(ApplicationContext);
  /** Closed by the user. A list that was on its way at that time still calls them unread. */
  private readonly seen = new Set<number>();

  constructor() {
    this.context.sessionInfo.TokenChanges.subscribe((session) => {
      if (session) return;
      this.PopupItems = [];
      this.seen.clear();
    });
  }

  /** It wants to be seen, and is announced with every list until it is read. */
  announce(item: NotificationItem): void {
    if (!this.seen.has(item.Id)) this.DisplayPopup(item);
  }

  DisplayPopup(item: NotificationItem): void {
    if (this.PopupItems.some(({ Id }) => Id === item.Id)) return;
    this.PopupItems.push(item);
    if (!this.CurrentPopupItem) void this.showAll();
  }

  /** The cloud is told, and the item says so once the cloud knows. */
  markAsRead(item: NotificationItem): void {
    if (!item.Id || item.IsRead) return;
    this.notifications.MarkNotificationsAsRead([item.Id]).subscribe({
      next: () => (item.IsRead = true),
      error: () => this.seen.delete(item.Id),
    });
  }

  private async showAll(): Promise<void> {
    while ((this.CurrentPopupItem = this.PopupItems[0] ?? null)) {
      const item = this.CurrentPopupItem;
      // The window gives back what it has shown, however it was closed. Null: it could not open.
      const shown = await this.opener.open<NotificationItem>(
        ModalKey.NotificationsPopupComponent,
        async () => NotificationPopupComponent,
        { context: { selected: item } },
      );
      this.RemovePopup(item, !!shown);
    }
  }

  private RemovePopup(item: NotificationItem, wasShown: boolean): void {
    // The session may have ended behind it.
    if (!this.PopupItems.includes(item)) return;
    this.PopupItems = this.PopupItems.filter((other) => other !== item);
    if (!wasShown) return;
    this.seen.add(item.Id);
    this.markAsRead(item);
  }
}
