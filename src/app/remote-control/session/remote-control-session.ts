import { inject, Injectable, type OnDestroy } from '@angular/core';
import { filter, merge, skip, Subject, Subscription, timer } from 'rxjs';
import { MqttPayload, ToolbarIcon } from '@app/model';
import { cleanMqttValue, Logger, text } from '@app/core';
import { ConfigurationHandler } from '@app/config-model';
import { coverings, Foreground, isInReach, Orientation } from '@app/platform';
import {
  ConnectedRobot,
  type GeneralStatus,
  MqttRobotService,
  RobotMqttTopic,
  type Word,
} from '@app/robot-link';
import type { Surroundings } from '../driving/drive-gate';
import { Control } from './control';
import { readFaults } from './faults';
import { StatusRequests } from './status-requests';
import { isControlState, type ControlState, nobodyDrives, stateTexts, OTHERS } from './states';

const { START, STOP, STOPPED, CONFIGURING, SETUP, READY } = MqttPayload;

/** Milliseconds, as for all dialogs. */
const LEAVING = 250;
/** A robot that changes hands says "stopped", and only a moment later whatever comes next. */
const LISTENING = 1000;

/**
 * Follows the robot through the states of its remote control: it decides, the application only asks for a start or a
 * stop. Whatever takes control away from whoever drives is told by `taken$`, at once and here alone.
 */
@Injectable()
export class RemoteControlSession implements Surroundings, OnDestroy {
  CurrentControlState: ControlState | null = null;
  ControlStateSplashscreen = false;
  /** Set by the robot's "ready", cleared by everything that ends it. */
  EnableUIControls = false;
  currentActionIcons: ToolbarIcon[] = [];
  IsLoading = true;
  ControlFaultMessages: string[] = [];
  ControlFaultLongCollision = false;
  /** Taps are still meant for the fault message, which has just gone: the second one of an impatient finger. */
  keepsTaps = false;
  BattCharge = 0;
  BattVoltage = 0;

  /** Somebody who drives has to stop, and to touch the stick anew. */
  readonly taken$ = new Subject<void>();
  /** A fault has been told. */
  readonly faults$ = new Subject<void>();
  /** "manualstop" or "shuttingdown". */
  readonly events$ = new Subject<string>();
  /** How the robot is, while it is "ready" and nobody has been asked anything. */
  readonly status$ = new Subject<GeneralStatus>();

  /** The icons of the toolbar in "ready". */
  readyIcons = [ToolbarIcon.refresh, ToolbarIcon.more];
  /** The regular question for the status waits while it holds. */
  isBusyDriving = () => false;
  /** A robot that was ready doesn't answer any more. */
  isSilent = () => false;

  /** What the newest word means for this phone. It counts before it is shown. */
  private state: ControlState | null = null;
  private readonly control = new Control();
  /** Until the user has read it, or the robot says "ready" once more. */
  private hasFault = false;
  /** Nobody has answered the message yet. Whoever drives does. */
  private isFaultOpen = false;
  /**
   * Whether a new connection asks for remote control again: somebody has asked for it here, or driven, since this phone
   * was last put away, and the robot was still ours when the link was lost. Null before the page has asked at all.
   */
  private isWanted: boolean | null = null;
  /** Since the page has opened, or a link was lost: the robot has not told yet who drives it. */
  private isAway = false;
  private awaited = 0;
  private screen: Element | null = null;
  private life = new Subscription();
  private begin = Subscription.EMPTY;
  private ControlStateSub = Subscription.EMPTY;
  private ControlFaultSub = Subscription.EMPTY;

  private readonly link = inject(MqttRobotService);
  private readonly robot = inject(ConnectedRobot);
  private readonly status = inject(StatusRequests);
  private readonly foreground = inject(Foreground);
  private readonly orientation = inject(Orientation);
  private readonly logger = inject(Logger);

  get isReady(): boolean {
    return this.state === READY && this.CurrentControlState === READY && !this.hasFault;
  }

  /** Another phone drives. */
  get isOthers(): boolean {
    return this.CurrentControlState === OTHERS;
  }

  get ControlFaultDialog(): boolean {
    // Without a link nobody can answer it, and the page below says that it is looking for the robot.
    return this.isFaultOpen && this.isConnected && !this.isOthers;
  }

  get isConnected(): boolean {
    return this.link.connected$.value && !this.isAway;
  }

  /** The robot obeys this phone. */
  get hasControl(): boolean {
    return this.control.isOurs;
  }

  get isInReach(): boolean {
    const { screen, ControlFaultDialog } = this;
    return this.foreground.current && !ControlFaultDialog && !!screen && isInReach(screen);
  }

  get AwaitingUserAction(): boolean {
    return this.awaited > 0;
  }

  get CurrentControlStateInfo(): string {
    const { CurrentControlState: state } = this;
    return state && this.isConnected ? stateTexts[state].info() : '';
  }

  get CurrentControlStateDescription(): string {
    if (!this.isConnected) {
      return text('robot.direct.link.mqtt.robot.connecting', 'Connecting to robot...');
    }
    const { CurrentControlState: state } = this;
    if (state === STOPPED && !this.control.isClaimed) return nobodyDrives();
    return state ? stateTexts[state].description() : '';
  }

  /** Nobody drives while something is asked, checked or stored. */
  async whileAwaiting<T>(work: () => Promise<T>): Promise<T> {
    this.awaited++;
    this.taken$.next();
    try {
      return await work();
    } finally {
      this.awaited--;
    }
  }

  /** Runs once, unless the session ends before. */
  later(ms: number, work: () => void): Subscription {
    const waiting = timer(ms).subscribe(work);
    this.life.add(waiting);
    return waiting;
  }

  /** `screen` holds the controls: nobody drives while something lies above it. */
  open(screen: Element): void {
    this.end();
    this.life = new Subscription();
    this.screen = screen;
    this.ControlStateSplashscreen = false;
    this.isWanted = null;
    this.isAway = false;
    const { life, link } = this;
    life.add(
      merge(this.foreground.left$, this.orientation.changes$, coverings(screen)).subscribe(() =>
        this.taken$.next(),
      ),
    );
    // A frozen phone may hear that its link has gone only when somebody is back.
    life.add(this.foreground.changes$.subscribe((isSeen) => (this.isWanted &&= isSeen)));
    life.add(
      link.connected$
        .pipe(
          skip(1),
          filter((isConnected) => !isConnected && this.isWanted !== null),
        )
        .subscribe(() => this.onLost()),
    );
    life.add(
      this.robot.serial$
        .pipe(filter(() => this.isAway && this.isSameRobot()))
        .subscribe(() => this.onFound()),
    );
    life.add(this.status.answers$.subscribe((status) => this.onGeneralStatusChange(status)));
  }

  /** Stops the robot before anything else. */
  end(): void {
    if (this.screen) {
      this.taken$.next();
      this.link.stopRobot();
    }
    this.screen = null;
    this.life.unsubscribe();
    this.clearMqttSubscriptions();
    this.CurrentControlState = null;
    this.EnableUIControls = this.isFaultOpen = this.keepsTaps = false;
    this.ControlStateSplashscreen = true;
  }

  ngOnDestroy(): void {
    this.end();
  }

  // The robot

  /** Listens anew, and asks the robot for remote control. */
  setMqttSubscriptions(): void {
    this.logger.debug('NS RobotRemoteControlComponent setMqttSubscriptions');
    if (this.isSilent()) return;
    // A page that opens listens first, like one whose link has come back: somebody else may drive.
    this.isAway ||= this.isWanted === null;
    this.isWanted = this.IsLoading = true;
    this.status.rest();
    this.begin.unsubscribe();
    this.begin = this.later(50, () => {
      // Every robot answers at the same address, and a stranger must not start.
      if (!this.isSameRobot()) {
        this.isAway = true;
        this.show(STOPPED);
      } else if (this.isAway) {
        // Nobody has seen yet whose robot that would be.
        this.onFound();
      } else this.start();
    });
  }

  private start(): void {
    this.follow();
    this.setRemoteControlState(START);
    this.IsLoading = false;
  }

  clearMqttSubscriptions(): void {
    this.begin.unsubscribe();
    this.status.close();
    this.forgetWords();
  }

  setRemoteControlState(value: MqttPayload.START | MqttPayload.STOP): void {
    if (!this.link.getConnected()) return;
    if (value === START) {
      // On a link that stands still a start would arrive later, when somebody else may drive.
      if (this.isAway || this.isSilent() || !this.isSameRobot()) return;
      this.isWanted = true;
      const now = performance.now();
      // It may hold us for the one who drives already, and have nothing to say about it.
      if (this.control.isUnanswered(now)) this.link.setRobotRemoteControl(STOP);
      this.control.claim(now);
    }
    this.link.setRobotRemoteControl(value);
  }

  private isSameRobot(): boolean {
    return this.robot.is(ConfigurationHandler.GetInstance().GetRobot()?.SerialNumber);
  }

  private follow(): void {
    this.ControlStateSub.unsubscribe();
    this.ControlFaultSub.unsubscribe();
    this.ControlStateSub = this.link
      .robotRemoteControlState()
      .subscribe((word) => this.onRemoteControlChange(word));
    this.ControlFaultSub = this.link
      .robotRemoteControlStateFault()
      .subscribe((fault) => this.onRemoteControlStateFault(fault));
    this.status.open();
  }

  /** The streams would hand over the old words to whoever listens next. */
  private forgetWords(): void {
    this.ControlStateSub.unsubscribe();
    this.ControlFaultSub.unsubscribe();
    this.link.unsubscribe(RobotMqttTopic.robotRemoteControlStateTopic);
    this.link.unsubscribe(RobotMqttTopic.robotRemoteControlStateFaultTopic);
    this.state = null;
    this.control.lose();
  }

  private onLost(): void {
    // On a polite end both still leave, which takes back the last will.
    this.taken$.next();
    this.link.stopRobot();
    this.begin.unsubscribe();
    if (!this.isAway) this.isWanted &&= this.control.isClaimed;
    this.forgetWords();
    this.isAway = true;
    if (!this.isOthers) this.show(STOPPED);
  }

  /** Somebody else may drive by now, and nobody loses the robot to a phone that has just come back. */
  private onFound(): void {
    // Ends what this phone may still hold, and nothing else.
    this.link.setRobotRemoteControl(STOP);
    // Somebody may have freed it by hand. If not, it tells that again.
    this.ControlFaultLongCollision = false;
    this.follow();
    this.begin.unsubscribe();
    this.begin = this.later(LISTENING, () => {
      this.isAway = this.IsLoading = false;
      const { state } = this;
      const isFree = state === null || state === STOPPED;
      // From a pocket it would call a robot away from its work.
      if (this.isWanted && this.foreground.current && isFree) this.start();
      else this.show(state ?? this.CurrentControlState ?? STOPPED);
    });
  }

  // Its states

  onRemoteControlChange({ word, isNews }: Word): void {
    if (word === null) return;
    if (isNews) this.control.hear(word, performance.now());
    this.status.rest();
    if (!isControlState(word)) return;
    const wasReady = this.state === READY;
    const state = this.control.isOthers(word) ? OTHERS : word;
    this.state = state;
    if (state === READY) this.hasFault = false;
    // A touch from before the robot was ours means nothing to it, either.
    if (wasReady !== (state === READY)) this.taken$.next();
    if (!this.isAway) this.ControlStateSub.add(this.later(50, () => this.show(state)));
  }

  private show(state: ControlState): void {
    this.CurrentControlState = state;
    if (state === READY) {
      this.ControlStateSplashscreen = false;
      this.EnableUIControls = true;
      this.currentActionIcons = this.readyIcons;
      this.status.every(
        50,
        3000,
        () => this.isReady && !this.AwaitingUserAction && !this.isBusyDriving(),
      );
      return;
    }
    this.disable();
    if (state === CONFIGURING || state === SETUP) return;
    if (state === OTHERS) this.isFaultOpen = false;
    this.ControlStateSplashscreen = true;
    this.currentActionIcons = [ToolbarIcon.refresh];
  }

  private disable(): void {
    if (!this.EnableUIControls) return;
    this.EnableUIControls = false;
    this.taken$.next();
  }

  // Its faults

  onRemoteControlStateFault({ word, isNews }: Word): void {
    const message = readFaults(word);
    // Who takes a robot from another phone has to know why it stands.
    const isOurs = this.control.isClaimed || !(this.isOthers || this.isAway);
    if (message.kind === 'nothing' || !isOurs) return;
    if (message.kind === 'event') {
      this.later(50, () => {
        // Who stands beside it may have freed it by hand. If not, it tells that again.
        this.ControlFaultLongCollision = false;
        if (isNews) this.events$.next(message.word);
      });
      return;
    }
    this.hasFault = true;
    this.taken$.next();
    this.later(50, () => {
      this.ControlFaultMessages = message.names;
      this.ControlFaultLongCollision = message.isLongCollision;
      this.disable();
      this.faults$.next();
      this.later(250, () => (this.isFaultOpen = true));
    });
  }

  /** True when the robot has to find its way out of a collision. */
  dismissFaults(): boolean {
    this.hasFault = false;
    this.isFaultOpen = false;
    this.ControlFaultMessages = [];
    this.keepsTaps = true;
    this.later(LEAVING, () => (this.keepsTaps = false));
    if (this.ControlFaultLongCollision) this.status.rest();
    else if (this.CurrentControlState === READY) this.EnableUIControls = true;
    return this.ControlFaultLongCollision;
  }

  private onGeneralStatusChange(status: GeneralStatus): void {
    if (this.CurrentControlState !== READY || this.AwaitingUserAction) return;
    // Who has looked away and drives on wants it again.
    this.isWanted ||= this.isReady && this.isBusyDriving();
    this.BattCharge = cleanMqttValue(status.Power.SoC, 0) ?? 0;
    this.BattVoltage = cleanMqttValue(status.Power.Voltage, 1) ?? 0;
    this.status$.next(status);
  }
}
