/*
 * Shows the wheel with several entries, with one, and locked. The chosen index is bound both ways,
 * and Sample prints that number, not the entry.
 */
import { Component, signal } from '@angular/core';
import { Wheel } from '../wheel';
import { Sample } from './sample';

@Component({
  selector: 'app-wheel-section',
  imports: [Sample, Wheel],
  template: `
    <app-sample caption="Languages" id="languages" [told]="language()">
      <app-wheel
        aria-label="Language"
        style="height: 200px"
        [items]="languages"
        [(index)]="language"
      />
    </app-sample>
    <app-sample caption="One entry"><app-wheel aria-label="Year" [items]="['2025']" /></app-sample>
    <app-sample caption="Locked" id="locked" [told]="locked()">
      <app-wheel aria-label="Language" [items]="languages" [disabled]="true" [(index)]="locked" />
    </app-sample>
  `,
})
export class WheelSection {
  readonly languages = ['English', 'Français', 'Nederlands', 'Deutsch', 'Español', 'Italiano'];
  /**
   * Counted from zero, so 3 is "Deutsch".
   */
  readonly language = signal(3);
  /**
   * Separate from language, so turning the first wheel doesn't move the locked one, and its output
   * stays at 3 unless that wheel itself reports a change.
   */
  readonly locked = signal(3);
}
