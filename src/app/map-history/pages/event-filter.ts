/*
 * Offers the values of one column with checkboxes and works on copies of the entries it is given.
 * `tick` changes only these copies; `applied` hands them over, while `closed` says that they are
 * to be forgotten. The close icon, Escape and the callback given to `OpenLayers` all end in
 * `closed`. The filter neither saves anything nor removes itself: both are left to whoever
 * listens.
 */
import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  inject,
  Input,
  type OnInit,
  output,
} from '@angular/core';
import { AppToolbarComponent, CustomCheckBoxComponent } from '@app/controls';
import { text } from '@app/core';
import { ToolbarIcon } from '@app/model';
import { OpenLayers, rememberFocus, TapDirective } from '@app/platform';
import { ALL, type HistoryFilterEntry, tick } from './event-rows';

/** The values of a column with their ticks. Only "Apply" hands them back. */
@Component({
  selector: 'event-filter',
  imports: [AppToolbarComponent, CustomCheckBoxComponent, TapDirective],
  template: `
    <app-toolbar
      [isLocal]="true"
      [PageTitle]="
        text('fleet.multi.dashboard.widget.search.filter.options.title', 'Filter Options')
      "
      [PageSubTitle]="title"
      [currentActionIcon]="ToolbarIcon.close"
      [ActionName]="text('toolbar.icons.close', 'Close') + ' - ' + title"
      (ActionIconEvent)="closed.emit()"
    />
    <ul>
      @for (entry of CurrentFilters; track entry.value) {
        <li>
          <custom-checkbox
            #box
            [attr.aria-label]="entry.label || '-'"
            [checked]="entry.checked"
            (onChecked)="tick(CurrentFilters, entry)"
          />
          <span (click)="box.toggle()">{{ entry.label || '-' }}</span>
        </li>
      }
    </ul>
    <div class="actions">
      <button
        type="button"
        class="button"
        [disabled]="!hasChoice"
        (appTap)="applied.emit(CurrentFilters)"
      >
        {{ text('global.messages.modal.buttons.apply', 'Apply') }}
      </button>
    </div>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      background: var(--card);
      outline: none;
    }

    ul {
      flex: 1;
      min-height: 0;
      padding: var(--space-2) var(--space-4);
      margin: 0;
      overflow: auto;
      overscroll-behavior: contain;
      list-style: none;
    }

    li {
      display: flex;
      gap: var(--space-2);
      align-items: center;
      min-height: var(--touch);
    }

    li > span {
      flex: 1;
      min-width: 0;
      padding-block: var(--space-3);
      overflow-wrap: anywhere;
      cursor: pointer;
    }

    .actions {
      border-top: 1px solid var(--line);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  // Escape closes this alone, not the table below it.
  host: { tabindex: '-1', '(keydown.escape)': '$event.stopPropagation(); closed.emit()' },
})
export class EventFilter implements OnInit {
  @Input({ required: true }) title!: string;
  @Input({ required: true }) entries!: readonly HistoryFilterEntry[];
  readonly applied = output<HistoryFilterEntry[]>();
  readonly closed = output();

  protected readonly text = text;
  /**
   * A template reaches only members of its class, hence the field for an imported function.
   */
  protected readonly tick = tick;
  protected readonly ToolbarIcon = ToolbarIcon;
  protected CurrentFilters: HistoryFilterEntry[] = [];

  constructor() {
    const ending = inject(DestroyRef);
    // `add` returns what is to run when the filter is destroyed.
    ending.onDestroy(inject(OpenLayers).add(() => this.closed.emit()));
    // Has to be called before the filter takes the focus itself, which happens below, after
    // rendering.
    ending.onDestroy(rememberFocus());
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // The `tabindex` of the host lets it take the focus. From then on a press of Escape starts
    // inside the filter and gets to its own handler first.
    afterNextRender(() => element.focus());
  }

  ngOnInit(): void {
    // Inputs are not set yet in the constructor, so the copies are made here. A flat copy is
    // enough for two strings and a boolean. Values that a load adds later don't appear in an open
    // filter.
    this.CurrentFilters = this.entries.map((entry) => ({ ...entry }));
  }

  protected get hasChoice(): boolean {
    // "All" doesn't count, as it stands for no value of a row. With every other tick gone "Apply"
    // is disabled, because the table would be left without rows.
    return this.CurrentFilters.some(({ value, checked }) => checked && value !== ALL);
  }
}
