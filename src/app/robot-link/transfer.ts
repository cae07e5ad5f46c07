import { inject, Injectable } from '@angular/core';
import { filter, firstValueFrom, merge, takeUntil, timer } from 'rxjs';
import {
  ConfigData,
  type DocumentTree,
  type FleetRobotItem,
  JsonUtils,
  MqttConnectionStatus,
  Severity,
  ToastMessage,
} from '@app/model';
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
import { SavedOnSite } from './saved-on-site';
import { maskedValue } from './secrets';
import type { UpdateReply } from './topics';

const { DISCONNECTED } = MqttConnectionStatus;

/** What became of a save: one of the three texts says it. */
export interface SaveResult {
  /** The robot has it, and has written this; secrets are masked. */
  OK: string | null;
  /** What went wrong. A line break alone is a failure, too. */
  KO: string | null;
  TOAST: ToastMessage | null;
  /** The robot had agreed. Since then it was read again, or tried to be, and `KO` says all there is to say. */
  wasTaken?: boolean;
}

interface Way {
  /** Whoever takes it doesn't wait for the end. */
  leave?: () => void;
  /** The document that the robot has afterwards; null when it doesn't say. */
  readAgain?: () => Promise<DocumentTree | null>;
}

/** Milliseconds. */
const LINK_IS_BACK = 10_000;
const OTHERS_ARE_DONE = 3000;

/** The way of a configuration between the robot and this phone. */
@Injectable({ providedIn: 'root' })
export class RobotDirectLinkService {
  /** What ends each reload that waits: with its result, or without a word. */
  private readonly reloads = new Set<(isReloaded?: boolean) => void>();

  private readonly link = inject(MqttRobotService);
  private readonly connectedRobot = inject(ConnectedRobot);
  private readonly savedOnSite = inject(SavedOnSite);
  private readonly context = inject(ApplicationContext);
  private readonly logger = inject(Logger);

  constructor() {
    // Nobody answers any more, and somebody may want to connect again.
    this.link.mqttConnectionStatusBS
      .pipe(filter((status) => status === DISCONNECTED))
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
    if (!otherCopy.lacks(config).size) return new Map();
    const present = await this.read(handler.GetRobot());
    return otherCopy.othersChanges(present, config, { isWhole: false });
  }

  private async read(robot: FleetRobotItem | null): Promise<DocumentTree> {
    this.connectedRobot.mustBe(robot?.SerialNumber);
    const values = await this.link.robotConfigurationNow(robot);
    return ConfigurationShared.LocalConfigFormatter(values, new ConfigData()).Data;
  }

  /** Sends what the robot may lack, and tells whether it has it afterwards. */
  async saveConfiguration(
    config: ConfigData | null | undefined,
    { leave, readAgain }: Way = {},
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
    const readAfterwards = readAgain ?? (() => this.readBack(robot));
    const send = async (): Promise<SaveResult> => {
      const begun = Date.now();
      // So that the caption is seen before the work begins.
      await delay(250);
      this.connectedRobot.mustBe(robot?.SerialNumber);
      const body = Object.fromEntries([...changes].map(([key, { node }]) => [key, node]));
      otherCopy.send(config.Data);
      const reply = await this.link.robotUpdateConfiguration(robot, body).catch(async (failure) => {
        if (failure instanceof Refusal) throw failure;
        // Perhaps only its answer was lost.
        const present = await readAfterwards();
        // It may have it, and nobody can tell.
        if (!present && robot) this.savedOnSite.note(robot.SerialNumber);
        if (!present || !otherCopy.hasArrived(changes, present, config.Data)) throw failure;
        return { Result: true };
      });
      const result = resultOf(reply, keys);
      if (!result.OK) {
        otherCopy.refuse(config.Data);
        return result;
      }
      if (robot) this.savedOnSite.note(robot.SerialNumber);
      // Whoever has read the robot just before this arrived writes about as long after it.
      await delay(Math.min(Date.now() - begun, OTHERS_ARE_DONE));
      return this.afterwards(result, readAfterwards, (present) =>
        otherCopy.hasLost(present, config),
      );
    };
    try {
      const way = leave && { cancel: leave, label: transferTexts.leave() };
      const result = await this.context.busy.during(caption, send, way);
      // It has been read again since, or is another robot's.
      if (result.OK && configuration.otherCopy === otherCopy)
        configuration.AcceptStored(config.Data);
      return result;
    } catch (error) {
      if (error instanceof Refusal) otherCopy.refuse(config.Data);
      return { OK: '', KO: `\n${error instanceof Error ? error.message : error}`, TOAST: null };
    }
  }

  /** Another phone may have saved at the same moment, without this: what the robot has by then counts. */
  private async afterwards(
    result: SaveResult,
    readAgain: () => Promise<DocumentTree | null>,
    hasLost: (present: DocumentTree) => boolean,
  ): Promise<SaveResult> {
    // A slow robot may first answer what it was asked before the save.
    for (let readings = 3; readings; readings--) {
      const present = await readAgain();
      if (!present) return { OK: null, KO: unread(), TOAST: null, wasTaken: true };
      if (!hasLost(present)) return result;
    }
    return { OK: null, KO: replaced(), TOAST: null, wasTaken: true };
  }

  /** After a save. A link that is lost for a moment comes back by itself. */
  private async readBack(robot: FleetRobotItem | null): Promise<DocumentTree | null> {
    const isGivenUp = this.link.mqttConnectionStatusBS.pipe(
      filter((status) => status === DISCONNECTED),
    );
    const isBack = this.connectedRobot.serial$.pipe(
      filter(Boolean),
      takeUntil(merge(isGivenUp, timer(LINK_IS_BACK))),
    );
    try {
      await firstValueFrom(isBack);
      return await this.read(robot);
    } catch (failure) {
      this.logger.error(failure, 'RobotDirectLinkService readBack');
      return null;
    }
  }

  /**
   * Asks the robot for its configuration, three times at most. The page of the direct link receives
   * it and fires `ConfigHasChanged` when it has been read: that ends the reload. So does the user,
   * who then has what was read before. With the connection it ends without a word, but for `givenUp`.
   */
  reloadConfiguration(
    done?: (isReloaded: boolean) => void,
    givenUp?: () => void,
    isCovering = true,
  ): void {
    this.logger.debug('RobotDirectLinkService reloadConfiguration ...');
    const caption = transferTexts.downloading();
    let uncover = () => {};
    let say: Wait['say'] = () => {};
    const wait = (wait: Wait) => {
      say = wait.say;
      return new Promise<void>((resolve) => (uncover = resolve));
    };
    if (isCovering) void this.context.busy.during(caption, wait, { cancel: () => end(false) });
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

  /** The same while a robot moves: the button that stops it stays within reach. */
  reloadUncovered(): void {
    this.reloadConfiguration(undefined, undefined, false);
  }

  /** Whether somebody waits for a configuration that was asked for again. */
  get IsReloading(): boolean {
    return this.reloads.size > 0;
  }
}

/** Not every robot tells what it has written: `keys` were sent. */
function resultOf(reply: UpdateReply | boolean, keys: string): SaveResult {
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
  return { OK: written || keys, KO: '', TOAST: null };
}

function writtenValue({ path, value }: Record<string, unknown>): string {
  const shown = maskedValue(String(path), value);
  return typeof shown === 'object' || shown === undefined ? `\n${path}` : `\n${path}: ${shown}`;
}

const delay = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

export const replaced = () =>
  text(
    'robot.direct.link.save.replaced',
    'Another phone has saved at the same moment, and your change is gone again. Please save once more.',
  );
export const unread = () =>
  text(
    'robot.direct.link.save.unread',
    'The robot has agreed, but could not be read since. Nobody knows whether it has your change: please save once more.',
  );
const nothingToSave = () =>
  new ToastMessage(
    text('global.messages.configuration.nothing.to.save', 'Nothing to save!'),
    Severity.Info,
    2000,
  );
