/*
 * Draws a strip coloured by the robot's readiness, which slides down to show battery, state and a
 * start button. The pull area, the page's toolbar through `toggle`, and a timer all go through
 * `onStatusToolbar`, which lets one animation run at a time. Battery and state are read from the
 * session, silence from `Driving`. The closing timer belongs to the session and ends with it.
 */
import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  inject,
  Input,
  ViewChild,
} from '@angular/core';
import { Subscription } from 'rxjs';
import { BatteryComponent, CustomSwitchComponent } from '@app/controls';
import { text } from '@app/core';
import { MqttPayload } from '@app/model';
import { Animations, Device, Motion, pictureUrl, TapDirective } from '@app/platform';
import { Driving } from '../driving/driving';
import { RemoteControlSession } from './remote-control-session';
import { startLabel } from './states';
import { StatusRequests } from './status-requests';

/**
 * Milliseconds, counted from the end of the opening animation: untouched, the strip starts to
 * close 6750 ms after the pull.
 */
const STAYS_OPEN = 6000;

/** A strip whose colour tells from afar whether the robot is ready; it opens into battery and state. */
@Component({
  selector: 'remote-status-bar',
  imports: [BatteryComponent, CustomSwitchComponent, TapDirective],
  template: `
    <div
      #bar
      id="TopCenterControl"
      class="bar"
      [class.state-background-ready]="isReady"
      [class.state-background-not-ready]="!isReady"
    >
      <div class="content" [inert]="!StatusOpen">
        <div class="part">
          <battery [value]="session.BattCharge" [isTablet]="isTablet" />
          @if (!isTablet) {
            <span>{{ session.BattVoltage }}{{ BattVoltageSymbol }}</span>
          }
        </div>
        <div class="part state" role="status">
          {{ driving.isSilent ? '' : session.CurrentControlStateInfo }}
          @if (isReady) {
            <img alt="" [src]="wifi" />
          } @else if (!driving.isSilent) {
            <button
              type="button"
              class="icon-button"
              [attr.aria-label]="startLabel()"
              (appTap)="session.setRemoteControlState(START)"
            >
              <i class="fa fa-refresh" aria-hidden="true"></i>
            </button>
          }
        </div>
        @if (RDRole) {
          <custom-switch
            [checked]="driving.EnableAccelerometer"
            (checkedChange)="onChangeAccelerometer($event)"
            >{{ accelerometer() }}</custom-switch
          >
        }
      </div>
      <div
        id="TopCenterControlTriggerDown"
        class="pull"
        (pointerdown)="onStatusToolbar('open')"
      ></div>
    </div>
  `,
  styleUrl: './status-bar.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RemoteStatusBar {
  @Input() RDRole = false;
  @Input() BattVoltageSymbol = '';

  /**
   * Follows the animation rather than the tap: while the strip slides open its content is still
   * inert, and while it closes the content can still be used until the end.
   */
  StatusOpen = false;
  StatusBarAnimating = false;
  /**
   * The last action accepted, set before its animation starts. Null lets the first action through,
   * whichever it is.
   */
  StatusLastAction: 'open' | 'close' | null = null;

  /**
   * The strip's button passes this straight to `setRemoteControlState`, without listening anew as
   * the toolbar's refresh does. The session ignores it while it doesn't know yet who drives.
   */
  protected readonly START = MqttPayload.START as const;
  protected readonly wifi = pictureUrl(
    '~/assets/images/robots/menu_icons/robot_icon_wifi_white.png',
  );
  protected readonly isTablet = inject(Device).isTablet;
  protected readonly session = inject(RemoteControlSession);
  protected readonly driving = inject(Driving);
  private readonly status = inject(StatusRequests);
  private readonly animations = inject(Animations);
  private readonly motion = inject(Motion);
  /**
   * Begins as the empty subscription, so the first unsubscribe needs no check.
   */
  private closing = Subscription.EMPTY;

  @ViewChild('bar', { static: true }) private readonly bar!: ElementRef<HTMLElement>;

  /** Not while a robot that was ready doesn't answer any more. */
  protected get isReady(): boolean {
    return this.session.CurrentControlState === MqttPayload.READY && !this.driving.isSilent;
  }

  protected accelerometer = () => text('robot.direct.link.control.accelerometer', 'Accelerometer');
  protected readonly startLabel = startLabel;

  protected onChangeAccelerometer(on: boolean): void {
    // Not awaited: the switch takes effect in `Driving` whatever comes of the request. Switching
    // off asks for nothing.
    if (on) void this.motion.allow();
    this.driving.switchAccelerometer(on);
  }

  /**
   * During an animation this has no effect, as `onStatusToolbar` turns every action away until it
   * is over.
   */
  toggle(): void {
    void this.onStatusToolbar(this.StatusOpen ? 'close' : 'open');
  }

  async onStatusToolbar(action: 'open' | 'close' = 'close'): Promise<void> {
    // A second pull on an open strip ends here too, so it doesn't prolong the time the strip stays
    // open.
    if (this.StatusBarAnimating || action === this.StatusLastAction) return;
    this.StatusLastAction = action;
    this.StatusBarAnimating = true;
    const opens = action === 'open';
    const element = this.bar.nativeElement;
    // Measured anew each time, as the content's height may change. With 80 pixels of content the
    // strip closes to -80, which leaves only what lies below the content in sight, and opens to 0.
    const hidden = -(element.firstElementChild?.clientHeight ?? 0);
    await this.animations.play(
      element,
      { y: opens ? 0 : hidden },
      { duration: opens ? 750 : 250, curve: 'ease-in-out' },
    );
    // Closed it stays, however high it becomes when the screen is turned.
    if (!opens) element.style.translate = '';
    // Has to follow the animation, or a new action could start from a strip that is still moving.
    this.StatusBarAnimating = false;
    this.StatusOpen = opens;
    this.status.rest();
    // Closed and opened again, it stays open as long as ever.
    this.closing.unsubscribe();
    if (opens) {
      // Waits in the session's lifetime, so that it can't fire after the session has ended.
      this.closing = this.session.later(STAYS_OPEN, () => void this.onStatusToolbar('close'));
    }
  }
}
