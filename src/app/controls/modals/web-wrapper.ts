/*
 * Puts a web address into a sandboxed frame once its server has answered a first request. `show`
 * checks the address, turns the indicator on and sends that request; only then does it set
 * `source`, which makes the template create the frame, whose `load` event turns the indicator off.
 */
import { Component, inject, signal } from '@angular/core';
import { DomSanitizer, type SafeResourceUrl } from '@angular/platform-browser';
import { ModalKey } from '@app/model';
import { Clipboard, openUrl } from '@app/platform';
import { CustomActivityIndicatorComponent } from '../busy/activity-indicator';
import { AppToolbarComponent } from '../toolbar/toolbar';
import { ModalComponent } from './modal';
import type { WebWrapperModel } from './models';

/** How long a page may be silent before it counts as missing. */
const patience = 30_000;

/** A page of the web. One that can't be shown here goes to the system's browser, and the modal closes. */
@Component({
  selector: 'web-wrapper',
  imports: [AppToolbarComponent, CustomActivityIndicatorComponent],
  template: `
    <app-toolbar
      [isLocal]="true"
      [PageTitle]="context?.title || context?.url || '...'"
      [currentActionIcon]="ToolbarIcon.close"
      (ActionIconEvent)="setIconActions($event)"
    />
    <div class="page">
      @if (source(); as source) {
        <!-- A page of another server: it may run, but it can't lead the application away. -->
        <iframe
          sandbox="allow-scripts allow-same-origin allow-forms allow-modals allow-popups allow-downloads"
          referrerpolicy="no-referrer"
          [title]="context?.title || context?.url"
          [src]="source"
          (load)="loading.set(false)"
        ></iframe>
      }
      @if (loading()) {
        <custom-activity-indicator
          [IsLocal]="true"
          [showSimpleLoader]="true"
          [showBackdrop]="false"
        />
      }
    </div>
  `,
  styleUrl: './web-wrapper.scss',
})
export class WebWrapperComponent extends ModalComponent<WebWrapperModel, never> {
  protected readonly key = ModalKey.WebWrapperComponent;
  /**
   * Null keeps the frame out of the template.
   */
  protected readonly source = signal<SafeResourceUrl | null>(null);
  protected readonly loading = signal(false);
  private readonly sanitizer = inject(DomSanitizer);
  private readonly clipboard = inject(Clipboard);

  override ngOnInit(): void {
    super.ngOnInit();
    // Not awaited, so the modal appears while the request runs. An empty or missing address ends
    // `show` at once, with neither frame nor indicator.
    void this.show(this.context?.url ?? '');
  }

  private async show(address: string): Promise<void> {
    if (!address) return;
    // Gives null instead of throwing, and the test below then fails as it does for `ftp:`. The
    // protocol includes its colon.
    const url = URL.parse(address);
    // In a page of our own, the frame would be as free as the application itself.
    if (!/^https?:$/.test(url?.protocol ?? '') || url?.origin === location.origin) {
      this.logger.error(`NS WebWrapperComponent Error: no address of the web: ${address}`);
      this.Close();
      return;
    }
    this.loading.set(true);
    try {
      // A frame doesn't tell that it has failed.
      const signal = AbortSignal.timeout(patience);
      // The answer to a `no-cors` request can't be read, so an error page counts as an answer,
      // too. Only a failed request or 30 seconds of silence leads to `catch`.
      await fetch(address, { mode: 'no-cors', credentials: 'omit', signal });
      // Angular refuses a plain string as the source of a frame. This switches its check off, so
      // the test of protocol and origin above must come first.
      this.source.set(this.sanitizer.bypassSecurityTrustResourceUrl(address));
    } catch (error) {
      this.logger.error(`NS WebWrapperComponent Error: ${address}: ${String(error)}`);
      // The address is copied only when the browser didn't open, and before the modal closes.
      if (!openUrl(address)) await this.copy(address);
      this.Close();
    }
  }

  private async copy(address: string): Promise<void> {
    await this.clipboard.copy(address);
    this.toast.SuccessTranslated('global.message.copyToClipboardSuccess', null, 'Copied');
  }
}
