import { inject, Injectable } from '@angular/core';
import { BehaviorSubject, finalize, lastValueFrom, map } from 'rxjs';
import { FeaturesProfilesPipe } from '@app/core';
import { DateTimeUtils, Features, type FleetRobotItem, RobotStatus } from '@app/model';
import { BaseService } from '../http/base-service';
import { BotDataService, type ServerAlarm } from '../robots/bot-data';

export interface RobotAlarmEntry {
  /** Its place in the cloud's list, from 1. */
  Id: number;
  Date: string;
  Message: string;
  FullMessage: string;
  /** Of the help article. */
  Key: string;
  Kind: unknown;
  Latitude: number;
  Longitude: number;
}

const alarmed = new Set<string | undefined>([RobotStatus.Alarm, RobotStatus.OffAfterAlarm]);

/** Milliseconds for which a list counts. A robot may have been in alarm since then, and be free again. */
const FRESH = 30_000;

/** Knows which robots of the fleet are in alarm, and what alarms a robot had. */
@Injectable({ providedIn: 'root' })
export class FleetAlarmsService extends BaseService {
  /** Serial numbers, in the order in which the robots got into alarm. */
  readonly AlarmRobotsBS = new BehaviorSubject<string[]>([]);

  private readonly robotData = inject(BotDataService);
  private readonly features = inject(FeaturesProfilesPipe);
  private readonly inAlarm = new Set<string>();
  private readonly lists = new Map<string, { alarms: RobotAlarmEntry[]; readAt: number }>();

  /** Takes the robot in or out. `SendRobotAlarms` tells the others. */
  ComputeRobotAlarm(robot: FleetRobotItem): void {
    const { DataProfile, FirstInstallDate, SerialNumber, Status } = robot;
    if (!this.features.transform(DataProfile, Features.RobotLastStatus)) return;
    if (alarmed.has(Status)) {
      // The list in memory may be older than this alarm, which may follow another one, and whoever opens it now wants to
      // read why the robot has stopped.
      this.lists.delete(SerialNumber);
      // The download counts what is over.
      robot.RealAlarmsCount ||= 1;
    }
    if (alarmed.has(Status) && FirstInstallDate) this.inAlarm.add(SerialNumber);
    else this.inAlarm.delete(SerialNumber);
  }

  SendRobotAlarms(): void {
    this.AlarmRobotsBS.next(this.GetAllAlarms());
  }

  GetAllAlarms(): string[] {
    return [...this.inAlarm];
  }

  ResetAlarmsMap(): void {
    this.inAlarm.clear();
    this.lists.clear();
    this.SendRobotAlarms();
  }

  /** Newest first; from memory for a moment, unless forced. Empty while the device is offline. */
  async GetAlarms(serial?: string | null, force = false): Promise<RobotAlarmEntry[]> {
    const { context, lists } = this;
    if (!serial || !context.ConnectivityIsEnabled) return [];
    const known = lists.get(serial);
    if (known?.alarms.length && !force && Date.now() - known.readAt < FRESH) {
      this.logger.debug(`GetAlarms for ${serial} from cache`);
      return [...known.alarms];
    }
    context.IsBusyUI.next(true);
    const download = this.robotData.GetAlarms2(serial).pipe(
      map(({ Alarms }) => newestFirst(Alarms ?? [])),
      finalize(() => context.IsBusyUI.next(false)),
    );
    const alarms = await lastValueFrom(download, { defaultValue: [] });
    lists.set(serial, { alarms, readAt: Date.now() });
    return [...alarms];
  }
}

function newestFirst(alarms: ServerAlarm[]): RobotAlarmEntry[] {
  return alarms
    .map(({ AlarmKind: Kind, ...alarm }, index) => {
      const { Date, FullMessage, Key, Latitude, Longitude, Message } = alarm;
      const entry = { Id: index + 1, Date, FullMessage, Key, Kind, Latitude, Longitude, Message };
      return { entry, time: DateTimeUtils.ToDateTime(Date).valueOf() };
    })
    .sort((a, b) => b.time - a.time)
    .map(({ entry }) => entry);
}
