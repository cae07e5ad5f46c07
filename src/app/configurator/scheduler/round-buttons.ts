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
    <button
      type="button"
      class="icon-button"
      [attr.aria-label]="text('configurator.scheduler.areas', 'Areas')"
      (appTap)="menu.emit()"
    >
      <i class="fa fa-th-list" aria-hidden="true"></i>
    </button>
    <button
      type="button"
      class="icon-button"
      [attr.aria-label]="text('configurator.scheduler.zoom.in', 'Zoom in')"
      (appTap)="grid().zoomIn()"
      (appHold)="grid().zoomInMax()"
    >
      <i class="fa fa-plus-circle" aria-hidden="true"></i>
    </button>
    <button
      type="button"
      class="icon-button"
      [attr.aria-label]="text('configurator.scheduler.zoom.out', 'Zoom out')"
      (appTap)="grid().zoomOut()"
      (appHold)="grid().zoomReset()"
    >
      <i class="fa fa-minus-circle" aria-hidden="true"></i>
    </button>
  `,
  styleUrl: './round-buttons.scss',
  host: { '[class.shown]': 'isShown()', '[inert]': '!isShown()' },
})
export class RoundButtons implements OnDestroy {
  readonly grid = input.required<WeekGrid>();
  /** The panel is there. */
  readonly covered = input(false);
  readonly menu = output();

  protected readonly text = text;
  private readonly isFree = signal(false);
  protected readonly isShown = computed(() => this.isFree() && !this.covered());
  private timer?: ReturnType<typeof setTimeout>;

  constructor() {
    this.showSoon();
  }

  ngOnDestroy(): void {
    clearTimeout(this.timer);
  }

  hide(): void {
    clearTimeout(this.timer);
    this.isFree.set(false);
  }

  showSoon(): void {
    clearTimeout(this.timer);
    this.timer = setTimeout(() => this.isFree.set(true), pause);
  }
}
