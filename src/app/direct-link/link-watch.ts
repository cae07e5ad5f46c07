import { DestroyRef, inject, Injectable, NgZone } from '@angular/core';
import { filter, firstValueFrom, Subject, Subscription, timer } from 'rxjs';
import {
  ApplicationContext,
  DialogService,
  Logger,
  ModalSharedService,
  type Question,
  text,
  ToastsService,
  UnsavedEdits,
} from '@app/core';
import { transferTexts } from '@app/config-model';
import { MqttConnectionStatus } from '@app/model';
import { PageLife } from '@app/platform';
import { ConfigurationSending, ConnectedRobot, MqttRobotService } from '@app/robot-link';
import { Connecting, ConnectingFailure } from './connecting';
import { PageFeature } from './menu';
import { Slides } from './slides';

const { CONNECTED, CONNECTING, DISCONNECTED } = MqttConnectionStatus;

/** Seconds after which a connection that nobody works on any more is given up. */
const STUCK = 3;
/** The question after a failure. */
const FAILURE = 'DirectLinkFailure';

interface DialogTexts {
  title?: string;
  message?: string;
}

/**
 * Keeps the page and the connection together: reads the robot when there is a new one, puts everything back to the menu
 * when it is gone, and asks what to do after a failure.
 */
@Injectable()
export class LinkWatch {
  /** The last attempt has failed: the connection panel is shown whatever the link says. */
  ShowConnection = false;
  /** Somebody wants to leave after a failure. */
  readonly quit$ = new Subject<void>();
  /** Seconds. */
  private stuckFor = 0;
  private life = new Subscription();

  private readonly link = inject(MqttRobotService);
  private readonly connecting = inject(Connecting);
  private readonly connectedRobot = inject(ConnectedRobot);
  private readonly sending = inject(ConfigurationSending);
  private readonly slides = inject(Slides);
  private readonly edits = inject(UnsavedEdits);
  private readonly context = inject(ApplicationContext);
  private readonly dialogs = inject(DialogService);
  private readonly modals = inject(ModalSharedService);
  private readonly toasts = inject(ToastsService);
  private readonly logger = inject(Logger);
  private readonly zone = inject(NgZone);
  private readonly page = inject(DestroyRef);
  private readonly pageLife = inject(PageLife, { optional: true });

  /** The link is down, but the client tries again by itself. */
  get isCutOff(): boolean {
    const { mqttConnectionStatusBS, connected$ } = this.link;
    return mqttConnectionStatusBS.value === CONNECTED && !connected$.value;
  }

  get isPanelShown(): boolean {
    return this.ShowConnection || this.link.mqttConnectionStatusBS.value === DISCONNECTED;
  }

  private get hasEdits(): boolean {
    return this.edits.anyFrom(this.pageLife);
  }

  begin(): void {
    const { life, link } = this;
    life.add(link.mqttStatusMessage.subscribe((toast) => this.toasts.AddMessage(toast)));
    life.add(link.mqttConnectionStatusBS.subscribe((status) => this.onConnectionChanges(status)));
    life.add(
      link.connected$.subscribe((isConnected) => {
        if (isConnected) this.toasts.forget(connectionFailed());
        if (this.connecting.ConfigIsPrepared) return;
        if (isConnected) this.setMqttRequiredSubscriptions();
        // Nobody edits meanwhile what is still to be read.
        else this.slides.reset();
      }),
    );
    life.add(this.connectedRobot.serial$.subscribe((serial) => this.onRobot(serial)));
    this.zone.runOutsideAngular(() => this.giveUpWhenStuck());
  }

  end(): void {
    this.life.unsubscribe();
    this.connecting.end();
  }

  private onConnectionChanges(status: MqttConnectionStatus): void {
    // An attempt that was cancelled must not count against the next one.
    this.stuckFor = 0;
    if (status === CONNECTING) {
      const caption = text('robot.direct.link.mqtt.robot.connecting', 'Connecting to robot...');
      const { mqttConnectionStatusBS } = this.link;
      const isOver = firstValueFrom(mqttConnectionStatusBS.pipe(filter((is) => is !== CONNECTING)));
      void this.context.busy.during(caption, isOver, {
        cancel: () => this.link.stopMqttConnection(),
      });
      return;
    }
    if (status === DISCONNECTED) {
      // Edits stay in sight until the user decides: behind the menu, they would go with the next
      // change of another page.
      const isConfiguring = this.slides.currentPage === PageFeature.Configuration;
      if (!isConfiguring && !this.hasEdits) this.slides.reset();
      this.modals.closeAllModals();
    }
  }

  /** Every robot answers at the same address: what is shown may belong to another one. */
  private onRobot(serial: string): void {
    const { ConfigIsPrepared, robot } = this.connecting;
    if (!serial || !ConfigIsPrepared || serial === robot?.SerialNumber) return;
    this.modals.closeAllModals();
    // What covers the page is a week, which is edited in the configuration below it.
    const isWeekOpen = this.pageLife?.shown === false;
    if (isWeekOpen || this.hasEdits || this.sending.running) {
      // What has been edited stays, as without a link; nothing of it is ever sent to this one.
      this.toasts.WarningTranslated(
        'robot.direct.link.edits.of.other.robot',
        [serial, robot?.CleanedName || robot?.SerialNumber],
        '{0} is connected now. This is still the configuration of {1}: it is not sent to another robot.',
      );
      return;
    }
    this.slides.reset();
    this.setMqttRequiredSubscriptions();
  }

  /** Leaving the Wi-Fi, or changing it while connecting, drops the client without a word about the status. */
  private giveUpWhenStuck(): void {
    const { link } = this;
    this.life.add(
      timer(1000, 1000).subscribe(() => {
        const isIdle = (link.mqttClient?.connectionState ?? DISCONNECTED) === DISCONNECTED;
        const isStuck = isIdle && link.mqttConnectionStatusBS.value !== DISCONNECTED;
        this.stuckFor = isStuck ? this.stuckFor + 1 : 0;
        if (this.stuckFor >= STUCK) this.zone.run(() => link.stopMqttConnection());
      }),
    );
  }

  /** Reads who the robot is and its configuration, from the beginning. */
  setMqttRequiredSubscriptions(): void {
    this.ShowConnection = false;
    // A robot that is being read is no longer the one that failed.
    this.dialogs.RemoveCustomOptionsDialogId.next(FAILURE);
    this.connecting.start().catch((error: unknown) => {
      if (error instanceof ConnectingFailure) {
        const { title, message } = error;
        void this.showErrorDialog(error, { title, message }, true);
        return;
      }
      void this.showErrorDialog(error);
      this.slides.reset();
      this.link.stopMqttConnection();
      this.ShowConnection = true;
    });
  }

  /**
   * For the menu, each time it is back. A robot that can't be heard is read when the client has found it again, and one
   * that is taking a configuration when it has it. What it doesn't take comes back into view: reading would drop it.
   */
  async readAgain(): Promise<void> {
    if (this.sending.running) {
      const { KO } = await this.context.busy.during(
        transferTexts.stillSending(),
        this.sending.running,
      );
      if (this.life.closed || this.slides.currentPage !== PageFeature.MenuList) return;
      if (KO) {
        this.slides.slideTo('left', PageFeature.Configuration);
        return;
      }
    }
    if (this.isCutOff) this.connecting.ConfigIsPrepared = false;
    else this.refresh();
  }

  refresh(): void {
    if (this.link.getConnected()) return this.setMqttRequiredSubscriptions();
    this.link.stopMqttConnection();
    this.link.setupMqtt();
    this.link.startMqttConnection();
  }

  async showErrorDialog(error: unknown, texts: DialogTexts = {}, withRetry = false): Promise<void> {
    this.logger.error(error, 'NS RobotDirectLinkComponent : ');
    const quit = text('global.messages.modal.buttons.quit', 'Quit');
    const retry = text('global.messages.modal.buttons.retry', 'Retry');
    const question: Question = {
      id: FAILURE,
      cancelable: true,
      title: texts.title ?? text('global.messages.error.title', 'Oops something went wrong!'),
      message:
        texts.message ??
        text(
          'global.messages.error.content',
          'Unhandled error occured!\n\nDetails: {0}',
          messageOf(error),
        ),
      actions: withRetry ? { quit, retry } : { quit },
      ...(withRetry && { main: 'retry' }),
    };
    const answer = await this.dialogs.ask(question, this.page);
    if (answer === null || this.life.closed) return;
    if (answer === 'quit') this.quit$.next();
    else this.refresh();
  }
}

const connectionFailed = () =>
  text('robot.direct.link.mqtt.robot.connection.failed', 'Robot Connection Error!');

const messageOf = (error: unknown): string =>
  error instanceof Error ? error.message : String(error);
