/*
 * Holds an on/off state that flips as soon as it is tapped and then reports the new state to the
 * host. Taps arrive through the directive on the host element, which the constructor connects to
 * the toggle.
 */
import { Component, inject, input, linkedSignal, output } from '@angular/core';
import { TranslationPipe } from '@app/core';
import { CustomButton } from '@app/model';
import { pictureUrl, TapDirective } from '@app/platform';

/** A round button that is on or off; in the style of a cutting head its disc turns while it is on. */
@Component({
  selector: 'custom-press-button',
  imports: [TranslationPipe],
  templateUrl: './press-button.html',
  styleUrl: './press-button.scss',
  hostDirectives: [TapDirective],
  host: {
    class: 'press-button',
    role: 'switch',
    '[attr.tabindex]': 'Locked() ? -1 : 0',
    '[attr.aria-checked]': 'on()',
    '[attr.aria-disabled]': 'Locked()',
    '[style.--size.px]': 'size()',
  },
})
export class CustomPressButtonComponent {
  readonly pressed = input(false);
  readonly size = input(20);
  readonly buttonStyle = input(CustomButton.Regular);
  readonly Locked = input(false);
  readonly onPressed = output<boolean>();

  /**
   * Follows the input but can be written too: a tap changes it without the host binding anything
   * back, and the next change of the input overrides it.
   */
  protected readonly on = linkedSignal(() => this.pressed());
  protected readonly CustomButton = CustomButton;
  protected readonly disc = pictureUrl('~/assets/images/configurator/CuttingHeadDisk.png');

  constructor() {
    inject(TapDirective).appTap.subscribe(() => this.toggle());
  }

  toggle(): void {
    if (this.Locked()) return;
    this.on.update((on) => !on);
    // Read after the update, so a button that was off emits true.
    this.onPressed.emit(this.on());
  }
}
