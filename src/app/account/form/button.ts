import { Component, EventEmitter, input, Output } from '@angular/core';
import { TapDirective } from '@app/platform';

/**
 * Ends a form. Until all is filled in it is greyed, but can be tapped: the host checks all fields each time, so that one
 * corrected last costs no second tap, and what is missing is said.
 */
@Component({
  selector: 'form-button',
  imports: [TapDirective],
  template: `
    <button
      class="button"
      [type]="sends() ? 'submit' : 'button'"
      [attr.aria-disabled]="!ready()"
      (appTap)="pressed.emit()"
      (click)="ready() || pressed.emit()"
    >
      <ng-content />
    </button>
  `,
  styles: ':host { display: contents; }',
})
export class FormButton {
  readonly ready = input.required<boolean>();
  /** Password managers then offer to keep what was filled in. */
  readonly sends = input(false);
  // Later: once for each tap, also when the host then finds that something is missing.
  @Output() readonly pressed = new EventEmitter<void>(true);
}
