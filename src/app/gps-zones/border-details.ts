/*
 * Shows how the check of one zone's border gets on, and turns taps and a lost link into outputs
 * for its host. The state comes in through inputs, and the getters sort it into explained,
 * measured, following and waiting. On showing, it listens to the link and, a microtask later, may
 * ask for START by itself. A lost link starts a short timer that ends in Close, and a link that
 * returns in time stops that timer. Hiding ends both the subscription and the timer.
 */
import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  inject,
  Input,
  Output,
} from '@angular/core';
import { distinctUntilChanged, Subscription } from 'rxjs';
import type { GPSZoneItem } from '@app/config-model';
import { CircularProgressBarComponent, type Thresholds } from '@app/controls';
import { NsBaseComponent, text } from '@app/core';
import { AppToolbarComponent } from '@app/frame';
import {
  BorderCheckAction,
  ColorService,
  MqttPayload,
  type ToolbarActions,
  ToolbarIcon,
} from '@app/model';
import { pictureUrl, TapDirective } from '@app/platform';
import { MqttRobotService, MapDiscovery } from '@app/robot-link';
import { RobotGeneralStatusComponent } from './general-status';

const { STARTING, GOING_TO_FIRST_POINT, FOLLOWING_BORDER } = MqttPayload;
const { Green } = ColorService.STATUS;

/** In these the robot's word is explained; in the others there is progress to be seen, or a question is open. */
const explained: unknown[] = [
  MqttPayload.WAITING_FOR_USER_ACK,
  MqttPayload.WAITING_FOR_USER_ACK_AFTER_SMALL_LOOP,
  MqttPayload.WAITING_RTK_BASE_VALIDATED,
  MqttPayload.WAITING_FOR_COVER,
  STARTING,
  GOING_TO_FIRST_POINT,
];
/**
 * NOTIFY_END belongs here too, so isMeasured stays true while the user is asked to confirm the
 * border.
 */
const measured: unknown[] = [
  FOLLOWING_BORDER,
  MqttPayload.NOTIFY_END,
  MqttPayload.TERMINATED,
  MqttPayload.DONE,
];

/** How the robot gets on with one border. The page below has the state and sends what is asked for here. */
@Component({
  selector: 'border-zone-details',
  imports: [
    AppToolbarComponent,
    CircularProgressBarComponent,
    RobotGeneralStatusComponent,
    TapDirective,
  ],
  templateUrl: './border-details.html',
  styleUrl: './border-details.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class BorderZoneDetailsComponent extends NsBaseComponent {
  @Input() GPSItem: GPSZoneItem | null = null;
  @Input() BorderState: string | null = null;
  @Input() BorderStateInfo: string | null = null;
  @Input() BorderStateDescription: string | null = null;
  @Input() Started = false;
  @Input() Failure: string | null = null;
  /**
   * Not only an input: onStatusEvent overwrites it, so it holds whatever came last from either
   * side.
   */
  @Input() Events: string[] = [];
  @Input() BorderProgress = 0;
  @Output() readonly Close = new EventEmitter<void>();
  @Output() readonly Action = new EventEmitter<BorderCheckAction>();

  FailureIntro = '';
  RDRole = false;

  protected readonly text = text;
  protected readonly START = BorderCheckAction.START;
  protected readonly STOP = BorderCheckAction.STOP;
  protected readonly closeIcon = [ToolbarIcon.close];
  protected readonly broken = pictureUrl('~/assets/images/robots/broken.png');
  /** Green from the beginning: it is no mark. */
  protected readonly thresholds: Thresholds = { 0: { color: Green } };
  protected isConnected = false;
  private readonly link = inject(MqttRobotService);
  private readonly discovery = inject(MapDiscovery);
  /**
   * EMPTY lets whenHidden unsubscribe without a check, even if nothing was ever subscribed.
   */
  private connection = Subscription.EMPTY;
  private farewell?: ReturnType<typeof setTimeout>;

  protected get isExplained(): boolean {
    return explained.includes(this.BorderState);
  }

  protected get isMeasured(): boolean {
    // The state alone is not enough: DONE gives false as long as Started is false.
    return this.Started && measured.includes(this.BorderState);
  }

  protected get isFollowing(): boolean {
    return this.BorderState === String(FOLLOWING_BORDER);
  }

  /**
   * Without Started this is true whatever the state. With Started it is true for STARTING and
   * GOING_TO_FIRST_POINT, and false for FOLLOWING_BORDER.
   */
  protected get isWaiting(): boolean {
    const isMoving = ![STARTING, GOING_TO_FIRST_POINT].map(String).includes(this.BorderState ?? '');
    return !(this.Started && isMoving);
  }

  override whenShown(): void {
    super.whenShown();
    this.RDRole = this.ctx.sessionInfo.hasRole('RD');
    // Set before subscribing: if connected$ gives false at once, onConnected puts the text about
    // connectivity here, and a later assignment would wipe it out.
    this.FailureIntro = text('global.messages.error.default', 'Oops there is an issue!');
    // Without distinctUntilChanged a repeated false would start the 500 ms in onConnected again
    // and put off Close.
    this.connection = this.link.connected$
      .pipe(distinctUntilChanged())
      .subscribe((isConnected) => this.onConnected(isConnected));
    // The page below can only take it when it has been drawn.
    void Promise.resolve().then(() => this.setContent());
  }

  override whenHidden(): void {
    this.connection.unsubscribe();
    // Otherwise a page that is already hidden could still emit Close.
    clearTimeout(this.farewell);
    super.whenHidden();
  }

  private setContent(): void {
    const { BorderState, GPSItem } = this;
    // Starts when no state is known yet, or when this zone is the one that MapDiscovery takes for
    // the current border. With a state but no GPSItem nothing is asked for.
    if (BorderState === null || (GPSItem && this.discovery.IsSameCurrentBorder(GPSItem))) {
      this.doAction(BorderCheckAction.START);
    }
  }

  /** Without the robot there is nothing to follow. */
  private onConnected(isConnected: boolean): void {
    this.isConnected = isConnected;
    // A link lost at 0 ms and back at 300 ms gets here before the timer fires, so the page stays
    // open.
    clearTimeout(this.farewell);
    if (isConnected) return;
    this.FailureIntro = text('global.messages.error.default', 'No Connectivity!');
    this.discovery.setGpsZoneCheckingNull();
    this.farewell = setTimeout(() => this.Close.emit(), 500);
  }

  doAction(action: BorderCheckAction): void {
    this.Action.emit(action);
  }

  onStatusEvent(names: string[]): void {
    // Keeps the last name only: ['a', 'b'] becomes ['b'], and an empty list empties Events.
    // Anything but an array leaves it as it was.
    if (Array.isArray(names)) this.Events = names.slice(-1);
  }

  /**
   * The action need not be looked at, since closeIcon holds a single icon. This leaves the same
   * way as a lost link, but without the delay.
   */
  setIconActions(_action: ToolbarActions): void {
    this.discovery.setGpsZoneCheckingNull();
    this.Close.emit();
  }
}
