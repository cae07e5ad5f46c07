/*
 * Draws one button per item and turns taps and keys into events for whoever created the list. A
 * tap emits the row's index, not the item, so the creator has to map it back. Keys bubble from the
 * focused row to the host element, where press moves the focus or asks for closing; the list does
 * not remove itself.
 */
import { Component, ElementRef, inject, input, output } from '@angular/core';
import { textOf } from './item-text';

/** The choices of a dropdown, below its field. */
@Component({
  selector: 'custom-dropdown-list',
  template: `
    @for (item of Items(); track $index) {
      <button
        type="button"
        role="option"
        class="cd-menu-background"
        [class.cd-menu-background-selected]="item === Selected()"
        [attr.aria-selected]="item === Selected()"
        (click)="onSelect.emit($index)"
      >
        <span class="cd-menu-item" [class.cd-menu-item-selected]="item === Selected()">{{
          textOf(item, Field())
        }}</span>
      </button>
    }
  `,
  styleUrl: './dropdown-list.scss',
  host: {
    class: 'custom-dropdown',
    role: 'listbox',
    '[style.height.px]': 'Items().length >= 5 ? 140 : null',
    '(keydown)': 'press($event)',
  },
})
export class CustomDropdownListComponent {
  readonly Items = input<unknown[]>([]);
  readonly Field = input<string | null>(null);
  readonly Selected = input<unknown>(null);
  /** The place of the choice in the list. */
  readonly onSelect = output<number>();
  readonly closed = output();

  readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly textOf = textOf;

  focus(): void {
    const chosen = this.element.querySelector<HTMLElement>('[aria-selected=true]');
    // With no row selected the first one takes the focus; an empty list leaves it where it was.
    (chosen ?? this.rows[0])?.focus();
  }

  protected press(event: KeyboardEvent): void {
    const { rows } = this;
    const now = rows.indexOf(event.target as HTMLElement);
    // From the last of three rows ArrowDown gives 3, where there is no row, so the focus stays; it
    // does not wrap.
    const next = { ArrowDown: now + 1, ArrowUp: now - 1, Home: 0, End: rows.length - 1 }[event.key];
    if (event.key === 'Escape' || event.key === 'Tab') this.closed.emit();
    else if (next === undefined) return;
    else rows[next]?.focus();
    // Reached for handled keys only, so Enter and Space still click the focused button.
    event.preventDefault();
    event.stopPropagation();
  }

  private get rows(): HTMLElement[] {
    return [...this.element.querySelectorAll<HTMLElement>('button')];
  }
}
