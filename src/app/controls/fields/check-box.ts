/*
 * Keeps its own ticked state, which starts from the host's value and flips on a tap or a call of
 * toggle. The tap directive sits on the host element itself, so the margin around the box reacts
 * too.
 */
import { Component, inject, input, linkedSignal, output } from '@angular/core';
import { TapDirective } from '@app/platform';

/** A box to tick. Hosts call `toggle` from the label beside it. */
@Component({
  selector: 'custom-checkbox',
  template: `
    <span
      class="box"
      [class.checkbox-fill-container]="ticked()"
      [style.width.px]="size()"
      [style.height.px]="size()"
    >
      <i class="fa fa-check" aria-hidden="true" [style.font-size.px]="size() * 0.7"></i>
    </span>
  `,
  styleUrl: './check-box.scss',
  hostDirectives: [TapDirective],
  host: {
    role: 'checkbox',
    tabindex: '0',
    '[attr.aria-checked]': 'ticked()',
    '[style.width.px]': 'size() + 12',
    '[style.height.px]': 'size() + 12',
  },
})
export class CustomCheckBoxComponent {
  readonly size = input(18);
  readonly checked = input(false);
  readonly onChecked = output<boolean>();

  /**
   * A toggle stays in force even if the host does not pass it back; a later change of checked
   * replaces it.
   */
  protected readonly ticked = linkedSignal(() => this.checked());

  constructor() {
    inject(TapDirective).appTap.subscribe(() => this.toggle());
  }

  toggle(): void {
    this.ticked.update((ticked) => !ticked);
    // Emitted after the update, so the host gets the new state: an unticked box tells true.
    this.onChecked.emit(this.ticked());
  }
}
