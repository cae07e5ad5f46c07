import { Component, input, output } from '@angular/core';
import { TapDirective } from '@app/platform';

/**
 * Ends a form. Until all is filled in it is greyed, but can be tapped: the host then checks what nobody has looked at
 * yet, so that a field corrected last costs no second tap, and what is missing is said.
 */
@Component({
  selector: 'form-button',
  imports: [TapDirective],
  template: `
    <button
      class="button"
      [type]="sends() ? 'submit' : 'button'"
      [attr.aria-disabled]="!ready()"
      (appTap)="finished.emit()"
      (click)="ready() || unfinished.emit()"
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
  readonly finished = output();
  readonly unfinished = output();
}
