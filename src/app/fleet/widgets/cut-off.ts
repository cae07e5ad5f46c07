/*
 * Shows a warning bar as long as the context reports no connectivity, and nothing otherwise. It
 * takes no input and keeps no state: the eager change detection reads the context anew at each
 * check, so the bar comes and goes with it.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ApplicationContext, text } from '@app/core';

/** Above robots: without a network, what they did last is all that is known. */
@Component({
  selector: 'cut-off',
  template: `
    @if (!context.ConnectivityIsEnabled) {
      <p role="status">
        <i class="fa fa-exclamation-triangle" aria-hidden="true"></i>
        {{ text('global.messages.no.connectivity', 'Please activate network!') }}
      </p>
    }
  `,
  styles: `
    p {
      display: flex;
      gap: var(--space-2);
      align-items: center;
      padding: var(--space-2) var(--space-4);
      margin: 0;
      font-weight: 600;
      background: #ffe57d;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class CutOff {
  protected readonly context = inject(ApplicationContext);
  protected readonly text = text;
}
