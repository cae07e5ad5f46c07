import {
  Component,
  computed,
  type ElementRef,
  inject,
  output,
  signal,
  viewChild,
} from '@angular/core';
import type { FleetHeaderRow, SearchOption } from '@app/cloud';
import { ToolbarSelectorComponent } from '@app/controls';
import { Logger, StorageService, text } from '@app/core';
import { type RobotColorType, RobotUtils } from '@app/model';
import { Keyboard, pictureUrl, PopupMenu, TapDirective } from '@app/platform';
import { WidgetSearchBaseComponent } from './widget-search-base';

const LABELS = 'LabelAreDisplayed';

/** The group of the robots that have no dealer, say. */
const NAMELESS = '–';

/** Shorter words say too little. */
const SHORTEST_WORD = 2;

/** Above the list of robots: what to search, filter, sort and group them by, and what of it is in force. */
@Component({
  selector: 'widget-search',
  imports: [TapDirective, ToolbarSelectorComponent],
  templateUrl: './widget-search.html',
  styleUrl: './widget-search.scss',
})
export class WidgetSearchComponent extends WidgetSearchBaseComponent {
  /** Somebody wants the fleet downloaded again. */
  readonly refreshed = output();

  private readonly storage = inject(StorageService);
  private readonly keyboard = inject(Keyboard);
  private readonly popupMenu = inject(PopupMenu);
  private readonly logger = inject(Logger);
  private readonly field = viewChild<ElementRef<HTMLInputElement>>('field');

  /** The chips are shown. */
  protected readonly LabelAreDisplayed = signal(this.storage.getString(LABELS) === 'true');
  protected readonly searchAreaOpened = signal(false);
  protected readonly searchValue = signal('');

  /** Robots that never report have nothing to be grouped by. */
  protected readonly canGroup = computed(() =>
    this.menus()?.groupBy.some(({ disabled }) => !disabled),
  );
  /** The group that is shown, when there are groups. */
  protected readonly CurrentHeader = computed(() => {
    const [first] = this.currentWrapper().data;
    return first?.type === 'header' ? (first as FleetHeaderRow) : null;
  });
  protected readonly groups = computed(() => {
    const { groupByHeaders, groupByHeadersMapped } = this.currentWrapper();
    return (groupByHeadersMapped ?? groupByHeaders).map((name) => String(name ?? '') || NAMELESS);
  });
  protected readonly NAMELESS = NAMELESS;

  /** A list that is empty shows them in any case: they may be the reason, and the switch for them is gone. */
  protected readonly chips = computed(() => {
    const chips = this.displaySortOptions();
    const isEmptied =
      !this.currentWrapper().total && chips.some(({ from }) => from!.startsWith('filter'));
    return this.LabelAreDisplayed() || isEmptied ? chips : [];
  });

  protected readonly text = text;

  // eslint-disable-next-line no-restricted-syntax -- No screen: it lives as long as its element.
  override ngOnDestroy(): void {
    super.ngOnDestroy();
    // The next list begins with an empty field.
    if (this.word()) this.fleet.onFleetWorkerDefault();
  }

  protected sign(name: string): string {
    return pictureUrl(`res://ic_${name}_white`);
  }

  protected colorOf({ from, type, value }: SearchOption): string | null {
    return from === 'filterByValue' && type === 'Color'
      ? RobotUtils.RobotStateToStringHex(value as RobotColorType)
      : null;
  }

  // Words

  showSearchField(): void {
    this.searchAreaOpened.update((opened) => !opened);
    if (this.searchAreaOpened()) setTimeout(() => this.field()?.nativeElement.focus());
    else this.clear();
  }

  /** The list follows the typing. Only a word that is confirmed stays. */
  onSearchChange(text: string): void {
    const before = this.word();
    this.searchValue.set(text);
    const word = this.word();
    if (word === before) return;
    if (word) this.fleet.onSearchValue(word, false);
    else this.fleet.onFleetWorkerDefault();
  }

  onSearch(): void {
    const word = this.word();
    this.keyboard.dismiss();
    if (!word) return;
    if (!this.currentWrapper().total) return this.clear();
    this.fleet.onSearchValue(word);
    this.searchValue.set('');
    this.showLabels();
  }

  clear(): void {
    this.onSearchChange('');
  }

  private word(): string {
    const word = this.searchValue().trim().toLowerCase();
    return word.length < SHORTEST_WORD ? '' : word;
  }

  // Menus

  showFilters(anchor: Event): Promise<void> {
    return this.choose(anchor, this.menus()?.filterBy, (option) => this.onFilterBy(option));
  }

  showSorts(anchor: Event): Promise<void> {
    return this.choose(anchor, this.menus()?.sortBy, (option) => this.onSortBy(option));
  }

  showGroups(anchor: Event): Promise<void> {
    return this.choose(anchor, this.menus()?.groupBy, (option) => this.onGroupBy(option));
  }

  private async choose(
    anchor: Event,
    options: readonly SearchOption[] = [],
    apply: (option: SearchOption) => void,
  ): Promise<void> {
    const offered = options.filter(({ disabled }) => !disabled);
    if (!offered.length) return;
    const labels = offered.map(({ label }) => label!);
    const cancel = text('global.messages.modal.buttons.cancel', 'Cancel');
    try {
      const option = offered[await this.popupMenu.choose(anchor, labels, cancel)];
      if (option) apply(option);
    } catch (error) {
      this.logger.debug(JSON.stringify(error));
    }
  }

  // Chips

  toggleLabels(): void {
    this.setLabels(!this.LabelAreDisplayed());
  }

  protected showLabels(): void {
    this.setLabels(true);
  }

  private setLabels(shown: boolean): void {
    this.LabelAreDisplayed.set(shown);
    this.storage.storeString(LABELS, String(shown));
  }
}
