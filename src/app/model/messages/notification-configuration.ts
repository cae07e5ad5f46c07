/** On which channels somebody hears of one type of event, for one robot or for all. */
export class NotificationConfiguration {
  ChannelIds: number[] = [];
  AllRobots = false;
  declare Ids?: number[];
  declare RobotSerial?: string | null;
  declare NotificationTypeId?: number;
  /** Translation key. */
  declare NotificationTypeName?: string;
  declare TempId?: number;
}
