/*
 * Keeps each account's notifications and alarm settings in memory, filling either list when it is
 * first asked for. A timer looks for alarms that have begun since its last look and passes them to
 * `tellAlarm`, which adds them for the accounts whose settings name the robot. Adding, marking and
 * removing notifications end in `onChange`; changing settings does not. One counter numbers
 * notifications and configurations alike, so their ids never coincide.
 */
import {
  NotificationCategoryType as Category,
  NotificationDisplayType as Display,
  NotificationType as Type,
} from '@app/model';
import type { Account } from '../accounts/people';
import type { Fleet } from '../fleet/fleet';
import type { Robot } from '../fleet/robot';
import { alarmsDuring } from '../history/timeline';
import type { AlarmKind } from '../life/alarms';
import { translate } from '../texts/tables';
import { firstNotifications } from './first-notifications';

const HOUR = 3_600_000;
/**
 * Milliseconds between two looks. The stretch examined runs from `watchedUntil` to the fleet's
 * present time, so a late tick only makes it longer.
 */
const WATCH_EVERY = 2000;

export interface Content {
  readonly Title?: string;
  readonly TextContent?: string;
  /** Markdown. */
  readonly RichContent?: string;
}

export interface Notification {
  readonly id: number;
  readonly time: number;
  readonly sender: string;
  readonly type: Type;
  readonly category: Category;
  readonly display: Display;
  /** A plain text is sent as it is. */
  readonly content: Content | string;
  read: boolean;
}

/** Through which channels somebody hears of one robot's alarms. */
export interface Configuration {
  readonly id: number;
  readonly robot: Robot;
  channels: number[];
}

/** What people are told, and about which robots they want to hear. */
export class Notifications {
  private readonly lists = new Map<Account, Notification[]>();
  private readonly configurations = new Map<Account, Configuration[]>();
  private readonly watch: NodeJS.Timeout;
  private watchedUntil: number;
  private lastId = 70_000;

  constructor(
    private readonly fleet: Fleet,
    /** Everything that the person has open looks again. */
    private readonly onChange: (account: Account) => void,
  ) {
    // Alarms that began before this moment are not told.
    this.watchedUntil = fleet.time.now;
    this.watch = setInterval(() => this.tellAlarms(), WATCH_EVERY).unref();
  }

  /** Newest first. */
  of(account: Account): Notification[] {
    let list = this.lists.get(account);
    // Stored even when empty, so the samples are made once: removing them all does not bring them
    // back, and an account without a robot at its first call does not get them later.
    if (!list) this.lists.set(account, (list = this.first(account)));
    return list;
  }

  add(account: Account, notification: Omit<Notification, 'id' | 'time' | 'read'>): void {
    // `of` runs before the new id is taken, so samples created by this very call get lower ids.
    // Putting the new one in front keeps the list newest first.
    this.of(account).unshift({ ...notification, id: ++this.lastId, time: Date.now(), read: false });
    this.onChange(account);
  }

  markAsRead(account: Account, ids: readonly number[]): void {
    for (const notification of this.of(account))
      if (ids.includes(notification.id)) notification.read = true;
    this.onChange(account);
  }

  remove(account: Account, ids: readonly number[]): void {
    // This stores a new array; one obtained from `of` earlier no longer follows the account's
    // list.
    this.lists.set(
      account,
      this.of(account).filter(({ id }) => !ids.includes(id)),
    );
    this.onChange(account);
  }

  configurationsOf(account: Account): Configuration[] {
    let list = this.configurations.get(account);
    if (!list) {
      // By default the first three robots are told of through channels 2 and 4. Robots that join
      // later need a call to `configure`.
      const robots = this.fleet.seenBy(account).slice(0, 3);
      list = robots.map((robot) => ({ id: ++this.lastId, robot, channels: [2, 4] }));
      this.configurations.set(account, list);
    }
    return list;
  }

  configure(account: Account, robot: Robot, channels: number[]): Configuration {
    const list = this.configurationsOf(account);
    let found = list.find((configuration) => configuration.robot === robot);
    // An existing entry keeps its id, and its channels are replaced, not merged.
    if (found) found.channels = channels;
    else list.push((found = { id: ++this.lastId, robot, channels }));
    return found;
  }

  forget(account: Account, ids: readonly number[]): void {
    const rest = this.configurationsOf(account).filter(({ id }) => !ids.includes(id));
    // An emptied list stays in the map, so the defaults do not return.
    this.configurations.set(account, rest);
  }

  stop(): void {
    clearInterval(this.watch);
  }

  private first(account: Account): Notification[] {
    const [robot] = this.fleet.seenBy(account);
    if (!robot) return [];
    return firstNotifications.map((sample) => {
      const text = (part: string) =>
        translate(account.languageId, `notification.${sample.name}.${part}`, robot.name);
      // Times count back from the first request for the list: 0.4 hours is 1,440,000 ms, or 24
      // minutes ago. Ids rise in sample order, newest first, so a higher id does not mean a later
      // notification here.
      return {
        id: ++this.lastId,
        time: Date.now() - sample.hoursAgo * HOUR,
        sender: sample.fromRobot ? robot.serial : '',
        type: sample.type,
        category: sample.category,
        display: sample.display,
        content: {
          Title: text('title'),
          TextContent: text('text'),
          ...(sample.rich && { RichContent: text('rich') }),
        },
        read: sample.read,
      };
    });
  }

  /** Reaches everybody who wants to hear of this robot's alarms. */
  tellAlarm(robot: Robot, alarm: AlarmKind): void {
    // Accounts enter this map when their configurations are first asked for. `some` gives an
    // account one notification per alarm, however many entries match.
    for (const [account, configurations] of this.configurations)
      if (configurations.some((other) => other.robot === robot && other.channels.length))
        this.add(account, {
          sender: robot.serial,
          type: Type.ROBOT_ALARM,
          category: Category.Alarm,
          display: Display.Notification,
          content: {
            Title: robot.name,
            TextContent: translate(account.languageId, `alarm.${alarm.name}`),
          },
        });
  }

  /** Alarms that have begun since the last look. */
  private tellAlarms(): void {
    const from = this.watchedUntil;
    // Moved on before the search, so the next look starts exactly where this one ends.
    const to = (this.watchedUntil = this.fleet.time.now);
    const watched = [...this.configurations.values()].flat().map(({ robot }) => robot);
    // `tellAlarm` already reaches every account concerned, so a robot watched by two must be
    // examined once, or both would hear twice. Phases that began before `from` are skipped, as
    // they are merely still going on.
    for (const robot of new Set(watched))
      for (const phase of alarmsDuring(this.fleet, robot, from, to))
        if (phase.from >= from) this.tellAlarm(robot, phase.alarm!);
  }
}
