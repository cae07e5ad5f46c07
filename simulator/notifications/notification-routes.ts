/*
 * Turns HTTP requests into calls on `world.notifications` and shapes the answers for the wire.
 * Reads take the account's list from `of`; reading, deleting and the self-test change that list
 * through the store, which then signals the change itself. The configuration routes work on a
 * separate list per account, which says for which robots and channels alarms are told. The
 * handlers keep no state of their own.
 */
import {
  NotificationCategoryType as Category,
  NotificationDisplayType as Display,
  NotificationType as Type,
} from '@app/model';
import type { Api } from '../http/api';
import { Refusal } from '../http/refusal';
import { number, numbers, record, text } from '../http/body';
import { ago } from '../http/dates';
import { translate } from '../texts/tables';
import type { World } from '../world';
import { channels } from './channels';
import type { Configuration, Notification } from './notifications';

/**
 * `Content` leaves as a string in both cases: a structured content is serialised first, so the
 * receiver has to parse it again. An empty sender becomes null.
 */
const item = (notification: Notification) => ({
  Id: notification.id,
  IsRead: notification.read,
  Sender: notification.sender || null,
  NotificationTypeId: notification.type,
  CategoryType: notification.category,
  DisplayType: notification.display,
  DeltaTime: ago(notification.time),
  Content:
    typeof notification.content === 'string'
      ? notification.content
      : JSON.stringify(notification.content),
});

const configurationRecord = ({ id, robot, channels }: Configuration) => ({
  Ids: [id],
  RobotSerial: robot.serial,
  ChannelIds: channels,
  NotificationTypeId: Type.ROBOT_ALARM,
  NotificationTypeName: 'notificationType.robotAlarm',
});

/** The notification centre, its settings for each robot, and the registration of devices. */
export function notificationRoutes(api: Api, world: World): void {
  api.route(
    'GET',
    'NotificationMobile/unread',
    ({ account }) => world.notifications.of(account).filter(({ read }) => !read).length,
  );
  // The list is newest first, so `last/5` gives the five newest. A count that is no number becomes
  // NaN, which `slice` takes as 0, giving an empty list.
  api.route('GET', 'NotificationMobile/last/:count', ({ account, params }) =>
    world.notifications.of(account).slice(0, Number(params['count'])).map(item),
  );

  api.route('PUT', 'Notification/read', ({ account, body }) =>
    world.notifications.markAsRead(account, numbers(body)),
  );
  api.route('DELETE', 'Notification/:id', ({ account, params }) =>
    world.notifications.remove(account, [Number(params['id'])]),
  );
  api.route('POST', 'Notification/delete/all', ({ account, body }) =>
    world.notifications.remove(account, numbers(body)),
  );

  api.route('GET', 'NotificationChannel', () => channels);

  api.route('GET', 'UserNotificationConfiguration', ({ account }) =>
    world.notifications.configurationsOf(account).map(configurationRecord),
  );
  // Both methods can share a handler because `configure` looks for the robot's entry and creates
  // one only if there is none.
  for (const method of ['POST', 'PUT'] as const)
    api.route(method, 'UserNotificationConfiguration', ({ account, body }) => {
      const request = record(body);
      const robot = world.fleet.get(account, text(request, 'RobotSerial'));
      const wanted = numbers(request['ChannelIds']);
      // Checked before anything is stored: [2, 4] passes, [2, 3] is refused. An empty list passes
      // as well and silences the robot, since `tellAlarm` wants at least one channel.
      if (!wanted.every((id) => channels.some(({ Id }) => Id === id))) throw new Refusal(422);
      number(request, 'NotificationTypeId');
      return [world.notifications.configure(account, robot, wanted).id];
    });
  api.route('POST', 'UserNotificationConfiguration/delete', ({ account, body }) =>
    world.notifications.forget(account, numbers(body)),
  );

  api.route('POST', 'pushnotification/token', ({ body }) => {
    const request = record(body);
    if (!text(request, 'Footprint') || !text(request, 'Token')) throw new Refusal(422);
  });
  api.route('POST', 'Notification/test/self', ({ account, body }) => {
    if (!text(record(body), 'Token')) throw new Refusal(422, 'notification.self.test.result.error');
    // The texts are translated now and stored, so a later change of language leaves this
    // notification as it is.
    world.notifications.add(account, {
      sender: '',
      type: Type.USER_COMMUNICATION,
      category: Category.Test,
      display: Display.Notification,
      content: {
        Title: translate(account.languageId, 'notification.test.title'),
        TextContent: translate(account.languageId, 'notification.test.text'),
      },
    });
  });
}
