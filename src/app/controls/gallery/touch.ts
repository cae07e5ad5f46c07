/*
 * Prints what the touch directives report, so that gestures can be followed by eye or by a test.
 * Both appTouch samples share follow(), which gets the signal itself and not its text, and so
 * writes to the sample that was touched.
 */
import { Component, signal } from '@angular/core';
import { TapDirective, TouchDirective, type TouchPoint } from '@app/platform';
import { Sample } from './sample';

/** What `appTouch`, `appTap` and `appHold` make of fingers and the mouse. */
@Component({
  selector: 'app-touch-section',
  imports: [Sample, TapDirective, TouchDirective],
  template: `
    <app-sample caption="appTouch" id="pad" [told]="pad()">
      <div class="pad" (appTouch)="follow($event, pad)">Press, rest, drag</div>
    </app-sample>
    <app-sample caption="appTouch that only looks on" id="column" [told]="column()">
      <div class="column" touchAction="auto" (appTouch)="follow($event, column)">|</div>
    </app-sample>
    <app-sample caption="appTap and appHold" id="cell" [told]="cell()">
      <button
        type="button"
        class="button button--outline"
        (appTap)="cell.set('tap')"
        (appHold)="cell.set('hold')"
      >
        Tap or hold
      </button>
    </app-sample>
  `,
  styles: `
    .pad,
    .column {
      display: grid;
      place-items: center;
      height: 96px;
      background: var(--track);
      border-radius: var(--radius-s);
    }

    .column {
      width: 6px;
    }
  `,
})
export class TouchSection {
  /**
   * Starts as an empty text and not as undefined, so Sample shows an output before the first
   * touch.
   */
  readonly pad = signal('');
  readonly column = signal('');
  readonly cell = signal('');

  /** The phases since the finger was put down, a row of moves as one. */
  follow({ phase, fingers }: TouchPoint, told: typeof this.pad): void {
    // The count is added from two fingers on: "down" for one, "down 2" for two.
    const word = fingers > 1 ? `${phase} ${fingers}` : phase;
    // The text itself is the memory: it is split at the commas and joined again below. A series
    // has to begin with "down", which empties the list.
    const words = phase === 'down' ? [] : told().split(', ');
    // Compares with the last word alone, so a phase that returns after another one is listed
    // again.
    if (words.at(-1) !== word) words.push(word);
    told.set(words.join(', '));
  }
}
