/*
 * Shows the place in a list of entries and lets the user step or choose from a menu. The two ways
 * differ in who moves: the arrows just emit and leave the index to the host, while a menu choice
 * sets the index here first and then emits it. Each event goes out through two outputs, the
 * Subject one before the Emitter one. The menu is awaited, so choose has to reckon with inputs
 * that changed meanwhile.
 */
import { Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { Logger, TranslationDirective } from '@app/core';
import { pictureUrl, PopupMenu, TapDirective } from '@app/platform';
import { Gone } from '../gone';

/** "2 / 5" between two arrows; the middle opens the list of all entries. The host moves on when an arrow is tapped. */
@Component({
  selector: 'toolbar-selector',
  imports: [Gone, TapDirective],
  template: `
    <button
      type="button"
      class="icon-button"
      [appGone]="index() <= 0"
      [attr.aria-label]="data()[index() - 1]"
      (appTap)="previous()"
    >
      <img class="icon" alt="" [src]="left" />
    </button>
    @if (data().length > 1) {
      <button
        type="button"
        class="list"
        id="MenuListTrigger"
        aria-haspopup="menu"
        (appTap)="choose($event)"
      >
        {{ index() + 1 }} / {{ data().length }}
      </button>
    }
    <button
      type="button"
      class="icon-button"
      [appGone]="index() >= data().length - 1"
      [attr.aria-label]="data()[index() + 1]"
      (appTap)="next()"
    >
      <img class="icon" alt="" [src]="right" />
    </button>
  `,
  styleUrl: './toolbar-selector.scss',
})
export class ToolbarSelectorComponent {
  readonly currentIndex = input<number | null | undefined>(0);
  readonly data = input<string[], string[] | null | undefined>([], {
    transform: (data) => data ?? [],
  });
  /** Stand in the list instead of `data`. */
  readonly ReplaceIndexByValues = input<string[] | null | undefined>(null);
  readonly dropdownOpened = input(false);

  readonly onPreviousSubject = output();
  readonly onNextSubject = output();
  readonly onSelectSubject = output<number>();
  readonly onPreviousEmitter = output();
  readonly onNextEmitter = output();
  readonly onSelectEmitter = output<{ label: string; index: number }>();

  private readonly menu = inject(PopupMenu);
  private readonly logger = inject(Logger);
  /**
   * A menu choice is written over this and holds until data or currentIndex changes. A missing
   * currentIndex counts as 0.
   */
  protected readonly index = linkedSignal(() => {
    // With other entries the host's number counts again, though it may be the same.
    this.data();
    return this.currentIndex() ?? 0;
  });
  protected readonly left = pictureUrl('res://ic_chevron_left_white');
  protected readonly right = pictureUrl('res://ic_chevron_right_white');
  /**
   * Menu texts may differ from data, but a chosen place is used as an index into data, so both
   * lists need the same order.
   */
  private readonly entries = computed(() => this.ReplaceIndexByValues() ?? this.data());

  protected previous(): void {
    if (this.index() <= 0) return;
    this.onPreviousSubject.emit();
    this.onPreviousEmitter.emit();
  }

  protected next(): void {
    // Also covers empty data, where 0 >= -1 holds and nothing is told.
    if (this.index() >= this.data().length - 1) return;
    this.onNextSubject.emit();
    this.onNextEmitter.emit();
  }

  protected async choose(event: Event): Promise<void> {
    const cancel = TranslationDirective.Translate(
      'global.messages.modal.buttons.cancel',
      null,
      'Cancel',
    );
    // Kept for the time after the await, since the answer is a place in exactly this array.
    const entries = this.entries();
    try {
      const chosen = await this.menu.choose(event, entries, cancel);
      const label = entries[chosen];
      // The host may have got other entries while the menu was open.
      const index = this.entries() === entries ? chosen : this.entries().indexOf(label);
      // An answer that matches no entry gives no label, and an entry that has since gone gives -1;
      // both leave the index alone and tell nothing. If 2 meant "Work" and an entry was inserted
      // before it, the index is now 3. Among equal labels in changed entries the first one is
      // taken.
      if (!label || index < 0) return;
      this.index.set(index);
      this.onSelectSubject.emit(index);
      this.onSelectEmitter.emit({ label, index });
    } catch (error) {
      // A rejected menu ends here as well: the index stays and the host hears nothing.
      this.logger.debug(JSON.stringify(error));
    }
  }
}
