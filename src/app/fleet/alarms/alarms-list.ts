import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  inject,
  Input,
  Output,
} from '@angular/core';
import { FleetAlarmsService, type RobotAlarmEntry } from '@app/cloud';
import { DateTimeComponent, ModalOpener } from '@app/controls';
import { bus, NsBaseComponent, noticeText, text } from '@app/core';
import { CycleAlarm } from '@app/model';
import { pictureUrl, TapDirective } from '@app/platform';

/**
 * The alarms of one robot, newest first, for a drawer that slides over a screen. It loads them itself, unless it is a
 * `DumbComponent`: then its host gives them and reloads when asked.
 */
@Component({
  selector: 'alarms-list',
  imports: [DateTimeComponent, TapDirective],
  templateUrl: './alarms-list.html',
  styleUrls: ['../../controls/pane.scss', './alarms-list.scss'],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class AlarmsListComponent extends NsBaseComponent {
  @Input() Alarms: RobotAlarmEntry[] = [];
  @Input() IsAlarmsLoading = false;
  /** Without alarms, nobody knows whether there are any. */
  @Input() hasFailed = false;
  @Input() DumbComponent = false;
  @Input() Serial: string | null = null;
  /** The host stands beside the fleet list. */
  @Input() IsMasterDetailMode = false;
  @Input() showMiniToolbar = true;

  /** Somebody wants to see on a map where this happened; it has a position. */
  @Output() readonly tapAlarmEv = new EventEmitter<RobotAlarmEntry>();
  /** A `DumbComponent` wants its alarms anew. */
  @Output() readonly RefreshMe = new EventEmitter<void>();

  protected readonly picture = pictureUrl;
  protected readonly text = text;
  private readonly fleetAlarms = inject(FleetAlarmsService);
  private readonly opener = inject(ModalOpener);
  /** Of the loads that were started, only the last one counts: an answer may come when another robot is shown. */
  private loads = 0;
  private failure: unknown = null;
  private isTouched = false;
  /** Have come while a finger was on the list. */
  private news: RobotAlarmEntry[] | null = null;

  protected get nothingText(): string {
    if (!this.ctx.ConnectivityIsEnabled)
      return text('global.messages.no.connectivity', 'Please activate network!');
    return this.hasFailed
      ? noticeText(this.failure)
      : text('myRobots.general.searchEmpty', 'No Results!');
  }

  /** Without `force`, what is known of the robot's alarms is taken from memory. */
  async ListRefresh(serial: string | null | undefined, force = true): Promise<void> {
    if (this.DumbComponent) {
      this.RefreshMe.emit();
      return;
    }
    if (!serial) return;
    const load = ++this.loads;
    if (serial !== this.Serial) this.Alarms = [];
    this.Serial = serial;
    this.IsAlarmsLoading = true;
    let alarms: RobotAlarmEntry[] = [];
    let failure: unknown = null;
    try {
      alarms = await this.fleetAlarms.GetAlarms(serial, force);
    } catch (error) {
      this.logger.error(error, 'AlarmsListComponent ListRefresh');
      failure = error;
    }
    if (load !== this.loads) return;
    this.news = null;
    this.Alarms = alarms;
    this.failure = failure;
    this.hasFailed = !!failure;
    this.IsAlarmsLoading = false;
  }

  /** The robot has reported: alarms that are new are added without a word. */
  async LookForNews(): Promise<void> {
    if (!this.Serial || this.IsAlarmsLoading) return;
    const load = this.loads;
    const alarms = await this.fleetAlarms.GetAlarms(this.Serial).catch(() => []);
    if (load !== this.loads || !alarms.length) return;
    this.news = alarms;
    this.showNews();
  }

  protected async touch({ touches }: TouchEvent): Promise<void> {
    this.isTouched = touches.length > 0;
    if (this.isTouched || !this.news) return;
    // The tap itself comes after the finger has gone.
    await this.delay(300);
    this.showNews();
  }

  /** Nothing moves under a finger. */
  private showNews(): void {
    if (!this.news || this.isTouched) return;
    this.Alarms = this.news;
    this.news = null;
    this.hasFailed = false;
  }

  onItemTap(alarm: RobotAlarmEntry): void {
    if (CycleAlarm.FilterAlarm({ GPSPosition: alarm }) && isOnEarth(alarm)) {
      this.tapAlarmEv.emit(alarm);
      return;
    }
    this.toast.ErrorTranslated('global.coordinates.unvalid');
    this.logger.debug(`NS RobotAlarmsListComponent onItemTap Alarm: ${JSON.stringify(alarm)}`);
  }

  CloseThisDrawer(): void {
    bus.next({ target: 'alarms-list', action: 'close' });
  }

  ShowAlarmArticle(key: string): void {
    void this.opener.openArticle({ articleId: key, title: '' }, { fullscreen: true });
  }

  ShowInfo(fullMessage: string): void {
    const details = {
      title: text('robot.alarm.details.title', 'Alarm Details'),
      textContent: fullMessage,
    };
    void this.opener.openArticle(details, { fullscreen: true });
  }
}

const isOnEarth = ({ Latitude, Longitude }: RobotAlarmEntry): boolean =>
  Math.abs(Latitude) <= 90 && Math.abs(Longitude) <= 180;
