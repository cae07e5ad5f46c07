import { inject, Injectable } from '@angular/core';
import {
  concatWith,
  debounce,
  filter,
  firstValueFrom,
  NEVER,
  Subscription,
  timeout,
  timer,
} from 'rxjs';
import { ApplicationContext, Logger, text, ToastsService } from '@app/core';
import { ConfigurationHandler, ConfigurationShared, transferTexts } from '@app/config-model';
import {
  Check,
  ConfigData,
  FleetRobotItem,
  JsonUtils,
  RobotModel,
  RobotType,
  RobotUtils,
  Severity,
  ToastMessage,
} from '@app/model';
import {
  MapDiscovery,
  MqttRobotService,
  RobotDirectLinkService,
  RobotMqttTopic,
} from '@app/robot-link';

/** How long a robot may take for an answer. */
const PATIENCE = 30_000;
const ASK_AGAIN = 10_000;
const robotName = 'NavigationProfileInstance.UserParameters.RobotName';

/** What keeps a robot from being used, in words for the user. */
export class ConnectingFailure extends Error {
  constructor(
    message: string,
    readonly title?: string,
  ) {
    super(message);
  }
}

/** Finds out who the robot is and turns its configuration into the one that all screens share. */
@Injectable()
export class Connecting {
  robot: FleetRobotItem | null = null;
  ConfigIsPrepared = false;
  isRunning = false;
  /** Borders wait for their verification. */
  GPSNeedsborderCheck = false;
  /** Whether an answer that nobody has asked for anew may replace what is shown. */
  acceptsMore = () => true;
  /** After each configuration that could be read. */
  onPrepared = () => {};

  private loss = Subscription.EMPTY;
  private identity = Subscription.EMPTY;
  private configuration = Subscription.EMPTY;
  private run = 0;
  private uncover = () => {};

  private readonly link = inject(MqttRobotService);
  private readonly discovery = inject(MapDiscovery);
  private readonly service = inject(RobotDirectLinkService);
  private readonly context = inject(ApplicationContext);
  private readonly toasts = inject(ToastsService);
  private readonly logger = inject(Logger);

  /**
   * True when the robot can be used; false when a later call, `end` or a lost link has come first:
   * whoever connects again starts anew. Fails with the reason.
   */
  async start(): Promise<boolean> {
    this.end();
    const run = ++this.run;
    const isOver = () => run !== this.run;
    this.ConfigIsPrepared = false;
    this.isRunning = true;
    // A robot that can't be heard must not be blamed for its silence.
    this.loss = this.link.connected$
      .pipe(filter((isConnected) => !isConnected))
      .subscribe(() => this.end());
    try {
      await delay(250);
      if (isOver()) return false;
      const robot = (this.robot = new FleetRobotItem());
      await this.identify(robot);
      if (isOver()) return false;
      await this.download(robot);
      return !isOver();
    } catch (error) {
      if (isOver()) return false;
      throw error;
    } finally {
      if (!isOver()) {
        this.isRunning = false;
        this.uncover();
        this.loss.unsubscribe();
      }
    }
  }

  /** Until a configuration has been read, or nobody reads it any more. Who gives up may connect anew. */
  keepWaiting(caption: string | true): void {
    this.uncover();
    const end = new Promise<void>((resolve) => (this.uncover = resolve));
    const cancel = () => {
      this.end();
      this.link.stopMqttConnection();
    };
    void this.context.busy.during(caption, end, { cancel });
  }

  /** Nothing that still arrives is taken. */
  end(): void {
    this.run++;
    this.uncover();
    this.isRunning = false;
    this.loss.unsubscribe();
    this.identity.unsubscribe();
    this.configuration.unsubscribe();
  }

  private async identify(robot: FleetRobotItem): Promise<void> {
    // The values come one by one, and their topic ends with the connection.
    const infos = this.link.robotInfos().pipe(filter(Check.ifValue), concatWith(NEVER));
    this.identity = infos.subscribe((values) => fillRobot(robot, values));
    let values: Record<string, unknown>;
    try {
      values = await firstValueFrom(infos.pipe(debounce(pauseAfter), timeout(PATIENCE)));
    } catch {
      throw new ConnectingFailure(
        text(
          'robot.direct.link.error.initial.compatibility.msg',
          'Robot Access is only available for robot software versions starting from v4.5',
        ),
        text('robot.direct.link.error.initial.compatibility.title', 'Compatibility Issue'),
      );
    }
    const missing = missingIn(robot);
    if (missing) {
      throw new ConnectingFailure(
        text(
          'robot.direct.link.error.initial.brain.infos',
          'Error while getting robot informations: {0}',
          `BrainInfoSubscription -> missing ${missing}!`,
        ),
      );
    }
    const { apiversion, branch } = values;
    robot.HasGzip =
      Check.ifValue(apiversion) &&
      Check.ifValue(branch) &&
      ![apiversion, branch].map(Number).some(Number.isNaN);
    this.logger.debug(
      `Robot ${robot.SerialNumber} ${robot.Name} ${robot.CurrentVersion} api ${apiversion} branch ${branch}`,
    );
  }

  private download(robot: FleetRobotItem): Promise<void> {
    const { link } = this;
    this.keepWaiting(transferTexts.downloading());
    // The answer of an earlier request must not pass for the one that is wanted now.
    link.unsubscribe(RobotMqttTopic.robotGetConfigurationTopic);
    return new Promise((resolve, reject) => {
      const fail = (reason: unknown) => {
        stopWaiting();
        reject(
          new ConnectingFailure(
            text(
              'robot.direct.link.configuration.parsing.error',
              'Error while reading configuration data {0}',
              reason,
            ),
          ),
        );
      };
      let isWaiting = true;
      // An answer can get lost on the way.
      const again = setInterval(() => link.robotConfiguration(robot), ASK_AGAIN);
      const late = setTimeout(() => fail('Request Timeout'), PATIENCE);
      const stopWaiting = () => {
        clearInterval(again);
        clearTimeout(late);
      };
      const read = (reply: Record<string, unknown>) => {
        try {
          this.prepareConfiguration(reply);
          this.onPrepared();
          this.discovery.setGlobalTopicsListener();
          resolve();
        } catch (error) {
          fail(error);
        } finally {
          this.uncover();
        }
      };
      this.configuration = new Subscription(stopWaiting);
      this.configuration.add(
        link.robotConfiguration(robot).subscribe((reply) => {
          const isWanted = isWaiting || this.service.IsReloading || this.acceptsMore();
          if (!reply || !isWanted) return;
          isWaiting = false;
          stopWaiting();
          this.keepWaiting(
            text(
              'configurator.messages.parsing.configuration.robot',
              "Reading Robot's Configuration",
            ),
          );
          const reading = setTimeout(() => read(reply), 50);
          this.configuration.add(() => clearTimeout(reading));
        }),
      );
    });
  }

  /** `values` are the robot's, by its own paths, as in "Navigation/UserParameters". */
  prepareConfiguration(values: Record<string, unknown> | null): void {
    const configuration = ConfigurationHandler.GetInstance();
    const { robot } = this;
    try {
      if (!values || !robot) {
        throw new Error(
          'RobotDirectLinkComponent prepareConfiguration -> No Configuration provided!',
        );
      }
      const config = ConfigurationShared.LocalConfigFormatter(values, new ConfigData());
      config.IsSupportingEmptyArray = true;
      const name = JsonUtils.getNodeFromPath(config.Data, robotName);
      if (name && typeof name === 'string') robot.Name = name;
      else JsonUtils.upsertNode(config.Data, robot.Name, robotName);
      robot.ImagePath = `~/${RobotUtils.getRobotImageUri(robot.RobotModel)}`;
      configuration.SetConfig(robot, config, this.context.RobotConfigDescriptors);
      this.GPSNeedsborderCheck = configuration.hasInvalidGPSBorders().length > 0;
      this.ConfigIsPrepared = true;
    } catch (error) {
      this.ConfigIsPrepared = false;
      this.toasts.AddMessage(
        new ToastMessage(
          text(
            'configurator.messages.configInvalid',
            'Could not load configuration, invalid data detected!',
          ),
          Severity.Error,
          ToastMessage.INFINITE_DURATION,
        ),
      );
      throw error;
    } finally {
      // A reload waits for it, however it went.
      configuration.ConfigHasChanged().next();
    }
  }
}

/** More may follow soon. Over a bad link that takes longer, and without its number a robot is of no use. */
const pauseAfter = ({ serialnr }: Record<string, unknown>) => timer(serialnr ? 250 : 5000);

const delay = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

const isTrue = (value: unknown) =>
  value === true || (typeof value === 'string' && /^[Tt]rue$/.test(value));

/** In this order: the name that people see is made before the serial number is known. */
function fillRobot(robot: FleetRobotItem, values: Record<string, unknown>): void {
  robot.Name = Check.string(values['name'], 'not provided').replace(/\s+/g, ' ').trim();
  robot.CleanedName = RobotUtils.CleanFleetRobotName(robot);
  robot.CurrentVersion = Check.string(values['brversion'], '?');
  robot.HasGpsRtk = isTrue(values['rtk']);
  robot.HasVsb = isTrue(values['vsb']);
  robot.SerialNumber = Check.string(values['serialnr']).toUpperCase();
  robot.RobotType = RobotUtils.SerialToType(robot.SerialNumber, RobotType.Vantile);
  robot.RobotModel = RobotUtils.RobotToModel(robot);
}

function missingIn({ SerialNumber, RobotType: type, RobotModel: model }: FleetRobotItem) {
  if (!SerialNumber) return 'SerialNumber';
  if (type === RobotType.Unknown) return 'RobotType';
  return model === RobotModel.Unknown ? 'RobotModel' : null;
}
