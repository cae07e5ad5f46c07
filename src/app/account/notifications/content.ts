import type { NotificationContent, NotificationItem } from '@app/cloud';

/** What a notification says, also when it is a mere text. */
export const contentOf = (item: NotificationItem | null): NotificationContent =>
  typeof item?.Content === 'string' ? { TextContent: item.Content } : (item?.Content ?? {});
