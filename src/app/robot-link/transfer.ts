import { inject, Injectable } from '@angular/core';
import { filter } from 'rxjs';
import { ConfigData, JsonUtils, MqttConnectionStatus, Severity, ToastMessage } from '@app/model';
import { ApplicationContext, Logger, text, type Wait } from '@app/core';
import {
  type ConfigurationChanges,
  ConfigurationHandler,
  ConfigurationShared,
  transferTexts,
} from '@app/config-model';
import { ConnectedRobot } from './connected-robot';
import { MqttRobotService } from './mqtt-robot';
import { Refusal } from './requests';
import { maskedValue } from './secrets';
import type { UpdateReply } from './topics';

/** How a configuration was sent: one of the three texts says it. */
export interface SaveResult {
  /** What the robot has written; secrets are masked. */
  OK: string | null;
  /** What went wrong. A line break alone is a failure, too. */
  KO: string | null;
  TOAST: ToastMessage | null;
  /** The robot agreed but didn't tell what it has written: show `OK` as a warning, to everybody. */
  unconfirmed?: boolean;
}

/** The way of a configuration between the robot and this phone. */
@Injectable({ providedIn: 'root' })
export class RobotDirectLinkService {
  /** What ends each reload that waits: with its result, or without a word. */
  private readonly reloads = new Set<(isReloaded?: boolean) => void>();

  private readonly link = inject(MqttRobotService);
  private readonly connectedRobot = inject(ConnectedRobot);
  private readonly context = inject(ApplicationContext);
  private readonly logger = inject(Logger);

  constructor() {
    // Nobody answers any more, and somebody may want to connect again.
    this.link.mqttConnectionStatusBS
      .pipe(filter((status) => status === MqttConnectionStatus.DISCONNECTED))
      .subscribe(() => this.endReloads());
  }

  destroyService(): void {
    this.endReloads();
  }

  private endReloads(isReloaded?: boolean): void {
    for (const end of [...this.reloads]) end(isReloaded);
  }

  // The configuration

  /**
   * What somebody else has stored on the robot since this was read, and would lose when this is sent: whole lists are.
   * By the robot's own keys; fails when the robot doesn't answer.
   */
  async othersChanges(config: ConfigData): Promise<ConfigurationChanges> {
    const handler = ConfigurationHandler.GetInstance();
    const { otherCopy } = handler;
    const robot = handler.GetRobot();
    if (!otherCopy.lacks(config).size) return new Map();
    this.connectedRobot.mustBe(robot?.SerialNumber);
    const values = await this.link.robotConfigurationNow(robot);
    const { Data: present } = ConfigurationShared.LocalConfigFormatter(values, new ConfigData());
    return otherCopy.othersChanges(present, config, { isWhole: false });
  }

  /** Sends what the robot may lack. It goes on when the user `leave`s. */
  async saveConfiguration(
    config: ConfigData | null | undefined,
    leave?: () => void,
  ): Promise<SaveResult> {
    if (!config) {
      throw new Error('RobotDirectLinkService saveConfiguration issue: No config data!');
    }
    const configuration = ConfigurationHandler.GetInstance();
    const { otherCopy } = configuration;
    const robot = configuration.GetRobot();
    const changes = otherCopy.lacks(config);
    if (!changes.size) return { OK: null, KO: null, TOAST: nothingToSave() };

    const keys = [...changes.keys()].map((key) => `\n${key}`).join('');
    const caption = text('global.messages.configuration.saving', 'Saving {0}', keys);
    const send = async () => {
      // So that the caption is seen before the work begins.
      await new Promise((resolve) => setTimeout(resolve, 250));
      this.connectedRobot.mustBe(robot?.SerialNumber);
      const body = Object.fromEntries([...changes].map(([key, { node }]) => [key, node]));
      otherCopy.send(config.Data);
      return this.link.robotUpdateConfiguration(robot, body);
    };
    try {
      const way = leave && { cancel: leave, label: transferTexts.leave() };
      const result = resultOf(await this.context.busy.during(caption, send, way));
      if (!result.OK) otherCopy.refuse(config.Data);
      // It has been read again since, or is another robot's.
      else if (!result.unconfirmed && configuration.otherCopy === otherCopy)
        configuration.AcceptStored(config.Data);
      return result;
    } catch (error) {
      if (error instanceof Refusal) otherCopy.refuse(config.Data);
      return { OK: '', KO: `\n${error instanceof Error ? error.message : error}`, TOAST: null };
    }
  }

  /**
   * Asks the robot for its configuration, three times at most. The page of the direct link receives
   * it and fires `ConfigHasChanged` when it has been read: that ends the reload. So does the user,
   * who then has what was read before. With the connection it ends without a word, but for `givenUp`.
   */
  reloadConfiguration(done?: (isReloaded: boolean) => void, givenUp?: () => void): void {
    this.logger.debug('RobotDirectLinkService reloadConfiguration ...');
    const caption = transferTexts.downloading();
    let uncover = () => {};
    let say: Wait['say'] = () => {};
    const wait = (wait: Wait) => {
      say = wait.say;
      return new Promise<void>((resolve) => (uncover = resolve));
    };
    void this.context.busy.during(caption, wait, { cancel: () => end(false) });
    const configuration = ConfigurationHandler.GetInstance();
    let misses = 1;
    let again: ReturnType<typeof setTimeout> | undefined;

    const end = (isReloaded?: boolean) => {
      clearTimeout(again);
      changed.unsubscribe();
      this.reloads.delete(end);
      uncover();
      if (isReloaded === undefined) givenUp?.();
      else done?.(isReloaded);
    };
    const attempt = () => {
      const robot = configuration.GetRobot();
      // What another one answers would pass for the configuration of this one.
      if (!this.connectedRobot.mayBeOther(robot?.SerialNumber)) this.link.robotConfiguration(robot);
      again = setTimeout(() => {
        misses++;
        // One that has begun earlier waits for the same answer.
        if (misses > 3) return this.endReloads(false);
        say(`${caption} ${misses}/3`);
        attempt();
      }, 5000);
    };
    const changed = configuration.ConfigHasChanged().subscribe(() => end(true));
    again = setTimeout(attempt, 500);
    this.reloads.add(end);
  }

  /** Whether somebody waits for a configuration that was asked for again. */
  get IsReloading(): boolean {
    return this.reloads.size > 0;
  }
}

function resultOf(reply: UpdateReply | boolean): SaveResult {
  const answer = JsonUtils.isObject(reply) ? reply : {};
  if (answer.Result === false) {
    const reason = typeof answer.Error === 'string' ? answer.Error : '';
    return { OK: '', KO: `\n${reason}`, TOAST: null };
  }
  if (answer.Result !== true) {
    const KO = '\nRobot Update without result? Something went wrong...';
    return { OK: '', KO, TOAST: null };
  }
  const operations = Array.isArray(answer.Operations) ? answer.Operations : [];
  const written = operations.filter(JsonUtils.isObject).map(writtenValue).join('');
  if (written) return { OK: written, KO: '', TOAST: null };
  const OK =
    '\nOops robot has not answered from within 10s. Please verify if data has been correctly received by the robot.';
  return { OK, KO: '', TOAST: null, unconfirmed: true };
}

function writtenValue({ path, value }: Record<string, unknown>): string {
  const shown = maskedValue(String(path), value);
  return typeof shown === 'object' || shown === undefined ? `\n${path}` : `\n${path}: ${shown}`;
}

const nothingToSave = () =>
  new ToastMessage(
    text('global.messages.configuration.nothing.to.save', 'Nothing to save!'),
    Severity.Info,
    2000,
  );
