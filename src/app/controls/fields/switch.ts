import { Component, inject, input, output } from '@angular/core';
import { TapDirective } from '@app/platform';

/**
 * A row that is on or off: its text on the left, the switch on the right, and a tap anywhere on it turns it. It shows
 * what the host binds and nothing else, so a host may ask first, or refuse. Without a text it needs an `aria-label`.
 */
@Component({
  selector: 'custom-switch',
  template: `
    <span class="text"><ng-content /></span>
    @if (Locked()) {
      <i class="fa fa-lock" aria-hidden="true"></i>
    }
    <span class="groove"><span class="knob"></span></span>
  `,
  styleUrl: './switch.scss',
  hostDirectives: [TapDirective],
  host: {
    role: 'switch',
    '[attr.tabindex]': 'Locked() ? -1 : 0',
    '[attr.aria-checked]': 'checked()',
    '[attr.aria-disabled]': 'Locked()',
  },
})
export class CustomSwitchComponent {
  readonly checked = input.required<boolean>();
  readonly Locked = input(false);
  /** What the user wants it to be. */
  readonly checkedChange = output<boolean>();

  constructor() {
    inject(TapDirective).appTap.subscribe(() => this.checkedChange.emit(!this.checked()));
  }
}
