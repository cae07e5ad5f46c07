/*
 * Draws a label above a button that shows the present choice, and reports each tap on it. It keeps
 * no choice of its own: the text comes in through an input, the tap goes out to the host, and a
 * new choice shows once the host passes in another text.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { TapDirective } from '@app/platform';

/** Shows what is chosen. The host opens the list in which another entry can be. */
@Component({
  selector: 'form-choice',
  imports: [TapDirective],
  template: `
    <span class="field__label" [id]="id() + '-label'">{{ label() }}</span>
    <button
      type="button"
      aria-haspopup="dialog"
      [id]="id()"
      [attr.aria-labelledby]="id() + '-label ' + id()"
      (appTap)="opened.emit($event)"
    >
      <span>{{ chosen() }}</span>
      <i class="fa fa-caret-down" aria-hidden="true"></i>
    </button>
  `,
  styles: `
    /* As high as its neighbour. */
    :host {
      display: flex;
      flex-direction: column;
    }

    button {
      display: flex;
      flex: 1;
      gap: var(--space-2);
      align-items: center;
      width: 100%;
      min-height: calc(var(--touch) + 2px);
      padding: var(--space-2) var(--space-3);
      font: inherit;
      color: var(--text);
      text-align: start;
      background: var(--card);
      border: 1px solid var(--edge);
      border-radius: var(--radius-s);
    }

    button:active {
      background: var(--brand-soft);
    }

    button > span {
      flex: 1;
      min-width: 0;
      overflow-wrap: anywhere;
    }

    .fa {
      color: var(--text-soft);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  host: { '[attr.id]': 'null' },
})
export class FormChoice {
  /**
   * Goes to the inner button, while the host binding removes the attribute from the outer element,
   * so that the id occurs once in the page. With "title" the label gets "title-label", and the
   * button is named by "title-label title": a screen reader says the label, then the choice.
   */
  readonly id = input.required<string>();
  readonly label = input.required<string>();
  /**
   * Without a value the button shows no text but can still be tapped.
   */
  readonly chosen = input<string>();
  /** With the tap, beside which a menu can open. */
  readonly opened = output<Event>();
}
