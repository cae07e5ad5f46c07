import {
  NotificationCategoryType as Category,
  NotificationDisplayType as Display,
  NotificationType as Type,
} from '@app/model';

export interface Sample {
  /** Its texts are `notification.<name>.title`, `.text` and, for a rich one, `.rich`. */
  readonly name: string;
  readonly type: Type;
  readonly category: Category;
  readonly display: Display;
  readonly rich?: true;
  readonly read: boolean;
  readonly hoursAgo: number;
  /** Sent by the person's first robot; the others come from the cloud's people. */
  readonly fromRobot?: true;
}

/** What waits for everybody who has a robot when the cloud starts, newest first. */
export const firstNotifications: readonly Sample[] = [
  {
    name: 'blocked',
    type: Type.ROBOT_ALARM,
    category: Category.Alarm,
    display: Display.Notification,
    read: false,
    hoursAgo: 0.4,
    fromRobot: true,
  },
  {
    name: 'update',
    type: Type.USER_COMMUNICATION,
    category: Category.Update,
    display: Display.Notification,
    rich: true,
    read: false,
    hoursAgo: 6,
  },
  {
    name: 'charged',
    type: Type.ROBOT_INFO,
    category: Category.Action,
    display: Display.Notification,
    read: true,
    hoursAgo: 27,
    fromRobot: true,
  },
  {
    name: 'dataPlan',
    type: Type.USER_COMMUNICATION,
    category: Category.SimRenew,
    display: Display.Notification,
    read: true,
    hoursAgo: 75,
  },
  {
    name: 'maintenance',
    type: Type.USER_COMMUNICATION,
    category: Category.Issue,
    display: Display.Notification,
    read: true,
    hoursAgo: 150,
  },
  {
    name: 'season',
    type: Type.USER_COMMUNICATION,
    category: Category.Info,
    display: Display.Popup,
    rich: true,
    read: true,
    hoursAgo: 400,
  },
];
