/*
 * Shows the NexilId of a robot and, to users with the claim, a link that can be opened or copied.
 * It opens nothing itself: a tap emits the address, and what follows is up to the parent. Both
 * handlers read the input at the moment of the tap and rely on the template to draw their buttons
 * only when there is a link.
 */
import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { ApplicationContext, PlatformService, text, ToastsService } from '@app/core';
import { ClaimKeys, type VpnInformation } from '@app/model';
import { TapDirective } from '@app/platform';

/** The way to the robot's own web pages. */
@Component({
  selector: 'vpn-information',
  imports: [TapDirective],
  template: `
    @let info = VpnInfo();
    @if (info) {
      <header>
        <h2>{{ text('robot.information.label.vpn') }}</h2>
      </header>
      <dl>
        <div>
          <dt>{{ text('nexil.propertyType.nexilId') }}</dt>
          <dd>{{ info.NexilId }}</dd>
        </div>
        @if (info.HasVPNLink && maySee) {
          <div class="wide">
            <dt>{{ text('management.details.robot.labels.vpnLink') }}</dt>
            <dd class="link">
              <button type="button" (appTap)="onTapLink()">{{ info.VPNLinkDisplay }}</button>
              <button
                type="button"
                class="icon-button"
                [attr.aria-label]="text('global.messages.copy', 'Copy')"
                (appTap)="onCopyLink()"
              >
                <i class="fa fa-files-o" aria-hidden="true"></i>
              </button>
            </dd>
          </div>
        }
      </dl>
    }
  `,
  styleUrls: ['./block.scss', './vpn-information.scss'],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class VpnInformationComponent {
  /**
   * Must be bound, but may be null: the template then renders nothing.
   */
  readonly VpnInfo = input.required<VpnInformation | null>();
  /** An address to open. */
  readonly UrlEvent = output<string>();

  protected readonly text = text;
  /**
   * Asked once, at creation. Without the claim the row with both buttons is left out, while the
   * NexilId stays visible.
   */
  protected readonly maySee = inject(ApplicationContext).verifyClaim(ClaimKeys.CanSeeVPNLink);
  private readonly platform = inject(PlatformService);
  private readonly toasts = inject(ToastsService);

  onTapLink(): void {
    // Both assertions rest on the template's conditions, and on vpnInformation setting HasVPNLink
    // to true only together with VPNLink.
    this.UrlEvent.emit(this.VpnInfo()!.VPNLink!);
  }

  async onCopyLink(): Promise<void> {
    try {
      // Awaited so that success is told only after the copy; a refusal ends in the generic error
      // instead.
      await this.platform.copyToClipboard(this.VpnInfo()!.VPNLink!);
      this.toasts.SuccessTranslated('global.message.copyUrlToClipboardSuccess');
    } catch {
      this.toasts.GenericError();
    }
  }
}
