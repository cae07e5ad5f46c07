/*
 * Tells that the servers are being updated and, on the button or on going back, hands the last
 * route to the router service for another try.
 */
import { Component } from '@angular/core';
import { NsBaseComponent, TranslationPipe } from '@app/core';
import { pictureUrl, TapDirective } from '@app/platform';

/** The cloud is being updated. */
@Component({
  selector: 'app-unavailable',
  imports: [TapDirective, TranslationPipe],
  template: `
    <img class="logo" [src]="logo" alt="" />
    <section class="card">
      <p>
        {{
          'global.messages.maintenance'
            | tr
              : null
              : 'The servers are being updated... Please try again in a few minutes. Thank you for your understanding.'
        }}
      </p>
      <img class="sign" [src]="sign" alt="👍" />
      <button type="button" class="button" (appTap)="Retry()">
        {{ 'global.messages.retry' | tr: null : 'Retry' }}
      </button>
    </section>
  `,
  styleUrl: './card-page.scss',
})
export class UnavailableComponent extends NsBaseComponent {
  protected readonly logo = pictureUrl('res://logo_branding');
  protected readonly sign = pictureUrl('res://thumbs_up');

  Retry(): void {
    const { LastRoute } = this.ctx;
    // A last route with `unavailable` anywhere in it is replaced by an empty one, so that the
    // retry doesn't ask for such an address again. A route such as `robots/7` is passed on as it
    // is.
    const next = LastRoute.includes('unavailable') ? '' : LastRoute;
    this.rs.retry(next);
  }

  override onBackPressed(): void {
    this.Retry();
  }
}
