/*
 * Lets somebody choose one of the items of the context. Their texts are made once, and a search
 * narrows them to `currentItems`, but each row carries its position in the whole list. So
 * `currentIndex` stays valid whatever is being searched, and `Ok` returns it as it is. `entrance`
 * and `move` serve the keyboard.
 */
import {
  afterNextRender,
  Component,
  computed,
  type ElementRef,
  signal,
  viewChild,
} from '@angular/core';
import { TranslationPipe } from '@app/core';
import { Check, ModalKey } from '@app/model';
import { TapDirective } from '@app/platform';
import { AppToolbarComponent } from '../toolbar/toolbar';
import { Wheel } from '../wheel';
import { ModalComponent } from './modal';
import type { ListItemPickerModel } from './models';

/** One entry of a list, found by scrolling and searching or on a wheel. Its result is the position in the whole list. */
@Component({
  selector: 'list-item-picker',
  imports: [AppToolbarComponent, TapDirective, TranslationPipe, Wheel],
  templateUrl: './list-picker.html',
  styleUrls: ['./modal.scss', './list-picker.scss'],
})
export class ListItemPickerComponent extends ModalComponent<ListItemPickerModel, number> {
  protected readonly key = ModalKey.ListItemPickerComponent;
  private readonly list = viewChild<ElementRef<HTMLElement>>('list');
  private readonly search = viewChild<ElementRef<HTMLElement>>('search');

  protected readonly title = this.context?.title ?? '';
  /**
   * An item that is null or undefined becomes an empty text instead of being dropped, so positions
   * here and in `items` agree.
   */
  protected readonly texts = (this.context?.items ?? []).map((item) => String(item ?? ''));
  protected readonly isList = this.context?.display === 'LIST';
  protected readonly searchable = !!this.context?.searchable;

  readonly searchValue = signal('');
  /**
   * `firstChoice` reads `isList` right away, so that field has to be initialized above this one.
   */
  readonly currentIndex = signal<number | null>(this.firstChoice());
  readonly currentItems = computed(() => this.find(plain(this.searchValue())));
  /** Where the Tab key enters the list. */
  protected readonly entrance = computed(() => {
    const rows = this.currentItems();
    // The chosen row if the search still shows it, otherwise the first one; undefined when no row
    // is left.
    return (rows.find(({ index }) => index === this.currentIndex()) ?? rows.at(0))?.index;
  });

  constructor() {
    super();
    // The rows have to be rendered before one can be scrolled to. Without a list or a selected row
    // nothing happens.
    afterNextRender(() =>
      this.list()?.nativeElement.querySelector('[aria-selected=true]')?.scrollIntoView({
        block: 'center',
      }),
    );
  }

  /** A second tap takes the choice back. */
  choose(index: number): void {
    // Tapping 3 while 3 is chosen gives null, and `Ok` would then return null.
    this.currentIndex.update((current) => (current === index ? null : index));
    this.hideKeyboard();
  }

  protected hideKeyboard(): void {
    this.search()?.nativeElement.blur();
  }

  Ok(): void {
    this.Close(this.currentIndex());
  }

  protected move(event: KeyboardEvent): void {
    const row = event.target as HTMLElement;
    // Works on the neighbors in the DOM, so the event has to come from the row itself and rows
    // have to be direct siblings.
    const next = {
      ArrowDown: row.nextElementSibling,
      ArrowUp: row.previousElementSibling,
      Home: row.parentElement?.firstElementChild,
      End: row.parentElement?.lastElementChild,
    }[event.key];
    // Undefined means a key that isn't handled, which keeps its usual effect. Null means the end
    // of the list: the focus stays, but the page must not scroll either.
    if (next === undefined) return;
    event.preventDefault();
    (next as HTMLElement | null)?.focus();
  }

  /** In a list, nothing is chosen for a present value that isn't there: "Select" would replace it unasked. */
  private firstChoice(): number | null {
    // A valid index goes before the selected value. For the items a and b, index 5 is out of
    // range, so selected b gives 1; selected c gives null in a list and 0 on a wheel. Objects are
    // found by identity only.
    const { items = [], index, selected } = this.context ?? {};
    if (index != null && index >= 0 && index < items.length) return index;
    if (Check.ifNull(selected)) return 0;
    const found = items.indexOf(selected);
    return found >= 0 ? found : this.isList ? null : 0;
  }

  private find(search: string) {
    // Numbered before filtering: a search that leaves only the second row still yields position 1.
    const rows = this.texts.map((text, index) => ({ text, index }));
    if (!search) return rows;
    const items = this.context?.items ?? [];
    // Falsy items, such as null or an empty text, appear only while there is no search. `search`
    // arrives already simplified, so both sides compare alike.
    return rows.filter(({ text, index }) => items[index] && plain(text).includes(search));
  }
}

/** As people type it: "new york" finds "America/New_York", "osterreich" finds "Österreich". */
const plain = (text: string) =>
  text
    .normalize('NFD')
    .replace(/\p{M}/gu, '')
    .replaceAll('_', ' ')
    .replaceAll('’', "'")
    .toLowerCase();
