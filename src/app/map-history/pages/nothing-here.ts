/*
 * Fills the page when a history has nothing to list. Its owner says whether the cloud has
 * confirmed that; the reason shown follows from this and from the connectivity. A tap on the
 * button is handed up to the owner, as nothing is requested here.
 */
import { ChangeDetectionStrategy, Component, inject, Input, output } from '@angular/core';
import { ApplicationContext, text } from '@app/core';
import { TapDirective } from '@app/platform';

/** In the place of a history without entries: why there are none, and a button that asks again. */
@Component({
  selector: 'nothing-here',
  imports: [TapDirective],
  template: `
    <div class="notice">
      <h2>{{ reason }}</h2>
      <button
        type="button"
        class="icon-button"
        [attr.aria-label]="text('global.messages.refresh', 'Refresh')"
        (appTap)="refresh.emit()"
      >
        <i class="fa fa-refresh" aria-hidden="true"></i>
      </button>
    </div>
  `,
  styles: `
    :host {
      display: grid;
      background: var(--ground);
      transition: opacity var(--calm);

      @starting-style {
        opacity: 0;
      }
    }

    .icon-button {
      width: 72px;
      height: 72px;
      font-size: 2rem;
      color: var(--on-brand);
      background: var(--brand);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class NothingHere {
  /** The cloud has said so; otherwise nobody knows. */
  @Input({ required: true }) isKnown!: boolean;
  readonly refresh = output();

  private readonly ctx = inject(ApplicationContext);
  protected readonly text = text;

  /**
   * A confirmed answer comes first and holds offline too: with isKnown true and no network it
   * still reads as no results. Otherwise the connectivity decides between an error and the call to
   * activate the network.
   */
  protected get reason(): string {
    if (this.isKnown) return text('myRobots.general.searchEmpty', 'No Results!');
    return this.ctx.ConnectivityIsEnabled
      ? text('global.messages.default.error', 'Something went wrong.')
      : text('global.messages.no.connectivity', 'Please activate network!');
  }
}
