/*
 * Splits a header into a base class with the inputs and the output, and a component that adds the
 * markup and styles. The base carries a bare Directive decorator so that Angular passes its inputs
 * and outputs on to subclasses.
 */
import { Component, Directive, input, output } from '@angular/core';

/** A title with a button at its right. */
@Directive()
export abstract class HeaderBaseComponent {
  readonly title = input('');
  /**
   * Empty means no button, so tappedRight stays silent.
   */
  readonly rightButton = input('');
  readonly tappedRight = output<boolean>();
}

@Component({
  selector: 'qmfrontend-header',
  template: `
    <header class="action-bar">
      <h1>{{ title() }}</h1>
      @if (rightButton()) {
        <button type="button" class="button" (click)="tappedRight.emit(true)">
          {{ rightButton() }}
        </button>
      }
    </header>
  `,
  styles: `
    .action-bar {
      display: flex;
      align-items: center;
      justify-content: space-between;
      min-height: var(--toolbar);
      padding-left: var(--space-4);
      color: var(--on-brand);
      background: var(--brand);
    }

    h1 {
      margin: 0;
      font-size: var(--text-l);
    }
  `,
})
export class HeaderComponent extends HeaderBaseComponent {}
