/*
 * Shows the robot's remote control page and turns taps into calls on the services it provides.
 * When shown, it reads the robot's configuration, opens the session on its root element, settles
 * the screen's orientation and size, and only then lets the session ask the robot for control.
 * States come back through the getters, which read the session afresh. Leaving through the toolbar
 * passes the capture's question first, a finished recording skips it, and both send a stop before
 * the parent is told. Hiding the page ends the session, which also cancels the timers still
 * waiting there.
 */
import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  EventEmitter,
  inject,
  Input,
  Output,
  ViewChild,
} from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { CustomGaugeComponent } from '@app/controls';
import { NsBaseComponent, ParamDescriptorUnitPipe, text } from '@app/core';
import { ConfigurationHandler, type GPSZoneItem, highestSpeed } from '@app/config-model';
import { AppToolbarComponent, Covered, CustomActivityIndicatorComponent } from '@app/frame';
import { gpsObjects } from '@app/gps-zones/gps-objects';
import {
  FormFieldUnit,
  MqttPayload,
  ScreenOrientation,
  ToolbarActions,
  ToolbarIcon,
  UnitSystem,
} from '@app/model';
import {
  MapViewComponent,
  MeasuredSize,
  Orientation,
  pictureUrl,
  TapDirective,
  TouchDirective,
} from '@app/platform';
import { Capture } from '../capture/capture';
import { CaptureControls } from '../capture/capture-controls';
import { CaptureMap } from '../capture/capture-map';
import { Finishing } from '../capture/finishing';
import { ParametersDialog } from '../capture/parameters-dialog';
import { Keeping } from '../capture/keeping';
import { KnownBorder } from '../capture/known-border';
import { RobotPosition } from '../capture/position';
import { CaptureQuestions } from '../capture/questions';
import { Recording } from '../capture/recording';
import { GpsSignal } from '../capture/signal';
import { StandingPlace } from '../capture/standing';
import { StorePoint } from '../capture/store-point';
import { Warnings } from '../capture/warnings';
import { Driving } from '../driving/driving';
import { CustomJoystickComponent } from '../driving/joystick';
import { Manoeuvre } from '../driving/manoeuvre';
import { type FaultAnswer, FaultDialog } from './fault-dialog';
import { RemoteControlSession } from './remote-control-session';
import { startLabel } from './states';
import { RemoteStatusBar } from './status-bar';
import { StatusRequests } from './status-requests';

const { STOPPED, WAIT, CONFIGURING, SETUP, READY, START } = MqttPayload;

/**
 * Drives the robot by hand, with one thumb and the eyes on the machine. The states of the robot are those of
 * `RemoteControlSession`, everything that moves it goes through `Driving`; this is what they look like.
 */
@Component({
  selector: 'robot-remote-control',
  imports: [
    AppToolbarComponent,
    CaptureControls,
    Covered,
    CustomActivityIndicatorComponent,
    CustomGaugeComponent,
    CustomJoystickComponent,
    FaultDialog,
    MapViewComponent,
    ParametersDialog,
    RemoteStatusBar,
    StorePoint,
    TapDirective,
    TouchDirective,
  ],
  providers: [
    ...[StatusRequests, RemoteControlSession, Driving, Manoeuvre],
    ...[
      Warnings,
      RobotPosition,
      StandingPlace,
      CaptureQuestions,
      GpsSignal,
      CaptureMap,
      Keeping,
      KnownBorder,
      Capture,
      Recording,
      Finishing,
      gpsObjects,
    ],
  ],
  templateUrl: './robot-remote-control.html',
  styleUrl: './robot-remote-control.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
  host: { '[style.--right]': 'columnWidth' },
})
export class RobotRemoteControlComponent extends NsBaseComponent {
  /** "discovery" records a GPS object while driving. */
  @Input() InterfaceMode: 'simple' | 'discovery' = 'simple';
  /** Null, or the recorded zone that the robot has to verify. */
  @Output() readonly Close = new EventEmitter<GPSZoneItem | null>();
  /**
   * Passes on the words of the session's `events$`, which leaves out those that are not news.
   */
  @Output() readonly Events = new EventEmitter<string>();

  /**
   * Toolbar actions are dropped until this holds: 500 ms after the root element has first been
   * measured. Hiding the page clears it, so the next showing waits again.
   */
  Initialized = false;
  ParametersDialog = false;
  RDRole = false;
  TechnicianRole = false;
  robotUnitSystem = UnitSystem.Metric;
  BattVoltageSymbol = '';
  RobotSpeedSymbol = '';

  protected readonly WAIT = WAIT;
  protected readonly START = START;
  protected readonly startLabel = startLabel;
  protected readonly session = inject(RemoteControlSession);
  protected readonly driving = inject(Driving);
  protected readonly capture = inject(Capture);
  private readonly recording = inject(Recording);
  private readonly finishing = inject(Finishing);
  private readonly manoeuvre = inject(Manoeuvre);
  private readonly orientation = inject(Orientation);
  private readonly measuredSize = inject(MeasuredSize);
  private readonly unit = inject(ParamDescriptorUnitPipe);

  @ViewChild('RootContainer', { static: true }) private readonly root!: ElementRef<HTMLElement>;
  /**
   * Undefined while the template shows no stick, which is why the reset in the constructor asks
   * first. The two static queries around it are resolved before the first change detection and
   * need no such check.
   */
  @ViewChild('CustomJoystick') private readonly Joystick?: CustomJoystickComponent;
  @ViewChild('bar', { static: true }) private readonly bar!: RemoteStatusBar;

  /** Of the speed and the stick, which no message may cover. */
  protected get columnWidth(): string {
    // Goes to the styles twice: as `--right` on the host, and as `--toasts-end` on the document
    // when the page is shown.
    return this.isTablet ? '240px' : '220px';
  }

  protected readonly picture = (name: string) => pictureUrl(`~/assets/images/robots/${name}.png`);

  /**
   * The three services are provided by this component and live as long as it does, so nothing
   * unsubscribes here. The subscriptions are made once and serve every later showing of the page.
   */
  constructor() {
    super();
    this.driving.reset$.subscribe(() => {
      if (this.Joystick) this.Joystick.Reset = true;
    });
    this.session.events$.subscribe((word) => this.Events.emit(word));
    // A finished recording leaves directly, without the question of `mayLeave`.
    this.finishing.done$.subscribe((zone) => this.leave(zone));
  }

  /**
   * What is on display, not whether the robot may be driven: it stays true while a fault waits to
   * be read, when the session's own `isReady` is already false.
   */
  protected get isReady(): boolean {
    return this.session.CurrentControlState === READY;
  }

  protected get isPreparing(): boolean {
    const { CurrentControlState: state } = this.session;
    return state === CONFIGURING || state === SETUP;
  }

  /**
   * A name for `picture`: "stop" becomes `~/assets/images/robots/stop.png` before `pictureUrl`
   * sees it. Null for the other states, and before there is any.
   */
  protected get splashPicture(): string | null {
    const { CurrentControlState: state } = this.session;
    return state === STOPPED ? 'stop' : state === WAIT ? 'finger-press' : null;
  }

  protected get isCapturing(): boolean {
    return this.InterfaceMode === 'discovery';
  }

  protected get title(): string {
    return !this.isCapturing
      ? text('robot.direct.link.remote.control.robot.title', 'Robot Remote Control')
      : text('robot.direct.link.border.discovery.title', 'Robot GPS Area');
  }

  /** How a robot is that doesn't answer or can't be reached nobody knows. */
  protected get stateLine(): string {
    const { session, driving } = this;
    // The session keeps "others" when the link is lost, so the link has to be asked as well.
    // Without it the line falls through to the question mark.
    if (session.isOthers && session.isConnected) return session.CurrentControlStateInfo;
    const isKnown = session.isConnected && !driving.isSilent;
    const state = isKnown && session.CurrentControlState;
    // The state is both the end of the text's key and its fallback, so a state without a
    // translation appears as the robot's bare word.
    return text(
      'robot.direct.link.control.state.title',
      'Connection Status: {0}',
      state ? text(`robot.direct.link.control.word.${state}`, state) : '?',
    );
  }

  protected get presenceLabel(): string {
    return text('robot.direct.link.control.presence', 'Hold to drive by tilting');
  }

  protected get speedLabel(): string {
    return text('robot.direct.link.control.speed', 'Speed');
  }

  protected get silentText(): string {
    return text('robot.direct.link.control.silent', "The robot doesn't answer.");
  }

  override whenShown(): void {
    super.whenShown();
    // Set on the document, beyond this component's own element, so it would outlast the page if
    // `whenHidden` didn't remove it.
    document.documentElement.style.setProperty('--toasts-end', this.columnWidth);
    this.logger.debug('NS RobotRemoteControlComponent whenShown');
    const { sessionInfo, IsBusyUI, IsHttpBusy } = this.ctx;
    this.RDRole = sessionInfo.hasRole('RD');
    this.TechnicianRole = sessionInfo.hasRole('Technician');
    for (const busy of [IsBusyUI, IsHttpBusy]) busy.next(false);
    // Without configuration data the session isn't opened: no timer runs and the robot is never
    // asked for control.
    if (this.readRobot()) this.open();
  }

  /** The robot is stopped before anything else. */
  override whenHidden(): void {
    // Comes first because it also closes the session's lifetime: a start still waiting in `open`
    // or `init` can't run once the page is gone.
    this.session.end();
    super.whenHidden();
    document.documentElement.style.removeProperty('--toasts-end');
    this.Initialized = false;
    this.storage.storeBoolean('isRemoteControl', false);
    void this.orientation.lockPortrait();
    this.logger.debug('NS RobotRemoteControlComponent whenHidden');
  }

  /** False when nobody knows what stands there: then it isn't driven. */
  private readRobot(): boolean {
    const configuration = ConfigurationHandler.GetInstance();
    const config = configuration.GetConfigData();
    const { Infos, CurrentUnitSystem } = config;
    // An empty object counts as missing, just like null.
    if (!Infos || !Object.keys(Infos).length) {
      this.logger.error(
        'NS RobotRemoteControlComponent Error -> Missing Configuration Infos Robot Data',
      );
      return false;
    }
    // Has to be known before the session opens, as driving depends on the speed of this very
    // configuration.
    this.driving.robotNormalSpeed = highestSpeed(config);
    this.robotUnitSystem = CurrentUnitSystem ?? UnitSystem.Metric;
    const isMetric = this.robotUnitSystem === UnitSystem.Metric;
    // There is no value to convert, only the symbol is wanted, hence the null.
    this.BattVoltageSymbol = this.unit.transform(null, FormFieldUnit.Volt);
    this.RobotSpeedSymbol = this.unit.transform(
      null,
      isMetric ? FormFieldUnit.MeterSecond : FormFieldUnit.MileHour,
    );
    return true;
  }

  private open(): void {
    // Must come before any `later`: after an earlier `end` the session's lifetime is closed, and a
    // timer added to it would be cancelled at once. Opening creates a new one.
    this.session.open(this.root.nativeElement);
    if (this.isCapturing) {
      // The session copies these icons when it shows "ready", so they have to be in place before
      // the robot can say it. A later change would wait for the next "ready".
      this.session.readyIcons = [ToolbarIcon.parameters, ToolbarIcon.refresh, ToolbarIcon.more];
      this.capture.open();
      this.recording.open();
    }
    this.storage.storeBoolean('isRemoteControl', true);
    const { session } = this;
    // Only an application in portrait has to be turned. It gets 350 ms before the lock and 500 ms
    // after it, so `init` begins after 850 ms instead of 350, and measures the page as it lies
    // then.
    if (this.ps.getApplicationOrientation() !== ScreenOrientation.portrait) {
      session.later(350, () => void this.init());
      return;
    }
    session.later(350, () => {
      void this.orientation.lockLandscape();
      session.later(500, () => void this.init());
    });
  }

  private async init(): Promise<void> {
    await firstValueFrom(this.measuredSize.of(this.root.nativeElement));
    // Started before the wait for the map, so that the toolbar works even while the map is still
    // loading.
    this.session.later(500, () => (this.Initialized = true));
    // Nobody drives along a border without seeing where it goes. Leaving is always possible.
    if (this.isCapturing) await this.capture.mapIsReady;
    // Not yet a start: on a page just opened the session waits 50 ms, listens for 1000 ms, and
    // asks for control only if the robot is free. If the page was hidden during the waits above,
    // the closed lifetime cancels this too.
    this.session.setMqttSubscriptions();
  }

  /**
   * `payload` matters only for the two ways out, where it becomes the value of `Close`. Actions
   * without a case do nothing.
   */
  setIconActions(action: ToolbarActions, payload: GPSZoneItem | null = null): void {
    if (!this.Initialized) return;
    switch (action) {
      case ToolbarActions.GoBack:
      case ToolbarActions.Close:
        void this.goBack(payload);
        break;
      case ToolbarActions.Parameters:
        this.ParametersDialog = true;
        // The dialog lies over the controls, so whoever drives loses the robot in the same step.
        this.driving.takeAway();
        break;
      case ToolbarActions.Refresh:
        // Once the session knows who drives, this asks for a start after 50 ms, even if another
        // phone has the robot. With a silent robot it does nothing.
        this.session.setMqttSubscriptions();
        break;
      case ToolbarActions.More:
        this.bar.toggle();
    }
  }

  private async goBack(payload: GPSZoneItem | null): Promise<void> {
    if (await this.mayLeave()) this.leave(payload);
  }

  /** Asks before a border is left that the robot has checked and doesn't have. */
  async mayLeave(): Promise<boolean> {
    // In "simple" mode there is no border to lose, so nothing is asked.
    return !this.isCapturing || this.finishing.mayLeave();
  }

  /**
   * The stop goes out before the parent hears of it and can take the page away. Without a link the
   * session sends nothing, and the page closes all the same.
   */
  private leave(payload: GPSZoneItem | null): void {
    this.session.setRemoteControlState(MqttPayload.STOP);
    this.Close.emit(payload);
  }

  setDialogDismiss(which: FaultAnswer): void {
    // False for an ordinary fault: the session has then already given the controls back if the
    // robot is "ready", and the answer's direction has no meaning.
    if (!this.session.dismissFaults()) return;
    // After a long collision "forward" gives 1, any other answer -1.
    void this.manoeuvre.onLongCollisionRecoveryManeuver(which === 'forward' ? 1 : -1);
  }
}
