/*
 * Waits a quarter of a second on a card with a refresh button, then goes to the address in the
 * `next` query parameter and clears the history. The timer and the button both end in `onNext`,
 * and hiding the screen stops the timer, so a screen that has been left doesn't navigate.
 */
import { Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { NsBaseComponent, TranslationPipe } from '@app/core';
import { TapDirective } from '@app/platform';

/** Stands between a page and itself, built anew. Leads on by itself. */
@Component({
  selector: 'app-reload',
  imports: [TapDirective, TranslationPipe],
  template: `
    <section class="card">
      <h1>{{ 'global.messages.refresh' | tr: null : 'Refresh' }}</h1>
      <button
        type="button"
        class="round"
        [attr.aria-label]="'global.messages.refresh' | tr: null : 'Refresh'"
        (appTap)="onNext()"
      >
        <i class="fa fa-refresh" aria-hidden="true"></i>
      </button>
    </section>
  `,
  styleUrl: './card-page.scss',
  host: { style: 'background-image: var(--grass)' },
})
export class ReloadComponent extends NsBaseComponent {
  next = '';

  private readonly route = inject(ActivatedRoute);
  private leaving?: ReturnType<typeof setTimeout>;

  override whenShown(): void {
    super.whenShown();
    // Without the parameter `onNext` leads to `/`; with `next=robots/7` it leads to `/robots/7`.
    this.next = this.route.snapshot.queryParams['next'] ?? '';
    this.logger.debug(`NS ReloadComponent whenShown will navigate to next: ${this.next}`);
    this.leaving = setTimeout(() => this.onNext(), 250);
  }

  override whenHidden(): void {
    super.whenHidden();
    clearTimeout(this.leaving);
    this.logger.debug('NS ReloadComponent whenHidden');
  }

  onNext(): void {
    // After a tap within the 250 ms the timer would otherwise navigate a second time.
    clearTimeout(this.leaving);
    this.logger.debug(`NS ReloadComponent onNext: ${this.next}`);
    void this.rs.navigateToRoute(`/${this.next}`, { clearHistory: true });
  }
}
