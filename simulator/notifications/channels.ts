/** The ways in which the cloud can reach somebody. */
export const channels = [
  { Id: 1, Name: 'E-mail', ResourceKey: 'notificationChannel.email', Order: 3 },
  { Id: 2, Name: 'Push notification', ResourceKey: 'notificationChannel.push', Order: 1 },
  { Id: 4, Name: 'Notification centre', ResourceKey: 'notificationChannel.portal', Order: 2 },
];
