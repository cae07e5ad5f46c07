import { Component } from '@angular/core';
import { NsBaseComponent, TranslationPipe } from '@app/core';
import { pictureUrl, TapDirective } from '@app/platform';

/** The cloud is being updated. */
@Component({
  selector: 'app-unavailable',
  imports: [TapDirective, TranslationPipe],
  template: `
    <img [src]="logo" alt="" />
    <section class="card">
      <p>
        {{
          'global.messages.maintenance'
            | tr
              : null
              : 'The servers are being updated... Please try again in a few minutes. Thank you for your understanding.'
        }}
      </p>
      <span class="sign" aria-hidden="true">👍</span>
      <button type="button" class="button" (appTap)="Retry()">
        {{ 'global.messages.retry' | tr: null : 'Retry' }}
      </button>
    </section>
  `,
  styleUrl: './card-page.scss',
})
export class UnavailableComponent extends NsBaseComponent {
  protected readonly logo = pictureUrl('res://logo_branding');

  Retry(): void {
    const { LastRoute } = this.ctx;
    const next = LastRoute.includes('unavailable') ? '' : LastRoute;
    void this.rs.navigateToRoute(next, { replaceUrl: true });
  }
}
