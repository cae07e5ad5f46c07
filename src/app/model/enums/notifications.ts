/**
 * Numbers the types, senders, presentations and categories of notifications, each from 1, so a
 * missing value or 0 matches no member.
 */
export enum NotificationType {
  ROBOT_ALARM = 1,
  ROBOT_INFO = 2,
  USER_COMMUNICATION = 3,
}

export enum NotificationSenderType {
  Robot = 1,
  User = 2,
}

/** How an unread notification is presented. */
export enum NotificationDisplayType {
  Notification = 1,
  Popup = 2,
  Toast = 3,
  Header = 4,
}

export enum NotificationCategoryType {
  Update = 1,
  Info = 2,
  Issue = 3,
  Action = 4,
  Alarm = 5,
  SimRenew = 6,
  Test = 7,
}
