import { ChangeDetectionStrategy, Component, EventEmitter, inject, Output } from '@angular/core';
import { ConfigurationHandler } from '@app/config-model';
import { CustomTextfieldComponent } from '@app/controls';
import { NsBaseComponent, takeBackButton, whileShown } from '@app/core';
import { AppToolbarComponent } from '@app/frame';
import {
  ArrayUtils,
  FieldType,
  MqttConnectionStatus,
  RobotType,
  SortDirection,
  ToolbarActions,
  ToolbarIcon,
  UrlUtils,
} from '@app/model';
import { TapDirective } from '@app/platform';
import { MqttRobotService } from '@app/robot-link';
import { JsonRow } from './json-row';

interface DebugItem {
  visible: boolean;
  topic: string;
  data: unknown;
}

/** Seconds. After a longer silence than that allows, a robot whose phone has gone would drive too far. */
const isKeepAlive = (typed: unknown) => Number(typed) >= 1 && Number(typed) <= 5;

const row = (topic: string, data: unknown): DebugItem => ({ visible: false, topic, data });

/** For staff: the settings of the connection, who is at its other end, and the whole configuration as it was read. */
@Component({
  selector: 'robot-debug',
  imports: [AppToolbarComponent, CustomTextfieldComponent, JsonRow, TapDirective],
  templateUrl: './debug.html',
  styleUrl: './staff-panel.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RobotDebugComponent extends NsBaseComponent {
  @Output() readonly Close = new EventEmitter<void>();

  readonly robot = ConfigurationHandler.GetInstance().GetRobot();
  readonly config = ConfigurationHandler.GetInstance().GetConfigData();
  Items: DebugItem[] = [];
  initialized = false;

  IpAddressError: string | null = '';
  PortError: string | null = '';
  PrefixError: string | null = '';
  ConnectionTimeoutError: string | null = '';
  KeepAliveIntervalError: string | null = '';

  protected readonly link = inject(MqttRobotService);
  protected readonly icons = [ToolbarIcon.close];
  private readonly status = whileShown(
    this.link.mqttConnectionStatusBS,
    MqttConnectionStatus.DISCONNECTED,
  );
  private timer?: ReturnType<typeof setTimeout>;

  constructor() {
    super();
    takeBackButton(() => this.Close.emit());
  }

  override whenShown(): void {
    super.whenShown();
    // The panel itself comes first, then its long list.
    this.timer = setTimeout(() => this.list(), 250);
  }

  override whenHidden(): void {
    clearTimeout(this.timer);
    super.whenHidden();
  }

  /** Each label with its value now. */
  protected get infos(): [label: string, value: unknown][] {
    const { robot, config } = this;
    const client = this.link.mqttClient;
    return [
      ['ConnectionState', MqttConnectionStatus[this.status()]],
      ['Host', client?.host],
      ['Port', client?.port],
      ['ClientId', client?.clientId],
      ['Mqtt client connected ?', client?.connected],
      ['SerialNumber', robot?.SerialNumber],
      ['Name', robot?.Name],
      ['CleanedName', robot?.CleanedName],
      ['CurrentVersion', robot?.CurrentVersion],
      ['HasGpsRtk', robot?.HasGpsRtk],
      ['HasVsb', robot?.HasVsb],
      ['RobotType', robot && RobotType[robot.RobotType]],
      ['RobotModel', robot?.RobotModel],
      ['Shoud have configuration ?', !!config?.Data?.['NavigationProfileInstance']],
    ];
  }

  setIconActions(action: ToolbarActions): void {
    if (action === ToolbarActions.Close) this.Close.emit();
  }

  onToggleItem(item: DebugItem): void {
    item.visible = !item.visible;
  }

  isFormValid(): boolean {
    const { host, port, mqttConnectionTimeout, mqttkeepAliveInterval } = this.link;
    return (
      UrlUtils.ValidateIP(host) &&
      UrlUtils.ValidatePort(port) &&
      !!Number(mqttConnectionTimeout) &&
      isKeepAlive(mqttkeepAliveInterval)
    );
  }

  onBlur(_event: Event, field: FieldType): void {
    const { host, port, mqttConnectionTimeout, mqttkeepAliveInterval } = this.link;
    const unless = (isValid: boolean, error: string) => (isValid ? null : error);
    if (field === FieldType.IpAddress) {
      this.IpAddressError = unless(
        UrlUtils.ValidateIP(host),
        'You must provide a valid IP Address!',
      );
    } else if (field === FieldType.Port) {
      this.PortError = unless(UrlUtils.ValidatePort(port), 'You must provide a valid port!');
    } else if (field === FieldType.Timeout) {
      this.ConnectionTimeoutError = unless(
        Number(mqttConnectionTimeout) >= 5,
        'You must provide a valid timeout number and >= 5',
      );
    } else if (field === FieldType.KeepAlive) {
      this.KeepAliveIntervalError = unless(
        isKeepAlive(mqttkeepAliveInterval),
        'You must provide a keep-alive from 1 to 5',
      );
    }
  }

  RestartConnection(): void {
    setTimeout(() => {
      this.link.stopMqttConnection();
      this.link.setupMqtt();
      this.link.startMqttConnection();
    }, 250);
  }

  private list(): void {
    const { Data, InitialData, InitialDescriptors, Descriptors } = this.config ?? {};
    const descriptors = Object.values(Descriptors ?? {})
      .filter((descriptor) => !!descriptor)
      .map((descriptor) => row((descriptor.Path ?? '').split('.').slice(-2).join('.'), descriptor));
    this.Items = [
      row('Configuration Data', Data ?? {}),
      row('Configuration InitialData', InitialData ?? {}),
      row('Initial Descriptors', InitialDescriptors ?? {}),
      ...ArrayUtils.Sort(descriptors, 'topic', SortDirection.ASC),
    ];
    this.initialized = true;
  }
}
