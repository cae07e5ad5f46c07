import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import type { FormField } from '@app/model';
import { FormChoice } from './choice';
import { FormInput, type InputLook } from './input';

/** A text to fill in. */
export interface InputRow extends InputLook {
  field: FormField;
  /** Only to be read. */
  fixed?: boolean;
  /** Alone in its line on tablets. */
  wide?: boolean;
}

/** One of several, chosen in a list that opens. */
export interface ChoiceRow {
  id: string;
  label: () => string;
  chosen: () => string | undefined;
  open: (tap: Event) => unknown;
}

export type Row = InputRow | ChoiceRow;

/** The fields of a form: one column on phones, pairs side by side on tablets. */
@Component({
  selector: 'form-rows',
  imports: [FormChoice, FormInput],
  template: `
    @for (row of rows(); track row.id) {
      @if ('field' in row) {
        <form-input
          [class.wide]="row.wide"
          [field]="row.field"
          [look]="row"
          [fixed]="!!row.fixed"
          [last]="row === last()"
          (typed)="typed.emit(row.field)"
          (left)="left.emit(row.field)"
          (done)="done.emit()"
        />
      } @else {
        <form-choice
          [id]="row.id"
          [label]="row.label()"
          [chosen]="row.chosen()"
          (opened)="row.open($event)"
        />
      }
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-4);
    }

    @media (width >= 600px) {
      :host {
        grid-template-columns: repeat(2, minmax(0, 1fr));
        align-items: start;
      }

      .wide {
        grid-column: 1 / -1;
      }
    }
  `,
  // Fields change in place.
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class FormRows {
  readonly rows = input.required<readonly Row[]>();

  readonly typed = output<FormField>();
  readonly left = output<FormField>();
  /** The return key of the last field. */
  readonly done = output();

  protected readonly last = computed(() =>
    this.rows().findLast((row) => 'field' in row && !row.fixed),
  );
}

export const textRow = (
  id: string,
  field: FormField,
  autocomplete = 'off',
  more: Partial<InputRow> = {},
): InputRow => ({ id, field, autocomplete, ...more });

/** Shows the first field that was refused, ready to be corrected. */
export function leadToError(rows: readonly Row[]): void {
  const wrong = rows.find((row) => 'field' in row && row.field.Error && !row.fixed);
  if (wrong) document.getElementById(wrong.id)?.focus();
}

export const isComplete = (fields: FormField[]) =>
  fields.every(({ Data, Error }) => Data && !Error);
