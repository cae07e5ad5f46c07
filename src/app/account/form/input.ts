import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  inject,
  input,
  output,
} from '@angular/core';
import { CustomTextfieldComponent } from '@app/controls';
import type { FormField } from '@app/model';
import { Keyboard } from '@app/platform';

/** What a field wants of the keyboard, and of who fills it in by himself. */
export interface InputLook {
  /** Of the element: one name on all pages. */
  id: string;
  /** In the browser's words: "given-name", "new-password" ... */
  autocomplete?: string;
  keyboard?: 'email' | 'phone';
  capitals?: 'words' | 'characters';
  secure?: boolean;
}

/** A text field of a form. The return key leads to the next one, and from the last one to the end. */
@Component({
  selector: 'form-input',
  imports: [CustomTextfieldComponent],
  template: `
    <custom-textfield
      [id]="look().id"
      [hint]="field().Label ?? ''"
      [error]="field().Error"
      [value]="field().Data"
      [required]="!fixed()"
      [fixed]="fixed()"
      [secure]="!!look().secure"
      [autocomplete]="look().autocomplete ?? 'off'"
      [autocapitalizationType]="look().capitals ?? 'none'"
      [keyboardType]="look().keyboard"
      [returnKeyType]="last() ? 'done' : 'next'"
      (valueChange)="field().Data = $event; typed.emit()"
      (onBlur)="left.emit()"
      (keydown.enter)="goOn($event)"
    />
  `,
  // The field changes in place.
  changeDetection: ChangeDetectionStrategy.Eager,
  host: { style: 'display: block' },
})
export class FormInput {
  readonly field = input.required<FormField>();
  readonly look = input.required<InputLook>();
  /** Only to be read. */
  readonly fixed = input(false);
  readonly last = input(false);

  readonly typed = output();
  readonly left = output();
  /** The return key of the last field. */
  readonly done = output();

  private readonly keyboard = inject(Keyboard);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected goOn(event: Event): void {
    // On the eye it means the eye. In a field the browser would send the whole form.
    if (!(event.target instanceof HTMLInputElement)) return;
    event.preventDefault();
    if (this.last()) {
      this.keyboard.dismiss();
      this.done.emit();
      return;
    }
    const fields = this.element
      .closest('section')
      ?.querySelectorAll<HTMLElement>('input:read-write');
    const all = [...(fields ?? [])];
    const next = all.at(all.indexOf(event.target) + 1);
    setTimeout(() => next?.focus(), 50);
  }
}
