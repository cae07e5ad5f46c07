/*
 * Shows the state of the connection to a robot and takes the address by which to reach it. Host,
 * port and status live in `MqttRobotService`; the component keeps what concerns the view, such as
 * error texts and icons. Connecting is handed to that service, and its progress comes back through
 * the status. Closing and debugging are passed on as events for the parent to act on. What is
 * subscribed in `whenShown` ends in `whenHidden`.
 */
import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  inject,
  Output,
  viewChild,
} from '@angular/core';
import { filter, Subscription } from 'rxjs';
import { CustomTextfieldComponent } from '@app/controls';
import { NsBaseComponent, takeBackButton, text, whileShown } from '@app/core';
import { AppToolbarComponent } from '@app/frame';
import {
  ApplicationEnvironment,
  ConnectivityTypes,
  FieldType,
  MqttConnectionStatus,
  ToolbarActions,
  ToolbarIcon,
  UrlUtils,
} from '@app/model';
import { Foreground, Keyboard, pictureUrl, TapDirective } from '@app/platform';
import { MqttRobotService } from '@app/robot-link';
import { settings } from '@env/settings';

/** Lies over the direct link while there is no robot: explains what is missing, and connects. */
@Component({
  selector: 'robot-connection',
  imports: [AppToolbarComponent, CustomTextfieldComponent, TapDirective],
  templateUrl: './connection.html',
  styleUrl: './connection.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RobotConnectionComponent extends NsBaseComponent {
  @Output() readonly OpenDebug = new EventEmitter<void>();
  @Output() readonly ActionClose = new EventEmitter<ToolbarActions>();

  RDRole = false;
  InputEditable = false;
  /**
   * Empty until the field is left for the first time; from then on null for a valid value, else
   * the message. The same goes for the port.
   */
  IpAddressError: string | null = '';
  PortError: string | null = '';
  currentActionIcons = [ToolbarIcon.close];

  protected readonly link = inject(MqttRobotService);
  protected readonly text = text;
  protected readonly picture = pictureUrl;
  protected readonly password = settings.robotWifiPassword;
  private readonly keyboard = inject(Keyboard);
  private readonly foreground = inject(Foreground);
  /**
   * Starts as the empty subscription, so that hiding works before anything was shown. It holds one
   * at a time: a showing has to be ended before the next.
   */
  private returns = Subscription.EMPTY;
  private readonly status = whileShown(
    this.link.mqttConnectionStatusBS,
    MqttConnectionStatus.DISCONNECTED,
  );
  private readonly portField = viewChild<CustomTextfieldComponent>('port');
  private readonly prefixField = viewChild<CustomTextfieldComponent>('prefix');

  constructor() {
    super();
    // The back button takes the same way out as the close icon.
    takeBackButton(() => this.setIconActions(ToolbarActions.Close));
  }

  get IsConnecting(): boolean {
    return this.status() === MqttConnectionStatus.CONNECTING;
  }

  /** Android goes on saying so in a Wi-Fi without internet, as long as it has mobile data. */
  protected get isMobile(): boolean {
    return this.link.currentConnectivity === ConnectivityTypes.mobile;
  }

  override whenShown(): void {
    super.whenShown();
    this.RDRole = this.ctx.sessionInfo.hasRole('RD');
    if (this.RDRole) {
      this.currentActionIcons = [ToolbarIcon.debug, ToolbarIcon.close];
      // Outside production this role is treated as if the robot had an access point.
      if (!ApplicationEnvironment.Production) this.link.robotHasAccessPoint = true;
    }
    this.storage.storeBoolean('isBorderCheck', false);
    // Perhaps from the phone's settings, where the location has been switched on: nobody tells of that.
    this.returns = this.foreground.changes$
      .pipe(filter(Boolean))
      .subscribe(() => this.link.getWifiInfos());
  }

  override whenHidden(): void {
    this.returns.unsubscribe();
    super.whenHidden();
  }

  /**
   * Going back and closing are emitted as they came, so the parent can tell them apart. Other
   * actions do nothing here.
   */
  setIconActions(action: ToolbarActions): void {
    if (action === ToolbarActions.Debug) this.OpenDebug.emit();
    if (action === ToolbarActions.GoBack || action === ToolbarActions.Close) {
      this.ActionClose.emit(action);
    }
  }

  setInputEditable(): void {
    this.InputEditable = !this.InputEditable;
  }

  /**
   * In production both the address and the port have to be valid; elsewhere any input passes.
   */
  isFormValid(): boolean {
    const { host, port } = this.link;
    return (
      !ApplicationEnvironment.Production ||
      (UrlUtils.ValidateIP(host) && UrlUtils.ValidatePort(port))
    );
  }

  onBlur(_event: Event, field: FieldType): void {
    const { link } = this;
    if (field === FieldType.IpAddress) {
      // Trimmed before the check and written back, so that a stray space neither fails it nor ends
      // up in the address used.
      link.host = link.host.trim();
      this.IpAddressError = UrlUtils.ValidateIP(link.host)
        ? null
        : 'You must provide a valid IP Address!';
    } else if (field === FieldType.Port) {
      const isValid = UrlUtils.ValidatePort(link.port);
      // The field may deliver text: "1883" becomes the number 1883. An invalid entry stays as
      // typed, for the user to correct.
      if (isValid) link.port = Number(link.port);
      this.PortError = isValid ? null : 'You must provide a valid port!';
    }
  }

  connect(): void {
    this.link.startMqttConnection();
  }

  InputIPReturnPress(): void {
    // Waits until the return key has been dealt with before moving the focus. The field may not be
    // on the page, in which case nothing happens.
    setTimeout(() => this.portField()?.nativeElement?.focus(), 50);
  }

  InputPortReturnPress(): void {
    setTimeout(() => this.prefixField()?.nativeElement?.focus(), 50);
  }

  /** For whoever has just typed an address: connects to it, whatever the form says. */
  InputPrefixReturnPress(): void {
    this.keyboard.dismiss();
    setTimeout(() => {
      // Unlike `connect`, this sets the link up before it starts it, so the order of the two calls
      // matters.
      this.link.setupMqtt();
      this.link.startMqttConnection();
    }, 50);
  }
}
