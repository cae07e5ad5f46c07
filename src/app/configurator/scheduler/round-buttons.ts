/*
 * Draws three round buttons that act on the week grid or ask the parent for the menu. They appear
 * a second after the last `showSoon`, the first of which comes from the constructor. `hide` takes
 * them away until `showSoon` is called again, and while `covered` is set they stay away whatever
 * the timer says.
 */
import { Component, computed, input, type OnDestroy, output, signal } from '@angular/core';
import { text } from '@app/core';
import { TapDirective } from '@app/platform';
import type { WeekGrid } from './week-grid';

/** How long the week is left alone before they come back. */
const pause = 1000;

/** The areas and the zoom, above the corner of the week. They make room for fingers and for the panel. */
@Component({
  selector: 'round-buttons',
  imports: [TapDirective],
  template: `
    @for (button of buttons; track button.icon) {
      <button
        type="button"
        class="icon-button"
        [attr.aria-label]="button.name"
        (appTap)="button.tap()"
        (appHold)="button.hold()"
      >
        <i class="fa" aria-hidden="true" [class]="button.icon"></i>
      </button>
    }
  `,
  styleUrl: './round-buttons.scss',
  host: { '[class.shown]': 'isShown()', '[inert]': '!isShown()' },
})
export class RoundButtons implements OnDestroy {
  readonly grid = input.required<WeekGrid>();
  /** The panel is there. */
  readonly covered = input(false);
  readonly menu = output();

  /**
   * The grid is read at the press, not here: a required input has no value yet while the fields
   * are set up, and reading it would throw.
   */
  protected readonly buttons = [
    {
      icon: 'fa-th-list',
      name: text('configurator.scheduler.areas', 'Areas'),
      tap: () => this.menu.emit(),
      hold: () => this.menu.emit(),
    },
    {
      icon: 'fa-plus-circle',
      name: text('configurator.scheduler.zoom.in', 'Zoom in'),
      tap: () => this.grid().zoomIn(),
      hold: () => this.grid().zoomInMax(),
    },
    {
      icon: 'fa-minus-circle',
      name: text('configurator.scheduler.zoom.out', 'Zoom out'),
      tap: () => this.grid().zoomOut(),
      hold: () => this.grid().zoomReset(),
    },
  ];
  /**
   * Kept apart from `covered`, so that the timer may run out behind the panel and the buttons are
   * there as soon as it closes.
   */
  private readonly isFree = signal(false);
  protected readonly isShown = computed(() => this.isFree() && !this.covered());
  private timer?: ReturnType<typeof setTimeout>;

  constructor() {
    this.showSoon();
  }

  ngOnDestroy(): void {
    // A timer still waiting would outlive the component.
    clearTimeout(this.timer);
  }

  hide(): void {
    clearTimeout(this.timer);
    this.isFree.set(false);
  }

  showSoon(): void {
    // Starts the wait anew: calls at 0 and at 600 ms show the buttons at 1600 ms.
    clearTimeout(this.timer);
    this.timer = setTimeout(() => this.isFree.set(true), pause);
  }
}
